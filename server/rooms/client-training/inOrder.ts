import { type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { daysOfWeeks, earliest, latest, type Program } from '../../engines/calendar'
import { DEFAULT_PER_WEEK } from '../../engines/cycles'
import type { Store } from '../../store'
import { isFinished, workoutLogs } from '../training-log/records'
import type { ClientPlanRow, InOrderRun } from './records'

/*
 * Workouts of a program run in order have no days on the calendar that would tell later what was asked for. So the times
 * themselves are kept: with days, another number a week, another start or other phases, the weeks before stay as they were.
 */

export const hasRunInOrder = ({ run_mode, ran_in_order }: ClientPlanRow) =>
  run_mode === 'in_order' || Boolean(ran_in_order?.length)

/** When a program ran in order and runs so now, in time. */
export function inOrderRuns(plan: ClientPlanRow, { dates, phases }: Program): InOrderRun[] {
  const { ran_in_order, run_mode, in_order_since, end_date, sessions_per_week } = plan
  const before = ran_in_order ?? []
  const lastWeek = phases.at(-1)?.lastWeek
  if (run_mode !== 'in_order' || !dates || !lastWeek) return before
  const { start } = dates
  const from = latest(start, in_order_since ?? start)
  const { to: lastDay } = daysOfWeeks(dates, lastWeek, lastWeek)
  const to = earliest(lastDay, end_date ?? lastDay)
  if (to < from) return before
  const run = { start, from, to, per_week: sessions_per_week || DEFAULT_PER_WEEK }
  const last = before.at(-1)
  // The start was changed, and changed back.
  const goesOn = last?.start === start && last.per_week === run.per_week && last.to === shiftIsoDate(from, -1)
  return goesOn ? [...before.slice(0, -1), { ...last, to }] : [...before, run]
}

/** What stays of these times when the program runs otherwise from a day on. */
export function ranInOrderUntil(plan: ClientPlanRow, program: Program, day: IsoDay): InOrderRun[] {
  const last = shiftIsoDate(day, -1)
  return inOrderRuns(plan, program)
    .map((run) => ({ ...run, to: earliest(run.to, last) }))
    .filter(({ from, to }) => from <= to)
}

/** From when a program can run otherwise: a day on which the client has trained in order already belongs to what was. */
export function otherwiseFrom(store: Store, plan: ClientPlanRow, day: IsoDay): IsoDay {
  const logs = store.list(workoutLogs, { client_id: plan.client_id, log_date: day })
  const isTrained = logs.some((log) => log.plan_id === plan.id && !log.client_session_id && isFinished(log))
  return plan.run_mode === 'in_order' && isTrained ? shiftIsoDate(day, 1) : day
}
