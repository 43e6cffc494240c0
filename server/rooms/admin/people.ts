import { groupBy } from '@/lib/base/objects'
import { clients, memberships, organizations, PLATFORM_ORG_ID, sessions, users } from '../../accounts'
import { cachedOfAll } from '../../cache'
import type { Store } from '../../store'
import { accountFiles } from '../../workspaces'
import { lastPings } from '../core/workTime'

/* The lists of accounts and people are sorted by what follows from thousands of records, so little of each is kept. */

export const allUsers = cachedOfAll(users, ({ id, name, email, is_super_admin, created_at }) => ({
  id,
  name,
  email,
  is_super_admin,
  created_at: created_at!,
}))
export type Login = ReturnType<typeof allUsers> extends ReadonlyMap<string, infer One> ? One : never

const allAccountFiles = cachedOfAll(accountFiles, (file) => file)
const allOrganizations = cachedOfAll(organizations, (organization) => organization)

/** Every coach's account; the platform's own organisation is none. */
export const allAccounts = (store: Store) => {
  const files = allAccountFiles(store)
  return [...allOrganizations(store).values()].flatMap((organization) => {
    const file = organization.id === PLATFORM_ORG_ID ? undefined : files.get(organization.id)
    return file ? [{ organization, file }] : []
  })
}

const allMembers = cachedOfAll(memberships, ({ org_id, user_id, role }) => ({ org_id, user_id, role }))
const allClients = cachedOfAll(clients, ({ org_id, status = 'active' }) => ({ org_id, status }))
const allPings = cachedOfAll(lastPings, ({ at }) => at)
const allSessions = cachedOfAll(sessions, ({ user_id, last_used_at, operator_id }) => ({
  user_id,
  // What an operator does in somebody's place is no sign of life of theirs.
  at: operator_id ? '' : last_used_at,
}))

export const membersByAccount = (store: Store) => groupBy(allMembers(store).values(), ({ org_id }) => org_id)
export const membershipsByUser = (store: Store) => groupBy(allMembers(store).values(), ({ user_id }) => user_id)

/** Each account's clients, counted by their status. */
export function clientCounts(store: Store): Map<string, Record<string, number>> {
  const counts = new Map<string, Record<string, number>>()
  for (const { org_id, status } of allClients(store).values()) {
    const own = counts.get(org_id) ?? {}
    own[status] = (own[status] ?? 0) + 1
    counts.set(org_id, own)
  }
  return counts
}

/** When each person last used the application. */
export function lastActivity(store: Store): Map<string, string> {
  const latest = new Map(allPings(store))
  for (const { user_id, at } of allSessions(store).values()) {
    if (at && at > (latest.get(user_id) ?? '')) latest.set(user_id, at)
  }
  return latest
}
