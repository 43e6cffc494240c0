import type { ActivityConfig, ActivityType, ScheduledActivity } from '@/lib/client-training/activities/records'
import { programWeekNumber } from '@/lib/client-training/planWeeks'
import type { ClientPlan, ClientPlanPhase, ClientSession, RestDay } from '@/lib/client-training/records'
import type { ProgramDates } from '../../engines/calendar'
import { collection, type Store, type Stored } from '../../store'

export type ClientPlanRow = Stored<Omit<ClientPlan, 'phases'>> & {
  /** What stood on the calendar behind the end of a plan that was ended early: it comes back when the plan does. */
  taken_off?: TakenOff | null
  /** Days of cardio workouts that the coach took off the calendar or moved: those weeks don't get them again. */
  cardio_off?: { workout_id: string; date: string }[] | null
  /** The first day of the present run. The days of an earlier one stay as history and count as no turn of this one. */
  run_from?: string
}

/** Something beside workouts at its place in the program. */
export interface ActivityPlacement {
  week: number
  /** Sunday 0 to Saturday 6. */
  weekday: number
  activity_type: ActivityType | 'rest_day'
  config_json: ActivityConfig
  /** Of a rest day. */
  reason?: string | null
}

export interface TakenOff {
  /** Weeks count within the phase of the workout, weekdays from Sunday 0. */
  workouts: { workout_id: string; week: number; weekday: number }[]
  activities: ActivityPlacement[]
}
export type ClientPlanPhaseRow = Stored<ClientPlanPhase> & { client_id: string; client_plan_id: string }
export type ClientSessionRow = Stored<
  Pick<
    ClientSession,
    | 'id'
    | 'client_id'
    | 'client_plan_id'
    | 'org_id'
    | 'source_workout_session_id'
    | 'scheduled_date'
    | 'status'
    | 'metadata_json'
    | 'skipped_by'
    | 'moved_by'
  >
> & {
  /** The program week of a day that stayed behind when the plan's start moved. */
  program_week?: number
}

export const clientPlans = collection<ClientPlanRow>('client_plans', {
  org: 'org_id',
  client: 'client_id',
  label: 'Program',
})
/** A plan made from no program has no name of its own. */
export const planName = (plan: Pick<ClientPlanRow, 'template_name'>) => plan.template_name || 'Custom Program'

export const clientPlanPhases = collection<ClientPlanPhaseRow>('client_plan_phases', {
  org: 'org_id',
  client: 'client_id',
  parent: 'client_plan_id',
  label: 'Phase',
})
/** A new phase follows all others, whose numbers have gaps where phases were deleted. */
export const orderOfNextPhase = (store: Store, client_plan_id: string) =>
  (store.list(clientPlanPhases, { client_plan_id }, { order: 'order_index' }).at(-1)?.order_index ?? -1) + 1

/** The days of a plan's present run. */
export const isOfRun = (
  { run_from = '' }: ClientPlanRow,
  { scheduled_date }: Pick<ClientSessionRow, 'scheduled_date'>,
) => scheduled_date >= run_from

export const programWeekOf = (
  { start, weekStartsOn }: ProgramDates,
  { program_week, scheduled_date }: Pick<ClientSessionRow, 'program_week' | 'scheduled_date'>,
) => program_week ?? programWeekNumber(start, scheduled_date, weekStartsOn)

export const clientSessions = collection<ClientSessionRow>('client_sessions', {
  org: 'org_id',
  client: 'client_id',
  parent: 'client_plan_id',
  day: 'scheduled_date',
  key: 'source_workout_session_id',
  label: 'Workout',
})
/** `from_program`: it came with the program, and moves with its weeks. */
export const restDays = collection<Stored<RestDay> & { from_program?: boolean }>('client_rest_days', {
  org: 'org_id',
  client: 'client_id',
  parent: 'client_plan_id',
  day: 'date',
  label: 'Rest day',
})

export type ActivityRow = Stored<Omit<ScheduledActivity, 'client_name'>> & { created_by?: string | null }

export const scheduledActivities = collection<ActivityRow>('scheduled_activities', {
  org: 'org_id',
  client: 'client_id',
  day: 'scheduled_date',
  parent: 'source_assignment_id',
  key: 'status',
  label: 'Activity',
})
