import { liftedKg } from '@/lib/training-log/bestSets'
import { isCardioLog, toLoggedSet } from '@/lib/training-log/history'
import { workingSets } from '@/lib/training-log/sets'
import type { DayEntry } from '../../engines/days'
import type { Store } from '../../store'
import { addWeekStatsSource } from '../goals/weekStats'
import { addValueSource } from '../metrics/values'
import { isFinished, workoutLogs } from './records'

/*
 * What logged workouts say about days and weeks: cardio minutes and effort of a day, and the work done in a week.
 */

export const finishedLogs = (store: Store, client_id: string, days: { from: string; to: string }) =>
  store.list(workoutLogs, { client_id, log_date: days }).filter(isFinished)

addValueSource((store, client, days) => {
  const minutes = new Map<string, number>()
  const efforts: DayEntry[] = []
  for (const log of finishedLogs(store, client.id, days)) {
    const day = log.log_date!
    if (isCardioLog(log) && log.duration_minutes) minutes.set(day, (minutes.get(day) ?? 0) + log.duration_minutes)
    // Clients rate the effort from 1 to 5, the metric runs to 10.
    const effort = Number(log.feedback_json?.rpe)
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
  const logs = finishedLogs(store, client.id, { from: weeks[0]!.week_start, to: weeks.at(-1)!.week_end })
  return weeks.map(({ week_start, week_end }) => {
    const done = logs.filter((log) => log.log_date! >= week_start && log.log_date! <= week_end)
    const sets = done.flatMap((log) => workingSets(log.set_logs))
    return {
      sets_done: sets.length,
      tonnes_kg: Math.round(sets.reduce((sum, set) => sum + liftedKg(toLoggedSet(set)), 0)),
    }
  })
})
