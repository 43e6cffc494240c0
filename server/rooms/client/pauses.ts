import { clientLocalDate } from '@/lib/base/clientDates'
import { daysBetween, type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { sumOf } from '@/lib/base/numbers'
import { groupBy } from '@/lib/base/objects'
import type { ClientRow } from '../../accounts'
import { collection, type Row, type Store } from '../../store'

/** Days on which a client was paused or archived, both included. Without a last one they still are. */
export interface PauseRow extends Row {
  org_id: string
  client_id: string
  from: IsoDay
  until: IsoDay | null
}

export const pauses = collection<PauseRow>('client_pauses', {
  org: 'org_id',
  client: 'client_id',
  label: 'Pause',
  comesByItself: true,
})

export const isAway = <Client extends Pick<ClientRow, 'status'>>(
  client: Client,
): client is Client & { status: 'archived' | 'paused' } => client.status === 'archived' || client.status === 'paused'

/**
 * Tells on which days nothing was asked of clients, as they were paused. Read them for all clients at once, then ask day
 * by day: `const isPaused = pausedDays(store, [client.id])`, `days.filter((day) => !isPaused(client.id, day))`. What was
 * done on such a day counts all the same. A client who is still paused is so on all days to come.
 */
export function pausedDays(store: Store, clientIds: string[]): (clientId: string, day: IsoDay) => boolean {
  const known = groupBy(store.list(pauses, { client_id: clientIds }), (pause) => pause.client_id)
  return (clientId, day) =>
    known.get(clientId)?.some(({ from, until }) => from <= day && (until === null || day <= until)) ?? false
}

/** On how many days after one day, up to another, a client was paused. Read for all clients at once, as above. */
export function daysPaused(store: Store, clientIds: string[]): (clientId: string, after: IsoDay, to: IsoDay) => number {
  const known = groupBy(store.list(pauses, { client_id: clientIds }), (pause) => pause.client_id)
  return (clientId, after, to) => {
    const lengths = (known.get(clientId) ?? []).map(({ from, until }) => {
      const first = from > after ? from : shiftIsoDate(after, 1)
      return Math.max(0, daysBetween(first, until && until < to ? until : to) + 1)
    })
    return sumOf(lengths)
  }
}

/** Begins a pause today, or ends it yesterday, as the client's status has it now. */
export function notePause(store: Store, client: ClientRow, now: Date) {
  const { org_id, id: client_id } = client
  const today = clientLocalDate(client.timezone, now)
  const open = store.list(pauses, { client_id }).find((pause) => pause.until === null)
  if (isAway(client) === Boolean(open)) return
  if (!open) store.insert(pauses, { org_id, client_id, from: today, until: null })
  else if (open.from < today) store.update(pauses, open.id, { until: shiftIsoDate(today, -1) })
  else store.remove(pauses, open.id)
}
