/*
 * Checks the flags raised for a coach and the sums of progress and adherence, on one made-up
 * client whose today is Wednesday 5 March 2025. Cases vary the plan, its age, the week statistics
 * or the loads. flagsOf passes what trainingOverviewOf returns on to observationsOf; other checks
 * read the overview itself.
 */
import { expect, it } from 'vitest'
import { group, instance, setsOf } from './fixtures'
import { observationsOf, trainingOverviewOf } from './overview'
import type { WeekStats } from './statistics'
import type { ClientTrainingData } from './trainingData'

/**
 * Newest first: log0 is of 4 March, in the running week, and log3 of 11 February. Loads listed by
 * a test follow this order.
 */
const DAYS = ['2025-03-04', '2025-02-25', '2025-02-18', '2025-02-11']
const LAST_WEEK = { week_start: '2025-02-24', week_end: '2025-03-02' }

/** Presses three times in each of four workouts; the plan now asks for five rows. */
function training(askedSince: string | undefined, weeks: WeekStats[] = []): ClientTrainingData {
  // The logs hold press alone, so row counts as never done unless a test swaps the contents.
  const exercises = [{ id: 'r', exerciseId: 'row', setsCount: 5 }]
  const push = {
    ...group(
      'push',
      DAYS.map((day, at) => instance(`log${at}`, day)),
    ),
    askedSince,
  }
  return {
    today: '2025-03-05',
    weekStartsOn: 1,
    unitSystem: 'metric',
    currentProgram: [push],
    optional: [],
    outside: null,
    previousPrograms: [],
    setLogMap: setsOf(Object.fromEntries(DAYS.map((_, at) => [`log${at}`, { press: ['80x8', '80x8', '80x8'] }]))),
    contentJsonMap: new Map([['push', { sections: [{ groups: [{ exercises }] }] }]]),
    exerciseName: (id: string) => id,
    weeks,
  } as Partial<ClientTrainingData> as ClientTrainingData
}

const flagsOf = (data: ClientTrainingData) =>
  observationsOf(data, trainingOverviewOf(data), [{ muscle: 'Back', planned: 12, done: 8 }]).map(
    ({ category, detail }) => `${category}: ${detail}`,
  )

const UNDER_PLAN = 'volume: 8.0 of 12.0 planned sets last week'

// A change on 20 February leaves the logs of 25 February and 4 March to judge, hence 2 times; one
// made today leaves none.
it.each([
  ['a plan that was never changed', undefined, ['cut: push · done 0 of the last 4 times', UNDER_PLAN]],
  [
    'one that was changed before the last two',
    '2025-02-20T10:00:00Z',
    ['cut: push · done 0 of the last 2 times', UNDER_PLAN],
  ],
  ['one that was changed today', '2025-03-05T08:00:00Z', [UNDER_PLAN]],
])('cuts are looked for in what was done since the plan asks for it: %s', (_, askedSince, expected) => {
  expect(flagsOf(training(askedSince))).toEqual(expected)
})

it('fewer sets are no cut where the progressions of the week asked for them', () => {
  // setsAsked takes the least of the plan's 5 and the 3 progressed for row r, so three sets done
  // are enough. Without weeks the 5 stands.
  const weeks = DAYS.map((day) => ({ week_start: day, week_end: day, sets_progressed: { push: { r: 3 } } }))
  const data = { ...training(undefined, weeks), exerciseName: () => 'Press' }
  const exercises = [{ id: 'r', exerciseId: 'press', setsCount: 5 }]
  const contentJsonMap = new Map([['push', { sections: [{ groups: [{ exercises }] }] }]])
  expect(flagsOf({ ...data, contentJsonMap })).toEqual([UNDER_PLAN])
  expect(flagsOf({ ...data, contentJsonMap, weeks: [] })).toEqual([
    'cut: push · 3.0 of 5 sets on average · last 4',
    UNDER_PLAN,
  ])
})

it('a warm-up that doesn’t count on volume is not missed', () => {
  const section = (exerciseId: string, countOnVolume: boolean) => {
    const exercises = [{ id: exerciseId, exerciseId, setsCount: 3 }]
    return { countOnVolume, groups: [{ exercises }] }
  }
  // setsAsked drops the rows of a section that has countOnVolume false, so the band, never logged,
  // is not expected.
  const sections = [section('band', false), section('press', true)]
  const data = { ...training(undefined), contentJsonMap: new Map([['push', { sections }]]) }
  expect(flagsOf(data)).toEqual([UNDER_PLAN])
})

// Without the marked week the loads run 100, 103, 106 from oldest to newest, or stay at 100.
// Counted in, 90 would look like a loss and 80 like the start of a gain.
it.each([
  ['a deload last', ['90x1', '106x1', '103x1', '100x1'], '2025-03-03', 'progressing'],
  ['a deload first', ['100x1', '100x1', '100x1', '80x1'], '2025-02-10', 'steady'],
])('strength is compared between usual weeks: %s', (_, loads, week_start, status) => {
  const weeks = [{ week_start, week_end: week_start, fatigue_type: 'deload' }]
  const setLogMap = setsOf(Object.fromEntries(loads.map((load, at) => [`log${at}`, { press: [load] }])))
  const { progress } = trainingOverviewOf({ ...training(undefined, weeks), setLogMap })
  expect(progress).toMatchObject({ status, exercisesConsidered: 1, isWithoutRecovery: true })
})

it('a week of recovery asks for less than it counts, and other workouts fill no gaps of the plan', () => {
  const done = { workouts_done: 3, workouts_planned: 3, sets_planned: 50 }
  // Extra sets come off, 52 - 12 = 40 of 50. The deload week stays out of the sets, but its
  // workouts count: 3 + 3 = 6.
  const usual = { week_start: '2025-02-17', week_end: '2025-02-23', ...done, sets_done: 52, sets_extra: 12 }
  const deload = { ...LAST_WEEK, ...done, sets_done: 25, fatigue_type: 'deload' }
  const data = training('2025-03-05T08:00:00Z', [usual, deload])
  // A plan changed today leaves no logs to find cuts in, and a deload last week empties the muscle
  // list.
  expect(flagsOf(data)).toEqual([])
  expect(trainingOverviewOf(data).adherence).toEqual({
    workouts: { done: 6, planned: 6 },
    sets: { done: 40, planned: 50 },
    isWithoutRecovery: true,
  })
})
