import { type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { earliest, latest } from '../../engines/calendar'
import { DEFAULT_PER_WEEK } from '../../engines/cycles'
import type { Week } from '../../engines/days'
import type { Store } from '../../store'
import { isFinished, workoutLogs } from '../training-log/records'
import type { ClientPlanRow, InOrderRun } from './records'

/*
 * Workouts of a program run in order have no days on the calendar that would tell later what was asked for. So the times
 * themselves are kept: with days, another number a week or another start from Monday on, the weeks before stay as they were.
 */

/** When a program ran in order and runs so now, in time. */
export function inOrderRuns(plan: ClientPlanRow): InOrderRun[] {
  const { ran_in_order, run_mode, start_date: start, in_order_since, end_date: to, sessions_per_week } = plan
  const before = ran_in_order ?? []
  if (run_mode !== 'in_order' || !start) return before
  const run = {
    start,
    from: latest(start, in_order_since ?? start),
    to,
    per_week: sessions_per_week || DEFAULT_PER_WEEK,
  }
  const last = before.at(-1)
  // The start was changed, and changed back.
  const goesOn = last?.start === start && last.per_week === run.per_week && last.to === shiftIsoDate(run.from, -1)
  return goesOn ? [...before.slice(0, -1), { ...last, to }] : [...before, run]
}

/** What stays of these times when the program runs otherwise from a day on. */
export function ranInOrderUntil(plan: ClientPlanRow, day: IsoDay): InOrderRun[] {
  const last = shiftIsoDate(day, -1)
  return inOrderRuns(plan)
    .map((run) => ({ ...run, to: earliest(run.to ?? last, last) }))
    .filter(({ from, to }) => from <= to)
}

/** From when a program can run otherwise: a day on which the client has trained in order already belongs to what was. */
export function otherwiseFrom(store: Store, plan: ClientPlanRow, day: IsoDay): IsoDay {
  const logs = store.list(workoutLogs, { client_id: plan.client_id, log_date: day })
  const isTrained = logs.some((log) => log.plan_id === plan.id && !log.client_session_id && isFinished(log))
  return plan.run_mode === 'in_order' && isTrained ? shiftIsoDate(day, 1) : day
}

/** How a program ran in order in a week, at last if that changed within it. */
export const inOrderIn = (plan: ClientPlanRow, { week_start, week_end }: Week): InOrderRun | undefined =>
  inOrderRuns(plan).findLast(({ from, to }) => from <= week_end && (!to || to >= week_start))
