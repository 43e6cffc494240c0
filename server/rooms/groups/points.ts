import { z } from 'zod'
import { clientsSeen, reachable } from '../../access'
import { route } from '../../app'
import { notFound } from '../../errors'
import { actingMember, membersSeen } from './members'
import { groupPoints, groups } from './records'

const award = z.object({
  group_id: z.string(),
  member_id: z.string(),
  points: z.number().int().min(-100_000).max(100_000),
  reason: z.string().trim().max(500),
  rule_key: z.string().nullish(),
})

route('POST', '/group-points', (call) => {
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

// Oldest first. Entries of members who have left stay in the ranking, except for those who see only some clients.
route('GET', '/groups/:id/points', (call) => {
  const group = reachable(call, groups, call.params.id!)
  const entries = call.store.list(groupPoints, { group_id: group.id })
  if (!clientsSeen(call, group.org_id)) return entries
  const seen = new Set(membersSeen(call, group).map((member) => member.id))
  return entries.filter((entry) => seen.has(entry.member_id))
})
