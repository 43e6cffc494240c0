import type { DayEntry } from '../../engines/days'
import { addWeekStatsSource } from '../goals/weekStats'
import { addValueSource } from '../metrics/values'
import { loggedWork } from './loggedWork'

/*
 * What logged workouts say about days and weeks: cardio minutes and effort of a day, and the work done in a week.
 */

addValueSource((store, client, days) => {
  const minutes = new Map<string, number>()
  const efforts: DayEntry[] = []
  for (const { log_date: day, isCardio, duration_minutes, effort } of loggedWork(store, client.id, days)) {
    if (isCardio && duration_minutes) minutes.set(day, (minutes.get(day) ?? 0) + duration_minutes)
    // Clients rate the effort from 1 to 5, the metric runs to 10.
    if (effort > 0) {
      efforts.push({
        metric_key: 'sys-training-rpe',
        recorded_date: day,
        value: effort * 2,
        source_type: 'workout_feedback',
      })
    }
  }
  const cardio = [...minutes].map(([recorded_date, value]) => ({
    metric_key: 'sys-cardio-duration',
    recorded_date,
    value,
    source_type: 'workout_log',
  }))
  return [...cardio, ...efforts]
})

addWeekStatsSource((store, client, weeks) => {
  const logs = loggedWork(store, client.id, { from: weeks[0]!.week_start, to: weeks.at(-1)!.week_end })
  return weeks.map(({ week_start, week_end }) => {
    const done = logs.filter((log) => log.log_date >= week_start && log.log_date <= week_end).flatMap((log) => log.done)
    return {
      sets_done: done.reduce((sum, { sets }) => sum + sets, 0),
      tonnes_kg: Math.round(done.reduce((sum, { tonnes_kg }) => sum + tonnes_kg, 0)),
    }
  })
})
