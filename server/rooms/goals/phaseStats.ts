import { clientLocalDate } from '@/lib/base/clientDates'
import { meanOf, roundTo, sumOf, toTenth } from '@/lib/base/numbers'
import { phaseLabel, phaseShownUntil } from '@/lib/goals/phases'
import { cardioMinutesOf } from '@/lib/training-log/cardioWeek'
import type { PhaseStats, WeekStats } from '@/lib/training-log/statistics'
import { dueWorkouts } from '@/lib/training-log/weeks'
import { clientOf } from '../../access'
import { cachedRoute } from '../../app'
import { coachingPhases } from './phases'
import { addWeekStatsSource, weekStatsOf } from './weekStats'

/** The weeks of each coaching phase summed up, as far as they have come; a phase that lies ahead has none. */
cachedRoute('/clients/:id/week-stats/phases', (call): PhaseStats[] => {
  const client = clientOf(call, call.params.id!)
  const today = clientLocalDate(client.timezone, call.now)
  const phases = call.store.list(coachingPhases, { client_id: client.id }, { order: 'start_date' })
  const first = phases[0]?.start_date ?? today
  const weeks = first <= today ? weekStatsOf(call, client, first, today) : []
  return phases.map((phase) => {
    const last = phaseShownUntil(phase, today)
    const end = last && last < today ? last : today
    const own = weeks.filter(({ week_start, week_end }) => week_end >= phase.start_date && week_start <= end)
    return { phase_id: phase.id, ...summary(phase.start_date <= end ? own : [], today) }
  })
})

/** A week in which phases change belongs to the one it ends in, and before any plan to the phase that runs. */
addWeekStatsSource((store, client, weeks, today) => {
  const phases = store.list(coachingPhases, { client_id: client.id }, { order: '-start_date' })
  return weeks.map(({ week_start, week_end }) => {
    const ofWeek = phases.filter(
      (one) => one.start_date <= week_end && (phaseShownUntil(one, today) ?? week_end) >= week_start,
    )
    const endsWeek = ofWeek.find(
      (one) => one.status !== 'projected' && (phaseShownUntil(one, today) ?? week_end) >= week_end,
    )
    const phase = endsWeek ?? ofWeek[0]
    return { phase_label: phase ? phaseLabel(phase) : null }
  })
})

function summary(weeks: WeekStats[], today: string): Omit<PhaseStats, 'phase_id'> {
  const figures = (field: keyof WeekStats, among = weeks) =>
    among.flatMap((week) => (typeof week[field] === 'number' ? (week[field] as number) : []))
  // The running week would read as a week with little cardio and many missed workouts.
  const over = weeks.filter((week) => week.week_end < today)
  const weights = figures('weight_avg')
  const isWeighed = (week: WeekStats) => typeof week.weight_avg === 'number'
  const [weight_start = null, weight_end = null] = [weights[0], weights.at(-1)]
  // What was eaten is held against the target of the same weeks.
  const eaten = weeks.filter((week) => typeof week.kcal === 'number')
  const planned = over.filter((week) => dueWorkouts(week) > 0)
  const done = planned.map((week) => Math.min(week.workouts_done ?? 0, dueWorkouts(week)))
  // Once a client does cardio, a week without any is a week of no minutes.
  const doesCardio = figures('cardio_minutes', over).length > 0
  return {
    weeks: weeks.length,
    weight_start,
    weight_end,
    weight_change_kg: weights.length > 1 ? roundTo(weight_end! - weight_start!, 2) : null,
    weight_weeks: weeks.findLastIndex(isWeighed) - weeks.findIndex(isWeighed),
    kcal_avg: averageToTenth(figures('kcal')),
    kcal_target_avg: averageToTenth(figures('kcal_target', eaten.length > 0 ? eaten : weeks)),
    steps_avg: averageToTenth(figures('steps_avg')),
    cardio_minutes_avg: doesCardio ? averageToTenth(over.flatMap((week) => cardioMinutesOf(week) ?? [])) : null,
    adherence: planned.length ? sumOf(done) / sumOf(planned.map(dueWorkouts)) : null,
  }
}

const averageToTenth = (values: number[]) => (values.length ? toTenth(meanOf(values)) : null)
