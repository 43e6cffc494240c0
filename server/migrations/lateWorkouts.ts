import { localDayFinder } from '@/lib/base/clientDates'
import { groupBy } from '@/lib/base/objects'
import { clients } from '../accounts'
import { clientSessions } from '../rooms/client-training/records'
import { workoutLogs } from '../rooms/training-log/records'
import type { Store } from '../store'

/**
 * What programs had laid on days before the one on which they were assigned counted as missed. Where a workout was logged
 * before it came on the calendar, as in the demonstration, the whole history was written later: that was asked for.
 */
export function noteLateWorkouts(store: Store) {
  for (const client of store.list(clients)) {
    const dayOf = localDayFinder(client.timezone)
    const own = store.list(clientSessions, { client_id: client.id })
    const late = own.filter(
      ({ status, metadata_json, moved_by, created_at, scheduled_date }) =>
        status === 'scheduled' &&
        metadata_json?.scheduled_by === 'program' &&
        !moved_by &&
        scheduled_date < dayOf(created_at!),
    )
    if (late.length === 0) continue
    const made = new Map(own.map((session) => [session.id, session.created_at!]))
    const logs = store.pick(workoutLogs, { client_id: client.id }, ['client_session_id', 'created_at', 'plan_id'])
    const written = groupBy(
      logs.filter((log) => log.created_at! < (made.get(log.client_session_id ?? '') ?? '')),
      (log) => log.plan_id,
    )
    for (const { id, client_plan_id, created_at, updated_at } of late)
      if (!written.has(client_plan_id)) store.update(clientSessions, id, { laid_on: dayOf(created_at!), updated_at })
  }
}
