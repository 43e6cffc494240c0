/*
 * Checks which days a repeat rule gives and how long a run may last, against fixed dates in 2025.
 * Each row of the table passes its rule, first day and last day to expandRepeatRule, and the
 * result has to match in order as well as content.
 */
import { expect, test } from 'vitest'
import type { RepeatRule } from './records'
import { DEFAULT_REPEAT_RULE, expandRepeatRule, repeatForLimit } from './repeat'

const rule = (changes: Partial<RepeatRule>): RepeatRule => ({ ...DEFAULT_REPEAT_RULE, enabled: true, ...changes })

// In the second row the weeks start at offsets 0 and 2 from Monday 2025-03-03, and that Monday
// itself drops out because it lies before the first day.
test.each<[string, RepeatRule, string, string | null, string[]]>([
  ['a rule that is off', DEFAULT_REPEAT_RULE, '2025-03-05', null, ['2025-03-05']],
  [
    'every second week on Monday and Thursday, without the Monday that is over',
    rule({ interval: 2, selectedDays: [0, 3], repeatFor: 4 }),
    '2025-03-05',
    null,
    ['2025-03-06', '2025-03-17', '2025-03-20'],
  ],
  [
    'every third day',
    rule({ frequency: 'days', interval: 3 }),
    '2025-03-05',
    null,
    ['2025-03-05', '2025-03-08', '2025-03-11'],
  ],
  ['a Monday that is over', rule({ selectedDays: [0] }), '2025-03-05', null, []],
  [
    'the 31st of every month',
    rule({ frequency: 'months', repeatFor: 4 }),
    '2025-01-31',
    null,
    ['2025-01-31', '2025-02-28', '2025-03-31', '2025-04-30'],
  ],
  [
    'up to the end of the program, over a change of summer time',
    rule({ frequency: 'days', repeatFor: 2 }),
    '2025-03-28',
    '2025-03-31',
    ['2025-03-28', '2025-03-29', '2025-03-30', '2025-03-31'],
  ],
])('%s', (_, given, day, lastDay, days) => expect(expandRepeatRule(given, day, lastDay)).toEqual(days))

test('a run can last until the program ends', () => {
  const limits = (['weeks', 'days', 'months'] as const).map((one) => repeatForLimit(one, '2025-03-05', '2025-04-27'))
  // 27 April is 55 days after Monday 3 March, so it falls in the eighth week. One month on, 5
  // April still fits, but 5 May doesn't: 2 months.
  expect(limits).toEqual([8, 8, 2])
  expect(repeatForLimit('weeks', '2025-03-05')).toBe(16)
  expect(repeatForLimit('weeks', '2025-05-05', '2025-04-27')).toBe(1)
})
