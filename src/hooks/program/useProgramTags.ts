import { useMutation, useQuery } from '@tanstack/react-query'
import { saveProgramTags } from '@/lib/program/api'
import { programTagsChanged, programTagsQuery } from '@/lib/program/cache'

/** The ids of a program's tags. Save them only once `isLoaded`: a list not read yet is empty. */
export function useProgramTags(programId?: string | null) {
  const { data, isLoading, isSuccess } = useQuery(programTagsQuery(programId ?? ''))
  const { mutateAsync, isPending } = useMutation({
    mutationFn: ([id, tagIds]: [programId: string, tagIds: string[]]) => saveProgramTags(id, tagIds),
    meta: { silent: true },
    onSuccess: (_, [id]) => void programTagsChanged(id),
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
