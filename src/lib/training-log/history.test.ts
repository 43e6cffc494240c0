/*
 * Follows workout logs from stored rows to what a coach sees: grouped history, split training
 * data, recent records, feedback averages, status words and the timeline. Most cases build logs
 * with the fixtures, pass them through `workoutHistoryOf` and hand the result to
 * `clientTrainingDataOf` by way of `sourcesOf`. Today is a fixed date handed in as an argument, so
 * the expected weeks and ranges don't depend on the day the tests run.
 */
import { expect, it } from 'vitest'
import { FEEDBACK_PRESETS } from './feedback'
import { feedbackVsAverage } from './feedbackChips'
import { setLog, workoutLog } from './fixtures'
import { inWorkoutOrder, unnamedExerciseIds, workoutHistoryOf } from './history'
import { listLoggedExercises } from './loggedExercises'
import { recentRecords } from './recentRecords'
import { clientTrainingDataOf, type TrainingSources } from './trainingData'
import { rowsOfSpans, timelineScale, trainingRange, trainingStatusParts } from './trainingStatus'
import { trainingSummaryOf } from './trainingSummary'

/**
 * The expectations below are counted from this day; its week, starting on Monday, begins on 3
 * March.
 */
const TODAY = '2025-03-05' // a Wednesday

/**
 * The content is the bare list of sections, without a `sections` wrapper. Its exercises have no
 * names, so those in the results must come from the logs.
 */
const push = {
  id: 'push',
  name: 'Push',
  content_json: [{ groups: [{ exercises: [{ exerciseId: 'bench' }, { exerciseId: 'dips' }] }] }],
}

it('groups logs by workout, exercises in the order of the workout', () => {
  // The sets are in the reverse of the workout's order, with "extra" being in no workout, so the
  // sorting below has something to do.
  const sets = ['extra', 'dips', 'bench'].map((exercise_id) => setLog({ exercise_id, exercise_name: exercise_id }))
  const logs = [
    workoutLog({ id: 'a', source_workout_session_id: 'push', set_logs: sets, order_index: '2' }),
    workoutLog({ id: 'b', source_workout_session_id: 'gone', workout_name: null }),
    workoutLog({ id: 'c', source_workout_session_id: 'gone', workout_name: 'Old pull' }),
    workoutLog({ id: 'd', workout_type: 'cardio', set_logs: [setLog({ exercise_id: 'bike', exercise_name: null })] }),
  ]
  // The workout "gone" is not among the stored ones. Its two logs still form one group, named by
  // the log that has a name.
  const history = workoutHistoryOf(logs, [push] as never, { bike: 'Bike' })
  expect(history.workoutTypes.map((one) => [one.workoutName, one.instances.length])).toEqual([
    ['Old pull', 2],
    ['Outside the program', 1],
    ['Push', 1],
  ])
  const [, outside, program] = history.workoutTypes
  // The log holds the position as the text "2"; the group has it as a number.
  expect(program!.orderIndex).toBe(2)
  const inOrder = inWorkoutOrder(program!.exercises, push.content_json)
  expect(inOrder.map((one) => one.exerciseName)).toEqual(['bench', 'dips', 'extra'])
  expect(outside).toMatchObject({ workoutType: null, planId: null, exercises: [{ exerciseName: 'Bike' }] })
  expect(unnamedExerciseIds(logs)).toEqual(['bike'])
  expect(workoutHistoryOf([], []).workoutTypes).toEqual([])
})

/**
 * `more` is spread last, so a case replaces just the sources it is about. The history here knows
 * no stored workouts, hence names come from the logs.
 */
const sourcesOf = (logs: ReturnType<typeof workoutLog>[], more: Partial<TrainingSources> = {}): TrainingSources => ({
  today: TODAY,
  weekStartsOn: 1,
  unitSystem: 'metric',
  history: workoutHistoryOf(logs, []),
  plans: [],
  timeline: undefined,
  weeks: [],
  targets: null,
  records: [],
  activeCardioCount: 0,
  feedbackQuestions: [],
  feedbackMetrics: [],
  ...more,
})

it('lists what a client has done, with the last day on the client’s own calendar', () => {
  const done = (exercise_id: string, exercise_name: string, more = {}) =>
    setLog({ exercise_id, exercise_name, ...more })
  const logs = [
    // A Monday evening in New York.
    workoutLog({ log_date: '2025-03-03', completed_at: '2025-03-04T01:30:00Z', set_logs: [done('bench', 'Bench')] }),
    workoutLog({
      log_date: '2025-03-01',
      set_logs: [done('bench', 'Old name'), done('squat', 'Squat'), done('row', 'Row', { set_type: 'warmup' })],
    }),
  ]
  // Bench takes its name and day from the newer log, and the day is `log_date`, not the UTC day of
  // completion. Row was only warmed up with and is not listed.
  expect(listLoggedExercises(logs).map((one) => [one.exerciseName, one.lastLoggedDate])).toEqual([
    ['Bench', '2025-03-03'],
    ['Squat', '2025-03-01'],
  ])
})

