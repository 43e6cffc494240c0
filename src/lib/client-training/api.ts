import { shiftIsoDate } from '@/lib/base/dates'
import { type ChangeSince, LAST_WINS } from '@/lib/base/objects'
import { failureReason } from '@/lib/core/failures'
import { apiDelete, apiGet, apiPatch, apiPost, apiPut, mayBeDone, path, surely } from '@/lib/core/request'
import type { ProgressionTable, ProgressionValues } from '@/lib/program/records'
import { type CardioScheduling, cardioSchedulingPatch } from './cardioScheduling'
import { mainOrFirst, runSettingsBody } from './plans'
import type {
  CalendarFillRequest,
  CalendarFillResult,
  CalendarGaps,
  ClientPlan,
  ClientPlanPhase,
  ClientPlanRunInfo,
  ClientPlanRunSettings,
  ClientSession,
  NewClientPlan,
  NewClientPlanPhase,
  PlannedAgain,
  RestDay,
  RotationRequest,
  RunModeChange,
  TrainingTimeline,
} from './records'

export async function fetchClientPlans(clientId: string, orgId: string, signal?: AbortSignal): Promise<ClientPlan[]> {
  return (await apiGet<ClientPlan[]>('/client-plans', { client_id: clientId, org_id: orgId }, { signal })).data
}

export async function createClientPlan(plan: NewClientPlan): Promise<ClientPlan> {
  return (await apiPost<ClientPlan>('/client-plans', plan)).data
}

export async function updateClientPlan(planId: string, changes: ChangeSince<ClientPlan>): Promise<ClientPlan> {
  return (await apiPatch<ClientPlan>(path`/client-plans/${planId}`, changes)).data
}

export async function deleteClientPlan(planId: string): Promise<void> {
  await apiDelete(path`/client-plans/${planId}`)
}

/** The client's other plans stop being the main one. */
export async function setMainClientPlan(planId: string): Promise<ClientPlan> {
  return (await apiPost<ClientPlan>(path`/client-plans/${planId}/set-main`, {})).data
}

export async function createClientPlanPhase(planId: string, phase: NewClientPlanPhase): Promise<ClientPlanPhase> {
  return (await apiPost<ClientPlanPhase>(path`/client-plans/${planId}/phases`, phase)).data
}

export async function updateClientPlanPhase(
  planId: string,
  phaseId: string,
  changes: ChangeSince<ClientPlanPhase>,
): Promise<ClientPlanPhase> {
  return (await apiPatch<ClientPlanPhase>(path`/client-plans/${planId}/phases/${phaseId}`, changes)).data
}

export const deleteClientPlanPhase = (planId: string, phaseId: string): Promise<PlannedAgain> =>
  apiDelete<null, PlannedAgain>(path`/client-plans/${planId}/phases/${phaseId}`)

export async function fetchClientTrainingTimeline(clientId: string): Promise<TrainingTimeline> {
  return (await apiGet<TrainingTimeline>(path`/clients/${clientId}/training-timeline`)).data
}

export async function fetchClientPlanProgressions(planId: string, workoutId: string): Promise<ProgressionTable> {
  const query = { workout_session_id: workoutId }
  return (await apiGet<ProgressionTable>(path`/client-plans/${planId}/progressions`, query)).data
}

export async function saveClientPlanProgressions(
  planId: string,
  workoutId: string,
  values: ProgressionValues,
): Promise<Partial<ProgressionTable>> {
  const body = { workout_session_id: workoutId, values }
  return (await apiPut<Partial<ProgressionTable>>(path`/client-plans/${planId}/progressions`, body)).data
}

export async function rotateClientPlan(planId: string, rotation: RotationRequest): Promise<{ slots_created: number }> {
  return (await apiPost<{ slots_created: number }>(path`/client-plans/${planId}/rotate`, rotation)).data
}

export interface StartChange {
  /** Upcoming workouts without a log that move along. */
  slots_to_move: number
  /** Those whose day would have passed. */
  slots_to_leave?: number
  /** Those that were missed, skipped or without a day, and come again with their week. */
  slots_to_return?: number
  /** Those done before: they count for their week, and leave it empty when it comes again. */
  slots_done?: number
  /** Of a program that hasn't begun: all its workouts, which get the days that they would have had with this start. */
  slots_laid?: number
  /** Positive when the program starts later. */
  weeks: number
}

