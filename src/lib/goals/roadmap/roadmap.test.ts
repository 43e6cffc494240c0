/*
 * Pins the roadmap's pure helpers to worked cases: column choice, week statuses, day ranges,
 * target rows and their texts, the timeline's scale, milestones and lanes, and strategy labels.
 * Days are fixed ISO strings and today is passed in as an argument, so the results don't depend on
 * the clock. Fixtures carry little more than the fields that the tested function reads and are
 * cast to the full type, so a helper that starts to read another field finds undefined here
 * without a type error.
 */
import { expect, test } from 'vitest'
import type { TargetChange, WeekStats } from '@/lib/training-log/statistics'
import { normalizeRoadmapColumns, ROADMAP_STANDARD_COLUMNS } from './columns'
import { resolveRoadmapRange } from './ranges'
import { weekTargetStatus, weekWorkoutsStatus, weightTrendStatus } from './status'
import { strategyWeekLabel } from './strategies'
import { buildTargetRows, targetRowSideKinds } from './targetRows'
import { stepsTargetText, targetChangeText } from './texts'
import { placeMilestones, splitProgramLanes, timeScale } from './timeline'

test('columns of an older choice are found under their new names, in the usual order', () => {
  // Both steps keys turn into one 'steps', so duplicates merge after the renaming. 'toString' is a
  // name that plain objects inherit, and it must not pass for a known column.
  expect(normalizeRoadmapColumns(['steps_target', 'avg_steps', 'avg_weight', 'toString'])).toEqual([
    'avg_weight',
    'steps',
  ])
  // No choice at all and a choice of which nothing is known both fall back to the standard columns
  // rather than to an empty table.
  expect([normalizeRoadmapColumns(null), normalizeRoadmapColumns(['gone'])]).toEqual([
    ROADMAP_STANDARD_COLUMNS,
    ROADMAP_STANDARD_COLUMNS,
  ])
})

test('steps, cardio and workouts fall short by degrees; weight goes the way of its phase', () => {
  // The edges count as met: 0.9 × 8000 = 7200 is still a warning, one step less is bad. For cardio
  // below, the edge is 0.8 × 150 = 120.
  expect([8000, 7200, 7199].map((steps) => weekTargetStatus('steps', steps, 8000))).toEqual(['good', 'warn', 'bad'])
  expect([150, 120, 119].map((minutes) => weekTargetStatus('cardio', minutes, 150))).toEqual(['good', 'warn', 'bad'])
  // One workout short of the plan is a warning, two are bad; null means that there is no count to
  // judge.
  expect([4, 3, 2, null].map((done) => weekWorkoutsStatus(done, 4))).toEqual(['good', 'warn', 'bad', null])
  // Protein is judged downwards only, so twice the target is still good.
  expect(weekTargetStatus('protein', 300, 150)).toBe('good')
  // A target of 0 counts as no target, hence null and not a miss.
  expect(weekTargetStatus('calories', 2000, 0)).toBe(null)
  // The same loss of 0.4 kg is good or bad by the phase; maintenance wants no direction, so there
  // is nothing to judge.
  expect(['fat_loss', 'gaining', 'maintenance'].map((type) => weightTrendStatus(-0.4, type))).toEqual([
    'good',
    'bad',
    null,
  ])
})

test('a range reaches ahead as far as something is known, within its bounds', () => {
  const all = { from: '2025-01-01', to: '2026-12-31' }
  const months = { from: '2026-02', to: '2026-02' }
  const range = (key: Parameters<typeof resolveRoadmapRange>[0], horizon?: string) =>
    resolveRoadmapRange(key, '2026-03-10', all, months, horizon)
  // 3M goes back 10 weeks (70 days) and, with no horizon, ahead by the least of 3 weeks (21 days).
  expect(range('3M')).toEqual({ from: '2025-12-30', to: '2026-03-31' })
  // This horizon lies between 3 and 10 weeks ahead, so it is the end itself; the one a year later
  // is cut to 10 weeks, 19 May.
  expect(range('3M', '2026-04-15')?.to).toBe('2026-04-15')
  expect(range('3M', '2027-04-15')?.to).toBe('2026-05-19')
  expect(range('Custom')).toEqual({ from: '2026-02-01', to: '2026-02-28' })
  // Months in the wrong order give null, not a range turned round.
  expect(resolveRoadmapRange('Custom', '2026-03-10', all, { from: '2026-03', to: '2026-02' })).toBe(null)
})

const week = (week_start: string, week_end: string, target_changes: TargetChange[] = []) =>
  ({ week_start, week_end, target_changes }) as WeekStats
const steps = (date: string, from: number, to: number) =>
  ({ kind: 'steps', date, from: { min: from, max: null }, to: { min: to, max: null } }) as TargetChange

