import { phaseSpans, placeInWeek, weekdayOf } from '../engines/calendar'
import {
  type ClientPlanRow,
  type ClientSessionRow,
  clientPlanPhases,
  clientPlans,
  clientSessions,
} from '../rooms/client-training/records'
import { workouts } from '../rooms/workout/records'
import type { Store } from '../store'

/**
 * A workout that is over used to remember its program week, which each change of the phases rewrote. Now it keeps its
 * phase and the week in there; and days of an earlier run say so themselves.
 */
export function keepWorkoutPlaces(store: Store) {
  for (const plan of store.list(clientPlans)) {
    const { run_from, ...kept } = plan as ClientPlanRow & { run_from?: string }
    const phases = phaseSpans(store.list(clientPlanPhases, { client_plan_id: plan.id }, { order: 'order_index' }))
    for (const session of store.list(clientSessions, { client_plan_id: plan.id })) {
      const { program_week, ...now } = session as ClientSessionRow & { program_week?: number }
      const isEarlier = run_from !== undefined && session.scheduled_date < run_from
      if (!program_week && !isEarlier) continue
      store.put(clientSessions, {
        ...now,
        ...(program_week && { place: placeInWeek({ phases }, program_week, weekdayOf(session.scheduled_date)) }),
        ...(isEarlier && { of_earlier_run: true }),
      })
    }
    const taken_off = plan.taken_off && {
      ...plan.taken_off,
      workouts: plan.taken_off.workouts.flatMap((one) => {
        const phase_id = one.phase_id ?? store.get(workouts, one.workout_id)?.program_phase_id
        return phase_id ? { ...one, phase_id } : []
      }),
      activities: plan.taken_off.activities.map((one) =>
        one.phase_id === undefined ? { ...one, ...placeInWeek({ phases }, one.week, one.weekday) } : one,
      ),
    }
    if (run_from !== undefined || taken_off) store.put(clientPlans, { ...kept, taken_off })
  }
}
