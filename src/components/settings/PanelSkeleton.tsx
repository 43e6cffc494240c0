/*
 * Four bars in place of a panel that is loading, announced to screen readers as a status.
 */
import { Skeleton } from '@/components/ui/Skeleton'

export const PanelSkeleton = () => (
  <div role="status" aria-label="Loading" className="flex flex-col gap-3">
    {[1, 2, 3, 4].map((bar) => (
      <Skeleton key={bar} className="h-16" />
    ))}
  </div>
)
