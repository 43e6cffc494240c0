import { clients } from '../accounts'
import { followOwedCheckIns } from '../rooms/client-training/planActivities'
import { scheduledActivities } from '../rooms/client-training/records'
import { formAssignments } from '../rooms/forms/records'
import { owesCheckIns } from '../rooms/forms/schedule'
import type { Store } from '../store'

/** The check-ins of programs didn't say whose they are, and were asked of clients who are paused or have none. */
export function noteProgramCheckIns(store: Store, now = new Date()) {
  const items = store.pick(scheduledActivities, { activity_type: 'checkin' }, [
    'client_plan_id',
    'source_assignment_id',
  ])
  const ids = items.flatMap((item) => (item.client_plan_id && item.source_assignment_id) || [])
  for (const { id } of store.list(formAssignments, { id: ids, one_off: true }))
    store.update(formAssignments, id, { of_program: true })
  for (const client of store.list(clients))
    if (!owesCheckIns(client)) followOwedCheckIns({ store, now, user: null }, client)
}
