import { z } from 'zod'
import { actingMemberOf } from '@/lib/groups/members'
import { clientOf, clientsSeen, memberOf, reachable } from '../../access'
import { clients } from '../../accounts'
import { type Call, route } from '../../app'
import { forbidden, invalid } from '../../errors'
import { isoMoment } from '../../fields'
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
  return members.map((member) => {
    const client = member.client_id && store.get(clients, member.client_id)
    return { ...member, client: client ? { full_name: client.full_name } : null }
  })
}

/** The members that the caller may see: coaches, and the clients assigned to who is restricted. */
export function membersSeen(call: Call, group: GroupRow): MemberRow[] {
  const seen = clientsSeen(call, group.org_id)
  const all = call.store.list(groupMembers, { group_id: group.id })
  return seen ? all.filter((member) => !member.client_id || seen.has(member.client_id)) : all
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
  const seen = clientsSeen(call, group.org_id)
  const roles = new Map(call.store.list(groupMembers, { group_id: group.id }).map(({ id, role }) => [id, role]))
  return written
    .filter(({ author_client_id: clientId }) => !seen || !clientId || seen.has(clientId))
    .map((one) => {
      const client = one.author_client_id && call.store.get(clients, one.author_client_id)
      const role = roles.get(one.author_member_id) ?? (client ? 'member' : 'coach')
      return { ...one, author: { role, client: client ? { full_name: client.full_name } : null } }
    })
}

route('GET', '/groups/:id/members', (call) => {
  const group = reachable(call, groups, call.params.id!)
  return withNames(membersSeen(call, group), call)
})

/** Everybody notes for themselves when they last looked into a group; their browser's clock may be wrong. */
function noteLook({ store, user, now }: Call, { group_id, org_id, user_id }: MemberRow) {
  const seen_at = now.toISOString()
  if (user_id === user!.id) return { last_seen_at: seen_at }
  store.put(groupLooks, { id: `${group_id}:${user!.id}`, group_id, org_id, user_id: user!.id, seen_at })
  return {}
}

/** What was posted before a coach joined the practice is no news to them. */
export function lastLook(call: Call, { id, org_id }: GroupRow): string {
  const { store, user } = call
  const own = store.first(groupMembers, { group_id: id, user_id: user!.id })
  const seen_at = own ? (own.last_seen_at ?? own.created_at) : store.get(groupLooks, `${id}:${user!.id}`)?.seen_at
  const joined_at = memberOf(call, org_id).created_at ?? ''
  return seen_at && seen_at > joined_at ? seen_at : joined_at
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
  present: (found, call) =>
    withNames(found, call).flatMap((member) => {
      const group = call.store.get(groups, member.group_id)
      return group ? { ...member, group: { name: group.name } } : []
    }),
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
