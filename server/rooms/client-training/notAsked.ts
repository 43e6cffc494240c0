import type { IsoDay } from '@/lib/base/dates'
import type { Store } from '../../store'
import { pausedDays } from '../client/pauses'
import { type ClientSessionRow, isSkipped } from './records'

export const NOT_ASKED_FIELDS = ['client_id', 'scheduled_date', 'status', 'skipped_by', 'laid_on'] as const

/**
 * Tells which workouts on the calendar nobody has to do: skipped by the coach, in a pause, or laid on days that were over
 * when the program was assigned. What was done counts all the same. Given today, a client who is still paused is asked for
 * what is planned from now on.
 */
export function notAsked(store: Store, clientIds: string[], today?: IsoDay) {
  const isPaused = pausedDays(store, clientIds)
  return (session: Pick<ClientSessionRow, (typeof NOT_ASKED_FIELDS)[number]>): boolean => {
    const { client_id, scheduled_date: day, status, skipped_by, laid_on } = session
    if (status === 'completed') return false
    const isToCome = today !== undefined && day >= today
    const isCalledOff = isSkipped(session) && skipped_by === 'coach'
    return isCalledOff || Boolean(laid_on && day < laid_on) || (!isToCome && isPaused(client_id, day))
  }
}
