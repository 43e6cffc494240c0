/** One position in which a client photographs their progress. */
export interface Pose {
  id: string
  name: string
  /** Instructions for the client. */
  description: string | null
  category: string
  /** One of the platform's, shared by every organisation. */
  is_system: boolean
  org_id: string
  order_index: number
  created_by?: string | null
}

/** The coach's favourites first, then by their place in the library. */
export function posesWithFavoritesFirst(poses: Pose[], favoriteIds: ReadonlySet<string>): Pose[] {
  const rank = (pose: Pose) => (favoriteIds.has(pose.id) ? 0 : 1)
  return poses.toSorted((a, b) => rank(a) - rank(b) || a.order_index - b.order_index)
}
