import type { IsoDay } from '@/lib/base/dates'
import type { ActivityConfig, ActivityType, ScheduledActivity } from '@/lib/client-training/activities/records'
import type { ClientPlan, ClientPlanPhase, ClientSession, RestDay } from '@/lib/client-training/records'
import { isInWeekOf, type Place, type Program, placeOn } from '../../engines/calendar'
import { collection, type Store, type Stored } from '../../store'

export type ClientPlanRow = Stored<Omit<ClientPlan, 'phases'>> & {
  /** What the program holds and has no day for, as behind an early end: it comes back when there is one again. */
  taken_off?: TakenOff | null
  /** The weekdays on which its workouts were laid in turns; none where each has a place of its own. */
  training_days?: number[] | null
  /** Since when a program runs as it does in order now; none for one that has done so from its start. */
  in_order_since?: IsoDay | null
  /** How it ran in order before that. */
  ran_in_order?: InOrderRun[] | null
  /** Days of cardio workouts that the coach took off the calendar or moved: those weeks don't get them again. */
  cardio_off?: { workout_id: string; date: string }[] | null
  /** Workouts without a day on the program's own calendar when it was assigned: the coach wants it so. */
  left_out?: string[]
}

/** A time in which a program runs in order: so many workouts a week, of a program that began on `start`. */
export interface InOrderRun {
  start: IsoDay
  from: IsoDay
  to: IsoDay
  per_week: number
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
  workouts: ({ workout_id: string } & Place)[]
  activities: (Omit<ActivityPlacement, 'week' | 'weekday'> & Place)[]
}

interface KeptPlace {
  /** The plan has started anew since. This is history, and no part of the present run. */
  of_earlier_run?: boolean
  /**
   * Where it belongs in the program, when that is another place than the one it stands on: a day of rest was in the way,
   * or it was over when the program around it changed.
   */
  place?: Place | null
  /** Skipped, and its week moved away before its day came: nobody asks for it here any more. */
  left_behind?: boolean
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
> &
  KeptPlace & {
    /** When a program put it on a day that was over already. */
    laid_on?: IsoDay | null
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

/** The place of a workout on the calendar. */
export const placeOf = (
  program: Program,
  { place, scheduled_date }: Pick<ClientSessionRow, 'place' | 'scheduled_date'>,
) => place ?? placeOn(program, scheduled_date)

/** Done or begun, so it stays on its day whatever changes. */
export const isDone = ({ status }: Pick<ClientSessionRow, 'status'>) =>
  status === 'completed' || status === 'in_progress'

export const isSkipped = ({ status }: Pick<ClientSessionRow, 'status'>) => status === 'skipped'

/** Whether somebody chose its day, also when it has left the calendar since and come back. */
export const isByHand = ({ moved_by, metadata_json, place }: ClientSessionRow) =>
  Boolean(moved_by || place?.by_hand) || metadata_json?.scheduled_by === 'coach'

/**
 * Whether a workout counts for its week of the program: when it was done, or stands in that very week. Week 3 ran from
 * 17 March, its workouts were missed, and then the start moved: now week 3 begins on the 31st, and they no longer count.
 */
export const fillsPlace = (
  program: Program,
  { place, status, scheduled_date }: Pick<ClientSessionRow, 'place' | 'status' | 'scheduled_date'>,
): boolean => !place || isDone({ status }) || isInWeekOf(program, place, scheduled_date)

export const clientSessions = collection<ClientSessionRow>('client_sessions', {
  org: 'org_id',
  client: 'client_id',
  parent: 'client_plan_id',
  day: 'scheduled_date',
  key: 'source_workout_session_id',
  label: 'Workout',
})
/** `from_program`: it came with the program, and moves with its weeks. */
export const restDays = collection<Stored<RestDay> & { from_program?: boolean } & KeptPlace>('client_rest_days', {
  org: 'org_id',
  client: 'client_id',
  parent: 'client_plan_id',
  day: 'date',
  label: 'Rest day',
})

export type ActivityRow = Stored<Omit<ScheduledActivity, 'client_name' | 'paused_days'>> & {
  created_by?: string | null
} & KeptPlace

export const scheduledActivities = collection<ActivityRow>('scheduled_activities', {
  org: 'org_id',
  client: 'client_id',
  day: 'scheduled_date',
  parent: 'source_assignment_id',
  key: 'status',
  label: 'Activity',
})
