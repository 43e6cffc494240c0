/*
 * Serves what a client is to reach: targets by day and by week over a range, the history of one
 * kind of target, and a list of goals in words or numbers. The targets route reads the client's
 * versions once and lays them out twice, so its days and weeks rest on the same data. Imports
 * without names run for their side effects, as with the check-in marks and the milestones, which
 * register themselves when loaded.
 */
import { z } from 'zod'
import { clientLocalDate } from '@/lib/base/clientDates'
import type { ClientOverviewGoal } from '@/lib/goals/overviewGoals'
import { clientOf } from '../../access'
import { cachedRoute, route } from '../../app'
import { targetDays, targetHistory, targetWeeks } from '../../engines/days'
import { notFound } from '../../errors'
import { isoDay, typedNumber } from '../../fields'
import { resource } from '../../resource'
import { collection, type Row } from '../../store'
import { pausedDays } from '../client/pauses'
import { settingsOf } from '../settings/orgSettings'
import './clientGoals'
import './marks'
import './milestones'
import './nutritionGoal'
import './phaseRoutes'
import './phaseStats'
import './plannedMaterial'
import './roadmap'
import { rangeAsked, targetsOf, targetVersions, weekStartOfClient } from './targets'

cachedRoute('/clients/:id/targets', (call) => {
  const client = clientOf(call, call.params.id!)
  const { from, to } = rangeAsked(call)
  const targets = targetsOf(call.store, client)
  // Gives back a lookup by client and day. A paused day keeps its targets and gains the is_paused
  // flag; other days come without that field.
  const isPaused = pausedDays(call.store, [client.id])
  return {
    days: targetDays(targets, from, to).map((day) =>
      isPaused(client.id, day.date) ? { ...day, is_paused: true } : day,
    ),
    weeks: targetWeeks(targets.versions, from, to, weekStartOfClient(call.store, client)),
    default_tolerance_pct: settingsOf(call.store, client.org_id).nutritionDeviationThreshold,
  }
})

const KINDS_WITH_HISTORY = ['steps', 'water', 'sleep', 'cardio'] as const

route('GET', '/clients/:id/target-history/:kind', (call) => {
  const client = clientOf(call, call.params.id!)
  // Searching the list also narrows the type of the text from the path. Another kind, nutrition
  // for one, is answered as not found.
  const kind = KINDS_WITH_HISTORY.find((one) => one === call.params.kind)
  if (!kind) throw notFound('Target')
  const versions = call.store.list(targetVersions, { client_id: client.id, kind })
  return { history: targetHistory(versions, clientLocalDate(client.timezone, call.now)) }
})

type GoalRow = ClientOverviewGoal & Row

export const overviewGoals = collection<GoalRow>('overview_goals', {
  org: 'org_id',
  client: 'client_id',
  label: 'Goal',
})

resource<GoalRow>({
  path: '/clients/:client_id/overview-goals',
  of: overviewGoals,
  fields: z.object({
    goal_type: z.enum(['text', 'metric']),
    title: z.string().max(500),
    deadline: isoDay.nullish(),
    metric_key: z.string().max(200).nullish(),
    metric_name: z.string().max(200).nullish(),
    unit: z.string().max(40).nullish(),
    target_value: typedNumber.nullish(),
    start_value: typedNumber.nullish(),
    is_completed: z.boolean().nullish(),
  }),
  write: 'can_manage_clients',
  undoable: true,
})
