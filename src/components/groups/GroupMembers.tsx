/*
 * Lists a group's members with their roles and lets a coach add or remove them. The list comes
 * from the members query and removal goes through its own mutation, while adding is left to the
 * parent, which owns the dialog. The same rows serve both layouts: phones get points and an
 * actions menu, wider screens a remove button that appears on hover or focus.
 */
import { Crown, ShieldCheck, UserPlus, X } from 'lucide-react'
import { Avatar } from '@/components/ui/Avatar'
import { Button } from '@/components/ui/Button'
import { ItemActionsMenu } from '@/components/ui/ItemActions'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Skeleton } from '@/components/ui/Skeleton'
import { useClientLabel } from '@/hooks/client/useClientLabel'
import { useGroupMembers, useRemoveGroupMember } from '@/hooks/groups/useGroupMembers'
import { usePhoneLayout } from '@/hooks/layout'
import { pluralize } from '@/lib/base/text'
import { type LeaderboardRow, type NamedMember, ROLE_NAMES } from '@/lib/groups/members'

interface GroupMembersProps {
  groupId: string
  /**
   * Governs which controls are drawn: the add button above the list and the remove action in each
   * row.
   */
  isCoach: boolean
  /** Shown on phones while a challenge is on. */
  leaderboard: LeaderboardRow[] | undefined
  /**
   * Opens the dialog in the parent; nothing is added here.
   */
  onAdd: () => void
}

export function GroupMembers({ groupId, isCoach, leaderboard, onAdd }: GroupMembersProps) {
  const isPhone = usePhoneLayout()
  const members = useGroupMembers(groupId)
  const remove = useRemoveGroupMember(groupId)
  // Rows show this label, while the avatar and the remove controls use the plain display name.
  const labelOf = useClientLabel()

  // The hooks above must all run before this return, or their order would change between renders.
  if (members.isPending) return <Skeleton className="h-40 w-full rounded-card" />
  // Tests for data rather than for an error, so a refetch that fails after a good load keeps the
  // list on screen instead of replacing it with the failure.
  if (!members.data) {
    return <LoadFailed what="The members" error={members.error} onRetry={members.refetch} busy={members.isFetching} />
  }
  // A coach's row has no remove control, not even for another coach or for the viewer; moderators
  // and other members can be removed.
  const canRemove = (member: NamedMember) => isCoach && member.role !== 'coach'
  // Builds the text that follows the role. Without a leaderboard, or without a row for this
  // member, it is empty. A total of 0 still counts as a total and is shown, which is why the test
  // is against undefined and not for a falsy value.
  const pointsOf = (member: NamedMember) => {
    // Rows are matched by the membership's id, not by client_id, which names the client behind the
    // membership.
    const total = leaderboard?.find((row) => row.member_id === member.id)?.total_points
    return total === undefined ? '' : ` · ${pluralize(total, 'point')}`
  }

  return (
    <div className="flex flex-col gap-3">
      {isCoach && (
        <Button className={isPhone ? 'w-full' : 'self-start'} onClick={onAdd}>
          <UserPlus />
          Add Members
        </Button>
      )}
      {members.data.length === 0 && (
        <p className="py-8 text-center text-muted-foreground text-sm">No members yet. Invite your clients to join.</p>
      )}
      <ul className="grid gap-2 md:grid-cols-[repeat(auto-fill,minmax(max(15rem,30%),1fr))]">
        {members.data.map((member) => (
          <li
            key={member.id}
            className="group/member flex min-h-14 items-center gap-3 rounded-card border border-border bg-card px-3 py-2"
          >
            <Avatar initials={member.avatar_initials} name={member.display_name} />
            <div className="min-w-0 flex-1">
              <p className="wrap-anywhere font-medium text-sm">{labelOf(member.client_id, member.display_name)}</p>
              <p className="text-muted-foreground text-xs">
                {ROLE_NAMES[member.role]}
                {isPhone && pointsOf(member)}
              </p>
            </div>
            {member.role === 'coach' && <Crown className="size-4 shrink-0 text-warning" aria-hidden />}
            {member.role === 'moderator' && <ShieldCheck className="size-4 shrink-0 text-primary" aria-hidden />}
            {canRemove(member) &&
              (isPhone ? (
                <ItemActionsMenu
                  itemName={member.display_name}
                  actions={[
                    {
                      label: 'Remove from group',
                      icon: <X />,
                      destructive: true,
                      // Takes the membership's id, like the desktop button below. The removal
                      // starts at once on the tap, with no question in between here.
                      onClick: () => remove.mutate(member.id),
                    },
                  ]}
                />
              ) : (
                <Button
                  variant="ghost"
                  size="icon-sm"
                  aria-label={`Remove ${member.display_name}`}
                  className="text-muted-foreground opacity-0 focus-visible:opacity-100 group-hover/member:opacity-100 touch:opacity-100"
                  onClick={() => remove.mutate(member.id)}
                >
                  <X />
                </Button>
              ))}
          </li>
        ))}
      </ul>
    </div>
  )
}
