/*
 * Answers whom a change of a library workout would touch: open sessions made from it are gathered,
 * reduced to the clients who have one today or later, then split into names the caller may see and
 * a bare count.
 */
import { clientLocalDate } from '@/lib/base/clientDates'
import type { WorkoutReach } from '@/lib/workout/records'
import { clientsSeen, reachable } from '../../access'
import { clients } from '../../accounts'
import { route } from '../../app'
import { workouts } from '../workout/records'
import { clientSessions, isDone } from './records'

/** Whom a change of a library workout reaches: those who have it on their calendar, from their today on. */
route('GET', '/workout-sessions/:id/reach', (call): WorkoutReach => {
  const { store, now } = call
  const { id, org_id, client_id } = reachable(call, workouts, call.params.id!, undefined, true)
  if (client_id) return { names: [], others: 0 }
  const planned = store
    .list(clientSessions, { org_id, source_workout_session_id: id }, { without: ['metadata_json'] })
    .filter((session) => !isDone(session))
  const holders = store
    .list(clients, { id: [...new Set(planned.map((session) => session.client_id))] }, { order: 'full_name' })
    .filter((client) => {
      // Today depends on the client's timezone, so the same date can still count for one client
      // and be over for another.
      const today = clientLocalDate(client.timezone, now)
      return planned.some((one) => one.client_id === client.id && one.scheduled_date >= today)
    })
  const seen = clientsSeen(call, org_id)
  // Without a set there is no limit on what the caller sees, and all holders are named.
  const names = holders.flatMap((client) => (!seen || seen.has(client.id) ? client.full_name : []))
  return { names, others: holders.length - names.length }
})
