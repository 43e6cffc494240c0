import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import { useAuth } from '@/hooks/core/useAuth'
import { clientNotesChanged } from '@/lib/client/cache'
import { readStored, store } from '@/lib/core/browserStorage'
import { reportFailure } from '@/lib/core/failures'
import { type QuotedAnswer, quoteAnswer, saveCheckInNote } from '@/lib/forms/api'
import { checkInNoteQuery } from '@/lib/forms/cache'

export const useSaveCheckInNote = (submissionId: string) => {
  const cache = useQueryClient()
  return useMutation({
    mutationFn: (content: string) => saveCheckInNote(submissionId, content),
    meta: { failed: 'The note could not be saved.' },
    onSuccess: (note) => {
      cache.setQueryData(checkInNoteQuery(submissionId).queryKey, note)
      void clientNotesChanged(note.client_id)
    },
  })
}

/** Words a line for the note from one answer. */
export const useCheckInAnswerQuote = (submissionId: string) =>
  useMutation({
    mutationFn: (answer: QuotedAnswer) => quoteAnswer(submissionId, answer),
    meta: { unreported: 'It never fails' },
  })

/** The coach's one note on a check-in, and what is being written to it: that stays when they look at another one. */
export function useCheckInNote(submissionId: string) {
  const cache = useQueryClient()
  const query = checkInNoteQuery(submissionId)
  const stored = useQuery(query)
  const save = useSaveCheckInNote(submissionId)
  const key = `check-in-note:${useAuth().user?.id}:${submissionId}`
  /** Null while nothing is being written. */
  const [text, setText] = useState(() => readStored(key))
  /** Counts how often the cursor was asked to stand at the end. */
  const [caretMoves, setCaretMoves] = useState(0)
  useEffect(() => void store(key, text || null), [key, text])

  return {
    stored,
    text,
    setText,
    caretMoves,
    isSaving: save.isPending,
    /**
     * Opens the editor, on the stored note unless something is written already: saving replaces the whole of it, so it
     * must be known. With a change it goes on from what is in the editor, also from nothing. Returns whether it is open.
     */
    write: async (change?: (note: string) => string): Promise<boolean> => {
      try {
        const saved = (await cache.ensureQueryData(query))?.content ?? ''
        setText((written) => (change ? change(written ?? saved) : written?.trim() ? written : saved))
        setCaretMoves((count) => count + 1)
        return true
      } catch (error) {
        reportFailure(error, { failed: 'The note could not be loaded.' })
        return false
      }
    },
    save: () =>
      save.mutateAsync(text!.trim()).then(
        () => {
          // Another check-in may be on screen by now.
          store(key, null)
          setText(null)
        },
        () => {
          // Told already; the text stays.
        },
      ),
  }
}
