/*
 * Holds the grid classes for a library's cards and draws placeholder cards in that same grid, so
 * that cards laid out with these classes fall into the same columns.
 */
import { Card } from '../Card'
import { Skeleton } from '../Skeleton'

/** The columns of a library's cards. */
export const LIBRARY_GRID_CLASS = 'grid grid-cols-2 gap-3 md:grid-cols-3 lg:grid-cols-4 xl:grid-cols-5 2xl:grid-cols-6'

/** The shape of a library while it loads. */
export function LibrarySkeletonGrid({ count = 6, pictures = false }: { count?: number; pictures?: boolean }) {
  // The status role announces the grid as 'Loading'. The index will do as a key, as the
  // placeholders have no state and never change order.
  return (
    <div className={LIBRARY_GRID_CLASS} role="status" aria-label="Loading">
      {Array.from({ length: count }, (_, at) => (
        <Card key={at} className="overflow-hidden">
          {pictures && <Skeleton className="aspect-video rounded-none" />}
          <div className="flex flex-col gap-3 p-3">
            {!pictures && <Skeleton className="size-8" />}
            <Skeleton className="h-4 w-3/4" />
            <Skeleton className="h-3 w-full" />
            {pictures && <Skeleton className="h-5 w-16 rounded-full" />}
          </div>
        </Card>
      ))}
    </div>
  )
}
