import { z } from 'zod'
import { reachable } from '../../access'
import { type Call, cachedRoute, route } from '../../app'
import { notFound } from '../../errors'
import { notStored } from '../../fields'
import { takeBackEarlier } from '../../idempotency'
import { oneOrMany } from '../../resource'
import { comparison, type Store } from '../../store'
import { actingMember, membersSeen } from './members'
import {
  dayFinderOf,
  firstDayOf,
  formerMembers,
  type GroupRow,
  groupMembers,
  groupPoints,
  groups,
  type MemberRow,
  type PointsRow,
} from './records'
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
  const groupIds = new Set(entries.map((entry) => entry.group_id))
  const asked = new Map([...groupIds].map((id) => [id, awardingIn(call, reachable(call, groups, id))]))
  return entries.map((entry) => {
    const { members, ...given } = asked.get(entry.group_id)!
    if (!members.has(entry.member_id)) throw notFound('Member')
    return call.store.insert(groupPoints, { ...entry, rule_key: entry.rule_key ?? null, ...given, is_auto: false })
  })
})

/** Who may get points, and in whose name: read once for each group, since all its members can get some. */
const awardingIn = (call: Call, group: GroupRow) => ({
  members: new Set(membersSeen(call, group).map(({ id }) => id)),
  org_id: group.org_id,
  awarded_by: actingMember(call, group).id,
})

const earnedPoints = (store: Store, group: GroupRow, members: MemberRow[], now: Date) =>
  members.flatMap((member) => automaticPoints(store, group, member, now))

/** Before a challenge is switched off: its points stay on the leaderboard as they are then. */
export function storeEarnedPoints({ store, now }: Call, group: GroupRow) {
  const members = [groupMembers, formerMembers].flatMap((of) => store.list(of, { group_id: group.id }))
  const earlier = store.list(groupPoints, { group_id: group.id }).filter(({ is_auto }) => is_auto)
  for (const { id } of earlier) store.remove(groupPoints, id)
  for (const entry of earnedPoints(store, group, members, now)) store.insert(groupPoints, entry)
}

/** Tells whether points were given by hand in the present challenge of a group, or in its last one. */
function ofChallenge(store: Store, group: GroupRow) {
  const setAt = group.challenge_set_at
  const firstDay = firstDayOf(store, group)
  const dayOf = dayFinderOf(store, group)
  return ({ created_at }: PointsRow) => !setAt || created_at! >= setAt || dayOf(created_at!) >= firstDay
}

// Oldest first, for the members that are still there.
cachedRoute('/groups/:id/points', (call) => {
  const group = reachable(call, groups, call.params.id!)
  const members = membersSeen(call, group)
  const ids = new Set(members.map(({ id }) => id))
  const isOfChallenge = ofChallenge(call.store, group)
  const stored = call.store
    .list(groupPoints, { group_id: group.id })
    .filter((entry) => ids.has(entry.member_id))
    // While a challenge is on, what it gives by itself follows from the logs.
    .filter((entry) => (entry.is_auto ? !group.challenge_active : isOfChallenge(entry)))
  return [...stored, ...earnedPoints(call.store, group, members, call.now)].sort(comparison(['created_at']))
})
