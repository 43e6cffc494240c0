import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useCallback, useState } from 'react'
import { useAuth } from '@/hooks/core/useAuth'
import { useKeptInput } from '@/hooks/editing/useKeptInput'
import { clientNotesChanged } from '@/lib/client/cache'
import type { ApiError } from '@/lib/core/apiError'
import { readStored, readStoredJson, store } from '@/lib/core/browserStorage'
import { isChangedElsewhere, replaceTheirs } from '@/lib/core/changedElsewhere'
import { Refusal, reportFailure, withdrawFailure } from '@/lib/core/failures'
import { type QuotedAnswer, quoteAnswer, saveCheckInNote } from '@/lib/forms/api'
import { checkInNoteQuery } from '@/lib/forms/cache'

const useSaveCheckInNote = (submissionId: string) => {
  const cache = useQueryClient()
  return useMutation({
    mutationFn: ({ text, before }: Draft) => saveCheckInNote(submissionId, text!.trim(), before),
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

interface Draft {
  /** Null while nothing is being written. */
  text: string | null
  /** The note that the editor was opened on. */
  before: string
}

const NOTHING: Draft = { text: null, before: '' }

function keptDraft(key: string): Draft {
  const kept = readStoredJson<Partial<Draft>>(key)
  // Once it was the text alone.
  return typeof kept?.text === 'string' ? { ...NOTHING, ...kept } : { ...NOTHING, text: readStored(key) }
}

/** The coach's one note on a check-in, and what is being written to it: that stays when they look at another one. */
export function useCheckInNote(submissionId: string) {
  const cache = useQueryClient()
  const query = checkInNoteQuery(submissionId)
  const stored = useQuery(query)
  const saving = useSaveCheckInNote(submissionId)
  const key = `check-in-note:${useAuth().user?.id}:${submissionId}`
  const { values: draft, change } = useKeptInput(
    key,
    useCallback(() => keptDraft(key), [key]),
  )
  const [conflict, setConflict] = useState<ApiError | null>(null)
  /** Counts how often the cursor was asked to stand at the end. */
  const [caretMoves, setCaretMoves] = useState(0)

  /** Also once another check-in is on screen: an answer may still be on its way into the note. */
  const edit = (next: (last: Draft) => Draft) =>
    change((last) => {
      const edited = next(last)
      const isUnsaved = edited.text !== null && edited.text !== edited.before
      store(key, isUnsaved ? JSON.stringify(edited) : null)
      return edited
    })

  async function save() {
    setConflict(null)
    try {
      await saving.mutateAsync(draft)
      edit(() => NOTHING)
    } catch (error) {
      // Other failures have been told. The text stays.
      if (!isChangedElsewhere(error)) return
      withdrawFailure(error)
      setConflict(error)
    }
  }

  return {
    stored,
    text: draft.text,
    setText: (text: string | null) => edit((last) => ({ ...last, text })),
    caretMoves,
    isSaving: saving.isPending,
    /**
     * Opens the editor on the note as it is by now, unless something is written already. With a change it goes on from
     * what is in the editor, also from nothing. Returns whether it is open.
     */
    write: async (change: (note: string) => string = (note) => note): Promise<boolean> => {
      try {
        const note = await cache.fetchQuery({ ...query, staleTime: 0 })
        if (note?.can_change === false) throw new Refusal('A colleague has written one meanwhile.')
        const before = note?.content ?? ''
        edit((last) => {
          const isWritten = last.text !== null && last.text !== last.before
          return isWritten ? { ...last, text: change(last.text!) } : { text: change(before), before }
        })
        setCaretMoves((count) => count + 1)
        return true
      } catch (error) {
        reportFailure(error, { failed: 'The note could not be opened.' })
        return false
      }
    },
    save,
    /** Set while the coach has to decide about what somebody else has written: see `ChangedElsewhereDialog`. */
    conflict: conflict && {
      kind: 'note',
      onClose: () => setConflict(null),
      onReplace: () => {
        replaceTheirs(conflict)
        void save()
      },
    },
  }
}
