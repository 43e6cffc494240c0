import { useEffect } from 'react'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Textarea } from '@/components/ui/Textarea'
import { useKeptInput } from '@/hooks/editing/useKeptInput'
import { useSaveChain } from '@/hooks/editing/useSaveChain'
import { useRoadmapWeekNotes } from '@/hooks/goals/useRoadmapSettings'
import { WEEK_NOTE_COLUMN, weekNoteFor } from '@/lib/goals/roadmap/notes'
import type { WeekStats } from '@/lib/training-log/statistics'

interface WeekNoteFieldProps {
  clientId: string
  orgId: string
  week: WeekStats
}

const SAVE_AFTER_MS = 800
/** Nothing typed: the stored note stands there. `over` is the note that the text was begun on. */
const UNTOUCHED = () => ({ text: null as string | null, over: '' })

/** The coach's note on a week. It saves itself, also when the drawer closes. */
export function WeekNoteField({ clientId, orgId, week }: WeekNoteFieldProps) {
  const { notes, isLoading, isFailed, reload, upsertNote } = useRoadmapWeekNotes(clientId, orgId)
  const note = weekNoteFor(notes, WEEK_NOTE_COLUMN, week)
  // A note written when the client's weeks began on another day keeps its own.
  const week_start_date = note?.week_start_date ?? week.week_start
  const stored = note?.value ?? ''
  const name = `week-note:${clientId}:${week_start_date}`
  // What could not be stored is there again when the week is opened again.
  const { values, change } = useKeptInput(name, UNTOUCHED)
  const text = values.text ?? stored

  const { loaded, isDirty } = useSaveChain({
    value: text,
    recordKey: name,
    autoSaveDelay: SAVE_AFTER_MS,
    save: (value, seen) =>
      upsertNote.mutateAsync({ week_start_date, column_key: WEEK_NOTE_COLUMN, value, was: { value: seen } }),
    failed: 'Failed to save the note',
  })
  const isLoaded = !isLoading && !isFailed
  useEffect(() => {
    if (!isLoaded) return
    const isUnsent = values.text !== null && values.text !== stored
    // A text that is there again must not replace what somebody else has written since.
    if (!isDirty()) loaded(isUnsent ? values.over : stored)
    if (values.text === stored) change({ text: null })
  }, [isLoaded, stored, values, loaded, isDirty, change])

  if (isFailed) return <LoadFailed inline what="The notes" onRetry={reload} />
  return (
    <Textarea
      rows={3}
      maxLength={20_000}
      aria-label="Coach note"
      disabled={isLoading}
      value={text}
      onChange={({ target }) =>
        change((last) => ({ text: target.value, over: last.text === null ? stored : last.over }))
      }
    />
  )
}
