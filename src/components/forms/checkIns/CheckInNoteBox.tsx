/*
 * Shows the note of a check-in either as an editor or as stored text with an Edit button. The note
 * object from useCheckInNote holds both sides: text is the draft, stored is the query. A draft of
 * null means that nobody is writing, so setting text switches between the two views, and Cancel
 * does so by setting it to null.
 */
import { useLayoutEffect, useRef } from 'react'
import { Button } from '@/components/ui/Button'
import { ChangedElsewhereDialog } from '@/components/ui/editing/ChangedElsewhereDialog'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Textarea } from '@/components/ui/Textarea'
import type { useCheckInNote } from '@/hooks/forms/useCheckInNote'
import { cn } from '@/lib/base/classes'

/** The box is at the foot of the screen, where the assistant's button floats in the corner. */
const BESIDE_ASSISTANT = 'pr-11'

interface CheckInNoteBoxProps {
  note: ReturnType<typeof useCheckInNote>
  /**
   * Gates both the editor and the Edit button. Without it a draft is passed over and the stored
   * note shows instead.
   */
  canEdit: boolean
}

/** The coach's own note below a check-in: being written, as it is stored, or nothing. */
export function CheckInNoteBox({ note, canEdit }: CheckInNoteBoxProps) {
  const { stored, text } = note
  // The test is against null because an empty string is still an open editor. It precedes the load
  // error, so a failed load does not take away a draft in progress.
  if (text !== null && canEdit) return <NoteEditor note={note} text={text} />
  if (stored.isLoadingError) {
    return <LoadFailed what="The note" inline onRetry={stored.refetch} busy={stored.isFetching} />
  }
  if (!stored.data) return null
  // Only an explicit false in can_change hides Edit; a missing value leaves the button to canEdit
  // alone.
  return (
    <section
      aria-label="Check-in note"
      data-testid="checkin-note-saved"
      className={cn('flex items-start gap-3', BESIDE_ASSISTANT)}
    >
      <div className="min-w-0 flex-1">
        <h3 className="text-muted-foreground text-xs">Check-in note saved</h3>
        <p className="mt-0.5 max-h-32 overflow-y-auto whitespace-pre-line text-dense [overflow-wrap:anywhere]">
          {stored.data.content}
        </p>
      </div>
      {canEdit && stored.data.can_change !== false && (
        <Button data-testid="checkin-note-edit" variant="outline" size="sm" onClick={() => note.write()}>
          Edit
        </Button>
      )}
    </section>
  )
}

function NoteEditor({ note, text }: { note: CheckInNoteBoxProps['note']; text: string }) {
  // A change of caretMoves is what runs the effect below again, so typing, which changes only
  // text, does not move the caret.
  const { caretMoves, isSaving } = note
  const field = useRef<HTMLTextAreaElement>(null)
  // One row more than the text has lines, held between 3 and 8: one line gives 2 and so 3, four
  // lines give 5, ten give 11 and so 8. Only line breaks count, not lines that wrap.
  const rows = Math.min(8, Math.max(3, text.split('\n').length + 1))

  // An editor that was left open shows without taking the focus.
  useLayoutEffect(() => {
    const area = field.current
    if (!area || caretMoves === 0) return
    area.focus()
    // Start and end are the same, so the caret lands behind the last character with nothing
    // selected.
    area.setSelectionRange(area.value.length, area.value.length)
    area.scrollTop = area.scrollHeight
  }, [caretMoves])

  return (
    <section aria-label="Check-in note" data-testid="checkin-note-box" className="flex flex-col gap-2">
      {note.conflict && <ChangedElsewhereDialog {...note.conflict} />}
      <h3 className="font-semibold text-dense">Check-in note</h3>
      <Textarea
        ref={field}
        aria-label="Check-in note"
        data-testid="checkin-note-text"
        rows={rows}
        value={text}
        readOnly={isSaving}
        placeholder="One note for this check-in. Press + Note beside an answer to add a line."
        onChange={(event) => note.setText(event.target.value)}
        className="min-h-0"
      />
      <div className={cn('flex justify-end gap-2', BESIDE_ASSISTANT)}>
        <Button variant="outline" size="sm" disabled={isSaving} onClick={() => note.setText(null)}>
          Cancel
        </Button>
        <Button data-testid="checkin-note-save" size="sm" disabled={!text.trim()} busy={isSaving} onClick={note.save}>
          Save note
        </Button>
      </div>
    </section>
  )
}
