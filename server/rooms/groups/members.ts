import { z } from 'zod'
import { actingMemberOf } from '@/lib/groups/members'
import { clientOf, clientsSeen, memberOf, reachable } from '../../access'
import { clients } from '../../accounts'
import { type Call, route } from '../../app'
import { forbidden, invalid } from '../../errors'
import { isoMoment } from '../../fields'
import { takeBackEarlier } from '../../idempotency'
import { createRecord, oneOrMany, type Resource, resource } from '../../resource'
import type { Row, Store } from '../../store'
import {
  formerMembers,
  type GroupRow,
  groupComments,
  groupLooks,
  groupMembers,
  groupPoints,
  groupPosts,
  groupReactions,
  groups,
  type MemberRow,
} from './records'

/** The names behind memberships. A coach's own has none: screens call it "Coach". */
function withNames(members: MemberRow[], { store }: Call) {
  const clientOf = clientsNamed(
    store,
    members.map((member) => member.client_id),
  )
  return members.map((member) => ({ ...member, client: clientOf(member.client_id) }))
}

/** Of clients the name, read for all at once. */
function clientsNamed(store: Store, ids: (string | null | undefined)[]) {
  const names = store.fieldOf(clients, [...new Set(ids.filter((id) => id))] as string[], 'full_name')
  return (id: string | null | undefined) => (id && names.has(id) ? { full_name: names.get(id)! } : null)
}

/** Whether something is a coach's, or that of a client whom the caller may see. */
export function isOfSeen(call: Call, orgId: string) {
  const seen = clientsSeen(call, orgId)
  return (clientId: string | null | undefined) => !seen || !clientId || seen.has(clientId)
}

/** The members that the caller may see: coaches, and the clients assigned to who is restricted. */
export function membersSeen(call: Call, group: GroupRow): MemberRow[] {
  const isSeen = isOfSeen(call, group.org_id)
  return call.store.list(groupMembers, { group_id: group.id }).filter((member) => isSeen(member.client_id))
}

/** How many members the caller may see in each of these groups of one practice. */
export function countMembersSeen(call: Call, found: GroupRow[]): Map<string, number> {
  const counts = new Map<string, number>()
  if (found.length === 0) return counts
  const isSeen = isOfSeen(call, found[0]!.org_id)
  const group_id = found.map((group) => group.id)
  for (const member of call.store.pick(groupMembers, { group_id }, ['group_id', 'client_id']))
    if (isSeen(member.client_id)) counts.set(member.group_id, (counts.get(member.group_id) ?? 0) + 1)
  return counts
}

/** What members gave or got, without that of clients whom the caller may not see, and so without their ids. */
export function ofMembersSeen<T extends { member_id: string }>(call: Call, group: GroupRow, records: T[]): T[] {
  if (!clientsSeen(call, group.org_id)) return records
  const seen = new Set(membersSeen(call, group).map((member) => member.id))
  return records.filter((record) => seen.has(record.member_id))
}

/** The membership through which the signed-in coach writes in a group: their own, else that of its first coach. */
export function actingMember(call: Call, group: GroupRow): MemberRow {
  const members = call.store.list(groupMembers, { group_id: group.id })
  return actingMemberOf(members, call.user!.id) ?? addCoach(call.store, group, call.user!.id)
}

export const addCoach = (store: Store, group: GroupRow, userId: string) =>
  store.insert(groupMembers, {
    group_id: group.id,
    org_id: group.org_id,
    client_id: null,
    user_id: userId,
    role: 'coach',
  })

/** What others answered to a post goes with it. */
export function removeAnswers(store: Store, postId: string) {
  store.removeWhere(groupComments, { post_id: postId })
  store.removeWhere(groupReactions, { target_id: postId })
}

/** Before a client is deleted: what hangs on their posts and memberships, and doesn't name them itself. */
export function removeFromGroups(store: Store, { id: client_id }: { id: string }) {
  for (const post of store.list(groupPosts, { author_client_id: client_id })) removeAnswers(store, post.id)
  for (const { id: member_id, group_id } of [
    ...store.list(groupMembers, { client_id }),
    ...store.list(formerMembers, { client_id }),
  ]) {
    store.removeWhere(groupPoints, { group_id, member_id })
    store.removeWhere(groupReactions, { group_id, member_id })
  }
}

