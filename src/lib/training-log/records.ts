import { toIsoDate } from '@/lib/base/dates'
import type { SetKind } from './sets'

/** Numbers that the server may send as text. */
export type NumericField = number | string | null

export type LogActor = 'coach' | 'client'

export interface SetLog {
  id: string
  workout_log_id?: string
  exercise_id: string
  exercise_name?: string | null
  /** Position among the filled sets of its row, from 1. */
  set_index: number
  reps_numeric: number | null
  /** What was held or covered rather than repeated. Older sets lack these. */
  duration_sec?: number | null
  distance_m?: number | null
  calories_kcal?: number | null
  load_numeric: number | null
  load_unit: 'kg' | 'lb'
  rpe_numeric: number | null
  rir_numeric: number | null
  reps_left: number | null
  reps_right: number | null
  load_left: number | null
  load_right: number | null
  /** Texts outside the known kinds read as normal sets. */
  set_type?: SetKind | (string & {}) | null
  program_row_id: string | null
  notes: string | null
}

/** A set to store. Of one that is there already only the `changed` fields are replaced: the client may correct others. */
export interface SetLogInput extends SetLog {
  changed?: string[]
  /** The notes that may stand there, if nobody else has written any. Others are kept. */
  seen_notes?: string[]
}

export interface WorkoutLogComment {
  body: string
  mine: boolean
  /** Its author may, and for a coach who no longer has the client whoever does. */
  can_change: boolean
  user_name: string | null
  created_at: string
  updated_at: string
}

export interface WorkoutLogReaction {
  emoji: string
  mine: boolean
  reactor_name: string | null
}

export interface WorkoutLogFeedback {
  workout_log_id: string
  comment: WorkoutLogComment | null
  reactions: WorkoutLogReaction[]
}

export type WorkoutLogStatus = 'in_progress' | 'completed'

/** What a client did for one workout, as the server sends it. */
export interface WorkoutLog {
  id: string
  org_id: string
  client_id: string
  client_session_id: string | null
  /** The stored workout; none means that the log lies outside the program. */
  source_workout_session_id?: string | null
  plan_id?: string | null
  workout_name?: string | null
  workout_type?: string | null
  activity_type?: string | null
  is_optional?: boolean
  program_phase_id?: string | null
  order_index?: NumericField
  status?: WorkoutLogStatus
  completed_at: string | null
  started_at?: string | null
  created_at: string
  log_date?: string | null
  scheduled_date?: string | null
  duration_minutes: number | null
  notes: string | null
  rating?: number | null
  feedback_json?: Record<string, unknown> | null
  distance_m?: NumericField
  avg_hr?: NumericField
  max_hr?: NumericField
  calories_kcal?: NumericField
  source?: string | null
  has_samples?: boolean
  hr_zones_json?: Record<string, number> | null
  logged_by?: LogActor | null
  logged_by_name?: string | null
  edited_by?: LogActor | null
  edited_by_name?: string | null
  coach_comment?: WorkoutLogComment | null
  coach_reactions?: WorkoutLogReaction[]
  set_logs: SetLog[]
}

/** A log as a writer sends it: it names the workout and the plan by other keys than a reader gets. */
export interface WorkoutLogInput {
  id: string
  org_id: string
  client_id: string
  client_session_id?: string | null
  workout_session_id?: string
  client_plan_id?: string
  status?: WorkoutLogStatus
  completed_at?: string
  started_at?: string | null
  duration_minutes?: number | null
  notes?: string | null
  distance_m?: number | null
  avg_hr?: number | null
  max_hr?: number | null
  calories_kcal?: number | null
  source?: string
  set_logs?: SetLogInput[]
}

export type WorkoutLogCompletion = Pick<
  WorkoutLogInput,
  'duration_minutes' | 'notes' | 'distance_m' | 'avg_hr' | 'max_hr' | 'calories_kcal'
>

/** One moment of a recorded cardio session. */
export interface CardioSample {
  t_sec: number
  hr: number | null
  speed_mps: NumericField
}

/** One tested maximum: the heaviest set lifted with at least so many repetitions. */
export interface RecordSet {
  date: string
  load_kg: number
  reps: number
  /** Of the first day with so many repetitions: it beats nothing. */
  is_first?: boolean
}

/** The tested maxima that an exercise record may hold, each with its repetitions. */
export const REAL_RM_KEYS = [
  { key: 'real_1rm', reps: 1 },
  { key: 'real_3rm', reps: 3 },
  { key: 'real_5rm', reps: 5 },
  { key: 'real_10rm', reps: 10 },
] as const

export type RealRmKey = (typeof REAL_RM_KEYS)[number]['key']

export type TestedRecords = Partial<Record<RealRmKey, RecordSet | null>>

export interface ExerciseRecords extends TestedRecords {
  exercise_id: string
}

export interface ExerciseRecordSessions {
  records: TestedRecords
}

const SET_LOG_NUMBERS = [
  'reps_numeric',
  'load_numeric',
  'rpe_numeric',
  'rir_numeric',
  'reps_left',
  'reps_right',
  'load_left',
  'load_right',
] as const

/** A set log as it arrives: its numbers may be texts. */
export type StoredSetLog = Omit<SetLog, (typeof SET_LOG_NUMBERS)[number]> &
  Partial<Record<(typeof SET_LOG_NUMBERS)[number], NumericField>>

/** The set log with its numbers as numbers, or null where there is none. */
export function normalizeSetLog(set: StoredSetLog): SetLog {
  const numbers: Partial<Record<(typeof SET_LOG_NUMBERS)[number], number | null>> = {}
  for (const field of SET_LOG_NUMBERS) numbers[field] = numberOrNull(set[field])
  return { ...set, ...numbers } as SetLog
}

/** None for nothing or empty text, else the value as a number. */
export function numberOrNull(value: unknown): number | null {
  return value === null || value === undefined || value === '' ? null : Number(value)
}

/** The day a log counts for, "yyyy-MM-dd". */
export function workoutLogDay(log: { log_date?: string | null; completed_at?: string | null }): string | null {
  if (log.log_date) return log.log_date.slice(0, 10)
  return log.completed_at ? toIsoDate(new Date(log.completed_at)) : null
}
