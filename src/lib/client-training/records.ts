import type { RunMode } from '@/lib/program/records'
import type { LogActor } from '@/lib/training-log/records'

/** Weekdays in run settings and gaps run from Sunday 0 to Saturday 6; days are "yyyy-MM-dd". */

/** After a change of a program's phases. */
export interface PlannedAgain {
  /** How many skipped workouts it has planned again, on another date. */
  skipped_again?: number
}

export interface ClientPlanPhase extends PlannedAgain {
  id: string
  org_id: string
  name: string
  /** Length in the given unit, at least 1. */
  duration_value: number
  duration_type: 'weeks' | 'days'
  order_index: number
  notes?: string | null
}

/** The training program that one client runs. */
export interface ClientPlan {
  id: string
  client_id: string
  org_id: string
  mode: string
  /** The plan's name; a plan without one is a custom program. */
  template_name?: string | null
  template_description?: string | null
  source_program_template_id?: string | null
  start_date: string | null
  /** Last day, included; none for a plan without an end. */
  end_date: string | null
  /** Anything but "in_order" reads as "calendar". */
  run_mode?: RunMode | null
  /** Weekly target of a plan run in order. */
  sessions_per_week?: number | null
  /** What the progression columns count; missing means weeks. */
  progression_basis?: 'week' | 'cycle' | null
  is_main: boolean
  is_cardio?: boolean
  phases: ClientPlanPhase[]
}

export type NewClientPlan = Pick<ClientPlan, 'client_id' | 'org_id'> & Partial<Omit<ClientPlan, 'phases'>>

export type NewClientPlanPhase = Pick<ClientPlanPhase, 'org_id' | 'name'> & Partial<ClientPlanPhase>

export interface ClientPlanRunSettings {
  run_mode?: RunMode
  days?: number[]
  sessions_per_week?: number | null
}

export interface ClientPlanRunInfo {
  client_today: string
  run_mode: RunMode
  sessions_per_week: number | null
  /** The weekdays that the plan's calendar uses. */
  days_guess: number[]
  /** Workouts on fixed weeks and weekdays. */
  calendar_workouts: number
  progression_basis: 'week' | 'cycle'
  /** Whether progression values exist that a change of basis concerns. */
  basis_values: boolean
}

export interface RunModeChange extends ClientPlanRunSettings {
  from_date: string
  /** Only counts what would change. */
  preview?: boolean
}

/** Weeks of a phase without workouts on the calendar; weeks count within the phase. */
export interface EmptyWeeks {
  block_id: string
  block_name: string
  from_week: number
  to_week: number
  from: string
  to: string
}

export interface CalendarGaps {
  empty_weeks: EmptyWeeks[]
  new_workouts: { id: string; name: string }[]
  days_guess?: number[]
  program_end?: string | null
}

export interface CalendarFillRequest {
  fill_weeks?: boolean
  days?: number[]
  add_workouts?: boolean
}

export interface CalendarFillResult {
  gaps: CalendarGaps
  slots_created: number
  slots_replanned: number
}

/** Places workouts of a phase on weekdays in turns, on program weeks from one to another. */
export interface RotationRequest {
  phase_id: string
  workout_ids: string[]
  days: number[]
  from_week: number
  to_week: number
  replace: boolean
}

export type ClientSessionStatus = 'scheduled' | 'in_progress' | 'completed' | 'skipped'

/** One workout on one day of a client's calendar. */
export interface ClientSession {
  id: string
  client_id: string
  client_plan_id: string | null
  org_id: string
  source_workout_session_id: string
  scheduled_date: string
  status: ClientSessionStatus
  /** How the session came about, and `overrides` of the workout for this day alone. */
  metadata_json?: Record<string, unknown> | null

  /** What follows is added on request by the list. */
  workout_name?: string | null
  workout_type?: string | null
  workout_deleted?: boolean
  plan_name?: string | null
  timezone?: string | null
  logged?: boolean
  /** It lies in a pause, or was laid on a day that was over. */
  not_asked?: boolean
  /** Sets are typed in and not saved as a workout. */
  unfinished?: boolean
  logged_by?: LogActor | null
  has_feedback?: boolean
  skipped_by?: LogActor | null
  moved_by?: LogActor | null
  is_optional?: boolean
  /** A logged workout that has no place on the calendar. */
  log_only?: boolean
}

export interface TimelineBlock {
  id: string
  name: string
  start_date: string
  end_date: string
}

export interface TimelineFatigue {
  id: string
  start_date: string
  end_date: string
  modifier_type: string
  notes?: string | null
}

export interface TimelinePlan {
  id: string
  name: string
  is_cardio: boolean
  start_date: string | null
  end_date: string | null
  /** The last day of the last phase, whether or not the plan has an end date. */
  program_end_date: string | null
  blocks: TimelineBlock[]
  fatigue: TimelineFatigue[]
}

/** The client's programs laid on dates. */
export interface TrainingTimeline {
  main_plan_id: string | null
  plans: TimelinePlan[]
}

/** A day on which a plan schedules no workout. */
export interface RestDay {
  id: string
  client_plan_id: string
  client_id: string
  org_id: string
  date: string
  reason: string | null
  is_mandatory: boolean
}

/** A phase of the main plan as the calendar offers it: what can be put on a day. */
export interface CalendarPhase {
  id: string
  name: string
  durationWeeks: number
  notes: string
  workouts: {
    id: string
    name: string
    workout_type: string
    estimated_minutes: number | null
    tags_json: unknown[] | null
    is_optional: boolean
  }[]
}