it('keeps the current program, optional, outside and earlier workouts apart, and cardio from all of them', () => {
  const log = (id: string, plan_id: string | null, more = {}) =>
    workoutLog({ id, source_workout_session_id: id, workout_name: id, plan_id, log_date: TODAY, ...more })
  // The second workout comes before the first, so the expected order can only come from
  // `order_index`. "hotel" has no source workout and lands outside the program, whereas "loose"
  // has one but no plan and counts as an earlier workout.
  const logs = [
    ...[log('second', 'now', { order_index: 1 }), log('first', 'now', { order_index: 0 })],
    ...[log('extra', 'now', { is_optional: true }), log('old', 'before'), log('loose', null)],
    workoutLog({ id: 'hotel' }),
    log('ride', 'now', { workout_type: 'cardio' }),
  ]
  const timeline = { main_plan_id: 'now', plans: [{ id: 'before', name: 'Base', start_date: '2024-01-01' }] } as never
  const data = clientTrainingDataOf(sourcesOf(logs, { timeline }))
  const names = (groups: { workoutName: string }[]) => groups.map((one) => one.workoutName)
  expect(names(data.currentProgram)).toEqual(['first', 'second'])
  expect(names(data.optional)).toEqual(['extra'])
  expect(data.outside?.instances).toHaveLength(1)
  expect(data.previousPrograms.map((program) => program.name)).toEqual(['Base', 'Workouts of no program'])
  expect(data.cardioLogs).toMatchObject([{ workoutName: 'ride' }])
  expect(data.hasCardio).toBe(true)
  // Without a timeline no plan is the main one, so nothing counts as current or optional.
  const withoutPlan = clientTrainingDataOf(sourcesOf(logs))
  expect([withoutPlan.currentProgram, withoutPlan.optional]).toEqual([[], []])
})

it('an exercise that is planned and never logged has its name', () => {
  const content_json = [{ groups: [{ exercises: [{ exerciseId: 'dips', exercise: { name: 'Dips' } }] }] }]
  const history = workoutHistoryOf([], [{ ...push, content_json }] as never)
  expect(clientTrainingDataOf(sourcesOf([], { history })).exerciseName('dips')).toBe('Dips')
})

it('a cardio target alone makes a client do cardio', () => {
  const week = { week_start: '2025-03-03', week_end: '2025-03-09', changes: [] }
  // Only sessions are set and both minute bounds are null; with no logs and no active cardio, this
  // target is the sole reason for `hasCardio`.
  const target = { minutes_per_week: null, minutes_max_per_week: null, sessions_per_week: 2 }
  const withTarget = (cardio: typeof target | null) =>
    clientTrainingDataOf(sourcesOf([], { targets: { days: [], weeks: [{ ...week, cardio }] } })).hasCardio
  expect([withTarget(target), withTarget(null)]).toEqual([true, false])
})

it('counts all new records, but none of an exercise done for the first time', () => {
  const lifted = (exercise_id: string, is_first?: boolean) => ({
    exercise_id,
    real_1rm: { date: TODAY, load_kg: 100, reps: 1, is_first },
  })
  // Six exercises have a new record and a seventh was done for the first time. The list stops at
  // five entries, while the count still says 6.
  const records = [...Array.from('abcdef', (id) => lifted(id)), lifted('new', true)]
  const { prs, prCount } = clientTrainingDataOf(sourcesOf([], { records }))
  expect([prs.length, prCount]).toEqual([5, 6])
})

it('names a recent record by the most repetitions that it holds', () => {
  const set = { date: '2025-03-01', load_kg: 100, reps: 5 }
  const found = (records: object) =>
    recentRecords([{ exercise_id: 'bench', ...records }], String, TODAY, 14).map(({ n }) => n)
  // One set can be the best for one, three and five repetitions at once. It is reported a single
  // time, under 5.
  expect(found({ real_1rm: set, real_3rm: set, real_5rm: set })).toEqual([5])
  expect(found({ real_1rm: set, real_5rm: { ...set, load_kg: 90, reps: 8 } })).toEqual([1])
  // 18 February is 15 days back, just beyond the 14 asked for, and 6 March is still to come.
  expect(found({ real_1rm: { ...set, date: '2025-02-18' }, real_3rm: { ...set, date: '2025-03-06' } })).toEqual([])
})

it('sets answers against the average of four weeks', () => {
  const answer = (log_date: string, performance: unknown) =>
    workoutLog({ log_date, completed_at: `${log_date}T10:00:00Z`, feedback_json: { performance } })
  // The answer stored as text counts as 3. The empty one adds a workout to the week of 24
  // February, which therefore counts 2, but no answer to its average.
  const logs = [answer('2025-03-04', 4), answer('2025-02-25', '3'), answer('2025-02-26', ''), answer('2025-01-01', 1)]
  const [, performance] = FEEDBACK_PRESETS
  const summary = trainingSummaryOf(logs, [performance!], new Date(`${TODAY}T12:00:00`), 1)
  expect(summary.weeklyFrequency12.map(({ count }) => count).slice(-3)).toEqual([0, 2, 1])
  expect(summary.feedbackMetrics[0]!.weeklyData).toEqual([
    { period: 'Feb 24', average: 3, count: 1 },
    { period: 'Mar 3', average: 4, count: 1 },
  ])
  const chips = (value: unknown) => feedbackVsAverage({ performance: value }, [performance!], summary.feedbackMetrics)
  // The weekly averages 3 and 4 give 3.5. An answer of 3.2 lies 0.3 below and is low; 3.3 is not,
  // and an empty answer gets no chip.
  expect(chips('3.2')).toMatchObject([{ short: 'Perform.', value: 3.2, avg: 3.5, low: true }])
  expect([chips(3.3)[0]!.low, chips('')]).toEqual([false, []])
})

