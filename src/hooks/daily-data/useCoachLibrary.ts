import { useMutation, useQuery } from '@tanstack/react-query'
import {
  type CoachLibraryChanges,
  createCoachLibraryItem,
  deleteCoachLibraryItem,
  updateCoachLibraryItem,
} from '@/lib/daily-data/api'
import { coachLibraryChanged, coachLibraryQuery } from '@/lib/daily-data/cache'
import { EMPTY_COACH_LIBRARY } from '@/lib/daily-data/coachLibrary'

/** The coaches' own metrics and habits; empty lists until they have arrived. */
export function useCoachLibrary(orgId: string | null | undefined) {
  const query = useQuery(coachLibraryQuery(orgId))
  return { ...query, data: query.data ?? EMPTY_COACH_LIBRARY }
}

export const useCreateCoachLibraryItem = () =>
  useMutation({
    mutationFn: createCoachLibraryItem,
    meta: { failed: 'Failed to create the item' },
    onSuccess: (_item, { org_id }) => coachLibraryChanged(org_id),
  })

export const useSaveCoachLibraryItem = () =>
  useMutation({
    mutationFn: ({ key, ...changes }: { key: string } & CoachLibraryChanges) => updateCoachLibraryItem(key, changes),
    meta: { failed: 'Failed to save the item' },
    onSuccess: (_item, { org_id }) => coachLibraryChanged(org_id),
  })

export const useDeleteCoachLibraryItem = () =>
  useMutation({
    mutationFn: ({ key, org_id }: { key: string; org_id: string }) => deleteCoachLibraryItem(key, org_id),
    meta: { failed: 'Failed to delete the item' },
    onSuccess: (_nothing, { org_id }) => coachLibraryChanged(org_id),
  })
