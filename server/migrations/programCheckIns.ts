import { localDayFinder } from '@/lib/base/clientDates'
import { clients } from '../accounts'
import { followOwedCheckIns } from '../rooms/client-training/planActivities'
import { scheduledActivities } from '../rooms/client-training/records'
import { formAssignments } from '../rooms/forms/records'
import { formUnscheduled, owesCheckIns } from '../rooms/forms/schedule'
import type { Store } from '../store'

/**
 * The check-ins of programs didn't say whose they are. They were asked of clients who are paused or have none, and for days
 * that were over when the program was assigned: those went overdue at once.
 */
export function noteProgramCheckIns(store: Store, now = new Date()) {
  const fields = ['id', 'client_plan_id', 'source_assignment_id', 'status', 'scheduled_date', 'created_at'] as const
  for (const client of store.list(clients)) {
    const items = store.pick(scheduledActivities, { client_id: client.id, activity_type: 'checkin' }, [...fields])
    const brought = items.filter((item) => item.client_plan_id && item.source_assignment_id)
    const dayOf = localDayFinder(client.timezone)
    for (const { id, status, scheduled_date, created_at } of brought) {
      if (status !== 'pending' || scheduled_date >= dayOf(created_at!)) continue
      formUnscheduled(store, store.must(scheduledActivities, id))
      store.remove(scheduledActivities, id)
    }
    const ids = brought.map((item) => item.source_assignment_id!)
    for (const { id } of store.list(formAssignments, { id: ids, one_off: true }))
      store.update(formAssignments, id, { of_program: true })
  }
  for (const client of store.list(clients))
    if (!owesCheckIns(client)) followOwedCheckIns({ store, now, user: null }, client)
}
