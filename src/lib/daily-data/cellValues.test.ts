/*
 * Checks what the daily data table shows for a day and for a week. Each test passes only the
 * records it needs to `given`, which builds columns, sessions and targets as one set and returns
 * lookups on them: `cell` for a day, `figure` for a week. The clock is fixed to a Wednesday, so
 * days after it are future and the current week has three days so far. Entries default to the
 * client's own daily log of that Wednesday, and tests override what matters to them. A few tests
 * call `setSummary` directly, without this set-up.
 */
import { describe, expect, test } from 'vitest'
import { shiftIsoDate } from '@/lib/base/dates'
import type { EffectiveValue } from '@/lib/metrics/effectiveMetrics'
import type { MetricEntry } from '@/lib/metrics/entries'
import { cycleFigures } from '@/lib/progress/cycle'
import type { WorkoutLog } from '@/lib/training-log/records'
import type { TargetDay } from '@/lib/training-log/statistics'
import { createDayValues } from './cellValues'
import type { DailyDataColumn } from './columnRecords'
import { buildDailyDataColumns } from './columns'
import { type DailyLogField, type Habit, metricFieldFromCatalog } from './dailyLog'
import { indexEntries } from './entryIndex'
import type { HabitEntry } from './habits'
import { weekChangeText } from './panelTexts'
import { sessionsByDay, setSummary } from './sessions'
import { targetSentence } from './targets'
import { columnWeekFigure } from './weekFigures'
import { daysOfRange } from './weekRange'

/** A Wednesday; the week began on the 2nd. */
const TODAY = '2026-03-04'
/**
 * The Monday that names the current week for `figure`. Tests also use it as an ordinary earlier
 * day to record something on.
 */
const WEEK = '2026-03-02'

/**
 * The key has to be in the catalogue, as the `!` hides a missing one. `more` replaces whole
 * properties, so a given `config` drops the one from the catalogue. Custom questions are written
 * out by hand instead.
 */
const ask = (key: string, more: Partial<DailyLogField> = {}) => ({ ...metricFieldFromCatalog(key, 0)!, ...more })
/**
 * Without overrides this is a blank answer: the client's log of today with neither number nor
 * text.
 */
const entry = (metric_key: string, more: Partial<MetricEntry>) =>
  ({
    metric_key,
    recorded_date: TODAY,
    value: null,
    text_value: null,
    unit: null,
    source_type: 'daily_log',
    ...more,
  }) as MetricEntry

/**
 * Everything is optional, and what is left out counts as nothing recorded, planned or aimed at.
 */
interface Given {
  fields?: DailyLogField[]
  habits?: Habit[]
  entries?: MetricEntry[]
  effective?: Record<string, EffectiveValue>
  answers?: Partial<HabitEntry>[]
  logs?: Partial<WorkoutLog>[]
  planned?: string[]
  targets?: TargetDay[]
  periodDays?: string[]
}

/**
 * Columns, sessions and target days are made once and shared by `cell` and `figure`, so that both
 * judge the same data.
 */
