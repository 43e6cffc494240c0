import { type OrgPermissions, type OrgRole, type Right, ROLE_PERMISSION_DEFAULTS } from '@/lib/core/roles'

/** Who has access to the organisation. */
export interface TeamMember {
  /** The membership's own id. */
  id: string
  user_id: string
  role: OrgRole
  created_at: string
  profile?: { id?: string; email?: string; name?: string }
}

/** Rights that the owner can give or take one by one. */
export const TEAM_PERMISSIONS = [
  {
    key: 'can_edit_training',
    label: 'Edit Training',
    description: 'Create, edit and delete workouts, programs and exercises',
  },
  {
    key: 'can_edit_nutrition',
    label: 'Edit Nutrition',
    description: 'Create, edit and delete nutrition plans, recipes and foods',
  },
  { key: 'can_edit_supplements', label: 'Edit Supplements', description: 'Manage supplement protocols' },
  {
    key: 'can_view_check_ins',
    label: 'View Check-ins',
    description: 'See client check-in submissions. Measured values show in the metrics either way.',
  },
  {
    key: 'can_respond_check_ins',
    label: 'Respond to Check-ins',
    description: 'Review, respond to and delete check-ins, and edit, assign and delete forms. Needs “View Check-ins”.',
  },
  { key: 'can_manage_clients', label: 'Manage Clients', description: 'Add, edit, archive and delete clients' },
] as const satisfies { key: Right; label: string; description: string }[]

export type TeamPermissionKey = (typeof TEAM_PERMISSIONS)[number]['key']

/** True or false overrides the role; null follows it. */
export type PermissionOverrides = Record<TeamPermissionKey, boolean | null>

export type TeamPermissions = Partial<PermissionOverrides> & Pick<OrgPermissions, 'restrict_to_assigned_clients'>

export const rolePermissionDefault = (key: TeamPermissionKey, role: OrgRole) => ROLE_PERMISSION_DEFAULTS[role][key]

export const overridesOf = (stored: Partial<PermissionOverrides>) =>
  Object.fromEntries(TEAM_PERMISSIONS.map(({ key }) => [key, stored[key] ?? null])) as PermissionOverrides

/**
 * The next of a right's three states: from following the role to its opposite, to what the role says but fixed, and back
 * to following.
 */
export function nextOverride(override: boolean | null, roleDefault: boolean): boolean | null {
  if (override === null) return !roleDefault
  return override === roleDefault ? null : roleDefault
}

export const ROLE_LABELS: Partial<Record<OrgRole, string>> = {
  owner: 'Owner',
  admin: 'Admin',
  coach: 'Coach',
  assistant: 'Assistant',
}
