/*
 * Reads a pose library and a coach's starred poses through React Query, and offers the mutations
 * that change either. The last hook is built from the other two: it takes over the whole library,
 * but puts a reordered list in place of the plain one. A mutation writes through the API and, once
 * that succeeds, calls the cache module's function for what changed. Nothing is edited locally in
 * between.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'
import { useAuth } from '@/hooks/core/useAuth'
import {
  createPoseRecord,
  deletePoseRecord,
  type PoseChanges,
  toggleFavoritePose,
  updatePoseRecord,
} from '@/lib/forms/library/api'
import { favoritePosesChanged, favoritePosesQuery, poseLibraryQuery, posesChanged } from '@/lib/forms/library/cache'
import { type Pose, posesWithFavoritesFirst } from '@/lib/forms/library/poses'

type OrgId = string | null | undefined

/**
 * Shared by all renders, so that the default stays the same reference while nothing is loaded. A
 * literal in the hook would be new each time and make the memo over the poses sort again on every
 * render.
 */
const NO_POSES: Pose[] = []
const NO_FAVORITES: ReadonlySet<string> = new Set()
/** Own poses stand behind the platform's. */
const FIRST_OWN_PLACE = 100

/** The platform's poses and the organisation's own, with what changes them. */
export function usePoseLibrary(orgId: OrgId) {
  const { user } = useAuth()
  const { data: poses = NO_POSES, isLoading, error, refetch } = useQuery(poseLibraryQuery(orgId))
  const customPoses = poses.filter((pose) => !pose.is_system && pose.org_id === orgId)
  const change = { meta: { failed: 'Failed to change the pose library' }, onSuccess: posesChanged }
  return {
    poses,
    systemPoses: poses.filter((pose) => pose.is_system),
    customPoses,
    isLoading,
    error,
    refetch,
    getPoseById: (id: string) => poses.find((pose) => pose.id === id),
    createPose: useMutation({
      ...change,
      mutationFn: async (pose: { name: string; description?: string | null; orgId: string }) => {
        if (!user) throw new Error('Not authenticated')
        // With three own poses loaded the new one gets 100 + 3 = 103, with none 100. An empty
        // description is stored as null.
        return createPoseRecord({
          name: pose.name,
          description: pose.description || null,
          org_id: pose.orgId,
          category: 'custom',
          created_by: String(user.id),
          order_index: FIRST_OWN_PLACE + customPoses.length,
        })
      },
    }),
    updatePose: useMutation({
      ...change,
      mutationFn: ({ id, updates }: { id: string; updates: PoseChanges }) => updatePoseRecord(id, updates),
    }),
    deletePose: useMutation({ ...change, mutationFn: deletePoseRecord }),
  }
}

/** The poses that the signed-in coach has starred. */
export function useFavoritePoses(orgId: OrgId) {
  const { data: favoriteIds = NO_FAVORITES, isLoading } = useQuery(favoritePosesQuery(orgId))
  const toggleFavorite = useMutation({
    mutationFn: async ({ poseId }: { poseId: string }) => {
      // Without an organisation the mutation fails here, so onSuccess isn't reached. The cast
      // there leans on that.
      if (!orgId) throw new Error('No org')
      await toggleFavoritePose(orgId, poseId)
    },
    meta: { failed: 'Failed to change your favorite poses' },
    onSuccess: () => favoritePosesChanged(orgId as string),
  })
  return { favoriteIds, isLoading, toggleFavorite }
}

/** The pose library with the coach's favourites on top. */
export function usePoseLibraryWithFavorites(orgId: OrgId) {
  const library = usePoseLibrary(orgId)
  const { favoriteIds, toggleFavorite } = useFavoritePoses(orgId)
  // Only this list is reordered: `systemPoses` and `customPoses` come from the spread below in the
  // library's order. `poses` has to stand after that spread to replace the library's own.
  const poses = useMemo(() => posesWithFavoritesFirst(library.poses, favoriteIds), [library.poses, favoriteIds])
  return { ...library, poses, favoriteIds, toggleFavorite }
}
