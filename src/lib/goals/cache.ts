/*
 * Ties the reads of the goals api to cache keys, and marks those keys as out of date after a
 * write. Reading goes through the query options, which call the api when the cache has nothing
 * fresh. Whoever writes calls the matching `...Changed` function afterwards, with the same ids,
 * because a key built from other ids matches nothing. Phases and milestones also show in data that
 * other caches hold, so their functions pass the news on to those.
 */
import { queryOptions } from '@tanstack/react-query'
import { clientChanged } from '@/lib/client/cache'
import { clientNutritionPlansChanged, nutritionGoalChanged, strategyDaysChanged } from '@/lib/client-nutrition/cache'
import { scheduledActivitiesChanged } from '@/lib/client-training/activities/cache'
import { clientPlansChanged } from '@/lib/client-training/cache'
import { queryClient } from '@/lib/core/cache'
import { progressPhotoContextChanged } from '@/lib/progress/cache'
import { weekStatsChanged } from '@/lib/training-log/cache'
import {
  fetchClientGoals,
  fetchClientOverviewGoals,
  fetchCoachingPhases,
  fetchMilestones,
  fetchPlannedPhases,
  fetchRoadmapColumnConfig,
  fetchRoadmapWeekNotes,
} from './api'

/**
 * Reads and invalidations of a client's data both take their keys from here, so that they can't
 * drift apart. Keys are matched from the front: `allPhases` is the beginning of both `phases`
 * keys, so invalidating it reaches both lists.
 */
const goalKeys = {
  allPhases: (clientId: string) => ['client-coaching-phases', clientId] as const,
  phases: (clientId: string, which: 'with-projected' | 'started') =>
    ['client-coaching-phases', clientId, which] as const,
  milestones: (clientId: string) => ['client-milestones', clientId] as const,
  goals: (clientId: string) => ['client-goals', clientId] as const,
  overviewGoals: (clientId: string) => ['client-overview-goals', clientId] as const,
  roadmapColumns: (clientId: string, orgId: string) => ['roadmap-column-config', clientId, orgId] as const,
  weekNotes: (clientId: string) => ['roadmap-week-notes', clientId] as const,
}

/** Always read anew: colleagues plan phases, too. */
export const plannedPhasesQuery = (orgId: string, brings: string[]) =>
  queryOptions({
    queryKey: ['planned-phases', orgId, ...brings],
    // The key spells out `brings` one by one, so the same ids in another order make another entry.
    queryFn: () => fetchPlannedPhases(orgId, brings),
    staleTime: 0,
  })

/**
 * The lists with and without planned phases are two entries, so that neither is shown in place of
 * the other.
 */
export const coachingPhasesQuery = (clientId: string, includeProjected: boolean) =>
  queryOptions({
    queryKey: goalKeys.phases(clientId, includeProjected ? 'with-projected' : 'started'),
    // TanStack Query aborts this signal when the read is cancelled. It must be handed on, or the
    // request would run to its end regardless.
    queryFn: ({ signal }) => fetchCoachingPhases(clientId, includeProjected, signal),
    enabled: Boolean(clientId),
  })

export const milestonesQuery = (clientId: string) =>
  queryOptions({
    queryKey: goalKeys.milestones(clientId),
    queryFn: () => fetchMilestones(clientId),
    enabled: Boolean(clientId),
  })

export const clientGoalsQuery = (clientId: string) =>
  queryOptions({
    queryKey: goalKeys.goals(clientId),
    queryFn: () => fetchClientGoals(clientId),
    enabled: Boolean(clientId),
  })

export const overviewGoalsQuery = (clientId: string) =>
  queryOptions({
    queryKey: goalKeys.overviewGoals(clientId),
    queryFn: () => fetchClientOverviewGoals(clientId),
    enabled: Boolean(clientId),
  })

export const roadmapColumnsQuery = (clientId: string, orgId: string) =>
  queryOptions({
    queryKey: goalKeys.roadmapColumns(clientId, orgId),
    // Null, when nobody has chosen columns, is an answer like any other and is cached as such.
    queryFn: () => fetchRoadmapColumnConfig(clientId, orgId),
    enabled: Boolean(clientId && orgId),
  })

export const weekNotesQuery = (clientId: string) =>
  queryOptions({
    queryKey: goalKeys.weekNotes(clientId),
    queryFn: () => fetchRoadmapWeekNotes(clientId),
    enabled: Boolean(clientId),
  })

/**
 * A phase came, went or got other dates, and with it the client may have got other targets, plans or programs, or others
 * back. The weeks, the lists of clients, the calendar and photos tell so as well.
 */
export const coachingPhasesChanged = (clientId: string) =>
  Promise.all([
    queryClient.invalidateQueries({ queryKey: goalKeys.allPhases(clientId) }),
    weekStatsChanged(clientId),
    clientChanged(clientId),
    scheduledActivitiesChanged(),
    progressPhotoContextChanged(clientId),
    clientPlansChanged(clientId),
    clientNutritionPlansChanged(clientId),
    nutritionGoalChanged(clientId),
    strategyDaysChanged(clientId),
  ])

/** A week's figures name the coming milestone. */
export const milestonesChanged = (clientId: string) =>
  Promise.all([queryClient.invalidateQueries({ queryKey: goalKeys.milestones(clientId) }), weekStatsChanged(clientId)])

/**
 * An invalidated entry that is in use is read anew at once, and the promise waits for that; an
 * unused one is read when next needed.
 */
export const clientGoalsChanged = (clientId: string) =>
  queryClient.invalidateQueries({ queryKey: goalKeys.goals(clientId) })

export const overviewGoalsChanged = (clientId: string) =>
  queryClient.invalidateQueries({ queryKey: goalKeys.overviewGoals(clientId) })

/**
 * Columns are cached per client and organisation, so the entry of the same client under another
 * organisation stays as it is.
 */
export const roadmapColumnsChanged = (clientId: string, orgId: string) =>
  queryClient.invalidateQueries({ queryKey: goalKeys.roadmapColumns(clientId, orgId) })

export const weekNotesChanged = (clientId: string) =>
  queryClient.invalidateQueries({ queryKey: goalKeys.weekNotes(clientId) })
