/*
 * Checks how many days late checkInDaysOverdue finds a check-in on 20 March 2026. The rows cover
 * both of its sources: activities on the calendar, and the assignment itself when no activity
 * matches. The difference between 0, late without a known day, and null, not late, matters in the
 * results.
 */
import { expect, it } from 'vitest'
import type { ScheduledActivity } from '@/lib/client-training/activities/records'
import type { FormAssignment } from '@/lib/forms/records'
import { checkInDaysOverdue } from './overdue'

/**
 * By default a pending check-in without a due date, which alone makes nobody late.
 */
const assignment = (more: Partial<FormAssignment> = {}) =>
  ({
    id: 'a',
    form_id: 'f',
    status: 'pending',
    due_date: null,
    form: { category: 'check_in' },
    ...more,
  }) as FormAssignment
/**
 * Linked to assignment "a" unless a row overrides `source_assignment_id`.
 */
const on = (scheduled_date: string, status = 'pending', more: object = {}) =>
  ({ scheduled_date, status, source_assignment_id: 'a', config_json: {}, ...more }) as ScheduledActivity
const today = '2026-03-20'

// In the first row 10 March counts, not 17 March, though it stands later in the list: 10 days to
// the 20th. In the second, 17 days have passed since 3 March, and 14 paused ones leave 3.
it.each<[string, Partial<Parameters<typeof checkInDaysOverdue>[0]>, number | null]>([
  [
    'the first one missed since the last that was sent',
    { activities: [on('2026-03-03', 'completed'), on('2026-03-17'), on('2026-03-10')] },
    10,
  ],
  [
    'days of a pause since then make nobody late',
    { activities: [on('2026-03-03', 'pending', { paused_days: 14 })] },
    3,
  ],
  ['one that is due today is not late', { activities: [on(today)] }, null],
  ['one sent later settles it', { activities: [on('2026-03-10'), on('2026-03-12', 'completed')] }, null],
  [
    'another client’s is ignored',
    { activities: [on('2026-03-10', 'pending', { source_assignment_id: 'other' })] },
    null,
  ],
  [
    'matched by its form',
    { activities: [on('2026-03-19', 'pending', { source_assignment_id: null, config_json: { form_id: 'f' } })] },
    1,
  ],
  [
    'a titled one without a form is something else',
    { activities: [on('2026-03-19', 'pending', { source_assignment_id: null, config_json: { title: 'Call' } })] },
    null,
  ],
  ['without days the assignment counts', { assignments: [assignment({ due_date: '2026-03-18' })] }, 2],
  ['also without a date', { assignments: [assignment({ status: 'overdue' })] }, 0],
  ['nobody who has no check-in is late', { mode: 'none', assignments: [assignment({ status: 'overdue' })] }, null],
])('%s', (_title, data, days) => {
  // Each row replaces just the fields it names, so rows about activities keep the default
  // assignment to match against.
  const known = { mode: 'on' as const, activities: [], assignments: [assignment()], today }
  expect(checkInDaysOverdue({ ...known, ...data })).toBe(days)
})
