import type { IsoDay } from '@/lib/base/dates'
import type { GlancePart } from './settings'

/*
 * One week of a client as the server sums it up. Shares are fractions from 0 to 1. A part without anything to say may be
 * missing: it is shown only when `parts` says so and its record is there.
 */

/** 0 for no answer, else from 1, the worst, to 5. */
export type WellnessLevel = 0 | 1 | 2 | 3 | 4 | 5

/** How the week compares with the usual ones; any other word means that it is like them. */
export type GlanceTrend = 'better' | 'worse' | 'same' | (string & {}) | null

export interface GlanceWellness {
  level: WellnessLevel
  word: string
  questions: { label: string; avg: number | null; max: number; higher_is_worse: boolean }[]
  days_answered: number
  days: { date: IsoDay; level: WellnessLevel; word: string }[]
}

export interface GlanceWorkouts {
  done: number
  planned: number
  missed: number
  to_go: number
  extra: number
  /** A program run in order has slots without dates. */
  slots: {
    date: IsoDay | null
    workout: string | null
    status: 'done' | 'missed' | 'skipped' | 'planned' | (string & {})
  }[]
  days: { date: IsoDay; status: 'done' | 'missed' | 'skipped' | 'extra' | 'rest' | 'planned' | (string & {}) }[]
}

export interface GlanceNutritionDay {
  date: IsoDay
  /**
   * "open" for today while it can still be hit; "paused" for what was off target in a pause; "not_logging" where the client
   * wasn't logging food at that time.
   */
  status: 'hit' | 'partial' | 'miss' | 'nodata' | 'not_logging' | 'nogoal' | 'open' | 'paused' | (string & {})
  calories: number | null
  goal_calories: number | null
  /** "on", another word for a macro off its target, null for one that doesn't count. */
  macros: Record<'protein' | 'carbs' | 'fat', string | null>
}

export interface GlanceNutrition {
  on_target: number
  goal_days: number
  macros_on_target: number
  days: GlanceNutritionDay[]
}

/** A figure with a daily range as its target: steps, or hours of sleep. */
interface GlanceRange {
  avg: number | null
  target_min: number | null
  target_max: number | null
  /** At this value the bar is full. */
  bound: number | null
  reached: boolean
  days: { date: IsoDay; value: number | null; bound: number | null; reached: boolean }[]
}

export interface GlanceSteps extends GlanceRange {
  to_go: number | null
  days_reached: number
  days_with_goal: number
}

export interface GlanceSleepQuestion {
  key: string
  label: string
  /** Times are minutes after midnight; a yes is 1. */
  kind: 'yesno' | 'time' | 'number' | (string & {})
  answered: number
  yes: number
  /** A yes is bad news: "Woke up at night?" */
  lower_is_better?: boolean
  avg: number | null
  days: { date: IsoDay; value: number | null }[]
}

export interface GlanceSleep extends GlanceRange {
  nights_logged: number
  nights_on_target: number
  questions: GlanceSleepQuestion[]
}

export interface GlanceChartData {
  metric: { name: string; unit: string; decimals: number }
  current: number | null
  delta: number | null
  has_values: boolean
  /** In weeks. */
  range: number
  points: { week_start: IsoDay; value: number | null }[]
  days: { date: IsoDay; value: number | null }[]
}

interface ShareTrend {
  trend: GlanceTrend
  week_pct: number | null
  usual_pct: number | null
}

interface AverageTrend {
  trend: GlanceTrend
  usual_avg: number | null
}

/** The week against the usual ones. */
export interface GlanceUsual {
  wellness?: {
    trend: GlanceTrend
    usual_word: string | null
    questions: { label: string; avg: number | null; usual: number | null }[]
  } | null
  workouts?: ShareTrend | null
  nutrition?: ShareTrend | null
  steps?: AverageTrend | null
  sleep?: AverageTrend | null
  sleep_questions?: Record<string, ShareTrend | AverageTrend> | null
  metric?: { week_avg: number | null } | null
}

/** What one weekday is usually like; a part without data is missing. */
export interface GlanceUsualDay {
  weekday: string
  wellness?: { pct: number | null; level: WellnessLevel; word: string } | null
  workouts?: { rest: true } | { pct: number; done: number; scheduled: number } | null
  nutrition?: { pct: number; hit: number; goal_days: number } | null
  steps?: { avg: number; days: number; reached: boolean } | null
  sleep?: { avg: number; reached: boolean } | null
  sleep_questions?: Record<
    string,
    { kind: 'yesno'; pct: number; yes: number; answered: number } | { kind?: string; avg: number }
  > | null
  metric?: { avg: number } | null
}

/** A scale question that may count for wellness. */
export interface GlanceQuestion {
  key: string
  label: string
  selected: boolean
  higher_is_worse: boolean
  /** The client is still asked. */
  active: boolean
  min: number
  max: number
  /** Where it is asked, in words. */
  source: string
}

export interface WeekGlance {
  week: { start: IsoDay; end: IsoDay; label: string; days: IsoDay[] }
  /** The first days of the earliest and the latest week to step to. */
  bounds: { first: IsoDay; last: IsoDay }
  today: IsoDay | null
  parts: Record<GlancePart, { shown: boolean; available: boolean; reason: string | null }>
  wellness?: GlanceWellness | null
  workouts?: GlanceWorkouts | null
  nutrition?: GlanceNutrition | null
  steps?: GlanceSteps | null
  sleep?: GlanceSleep | null
  chart?: GlanceChartData | null
  nothing_to_show: boolean
  tough_day_v2?: IsoDay | null
  /** Of older replies. */
  tough_day?: IsoDay | null
  usual?: GlanceUsual | null
  usual_week?: { weeks?: number; days: GlanceUsualDay[] } | null
  questions: GlanceQuestion[]
}
