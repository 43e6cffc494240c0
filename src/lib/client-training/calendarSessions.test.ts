/*
 * Checks what the calendar tells about a client's workout and when a coach may log it. Each case
 * changes a few fields of one scheduled session and passes it through calendarSessionOf first, so
 * the notes and the logging rule are tested on the shape the calendar uses.
 */
import { expect, test } from 'vitest'
import { calendarSessionOf, canLogSession, sessionNote } from './calendarSessions'
import type { ClientSession } from './records'

const stored: ClientSession = {
  id: 's',
  client_id: 'c',
  client_plan_id: 'plan',
  org_id: 'o',
  source_workout_session_id: 'w',
  scheduled_date: '2026-03-10',
  status: 'scheduled',
}
/**
 * The result can't be null here, as the base session has a source workout and no case given to
 * this helper takes it away.
 */
const session = (changes: Partial<ClientSession>) => calendarSessionOf({ ...stored, ...changes }, 'plan')!

// Several rows set two facts at once to fix which one wins: skipped and unfinished come before
// optional, and a coach's log before a client's move. A session dated today is not missed yet.
test.each<[Partial<ClientSession>, string | null]>([
  [{ status: 'skipped', skipped_by: 'client', is_optional: true }, 'Skipped by client'],
  [{ is_optional: true }, 'Optional'],
  [{}, 'Missed'],
  [{ not_asked: true }, 'Not asked'],
  [{ not_asked: true, scheduled_date: '2026-03-12' }, 'Not asked'],
  [{ scheduled_date: '2026-03-12' }, null],
  [{ status: 'in_progress' }, 'Missed'],
  [{ status: 'in_progress', unfinished: true, is_optional: true }, 'Not finished'],
  [{ status: 'completed', logged: true, logged_by: 'coach', moved_by: 'client' }, 'Logged by coach'],
  [{ status: 'completed', logged: true, logged_by: 'client', moved_by: 'client' }, 'Moved by client'],
])('%o reads "%s"', (changes, note) => expect(sessionNote(session(changes), '2026-03-12')).toBe(note))

test('a workout names its program only when that is another, and says when it is deleted', () => {
  expect(session({ workout_name: 'Legs', workout_deleted: true }).workout_name).toBe('Legs (deleted)')
  expect([session({}).other_program, session({ client_plan_id: 'b', plan_name: 'Base' }).other_program]).toEqual([
    null,
    'Base',
  ])
  expect(calendarSessionOf({ ...stored, source_workout_session_id: '' }, 'plan')).toBeNull()
})

test('what is logged, deleted or still to come is not logged', () => {
  const sessions = [{}, { status: 'completed' as const }, { status: 'completed' as const, logged: true }]
  // Today is the session's own day, so 11 March is already too far ahead.
  const canLog = (changes: Partial<ClientSession>) => canLogSession(session(changes), stored.scheduled_date)
  expect(sessions.map(canLog)).toEqual([true, true, false])
  expect([canLog({ workout_deleted: true }), canLog({ scheduled_date: '2026-03-11' })]).toEqual([false, false])
})
