import type { UseQueryResult } from '@tanstack/react-query'
import type { ReactNode } from 'react'
import { Card } from '@/components/ui/Card'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Spinner } from '@/components/ui/Spinner'

interface AdminQueryProps<Data> {
  query: UseQueryResult<Data>
  /** What is missing after a failure, as it begins a sentence. */
  what: string
  children: (data: Data) => ReactNode
}

/** A report in its three states. A failed refresh leaves the last one on screen. */
export function AdminQuery<Data>({ query, what, children }: AdminQueryProps<Data>) {
  if (query.data !== undefined) return children(query.data)
  return (
    <Card className="p-4">
      {query.isError ? (
        <LoadFailed what={what} error={query.error} busy={query.isFetching} onRetry={query.refetch} />
      ) : (
        <p className="flex items-center justify-center gap-2 py-8 text-muted-foreground text-sm">
          <Spinner />
          Loading
        </p>
      )}
    </Card>
  )
}
