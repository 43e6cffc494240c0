// @vitest-environment jsdom
import { afterEach, expect, test, vi } from 'vitest'
import { NAV_ITEMS } from '@/lib/core/navigation'
import { practice, renderHookWithServer } from '@/testing/renderWithServer'
import { formSubmissions } from '../../../server/rooms/forms/records'
import { useNavBadges } from './useNavBadges'

afterEach(() => vi.useRealTimers())

// Runs the hook against a test server and changes the data behind its back, so only the hook's own
// polling can bring the new count.
test('a check-in that comes in is counted on a page that stays open, and no longer once a colleague has reviewed it', async () => {
  const { owner, restricted, store, orgId, anna } = practice()
  // Only intervals are faked: the polling can be pushed on, while timeouts keep running for real.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'], shouldAdvanceTime: true })
  const { result } = await renderHookWithServer(owner, useNavBadges)
  const checkIns = NAV_ITEMS.find(({ label }) => label === 'Check-ins')!
  const showsAfterAMinute = (count: number) => {
    vi.advanceTimersByTime(60_000)
    // Advancing the clock only starts the request, so the expectation is retried until the
    // response has been rendered.
    return vi.waitFor(() => expect(result.current.countOf(checkIns)).toBe(count))
  }
  const sent = { org_id: orgId, client_id: anna.id, form_id: 'weekly', form_name: 'Weekly', form_category: 'check_in' }
  const submitted_at = new Date().toISOString()
  const { id } = store.insert(formSubmissions, { ...sent, submitted_at, responses_json: {} } as never)
  await showsAfterAMinute(1)
  // Another member does the review, so nothing in the owner's hook is told of it.
  expect((await restricted.patch(`/form-submissions/${id}/review`, {})).status).toBe(200)
  await showsAfterAMinute(0)
})
