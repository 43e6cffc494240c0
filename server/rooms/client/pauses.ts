import { clientLocalDate } from '@/lib/base/clientDates'
import { daysBetween, type IsoDay, shiftIsoDate } from '@/lib/base/dates'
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

/** Days on which a client had “No check-in for this client”. */
const checkInBreaks = collection<PauseRow>('check_in_breaks', {
  org: 'org_id',
  client: 'client_id',
  label: 'Days without check-ins',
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

type DaysOff = (clientId: string, after: IsoDay, to: IsoDay) => number

/** On how many days after one day, up to another, a client was paused. Read for all clients at once, as above. */
export const daysPaused = (store: Store, clientIds: string[]): DaysOff => daysIn(store, clientIds, [pauses])

/** The same of days without regular check-ins: nobody gets later with one that was missed before them. */
export const daysWithoutCheckIns = (store: Store, clientIds: string[]): DaysOff =>
  daysIn(store, clientIds, [pauses, checkInBreaks])

function daysIn(store: Store, clientIds: string[], kinds: (typeof pauses)[]): DaysOff {
  const rows = kinds.flatMap((kind) => store.list(kind, { client_id: clientIds }))
  const known = groupBy(
    rows.sort((a, b) => a.from.localeCompare(b.from)),
    (row) => row.client_id,
  )
  return (clientId, after, to) => {
    let days = 0
    let counted = after
    for (const { from, until } of known.get(clientId) ?? []) {
      const first = from > counted ? from : shiftIsoDate(counted, 1)
      const last = until && until < to ? until : to
      if (last < first) continue
      days += daysBetween(first, last) + 1
      counted = last
    }
    return days
  }
}

/** Begins a pause today, or ends it yesterday, as the client's status has it now, and so with days without check-ins. */
export function notePause(store: Store, client: ClientRow, now: Date) {
  noteDaysOff(store, pauses, client, isAway(client), now)
  noteDaysOff(store, checkInBreaks, client, client.check_in_mode === 'none', now)
}

function noteDaysOff(store: Store, kind: typeof pauses, client: ClientRow, isOff: boolean, now: Date) {
  const { org_id, id: client_id } = client
  const today = clientLocalDate(client.timezone, now)
  const open = store.list(kind, { client_id }).find((row) => row.until === null)
  if (isOff === Boolean(open)) return
  if (!open) store.insert(kind, { org_id, client_id, from: today, until: null })
  else if (open.from < today) store.update(kind, open.id, { until: shiftIsoDate(today, -1) })
  else store.remove(kind, open.id)
}
