/*
 * Keeps a client's dated milestones, which can be listed, added and removed but not edited, and
 * gives the week statistics the milestone that comes next. Routes and statistics read the same
 * collection.
 */
import { z } from 'zod'
import { daysBetween } from '@/lib/base/dates'
import type { Milestone } from '@/lib/goals/milestones'
import { isoDay } from '../../fields'
import { resource } from '../../resource'
import { collection, type Stored } from '../../store'
import { addWeekStatsSource } from './weekStats'

type MilestoneRow = Stored<Milestone> & { org_id: string }

export const milestones = collection<MilestoneRow>('milestones', {
  org: 'org_id',
  client: 'client_id',
  day: 'date',
  label: 'Milestone',
})

resource<MilestoneRow>({
  path: '/clients/:client_id/milestones',
  itemPath: '/milestones/:id',
  of: milestones,
  only: ['list', 'create', 'remove'],
  fields: z.object({
    name: z.string().trim().min(1, 'Please give the milestone a name.').max(200),
    date: isoDay,
    note: z.string().trim().max(5000).nullable().default(null),
  }),
  order: 'date',
  write: 'can_manage_clients',
})

/** The next milestone of each week, and how many weeks away it is: none in its own week. */
addWeekStatsSource((store, client, weeks) => {
  const coming = store.list(milestones, { client_id: client.id }, { order: 'date' })
  return weeks.map(({ week_start }) => {
    // Rests on the order by date above: the first match is the nearest. From Monday 9 March, a
    // milestone on 25 March is 16 days off, which rounds down to 2 weeks; one on 15 March is 6
    // days off and gives 0.
    const next = coming.find(({ date }) => date >= week_start)
    return {
      milestone_name: next?.name ?? null,
      weeks_to_milestone: next ? Math.floor(daysBetween(week_start, next.date) / 7) : null,
    }
  })
})
