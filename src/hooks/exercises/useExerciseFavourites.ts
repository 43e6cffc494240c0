import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useCallback } from 'react'
import { useOrgId } from '@/hooks/core/useOrgId'
import { setExerciseFavourite } from '@/lib/exercises/api'
import { exerciseFavouritesQuery, exerciseKeys } from '@/lib/exercises/cache'

const NONE: string[] = []

interface Change {
  id: string
  isFavourite: boolean
}

const changed = (ids: string[] | undefined, { id, isFavourite }: Change) => {
  const others = ids?.filter((one) => one !== id)
  return isFavourite ? others && [...others, id] : others
}

/** The organisation's favourite exercises, and a star that reacts at once. */
export function useExerciseFavourites() {
  const orgId = useOrgId()
  const client = useQueryClient()
  const { data: favouriteIds = NONE } = useQuery(exerciseFavouritesQuery(orgId))
  const queryKey = exerciseKeys.favourites(orgId)

  const { mutate } = useMutation({
    // One after another, so that the last click is the last one stored.
    scope: { id: 'exercise-favourites' },
    meta: { failed: 'Failed to update favorites' },
    mutationFn: ({ id, isFavourite }: Change) => setExerciseFavourite(id, orgId, isFavourite),
    onMutate: async (change) => {
      await client.cancelQueries({ queryKey })
      client.setQueryData<string[]>(queryKey, (ids) => changed(ids, change))
    },
    // Only this click is taken back, not those that followed it.
    onError: (_error, { id, isFavourite }) =>
      client.setQueryData<string[]>(queryKey, (ids) => changed(ids, { id, isFavourite: !isFavourite })),
    onSettled: () => {
      // Clicked before the list had come: it is read now, or the star would be the only one.
      if (client.getQueryData(queryKey) === undefined) return client.invalidateQueries({ queryKey })
    },
  })

  const toggleFavourite = useCallback(
    (id: string) => {
      if (!orgId) return
      const ids = client.getQueryData<string[]>(exerciseKeys.favourites(orgId))
      mutate({ id, isFavourite: !ids?.includes(id) })
    },
    [client, mutate, orgId],
  )
  return { favouriteIds, toggleFavourite }
}