function given({ fields = [], habits = [], entries = [], effective = {}, answers = [], ...more }: Given) {
  const columns = buildDailyDataColumns({ fields, habits, cycle: true })
  // Effective values exist for today alone. On any other day the lookup finds nothing, whatever
  // the test passed.
  const effectiveLookup = (metric: string, date: string) => (date === TODAY ? effective[metric] : undefined)
  // Two whole weeks, from Monday 23 February to Sunday 8 March, so that a week can be compared
  // with the one before it.
  const days = daysOfRange('2026-02-23', '2026-03-08')
  const sessions = sessionsByDay({
    logs: (more.logs ?? []) as WorkoutLog[],
    plannedDays: more.planned ?? [],
    days,
    // Cardio minutes come from the same lookup as the cells, so a session list and a cell can't
    // disagree about them.
    cardioMinutesOn: (date) => effectiveLookup('sys-cardio-duration', date)?.value,
    today: TODAY,
    timezone: null,
    weekStartsOn: 1,
  })
  // Keyed by date, so of two targets for one day the later in the list would stand.
  const targetDays = new Map((more.targets ?? []).map((day) => [day.date, day]))
  const values = createDayValues({
    columns,
    from: days[0]!,
    to: days.at(-1)!,
    today: TODAY,
    timezone: null,
    entries: indexEntries(entries),
    effectiveLookup,
    // The cast hides that `find` gives undefined on a day without an answer.
    habitAnswer: (habit, date) =>
      answers.find((one) => one.habit_key === habit && one.recorded_date === date) as HabitEntry,
    sessions,
    targetDays,
    accountTolerance: null,
    periodDays: more.periodDays ?? [],
    usualCycle: undefined,
    failedKinds: new Set(),
  })
  // A key without a column gives undefined despite the cast, so a mistyped key shows up as a
  // failure further on.
  const column = (key: string) => columns.find((one) => one.key === key) as DailyDataColumn
  const figure = (key: string, week = WEEK) =>
    columnWeekFigure(column(key), week, {
      cellFor: values.cellFor,
      sessions,
      targetDays,
      accountTolerance: null,
      today: TODAY,
      // Stands for a check-in that said 150 minutes of cardio about the week, whichever week is
      // asked for. Other metrics have no such answer.
      weekSummary: (_week, metric) =>
        metric === 'sys-cardio-duration' ? { source: 'week_answer', sum: 150 } : undefined,
    })
  return { ...values, column, figure, sessions, cell: (key: string, date = TODAY) => values.cellFor(date, key) }
}

