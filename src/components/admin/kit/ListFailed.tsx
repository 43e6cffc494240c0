import type { UseQueryResult } from '@tanstack/react-query'
import { Card } from '@/components/ui/Card'
import { LoadFailed } from '@/components/ui/LoadFailed'

/** Above a list whose rows could not be loaded; nothing otherwise. */
export const ListFailed = ({ query, what }: { query: UseQueryResult<unknown>; what: string }) =>
  query.isError && (
    <Card>
      <LoadFailed what={what} error={query.error} busy={query.isFetching} onRetry={query.refetch} />
    </Card>
  )
