import { queryOptions } from '@tanstack/react-query'
import { queryClient } from '@/lib/core/cache'
import { fetchProgramPhases } from '@/lib/program/api'
import { planValuesChanged } from '@/lib/program/cache'
import { weekStatsChanged } from '@/lib/training-log/cache'
import { fetchWorkoutSessions } from '@/lib/workout/api'
import type { WorkoutSession } from '@/lib/workout/records'
import { coachCalendarChanged, scheduledActivitiesChanged } from './activities/cache'
import {
  type ClientSessionFilters,
  changeClientPlanStart,
  fetchClientPlanCalendarGaps,
  fetchClientPlanRunInfo,
  fetchClientPlans,
  fetchClientSessions,
  fetchClientTrainingTimeline,
  fetchRestDays,
  setClientPlanRunMode,
} from './api'
import { editorPhaseOfPlan } from './planPhases'
import type { CalendarGaps, CalendarPhase, ClientPlan, ClientPlanPhase, RunModeChange } from './records'

const clientTrainingKeys = {
  plans: (clientId: string, orgId: string) => ['client-plans', clientId, orgId] as const,
  timeline: (clientId: string) => ['client-training-timeline', clientId] as const,
  sessions: (clientId: string) => ['client-sessions', clientId] as const,
  runInfo: (planId: string) => ['plan-run-info', planId] as const,
  calendarGaps: (planId: string) => ['calendar-gaps', planId] as const,
}

export const clientPlansQuery = (clientId: string, orgId: string) =>
  queryOptions({
    queryKey: clientTrainingKeys.plans(clientId, orgId),
    queryFn: ({ signal }) => fetchClientPlans(clientId, orgId, signal),
    enabled: Boolean(clientId && orgId),
  })

export const trainingTimelineQuery = (clientId: string) =>
  queryOptions({
    queryKey: clientTrainingKeys.timeline(clientId),
    queryFn: () => fetchClientTrainingTimeline(clientId),
    enabled: Boolean(clientId),
  })

export const planRunInfoQuery = (planId: string) =>
  queryOptions({
    queryKey: clientTrainingKeys.runInfo(planId),
    queryFn: () => fetchClientPlanRunInfo(planId),
    enabled: Boolean(planId),
  })

const phaseKey = ({ id, name, duration_value }: ClientPlanPhase) => `${id} ${duration_value} ${name}`

/** The phases of a plan with their workouts, in the plan's order. Its list of phases comes with the plan itself. */
export const calendarPhasesQuery = (orgId: string, plan: ClientPlan | undefined) =>
  queryOptions({
    queryKey: ['client-plan-phases-calendar', plan?.id, plan?.phases.map(phaseKey)],
    queryFn: ({ signal }) =>
      Promise.all(
        (plan?.phases ?? []).map(async (phase): Promise<CalendarPhase> => {
          const workouts = await fetchWorkoutSessions(orgId, { programPhaseId: phase.id }, signal)
          return { ...editorPhaseOfPlan(phase), workouts: workouts.map(calendarWorkout) }
        }),
      ),
    enabled: Boolean(orgId && plan),
  })

const calendarWorkout = ({ id, name, ...workout }: WorkoutSession): CalendarPhase['workouts'][number] => ({
  id,
  name,
  workout_type: workout.workout_type,
  estimated_minutes: workout.estimated_minutes,
  tags_json: Array.isArray(workout.tags_json) ? workout.tags_json : null,
  is_optional: workout.is_optional ?? false,
})

/** What the plan's program holds and its calendar lacks. */
export const calendarGapsQuery = (planId: string) =>
  queryOptions({
    queryKey: clientTrainingKeys.calendarGaps(planId),
    queryFn: () => fetchClientPlanCalendarGaps(planId),
    enabled: Boolean(planId),
    staleTime: 30_000,
  })

/** `view` names who asks, so that lists of different shape stay apart. */
export const clientSessionsQuery = (clientId: string, view: string, filters: ClientSessionFilters = {}) =>
  queryOptions({
    queryKey: [...clientTrainingKeys.sessions(clientId), view, filters.from, filters.to] as const,
    queryFn: ({ signal }) => fetchClientSessions(clientId, filters, signal),
    enabled: Boolean(clientId),
  })

/** A plan came, went or ended, got other dates or phase lengths, or became the main one. */
export function clientPlansChanged(clientId: string) {
  return Promise.all([
    queryClient.invalidateQueries({ queryKey: ['client-plans', clientId] }),
    planPhasesChanged(),
    queryClient.invalidateQueries({ queryKey: clientTrainingKeys.timeline(clientId) }),
    // Activities that came with a program move and leave with it.
    scheduledActivitiesChanged(),
    planValuesChanged(),
    clientSessionsChanged(clientId),
  ])
}