describe('one day', () => {
  test("the coach's kilograms stand in a column of pounds as pounds, beside the client's own value", () => {
    const { cell, clientValueFor, column } = given({
      fields: [ask('sys-weight', { unit: 'lb' })],
      entries: [
        entry('sys-weight', { value: 80, unit: 'kg', source_type: 'manual' }),
        entry('sys-weight', { value: 175.5, unit: 'lb' }),
      ],
    })
    // 80 kg are 176.37 lb, shown as 176.4. The coach's entry wins over the client's, whose 175.5
    // survives in the title and in `clientValueFor`.
    expect(cell('sys-weight')).toMatchObject({
      text: '176.4',
      source: 'manual',
      sourceTitle: 'Entered by the coach. The client recorded 175.5 that day.',
    })
    expect(clientValueFor(column('sys-weight'), TODAY)).toBe('175.5')
  })

  test('a weight of 0 is none, and another one of the same day counts', () => {
    const noWeight = entry('sys-weight', { value: 0, unit: 'kg', source_type: 'manual' })
    const weighed = entry('sys-weight', { value: 77, unit: 'kg' })
    expect(given({ fields: [ask('sys-weight')], entries: [noWeight] }).cell('sys-weight')).toEqual({ kind: 'empty' })
    const { cell, figure } = given({
      fields: [ask('sys-weight')],
      entries: [noWeight, weighed, { ...noWeight, recorded_date: WEEK }],
    })
    // The coach's 0 would normally come before the client's 77. If the zeros counted, the week
    // would also average Monday's 0 with 77 and show 38.5.
    expect(cell('sys-weight')).toMatchObject({ value: 77 })
    expect(figure('sys-weight')).toMatchObject({ value: 77 })
  })

  test('water that is asked in millilitres is held against a target in litres', () => {
    const { cell, figure } = given({
      fields: [ask('sys-water', { unit: 'ml' })],
      entries: [entry('sys-water', { value: 3000, unit: 'ml' })],
      targets: [{ date: TODAY, water: { min: 2.5, max: 3.5 } }],
    })
    // The target is converted to the unit of the column: 2.5 to 3.5 L become 2500 to 3500 ml, and
    // 3000 lies between them.
    expect(cell('sys-water')).toMatchObject({ value: 3000, outside: false })
    expect(figure('sys-water')).toMatchObject({ met: true, target: { min: 2500, max: 3500 } })
  })

  test('9 cups of water meet and miss no target in litres, and are averaged with none', () => {
    // Monday has 2.4 L and today 9 cups, and both keep their unit. Only the unit of the column
    // differs between the two calls.
    const given9Cups = (unit: string) =>
      given({
        fields: [ask('sys-water', { unit })],
        entries: [
          entry('sys-water', { value: 2.4, unit: 'L', keeps_unit: true, recorded_date: WEEK }),
          entry('sys-water', { value: 9, unit: 'cups', keeps_unit: true }),
        ],
        targets: [{ date: TODAY, water: { min: 2.5, max: 3.5 } }],
      })
    const { cell, column, figure } = given9Cups('cups')
    // Cups can't be held against litres, so the day isn't outside its target and `met` is null
    // rather than false. The target sentence stays in litres.
    expect(cell('sys-water')).toMatchObject({ value: 9, outside: false })
    expect(figure('sys-water')).toMatchObject({ value: 9, met: null })
    expect(targetSentence(figure('sys-water').target, column('sys-water'))).toBe('Target 2.5–3.5 L')
    // A daily log goes on asking in litres.
    expect(given9Cups('L').cell('sys-water')).toEqual({ kind: 'text', text: '9 cups' })
    // The week takes Monday's 2.4 alone and misses the minimum of 2.5. Adding the 9 would have
    // given a mean of 5.7.
    expect(given9Cups('L').figure('sys-water')).toMatchObject({ value: 2.4, met: false })
  })

  test('minutes without a text are a clock time', () => {
    const { cell } = given({
      fields: [ask('sys-sleep-bedtime')],
      entries: [
        entry('sys-sleep-bedtime', { value: 1395, source_type: 'manual' }),
        entry('sys-sleep-bedtime', { value: 1380, text_value: '23:00' }),
      ],
    })
    // 1395 minutes after midnight are 23 hours and 15 minutes. The coach's entry has no text, yet
    // it still comes before the client's 23:00.
    expect(cell('sys-sleep-bedtime')).toEqual({ kind: 'time', text: '23:15' })
  })

  test('answers to a question that was yes or no before keep their form, and don’t mix in the week', () => {
    // Two answers from when the question was yes or no, the second with a note, and one given as a
    // percentage.
    const entries = [
      entry('sys-nutrition-adherence', { value: 1, recorded_date: '2026-03-02' }),
      entry('sys-nutrition-adherence', { value: 0, text_value: 'Pizza', recorded_date: '2026-03-03' }),
      entry('sys-nutrition-adherence', { value: 85, unit: '%' }),
    ]
    const asShare = given({
      fields: [ask('sys-nutrition-adherence', { input_type: 'number', unit: '%', config: { decimal_places: 0 } })],
      entries,
    })
    const days = ['2026-03-02', '2026-03-03', TODAY]
    expect(days.map((day) => asShare.cell('sys-nutrition-adherence', day))).toMatchObject([
      { kind: 'bool', value: 1 },
      { kind: 'bool', value: 0, note: 'Pizza' },
      { kind: 'number', text: '85' },
    ])
    // Only 85 is averaged. The 1 and the 0 are a yes and a no, and as percentages they would pull
    // the mean down to about 29.
    expect(asShare.figure('sys-nutrition-adherence').value).toBe(85)

    const asYesNo = given({ fields: [ask('sys-nutrition-adherence')], entries })
    expect(asYesNo.cell('sys-nutrition-adherence')).toMatchObject({ kind: 'number', text: '85%' })
    // The other way round, yes and no make 50%, and the 85 stays out of it though its day still
    // shows it.
    expect(asYesNo.figure('sys-nutrition-adherence').text).toBe('50%')
  })

  test('food comes from the food log, and says when it was corrected', () => {
    const { cell } = given({
      effective: {
        'sys-calories': { value: 2150, source: 'client_correction', auto_value: 1980, auto_source: 'food_log' },
        'sys-protein': { value: 140, source: 'food_log' },
      },
      targets: [
        {
          date: TODAY,
          nutrition: { calories: 2000, protein: 140, carbs: 0, fats: null, tolerance_pct: 0 },
        } as TargetDay,
      ],
    })
    // 2150 is above a target of 2000 with a tolerance of 0, so it is outside. The title keeps the
    // automatic 1,980 that the correction replaced.
    expect(cell('auto_calories')).toMatchObject({
      text: '2,150',
      outside: true,
      corrected: true,
      sourceTitle: 'Corrected by the client. Automatic value: 1,980 (the food log)',
    })
    expect(cell('auto_protein')).toMatchObject({ outside: false, sourceTitle: 'From the food log' })
    // 2150 of 2000 calories are 107.5%, rounded to 108. Protein is met at exactly 100% and doesn't
    // lower the figure.
    expect(cell('auto_compliance_pct')).toEqual({ kind: 'compliance', value: 108, text: '108%' })
  })

  test('a blank value hides no other, and what lies ahead is future', () => {
    const { cell } = given({
      fields: [ask('sys-energy'), ask('sys-bowel-movement')],
      entries: [
        entry('sys-energy', { source_type: 'manual' }),
        entry('sys-energy', { value: 7 }),
        entry('sys-energy', { value: 7, recorded_date: '2026-03-05' }),
        entry('sys-bowel-movement', { value: 2 }),
      ],
    })
    // The coach's entry has no value, so the client's 7 counts. The 7 recorded for tomorrow isn't
    // shown, because the date is decided before the entry.
    expect(cell('sys-energy')).toMatchObject({ value: 7, text: '7' })
    expect(cell('sys-energy', '2026-03-05')).toEqual({ kind: 'future' })
    expect(cell('sys-bowel-movement')).toMatchObject({ label: 'Constipated' })
  })

  test('an answer whose option was removed doesn’t read as the one that was added in its place', () => {
    // Tea now has the number 2 that an earlier option once had.
    const options = [
      { value: 'none', label: 'None', numeric_value: 1 },
      { value: 'tea', label: 'Tea', numeric_value: 2 },
    ]
    const drink = { key: 'custom-drink', label: 'Drink', input_type: 'select', config: { options } } as DailyLogField
    const { cell } = given({
      fields: [drink],
      entries: [
        entry('custom-drink', { value: 2, text_value: 'coffee' }),
        entry('custom-drink', { value: 2, text_value: 'tea', recorded_date: WEEK }),
        entry('custom-drink', { value: 2, recorded_date: '2026-03-03' }),
      ],
    })
    // The text decides where there is one: "coffee" matches no option and is shown as it is,
    // though its number would read as Tea. Without a text, the number 2 is all there is to go by.
    expect([TODAY, WEEK, '2026-03-03'].map((day) => cell('custom-drink', day))).toMatchObject([
      { label: 'coffee' },
      { label: 'Tea' },
      { label: 'Tea' },
    ])
  })

  test('a period says how it compares with the day it was expected', () => {
    const periodDays = ['2026-02-02', '2026-02-03', '2026-03-03', '2026-03-04']
    const { cell } = given({ fields: [ask('sys-period-start')], periodDays })
    // From 2 February to 3 March are 29 days, one more than the 28 that the expected day is
    // reckoned with. Only the first day of a period carries this comparison.
    expect(cell('sys-period-start', '2026-03-03')).toMatchObject({ display: 'Day 1', earlyLate: { text: '1d late' } })
    expect(cell('sys-period-start')).toEqual({ kind: 'period', display: '●' })
    expect([cell('sys-cycle-day'), cell('sys-cycle-phase')]).toMatchObject([{ text: 'Day 2' }, { label: 'Menstrual' }])
  })

  test('the phase of a day follows from the client’s own cycles, as on the cycle card', () => {
    // Four starts 30 days apart, the last 16 days ago, which makes today day 17. They are built
    // from the newest back, and sorting ISO dates as text puts them in order of time.
    const periodDays = [0, 30, 60, 90].map((daysAgo) => shiftIsoDate(TODAY, -16 - daysAgo)).sort()
    const { cell } = given({ fields: [ask('sys-period-start')], periodDays })
    const phase = cycleFigures(periodDays, TODAY)!.phase!.label
    // Comparing with `cycleFigures` as well as with the word itself catches the cell and the card
    // drifting apart.
    expect([phase, cell('sys-cycle-phase')]).toMatchObject(['Ovulatory', { label: 'Ovulatory' }])
  })
})

