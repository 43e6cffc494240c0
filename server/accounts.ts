import type { Client, ClientActivity } from '@/lib/client/records'
import type { OrgPermissions, OrgRole } from '@/lib/core/roles'
import { FALLBACK_ORG_ID } from '@/lib/core/roles'
import { collection, type Row } from './store'

/** The platform's own organisation. It owns what every coach may read and only the operator may change. */
export const PLATFORM_ORG_ID = FALLBACK_ORG_ID

export interface User extends Row {
  name: string
  /** Stored in lower case; addresses are compared without regard to case. */
  email: string
  password_hash: string
  /** Made by an operator, and passed on: its owner is asked for one of their own. */
  has_one_time_password?: boolean
  /** The session in which they chose it, and when: another try of the same form may correct it. */
  password_chosen?: { session_id: string; at: string }
  is_super_admin: boolean
}

export interface Session extends Row {
  user_id: string
  token_hash: string
  last_used_at: string
  /** The operator who works as this person, until the given moment. */
  operator_id?: string
  expires_at?: string
  /** Its device was removed: it registers again only when somebody asks for it. */
  is_silent?: boolean
}

export interface Organization extends Row {
  name: string
  owner_user_id: string
}

export interface Membership extends Row {
  org_id: string
  user_id: string
  role: OrgRole
  /** What differs from the role's defaults. */
  permissions?: Partial<Record<keyof OrgPermissions, boolean | null>>
  /** The clients that a restricted member sees. */
  assigned_client_ids?: string[]
}

/**
 * A client as stored: what their record has, but for what replies add to it. `created_by` names the coach who added them,
 * and `has_begun` is false as long as they were never active.
 */
export type ClientRow = Row & { created_by?: string | null; has_begun?: boolean } & Pick<
    Client,
    'org_id' | 'full_name'
  > &
  Partial<Omit<Client, keyof Row | keyof ClientActivity | 'tags' | 'has_check_in'>>

export const users = collection<User>('users', { key: 'email', label: 'User' })
export const sessions = collection<Session>('sessions', { key: 'token_hash', parent: 'user_id', label: 'Session' })
export const organizations = collection<Organization>('organizations', { label: 'Organization' })
export const memberships = collection<Membership>('memberships', { org: 'org_id', parent: 'user_id', label: 'Member' })
export const clients = collection<ClientRow>('clients', { org: 'org_id', key: 'email', label: 'Client' })