export async function changeClientPlanStart(planId: string, startDate: string, preview = false): Promise<StartChange> {
  const body = { start_date: startDate, preview }
  return (await apiPost<StartChange>(path`/client-plans/${planId}/change-start`, body)).data
}

export async function fetchClientPlanRunInfo(planId: string): Promise<ClientPlanRunInfo> {
  return (await apiGet<ClientPlanRunInfo>(path`/client-plans/${planId}/run-info`)).data
}

export async function setClientPlanRunMode(
  planId: string,
  change: RunModeChange,
): Promise<{ created: number; removed: number }> {
  return (await apiPost<{ created: number; removed: number }>(path`/client-plans/${planId}/run-mode`, change)).data
}

interface LaidProgram {
  slots_created: number
  /** Workouts for which no day was left. */
  without_day?: string[]
}

export async function duplicateClientPlan(
  planId: string,
  startDate: string,
  settings?: ClientPlanRunSettings,
): Promise<LaidProgram & { client_plan_id: string }> {
  const body = { start_date: startDate, ...runSettingsBody(settings) }
  return (await apiPost<LaidProgram & { client_plan_id: string }>(path`/client-plans/${planId}/duplicate`, body)).data
}

export async function reactivateClientPlan(
  planId: string,
  startDate: string,
  settings?: ClientPlanRunSettings,
): Promise<LaidProgram> {
  const body = { start_date: startDate, ...runSettingsBody(settings) }
  return (await apiPost<LaidProgram>(path`/client-plans/${planId}/reactivate`, body)).data
}

interface ImportedPhase extends LaidProgram {
  workouts_copied: number
  /** Set when what is planned by week or cycle counts otherwise in this plan. */
  progressions_note?: string
}

/** Copies a program's phase into the plan. Refused with the code "days_needed" when its workouts need weekdays. */
export async function importPhaseIntoClientPlan(
  planId: string,
  programId: string,
  phaseId: string,
  days?: number[],
): Promise<ImportedPhase> {
  const body = { program_id: programId, phase_id: phaseId, ...(days?.length && { days }) }
  return (await apiPost<ImportedPhase>(path`/client-plans/${planId}/import-phase`, body)).data
}

export async function fetchClientPlanCalendarGaps(planId: string): Promise<CalendarGaps> {
  return (await apiGet<CalendarGaps>(path`/client-plans/${planId}/calendar-gaps`)).data
}

export async function fillClientPlanCalendar(planId: string, fill: CalendarFillRequest): Promise<CalendarFillResult> {
  return (await apiPost<CalendarFillResult>(path`/client-plans/${planId}/calendar-fill`, fill)).data
}

/** Says when a cardio workout of a plan is done. */
export async function saveCardioScheduling(workoutId: string, scheduling: CardioScheduling): Promise<void> {
  await apiPatch(path`/workout-sessions/${workoutId}`, { ...cardioSchedulingPatch(scheduling), was: LAST_WINS })
}

export interface ClientSessionFilters {
  from?: string
  to?: string
  clientPlanId?: string | null
  sourceWorkoutSessionId?: string | null
  /** Adds the names of workout and plan. */
  withNames?: boolean
  /** Adds what was logged, and logged workouts without a place on the calendar. */
  withLogs?: boolean
}

export async function fetchClientSessions(
  clientId: string,
  filters: ClientSessionFilters = {},
  signal?: AbortSignal,
): Promise<ClientSession[]> {
  const { from, to, clientPlanId, sourceWorkoutSessionId, withNames, withLogs } = filters
  const query = {
    ...(from && { from }),
    ...(to && { to }),
    ...(clientPlanId && { client_plan_id: clientPlanId }),
    ...(sourceWorkoutSessionId && { source_workout_session_id: sourceWorkoutSessionId }),
    ...(withNames && { with_names: '1' }),
    ...(withLogs && { with_logs: '1' }),
  }
  return (await apiGet<ClientSession[]>(path`/clients/${clientId}/client-sessions`, query, { signal })).data
}

