import { useMutation, useQuery } from '@tanstack/react-query'
import {
  type CoachLibraryChanges,
  createCoachLibraryItem,
  deleteCoachLibraryItem,
  updateCoachLibraryItem,
} from '@/lib/daily-data/api'
import { coachLibraryChanged, coachLibraryItemChanged, coachLibraryQuery } from '@/lib/daily-data/cache'
import { EMPTY_COACH_LIBRARY } from '@/lib/daily-data/coachLibrary'

/** The coaches' own metrics and habits; empty lists until they have arrived. */
export function useCoachLibrary(orgId: string | null | undefined) {
  const query = useQuery(coachLibraryQuery(orgId))
  return { ...query, data: query.data ?? EMPTY_COACH_LIBRARY }
}

/** One change after another: two letters typed in a row must not arrive the wrong way round. */
const scope = { id: 'coach-library' }

export const useCreateCoachLibraryItem = (failed = 'Failed to create the item') =>
  useMutation({
    mutationFn: createCoachLibraryItem,
    meta: { failed },
    // Also after a failure: when only the response was lost, the list shows that it is there.
    onSettled: (_item, _error, { org_id }) => coachLibraryChanged(org_id),
  })

export const useSaveCoachLibraryItem = (failed = 'Failed to save the item') =>
  useMutation({
    mutationFn: ({ key, ...changes }: { key: string } & CoachLibraryChanges) => updateCoachLibraryItem(key, changes),
    meta: { failed },
    scope,
    onSuccess: (_item, { org_id }) => coachLibraryItemChanged(org_id),
  })

export const useDeleteCoachLibraryItem = (failed = 'Failed to delete the item') =>
  useMutation({
    mutationFn: ({ key, org_id }: { key: string; org_id: string }) => deleteCoachLibraryItem(key, org_id),
    meta: { failed },
    scope,
    onSuccess: (_nothing, { org_id }) => coachLibraryChanged(org_id),
  })
