/*
 * Checks the sentences that tell a coach what happens to other phases when one starts, and what a
 * deleted or moved phase leaves behind or takes along. The first test feeds lists of phases to
 * phasesReplacedText; the second builds one phase with planned changes and varies only its stays
 * and goes lists.
 */
import { expect, test } from 'vitest'
import type { PhaseChanges } from './phaseChanges'
import { goesText, staysBehindText, staysText } from './phaseStays'
import { type CoachingPhase, phasesReplacedText } from './phases'

const phase = (custom_label: string, start_date: string, more: Partial<CoachingPhase> = {}) =>
  ({ custom_label, start_date, end_date: null, status: 'active', ...more }) as CoachingPhase

// The optional fourth value is today; without it today is the start day, 2026-12-29. In the row
// with three phases, Cut is already completed but ends on 2027-01-31, after today, so it still
// counts as running and is cut short, while Build and Health begin after today and turn back into
// plans.
test.each<[string, CoachingPhase[], string, string?]>([
  ['the running one ends', [phase('Cut', '2026-10-01')], 'Cut ends the day before the start.'],
  ['one that began on the same day keeps that day', [phase('Cut', '2026-12-29')], 'Cut ends on its own first day.'],
  ['a plan is left alone', [phase('Cut', '2027-01-20', { status: 'projected' })], ''],
  [
    'those to come are called off, and the running one ends for the new one',
    [
      phase('Cut', '2026-10-01', { status: 'completed', end_date: '2027-01-31' }),
      phase('Build', '2027-02-01', { status: 'completed', end_date: '2027-02-14' }),
      phase('Health', '2027-02-15'),
    ],
    'Cut ends the day before the start. Build becomes a plan again. Health becomes a plan again.',
  ],
  [
    'one that is over has ended already',
    [phase('Cut', '2026-10-01', { status: 'completed', end_date: '2026-12-01' }), phase('Health', '2027-02-15')],
    'Health becomes a plan again.',
  ],
  [
    'one that is dated back shortens the one before and leaves those within it',
    [
      phase('Cut', '2026-10-01', { status: 'completed', end_date: '2026-12-29' }),
      phase('Rest', '2026-12-30', { status: 'completed', end_date: '2027-01-05' }),
    ],
    'Cut ends the day before the start. Rest keeps its days.',
    '2027-01-10',
  ],
])('when a phase starts, %s', (_, phases, text, today = '2026-12-29') => {
  // The start is the same in each row, so a later today, as in the last row, is what makes a phase
  // dated back.
  expect(phasesReplacedText(phases, '2026-12-29', today)).toBe(text)
})

test('what a phase leaves behind is named with its numbers, and what it takes along by its kind', () => {
  const planned_changes: PhaseChanges = {
    nutrition_goal: { level: 'full_macros', protein: 150, carbs: 90, fats: 70, fiber: null },
    steps: { min: 12_000, max: 15_000 },
    water: { min: null, max: null },
    program_template_id: 'p',
  }
  // The goal has no calories of its own: 150 × 4 + 90 × 4 + 70 × 9 gives the 1,590 kcal expected
  // below.
  const cut = (...stays: (keyof PhaseChanges)[]) =>
    phase('Cut', '2026-12-01', { target_json: { planned_changes }, stays })
  const texts = [
    cut(),
    cut('nutrition_goal'),
    cut('program_template_id'),
    cut('nutrition_goal', 'steps', 'water', 'program_template_id'),
  ].map((one) => [staysText(one, 'us'), staysBehindText(one)])
  // An empty stays list gives null instead of a sentence. Water has a range without bounds, which
  // reads as "no water target", and staysBehindText leaves out whatever isn't a plan or program.
  expect(texts).toEqual([
    [null, null],
    ['1,590 kcal stay in force.', null],
    ['Its program stays in force.', 'Its program stays as before.'],
    ['1,590 kcal, 12-15k steps, no water target and its program stay in force.', 'Its program stays as before.'],
  ])
  const today = (...goes: (keyof PhaseChanges)[]) => goesText({ ...cut(), goes })
  // Steps alone give null because goesText names only the program and the nutrition goal, and the
  // program comes first whatever the order of the keys.
  expect([today('steps'), today('nutrition_goal'), today('nutrition_goal', 'water', 'program_template_id')]).toEqual([
    null,
    'Its nutrition goal goes with it.',
    'Its program and nutrition goal go with it.',
  ])
})
