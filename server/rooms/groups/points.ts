import { z } from 'zod'
import { clientsSeen, reachable } from '../../access'
import { route } from '../../app'
import { notFound } from '../../errors'
import { comparison } from '../../store'
import { actingMember, membersSeen } from './members'
import { groupPoints, groups } from './records'
import { automaticPoints } from './scoring'

const award = z.object({
  group_id: z.string(),
  member_id: z.string(),
  points: z.number().int().min(-100_000).max(100_000),
  reason: z.string().trim().max(500),
  rule_key: z.string().nullish(),
})

route('POST', '/group-points', 'member', (call) => {
  const entries = z.array(award).parse(Array.isArray(call.body.points) ? call.body.points : [call.body])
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
  const members = membersSeen(call, group)
  const seen = clientsSeen(call, group.org_id) && new Set(members.map((member) => member.id))
  const awarded = call.store.list(groupPoints, { group_id: group.id }).filter((one) => !seen || seen.has(one.member_id))
  const earned = members.flatMap((member) => automaticPoints(call.store, group, member, call.now))
  return [...awarded, ...earned].sort(comparison(['created_at']))
})
