interface Query {
  isError: boolean
  isLoading: boolean
  isFetching: boolean
  /** How often it failed for good. */
  errorUpdateCount: number
  data: unknown
  refetch: () => Promise<unknown>
}

/** What a view of several queries needs to say which part is missing, and to try again. */
export function queryGroup<Name extends string>(queries: Record<Name, Query>) {
  const all = Object.values<Query>(queries)
  // One that is tried again reads as loading, but its part is missing until it has come.
  const isMissing = ({ data, errorUpdateCount }: Query) => data === undefined && errorUpdateCount > 0
  return {
    /** For the first time. Another try must not take away the parts that are there. */
    isLoading: all.some((query) => query.isLoading && !isMissing(query)),
    /** Whether a part is missing because it could not be loaded, so that it must not read as empty. */
    hasFailed: (name: NoInfer<Name>) => isMissing(queries[name]),
    isRetrying: all.some((query) => query.isFetching && isMissing(query)),
    retry: () => Promise.all(all.map((query) => query.isError && query.refetch())),
  }
}