describe('training', () => {
  // The later workout is listed first, so passing depends on sorting by time. One workout is still
  // in progress, and one is cardio without a length.
  const logs: Partial<WorkoutLog>[] = [
    { id: 'b', log_date: TODAY, completed_at: `${TODAY}T16:05:00Z`, feedback_json: { focus: 5 }, set_logs: [] },
    { id: 'a', log_date: TODAY, completed_at: `${TODAY}T06:00:00Z`, feedback_json: { focus: 2 }, set_logs: [] },
    { id: 'c', log_date: TODAY, status: 'in_progress', completed_at: null, set_logs: [] },
    { id: 'd', log_date: '2026-03-03', activity_type: 'other', duration_minutes: null, completed_at: null },
  ]

  test('the last workout with answers speaks for the day; times are those of the client', () => {
    const { cell, figure } = given({ logs })
    const strength = cell('auto_workout_name')
    // The unfinished workout is left out. 06:00 UTC is expected as 08:00, though `given` passes no
    // timezone.
    expect(strength.kind === 'strength' && strength.sessions.map((one) => [one.id, one.name, one.time])).toEqual([
      ['a', 'Outside the program', '08:00'],
      ['b', 'Outside the program', '18:05'],
    ])
    // Both finished workouts were rated, and the one completed at 16:05 UTC gives the 5. It is
    // neither an average with the 2 nor the last in the list.
    expect(cell('auto_post_workout_focus')).toEqual({ kind: 'rating', value: 5, text: '5' })
    expect([figure('auto_workout_name').text, figure('auto_workout_name', '2026-03-09').text]).toEqual(['2', '—'])
    // The one cardio session has no length, so what the check-in said about the week counts.
    expect(figure('auto_cardio').text).toBe('2h 30′')
  })

  test('a day without training is a rest day only in a week with something planned', () => {
    // Training is planned on Monday only. Monday without a workout is empty and not rest, Tuesday
    // is rest, and a day in the week before is empty as nothing was planned there.
    const { cell } = given({ planned: [WEEK] })
    expect(cell('auto_workout_name', WEEK).kind).toBe('empty')
    expect(cell('auto_workout_name', '2026-03-03')).toMatchObject({ rest: true })
    expect(cell('auto_workout_name', '2026-02-24').kind).toBe('empty')
  })

  // Equal loads share one heading, and differing ones group their repetitions, so the set at 105
  // kg leaves the two at 100 together. Without loads a range is enough, without repetitions only
  // the count is left, and no sets give an empty text.
  test.each([
    [[8, 8, 8], [100, 100, 100], '3 × 8 · 100 kg'],
    [[8, 6, 8], [100, 105, 100], '100 kg × 8, 8 · 105 kg × 6'],
    [[12, 10], [null, null], '2 × 10–12'],
    [[null, null], [null, null], '2 sets'],
    [[], [], ''],
  ])('sets of %j repetitions with %j', (reps, loads, text) => {
    expect(setSummary(reps.map((count, index) => ({ reps: count, load: loads[index] })))).toBe(text)
  })

  test('a plank was held for seconds, not repeated', () => {
    const held = (amount: string, load: number | null = null) => ({ reps: null, amount, load })
    // The count covers all three sets, while a repeated time is written once. With differing loads
    // each time stands beside its own load.
    expect(setSummary([held('45 sec'), held('45 sec'), held('40 sec')])).toBe('3 × 45 sec, 40 sec')
    expect(setSummary([held('45 sec', 10), held('30 sec', 15)])).toBe('10 kg × 45 sec · 15 kg × 30 sec')
  })

  test('repetitions and the time that they took stand side by side', () => {
    const set_logs = [{ exercise_name: 'Squat', reps_numeric: 8, duration_sec: 30, load_numeric: 60, load_unit: 'kg' }]
    const { sessions } = given({ logs: [{ log_date: TODAY, set_logs: set_logs as WorkoutLog['set_logs'] }] })
    // A set with both repetitions and a duration shows both, where taking the seconds as a
    // replacement would lose the 8.
    expect(sessions.get(TODAY)?.strength[0]?.exercises[0]?.summary).toBe('1 × 8 · 30 sec · 60 kg')
  })

  test('sets of one exercise keep their own units', () => {
    const pounds = { reps: 8, load: 40, unit: 'lb' }
    // Groups go by load and unit together, so the two sets in pounds meet although one in
    // kilograms was done between them.
    expect(setSummary([pounds, { reps: 8, load: 18, unit: 'kg' }, pounds])).toBe('40 lb × 8, 8 · 18 kg × 8')
  })
})

