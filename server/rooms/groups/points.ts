import { z } from 'zod'
import { reachable } from '../../access'
import { route } from '../../app'
import { notFound } from '../../errors'
import { notStored } from '../../fields'
import { oneOrMany } from '../../resource'
import { comparison } from '../../store'
import { actingMember, membersSeen, ofMembersSeen } from './members'
import { groupPoints, groups } from './records'
import { automaticPoints } from './scoring'

const award = z.object({
  group_id: z.string(),
  member_id: z.string(),
  points: z.number().int().min(-100_000).max(100_000),
  reason: z.string().trim().max(500),
  rule_key: z.string().nullish(),
  ...notStored('awarded_by', 'is_auto'),
})

route('POST', '/group-points', 'member', (call) => {
  const entries = z.array(award).parse(oneOrMany(call, 'points'))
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

// Oldest first. Awards to members who have left stay in the ranking, except for those who see only some clients.
route('GET', '/groups/:id/points', (call) => {
  const group = reachable(call, groups, call.params.id!)
  const awarded = ofMembersSeen(call, group, call.store.list(groupPoints, { group_id: group.id }))
  const earned = membersSeen(call, group).flatMap((member) => automaticPoints(call.store, group, member, call.now))
  return [...awarded, ...earned].sort(comparison(['created_at']))
})
