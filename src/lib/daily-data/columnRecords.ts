import type { ColumnGroupKey } from './columnLabels'
import type { DailyLogField, DailyLogOption, GoalOperator, Habit } from './dailyLogRecords'
import type { MetricDirection } from './directions'
import type { ScaleRanges } from './tones'

export type ColumnKind =
  | 'number'
  | 'scale'
  | 'choice'
  | 'bool'
  | 'time'
  | 'text'
  | 'bp'
  | 'period'
  | 'habit_number'
  | 'habit_bool'
  | 'cycle_day'
  | 'cycle_phase'
  | 'nutrition'
  | 'compliance'
  | 'strength'
  | 'cardio'
  | 'post_workout'

export interface ColumnGoal {
  op: GoalOperator
  value: number
  max?: number
}

export type AutoField = 'calories' | 'protein' | 'carbs' | 'fat' | 'compliance_pct' | 'workout_name' | 'cardio'

export type FeedbackKey = 'focus' | 'training_quality' | 'performance' | 'rpe' | 'pump_quality'

export const SOURCE_TEXTS = {
  form: 'Form',
  custom: 'Custom',
  cycle: 'Cycle',
  food_log: 'Food log',
  workout_log: 'Workout log',
}

/** One column of the Daily Data table. */
export interface DailyDataColumn {
  key: string
  label: string
  shortLabel: string
  group: ColumnGroupKey
  kind: ColumnKind
  source: keyof typeof SOURCE_TEXTS
  sourceText: string
  unit: string | null
  decimals: number
  /** The metric whose recorded values fill the column. */
  metricKey: string | null
  direction: MetricDirection
  /** A question of the coach's own, or a habit. */
  custom: boolean
  field?: DailyLogField
  goal?: ColumnGoal
  /** Which values the coach calls good or bad, in the unit of the column. */
  ranges?: ScaleRanges
  scaleMax?: number
  options?: DailyLogOption[]
  /** The choices stand in an order, so that they can be compared and averaged. */
  ordered?: boolean
  habit?: Habit
  autoField?: AutoField
  feedbackKey?: FeedbackKey
  /** Hidden until the coach shows it. */
  defaultHidden?: boolean
}

export const PLAIN = { unit: null, decimals: 0, metricKey: null, direction: 'neutral', custom: false } as const
