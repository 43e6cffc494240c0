import { type OrgPermissions, type Right, ROLE_PERMISSION_DEFAULTS, ROLE_RANK } from '@/lib/core/roles'
import { TEAM_PERMISSIONS } from '@/lib/settings/team/permissions'
import {
  type ClientRow,
  clients,
  type Membership,
  memberships,
  organizations,
  PLATFORM_ORG_ID,
  type User,
  users,
} from './accounts'
import { forbidden, notFound, notSignedIn, Refusal } from './errors'
import type { Collection, Row, Store } from './store'
import { refuseIfSuspended } from './workspaces'

/** Who asks, and on which store. Every rule below starts from this; nothing that a request says about itself counts. */
export interface Caller {
  store: Store
  user: User | null
  /** The organisation on the caller's screen, which what they ask for is about unless it names another. */
  workingIn?: string
  /** What the route demands in every organisation that the checks below find, and whether one of them has passed. */
  guard?: { need: Need; hasPassed: boolean }
  /** Set for every request that may change something: the organisation that it turned out to be about. */
  change?: { orgId?: string }
}

/** What a membership must bring: nothing, a right, that role or a higher one, or to be the operator's. */
export type Need = 'member' | Right | 'coach' | 'admin' | 'operator'

function meets(user: User, member: Membership, need: Need = 'member'): boolean {
  if (need === 'member') return true
  if (need === 'operator') return user.is_super_admin
  if (need === 'coach' || need === 'admin') return ROLE_RANK[member.role] >= ROLE_RANK[need]
  return permissionsOf(member)[need]
}

/** Says what is missing, so that a member knows what to ask the owner for. */
function refused(need: Need) {
  if (need === 'admin') return forbidden('Only the owner or an admin can do this.')
  const right = TEAM_PERMISSIONS.find(({ key }) => key === need)
  if (!right) return forbidden()
  return forbidden(`This needs the right "${right.label}". The owner of your organization can give it to you.`)
}

/** Refuses unless the membership meets what the route demands, and what this one step needs besides. */
function demand(caller: Caller, member: Membership, need?: Need) {
  for (const one of [caller.guard?.need, need]) if (one && !meets(signedIn(caller), member, one)) throw refused(one)
  if (caller.guard) caller.guard.hasPassed = true
  if (caller.change) {
    refuseIfSuspended(caller.store, member.org_id)
    caller.change.orgId = member.org_id
  }
}

/** The guard of one request. Whoever has the right or role in none of their organisations is refused at once. */
export function guardFor(caller: Caller, need: Need): Caller['guard'] {
  const user = signedIn(caller)
  const couldPass = need === 'member' || coachMemberships(caller).some((member) => meets(user, member, need))
  if (!couldPass && !user.is_super_admin) throw refused(need)
  return { need, hasPassed: need === 'operator' }
}

export function signedIn(caller: Caller): User {
  if (!caller.user) throw notSignedIn()
  return caller.user
}

/** What a member may do. Whoever may not view check-ins may not respond to them, whatever their owner has set. */
export function permissionsOf(member: Membership): OrgPermissions {
  const permissions = { ...ROLE_PERMISSION_DEFAULTS[member.role] }
  for (const [right, value] of Object.entries(member.permissions ?? {})) {
    if (typeof value === 'boolean' && right in permissions) permissions[right as keyof OrgPermissions] = value
  }
  return { ...permissions, can_respond_check_ins: permissions.can_view_check_ins && permissions.can_respond_check_ins }
}

/** The memberships with which somebody works as a coach, in the order they were made. */
export function coachMemberships(caller: Caller): Membership[] {
  const user = signedIn(caller)
  return caller.store
    .list(memberships, { user_id: user.id })
    .filter((member) => ROLE_RANK[member.role] > ROLE_RANK.client)
}

/**
 * The caller's membership in an organisation, when it meets the need.
 * The operator is an owner of the platform's own organisation; everybody else is a stranger there.
 */
export function memberOf(caller: Caller, orgId: string, need?: Need): Membership {
  const user = signedIn(caller)
  if (orgId === PLATFORM_ORG_ID) {
    if (!user.is_super_admin) throw forbidden()
    const owner: Membership = { id: 'operator', org_id: orgId, user_id: user.id, role: 'owner' }
    demand(caller, owner, need)
    return owner
  }
  const member = coachMemberships(caller).find((one) => one.org_id === orgId)
  if (!member) throw forbidden('You are not a member of this organization.')
  demand(caller, member, need)
  return member
}

/** For what is shown or left out rather than refused. */
export const hasRight = (caller: Caller, orgId: string, right: Right) => permissionsOf(memberOf(caller, orgId))[right]

/**
 * The organisation that a request without `org_id` means: the one on the caller's screen, else their own, else the first.
 * Whoever has just been removed from the one on the screen is refused, and doesn't go on in another unawares.
 */
