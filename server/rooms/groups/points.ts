import { z } from 'zod'
import { reachable } from '../../access'
import { type Call, cachedRoute, route } from '../../app'
import { notFound } from '../../errors'
import { notStored } from '../../fields'
import { takeBackEarlier } from '../../idempotency'
import { oneOrMany } from '../../resource'
import { comparison, type Store } from '../../store'
import { actingMember, membersSeen } from './members'
import { formerMembers, type GroupRow, groupMembers, groupPoints, groups, type MemberRow } from './records'
import { automaticPoints } from './scoring'

const award = z.object({
  group_id: z.string().max(200),
  member_id: z.string().max(200),
  points: z.number().int().min(-100_000).max(100_000),
  reason: z.string().trim().max(500),
  rule_key: z.string().max(200).nullish(),
  ...notStored('awarded_by', 'is_auto'),
})

route('POST', '/group-points', 'member', (call) => {
  const entries = z.array(award).parse(oneOrMany(call, 'points'))
  takeBackEarlier(call, groupPoints)
  return entries.map((entry) => {
    const group = reachable(call, groups, entry.group_id)
    if (!membersSeen(call, group).some((member) => member.id === entry.member_id)) throw notFound('Member')
    return call.store.insert(groupPoints, {
      ...entry,
      rule_key: entry.rule_key ?? null,
      org_id: group.org_id,
      awarded_by: actingMember(call, group).id,
      is_auto: false,
    })
  })
})

/** What is stored for the present challenge of a group, or for its last one. */
function storedPoints(store: Store, { id: group_id, challenge_start_date: start, challenge_set_at: setAt }: GroupRow) {
  return store.list(groupPoints, { group_id }).filter(({ created_at = '', is_auto }) => {
    const isForIt = !is_auto && (!setAt || created_at >= setAt)
    return !start || created_at.slice(0, 10) >= start || isForIt
  })
}

const earnedPoints = (store: Store, group: GroupRow, members: MemberRow[], now: Date) =>
  members.flatMap((member) => automaticPoints(store, group, member, now))

/** Before a challenge is switched off: its points stay on the leaderboard as they are then. */
export function storeEarnedPoints({ store, now }: Call, group: GroupRow) {
  const members = [groupMembers, formerMembers].flatMap((of) => store.list(of, { group_id: group.id }))
  for (const { id, is_auto } of storedPoints(store, group)) if (is_auto) store.remove(groupPoints, id)
  for (const entry of earnedPoints(store, group, members, now)) store.put(groupPoints, entry)
}

// Oldest first, for the members that are still there.
cachedRoute('/groups/:id/points', (call) => {
  const group = reachable(call, groups, call.params.id!)
  const members = membersSeen(call, group)
  const ids = new Set(members.map(({ id }) => id))
  const stored = storedPoints(call.store, group).filter((entry) => ids.has(entry.member_id))
  // What was stored when the challenge was last switched off follows from the logs again.
  const given = group.challenge_active ? stored.filter((entry) => !entry.is_auto) : stored
  return [...given, ...earnedPoints(call.store, group, members, call.now)].sort(comparison(['created_at']))
})
