import { sessions } from '../accounts'
import { devices } from '../push'
import type { Store } from '../store'

/**
 * Devices didn't tell in which session they were registered, and would go on hearing notices for ever after it has run out:
 * also a phone that was given away. Each tells it at the next start of the application there. Until then it goes with the
 * session that was the newest when it was registered, as happens right after signing in: another one may have run out long
 * ago, and a phone in use would fall silent.
 */
export function tieDevicesToSessions(store: Store) {
  for (const { id, user_id, session_id, created_at } of store.list(devices)) {
    if (session_id) continue
    const all = store.list(sessions, { user_id }, { order: 'created_at' }).filter(({ operator_id }) => !operator_id)
    const own = all.findLast((session) => session.created_at! <= created_at!) ?? all[0]
    if (own) store.update(devices, id, { session_id: own.id })
    else store.remove(devices, id)
  }
}