describe('one week', () => {
  const stretch = { key: 'h', name: 'Stretch', input_mode: 'boolean' } as Habit

  test('a habit counts all days so far, a question only those answered', () => {
    const { figure } = given({
      fields: [ask('sys-nutrition-adherence')],
      habits: [stretch],
      entries: [entry('sys-nutrition-adherence', { value: 1 })],
      answers: [{ habit_key: 'h', recorded_date: TODAY, completed: true }],
    })
    // Monday to Wednesday are three days, and one done habit is 1 of 3. The question was answered
    // once with yes, so it is 1 of 1; the days still to come count for neither.
    expect([figure('h').text, figure('sys-nutrition-adherence').text]).toEqual(['33%', '100%'])
  })

  test('a blood pressure asked in two reads in whole numbers, as one asked in one', () => {
    const { figure } = given({
      fields: ['sys-bp-systolic', 'sys-bp-diastolic'].map(
        (key) => ({ key, label: key, input_type: 'number', unit: 'mmHg' }) as DailyLogField,
      ),
      entries: [TODAY, WEEK].flatMap((recorded_date, index) => [
        entry('sys-bp-systolic', { value: 132 + index, recorded_date }),
        entry('sys-bp-diastolic', { value: 86 + index, recorded_date }),
      ]),
    })
    // The means are 132.5 and 86.5, and both halves round up.
    expect([figure('sys-bp-systolic').text, figure('sys-bp-diastolic').text]).toEqual(['133', '87'])
  })

  test("the mean of a coach's own metric keeps the halves that its days show", () => {
    const salt = { key: 'custom-salt', label: 'Salt', input_type: 'number', unit: 'g', config: {} } as DailyLogField
    const { cell, column, figure } = given({
      fields: [salt],
      entries: [
        entry('custom-salt', { value: 0.5 }),
        entry('custom-salt', { value: 2.5, recorded_date: WEEK }),
        entry('custom-salt', { value: 2, recorded_date: '2026-02-24' }),
      ],
    })
    // The earlier week holds a single 2, and the current one averages 0.5 and 2.5 to 1.5, which
    // makes the change −0.5. Rounding to whole numbers would hide it.
    const [before, now] = [figure('custom-salt', '2026-02-23'), figure('custom-salt')]
    expect([cell('custom-salt'), now]).toMatchObject([{ text: '0.5' }, { text: '1.5' }])
    expect(weekChangeText(column('custom-salt'), before, now)).toBe('−0.5 g')
  })

  test('an ordered choice has a mean, any other its most frequent answer', () => {
    const flow = (value: number, recorded_date: string) => entry('sys-period-flow', { value, recorded_date })
    const { figure } = given({
      fields: [ask('sys-period-flow'), ask('sys-bowel-movement')],
      entries: [
        flow(4, '2026-03-02'),
        flow(3, '2026-03-03'),
        flow(3, TODAY),
        entry('sys-bowel-movement', { text_value: 'loose', recorded_date: '2026-03-03' }),
        entry('sys-bowel-movement', { text_value: 'normal' }),
      ],
    })
    // 4, 3 and 3 average 3.33, which reads as the option nearest to it, Medium.
    expect(figure('sys-period-flow')).toMatchObject({ text: 'Medium', option: { value: 'medium' } })
    // Both answers were given once, and the expected one is today's. No mean exists, so `value` is
    // null and the text carries the count.
    expect(figure('sys-bowel-movement')).toMatchObject({ value: null, text: 'Normal ×1', count: 1 })
  })

  test('a mean is measured against the targets of its days', () => {
    const day = (date: string, min: number, max: number): TargetDay => ({ date, steps: { min, max } })
    const { figure } = given({
      fields: [ask('sys-steps')],
      entries: [entry('sys-steps', { value: 7000 }), entry('sys-steps', { value: 9001, recorded_date: WEEK })],
      targets: [day(WEEK, 8000, 8000), day(TODAY, 9000, 9000)],
    })
    // 7000 and 9001 average 8000.5, shown as 8,001. The targets of those two days average 8500, so
    // the week misses it, though the mean would pass Monday's 8000. Equal minimum and maximum are
    // read as "at least".
    expect(figure('sys-steps')).toMatchObject({ text: '8,001', met: false, target: { kind: 'gte', value: 8500 } })
  })
})
