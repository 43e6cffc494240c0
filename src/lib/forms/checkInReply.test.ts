/*
 * Pins down when nobody can tell whether a check-in was answered: its review time equals its
 * submission time and no reply is recorded.
 */
import { expect, test } from 'vitest'
import { isReplyUnknown } from './checkInReply'

test('only of an imported check-in nobody knows whether it was answered, until it is answered here', () => {
  const imported = { submitted_at: '2026-03-02T08:00:00Z', reviewed_at: '2026-03-02T08:00:00Z' }
  expect(isReplyUnknown(imported)).toBe(true)
  expect(isReplyUnknown({ ...imported, reply_status: 'answered' })).toBe(false)
  expect(isReplyUnknown({ ...imported, reviewed_at: '2026-03-02T09:30:00Z' })).toBe(false)
  expect(isReplyUnknown({ ...imported, reviewed_at: null })).toBe(false)
})
