import type { ContentRevision } from '@/lib/base/revisions'
import type { Tag } from '@/lib/tags/records'

/** On fixed weekdays, or one after the other with a weekly target. */
export type RunMode = 'calendar' | 'in_order'

/** What progression values are set for: program weeks, or rounds of the phase's workouts. */
export type ProgressionBasis = 'week' | 'cycle'

/** One workout on the program's calendar. */
export interface ProgramScheduleEntry {
  id: string
  workout_id: string
  workout_name: string
  phase_id: string
  /** Counted over the whole program, from 1. */
  week_index: number
  /** Monday 0 to Sunday 6, unlike the weekdays of run settings. */
  day_index: number
}

export interface ProgramPhase {
  id: string
  org_id: string
  name: string
  duration_type: 'weeks'
  duration_value: number
  order_index: number
  notes: string | null
}

/** In weeks. */
export const programLength = (phases: Pick<ProgramPhase, 'duration_value'>[] | undefined) =>
  (phases ?? []).reduce((sum, phase) => sum + (phase.duration_value ?? 0), 0)

export type NewProgramPhase = Omit<ProgramPhase, 'id'> & { id?: string }

/** A coach's training template. Its workouts are stored workouts that name one of its phases. */
export interface Program extends ContentRevision {
  id: string
  org_id: string
  name: string
  description: string | null
  goal: string | null
  difficulty: string | null
  equipment_json: string[]
  image_url: string | null
  /** Missing means "calendar". */
  run_mode?: RunMode | null
  sessions_per_week?: number | null
  /** Missing means "week". */
  progression_basis?: ProgressionBasis | null
  schedule_json?: ProgramScheduleEntry[] | null
  /** Names kept on the record, beside the linked tags. */
  tags_json?: string[] | null
  program_tags?: Pick<Tag, 'id' | 'name' | 'color'>[]
  /** Only in lists. */
  phases?: ProgramPhase[]
  created_at: string
}

export type NewProgram = Pick<Program, 'org_id' | 'name'> & Partial<Omit<Program, 'created_at'>>

export type ProgramActivityType = 'cardio' | 'body_stats' | 'photos' | 'auto_message' | 'checkin' | 'rest_day'

/** Anything but a workout on the program's calendar. */
export interface ProgramActivity {
  id: string
  program_id: string
  phase_id: string
  org_id: string
  activity_type: ProgramActivityType
  title: string | null
  week_index: number
  /** Monday 0 to Sunday 6. */
  day_index: number
  config_json: { notes?: string }
}

export type NewProgramActivity = Omit<ProgramActivity, 'id' | 'program_id'>

/** Values by field of one exercise row: "sets", "metric1:reps", "rest", "tempo", "progression". */
export type CellOverrides = Record<string, string>

/** One week or cycle of a workout's progressions. */
export interface ProgressionColumn {
  index: number
  /** "W4", "C2" */
  label: string
  modifier_type?: string | null
  modifier_notes?: string | null
  /** By exercise row. Values may arrive as numbers or null. */
  overrides: Record<string, Record<string, string | number | null>>
}

export interface ProgressionTable {
  /** Missing means "week". */
  basis?: ProgressionBasis
  columns: ProgressionColumn[]
  /** False when the workout has no place on the program's calendar. */
  scheduled?: boolean
  other_basis_has_values?: boolean
}

/** Changed values by column, exercise row and field; an empty text removes a value. */
export type ProgressionValues = Record<string, Record<string, CellOverrides>>
