import type { OrgRole } from './roles'

/** The signed-in account. */
export interface AuthUser {
  id: string
  name: string
  email: string
  is_super_admin: boolean
  /** An operator has made the password: the person is asked for one of their own before anything else. */
  has_one_time_password?: boolean
}

export interface Organization {
  id: string
  name: string
  owner_user_id: string
  /** Always empty here: settings and branding have calls of their own. */
  settings_json: Record<string, unknown>
  branding_json: Record<string, unknown>
  created_at: string
}

export interface OrgMembership {
  id: string
  org_id: string
  user_id: string
  role: OrgRole
  created_at: string
  organization: Organization
}

/** How a coaching business shows the application under its own name. Any field may be missing. */
export interface Branding {
  brand_name?: string | null
  /** "#" and six hexadecimal digits. */
  primary_color?: string | null
  favicon_url?: string | null
  logo_url?: string | null
  welcome_message?: string | null
}
