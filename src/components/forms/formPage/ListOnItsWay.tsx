import { Card } from '@/components/ui/Card'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Skeleton } from '@/components/ui/Skeleton'

interface ListOnItsWayProps {
  what: string
  query: { isError: boolean; error: unknown; isFetching: boolean; refetch: () => unknown }
}

/** Stands where a list will be, or says that it could not be loaded. */
export const ListOnItsWay = ({ what, query }: ListOnItsWayProps) =>
  query.isError ? (
    <Card>
      <LoadFailed what={what} error={query.error} onRetry={query.refetch} busy={query.isFetching} />
    </Card>
  ) : (
    <Card role="status" aria-label="Loading" className="flex flex-col gap-3 p-4">
      {[1, 2, 3].map((line) => (
        <Skeleton key={line} className="h-10" />
      ))}
    </Card>
  )
