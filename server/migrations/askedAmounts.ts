import { isAmountType } from '@/lib/training-log/amounts'
import { contentRows } from '@/lib/training-log/contentRows'
import { withAskedAmounts } from '../rooms/training-log/askedAmounts'
import { workoutLogs } from '../rooms/training-log/records'
import { workouts } from '../rooms/workout/records'
import type { Store } from '../store'

/**
 * The seconds of planks and the metres of carries had been logged as repetitions: there was no other field. Only what was
 * logged since its workout was last changed is certain to have been asked for in them.
 */
export function tellAskedAmounts(store: Store) {
  for (const { id, updated_at = '' } of store.list(workouts).filter(asksForAmount)) {
    for (const log of store.list(workoutLogs, { source_workout_session_id: id })) {
      if ((log.completed_at ?? log.created_at!) < updated_at) continue
      const set_logs = withAskedAmounts(store, log, log.set_logs)
      if (set_logs.some((set, at) => set !== log.set_logs[at])) {
        store.update(workoutLogs, log.id, { set_logs, updated_at: log.updated_at })
      }
    }
  }
}

const asksForAmount = ({ content_json }: { content_json?: unknown }) =>
  contentRows(content_json).some(({ row }) => [row.metric1Type, row.metric2Type, row.metric3Type].some(isAmountType))
