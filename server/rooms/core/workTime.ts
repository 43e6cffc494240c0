import { z } from 'zod'
import { signedIn } from '../../access'
import { route } from '../../app'
import { notStored } from '../../fields'
import { collection, type Row, type Store } from '../../store'

/** How long somebody worked in the application within one hour of the clock. */
export interface WorkTime extends Row {
  user_id: string
  /** Start of the hour, in UTC, so that days can be cut in any time zone. */
  hour: string
  seconds: number
}

export interface LastPing extends Row {
  at: string
}

export const workTimes = collection<WorkTime>('work_times', { parent: 'user_id', day: 'hour' })
export const lastPings = collection<LastPing>('work_pings', {})

/** Pings come once a minute while somebody works; after a longer silence work begins anew. */
const LONGEST_GAP_SECONDS = 150

/** The time since the last ping was work when that is not long ago. */
function countWork(store: Store, userId: string, now: Date) {
  const last = store.get(lastPings, userId)
  const since = last ? (now.getTime() - Date.parse(last.at)) / 1000 : Number.POSITIVE_INFINITY
  store.put(lastPings, { id: userId, at: now.toISOString() })
  if (since <= 0 || since > LONGEST_GAP_SECONDS) return
  const hour = `${now.toISOString().slice(0, 13)}:00:00.000Z`
  const id = `${userId}:${hour}`
  const seconds = (store.get(workTimes, id)?.seconds ?? 0) + Math.round(since)
  store.put(workTimes, { id, user_id: userId, hour, seconds: Math.min(seconds, 3600) })
}

route('POST', '/work-ping', 'self', (call) => {
  z.object(notStored('source')).parse(call.body)
  // An operator who looks at somebody's account is not that person at work.
  if (!call.operator) countWork(call.store, signedIn(call).id, call.now)
  return null
})
