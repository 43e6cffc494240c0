/*
 * Shows the organisation's team as a list and lets an owner invite, edit and remove members. The
 * list comes from one query, and three dialog states decide which overlay is open; for editing and
 * removing, that state also carries the member whose row was used. Rows only call back, so the
 * dialogs live once in the tab instead of once for each row.
 */
import { useQuery } from '@tanstack/react-query'
import { Trash2, UserCog, UserPlus } from 'lucide-react'
import { ActionsMenu } from '@/components/ui/ActionsMenu'
import { Avatar } from '@/components/ui/Avatar'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Card } from '@/components/ui/Card'
import { ConfirmDialog } from '@/components/ui/ConfirmDialog'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { useOrg } from '@/hooks/core/useOrg'
import { useRemoveTeamMember } from '@/hooks/settings/useTeam'
import { useDialog } from '@/hooks/useDialog'
import { initialsOf } from '@/lib/base/names'
import { teamChanged, teamMembersQuery } from '@/lib/settings/team/cache'
import { ROLE_LABELS, type TeamMember } from '@/lib/settings/team/permissions'
import { InviteTeamMemberDialog } from '../InviteTeamMemberDialog'
import { EditPermissionsDialog } from './EditPermissionsDialog'

/**
 * Roles missing from this map, such as assistant, fall back to the outline badge in the row.
 */
const ROLE_BADGE_STYLES = { owner: 'default', admin: 'default', coach: 'secondary' } as const

/** Who works in the organisation, and what each may do. */
export function TeamSettingsTab({ orgId }: { orgId: string }) {
  // Controls both the invite button and the row menus, so somebody who is not an owner sees the
  // same list without actions.
  const { isOwner } = useOrg()
  const { data: members, isError, error, refetch, isFetching } = useQuery(teamMembersQuery(orgId))
  const removal = useRemoveTeamMember(orgId)
  const inviting = useDialog()
  const editing = useDialog<TeamMember>()
  const removing = useDialog<TeamMember>()

  // The refresh is started but not awaited, so the dialog closes at once and does not wait for the
  // team to be read again.
  function handleInvited() {
    void teamChanged()
    inviting.close()
  }

  // The edit dialog needs a member, so it is mounted only once there is a subject. The confirm
  // dialog is always mounted and therefore has to cope with no subject: its text falls back to
  // "Member", and confirming calls nothing. Otherwise `onConfirm` returns the removal's promise to
  // the dialog. The error and loading lines need missing data, so a failed refetch leaves the
  // loaded list on screen.
  return (
    <div className="flex flex-col gap-3">
      <div className="flex flex-wrap items-end justify-between gap-3">
        <div className="min-w-0 flex-1 basis-56">
          <h2 className="font-semibold text-subtitle">Team Members</h2>
          <p className="text-dense text-muted-foreground">Manage who has access to your organization</p>
        </div>
        {isOwner && (
          <Button onClick={() => inviting.show()}>
            <UserPlus />
            Invite Member
          </Button>
        )}
      </div>
      <Card>
        {!members && isError && <LoadFailed what="The team" error={error} onRetry={refetch} busy={isFetching} />}
        {!members && !isError && <p className="p-4 text-muted-foreground text-sm">Loading...</p>}
        <ul className="divide-y divide-border">
          {members?.map((member) => (
            <MemberRow
              key={member.id}
              member={member}
              canEdit={isOwner && member.role !== 'owner'}
              onEdit={() => editing.show(member)}
              onRemove={() => removing.show(member)}
            />
          ))}
        </ul>
      </Card>
      <InviteTeamMemberDialog {...inviting.props} onClose={inviting.close} onInvited={handleInvited} />
      {editing.subject && <EditPermissionsDialog {...editing.props} orgId={orgId} member={editing.subject} />}
      <ConfirmDialog
        {...removing.props}
        title="Remove team member?"
        description={`This will revoke ${removing.subject?.profile?.name || 'Member'}'s access to your organization. This action cannot be undone. Messages that they have planned still go out, in the name of the team. You find them in the clients' calendars. Nobody else sees their own tasks: ask them first for what is still open.`}
        confirmLabel="Remove"
        destructive
        onConfirm={() => removing.subject && removal.mutateAsync(removing.subject)}
      />
    </div>
  )
}

interface MemberRowProps {
  member: TeamMember
  /**
   * True only when the viewer is an owner and the row is not: an owner gets a menu on a coach's
   * row but none on another owner's row or their own.
   */
  canEdit: boolean
  onEdit: () => void
  onRemove: () => void
}

function MemberRow({ member: { role, profile }, canEdit, onEdit, onRemove }: MemberRowProps) {
  // Stays empty when there is no profile or name, so that each place below can choose its own
  // fallback: "?" for the initials, "Unknown" for the line of text and "Member" for the menu.
  const name = profile?.name ?? ''
  // The cast lets any role index the badge map; a role without an entry gives undefined and then
  // the outline style. The label works alike and shows the raw role when it has no translation.
  // For assistant the badge is outline, for coach it is secondary.
  return (
    <li className="flex min-h-14 items-center gap-3 px-4 py-2">
      <Avatar name={name} initials={initialsOf(name, '?')} />
      {/* On a phone the role goes below a name or address that needs the whole line. */}
      <div className="flex min-w-0 flex-1 flex-wrap items-center gap-x-3 gap-y-1">
        <div className="min-w-0 flex-auto">
          <p className="wrap-anywhere font-medium text-sm">{name || 'Unknown'}</p>
          <p className="wrap-anywhere text-muted-foreground text-xs">{profile?.email}</p>
        </div>
        <Badge variant={ROLE_BADGE_STYLES[role as keyof typeof ROLE_BADGE_STYLES] ?? 'outline'}>
          {ROLE_LABELS[role] ?? role}
        </Badge>
      </div>
      {canEdit && (
        <ActionsMenu
          itemName={name || 'Member'}
          actions={[
            { label: 'Edit Permissions', icon: <UserCog />, onClick: onEdit },
            { label: 'Remove', icon: <Trash2 />, destructive: true, onClick: onRemove },
          ]}
        />
      )}
    </li>
  )
}
