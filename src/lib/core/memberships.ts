import type { Organization, OrgMembership } from './records'
import type { OrgRole } from './roles'

/** An organisation as the server lists it: joined with the signed-in person's membership of it. */
export interface OrganizationRow {
  id: string
  name: string
  owner_user_id: string | number
  created_at: string
  role: OrgRole
  membership_id: string
  membership_created_at: string
}

export const organizationOf = (
  row: Pick<OrganizationRow, 'id' | 'name' | 'owner_user_id' | 'created_at'>,
): Organization => ({
  id: row.id,
  name: row.name,
  owner_user_id: String(row.owner_user_id),
  settings_json: {},
  branding_json: {},
  created_at: row.created_at,
})

export const membershipOf = (row: OrganizationRow, userId: string): OrgMembership => ({
  id: row.membership_id,
  org_id: row.id,
  user_id: userId,
  role: row.role,
  created_at: row.membership_created_at,
  organization: organizationOf(row),
})

/** Where the browser keeps the organisation that was chosen last. */
export const LAST_ORG_KEY = 'currentOrgId'

/** The organisation to open: the one chosen last in this tab or browser, else the person's own, else the first. */
export const preferredMembership = (memberships: OrgMembership[], lastOrgId: string | null) =>
  memberships.find(({ org_id }) => org_id === lastOrgId) ??
  memberships.find(({ role }) => role === 'owner') ??
  memberships.at(0)