/** The workouts of a plan's phases are others, have other names or another order. */
export const planPhasesChanged = () => queryClient.invalidateQueries({ queryKey: ['client-plan-phases-calendar'] })

/** Workouts on the client's calendar changed; without a client, on several calendars. What is read off them follows. */
export function clientSessionsChanged(clientId?: string) {
  return Promise.all([
    queryClient.invalidateQueries({ queryKey: clientId ? clientTrainingKeys.sessions(clientId) : ['client-sessions'] }),
    queryClient.invalidateQueries({ queryKey: ['plan-run-info'] }),
    queryClient.invalidateQueries({ queryKey: ['calendar-gaps'] }),
    coachCalendarChanged(),
    weekStatsChanged(clientId),
  ])
}

/** The calendar was filled, and this is what it still lacks. */
export async function calendarFilled(planId: string, clientId: string, gaps: CalendarGaps) {
  void clientSessionsChanged(clientId)
  const { queryKey } = calendarGapsQuery(planId)
  await queryClient.cancelQueries({ queryKey })
  queryClient.setQueryData(queryKey, gaps)
}

/** Shows a phase as it was just stored, before the plans are read again. */
export function planPhaseStored(clientId: string, orgId: string, planId: string, stored: ClientPlanPhase) {
  queryClient.setQueryData(clientPlansQuery(clientId, orgId).queryKey, (plans) =>
    plans?.map((plan) =>
      plan.id === planId
        ? { ...plan, phases: plan.phases.map((phase) => (phase.id === stored.id ? { ...phase, ...stored } : phase)) }
        : plan,
    ),
  )
}

/** Several clients got programs. */
export function clientPlansGiven() {
  return Promise.all([
    queryClient.invalidateQueries({ queryKey: ['client-plans'] }),
    queryClient.invalidateQueries({ queryKey: ['client-plan-active'] }),
    queryClient.invalidateQueries({ queryKey: ['client-training-timeline'] }),
    scheduledActivitiesChanged(),
    clientSessionsChanged(),
  ])
}

const restDaysKey = (planId: string) => ['rest-days', planId] as const

/** The days on which a plan rests, in time. */
export const restDaysQuery = (planId: string) =>
  queryOptions({
    queryKey: restDaysKey(planId),
    queryFn: () => fetchRestDays({ planId }),
    enabled: Boolean(planId),
  })

/** A rest day moves or takes off what lay on it. */
export const restDaysChanged = (planId: string, clientId: string) =>
  Promise.all([queryClient.invalidateQueries({ queryKey: restDaysKey(planId) }), clientSessionsChanged(clientId)])

/** What another run mode would do to the calendar. */
export const runModePreviewQuery = (planId: string, change: RunModeChange) =>
  queryOptions({
    queryKey: ['run-mode-preview', planId, change] as const,
    queryFn: () => setClientPlanRunMode(planId, { ...change, preview: true }),
    staleTime: 0,
    retry: false,
  })

/** What another start date would do to the calendar. */
export const startPreviewQuery = (planId: string, startDate: string) =>
  queryOptions({
    queryKey: ['change-start-preview', planId, startDate] as const,
    queryFn: () => changeClientPlanStart(planId, startDate, true),
    staleTime: 0,
    retry: false,
  })

/** The phases of a program to copy one from, each with the number of its workouts. */
export const importablePhasesQuery = (orgId: string, programId: string) =>
  queryOptions({
    queryKey: ['importable-phases', orgId, programId] as const,
    queryFn: async ({ signal }) => {
      const phases = (await fetchProgramPhases(programId)).sort((a, b) => a.order_index - b.order_index)
      return Promise.all(
        phases.map(async (phase) => {
          const workouts = await fetchWorkoutSessions(orgId, { programPhaseId: phase.id }, signal)
          return { ...phase, workoutCount: workouts.length }
        }),
      )
    },
    enabled: Boolean(orgId && programId),
  })

/** The cardio workouts of a plan, in their order. */
export const cardioWorkoutsQuery = (orgId: string, planId: string) =>
  queryOptions({
    queryKey: ['client-cardio-workouts', orgId, planId] as const,
    queryFn: async ({ signal }) => {
      const workouts = await fetchWorkoutSessions(orgId, { clientPlanId: planId }, signal)
      return workouts
        .filter((workout) => workout.workout_type === 'cardio')
        .sort((a, b) => (a.order_index ?? 0) - (b.order_index ?? 0))
    },
    enabled: Boolean(orgId && planId),
  })

export const cardioWorkoutsChanged = () => queryClient.invalidateQueries({ queryKey: ['client-cardio-workouts'] })
