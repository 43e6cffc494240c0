/*
 * Lets a group be renamed and its members added or removed, in a side sheet. GroupSettings makes
 * the single useGroupChatMembers call and hands its mutations down, so the rows, the name field
 * and the picker hold no server state of their own. The member list drives three things: the rows,
 * the smallest size checked before a removal, and the clients left out of the picker. GroupName
 * switches between plain text and a form, and keeps what was typed when saving fails.
 */
import { Check, Pencil, Plus, UserMinus } from 'lucide-react'
import { type FormEvent, type ReactNode, useMemo, useState } from 'react'
import { Avatar } from '@/components/ui/Avatar'
import { Button } from '@/components/ui/Button'
import { UnsavedChangesGuard } from '@/components/ui/editing/UnsavedChangesGuard'
import { Input } from '@/components/ui/Input'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Sheet, SheetContent, SheetDescription, SheetHeader, SheetTitle } from '@/components/ui/Sheet'
import { useGroupChatMembers } from '@/hooks/chat/useGroupChatMembers'
import { useClientLabel } from '@/hooks/client/useClientLabel'
import { toast } from '@/hooks/toast'
import { initialsOf } from '@/lib/base/names'
import { SMALLEST_GROUP } from '@/lib/chat/inbox'
import type { ConversationMember } from '@/lib/chat/records'
import { ClientPicker } from './inbox/ClientPicker'

interface GroupMembersSheetProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  conversationId: string
  groupName: string
}

export function GroupMembersSheet({ open, onOpenChange, ...group }: GroupMembersSheetProps) {
  return (
    <Sheet open={open} onOpenChange={onOpenChange}>
      <SheetContent className="w-full sm:w-[380px]">
        <SheetHeader>
          <SheetTitle>Group Members</SheetTitle>
          <SheetDescription>Manage group chat members and settings</SheetDescription>
        </SheetHeader>
        <GroupSettings {...group} />
      </SheetContent>
    </Sheet>
  )
}

function GroupSettings({ conversationId, groupName }: Pick<GroupMembersSheetProps, 'conversationId' | 'groupName'>) {
  // The mutations stay together in the rest object: removeMember, addMembers and updateName.
  const { members, membersLoading, membersError, refetchMembers, ...group } = useGroupChatMembers(conversationId)
  const labelOf = useClientLabel()
  // Holds client ids, not the ids of the membership rows, because the picker offers clients.
  // Removing works with the other kind: handleRemove passes the row's own id.
  const memberIds = useMemo(() => new Set(members.map((member) => member.client_id)), [members])

  // A group already at the smallest size is refused before any request is made. If SMALLEST_GROUP
  // were 3, a group of 3 would get the toast and a group of 4 could lose one member.
  function handleRemove({ id }: ConversationMember) {
    if (members.length <= SMALLEST_GROUP) toast.error(`Group chat must have at least ${SMALLEST_GROUP} members`)
    else group.removeMember.mutate(id)
  }

  // The picker gives one client at a time, yet addMembers takes a list, hence [id]. The success
  // toast is a callback of this mutate call, and TanStack Query skips such callbacks once the
  // component has unmounted; the request itself goes on.
  return (
    <>
      <section aria-labelledby="group-name">
        <Heading id="group-name">Group Name</Heading>
        <GroupName name={groupName} onRename={group.updateName.mutateAsync} busy={group.updateName.isPending} />
      </section>
      <section aria-labelledby="group-members">
        <Heading id="group-members">Members ({members.length})</Heading>
        {membersLoading && <p className="py-2 text-muted-foreground text-sm">Loading...</p>}
        {membersError && <LoadFailed inline what="Members" onRetry={refetchMembers} />}
        <ul>
          {members.map((member) => (
            <MemberRow
              key={member.id}
              name={labelOf(member.client_id, member.client?.full_name ?? '')}
              onRemove={() => handleRemove(member)}
            />
          ))}
        </ul>
      </section>
      <section aria-labelledby="group-add">
        <Heading id="group-add">Add Members</Heading>
        <p className="mb-1.5 text-muted-foreground text-xs">
          Coaches who don't have all members as clients can't open this chat.
        </p>
        <ClientPicker
          withoutIds={memberIds}
          noneLeft="All active clients are members"
          noMatch="No matching clients"
          answersSearch
          onPick={({ id }) => group.addMembers.mutate([id], { onSuccess: () => toast.success('Member added') })}
          mark={() => <Plus className="size-4 shrink-0 text-muted-foreground" aria-hidden />}
        />
      </section>
    </>
  )
}

