/*
 * Checks the setup wizard in both directions: its answers become settings, feedback questions,
 * metrics and a first daily log, and stored settings become answers when it is opened again.
 * setupFrom() reads the answers, settingsOfSetup() returns the settings they lead to, and
 * complete() lays those over the old ones. NEW_SETUP is shared by the tests, so they clone or
 * spread it before changing an answer.
 */
import { expect, test } from 'vitest'
import type { CoachLibraryItem } from '@/lib/daily-data/coachLibrary'
import { FEEDBACK_PRESETS, type FeedbackQuestion } from '@/lib/training-log/feedback'
import { resolveModalityRecipe } from '@/lib/workout/modalityRecipes'
import { DEFAULT_CLIENT_SETTINGS, withDefaultSettings } from '../orgSettings'
import { formatReviewValue, metricsToCreate, settingsOfSetup, setupFrom } from './answers'
import { feedbackQuestionsOf } from './feedback'
import { NEW_SETUP } from './records'
import { startingDailyLog } from './templates'

/**
 * Without answers of its own, a call takes those read from the same settings, which stands for
 * going through the wizard without touching anything. Settings that settingsOfSetup() leaves out
 * keep their value, and the fixed id lets new entries be compared.
 */
const complete = (settings = DEFAULT_CLIENT_SETTINGS, answers = setupFrom(settings)) =>
  withDefaultSettings({ ...settings, ...settingsOfSetup(answers, settings, () => 'new-id') })

test('a new practice starts from the questions, and its answers become its settings', () => {
  expect(setupFrom(DEFAULT_CLIENT_SETTINGS)).toEqual(NEW_SETUP)
  // A deep copy, since the answers are nested and a spread would let the lines below write into
  // NEW_SETUP.
  const answers = structuredClone(NEW_SETUP)
  answers.workout.tertiaryMetric = 'rpe'
  answers.workout.defaultSets = '4'
  answers.workout.customIntensifiers = [{ value: 'ladder', label: 'Ladder' }]
  answers.checkIns.weekDisplay = 'checkin_to_checkin'
  const made = complete(DEFAULT_CLIENT_SETTINGS, answers)
  // The sets were answered as the text "4" and arrive in the recipe as a number.
  expect(resolveModalityRecipe('Strength', made)).toMatchObject({ sets: 4, metric2Type: 'load', metric3Type: 'rpe' })
  expect(made).toMatchObject({
    workoutShowTempo: false,
    workoutCustomIntensifiers: [{ id: 'new-id', value: 'ladder', label: 'Ladder' }],
    weekDisplayCoachView: 'checkin_to_checkin',
    weekDisplayClientView: 'checkin_to_checkin',
    pushReminderMode: 'specific_time',
    defaultNutritionVisibility: { showFoodLists: false, showMacroGoals: true },
    clientCanProgramWorkouts: false,
    setupWizard: { volumeTracking: true, selectedCategories: ['body_composition', 'sleep', 'wellness'] },
  })
  // Opened again, it asks with the answers of the first time.
  expect(setupFrom(made)).toMatchObject(answers)
})

test('completing the wizard changes nothing that was set elsewhere and not touched in it', () => {
  // Only the client's view of the week is set here, although the wizard has a single weekDisplay
  // answer for both views. Writing that answer back untouched would overwrite one view with the
  // other.
  const decided = withDefaultSettings({
    workoutShowTempo: false,
    workoutEnabledIntensifiers: ['cluster'],
    modalityDefaults: { Strength: { ...resolveModalityRecipe('Strength', {}), rest: '2 min', showRest: false } },
    pushReminderHoursBefore: 6,
    weekDisplayClientView: 'checkin_to_checkin',
    defaultNutritionVisibility: { ...DEFAULT_CLIENT_SETTINGS.defaultNutritionVisibility, showCalories: false },
    nutritionDeviationThreshold: 12,
  })
  const { setupWizard: _, ...after } = complete(decided)
  const kept = [
    'workoutShowTempo',
    'workoutEnabledIntensifiers',
    'modalityDefaults',
    'pushReminderHoursBefore',
    'pushReminderMode',
    'weekDisplayClientView',
    'defaultNutritionVisibility',
    'nutritionDeviationThreshold',
  ] as const
  // The key is compared along with the value, so that a failure names the setting.
  for (const key of kept) expect([key, after[key]]).toEqual([key, decided[key]])
})

