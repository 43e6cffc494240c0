/*
 * A dialog for ticking clients and adding them to a group. The client list is narrowed twice:
 * first to candidates, who are active and not yet members, then by the search text for display.
 * Search text and ticks live in kept input, which outlasts a cancelled dialog and is reset after a
 * successful add. Since ticks can outlive the list they were made on, they are filtered against
 * the candidates before they are counted or sent.
 */
import { useQuery } from '@tanstack/react-query'
import { UserPlus } from 'lucide-react'
import { useCallback } from 'react'
import { ClientTickRow } from '@/components/ui/ClientTickRow'
import { FormDialog } from '@/components/ui/FormDialog'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { VirtualList } from '@/components/ui/lists/VirtualList'
import { SearchField } from '@/components/ui/SearchField'
import { Spinner } from '@/components/ui/Spinner'
import { useOrgId } from '@/hooks/core/useOrgId'
import { useKeptInput } from '@/hooks/editing/useKeptInput'
import { useSentAgainst } from '@/hooks/editing/useSentAgainst'
import { useAddGroupMembers } from '@/hooks/groups/useGroupMembers'
import { toast } from '@/hooks/toast'
import type { DialogProps } from '@/hooks/useDialog'
import { matchesSearch } from '@/lib/base/search'
import { pluralize } from '@/lib/base/text'
import { clientsQuery } from '@/lib/client/cache'
import type { Client } from '@/lib/client/records'

/**
 * A function, so that each blank state gets its own array.
 */
const blank = () => ({ search: '', ticked: [] as string[] })

interface AddMembersDialogProps extends DialogProps {
  groupId: string
  groupName: string
  /** Clients who are in the group already. */
  memberClientIds: string[]
}

/** Brings active clients into a group. "Cancel" keeps the ticks for the next opening. */
export function AddMembersDialog({ groupId, groupName, memberClientIds, ...dialog }: AddMembersDialogProps) {
  // The query waits for the dialog to open, so a closed dialog doesn't fetch the clients itself.
  const clients = useQuery({ ...clientsQuery(useOrgId()), enabled: dialog.open })
  // The group's id is part of the key, so ticks made for one group don't turn up in another.
  const input = useKeptInput(`group-members-${groupId}`, blank)
  const { values, change, reset } = input
  const add = useAddGroupMembers(groupId)
  const { search } = values
  // The candidates are judged by this list rather than the prop directly, and submit calls
  // holdMembers before it sends.
  const [members, holdMembers] = useSentAgainst(memberClientIds, dialog.open)

  const candidates = (clients.data ?? []).filter(({ id, status }) => status === 'active' && !members.includes(id))
  // The search affects the rows alone. A client ticked and then hidden by a new search remains
  // ticked and is sent: with two ticked and one in view, the button still reads "Add (2)".
  const shown = candidates.filter((client) => matchesSearch(search, client.full_name))
  // A colleague may have added one of them meanwhile.
  const ticked = values.ticked.filter((id) => candidates.some((client) => client.id === id))
  // Works from the latest values that change hands over, not from those of this render, so quick
  // toggles don't overwrite each other and the callback needn't change with each tick.
  const toggle = useCallback(
    (id: string) =>
      change((last) => ({
        ticked: last.ticked.includes(id) ? last.ticked.filter((one) => one !== id) : [...last.ticked, id],
      })),
    [change],
  )
  // The ticks belong in the dependencies: a new function is what tells the list that its rows look
  // different.
  const renderClient = useCallback(
    (client: Client) => (
      <ClientTickRow client={client} checked={values.ticked.includes(client.id)} onToggle={() => toggle(client.id)} />
    ),
    [values.ticked, toggle],
  )

  // A rejected request leaves the function before the toast and the reset, so the ticks stay for
  // another try.
  async function submit() {
    holdMembers()
    await add.mutateAsync(ticked)
    // Counts the ticks of the render in which submit was called, the same ones that were sent,
    // even if the member list has been refreshed meanwhile.
    toast.success(`Added ${pluralize(ticked.length, 'member')}`)
    reset()
  }

  return (
    <FormDialog
      {...dialog}
      keepsInput={input}
      icon={<UserPlus />}
      title="Add Members"
      // The group that was just made isn't the one on the screen.
      description={`To “${groupName}”`}
      isDirty={ticked.length > 0}
      canSubmit={ticked.length > 0}
      right="can_manage_clients"
      onSubmit={submit}
      submitLabel={ticked.length > 0 ? `Add (${ticked.length})` : 'Add'}
    >
      <SearchField placeholder="Search clients..." value={search} onChange={(text) => change({ search: text })} />
      <div className="h-72 overflow-y-auto">
        {clients.isPending && <Spinner className="mx-auto mt-8" />}
        {clients.isError && !clients.data && (
          <LoadFailed what="Clients" error={clients.error} onRetry={clients.refetch} busy={clients.isFetching} />
        )}
        {clients.data && shown.length === 0 && (
          <p className="py-8 text-center text-muted-foreground text-sm">No clients available</p>
        )}
        <VirtualList
          items={shown}
          rowHeight={48}
          getKey={(client) => client.id}
          renderItem={renderClient}
          label="Clients"
        />
      </div>
    </FormDialog>
  )
}
