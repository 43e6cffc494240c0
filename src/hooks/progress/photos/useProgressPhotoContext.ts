import { useMutation, useQuery } from '@tanstack/react-query'
import { queryClient } from '@/lib/core/cache'
import { setProgressPhotoMark } from '@/lib/progress/api'
import { progressPhotoContextQuery } from '@/lib/progress/cache'
import { EMPTY_PHOTO_CONTEXT, type ProgressPhotoMark } from '@/lib/progress/photos/marks'

export interface MarkChange {
  date: string
  kind: ProgressPhotoMark['kind']
  on: boolean
}

/** What is known about the days of a client's photos, and the coach's marks on them. */
export function useProgressPhotoContext(clientId: string, enabled = true) {
  const query = progressPhotoContextQuery(clientId, enabled)
  const { data: context = EMPTY_PHOTO_CONTEXT, isLoading, isError, isFetching, refetch } = useQuery(query)
  const { mutate: setMark, isPending: marking } = useMutation({
    // One after another: each answer holds all marks.
    scope: { id: `progress-photo-marks:${clientId}` },
    mutationFn: ({ date, kind, on }: MarkChange) => setProgressPhotoMark(clientId, date, kind, on),
    meta: { failed: 'Failed to save the mark' },
    onSuccess: (marks) =>
      queryClient.setQueryData(query.queryKey, (last = EMPTY_PHOTO_CONTEXT) => ({ ...last, marks })),
  })
  return { context, isLoading, isError, isFetching, refetch, setMark, marking }
}
