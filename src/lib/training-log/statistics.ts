import type { NumericField } from './records'

/** A range of a daily target; water in litres, sleep in hours. */
export interface TargetRange {
  min: number | null
  max: number | null
  /** Only where its metric is shown in another one, that it can't be told in. */
  unit?: string
}

export interface NutritionTarget {
  calories: number | null
  protein: number | null
  carbs: number | null
  fats: number | null
  fiber?: number | null
  tolerance_pct?: number | null
}

export interface CardioTarget {
  minutes_per_week: number | null
  minutes_max_per_week: number | null
  sessions_per_week: number | null
}

export interface TargetValues {
  nutrition: NutritionTarget
  steps: TargetRange
  water: TargetRange
  sleep: TargetRange
  cardio: CardioTarget
}

export type TargetKind = keyof TargetValues

/** A target that was replaced by another from a day on. */
export type TargetChange = {
  [Kind in TargetKind]: {
    date: string
    kind: Kind
    from?: TargetValues[Kind] | null
    to: TargetValues[Kind] | null
  }
}[TargetKind]

/** What was in force on one day; a part is missing when there was no such target. */
export type TargetDay = {
  date: string
  /** The diet strategy that the day's nutrition target comes from. */
  nutrition_strategy?: { type: string; name: string } | null
  /** The nutrition goal that this strategy changes for the day. */
  nutrition_goal?: NutritionTarget | null
  /** The client was paused: what isn't there is not missing. */
  is_paused?: boolean
} & { [Kind in TargetKind]?: TargetValues[Kind] | null }

export interface TargetWeek {
  week_start: string
  week_end: string
  changes: TargetChange[]
  cardio?: CardioTarget | null
}

export interface ClientTargets {
  days: TargetDay[]
  weeks: TargetWeek[]
  default_tolerance_pct?: number
}

export type TargetHistoryKind = Exclude<TargetKind, 'nutrition'>

export interface TargetHistoryEntry {
  id: string
  /** The day from which the target applies. */
  effective_date: string
  status: 'in_force' | 'scheduled' | 'cancelled' | 'replaced' | 'past' | (string & {})
  values: TargetRange | CardioTarget | null
  source: string
  created_at: string
  changed_by_name?: string | null
}

export interface TargetHistory {
  history: TargetHistoryEntry[]
}

export interface DietStrategySpan {
  type: string
  name: string
  dates: string[]
}

/** One week of a client, worked out by the server. Figures may be missing or arrive as text. */
export interface WeekStats {
  week_start: string
  week_end: string

  kcal?: NumericField
  kcal_target?: NumericField
  protein?: NumericField
  protein_target?: NumericField
  carbs?: NumericField
  carbs_target?: NumericField
  /** What comes on top of the carbohydrate where it is shown with its fibre. */
  fiber?: NumericField
  fiber_target?: NumericField
  fat?: NumericField
  fat_target?: NumericField
  nutrition_tolerance_pct?: NumericField

  weight_avg?: NumericField
  weight_change_kg?: NumericField
  weight_change_pct?: NumericField

  steps_avg?: NumericField
  steps_target_min?: NumericField
  steps_target_max?: NumericField
  cardio_minutes?: NumericField
  /** Some was done, whether or not anybody knows for how long. */
  has_cardio?: boolean
  cardio_target_minutes?: NumericField

  workouts_done?: number | null
  workouts_scheduled?: number | null
  /** The number of older replies. */
  workouts_planned?: number | null
  /** Of the planned ones: begun and not saved, so neither done nor missed. Shares leave them out, and their sets. */
  workouts_unfinished?: number | null
  sets_unfinished?: number | null
  workouts_extra?: number | null
  sets_done?: number | null
  sets_planned?: number | null
  /** Those done in workouts that nobody had asked for, or that were optional. */
  sets_extra?: number | null
  /** By workout and its row: the sets that the week's progressions ask for instead of the workout's own. */
  sets_progressed?: Record<string, Record<string, number>>
  tonnes_kg?: NumericField

  plan_id?: string | null
  block_id?: string | null
  block_name?: string | null
  block_week?: number | null
  program_week?: number | null
  fatigue_type?: string | null
  fatigue_notes?: string | null

  diet_strategies?: DietStrategySpan[]
  phase_label?: string | null
  milestone_name?: string | null
  weeks_to_milestone?: number | null
  has_photos?: boolean
  has_checkin?: boolean
  target_changes?: TargetChange[]
}

export interface PhaseStats {
  phase_id: string
  weight_start?: NumericField
  weight_end?: NumericField
  weight_change_kg?: NumericField
  /** From the week of the first weight to that of the last: a phase may begin or go on without any. */
  weight_weeks?: number
  weeks?: number
  kcal_avg?: NumericField
  kcal_target_avg?: NumericField
  steps_avg?: NumericField
  cardio_minutes_avg?: NumericField
  /** Share of the planned workouts that was done, 0 to 1. */
  adherence?: NumericField
}

export interface PlannedVolume {
  workout_session_id: string
  /** Sets by exercise row, where the week's progression differs from the workout. */
  overrides: Record<string, { sets?: NumericField }>
}

export interface DoneVolume {
  exercise_id: string
  sets: number
  tonnes_kg: NumericField
}

export interface ClientVolume {
  weeks: { week_start: string; planned: PlannedVolume[]; done: DoneVolume[] }[]
  workouts: Record<string, { content_json: unknown; workout_type: string | null }>
}
