/*
 * Gives a coach what is needed to compare photos: the marked days, and for each day with a photo
 * the weight and the coaching phase. The context route reads photos, weigh-ins and phases once per
 * request, then looks up every day in closures built from them. Saving a mark answers with the
 * full list of marks, read again from the store.
 */
import { z } from 'zod'
import { clientLocalDate } from '@/lib/base/clientDates'
import { daysBetween, type IsoDay } from '@/lib/base/dates'
import { meanOf } from '@/lib/base/numbers'
import { groupBy } from '@/lib/base/objects'
import { phaseLabel, phaseOn, phaseWeekPosition } from '@/lib/goals/phases'
import type { PhotoDateContext, ProgressPhotoContext, ProgressPhotoMark } from '@/lib/progress/photos/marks'
import { weekStartKey } from '@/lib/training-log/weeks'
import { clientOf } from '../../access'
import type { ClientRow } from '../../accounts'
import { cachedRoute, route } from '../../app'
import { valuesByDay } from '../../engines/dayValues'
import { isoDay } from '../../fields'
import { collection, type Row, type Store } from '../../store'
import { coachingPhases } from '../goals/phases'
import { weekStartOfClient } from '../goals/targets'
import { metricEntries } from '../metrics/entries'
import { mediaEntries } from './mediaEntries'

type MarkRow = ProgressPhotoMark & Row & { org_id: string; client_id: string }

/** Days that a coach compares photos with. */
export const photoMarks = collection<MarkRow>('progress_photo_marks', {
  org: 'org_id',
  client: 'client_id',
  day: 'recorded_date',
  key: 'kind',
  label: 'Mark',
})

/**
 * Passes on only day and kind, so the row's ids stay on the server.
 */
const marksOf = (store: Store, client_id: string): ProgressPhotoMark[] =>
  store
    .list(photoMarks, { client_id }, { order: 'recorded_date' })
    .map(({ recorded_date, kind }) => ({ recorded_date, kind }))

cachedRoute('/clients/:id/progress-photos/context', (call): ProgressPhotoContext => {
  const client = clientOf(call, call.params.id!)
  // Today is taken in the client's time zone, which may be on another date than the server.
  const today = clientLocalDate(client.timezone, call.now)
  return { marks: marksOf(call.store, client.id), sets: photoDays(call.store, client, today) }
})

const body = z.object({ recorded_date: isoDay, kind: z.enum(['favourite', 'pin']), on: z.boolean() })

/** Any number of favourites, and one pin: a new one replaces it. */
route('PUT', '/clients/:id/progress-photos/marks', 'member', (call) => {
  const { id: client_id, org_id } = clientOf(call, call.params.id!)
  const { on, ...mark } = body.parse(call.body)
  // Removing the same mark first keeps a repeated request from storing it twice, and is all that
  // switching off needs.
  call.store.removeWhere(photoMarks, { client_id, ...mark })
  // Runs only when a pin is set; switching off a pin for one day leaves a pin on another day
  // alone.
  if (on && mark.kind === 'pin') call.store.removeWhere(photoMarks, { client_id, kind: 'pin' })
  if (on) call.store.insert(photoMarks, { client_id, org_id, ...mark })
  return { marks: marksOf(call.store, client_id) }
})

/** Weight and phase on each day with photos. */
function photoDays(store: Store, client: ClientRow, today: IsoDay): Record<IsoDay, PhotoDateContext> {
  const photos = store.list(mediaEntries, { client_id: client.id, media_type: 'photo' })
  // Several photos of one day give one entry; the cut to ten characters leaves the plain date as
  // key.
  const days = new Set(photos.map(({ recorded_date }) => recorded_date.slice(0, 10)))
  if (days.size === 0) return {}
  const weightOn = weights(store, client)
  // Hides the imported `phaseOn` inside this function; `phasesOf` below still calls the imported
  // one.
  const phaseOn = phasesOf(store, client, today)
  return Object.fromEntries([...days].map((day) => [day, { ...weightOn(day), ...phaseOn(day) }]))
}

function weights(store: Store, client: ClientRow) {
  const recorded = store.list(metricEntries, { client_id: client.id, metric_key: 'sys-weight' })
  // Only sys-weight rows were listed, so each day found here has that key.
  const weighIns = [...valuesByDay(recorded)].map(([day, values]) => ({ day, value: values['sys-weight']!.value }))
  const byDay = new Map(weighIns.map(({ day, value }) => [day, value]))
  const weekStart = weekStartOfClient(store, client)
  const weekOf = (day: IsoDay) => weekStartKey(day, weekStart)
  const averages = [...groupBy(weighIns, ({ day }) => weekOf(day))].map(([week_start, inWeek]) => ({
    week_start,
    value: meanOf(inWeek.map(({ value }) => value)),
  }))

  return (day: IsoDay): PhotoDateContext => {
    const week = weekOf(day)
    const away = (average: { week_start: IsoDay }) => Math.abs(daysBetween(average.week_start, week))
    // The day's own week is 0 days away and wins if it has weigh-ins. Otherwise the nearest week
    // in either direction does: for the week of 2026-03-23, with averages for 03-02 (21 days) and
    // 04-06 (14 days), it is 04-06. On a tie the one met first stays.
    const closest = averages.reduce<(typeof averages)[number] | undefined>(
      (best, one) => (best && away(best) <= away(one) ? best : one),
      undefined,
    )
    // Keys are left out when there is no value. `nearest` is true when the average was borrowed
    // from another week.
    return {
      ...(byDay.has(day) && { day_weight: byDay.get(day) }),
      ...(closest && { week_avg: { ...closest, nearest: closest.week_start !== week } }),
    }
  }
}

function phasesOf(store: Store, client: ClientRow, today: IsoDay) {
  const phases = store.list(coachingPhases, { client_id: client.id })
  return (day: IsoDay): PhotoDateContext => {
    const phase = phaseOn(phases, day, today)
    // A day outside every phase adds no key at all.
    return phase ? { phase: { label: phaseLabel(phase), week: phaseWeekPosition(phase, day).n } } : {}
  }
}