test('the switches of post-workout feedback are the questions that clients are asked', () => {
  // `inForce` holds the questions as they stand before the change, by default the presets.
  const askedBy = (change: Partial<typeof NEW_SETUP.workout>, inForce = FEEDBACK_PRESETS) =>
    feedbackQuestionsOf({ ...NEW_SETUP.workout, ...change }, inForce)
  const keys = (questions: FeedbackQuestion[]) => questions.filter(({ enabled }) => enabled).map(({ key }) => key)
  const { feedbackFields } = NEW_SETUP.workout
  const painless = askedBy({ feedbackFields: { ...feedbackFields, painDiscomfort: false } })
  expect(keys(painless)).toEqual(['rpe', 'performance', 'training_quality', 'coach_notes'])
  const none = askedBy({ postWorkoutFeedback: false }, painless)
  expect(keys(none)).toEqual([])

  // Opened again, the wizard shows what is in force, also where it was changed elsewhere.
  const opened = (questions_json: FeedbackQuestion[]) =>
    setupFrom(DEFAULT_CLIENT_SETTINGS, { id: 'org', org_id: 'org', questions_json }).workout
  expect(opened(painless)).toMatchObject({ postWorkoutFeedback: true, feedbackFields: { painDiscomfort: false } })
  // With all questions off, the single switches can't be told from them. They return to their
  // starting values, so even pain, which was off before, is on again once feedback is turned back
  // on.
  expect(opened(none)).toMatchObject({ postWorkoutFeedback: false, feedbackFields })
  // Opening and completing without a change must give back the same questions.
  expect(askedBy(opened(painless), painless)).toEqual(painless)
  expect(setupFrom(DEFAULT_CLIENT_SETTINGS, { org_id: 'org', questions_json: FEEDBACK_PRESETS })).toEqual(NEW_SETUP)
})

// A pick replaces the usual metrics of its own category only: wellness asks for mood instead of
// energy and stress, while sleep, without a pick, keeps its usual one.
test.each([
  ['the usual ones of each category', ['sleep', 'wellness'], {}, ['sys-sleep', 'sys-energy', 'sys-stress']],
  ['those that were picked', ['sleep', 'wellness'], { wellness: ['sys-mood'] }, ['sys-sleep', 'sys-mood']],
])('the daily log to start from asks %s', (_what, selectedCategories, selectedMetrics, asked) => {
  const log = startingDailyLog('org', 'metric', { selectedCategories, selectedMetrics, customMetrics: {} })
  expect(log.fields_json?.map(({ key }) => key)).toEqual(asked)
})

test('own metrics are made for selected categories, each name once, and asked daily', () => {
  const answers = structuredClone(NEW_SETUP)
  answers.metrics.customMetrics = { sleep: ['Naps', 'naps', 'Dreams'], activity: ['Stairs'] }
  // Stairs is left out because activity is not a selected category, "naps" repeats "Naps", and
  // Dreams exists already in capitals. Only Naps remains.
  expect(metricsToCreate(answers, [{ name: 'DREAMS' }])).toEqual([{ category: 'sleep', name: 'Naps' }])
  const item = { kind: 'metric', input_type: 'number', unit: null } as CoachLibraryItem
  // Stairs is in the library as well, so its absence from the log comes from the unselected
  // category and not from a missing item.
  const library = [
    { ...item, key: 'custom-naps', name: 'Naps' },
    { ...item, key: 'custom-stairs', name: 'Stairs' },
  ]
  const log = startingDailyLog('org', 'metric', answers.metrics, library)
  // Leaves only the own metrics to compare; order_index 4 still counts the ones filtered out here.
  expect(log.fields_json?.filter(({ key }) => !key.startsWith('sys-'))).toMatchObject([
    { key: 'custom-naps', label: 'Naps', input_type: 'number', order_index: 4 },
  ])
})

// Underscores become blanks, rpe is written in capitals, and a number reads as weeks, with the
// singular for 1. Empty text stays empty.
test.each([
  [['reps', 'rpe', 'body_composition'], 'reps, RPE, body composition'],
  [true, 'Yes'],
  [1, '1 week'],
  [8, '8 weeks'],
  ['direct_and_fractional', 'direct and fractional'],
  ['', ''],
])('reviews %j as "%s"', (value, text) => {
  expect(formatReviewValue('any', value)).toBe(text)
})