/** Joins the authors to what was written in a group, without what comes from clients whom the caller may not see. */
export function withAuthors<T extends Row & { author_member_id: string; author_client_id?: string | null }>(
  call: Call,
  group: GroupRow,
  written: T[],
) {
  const isSeen = isOfSeen(call, group.org_id)
  const shown = written.filter((one) => isSeen(one.author_client_id))
  const clientOf = clientsNamed(
    call.store,
    shown.map((one) => one.author_client_id),
  )
  const roles = new Map(call.store.list(groupMembers, { group_id: group.id }).map(({ id, role }) => [id, role]))
  return shown.map((one) => {
    const client = clientOf(one.author_client_id)
    const role = roles.get(one.author_member_id) ?? (client ? 'member' : 'coach')
    return { ...one, author: { role, client } }
  })
}

route('GET', '/groups/:id/members', (call) => {
  const group = reachable(call, groups, call.params.id!)
  return withNames(membersSeen(call, group), call)
})

/** Everybody notes for themselves when they last looked into a group; their browser's clock may be wrong. */
function noteLook({ store, user, now, operator }: Call, { group_id, org_id, user_id }: MemberRow) {
  // An operator who looks at somebody's account has not seen it for them.
  if (operator) return {}
  const seen_at = now.toISOString()
  if (user_id === user!.id) return { last_seen_at: seen_at }
  store.put(groupLooks, { id: `${group_id}:${user!.id}`, group_id, org_id, user_id: user!.id, seen_at })
  return {}
}

/**
 * When the caller last looked into each of a practice's groups. What was posted before they joined the practice is no
 * news to them.
 */
export function lastLooks(call: Call, orgId: string): (groupId: string) => string {
  const { store, user } = call
  const joined_at = memberOf(call, orgId).created_at ?? ''
  const own = { org_id: orgId, user_id: user!.id }
  const looks = new Map(store.list(groupLooks, own).map((look) => [look.group_id, look.seen_at]))
  // The first membership counts, where there are several.
  for (const member of store.list(groupMembers, own).reverse())
    looks.set(member.group_id, member.last_seen_at ?? member.created_at!)
  return (groupId) => {
    const seen_at = looks.get(groupId)
    return seen_at && seen_at > joined_at ? seen_at : joined_at
  }
}

const declared: Resource<MemberRow> = {
  path: '/group-members',
  of: groupMembers,
  write: 'member',
  only: ['list', 'update', 'remove'],
  fields: z.object({
    group_id: z.string().max(200),
    client_id: z.string().max(200),
    role: z.enum(['coach', 'moderator', 'member']).default('member'),
    last_seen_at: isoMoment.nullish(),
  }),
  notStored: ['client', 'group', 'user_id'],
  filters: ['client_id'],
  // Asked for by client: the groups that they are in.
  present: (found, call) => {
    const names = call.store.fieldOf(groups, [...new Set(found.map((member) => member.group_id))], 'name')
    return withNames(found, call).flatMap((member) => {
      const name = names.get(member.group_id)
      return name === undefined ? [] : { ...member, group: { name } }
    })
  },
  beforeWrite: (changes, call, before) => {
    const { group_id, client_id, role } = changes
    if (before && role && role !== before.role) throw forbidden('A member’s role can’t be changed.')
    if (before) return 'last_seen_at' in changes ? noteLook(call, before) : {}
    const group = reachable(call, groups, group_id!)
    if (clientOf(call, client_id!).org_id !== group.org_id) {
      throw invalid('client_id', 'This client belongs to another organization.')
    }
    return { ...changes, user_id: null }
  },
  beforeRemove: (member, call) => {
    memberOf(call, member.org_id, 'can_manage_clients')
    if (member.role === 'coach') throw forbidden('A group keeps its coaches.')
    call.store.put(formerMembers, member)
  },
  undoable: true,
}
resource(declared)

route('POST', '/group-members', 'can_manage_clients', (call) => {
  const sent = oneOrMany(call, 'members')
  for (const earlier of takeBackEarlier(call, groupMembers)) call.store.put(formerMembers, earlier)
  const made = sent.map((one) => {
    const { group_id, client_id } = z.object({ group_id: z.string(), client_id: z.string() }).parse(one)
    // Adding somebody again changes nothing: the Add Clients dialog repeats a step that failed half way.
    const already = call.store.first(groupMembers, { group_id, client_id })
    const former = already ? undefined : call.store.first(formerMembers, { group_id, client_id })
    if (!already && !former) return createRecord(declared, call, one)
    clientOf(call, client_id)
    if (already) return already
    call.store.remove(formerMembers, former!.id)
    return call.store.insert(groupMembers, former!)
  })
  return withNames(made, call)
})
