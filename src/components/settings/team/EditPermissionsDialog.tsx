/*
 * Renders the dialog that edits one team member's role, permission overrides and client
 * restriction. Two queries supply the stored permissions and the assigned clients, and once both
 * have fresh data a snapshot is taken as the base for the edit. Edits gather as a partial patch
 * that is laid over the base on each render; the merged result feeds the fields, decides whether
 * the dialog is dirty, and goes to the save together with the snapshot. The field components hold
 * no edits of their own: they get the merged access and report patches upwards.
 */
import { useQuery } from '@tanstack/react-query'
import { useMemo, useState } from 'react'
import { Badge } from '@/components/ui/Badge'
import { ClientTickRow } from '@/components/ui/ClientTickRow'
import { Field } from '@/components/ui/Field'
import { FormDialog } from '@/components/ui/FormDialog'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { ChoiceSelect } from '@/components/ui/Select'
import { type TeamMemberAccess, useSaveTeamMember } from '@/hooks/settings/useTeam'
import type { DialogProps } from '@/hooks/useDialog'
import { useFreshQuery } from '@/hooks/useFreshQuery'
import { isSameValue } from '@/lib/base/sameValue'
import { clientsQuery } from '@/lib/client/cache'
import type { OrgRole } from '@/lib/core/roles'
import { teamAssignmentsQuery, teamPermissionsQuery } from '@/lib/settings/team/cache'
import {
  nextOverride,
  overridesOf,
  rolePermissionDefault,
  TEAM_PERMISSIONS,
  type TeamMember,
} from '@/lib/settings/team/permissions'
import { PanelSkeleton } from '../PanelSkeleton'
import { SwitchRow } from '../SettingRow'

interface EditPermissionsDialogProps extends DialogProps {
  orgId: string
  member: TeamMember
}

/**
 * Owner is absent here, and the team tab gives owner rows no edit action.
 */
const ROLES: { value: OrgRole; label: string }[] = [
  { value: 'coach', label: 'Coach' },
  { value: 'assistant', label: 'Assistant' },
]
/** Offered only to somebody who is one: nobody becomes an admin here. */
const ADMIN: (typeof ROLES)[number] = { value: 'admin', label: 'Admin' }

/** What one member may do, and which clients they see. */
export const EditPermissionsDialog = resetOnClose(function PermissionsDialog(props: EditPermissionsDialogProps) {
  const { orgId, member, ...dialog } = props
  const permissions = useFreshQuery(teamPermissionsQuery(orgId, member.user_id))
  const assignments = useFreshQuery(teamAssignmentsQuery(orgId, member.user_id))
  const save = useSaveTeamMember(orgId, member)
  // Holds only the fields touched since opening. A field that is absent here shows its stored
  // value, so an empty object means nothing was edited.
  const [changes, setChanges] = useState<Partial<TeamMemberAccess>>({})

  /** What is stored when the dialog opens: only what is changed from here is saved. */
  const [seen, setSeen] = useState<TeamMemberAccess | null>(null)
  // Setting state while rendering makes React render again at once with the snapshot in place, and
  // the `!seen` check keeps that from looping. It also means a later refetch cannot replace the
  // base under a half-finished edit. A member with no assigned clients still passes, because an
  // empty array is truthy.
  if (!seen && permissions.fresh && assignments.fresh) {
    setSeen({
      role: member.role,
      overrides: overridesOf(permissions.fresh),
      isRestricted: permissions.fresh.restrict_to_assigned_clients ?? false,
      clientIds: assignments.fresh,
    })
  }
  // The role comes from the current member prop and not from the snapshot, so a changed prop moves
  // the base and an untouched role field together, and the form does not turn dirty by itself.
  const stored = seen && { ...seen, role: member.role }
  // Stays null until the snapshot exists. The merge is shallow, so a patch has to bring a complete
  // `overrides` object or `clientIds` array. Example: stored role coach with changes { role:
  // 'assistant' } gives assistant, and the other three fields stay as stored.
  const access = stored && { ...stored, ...changes }
  // Matters only while there is no access yet: an error that comes after the snapshot leaves the
  // form as it is. If both queries failed, the first error is shown, but a retry fetches both
  // again; a query that succeeded is not repeated.
  const failed = [permissions, assignments].filter((query) => query.isError)

  // The non-null assertions in `onSubmit` rest on `canSubmit`, which is false until access exists,
  // and access exists only when `seen` does. Dirtiness compares the merged result with the base
  // instead of asking whether a patch was made.
  return (
    <FormDialog
      {...dialog}
      title={`Edit Permissions: ${member.profile?.name || 'Member'}`}
      isDirty={!isSameValue(access, stored)}
      canSubmit={access !== null}
      right={null}
      onSubmit={() => save.mutateAsync({ seen: seen!, access: access! })}
      submitLabel="Save Changes"
      busyLabel="Saving..."
      autoFocus={false}
    >
      {access && (
        <AccessFields
          orgId={orgId}
          access={access}
          stored={seen!.overrides}
          canBeAdmin={member.role === 'admin'}
          onChange={(more) => setChanges((last) => ({ ...last, ...more }))}
        />
      )}
      {!access && failed.length === 0 && <PanelSkeleton />}
      {!access && failed.length > 0 && (
        <LoadFailed
          what="The permissions"
          error={failed[0]!.error}
          onRetry={() => failed.forEach((query) => void query.refetch())}
        />
      )}
    </FormDialog>
  )
})

