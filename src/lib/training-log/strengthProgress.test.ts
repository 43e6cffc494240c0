/*
 * Checks what is derived from logged workouts: the weekly strength trend, the attention flags, the
 * chart points, the record rows and the text of a set. Most tests describe workouts by two
 * parallel lists, days and loads, both newest first. Their shared position yields the id "log0",
 * "log1" and so on, which ties a workout to its sets, so reordering one list alone changes the
 * case. Day limits are counted from a fixed today, so results don't depend on the clock.
 */
import { expect, it } from 'vitest'
import { attentionFlags } from './attention'
import { group, instance, loggedSet, setsOf } from './fixtures'
import { KG_PER_LB } from './loads'
import { performancePoints, recordRows, volumeByWorkout } from './performance'
import { formatLoggedSet } from './setText'
import { overallProgress, sessionsByExercise } from './strengthProgress'

const TODAY = '2025-03-05' // a Wednesday

/** One workout, logged on these days, newest first; "log" and its place name each log. */
const logged = (days: string[], answers: (object | null)[] = []) =>
  group(
    'push',
    days.map((day, at) => instance(`log${at}`, day, (answers[at] ?? null) as Record<string, unknown> | null)),
  )

const progressOf = (loads: string[], days: string[]) => {
  const sets = setsOf(Object.fromEntries(loads.map((load, at) => [`log${at}`, { bench: [load] }])))
  return overallProgress(sessionsByExercise([logged(days)], sets), '2025-01-13', TODAY, 1)
}

it('measures the change of strength a week, from three workouts on', () => {
  const days = ['2025-03-03', '2025-02-17', '2025-02-03']
  // With single repetitions the estimated maximum is the load itself. From 100 to 110 kg is 10 %
  // in four weeks, so 2.5 % a week, and each index is the load divided by the first one: 105 / 100
  // = 1.05.
  expect(progressOf(['110x1', '105x1', '100x1'], days)).toMatchObject({
    ratePctPerWeek: 2.5,
    status: 'progressing',
    exercisesConsidered: 1,
    newBests: { count: 1, of: 1 },
    mostImproved: { exerciseId: 'bench', firstKg: 100, lastKg: 110 },
    mostDropped: null,
    trajectory: [
      { week: '2025-02-03', index: 1 },
      { week: '2025-02-17', index: 1.05 },
      { week: '2025-03-03', index: 1.1 },
    ],
  })
  // 2 % in four weeks is only 0.5 % a week, too little to count as progress.
  expect(progressOf(['102x1', '101x1', '100x1'], days).status).toBe('steady')
  expect(progressOf(['90x1', '95x1', '100x1'], days)).toMatchObject({ status: 'dropping', mostImproved: null })
  expect(progressOf(['110x1', '100x1'], days.slice(1))).toMatchObject({
    status: null,
    ratePctPerWeek: null,
    trajectory: [],
  })
})

/** What is observed of one workout. Weeks begin on Monday. */
function observed(
  days: string[],
  loads: string[][],
  more: Partial<Parameters<typeof attentionFlags>[0]> & { answers?: object[] } = {},
) {
  const workout = logged(days, more.answers)
  // An empty list of loads makes a log without any entry for the bench, which stands for a workout
  // where the exercise was left out.
  const setLogMap = setsOf(
    Object.fromEntries(
      loads.map((sets, at) => [`log${at}`, sets.length > 0 ? { bench: sets } : ({} as Record<string, string[]>)]),
    ),
  )
  // The fields of "more" are spread last, so a test can replace any default, even the sets and
  // sessions built here. Weights are formatted with String and thus appear unrounded in the
  // expected texts.
  const found = attentionFlags({
    today: TODAY,
    weekStartsOn: 1,
    currentProgram: [workout],
    allGroups: [workout],
    setLogMap,
    plannedSets: new Map(),
    deloadWeeks: new Set<string>(),
    muscleLastWeek: [],
    exerciseName: () => 'Bench',
    fmtKg: String,
    unit: 'kg',
    sessionsByExercise: sessionsByExercise([workout], setLogMap),
    ...more,
  })
  return found.map(({ category, subject, detail }) => `${category}: ${subject} · ${detail}`)
}

/**
 * Tuesdays one week apart, so a recovery week, named by its Monday, takes out exactly one of them.
 */
const FOUR_DAYS = ['2025-03-04', '2025-02-25', '2025-02-18', '2025-02-11']

