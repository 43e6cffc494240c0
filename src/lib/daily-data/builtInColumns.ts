/*
 * Defines the columns of the daily data table that don't come from a coach's own questions: cycle,
 * food, workouts and the answers after a workout. Each column starts from `PLAIN` and overrides
 * what differs, so the order of the spreads decides which value stands. The first two groups are
 * fixed lists, while `postWorkoutColumns` builds its columns on each call because their short
 * names can be given from outside.
 */
import { shortColumnLabel } from './columnLabels'
import { type DailyDataColumn, type FeedbackKey, PLAIN, SOURCE_TEXTS } from './columnRecords'

/**
 * `PLAIN` has to come first, or its defaults would replace the fields set after it.
 */
const cycleColumn = (key: string, label: string, kind: 'cycle_day' | 'cycle_phase'): DailyDataColumn => ({
  ...PLAIN,
  key,
  label,
  shortLabel: shortColumnLabel(key, label),
  group: 'body',
  kind,
  source: 'cycle',
  sourceText: SOURCE_TEXTS.cycle,
})

export const CYCLE_COLUMNS = [
  cycleColumn('sys-cycle-day', 'Cycle Day', 'cycle_day'),
  cycleColumn('sys-cycle-phase', 'Cycle Phase', 'cycle_phase'),
]

/** What a day's food comes to. */
export const NUTRITION_AUTO_COLUMNS = [
  { key: 'auto_calories', autoField: 'calories', metricKey: 'sys-calories', label: 'Calories', unit: 'kcal' },
  { key: 'auto_protein', autoField: 'protein', metricKey: 'sys-protein', label: 'Protein', unit: 'g' },
  { key: 'auto_carbs', autoField: 'carbs', metricKey: 'sys-carbs', label: 'Carbs', unit: 'g' },
  { key: 'auto_fat', autoField: 'fat', metricKey: 'sys-fats', label: 'Fat', unit: 'g' },
] as const

/**
 * Spread after `PLAIN` into every food column, so that group and source are the same for all of
 * them.
 */
const foodLog = { group: 'nutrition', source: 'food_log', sourceText: SOURCE_TEXTS.food_log } as const

const workoutLog = { group: 'training', source: 'workout_log', sourceText: SOURCE_TEXTS.workout_log } as const

/**
 * The nutrition entries bring their own key, unit and metric key. These can't be derived from one
 * another: `auto_fat` reads `fat` but belongs to `sys-fats`. Only protein among them counts a rise
 * as good.
 */
export const LOG_COLUMNS: DailyDataColumn[] = [
  ...NUTRITION_AUTO_COLUMNS.map(
    (column): DailyDataColumn => ({
      ...PLAIN,
      ...column,
      ...foodLog,
      shortLabel: column.label,
      kind: 'nutrition',
      direction: column.autoField === 'protein' ? 'up' : 'neutral',
    }),
  ),
  {
    ...PLAIN,
    ...foodLog,
    key: 'auto_compliance_pct',
    label: 'Compliance %',
    shortLabel: 'Compliance',
    kind: 'compliance',
    unit: '%',
    autoField: 'compliance_pct',
    defaultHidden: true,
  },
  {
    ...PLAIN,
    ...workoutLog,
    key: 'auto_workout_name',
    label: 'Strength workouts',
    shortLabel: 'Strength',
    kind: 'strength',
    autoField: 'workout_name',
  },
  {
    ...PLAIN,
    ...workoutLog,
    key: 'auto_cardio',
    label: 'Cardio (weekly total)',
    shortLabel: 'Cardio',
    kind: 'cardio',
    metricKey: 'sys-cardio-duration',
    direction: 'up',
    autoField: 'cardio',
  },
]

/** The answers given after a workout, and the columns that show them. */
export const POST_WORKOUT_COLUMNS: Record<FeedbackKey, string> = {
  focus: 'auto_post_workout_focus',
  training_quality: 'auto_post_workout_training_quality',
  performance: 'auto_post_workout_performance',
  rpe: 'auto_post_workout_rpe',
  pump_quality: 'auto_post_workout_pump',
}

/**
 * Typed by `FeedbackKey`, so a new kind of answer doesn't compile until it has a column, a label
 * and a short label.
 */
export const POST_WORKOUT_COLUMN_LABELS: Record<FeedbackKey, string> = {
  focus: 'Focus (post-workout)',
  training_quality: 'Training quality (post-workout)',
  performance: 'Performance vs last session (post-workout)',
  rpe: 'Effort (post-workout)',
  pump_quality: 'Pump quality (post-workout)',
}

export const POST_WORKOUT_SHORT_LABELS: Record<FeedbackKey, string> = {
  focus: 'Focus',
  training_quality: 'Quality',
  performance: 'Perform.',
  rpe: 'RPE',
  pump_quality: 'Pump',
}

/**
 * Columns come in the order in which `POST_WORKOUT_COLUMNS` lists its keys. A short name that is
 * missing or only spaces falls back, so `'  '` for `training_quality` gives "Quality". Effort is
 * the one answer without a better direction, and pump quality starts hidden; for the others the
 * spread of `false` adds nothing.
 */
export const postWorkoutColumns = (shortNames: Record<string, string | undefined>): DailyDataColumn[] =>
  (Object.keys(POST_WORKOUT_COLUMNS) as FeedbackKey[]).map((feedbackKey) => ({
    ...PLAIN,
    ...workoutLog,
    key: POST_WORKOUT_COLUMNS[feedbackKey],
    label: POST_WORKOUT_COLUMN_LABELS[feedbackKey],
    shortLabel: shortNames[feedbackKey]?.trim() || POST_WORKOUT_SHORT_LABELS[feedbackKey],
    kind: 'post_workout',
    unit: '/5',
    scaleMax: 5,
    decimals: 1,
    direction: feedbackKey === 'rpe' ? 'neutral' : 'up',
    feedbackKey,
    ...(feedbackKey === 'pump_quality' && { defaultHidden: true }),
  }))
