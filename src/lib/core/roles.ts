export type OrgRole = 'owner' | 'admin' | 'coach' | 'assistant' | 'client'

export const ROLE_RANK: Record<OrgRole, number> = { owner: 5, admin: 4, coach: 3, assistant: 2, client: 1 }

export interface OrgPermissions {
  can_edit_training: boolean
  can_edit_nutrition: boolean
  can_edit_supplements: boolean
  can_view_check_ins: boolean
  can_respond_check_ins: boolean
  can_manage_clients: boolean
  can_view_billing: boolean
  restrict_to_assigned_clients: boolean
}

export type Right = Exclude<keyof OrgPermissions, 'restrict_to_assigned_clients'>

const everything: OrgPermissions = {
  can_edit_training: true,
  can_edit_nutrition: true,
  can_edit_supplements: true,
  can_view_check_ins: true,
  can_respond_check_ins: true,
  can_manage_clients: true,
  can_view_billing: true,
  restrict_to_assigned_clients: false,
}

const nothing: OrgPermissions = {
  can_edit_training: false,
  can_edit_nutrition: false,
  can_edit_supplements: false,
  can_view_check_ins: false,
  can_respond_check_ins: false,
  can_manage_clients: false,
  can_view_billing: false,
  restrict_to_assigned_clients: false,
}

/** What each role may do until, or unless, the organisation decides otherwise. */
export const ROLE_PERMISSION_DEFAULTS: Record<OrgRole, OrgPermissions> = {
  owner: everything,
  admin: everything,
  coach: { ...everything, can_view_billing: false },
  assistant: { ...nothing, can_view_check_ins: true },
  client: nothing,
}

/** The platform's own organisation: owner of what every coach may read, and the id sent while no organisation is selected. */
export const FALLBACK_ORG_ID = '22222222-2222-2222-2222-222222222222'
