import { type Session, sessions } from './accounts'
import { devices } from './push'
import type { Store } from './store'

/** Ends a session, and with it the notices on the device that it was on. */
export function endSession(store: Store, { id, user_id }: Session) {
  store.remove(sessions, id)
  store.removeWhere(devices, { user_id, session_id: id })
}

/**
 * A new password: whoever knew the old one, or holds a lost phone, is out and hears nothing more. Only the session in
 * which it was set goes on. What an operator does in other people's names ends too.
 */
export function endOtherSessions(store: Store, user_id: string, kept?: Session) {
  const others = [...store.list(sessions, { user_id }), ...store.list(sessions, { operator_id: user_id })]
  for (const session of others) if (session.id !== kept?.id) endSession(store, session)
  // Devices of earlier versions don't tell their session.
  for (const { id, session_id } of store.list(devices, { user_id })) {
    if (!session_id || session_id !== kept?.id) store.remove(devices, id)
  }
}
