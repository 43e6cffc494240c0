/*
 * Checks the rules for working through waiting check-ins: the tone for their age, which one comes
 * next, the search and the lines added to a note. The last test covers the quoting of an answer,
 * with a fake clock and a stubbed server in place of real waiting and requests.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { quoteAnswer } from './api'
import { nextAfterRemoval, searchCheckIns, waitingAgeTone, withNoteLine } from './checkInInbox'
import type { FormSubmission } from './records'

vi.stubGlobal('localStorage', { getItem: () => null })
afterEach(() => vi.useRealTimers())

const HOUR = 3_600_000

// Both limits still belong to the milder tone: exactly 24 hours is neutral, and one millisecond
// more is a warning.
test.each([
  [24 * HOUR, 'neutral'],
  [24 * HOUR + 1, 'warning'],
  [72 * HOUR, 'warning'],
  [72 * HOUR + 1, 'danger'],
])('after %d ms of waiting the tone is %s', (age, tone) => {
  // Waiting starts at time 0, so the second argument, the present time, equals the age.
  expect(waitingAgeTone(new Date(0).toISOString(), age)).toBe(tone)
})

test('the next check-in takes the place of the one that left', () => {
  const [a, b, c] = [{ id: 'a' }, { id: 'b' }, { id: 'c' }]
  const next = (items: { id: string }[], id: string) => nextAfterRemoval(items, id)?.id
  expect(next([a, b, c], 'b')).toBe('c')
  // After the last one it starts again at the top, as it does for an id that isn't in the list.
  expect(next([a, b, c], 'c')).toBe('a')
  expect(next([a, b, c], 'gone')).toBe('a')
  expect(next([a], 'a')).toBeUndefined()
})

test('the search looks at names of clients and forms, and copes with missing ones', () => {
  // "BERG" matches a client in the first and a form name in the second, whatever the case; the
  // null client and form must not throw.
  const checkIns = [
    { id: 'anna', client: { full_name: 'Anna Berg' }, form: { name: 'Weekly' } },
    { id: 'nobody', client: null, form: { name: 'Monthly berg' } },
    { id: 'other', client: { full_name: 'Bo' }, form: null },
  ] as FormSubmission[]
  const found = (text: string) => searchCheckIns(checkIns, text).map(({ id }) => id)
  expect(found('BERG')).toEqual(['anna', 'nobody'])
  expect(found('  ')).toHaveLength(3)
})

test('a line goes below what the note says, without a gap', () => {
  expect(withNoteLine('Sleeps badly.\n\n ', 'Energy: 4')).toBe('Sleeps badly.\nEnergy: 4')
  expect(withNoteLine('  ', 'Energy: 4')).toBe('Energy: 4')
})

// An empty line, an error status and a server that never replies all lead to the same fallback,
// made of label and answer.
test.each([
  [
    'answers',
    async () => Response.json({ success: true, data: { line: 'Slept 5 hours', source: 'ai' } }),
    'Slept 5 hours',
  ],
  ['has no words', async () => Response.json({ success: true, data: { line: '', source: 'ai' } }), 'Sleep: 5'],
  ['fails', async () => Response.json({}, { status: 500 }), 'Sleep: 5'],
  ['is silent', () => new Promise<Response>(() => {}), 'Sleep: 5'],
])('an answer is quoted when the server %s', async (_, answer, line) => {
  // The clock must be faked before the call, or the time limit would run on the real one.
  vi.useFakeTimers()
  vi.stubGlobal('fetch', answer)
  const quoted = quoteAnswer('check-in', { id: 'sleep', label: 'Sleep', answer: '5' })
  // The async variant also lets pending promises proceed between timers, and 6 seconds are enough
  // to pass the limit for the silent server.
  await vi.advanceTimersByTimeAsync(6000)
  expect((await quoted).line).toBe(line)
})
