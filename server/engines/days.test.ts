/*
 * Checks two histories that are read day by day: the targets set for a client, and the values
 * recorded for them. Target versions hold from their day on, and are looked at as days, changes,
 * weeks and a marked history, all from one shared list. Values compete for one day and metric in
 * `valuesByDay`, with logged food from `foodValues` filling in where nobody recorded anything.
 */
import { describe, expect, it } from 'vitest'
import { type TargetVersion, targetChanges, targetDays, targetHistory, targetWeeks } from './days'
import { type DayEntry, foodValues, valuesByDay } from './dayValues'

/**
 * A `min` of null makes a version without values, which ends the target. `more` is spread last, so
 * it can replace the source or the time of creation.
 */
const steps = (effective_date: string, min: number | null, more: Partial<TargetVersion> = {}): TargetVersion => ({
  kind: 'steps',
  effective_date,
  values: min === null ? null : { min, max: min + 1 },
  source: 'target_change',
  created_at: `${effective_date}T08:00:00Z`,
  ...more,
})

describe('the target in force', () => {
  // The list is out of order on purpose of the checks below: the first version stands second, and
  // of the two for 11 March the one created at 9:00 beats the one from 8:00.
  const versions = [
    steps('2026-03-11', 9),
    steps('2026-03-09', 5, { source: 'initial' }),
    steps('2026-03-11', 7, { created_at: '2026-03-11T09:00:00Z' }),
    steps('2026-03-13', null),
  ]

  it('holds from its day until the next, the last one made for a day wins, and the first reaches back', () => {
    const days = targetDays({ versions, strategyDays: [] }, '2026-03-08', '2026-03-14')
    // The 8th lies before the first version and still gets its 5; from the 13th on there is no
    // target.
    expect(days.map((day) => day.steps?.min ?? null)).toEqual([5, 5, 5, 7, 7, null, null])
    expect(days[0]).toMatchObject({ date: '2026-03-08', nutrition: null, cardio: null })
  })

  it('goes on unchanged over the days on which clocks change', () => {
    // In much of Europe 25 October 2026 has 25 hours, so steps of 24 hours would give that date
    // twice.
    const days = targetDays({ versions, strategyDays: [] }, '2026-10-24', '2026-10-27').map((day) => day.date)
    expect(days).toEqual(['2026-10-24', '2026-10-25', '2026-10-26', '2026-10-27'])
  })

  it('tells what changed when, and nothing for a version that changes nothing', () => {
    const again = steps('2026-03-12', 7)
    // Neither the first version, nor the beaten 9 of the 11th, nor the repeated 7 of the 12th is a
    // change.
    expect(targetChanges([...versions, again], '2026-03-01', '2026-03-31')).toEqual([
      { date: '2026-03-11', kind: 'steps', from: { min: 5, max: 6 }, to: { min: 7, max: 8 } },
      { date: '2026-03-13', kind: 'steps', from: { min: 7, max: 8 }, to: null },
    ])
  })

  it('is given for whole weeks, which start on the day asked for', () => {
    // Weeks start on Thursday, weekday 4, so the three days asked for widen to 5 to 18 March. Each
    // week shows the target at its end, and the change on the 13th counts although it lies after
    // the last day asked for.
    const weeks = targetWeeks(versions, '2026-03-10', '2026-03-12', 4)
    expect(weeks.map((week) => [week.week_start, week.week_end, week.changes.length, week.steps])).toEqual([
      ['2026-03-05', '2026-03-11', 1, { min: 7, max: 8 }],
      ['2026-03-12', '2026-03-18', 1, null],
    ])
  })

  it('is marked in the history', () => {
    // Seen from the 12th, newest first: only one version of the 11th is in force, and the other
    // counts as replaced, not as past.
    const history = targetHistory([...versions, steps('2026-03-20', 1)], '2026-03-12')
    expect(history.map((version) => [version.effective_date, version.values && 'set', version.status])).toEqual([
      ['2026-03-20', 'set', 'scheduled'],
      ['2026-03-13', null, 'scheduled'],
      ['2026-03-11', 'set', 'in_force'],
      ['2026-03-11', 'set', 'replaced'],
      ['2026-03-09', 'set', 'past'],
    ])
  })
})

describe('the value in force', () => {
  const entry = (source_type: string, value: number | null, more: Partial<DayEntry> = {}): DayEntry => ({
    metric_key: 'sys-weight',
    recorded_date: '2026-03-10',
    value,
    source_type,
    ...more,
  })
  const valueWith = (recorded: DayEntry[], automatic: DayEntry[] = []) =>
    valuesByDay(recorded, automatic).get('2026-03-10')?.['sys-weight']

  it.each([
    ['the coach before the daily log', [entry('daily_log', 81), entry('manual', 80.5)], 80.5],
    ['an empty value of the coach hides nothing', [entry('manual', null), entry('daily_log', 81)], 81],
    ['pounds as kilograms', [entry('import', 100, { unit: 'lbs' })], 45.359237],
    [
      'of two equal sources the later change',
      [entry('form_submission', 70, { updated_at: '2' }), entry('form_submission', 71, { updated_at: '1' })],
      70,
    ],
  ])('%s', (_rule, recorded, value) => {
    // The winner is listed last in the first case and first in the last one, so the order of the
    // list can't decide. An empty value is skipped before any comparison.
    expect(valueWith(recorded)?.value).toBe(value)
  })

  it('is the automatic one only where nobody recorded any, and a correction names what it corrects', () => {
    const automatic = [entry('food_log', 1800)]
    // Automatic values are written first and recorded ones over them; only a correction keeps the
    // value it replaces.
    expect(valueWith([], automatic)).toEqual({ value: 1800, source: 'food_log' })
    expect(valueWith([entry('daily_log', 2000)], automatic)).toEqual({ value: 2000, source: 'daily_log' })
    expect(valueWith([entry('client_correction', 1900)], automatic)).toEqual({
      value: 1900,
      source: 'client_correction',
      auto_value: 1800,
      auto_source: 'food_log',
    })
  })

  it('adds up the food of a day, and takes no macros from bare calorie numbers', () => {
    const food = (logged_date: string, nutrients: object) => ({ logged_date, nutrients_snapshot_json: nutrients })
    const values = valuesByDay(
      [],
      foodValues([
        food('2026-03-10', { kcal: '200', protein: 10, carbs: 20, fiber: 3 }),
        food('2026-03-10', { kcal: 300, protein: 5.5, fiber: 1 }),
        food('2026-03-11', { kcal: 900 }),
        food('2026-03-12', { kcal: 0 }),
      ]),
    )
    // Calories logged as text are turned into numbers before adding: '200' and 300 make 500.
    expect(values.get('2026-03-10')).toMatchObject({ 'sys-calories': { value: 500 }, 'sys-protein': { value: 15.5 } })
    // The second food has no carbs and adds 0, while the fibre adds up to 3 + 1 = 4.
    expect(values.get('2026-03-10')!['sys-carbs'], 'beside the fibre that it is without').toMatchObject({
      value: 20,
      fiber: 4,
    })
    expect(Object.keys(values.get('2026-03-11')!)).toEqual(['sys-calories'])
    // A total of 0 without macros yields no entry, so the day never gets into the map.
    expect(values.has('2026-03-12'), 'black coffee is no day of eating').toBe(false)
  })
})