it('notices exercises that are left out, wholly or by sets', () => {
  const three = ['80x8', '80x8', '80x8']
  const four = [...three, '80x8']
  const plannedSets = new Map([['push', new Map([['bench', 4]])]])
  expect(observed(FOUR_DAYS.slice(0, 3), [four, [], four], { plannedSets })).toEqual([
    'cut: Bench · push · done 2 of the last 3 times',
  ])
  // (4 + 3 + 4 + 3) / 4 = 3.5 sets.
  expect(observed(FOUR_DAYS, [four, three, four, three], { plannedSets })).toEqual([
    'cut: Bench · push · 3.5 of 4 sets on average · last 4',
  ])
  expect(observed(FOUR_DAYS, [four, four, four, four], { plannedSets })).toEqual([])
  // This week holds the workout of 25 February with its single set. If it counted, the average
  // would be 3.25 of 4, lower than the one flagged above.
  const deloadWeeks = new Set(['2025-02-24'])
  expect(observed(FOUR_DAYS, [four, ['80x8'], four, four], { plannedSets, deloadWeeks })).toEqual([])
})

it('judges nobody by a workout that is still under way', () => {
  const { instances, ...push } = logged(FOUR_DAYS)
  // Only the newest log is under way. It has a lighter bench set and no row yet, so counting it
  // would add a bench session and make the row look done 2 of the last 3 times.
  const workout = { ...push, instances: instances.map((log, at) => ({ ...log, isInProgress: at === 0 })) }
  const sets = setsOf({ log0: { bench: ['40x8'] }, log1: { bench: ['80x8'], row: ['60x8'] }, log2: { row: ['60x8'] } })
  const sessions = sessionsByExercise([workout], sets)
  expect(sessions.get('bench')).toHaveLength(1)
  const plannedSets = new Map([['push', new Map([['row', 1]])]])
  const more = { currentProgram: [{ ...workout, instances: workout.instances.slice(0, 3) }], plannedSets }
  expect(observed(FOUR_DAYS.slice(0, 3), [], { ...more, setLogMap: sets, sessionsByExercise: sessions })).toEqual([])
})

it('compares ratings and effort with the workouts before, recovery weeks apart', () => {
  const bad = { rpe: 5, focus: 2 }
  // Answers may come as text, and an empty one is no rating.
  const good = { rpe: '4', focus: 3, performance: '' }
  const sets = FOUR_DAYS.map(() => ['80x8'])
  expect(observed(FOUR_DAYS, sets, { answers: [bad, bad, good, good] })).toEqual([
    'ratings: push · Focus 3.0 → 2.0, last 2 workouts vs the 2 before',
    'effort: push · Effort 4.0 → 5.0 /5, last 2 workouts vs the 2 before, strength flat',
  ])
  // The recovery week removes the newest workout, which leaves three: too few to set two against
  // two.
  const deloadWeeks = new Set(['2025-03-03'])
  expect(observed(FOUR_DAYS, sets, { answers: [bad, bad, good, good], deloadWeeks })).toEqual([])
  // Going from 80 to 84 kg is 5 % more strength, and of the two flags above only one remains.
  const stronger = [['84x8'], ['84x8'], ['80x8'], ['80x8']]
  expect(observed(FOUR_DAYS, stronger, { answers: [bad, bad, good, good] })).toHaveLength(1)
})

it('lists pain of four weeks by day, and volume that stays under the plan', () => {
  // 5 February is exactly 28 days before today and still counts; 4 February is one day too old.
  const days = ['2025-03-04', '2025-02-25', '2025-02-05', '2025-02-04']
  // "NONE" in capitals still means no pain. A location is trimmed and shown in place of the
  // severity.
  const pain = [
    { pain_flag: 'Minor' },
    { pain_flag: 'NONE' },
    { pain_flag: 'Significant', pain_location: ' knee ' },
    { pain_flag: 'Minor' },
  ]
  // 9.96 of 10 is no shortfall worth a flag, and a muscle with nothing planned can't fall short.
  const muscleLastWeek = [
    { muscle: 'Chest', planned: 10, done: 9.96 },
    { muscle: 'Back', planned: 12, done: 8.5 },
    { muscle: 'Arms', planned: 0, done: 0 },
  ]
  expect(observed(days, [], { answers: pain, muscleLastWeek })).toEqual([
    'pain: push · Tue 4 Mar · “Minor”',
    'pain: push · Wed 5 Feb · “knee”',
    'volume: Back · 8.5 of 12.0 planned sets last week',
  ])
})

