/*
 * Gives platform operators a list of all users, a switch for platform rights and a password reset.
 * The list filters and sorts every user first and cuts out the page asked for; memberships,
 * activity and this month's AI costs are then joined to the rows of that page. Both writing routes
 * find their user through userAsked, compare that user with the caller before they write, and set
 * call.event after the write, so a refused request leaves no event.
 */
import { z } from 'zod'
import { matchesSearch } from '@/lib/base/search'
import { organizations, users } from '../../accounts'
import { aiCalls } from '../../ai'
import { monthStart } from '../../ai/log'
import { asyncRoute, type Call, Reply, route } from '../../app'
import { forbidden, notFound } from '../../errors'
import { hashPassword } from '../../passwords'
import { endOtherSessions, refuseLockedOut } from '../../sessions'
import { pageAsked } from './lists'
import { temporaryPassword } from './passwords'
import { allUsers, type Login, lastActivity, membershipsByUser } from './people'

type Roles = { org_id: string; role: string }[]

/**
 * A user with several memberships can fit several filters: owner in one organization and client in
 * another is found under both. Whatever role is neither owner nor client counts as coach.
 */
const ROLE_FILTERS: Record<string, (user: Login, roles: Roles) => boolean> = {
  super_admin: ({ is_super_admin }) => is_super_admin,
  owner: (_, roles) => roles.some(({ role }) => role === 'owner'),
  coach: (_, roles) => roles.some(({ role }) => role !== 'owner' && role !== 'client'),
  client: (_, roles) => roles.some(({ role }) => role === 'client'),
  none: (_, roles) => roles.length === 0,
}

route('GET', '/admin/users', 'operator', (call) => {
  const { store, query, now } = call
  const { q = '', role = '' } = query
  const roles = membershipsByUser(store)
  // An unknown role filters nothing. Object.hasOwn keeps a query such as "constructor" from
  // finding an inherited property instead of a filter.
  const fits = Object.hasOwn(ROLE_FILTERS, role) ? ROLE_FILTERS[role]! : () => true
  // Newest accounts come first; equal times fall back to the id, so that the order, and with it
  // the pages, stays the same between requests.
  const found = [...allUsers(store).values()]
    .filter((user) => matchesSearch(q, user.name, user.email) && fits(user, roles.get(user.id) ?? []))
    .sort((a, b) => (a.created_at === b.created_at ? a.id.localeCompare(b.id) : a.created_at < b.created_at ? 1 : -1))
  const { offset, limit, per_page } = pageAsked(call)
  const shown = found.slice(offset, offset + limit)
  const org_id = shown.flatMap(({ id }) => (roles.get(id) ?? []).map((one) => one.org_id))
  // Reads just the calls of organizations that the shown users belong to. Others there may have
  // made calls too, so the sum below still compares user_id, and a call without a cost adds 0.
  const calls = store.pick(aiCalls, { org_id, created_at: { from: monthStart(now) } }, ['user_id', 'cost_usd'])
  const activity = lastActivity(store)
  const rows = shown.map((user) => {
    const own = roles.get(user.id) ?? []
    return {
      ...user,
      memberships: own.map((one) => store.get(organizations, one.org_id)?.name ?? one.org_id).join(', ') || null,
      roles: [...new Set(own.map((one) => one.role))].join(', ') || null,
      ai_cost_mtd: calls.reduce((sum, one) => sum + (one.user_id === user.id ? (one.cost_usd ?? 0) : 0), 0),
      last_activity_at: activity.get(user.id) ?? null,
    }
  })
  return new Reply(rows, { meta: { total: found.length, per_page } })
})

function userAsked({ store, params }: Call) {
  const user = store.get(users, params.id!)
  if (!user) throw notFound('User')
  return user
}

const eventAbout = (id: string, action: string) => ({
  action: `admin.user.${action}`,
  entity_type: 'user',
  entity_id: id,
})

route('PATCH', '/admin/users/:id', 'operator', (call) => {
  const user = userAsked(call)
  const { is_super_admin } = z.object({ is_super_admin: z.boolean() }).parse(call.body)
  // The last operator could lock everybody out.
  if (user.id === call.user!.id) throw forbidden('You cannot change your own platform rights.')
  call.store.update(users, user.id, { is_super_admin })
  call.event = {
    ...eventAbout(user.id, 'update'),
    before: { is_super_admin: user.is_super_admin },
    after: { is_super_admin },
  }
  return { id: user.id, is_super_admin }
})

asyncRoute('POST', '/admin/users/:id/reset-password', 'operator', async (call) => {
  const { store, session } = call
  const user = userAsked(call)
  if (user.is_super_admin && user.id !== call.user!.id) {
    throw forbidden('The password of another platform owner cannot be reset.')
  }
  const password = z.string().min(8, 'The password must have at least 8 characters.').max(200).optional()
  // Without a password in the body a temporary one is made.
  const { password: temp_password = temporaryPassword() } = z.object({ password }).parse(call.body)
  // Hashing is awaited before the transaction, whose callback is synchronous. In there
  // refuseLockedOut comes first, so a refusal stops the request before the password changes.
  const password_hash = await hashPassword(temp_password)
  store.transaction(() => {
    refuseLockedOut(call)
    // Whoever makes their own passes it on to nobody.
    store.update(users, user.id, { password_hash, has_one_time_password: user.id !== call.user!.id })
    endOtherSessions(store, user.id, session)
  })
  call.event = eventAbout(user.id, 'reset-password')
  return { temp_password }
})
