import { sessions } from '../accounts'
import { devices } from '../push'
import type { Store } from '../store'

/**
 * Devices didn't tell in which session they were registered, and would go on hearing notices for ever after it has run out:
 * also a phone that was given away. Each tells it at the next start of the application there. Until then it goes with the
 * session that nobody has used for longest.
 */
export function tieDevicesToSessions(store: Store) {
  for (const { id, user_id, session_id } of store.list(devices)) {
    if (session_id) continue
    const own = store.list(sessions, { user_id }, { order: 'last_used_at' }).find(({ operator_id }) => !operator_id)
    if (own) store.update(devices, id, { session_id: own.id })
    else store.remove(devices, id)
  }
}
