import { randomUUID } from 'node:crypto'
import { type Caller, memberOf } from './access'
import { type Session, sessions, users } from './accounts'
import type { Call } from './app'
import { forEachStore } from './cache'
import { forbidden, notSignedIn, writeIfRoom } from './errors'
import { job } from './jobs'
import { devices } from './push'
import type { Store } from './store'

/** Sessions that a full disk had no room for, by the hash of their token. They last until the server ends. */
const unsaved = forEachStore(() => new Map<string, Session>())

/** Also on a full disk people can sign in, to read on and to make room. */
export function addSession(store: Store, session: Omit<Session, 'id'>) {
  const isSaved = writeIfRoom(() => store.insert(sessions, session))
  if (!isSaved) unsaved(store).set(session.token_hash, { ...session, id: randomUUID() })
}

export const findSession = (store: Store, token_hash: string) =>
  store.first(sessions, { token_hash }) ?? unsaved(store).get(token_hash)

const SESSION_MS = 60 * 86_400_000

/** Nobody has used it for two months, or it was for a short time from the start. */
export const hasRunOut = ({ last_used_at, expires_at }: Pick<Session, 'last_used_at' | 'expires_at'>, now: Date) =>
  now.getTime() - Date.parse(last_used_at) > SESSION_MS || Boolean(expires_at && expires_at <= now.toISOString())

/** Ends a session, and with it the notices on the device that it was on. */
export function endSession(store: Store, { id, user_id, token_hash }: Session) {
  unsaved(store).delete(token_hash)
  store.remove(sessions, id)
  store.removeWhere(devices, { user_id, session_id: id })
}

/** A phone that was left behind, or given away, is never told that its session is over: it would go on hearing notices. */
export const endSessionsRunOut = job({
  name: 'Sessions that have run out',
  everySeconds: 3600,
  due: ({ store, now }) => store.list(sessions).flatMap((session) => (hasRunOut(session, now) ? session.id : [])),
  each: ({ store }, id) => endSession(store, store.must(sessions, id)),
})

/**
 * A new password: whoever knew the old one, or holds a lost phone, is out and hears nothing more. Only the session in
 * which it was set goes on. What an operator does in other people's names ends too.
 */
export function endOtherSessions(store: Store, user_id: string, kept?: Session) {
  const others = [...store.list(sessions, { user_id }), ...store.list(sessions, { operator_id: user_id })]
  for (const session of unsaved(store).values()) {
    if ([session.user_id, session.operator_id].includes(user_id)) others.push(session)
  }
  for (const session of others) if (session.id !== kept?.id) endSession(store, session)
  // Devices of earlier versions don't tell their session.
  for (const { id, session_id } of store.list(devices, { user_id })) {
    if (!session_id || session_id !== kept?.id) store.remove(devices, id)
  }
}

/** A request whose body is still on its way. */
export type Arriving = Caller & Pick<Call, 'request' | 'operator' | 'session'>

/**
 * Refuses whoever has been locked out since their request began: its body may take an hour to arrive. Who has signed out
 * meanwhile is let through, since that may have been their last save.
 */
export function refuseLockedOut(call: Omit<Arriving, 'request'>) {
  const { store, user, operator, session, change } = call
  for (const before of [user, operator]) {
    const now = before && store.get(users, before.id)
    const isReplaced = before && before.password_hash !== now?.password_hash
    if (isReplaced && session && !findSession(store, session.token_hash)) throw notSignedIn()
    if (before?.is_super_admin && !now?.is_super_admin) throw forbidden()
  }
  // Found before the file came, in which time somebody may have left the team.
  if (change?.orgId) memberOf(call, change.orgId)
}
