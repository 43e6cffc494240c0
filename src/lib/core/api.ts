import type { ApiEnvelope } from './apiError'
import type { OrganizationRow } from './memberships'
import { getAppHost } from './native'
import type { AuthUser, Branding } from './records'
import { apiGet, apiPost, apiPut, apiRequest, path } from './request'
import type { OrgPermissions } from './roles'
import { clearAuthToken, getAuthToken, setAuthToken } from './session'

export interface LoginResult {
  success: boolean
  message?: string
  errors?: Record<string, string[]>
  token?: string
  token_type?: string
  expires_in?: number
  user?: AuthUser
}

/** Signs in; a token in the response is the session from then on. */
export async function loginRequest(email: string, password: string): Promise<LoginResult> {
  const reply = await apiRequest<ApiEnvelope<Partial<LoginResult> | null>>('/login', {
    method: 'POST',
    body: JSON.stringify({ email, password }),
  })
  const { token, token_type, expires_in, user } = reply.data ?? {}
  if (token) setAuthToken(token)
  return { success: reply.success, message: reply.message, errors: reply.errors, token, token_type, expires_in, user }
}

/** `invite` comes from a team's link: the new account then joins that team. */
export async function registerRequest(
  name: string,
  email: string,
  password: string,
  invite?: string,
): Promise<LoginResult> {
  await apiPost('/register', { name, email, password, invite })
  return loginRequest(email, password)
}

/** Ends the session on the server, and on this browser whatever the server says. */
export async function logoutRequest(): Promise<void> {
  const token = getAuthToken()
  try {
    await apiPost('/logout')
  } finally {
    // Someone may have signed in meanwhile.
    if (getAuthToken() === token) clearAuthToken()
  }
}

/** Stores somebody's own password in place of a one-time one. It ends their sessions elsewhere. */
export async function choosePassword(password: string): Promise<void> {
  await apiPut('/me/password', { password })
}

export async function fetchMe(): Promise<AuthUser> {
  const user = (await apiGet<{ user?: AuthUser } | null>('/me')).data?.user
  if (!user) throw new Error('Invalid /me response')
  return user
}

export async function fetchOrganizations(): Promise<OrganizationRow[]> {
  return (await apiGet<OrganizationRow[] | null>('/organizations')).data ?? []
}

export async function createOrganization(name: string): Promise<OrganizationRow> {
  const { data } = await apiPost<OrganizationRow | null>('/organizations', { name })
  if (!data) throw new Error('Invalid create-org response')
  return data
}

export async function fetchOrgPermissions(orgId: string): Promise<{ permissions: OrgPermissions }> {
  const { data } = await apiGet<{ permissions: OrgPermissions } | null>(path`/organizations/${orgId}/permissions`)
  if (!data) throw new Error('Invalid permissions response')
  return data
}

export async function fetchAssignedClientIds(orgId: string): Promise<string[]> {
  const { data } = await apiGet<{ client_ids?: string[] } | null>(path`/organizations/${orgId}/assigned-clients`)
  return data?.client_ids ?? []
}

/** The branding of the URL that the application was opened on; none for an unknown one. */
export async function fetchBranding(): Promise<Branding | null> {
  const domain = getAppHost()
  return (await apiGet<Branding | null>('/branding', domain ? { domain } : undefined)).data
}