/**
 * The phase starts on a Monday and has no end date. Six planned weeks take it to 30 March, and 5
 * March falls in its third week.
 */
const phase = {
  start_date: '2025-02-17',
  end_date: null,
  planned_weeks: 6,
  status: 'active',
  phase_type: 'fat_loss',
} as never
/**
 * The start date doubles as the id, so `main_plan_id` can name a plan by its start.
 */
const plan = (start_date: string, end_date: string | null, more = {}) =>
  ({
    id: start_date,
    name: 'Base',
    is_cardio: false,
    start_date,
    end_date,
    program_end_date: null,
    blocks: [],
    fatigue: [],
    ...more,
  }) as never

it('says in a few words where the client stands', () => {
  const week = { week_start: '2025-03-03', week_end: '2025-03-09', block_name: 'Build', block_week: 2 }
  const deload = { week_start: '2025-03-17', week_end: '2025-03-23', fatigue_type: 'deload' }
  const timeline = { main_plan_id: '2025-01-06', plans: [plan('2025-01-06', null)] }
  const milestones = [
    { name: 'Wedding', date: TODAY },
    { name: 'Past', date: '2025-03-01' },
  ]
  // The deload begins two Mondays after the current week's. The milestone of today still shows,
  // with 0 weeks, while the one of 1 March is dropped.
  const sources = { today: TODAY, currentPhase: phase, timeline, milestones, weeks: [week, deload] }
  expect(trainingStatusParts(sources)).toEqual([
    'Fat Loss · week 3 of 6',
    'Base',
    'Build · week 2',
    'Deload in 2 wk',
    'Wedding in 0 wk',
  ])
  expect(
    trainingStatusParts({ today: TODAY, currentPhase: null, timeline: undefined, milestones: [], weeks: [] }),
  ).toEqual([])
})

it('shows the phase or all programs, and always the chosen block', () => {
  const timeline = {
    main_plan_id: null,
    plans: [plan('2025-01-06', '2025-06-01'), plan('2024-01-01', null, { is_cardio: true })],
  }
  const block = { id: 'b', name: 'Peak', start_date: '2025-01-20', end_date: '2025-02-20' }
  // The open phase ends where its planned weeks do. In the next case the block pulls the start
  // back to 20 January, but its end lies inside the phase and changes nothing.
  expect(trainingRange('phase', TODAY, phase, timeline, null)).toEqual({ from: '2025-02-17', to: '2025-03-30' })
  expect(trainingRange('phase', TODAY, phase, timeline, block)).toEqual({ from: '2025-01-20', to: '2025-03-30' })
  // The cardio plan doesn't stretch the range, though it starts a year earlier.
  expect(trainingRange('all', TODAY, phase, timeline, null)).toEqual({ from: '2025-01-06', to: '2025-06-01' })
  // With neither phase nor programs the range runs from 12 weeks before today to 4 weeks after.
  expect(trainingRange('phase', TODAY, null, undefined, null)).toEqual({ from: '2024-12-11', to: '2025-04-02' })
  // Planned for two weeks, and still going on.
  expect(trainingRange('phase', TODAY, { ...(phase as object), planned_weeks: 1 } as never, timeline, null).to).toBe(
    TODAY,
  )
})

it('places spans in percent of the range, and side by side where they don’t overlap', () => {
  // Both ends count, so the range has 91 days. Dates outside it are clamped to 0 and 100 percent.
  const { position, width, overlaps } = timelineScale({ from: '2025-01-01', to: '2025-04-01' })
  expect([position('2024-12-01'), position('2025-05-01')]).toEqual([0, 100])
  // 10 to 12 January are three days, as the last one counts too. The open span below starts on the
  // final day of the range and is one day wide.
  expect(width('2025-01-10', '2025-01-12')).toBeCloseTo((3 * 100) / 91, 5)
  expect(width('2025-04-01', null)).toBeCloseTo(100 / 91, 5)
  expect(overlaps('2024-01-01', '2024-12-31')).toBe(false)
  const spans = [
    ['01', '02'],
    ['03', '05'],
    ['04', null],
    ['06', '07'],
  ].map(([start, end]) => ({ start: start!, end: end ?? null }))
  // The third span starts before the second ends and moves to row 1, where it stays open. The
  // fourth starts after "05" and fits into row 0 again.
  expect(rowsOfSpans(spans)).toEqual([0, 0, 1, 0])
})
