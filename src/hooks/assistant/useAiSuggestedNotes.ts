import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { toast } from '@/hooks/toast'
import { acceptAiNote, requestAiNoteSuggestions, sendAiFeedback } from '@/lib/assistant/api'
import { suggestedNotesChanged, suggestedNotesQuery } from '@/lib/assistant/cache'
import { errorMessageOr, isAiSilencedError } from '@/lib/assistant/errors'
import type { AiDecision } from '@/lib/assistant/records'
import { reportAiFailure, TOLD_AS_AI_FAILURE } from './aiFailure'

/** Notes that the AI proposes for a client's file. */
export const useAiSuggestedNotes = (clientId: string | null | undefined) =>
  useQuery(suggestedNotesQuery(clientId ?? ''))

/** Has the AI look for notes worth keeping. */
export const useSuggestNotes = (clientId: string) =>
  useMutation({
    mutationFn: ({ force = false }: { force?: boolean }) => requestAiNoteSuggestions(clientId, force),
    meta: TOLD_AS_AI_FAILURE,
    onSuccess: (found) => {
      if (found.length === 0) toast.info('Nothing durable to add this time.')
      return suggestedNotesChanged(clientId)
    },
    onError: (error) => {
      if (isAiSilencedError(error)) toast.info(errorMessageOr(error, 'Note suggestions are muted for you.'))
      else reportAiFailure(error, 'Could not suggest notes.')
    },
  })

export interface NoteDecision {
  suggestionId: string
  action: AiDecision
  edited?: { title: string; content: string }
}

/** Adds a suggested note to the client's file, or rejects it. */
export function useResolveNoteSuggestion(clientId: string) {
  const cache = useQueryClient()
  return useMutation({
    mutationFn: async ({ suggestionId, action, edited }: NoteDecision) => {
      const feedback = { suggestion_id: suggestionId, action, edited_fields: edited }
      if (action === 'rejected') return void (await sendAiFeedback(feedback))
      await acceptAiNote(suggestionId, edited)
      // The note is in the file now. That the AI doesn't learn from it is no failure of the coach's.
      await sendAiFeedback(feedback).catch(() => {})
    },
    meta: { failed: 'Could not save that note.' },
    onSuccess: (_, { suggestionId, action }) => {
      if (action !== 'rejected') toast.success('Added to the client file.')
      const remaining = (notes: { id: string }[] | undefined) => notes?.filter(({ id }) => id !== suggestionId)
      cache.setQueryData(suggestedNotesQuery(clientId).queryKey, (notes) => remaining(notes) as typeof notes)
      return suggestedNotesChanged(clientId)
    },
  })
}