test('changes of one week are one row from the first value to the last; those of the first day are the start', () => {
  const weeks = [
    week('2026-03-02', '2026-03-08', [steps('2026-03-04', 6000, 8000)]),
    week('2026-03-09', '2026-03-15', [steps('2026-03-09', 8000, 9000), steps('2026-03-12', 9000, 10_000)]),
    week('2026-03-16', '2026-03-22', [steps('2026-03-22', 10_000, 11_000)]),
  ]
  // The change of 4 March falls on the phase's first day and that of 22 March after its end on the
  // 20th, so neither makes a row. The two changes of the middle week merge: from 8000 of the
  // first, to 10,000 of the last, dated by the earlier one.
  const rows = buildTargetRows(
    weeks,
    { start_date: '2026-03-04', end: '2026-03-20' },
    { steps: { min: 8000, max: null } },
  )
  // A row holds until the week before the next row, so the start ends at 1 - 1 = 0 and the change
  // at 3 - 1 = 2, the last index. toMatchObject leaves the other fields, such as weeksFrom,
  // unchecked.
  expect(rows).toMatchObject([
    { kind: 'start', aboveWeek: 0, weeksTo: 0, steps: { to: { min: 8000 } } },
    {
      kind: 'change',
      aboveWeek: 1,
      weeksTo: 2,
      date: '2026-03-09',
      steps: { from: { min: 8000 }, to: { min: 10_000 } },
    },
  ])
  expect(targetRowSideKinds(rows, 3)).toEqual(['start', 'change', 'change'])
  // Without start targets there are no rows, even though the weeks hold changes.
  expect(buildTargetRows(weeks, { start_date: '2026-03-04', end: '2026-03-20' }, null)).toEqual([])
})

test('a changed target is told by what changed of it', () => {
  const cardio = (minutes_per_week: number | null, sessions_per_week: number | null) => ({
    minutes_per_week,
    minutes_max_per_week: null,
    sessions_per_week,
  })
  const told = (from: object | null, to: object | null) =>
    targetChangeText({ kind: 'cardio', date: '2026-03-10', from, to } as TargetChange)
  // The minutes differ, so the sessions stay out although they changed too. In the next case the
  // minutes are equal and only the sessions tell the two sides apart.
  expect(told(cardio(90, 2), cardio(120, 3))).toBe("Cardio target 90' / week → 120' / week")
  expect(told(cardio(90, 2), cardio(90, 3))).toBe("Cardio target 90' · 2x / week → 90' · 3x / week")
  expect(told(null, cardio(null, 3))).toBe('Cardio target none → 3x / week')
  expect([stepsTargetText(null, 12_000), stepsTargetText(8000, 8000), stepsTargetText(null, null)]).toEqual([
    '12k',
    '8k',
    'none',
  ])
})

test('what runs on past the range ends with the timeline', () => {
  const month = timeScale({ from: '2026-04-01', to: '2026-04-30' })
  // 16 April is 15 of 30 days in, at 50%; the end in June is clamped to 100, which leaves a width
  // of 50.
  expect(month.position('2026-04-16') + month.width('2026-04-16', '2026-06-01')).toBe(100)
  // A start before the range is clamped to 0, and the last day counts in full, so the bar fills
  // the whole width.
  expect(month.width('2026-03-01', '2026-04-30')).toBe(100)
})

test('milestones whose words would meet go below each other', () => {
  const scale = timeScale({ from: '2026-01-01', to: '2026-12-31' })
  const milestone = (name: string, date: string) => ({ id: name, client_id: 'c', name, date, note: null })
  const given = [
    milestone('Photo shoot', '2026-03-20'),
    milestone('Holiday', '2026-03-10'),
    milestone('Race', '2026-11-01'),
  ]
  // The input is out of order on purpose, as rows are given out by date. At 1000 px Holiday runs
  // from about 186 to 248 and Photo shoot begins at about 214, so it moves down a row. Race stands
  // at 83%, past the turning point of 60, and its text runs left. Later is outside the range and
  // is dropped.
  const placed = placeMilestones([...given, milestone('Later', '2027-01-01')], scale, '2026-03-10', 1000)
  expect(placed.map(({ milestone, row, runsLeft, suffix }) => [milestone.name, row, runsLeft, suffix])).toEqual([
    ['Holiday', 0, false, ''],
    ['Photo shoot', 1, false, ' · in 2 wk'],
    ['Race', 0, true, ' · in 34 wk'],
  ])
})

test('programs that follow each other share a lane; one beside them has its own', () => {
  const plan = (id: string, start_date: string, end_date: string | null, is_cardio = false) => ({
    id,
    start_date,
    end_date,
    is_cardio,
  })
  const plans = [
    plan('first', '2026-01-01', '2026-02-01'),
    plan('second', '2026-02-02', null),
    plan('beside', '2026-01-20', '2026-02-10'),
    plan('runs', '2026-01-01', null, true),
  ] as unknown as Parameters<typeof splitProgramLanes>[0]
  // The main program comes first, then the others from the latest start back. 'first' ends the day
  // before 'second' starts and fits; 'beside' overlaps the open-ended 'second'. 'runs' is cardio
  // and no candidate for the lane. The others keep their input order.
  const { main, others } = splitProgramLanes(plans, 'second')
  expect([main, others].map((lane) => lane.map(({ id }) => id))).toEqual([
    ['second', 'first'],
    ['beside', 'runs'],
  ])
})

test('a diet break runs through its weeks in a row; another one of the same name is another break', () => {
  // The empty third week splits the breaks: the run around week two covers indexes 0 and 1, while
  // the fourth week starts a run of its own.
  const held = [['2026-06-01'], ['2026-06-08'], [], ['2026-06-22']]
  const weeks = held.map((dates, index) => ({
    week_start: `2026-06-${String(1 + 7 * index).padStart(2, '0')}`,
    diet_strategies: dates.length > 0 ? [{ type: 'diet_break', name: 'Diet Break', dates }] : [],
  })) as unknown as WeekStats[]
  const labelOf = ({ week_start, diet_strategies }: WeekStats) =>
    strategyWeekLabel(diet_strategies![0]!, 'Diet Break', week_start, weeks)
  expect([weeks[1]!, weeks[3]!].map(labelOf)).toEqual([
    'Diet Break · 1 Jun–8 Jun · week 2 of 2',
    'Diet Break · 22 Jun–22 Jun · week 1 of 1',
  ])
})