/** The caller makes the id. */
type NewClientSession = Omit<ClientSession, 'id'> & { id?: string }

export async function createClientSession(session: NewClientSession): Promise<ClientSession> {
  return (await apiPost<ClientSession>('/client-sessions', session)).data
}

/** All or none. */
export async function createClientSessions(items: NewClientSession[]): Promise<void> {
  await apiPost('/client-sessions', { items })
}

export async function updateClientSession(
  sessionId: string,
  changes: ChangeSince<ClientSession>,
): Promise<ClientSession> {
  return (await apiPatch<ClientSession>(path`/client-sessions/${sessionId}`, changes)).data
}

export async function deleteClientSession(sessionId: string): Promise<void> {
  await apiDelete(path`/client-sessions/${sessionId}`)
}

export async function skipClientSession(sessionId: string): Promise<ClientSession> {
  return (await apiPost<ClientSession>(path`/client-sessions/${sessionId}/skip`, {})).data
}

/** Returns the workout where it stands now, which is another one when it has come again since; null without a day. */
export async function unskipClientSession(sessionId: string): Promise<ClientSession | null> {
  return (await apiPost<ClientSession | null>(path`/client-sessions/${sessionId}/unskip`, {})).data
}

export async function fetchRestDays({ planId, clientId }: { planId?: string; clientId?: string }): Promise<RestDay[]> {
  const query = { ...(planId && { client_plan_id: planId }), ...(clientId && { client_id: clientId }) }
  return (await apiGet<RestDay[]>('/client-rest-days', query)).data ?? []
}

export async function createRestDay(day: Omit<RestDay, 'id'>): Promise<RestDay> {
  return (await apiPost<RestDay>('/client-rest-days', day)).data
}

export async function deleteRestDayByDate(planId: string, date: string): Promise<void> {
  const query = new URLSearchParams({ client_plan_id: planId, date })
  await apiDelete(`/client-rest-days/by-date?${query}`)
}

export interface ScheduleWorkoutsRequest {
  orgId: string
  clientIds: string[]
  /** In the order in which they are scheduled. */
  workoutSessionIds: string[]
  startDate: string
  /** One workout a day, instead of all on the first. */
  consecutiveDays: boolean
  activityType?: 'workout' | 'cardio'
}

export interface ScheduleWorkoutsResult {
  client_id: string
  success: boolean
  created: number
  error?: string
}

/** Puts library workouts on the calendars of several clients. Never fails as a whole: each client has a result. */
export function scheduleWorkouts(request: ScheduleWorkoutsRequest): Promise<ScheduleWorkoutsResult[]> {
  return Promise.all(
    request.clientIds.map(async (client_id) => {
      try {
        const total = request.workoutSessionIds.length
        const { created, lost } = await scheduleForClient(client_id, request)
        const counts = created < total ? `Scheduled ${created} of ${total} workouts` : undefined
        // Without an answer nobody can count them.
        const error = lost ? failureReason(lost) : counts
        return { client_id, success: !error, created, ...(error && { error }) }
      } catch (failure) {
        const error = failureReason(failure) || (failure instanceof Error && failure.message) || 'Failed to schedule'
        return { client_id, success: false, created: 0, error }
      }
    }),
  )
}

async function scheduleForClient(clientId: string, request: ScheduleWorkoutsRequest) {
  const { orgId, workoutSessionIds, startDate, consecutiveDays, activityType = 'workout' } = request
  const plan = mainOrFirst(await fetchClientPlans(clientId, orgId))
  const creations = workoutSessionIds.map((workoutId, index) =>
    surely(() =>
      createClientSession({
        client_id: clientId,
        client_plan_id: plan?.id ?? null,
        org_id: orgId,
        source_workout_session_id: workoutId,
        scheduled_date: consecutiveDays ? shiftIsoDate(startDate, index) : startDate,
        status: 'scheduled',
        metadata_json: { scheduled_by: 'coach', activity_type: activityType, source: 'library_assign' },
      }),
    ),
  )
  const outcomes = await Promise.allSettled(creations)
  const reasons = outcomes.flatMap((outcome) => (outcome.status === 'rejected' ? [outcome.reason] : []))
  return { created: outcomes.length - reasons.length, lost: reasons.find(mayBeDone) }
}
