import { sumOf } from '@/lib/base/numbers'
import type { DayEntry } from '../../engines/dayValues'
import { addWeekStatsSource } from '../goals/weekStats'
import { addValueSource } from '../metrics/values'
import { type LoggedWork, loggedWork, workOnVolume } from './loggedWork'

/*
 * What logged workouts say about days and weeks: cardio minutes and effort of a day, and the work done in a week.
 */

/** What a logged workout adds to its day. */
function amountsOf({ isCardio, duration_minutes, distance_m }: LoggedWork): Record<string, number> {
  const minutes = Number(duration_minutes)
  return isCardio
    ? { 'sys-cardio-duration': minutes, 'sys-distance': Number(distance_m) / 1000 }
    : { 'sys-workout-duration': minutes }
}

/** What these logs add up to, day by day. */
function totalsOf(logs: LoggedWork[], amountsOf: (log: LoggedWork) => Record<string, number>): DayEntry[] {
  const totals = new Map<string, DayEntry & { value: number }>()
  for (const log of logs) {
    const recorded_date = log.log_date
    for (const [metric_key, value] of Object.entries(amountsOf(log))) {
      const total = totals.get(`${recorded_date} ${metric_key}`)
      if (total) total.value += value
      else if (value > 0) {
        totals.set(`${recorded_date} ${metric_key}`, { metric_key, recorded_date, value, source_type: 'workout_log' })
      }
    }
  }
  return [...totals.values()]
}

const WORK_METRICS = ['sys-cardio-duration', 'sys-distance', 'sys-workout-duration', 'sys-training-rpe']

addValueSource(WORK_METRICS, (store, client, days) => {
  const logs = loggedWork(store, client.id, days)
  const efforts = logs
    .filter(({ effort }) => effort > 0)
    .map(({ effort, log_date }): DayEntry => {
      // Clients rate the effort from 1 to 5, the metric runs to 10.
      const value = effort * 2
      return { metric_key: 'sys-training-rpe', recorded_date: log_date, value, source_type: 'workout_feedback' }
    })
  return [...totalsOf(logs, amountsOf), ...efforts]
})

const liftedIn = ({ isCardio, done }: LoggedWork) => (isCardio ? 0 : sumOf(done.map((one) => one.tonnes_kg)))

/** The same kilograms as those of the weeks. */
addValueSource(['sys-training-volume'], (store, client, days) =>
  totalsOf(workOnVolume(store, client.id, days), (log) => ({ 'sys-training-volume': liftedIn(log) })),
)

addWeekStatsSource((store, client, weeks) => {
  const logs = workOnVolume(store, client.id, { from: weeks[0]!.week_start, to: weeks.at(-1)!.week_end })
  return weeks.map(({ week_start, week_end }) => {
    const done = logs.filter((log) => log.log_date >= week_start && log.log_date <= week_end).flatMap((log) => log.done)
    return {
      sets_done: done.reduce((sum, { sets }) => sum + sets, 0),
      tonnes_kg: Math.round(done.reduce((sum, { tonnes_kg }) => sum + tonnes_kg, 0)),
    }
  })
})
