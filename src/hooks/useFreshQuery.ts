import { type QueryKey, type UseQueryOptions, useQuery } from '@tanstack/react-query'

/**
 * For an editor that replaces a whole record: reads it again when the editor opens, whatever the cache holds. `fresh`
 * is undefined until that has succeeded.
 */
export function useFreshQuery<Data, Key extends QueryKey>(options: UseQueryOptions<Data, Error, Data, Key>) {
  const query = useQuery({ ...options, refetchOnMount: 'always' })
  return { ...query, fresh: query.isFetchedAfterMount && query.isSuccess ? query.data : undefined }
}
