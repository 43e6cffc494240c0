import { queryOptions } from '@tanstack/react-query'
import { fetchClientPlanProgressions } from '@/lib/client-training/api'
import { queryClient } from '@/lib/core/cache'
import { fetchWorkoutSession, fetchWorkoutSessions } from '@/lib/workout/api'
import { normalizeSections } from '@/lib/workout/sections'
import { fetchFatigue, fetchProgramActivities, fetchProgramProgressions, fetchPrograms, previewFatigue } from './api'
import type { FatigueOwner, FatiguePlan } from './fatigue'

const programKeys = {
  library: (orgId: string) => ['master-programs', orgId] as const,
  activities: (programId: string) => ['program-scheduled-activities', programId] as const,
  fatigue: ({ kind, id }: FatigueOwner) => ['fatigue', kind, id] as const,
  fatiguePreview: ({ kind, id }: FatigueOwner) => ['fatigue-preview', kind, id] as const,
}

/** The organisation's programs, with phases and tags. */
export const programsQuery = (orgId: string) =>
  queryOptions({
    queryKey: programKeys.library(orgId),
    queryFn: ({ signal }) => fetchPrograms(orgId, signal),
    enabled: Boolean(orgId),
  })

/** Whatever lies on the program's calendar besides workouts. */
export const programActivitiesQuery = (programId: string) =>
  queryOptions({
    queryKey: programKeys.activities(programId),
    queryFn: () => fetchProgramActivities(programId),
    enabled: Boolean(programId),
  })

/** The activities that have been read already. */
export const knownActivities = (programId: string | null) =>
  queryClient.getQueryData(programActivitiesQuery(programId ?? '').queryKey) ?? []

/** The workouts of one phase, to read. */
export const phaseWorkoutsQuery = (orgId: string, phaseId: string) =>
  queryOptions({
    queryKey: ['program-preview-workouts', orgId, phaseId] as const,
    queryFn: ({ signal }) => fetchWorkoutSessions(orgId, { programPhaseId: phaseId }, signal),
    enabled: Boolean(orgId && phaseId),
  })

/** Shows a phase's workouts in their new order while it is being stored. */
export async function phaseWorkoutsReordered(orgId: string, phaseId: string, inOrder: { id: string }[]) {
  const { queryKey } = phaseWorkoutsQuery(orgId, phaseId)
  await queryClient.cancelQueries({ queryKey })
  queryClient.setQueryData(
    queryKey,
    (workouts) => workouts && inOrder.flatMap(({ id }) => workouts.find((workout) => workout.id === id) ?? []),
  )
}

/** Programs were made, changed or removed: the library and the lists to assign from are read again. */
export function programsChanged() {
  return Promise.all([
    queryClient.invalidateQueries({ queryKey: ['master-programs'] }),
    queryClient.invalidateQueries({ queryKey: ['program-templates'] }),
  ])
}

/** A program was saved. With a deleted phase the weeks of the later ones moved, and all that is set for them. */
export function programSaved() {
  return Promise.all([
    programsChanged(),
    ...['program-scheduled-activities', 'fatigue', 'fatigue-preview', 'progression-sessions'].map((key) =>
      queryClient.invalidateQueries({ queryKey: [key] }),
    ),
  ])
}

export function programActivitiesChanged(programId: string) {
  return queryClient.invalidateQueries({ queryKey: programKeys.activities(programId) })
}

/** What several workouts hold, for figures about all of them. */
export const phaseContentsQuery = (workoutIds: string[]) =>
  queryOptions({
    queryKey: ['phase-volume-data', workoutIds] as const,
    queryFn: async () => {
      const found = await Promise.all(workoutIds.map((id) => fetchWorkoutSession(id)))
      return found.map(({ session }) => ({
        id: session.id,
        sections: normalizeSections(session.content_json?.sections),
      }))
    },
    staleTime: 30_000,
  })

/** The content of a phase's workout changed: the volume figures of its phase are counted anew. */
export function phaseWorkoutsChanged() {
  return Promise.all([
    queryClient.invalidateQueries({ queryKey: ['phase-volume-data'] }),
    queryClient.invalidateQueries({ queryKey: ['program-preview-workouts'] }),
    // A colleague may have ended the client's program since it was opened: then it stands among the past ones.
    queryClient.invalidateQueries({ queryKey: ['client-plans'] }),
  ])
}

export const fatigueQuery = (owner: FatigueOwner) =>
  queryOptions({
    queryKey: programKeys.fatigue(owner),
    queryFn: () => fetchFatigue(owner),
    enabled: Boolean(owner.id),
  })

/** What a request would mark. It depends on what is marked already, so their number is a part of the question. */
export const fatiguePreviewQuery = (owner: FatigueOwner, plan: FatiguePlan, markedCount: number) =>
  queryOptions({
    queryKey: [...programKeys.fatiguePreview(owner), plan, markedCount] as const,
    queryFn: () => previewFatigue(owner, plan),
    retry: false,
  })

/** Recovery weeks were marked, changed or removed, or count by another basis now. */
export function fatigueChanged(owner: FatigueOwner) {
  return Promise.all([
    queryClient.invalidateQueries({ queryKey: programKeys.fatigue(owner) }),
    queryClient.invalidateQueries({ queryKey: programKeys.fatiguePreview(owner) }),
  ])
}

/** A client's plan has other weeks, or counts by another basis: its recovery weeks and progressions follow. */
export function planValuesChanged() {
  return Promise.all([
    queryClient.invalidateQueries({ queryKey: ['fatigue', 'client_plan'] }),
    queryClient.invalidateQueries({ queryKey: ['fatigue-preview', 'client_plan'] }),
    queryClient.invalidateQueries({ queryKey: ['progression-sessions'] }),
  ])
}

/** The values that weeks or cycles change of a workout, in a program or in a client's plan. */
export const progressionsQuery = ({ kind, id }: FatigueOwner, workoutId: string) =>
  queryOptions({
    queryKey: ['progression-sessions', id, workoutId] as const,
    queryFn: () =>
      kind === 'program' ? fetchProgramProgressions(id, workoutId) : fetchClientPlanProgressions(id, workoutId),
    enabled: Boolean(id && workoutId),
  })

/** Progressions were set: clients' sessions carry them. */
export function progressionsChanged() {
  return Promise.all([
    queryClient.invalidateQueries({ queryKey: ['progression-sessions'] }),
    queryClient.invalidateQueries({ queryKey: ['client-sessions'] }),
  ])
}
