import { Card } from '@/components/ui/Card'
import { Skeleton } from '@/components/ui/Skeleton'

/** A list on its way. */
export const LoadingLines = () => (
  <Card role="status" aria-label="Loading" className="flex flex-col gap-3 p-4">
    {[1, 2, 3].map((line) => (
      <Skeleton key={line} className="h-10" />
    ))}
  </Card>
)
