import { useQuery } from '@tanstack/react-query'
import { useOrgId } from '@/hooks/core/useOrgId'
import { libraryWorkoutsQuery, sectionTemplatesQuery } from '@/lib/workout/cache'

/** What the add-section dialog offers. Read anew each time it opens; one list doesn't wait for the other. */
export function useAddSectionLists(isOpen: boolean) {
  const orgId = useOrgId()
  const enabled = isOpen && orgId !== ''
  const templates = useQuery({ ...sectionTemplatesQuery(orgId), enabled })
  const workouts = useQuery({ ...libraryWorkoutsQuery(orgId), enabled })
  return {
    sectionTemplates: templates.data,
    masterWorkouts: workouts.data,
    isLoading: templates.isFetching || workouts.isFetching,
    onRetry: () => {
      if (templates.isError) void templates.refetch()
      if (workouts.isError) void workouts.refetch()
    },
  }
}