it('notices more sets without more strength, and a best that is four weeks old', () => {
  // Both days give 80 × (1 + 8 / 30) = 101.33 kg, so two more sets brought no strength. An equal
  // set doesn't beat the old best, which is 28 days old here and only 27 in the next case.
  expect(observed(['2025-03-04', '2025-02-05'], [['80x8', '80x8', '80x8'], ['80x8']])).toEqual([
    'sets: Bench · 1 → 3 sets, est. 1RM 101.33333333333333 → 101.33333333333333 kg',
    'nobest: Bench · best 80 kg × 8 on Wed 5 Feb, not beaten in 4 weeks',
  ])
  expect(observed(['2025-03-04', '2025-02-06'], [['80x8'], ['80x8']])).toEqual([])
  const afterRecovery = [['80x8', '80x8', '80x8'], ['80x8', '80x8', '80x8'], ['80x8']]
  // Leaves out the single set of 11 February; otherwise the sets would seem to have risen from 1
  // to 3.
  const deloadWeeks = new Set(['2025-02-10'])
  expect(observed(['2025-03-04', '2025-02-18', '2025-02-11'], afterRecovery, { deloadWeeks })).toEqual([])
})

it('makes one point of each workout, and a record only of more weight', () => {
  const of = (workoutLogId: string, workoutDate: string, fields: object) => ({
    ...loggedSet(fields),
    workoutLogId,
    workoutDate,
  })
  // Workout b stands before a to prove the sorting by date. In a the warm-up is ignored and the
  // drop set counts: 100 × 5 + 100 × 6 = 1100, with an estimate of 100 × (1 + 6 / 30) = 120.
  // Matching that load in b is no record. For c the top takes the heavier load and the higher
  // repetitions, even from different sides, while the volume adds each side's own product. Without
  // a load, d still gets a point.
  const sets = [
    of('b', '2025-03-02', { load: 100, reps: 6 }),
    of('a', '2025-03-01', { load: 100, reps: 5 }),
    of('a', '2025-03-01', { load: 100, reps: 6, setType: 'drop-set' }),
    of('a', '2025-03-01', { load: 150, reps: 5, setType: 'warmup' }),
    of('c', '2025-03-03', { loadLeft: 101, loadRight: 102.5, repsLeft: 8, repsRight: 7 }),
    of('d', '2025-03-04', { reps: 12 }),
  ]
  expect(performancePoints(sets, 'epley')).toMatchObject([
    { workoutLogId: 'a', top: { kg: 100, reps: 6 }, est: 120, volume: 1100, isRecord: true },
    { workoutLogId: 'b', isRecord: false },
    { workoutLogId: 'c', top: { kg: 102.5, reps: 8 }, volume: Math.round(101 * 8 + 102.5 * 7), isRecord: true },
    { workoutLogId: 'd', top: null, est: null, volume: 0, isRecord: false },
  ])
  // Brzycki's formula divides by 37 minus the repetitions, so at 37 there is no estimate.
  expect(performancePoints([of('a', '2025-03-01', { load: 100, reps: 37 })], 'brzycki')[0]!.est).toBeNull()
  // Rounded to 1021 kg, this volume would turn into about 2250.9 lb.
  const inPounds = volumeByWorkout([of('a', '2025-03-01', { load: 225, loadUnit: 'lb', reps: 10 })])
  expect(inPounds.get('a')! / KG_PER_LB).toBeCloseTo(2250, 6)
})

it('joins records that one set holds', () => {
  // The first set serves both the 1+ and the 3+ record, so those share a row.
  const [one, five] = [
    { date: '2025-03-01', load_kg: 100, reps: 3 },
    { date: '2025-02-01', load_kg: 90, reps: 5 },
  ]
  expect(recordRows({ real_1rm: one, real_3rm: one, real_5rm: five }).map((row) => row.label)).toEqual([
    'with 1+ rep and 3+ reps',
    'with 5+ reps',
  ])
  expect(recordRows({ real_1rm: five, real_3rm: five, real_5rm: five })).toMatchObject([
    { label: 'with 1+ rep, 3+ reps and 5+ reps', count: 3 },
  ])
  expect(recordRows(null)).toEqual([])
})

// RPE wins over RIR when both are set. A side without its own load borrows that of the set, but
// only if it has repetitions; with neither, both parts become dashes.
it.each([
  [{ load: 60.25, reps: 8, rpe: 8, rir: 2 }, '60.3 × 8 @8'],
  [{ load: 100, loadUnit: 'lb', reps: null, rir: 2 }, '45.4 × – R2'],
  [{ load: 20, repsLeft: 8, repsRight: 7 }, 'L 20 × 8 · R 20 × 7'],
  [{ loadLeft: 20, repsLeft: 8 }, 'L 20 × 8 · R – × –'],
  [{ amounts: { time: 30 } }, '30 sec'],
  [{ load: 20, amounts: { time: 90, distance: 40 }, rpe: 8 }, '20 × 1:30 min · 40 m @8'],
])('writes the set %j as "%s"', (fields, text) => {
  expect(formatLoggedSet(loggedSet(fields), 'metric')).toBe(text)
})
