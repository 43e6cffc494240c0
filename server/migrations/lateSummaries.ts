import { suggestions } from '../rooms/assistant/records'
import { formSubmissions } from '../rooms/forms/records'
import type { Store } from '../store'

/** So long after a check-in the records of its own week and of the one before could still be read. */
const IN_TIME_MS = 49 * 24 * 60 * 60 * 1000

/**
 * A check-in's AI summary used to be made of the last eight weeks before it was asked for: those of older check-ins say
 * that the client did nothing. They are no longer found, so that the next look makes a right one.
 */
export function forgetLateSummaries(store: Store) {
  for (const { id, source, created_at } of store.list(suggestions, { feature: 'checkin_preread' })) {
    const checkIn = store.get(formSubmissions, source?.replace('preread:', '') ?? '')
    if (!checkIn || Date.parse(created_at!) - Date.parse(checkIn.submitted_at) <= IN_TIME_MS) continue
    store.update(suggestions, id, { source: null })
  }
}
