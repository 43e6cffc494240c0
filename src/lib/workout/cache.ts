import { queryOptions } from '@tanstack/react-query'
import { flushRecord } from '@/lib/base/saveChain'
import { queryClient } from '@/lib/core/cache'
import { fetchWorkoutReach, fetchWorkoutSession, fetchWorkoutSessions } from './api'
import { fetchSectionTemplates } from './sectionTemplates/api'

const workoutKeys = {
  sessions: ['workout-session'] as const,
  library: (orgId: string) => ['master-workouts', orgId, 'all'] as const,
  workoutTemplates: (orgId: string) => ['master-workouts', orgId] as const,
  cardioTemplates: (orgId: string) => ['cardio-workouts', orgId] as const,
  workout: (workoutId: string | null | undefined) => ['workout-session', workoutId] as const,
  sectionTemplates: (orgId: string) => ['section-templates', orgId] as const,
}

/** One stored workout. It may be gone, which is not worth asking again. */
export const workoutSessionQuery = (workoutId: string) =>
  queryOptions({
    queryKey: [...workoutKeys.sessions, workoutId] as const,
    queryFn: () => fetchWorkoutSession(workoutId),
    enabled: Boolean(workoutId),
    retry: false,
  })

/** Calendars change in many ways: it is read anew each time. */
export const workoutReachQuery = (workoutId: string) =>
  queryOptions({
    queryKey: ['workout-reach', workoutId] as const,
    queryFn: () => fetchWorkoutReach(workoutId),
    staleTime: 0,
  })

/** The organisation's reusable workouts, cardio templates included. */
export const libraryWorkoutsQuery = (orgId: string) =>
  queryOptions({
    queryKey: workoutKeys.library(orgId),
    queryFn: ({ signal }) => fetchWorkoutSessions(orgId, { standalone: true }, signal),
    enabled: Boolean(orgId),
  })

export const workoutTemplatesQuery = (orgId: string) =>
  queryOptions({
    queryKey: workoutKeys.workoutTemplates(orgId),
    queryFn: ({ signal }) => fetchWorkoutSessions(orgId, { standalone: true, excludeType: 'cardio' }, signal),
    enabled: Boolean(orgId),
  })

export const cardioTemplatesQuery = (orgId: string) =>
  queryOptions({
    queryKey: workoutKeys.cardioTemplates(orgId),
    queryFn: ({ signal }) => fetchWorkoutSessions(orgId, { standalone: true, type: 'cardio' }, signal),
    enabled: Boolean(orgId),
  })

/** One stored workout to read. An editor loads its own. */
export const workoutQuery = (workoutId: string | null | undefined) =>
  queryOptions({
    queryKey: workoutKeys.workout(workoutId),
    queryFn: () => fetchWorkoutSession(workoutId!),
    enabled: Boolean(workoutId),
    retry: false,
  })

export const sectionTemplatesQuery = (orgId: string) =>
  queryOptions({
    queryKey: workoutKeys.sectionTemplates(orgId),
    queryFn: ({ signal }) => fetchSectionTemplates(orgId, signal),
    enabled: Boolean(orgId),
  })

/** Library workouts, cardio templates included, were made, changed or removed. */
export const libraryWorkoutsChanged = () =>
  Promise.all([
    queryClient.invalidateQueries({ queryKey: workoutKeys.sessions }),
    queryClient.invalidateQueries({ queryKey: ['master-workouts'] }),
    queryClient.invalidateQueries({ queryKey: ['cardio-workouts'] }),
  ])

/** Section templates were made, changed or removed, or got other tags. */
export const sectionTemplatesChanged = () => queryClient.invalidateQueries({ queryKey: ['section-templates'] })

/** A workout to read as it stands now: last edits that wait for their autosave are stored first. */
export const currentWorkoutQuery = (workoutId: string) =>
  queryOptions({
    queryKey: ['workout-content', workoutId, 'with-type'] as const,
    queryFn: async () => {
      await flushRecord(`workout:${workoutId}`)
      return (await fetchWorkoutSession(workoutId)).session
    },
    enabled: Boolean(workoutId),
    refetchOnMount: 'always',
  })