interface AccessFieldsProps {
  orgId: string
  access: TeamMemberAccess
  /**
   * The overrides as they were when the dialog opened. They serve only to decide when the hint
   * about following the role appears.
   */
  stored: TeamMemberAccess['overrides']
  canBeAdmin: boolean
  /**
   * Takes just the fields that changed. The dialog merges them over earlier patches one level
   * deep, so nested values must be passed whole.
   */
  onChange: (changes: Partial<TeamMemberAccess>) => void
}

function AccessFields({ orgId, access, stored, canBeAdmin, onChange }: AccessFieldsProps) {
  const { role, overrides, isRestricted, clientIds } = access
  // Turning the restriction off only hides the client list. The patch carries `isRestricted`
  // alone, so the ticked ids stay in the edit and are there again when it is turned back on.
  return (
    <>
      <Field label="Role">
        {(field) => (
          <ChoiceSelect
            {...field}
            value={role}
            options={canBeAdmin ? [ADMIN, ...ROLES] : ROLES}
            onChange={(chosen) => onChange({ role: chosen })}
          />
        )}
      </Field>
      <section aria-label="Permissions" className="flex flex-col gap-2">
        <div>
          <h3 className="font-semibold text-heading">Permissions</h3>
          <p className="text-muted-foreground text-xs">
            Click to override role defaults. Overridden permissions show in blue.
          </p>
        </div>
        {TEAM_PERMISSIONS.map(({ key, label, description }) => {
          // Null means that the member follows the role; true or false is a setting of their own
          // and wins over the role, also when it equals the role's default.
          const override = overrides[key]
          // Worked out from the role now chosen in the form, not the stored one. Choosing another
          // role therefore moves the switches without an override at once, before anything is
          // saved, while overridden ones stay put.
          const roleDefault = rolePermissionDefault(key, role)
          // Words for the hint below. Example: the stored override is true, the edit has set it to
          // null and the role default is false. The switch shows off, and the hint says that the
          // role has this off and one more tap turns it on.
          const [is, other] = roleDefault ? ['on', 'off'] : ['off', 'on']
          return (
            <SwitchRow
              key={key}
              label={
                <>
                  {label}
                  {override !== null && <Badge variant="info">override</Badge>}
                </>
              }
              hint={
                <>
                  {description}
                  {/* The first tap may take the override away alone, and the switch stays where it was. */}
                  {stored[key] !== null && override === null && (
                    <span className="block font-medium text-foreground">
                      Follows the role again, which has this {is}. Tap once more to turn it {other}.
                    </span>
                  )}
                </>
              }
              checked={override ?? roleDefault}
              onChange={() => onChange({ overrides: { ...overrides, [key]: nextOverride(override, roleDefault) } })}
            />
          )
        })}
      </section>
      <section aria-label="Clients" className="flex flex-col gap-2 border-border border-t pt-4">
        <SwitchRow
          label="Restrict to assigned clients"
          hint="When enabled, this member only sees selected clients"
          checked={isRestricted}
          onChange={(restricted) => onChange({ isRestricted: restricted })}
        />
        {isRestricted && (
          <ClientTicks orgId={orgId} clientIds={clientIds} onChange={(ids) => onChange({ clientIds: ids })} />
        )}
      </section>
    </>
  )
}

interface ClientTicksProps {
  orgId: string
  clientIds: string[]
  onChange: (clientIds: string[]) => void
}

function ClientTicks({ orgId, clientIds, onChange }: ClientTicksProps) {
  const { data, isError, error, refetch, isFetching } = useQuery(clientsQuery(orgId))
  // `toSorted` returns a new array, so the list held in the query cache keeps its order. Clients
  // without a name compare as an empty string and come first.
  const clients = useMemo(
    () => (data ?? []).toSorted((a, b) => (a.full_name ?? '').localeCompare(b.full_name ?? '')),
    [data],
  )
  // Only a failure with no data at all replaces the list. If a refetch fails while older data is
  // there, the clients remain visible and can still be ticked.
  if (!data && isError) {
    return <LoadFailed inline what="Clients" error={error} onRetry={refetch} busy={isFetching} />
  }
  if (!data) return <PanelSkeleton />
  const chosen = new Set(clientIds)
  // Reports a new array each time. Removing filters out just this id, so assigned ids that are not
  // in the loaded list are kept. Adding appends: from [a, b], unticking and ticking a again gives
  // [b, a].
  const toggle = (id: string) => onChange(chosen.has(id) ? clientIds.filter((one) => one !== id) : [...clientIds, id])
  return (
    <div className="max-h-64 overflow-y-auto rounded-control border border-border p-1">
      {clients.length === 0 && <p className="py-2 text-muted-foreground text-sm">No clients found</p>}
      {clients.map((client) => (
        <ClientTickRow
          key={client.id}
          client={client}
          checked={chosen.has(client.id)}
          onToggle={() => toggle(client.id)}
        >
          {client.status !== 'active' && <Badge>{client.status}</Badge>}
        </ClientTickRow>
      ))}
    </div>
  )
}
