import type { DayEntry } from '../../engines/dayValues'
import { addWeekStatsSource } from '../goals/weekStats'
import { addValueSource } from '../metrics/values'
import { type LoggedWork, loggedWork, workOnVolume } from './loggedWork'

/*
 * What logged workouts say about days and weeks: cardio minutes and effort of a day, and the work done in a week.
 */

/** What a logged workout adds to its day. */
function amountsOf({ isCardio, duration_minutes, distance_m, done }: LoggedWork): Record<string, number> {
  const minutes = Number(duration_minutes)
  if (isCardio) return { 'sys-cardio-duration': minutes, 'sys-distance': Number(distance_m) / 1000 }
  return {
    'sys-workout-duration': minutes,
    'sys-training-volume': done.reduce((sum, { tonnes_kg }) => sum + tonnes_kg, 0),
  }
}

const WORK_METRICS = [
  'sys-cardio-duration',
  'sys-distance',
  'sys-workout-duration',
  'sys-training-volume',
  'sys-training-rpe',
]

addValueSource(WORK_METRICS, (store, client, days) => {
  const totals = new Map<string, DayEntry & { value: number }>()
  const efforts: DayEntry[] = []
  for (const log of loggedWork(store, client.id, days)) {
    const recorded_date = log.log_date
    for (const [metric_key, value] of Object.entries(amountsOf(log))) {
      const total = totals.get(`${recorded_date} ${metric_key}`)
      if (total) total.value += value
      else if (value > 0) {
        totals.set(`${recorded_date} ${metric_key}`, { metric_key, recorded_date, value, source_type: 'workout_log' })
      }
    }
    // Clients rate the effort from 1 to 5, the metric runs to 10.
    if (log.effort > 0) {
      const value = log.effort * 2
      efforts.push({ metric_key: 'sys-training-rpe', recorded_date, value, source_type: 'workout_feedback' })
    }
  }
  return [...totals.values(), ...efforts]
})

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
