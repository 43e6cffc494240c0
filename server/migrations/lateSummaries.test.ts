/*
 * Makes two summaries at the same moment, for check-ins handed in 90 and 9 days before it. The
 * limit is 49 days, so the first loses its link to the check-in and the second keeps it.
 */
import { expect, test } from 'vitest'
import { suggestions } from '../rooms/assistant/records'
import { formSubmissions } from '../rooms/forms/records'
import { practice } from '../testing'
import { forgetLateSummaries } from './lateSummaries'

test('a summary made long after its check-in is made anew, one made in time stays', () => {
  const { store, orgId: org_id, anna } = practice()
  const summaryOf = (submitted_at: string) => {
    const checkIn = store.insert(formSubmissions, { org_id, client_id: anna.id, submitted_at } as never)
    // The migration strips this prefix to get back to the check-in's id.
    const source = `preread:${checkIn.id}`
    const created_at = '2026-03-01T10:00:00.000Z'
    return store.insert(suggestions, { org_id, feature: 'checkin_preread', source, created_at } as never)
  }
  const [late, inTime] = [summaryOf('2025-12-01T10:00:00.000Z'), summaryOf('2026-02-20T10:00:00.000Z')]
  forgetLateSummaries(store)
  // The suggestion itself stays stored; only its `source` is emptied.
  expect(store.must(suggestions, late.id).source).toBeNull()
  expect(store.must(suggestions, inTime.id).source).toBe(inTime.source)
})