/**
 * The id must match the aria-labelledby of the section around it, which is how the section gets
 * its name.
 */
const Heading = ({ id, children }: { id: string; children: ReactNode }) => (
  <h3 id={id} className="mb-1.5 font-medium text-dense text-muted-foreground">
    {children}
  </h3>
)

interface GroupNameProps {
  name: string
  /**
   * Has to reject when saving fails, since the form closes as soon as the promise resolves. The
   * name the user started from travels along as seen.
   */
  onRename: (change: { name: string; seen: string }) => Promise<unknown>
  busy: boolean
}

function GroupName({ name, onRename, busy }: GroupNameProps) {
  /** Null while the name is only shown. */
  const [typed, setTyped] = useState<string | null>(null)
  // The name as it stood when editing began, not the latest prop. If the field was opened on "Run"
  // and the group has since become "Walk", saving "Swim" still sends "Run" as seen.
  const [seen, setSeen] = useState(name)

  // A name that is empty or only spaces is ignored and the form stays open. Awaiting the promise
  // keeps setTyped(null) from running after a failure, so the text survives.
  async function handleSubmit(event: FormEvent) {
    event.preventDefault()
    const newName = typed?.trim()
    if (!newName) return
    try {
      await onRename({ name: newName, seen })
      toast.success('Group name updated')
      setTyped(null)
    } catch {
      // Reported already. What was typed stays for another try.
    }
  }

  if (typed === null) {
    return (
      <div className="flex items-center gap-2">
        <span className="min-w-0 break-words font-medium">{name}</span>
        <Button
          variant="ghost"
          size="icon-sm"
          aria-label="Rename the group"
          title="Rename"
          onClick={() => {
            // Both are set in the same click, so the field and seen start from the same name. An
            // empty string would also open the form; only null means closed.
            setTyped(name)
            setSeen(name)
          }}
        >
          <Pencil />
        </Button>
      </div>
    )
  }
  // The field is read-only while saving, so the text cannot drift from what was sent. The guard
  // compares the trimmed text: "Run " against "Run" is no change, but an emptied field is one.
  return (
    <form onSubmit={handleSubmit} className="flex items-center gap-2">
      <Input
        autoFocus
        value={typed}
        readOnly={busy}
        onChange={(event) => setTyped(event.target.value)}
        aria-label="Group name"
        maxLength={200}
      />
      <Button type="submit" size="icon" aria-label="Save the name" title="Save" busy={busy}>
        <Check />
      </Button>
      <UnsavedChangesGuard when={typed.trim() !== name} isSaving={busy} />
    </form>
  )
}

/**
 * The remove button is hidden by opacity alone, so it keeps its place in the row and can still be
 * reached with the keyboard, which makes it visible.
 */
function MemberRow({ name, onRemove }: { name: string; onRemove: () => void }) {
  const removeLabel = `Remove ${name} from the group`
  return (
    <li className="group flex min-h-10 items-center gap-2.5">
      <Avatar size="sm" name={name} initials={initialsOf(name, '?')} />
      <span className="wrap-anywhere min-w-0 flex-1 text-sm">{name}</span>
      <Button
        variant="ghost"
        size="icon-sm"
        aria-label={removeLabel}
        title={removeLabel}
        onClick={onRemove}
        className="opacity-0 focus-visible:opacity-100 group-hover:opacity-100 touch:opacity-100"
      >
        <UserMinus />
      </Button>
    </li>
  )
}