export function defaultOrganisation(caller: Caller): string {
  const own = coachMemberships(caller)
  if (caller.workingIn) return memberOf(caller, caller.workingIn).org_id
  const chosen = own.find(({ role }) => role === 'owner') ?? own[0]
  if (!chosen) throw forbidden('You are not a member of any organization.')
  return chosen.org_id
}

/** Whether somebody works in an organisation now. Accounts of clients are no part of its team. */
export const isOnTeam = (store: Store, org_id: string, user_id: string) =>
  store.list(memberships, { org_id, user_id }).some(({ role }) => role !== 'client')

export const ownerOf = (store: Store, orgId: string): User | null =>
  store.get(users, store.get(organizations, orgId)?.owner_user_id ?? '') ?? null

/** Whether what a member keeps to themselves is the caller's own. What somebody left behind who has gone is the owner's. */
export function isOwn(caller: Caller, orgId: string, userId: string | null | undefined): boolean {
  const { id } = signedIn(caller)
  if (userId === id) return true
  return ownerOf(caller.store, orgId)?.id === id && !isOnTeam(caller.store, orgId, userId ?? '')
}

/** The clients that a restricted member may see, or null when there is no restriction. */
export function clientsSeen(caller: Caller, orgId: string): Set<string> | null {
  const member = memberOf(caller, orgId)
  return permissionsOf(member).restrict_to_assigned_clients ? new Set(member.assigned_client_ids ?? []) : null
}

/** Whether somebody of a client's organisation may see them. */
export const seesClient = (member: Membership, { id }: Pick<ClientRow, 'id'>) =>
  ROLE_RANK[member.role] > ROLE_RANK.client &&
  (!permissionsOf(member).restrict_to_assigned_clients || Boolean(member.assigned_client_ids?.includes(id)))

/** Whether somebody has this client now: nothing goes out in the name of who has given them away, or left the team. */
export const hasClient = (
  store: Store,
  { id, org_id }: Pick<ClientRow, 'id' | 'org_id'>,
  userId?: string | null,
  right?: Right,
) =>
  store
    .list(memberships, { org_id, user_id: userId ?? '' })
    .some((member) => seesClient(member, { id }) && (!right || permissionsOf(member)[right]))

/** The client, when the caller may see them: unknown, foreign and not assigned all read as not found. */
export function clientOf(caller: Caller, clientId: string, need?: Need): ClientRow {
  signedIn(caller)
  const client = caller.store.get(clients, clientId)
  const member = client && coachMemberships(caller).find((one) => one.org_id === client.org_id)
  if (!client || !member) throw notFound('Client')
  if (!seesClient(member, client)) throw notFound('Client')
  demand(caller, member, need)
  return client
}

/** All clients of an organisation that the caller may see. */
export function visibleClients(caller: Caller, orgId: string): ClientRow[] {
  const seen = clientsSeen(caller, orgId)
  const all = caller.store.list(clients, { org_id: orgId })
  return seen ? all.filter((client) => seen.has(client.id)) : all
}

/**
 * Refuses unless the caller may reach this record: through its client, its organisation or the record it belongs to.
 * A record of a foreign organisation reads as not found. Platform records may be read by every coach.
 */
export function reach<T extends Row>(caller: Caller, of: Collection<T>, record: T, need?: Need, reading = false): void {
  const user = signedIn(caller)
  const value = (field?: keyof T) => (field === undefined ? undefined : (record[field] as string | null | undefined))
  const clientId = value(of.client)
  const orgId = value(of.org)
  if (clientId) {
    clientOf(caller, clientId, need)
  } else if (orgId === PLATFORM_ORG_ID) {
    if (!reading && !user.is_super_admin) throw forbidden(of.platformOwned)
    if (!reading) memberOf(caller, orgId, need)
    if (reading && !user.is_super_admin && coachMemberships(caller).length === 0) throw forbidden()
  } else if (orgId) {
    if (!coachMemberships(caller).some((member) => member.org_id === orgId)) throw notFound(of.label)
    memberOf(caller, orgId, need)
  } else if (of.parentOf && value(of.parent)) {
    const parents = of.parentOf()
    reach(caller, parents, caller.store.must(parents, value(of.parent)!), need, reading)
  } else {
    throw notFound(of.label)
  }
}

/**
 * Whether a check passes, for a record that is left alone rather than refused. It asks for what the route demands, in that
 * record's organisation, and doesn't count as the request's own check.
 */
export function passes(caller: Caller, check: (caller: Caller) => unknown): boolean {
  // Operators work in accounts of which they are no members.
  if (caller.guard?.need === 'operator') return signedIn(caller).is_super_admin
  try {
    check({ ...caller, guard: caller.guard && { ...caller.guard }, change: undefined })
    return true
  } catch (error) {
    if (error instanceof Refusal) return false
    throw error
  }
}

/** The record with this id, when the caller may reach it. */
export function reachable<T extends Row>(
  caller: Caller,
  of: Collection<T>,
  id: string,
  need?: Need,
  reading = false,
): T {
  signedIn(caller)
  const record = caller.store.must(of, id)
  reach(caller, of, record, need, reading)
  return record
}
