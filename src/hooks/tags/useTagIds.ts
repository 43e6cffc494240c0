import { type QueryKey, type UseQueryOptions, useMutation, useQuery } from '@tanstack/react-query'

interface TagIdsCalls<Key extends QueryKey> {
  query: UseQueryOptions<string[], Error, string[], Key>
  save: (recordId: string, tagIds: string[]) => Promise<void>
  /** The record's tags are others now. */
  changed: (recordId: string) => unknown
}

/** The ids of a record's tags. Save them only once `isLoaded`: a list not read yet is empty. */
export function useTagIds<Key extends QueryKey>({ query, save, changed }: TagIdsCalls<Key>) {
  const { data, isLoading, isSuccess } = useQuery(query)
  const { mutateAsync, isPending } = useMutation({
    mutationFn: ([id, tagIds]: [recordId: string, tagIds: string[]]) => save(id, tagIds),
    meta: { failed: 'Failed to save tags' },
    onSuccess: (_, [id]) => void changed(id),
  })
  return {
    tagIds: data ?? [],
    isLoading,
    isLoaded: isSuccess,
    /** Takes the id too: a first save makes it. */
    saveTags: (id: string, tagIds: string[]) => mutateAsync([id, tagIds]),
    isSaving: isPending,
  }
}
