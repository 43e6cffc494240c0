/*
 * Tells for the weeks of a client whether a check-in or a photo falls in them. Two lookups collect
 * the days per client, and the source registered at the end reads both for one client and tests
 * the weeks against them. Check-ins are stored as moments and become days in the client's time
 * zone first, whereas photos carry a recorded date.
 */
import { localDayFinder } from '@/lib/base/clientDates'
import { groupBy } from '@/lib/base/objects'
import { clients } from '../../accounts'
import { cachedByOwner } from '../../cache'
import { formSubmissions } from '../forms/records'
import { mediaEntries } from '../progress/mediaEntries'
import { addWeekStatsSource } from './weekStats'

/** The days on which each client sent a check-in, by their own calendar, as the values that came with it. */
const checkInDays = cachedByOwner((store, clientIds) => {
  const zones = new Map(store.pick(clients, { id: clientIds }, ['id', 'timezone']).map((one) => [one.id, one.timezone]))
  const where = { client_id: clientIds, form_category: 'check_in' } as const
  const sent = store.list(formSubmissions, where, { without: ['form_fields_json', 'responses_json'] })
  return daysByClient(
    sent.map(({ client_id, submitted_at }) => ({
      client_id,
      day: localDayFinder(zones.get(client_id ?? ''))(submitted_at),
    })),
  )
})

const photoDays = cachedByOwner((store, clientIds) => {
  const photos = store.list(mediaEntries, { client_id: clientIds, media_type: 'photo' })
  return daysByClient(photos.map(({ client_id, recorded_date }) => ({ client_id, day: recorded_date.slice(0, 10) })))
})

const daysByClient = (found: { client_id: string | null; day: string }[]) =>
  new Map([...groupBy(found, (one) => one.client_id ?? '')].map(([id, days]) => [id, days.map(({ day }) => day)]))

addWeekStatsSource((store, client, weeks) => {
  const checkIns = checkInDays(store, [client.id])(client.id) ?? []
  const photos = photoDays(store, [client.id])(client.id) ?? []
  return weeks.map(({ week_start, week_end }) => {
    // ISO days sort as text, and both ends belong to the week: 2026-03-09 to 2026-03-15 takes in
    // the 9th and the 15th.
    const lies = (day: string) => week_start <= day && day <= week_end
    return { has_checkin: checkIns.some(lies), has_photos: photos.some(lies) }
  })
})
