import { clients } from '../accounts'
import { calendarOf } from '../rooms/client-training/calendar'
import { moveActivities } from '../rooms/client-training/planActivities'
import { clientPlans, scheduledActivities } from '../rooms/client-training/records'
import type { Store } from '../store'

/** A program was copied with all that it brings in one request. */
const LONGEST_REQUEST_MS = 10_000

/**
 * The messages, photos and measurements that a program brought didn't say so: they stayed, and the messages were sent, when
 * it had moved, ended or been deleted. What a coach has planned by hand names its coach, and a check-in its assignment.
 */
export function tieProgramActivities(store: Store, now = new Date()) {
  const owners = ['client_id', 'created_by', 'client_plan_id', 'source_assignment_id'] as const
  const fields = ['id', 'created_at', 'status', 'activity_type', ...owners] as const
  const tied = new Set<string>()
  for (const { id, client_id, created_at, ...origin } of store.pick(scheduledActivities, {}, [...fields])) {
    if (origin.created_by || origin.client_plan_id || origin.source_assignment_id) continue
    const plans = store.list(clientPlans, { client_id }, { order: 'created_at' })
    const plan = plans.findLast((one) => one.created_at! <= created_at!)
    if (plan && Date.parse(created_at!) - Date.parse(plan.created_at!) <= LONGEST_REQUEST_MS) {
      store.update(scheduledActivities, id, { client_plan_id: plan.id })
      tied.add(plan.id)
    } else if (origin.status === 'pending' && origin.activity_type === 'auto_message') {
      // Its program has been deleted.
      store.update(scheduledActivities, id, { status: 'skipped' })
    }
  }
  for (const plan of store.list(clientPlans, { id: [...tied] })) {
    if (!plan.end_date || !store.get(clients, plan.client_id)) continue
    const calendar = calendarOf({ store, now }, plan)
    moveActivities({ store, now, user: null }, calendar, calendar)
  }
}
