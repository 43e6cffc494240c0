import { hashKey, type QueryKey, type UseQueryOptions, useQuery } from '@tanstack/react-query'
import { useState } from 'react'

/**
 * For an editor that replaces a whole record: reads it again when the editor opens, whatever the cache holds. `fresh`
 * is undefined until that has succeeded. From then on it stays, also when a later read fails: without it the editor
 * would go, and what was typed there.
 */
export function useFreshQuery<Data, Key extends QueryKey>(options: UseQueryOptions<Data, Error, Data, Key>) {
  // An open editor that goes to another record and back at once would wait for a read that never comes.
  const query = useQuery({ ...options, refetchOnMount: 'always', staleTime: 0 })
  const key = hashKey(options.queryKey)
  const isRead = query.isFetchedAfterMount && query.isSuccess
  const [known, setKnown] = useState({ key, isRead })
  if (known.key !== key || (isRead && !known.isRead)) setKnown({ key, isRead })
  const isFresh = isRead || (known.key === key && known.isRead)
  return { ...query, fresh: isFresh ? query.data : undefined }
}
