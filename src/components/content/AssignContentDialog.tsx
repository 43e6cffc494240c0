/*
 * Lets a coach tick which clients hold one library file or folder, and sends just the difference
 * as adds and removes. The item's recipients and the client list load side by side;
 * recipientChoices merges them into the listed rows, the active ids, the ids covered by a folder
 * and the changesFor comparison. The ticks are a set of client ids that follows the loaded
 * recipients until the first toggle, when a local set takes over. Rows stay hidden until both
 * queries have data, and submit stays off until something differs.
 */
import { useQuery } from '@tanstack/react-query'
import { Check, User, UserPlus, UsersRound } from 'lucide-react'
import { useCallback, useMemo, useState } from 'react'
import { Avatar } from '@/components/ui/Avatar'
import { Checkbox } from '@/components/ui/Checkbox'
import { FormDialog } from '@/components/ui/FormDialog'
import { Label } from '@/components/ui/Label'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { VirtualList } from '@/components/ui/lists/VirtualList'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { SearchField } from '@/components/ui/SearchField'
import { SegmentedChoice } from '@/components/ui/SegmentedChoice'
import { Skeleton } from '@/components/ui/Skeleton'
import { useContentAssignmentsMutation } from '@/hooks/content/useContentChanges'
import { useContentRecipients } from '@/hooks/content/useContentLibrary'
import { useOrgId } from '@/hooks/core/useOrgId'
import { useSentAgainst } from '@/hooks/editing/useSentAgainst'
import type { DialogProps } from '@/hooks/useDialog'
import { initialsOf } from '@/lib/base/names'
import { matchesSearch } from '@/lib/base/search'
import { clientsQuery } from '@/lib/client/cache'
import { contactOf } from '@/lib/client/labels'
import type { Client } from '@/lib/client/records'
import type { LibraryItem } from '@/lib/content/items'
import { recipientChoices } from '@/lib/content/recipients'

/**
 * `as const` keeps the values as the literals 'client' and 'group'. Widened to string, they would
 * no longer fit the type that setTab takes.
 */
const TABS = [
  {
    value: 'client',
    label: (
      <span className="flex items-center gap-1.5">
        <User className="size-4" />
        Client
      </span>
    ),
  },
  {
    value: 'group',
    label: (
      <span className="flex items-center gap-1.5">
        <UsersRound className="size-4" />
        Group
      </span>
    ),
  },
] as const

type AssignContentDialogProps = DialogProps & { item: Pick<LibraryItem, 'type' | 'id'> }

