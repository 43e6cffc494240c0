interface Query {
  isError: boolean
  data: unknown
  refetch: () => Promise<unknown>
}

/** What a view of several queries needs to say which part is missing, and to try again. */
export function queryGroup<Name extends string>(queries: Record<Name, Query>) {
  return {
    /** Whether a part is missing because it could not be loaded, so that it must not read as empty. */
    hasFailed: (name: NoInfer<Name>) => queries[name].isError && queries[name].data === undefined,
    retry: () => Promise.all(Object.values<Query>(queries).map((query) => query.isError && query.refetch())),
  }
}
