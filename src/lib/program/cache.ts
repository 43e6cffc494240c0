import { queryOptions } from '@tanstack/react-query'
import { queryClient } from '@/lib/core/cache'
import { fetchPrograms, fetchProgramTags } from './api'

const programKeys = {
  library: (orgId: string) => ['master-programs', orgId] as const,
  tags: (programId: string) => ['program-tags', programId] as const,
  activities: (programId: string) => ['program-scheduled-activities', programId] as const,
}

/** The organisation's programs, with phases and tags. */
export const programsQuery = (orgId: string) =>
  queryOptions({
    queryKey: programKeys.library(orgId),
    queryFn: ({ signal }) => fetchPrograms(orgId, signal),
    enabled: Boolean(orgId),
  })

export const programTagsQuery = (programId: string) =>
  queryOptions({
    queryKey: programKeys.tags(programId),
    queryFn: () => fetchProgramTags(programId),
    enabled: Boolean(programId),
  })

/** Programs were made, changed or removed: the library and the lists to assign from are read again. */
function programsChanged() {
  return Promise.all([
    queryClient.invalidateQueries({ queryKey: ['master-programs'] }),
    queryClient.invalidateQueries({ queryKey: ['program-templates'] }),
  ])
}

export function programTagsChanged(programId: string) {
  return Promise.all([queryClient.invalidateQueries({ queryKey: programKeys.tags(programId) }), programsChanged()])
}

export function programActivitiesChanged(programId: string) {
  return queryClient.invalidateQueries({ queryKey: programKeys.activities(programId) })
}

/** The content of a phase's workout changed: the volume figures of its phase are counted anew. */
export const phaseWorkoutsChanged = () => queryClient.invalidateQueries({ queryKey: ['phase-volume-data'] })