/** Gives a file or folder to clients, and takes it back. */
export const AssignContentDialog = resetOnClose(function AssignDialog({ item, ...dialog }: AssignContentDialogProps) {
  // The ticks live outside the tab, so going to Group and back keeps them. Submit is off while
  // Group shows, even with changes waiting.
  const [tab, setTab] = useState<'client' | 'group'>('client')
  const [search, setSearch] = useState('')
  /** Nothing until the coach changes something: until then the choice follows who holds the item. */
  const [chosen, setChosen] = useState<ReadonlySet<string> | null>(null)

  // Decides both which recipients are asked for and which id field the new assignments carry.
  const isFolder = item.type === 'folder'
  // One of the two ids is set and the other is null: a folder 'x' asks with (null, 'x'), a file
  // 'x' with ('x', null).
  const recipients = useContentRecipients(isFolder ? null : item.id, isFolder ? item.id : null)
  const clients = useQuery(clientsQuery(useOrgId()))
  const save = useContentAssignmentsMutation()

  // A query counts as failed only while it has no data, so a refetch that fails after a good load
  // leaves the list usable. If both failed, the recipients query is the one shown and retried, as
  // it comes first.
  const failed = [recipients, clients].find((query) => !query.data && query.isError)
  // Both are needed: until then the missing side stands in as an empty list, and a comparison
  // against that would mean nothing.
  const isKnown = Boolean(recipients.data && clients.data)
  const [holders, holdHolders] = useSentAgainst(recipients.data)
  const choices = useMemo(() => recipientChoices(holders ?? [], clients.data ?? []), [holders, clients.data])
  // Null and an empty set differ here: null means untouched, an empty set means every tick was
  // taken off. With holders a and b, unticking b stores {a}, and later recipient data no longer
  // moves the ticks.
  const selected = useMemo(() => chosen ?? new Set((holders ?? []).map((one) => one.client_id)), [chosen, holders])
  // Worked out from the whole selection and not from the rows in view, so a ticked client whom the
  // search hides is still sent.
  const { adds, removes } = choices.changesFor(selected)
  const shown = useMemo(
    () => choices.listed.filter((client) => matchesSearch(search, client.full_name)),
    [choices, search],
  )
  // `every` is true for an empty list, so the length check keeps the box unticked when there are
  // no active clients.
  const hasAllActive = choices.activeIds.length > 0 && choices.activeIds.every((id) => selected.has(id))

  const toggle = useCallback(
    (id: string) => {
      // Works on a copy, because React and the memos above notice a change only by a new object.
      // Set.delete reports whether the id was there, so one call both tests and removes: from {a,
      // b}, 'b' gives {a} and 'c' gives {a, b, c}.
      const next = new Set(selected)
      if (!next.delete(id)) next.add(id)
      setChosen(next)
    },
    [selected],
  )

  // Covers all active clients, whatever the search shows, and leaves ticks of other clients alone.
  // One missing tick is enough to make it add; only when all are ticked does it clear, and then it
  // spares those covered by a folder. With a, b and c active, c by folder and {a, c} ticked, the
  // first click gives {a, b, c} and the second {c}.
  function toggleAllActive() {
    const next = new Set(selected)
    for (const id of choices.activeIds) {
      if (!hasAllActive) next.add(id)
      else if (!choices.byFolder.has(id)) next.delete(id)
    }
    setChosen(next)
  }

  // Must depend on `selected`: an older function would go on drawing the ticks it closed over.
  const renderClient = useCallback(
    (client: Client) => (
      <ClientRow
        client={client}
        checked={selected.has(client.id)}
        isByFolder={choices.byFolder.has(client.id)}
        onToggle={toggle}
      />
    ),
    [selected, choices, toggle],
  )

  const hasChanges = isKnown && adds.length + removes.length > 0
  return (
    <FormDialog
      right="can_manage_clients"
      {...dialog}
      icon={<UserPlus />}
      title="Assign Content"
      autoFocus={false}
      isDirty={hasChanges}
      canSubmit={hasChanges && tab === 'client'}
      onSubmit={() => {
        // Runs before the request starts. The adds and removes below belong to the render the
        // coach clicked in, so what is sent matches the count on the button.
        holdHolders()
        // Each add names the item in one field only: folder 'f' for client 'c' becomes {
        // content_folder_id: 'f', target_id: 'c' }. The removes go in as changesFor returned them.
        return save.mutateAsync({
          adds: adds.map((target_id) => ({
            ...(isFolder ? { content_folder_id: item.id } : { content_file_id: item.id }),
            target_id,
          })),
          removes,
        })
      }}
      submitLabel={removes.length > 0 ? 'Save' : `Give to ${adds.length}`}
      busyLabel="Saving..."
    >
      <SegmentedChoice aria-label="Give to" value={tab} options={TABS} onChange={setTab} />
      {tab === 'group' ? (
        <p className="py-10 text-center text-muted-foreground text-sm">Group assignments coming soon</p>
      ) : (
        <>
          <SearchField placeholder="Search clients..." value={search} onChange={setSearch} />
          {failed && (
            <LoadFailed what="The clients" error={failed.error} onRetry={failed.refetch} busy={failed.isFetching} />
          )}
          {!failed && !isKnown && <Skeleton className="h-72 w-full" />}
          {isKnown && (
            <div className="h-72 overflow-y-auto">
              <Label className="min-h-10 gap-2.5 rounded-control px-2 touch:min-h-12">
                <Checkbox checked={hasAllActive} onCheckedChange={toggleAllActive} />
                All active clients
              </Label>
              {shown.length === 0 && <p className="py-8 text-center text-muted-foreground text-sm">No clients found</p>}
              <VirtualList
                items={shown}
                rowHeight={48}
                getKey={(client) => client.id}
                renderItem={renderClient}
                label="Clients"
              />
            </div>
          )}
        </>
      )}
    </FormDialog>
  )
})

interface ClientRowProps {
  client: Client
  checked: boolean
  /**
   * Wins over `checked`, which the row then ignores.
   */
  isByFolder: boolean
  onToggle: (id: string) => void
}

/**
 * A client who has the item through a folder gets a fixed check mark in place of a checkbox, so
 * onToggle can't fire for them from a row.
 */
function ClientRow({ client, checked, isByFolder, onToggle }: ClientRowProps) {
  // The name can be missing; an empty string gives the avatar and the initials text to work with.
  const name = client.full_name ?? ''
  const person = (
    <>
      <Avatar initials={initialsOf(name)} name={name} size="sm" />
      <span className="wrap-anywhere min-w-0 flex-1">
        {name}
        <span className="block text-muted-foreground text-xs">{contactOf(client)}</span>
      </span>
    </>
  )
  const rowClass = 'flex min-h-10 items-center gap-2.5 rounded-control px-2 py-1 font-normal text-sm touch:min-h-12'
  if (isByFolder) {
    return (
      <div className={`${rowClass} opacity-60`}>
        <Check className="size-4 shrink-0" aria-label="Given" />
        {person}
        <span className="text-muted-foreground text-xs">in a given folder</span>
      </div>
    )
  }
  return (
    <Label className={`${rowClass} cursor-pointer hover:bg-accent/60`}>
      <Checkbox checked={checked} onCheckedChange={() => onToggle(client.id)} />
      {person}
    </Label>
  )
}
