/*
 * Shows the notes as a one-line button and, while open, lays the editor over it. The text itself
 * belongs to the parent and passes straight through `value` and `onChange`; just the open state
 * lives here.
 */
import { NotebookPen } from 'lucide-react'
import { type FocusEvent, useState } from 'react'
import { cn } from '@/lib/base/classes'
import { notesToPlainText } from '@/lib/workout/notesText'
import { WorkoutNotesEditor } from './WorkoutNotesEditor'

/** The notes of a workout in one line; a click opens the editor over its place. */
export function WorkoutNotesField({
  value,
  onChange,
  className,
  popupClassName,
}: {
  value: string
  onChange: (notes: string) => void
  className?: string
  popupClassName?: string
}) {
  const [isOpen, setIsOpen] = useState(false)
  // Notes are stored as HTML or plain text, so the line needs them without markup. An empty result
  // brings up the muted hint instead.
  const preview = notesToPlainText(value)

  // Blur bubbles up from the text and the toolbar, so the editor closes just when focus lands
  // outside the section. With no new target `relatedTarget` is null, `contains` gives false, and
  // it closes too.
  function handleBlur(event: FocusEvent<HTMLElement>) {
    if (!event.currentTarget.contains(event.relatedTarget)) setIsOpen(false)
  }

  return (
    <div className={cn('relative min-w-0', className)}>
      <button
        type="button"
        aria-expanded={isOpen}
        onClick={() => setIsOpen(true)}
        className="flex h-9 w-full min-w-0 items-center gap-2 rounded-control border border-input bg-card px-3 text-left text-dense hover:bg-accent/40 max-[1599px]:pointer-fine:h-8 touch:h-11 phone:text-base"
      >
        <NotebookPen className="size-4 shrink-0 text-muted-foreground" aria-hidden />
        <span className={cn('truncate', !preview && 'text-muted-foreground')}>{preview || 'Add workout notes...'}</span>
      </button>
      {isOpen && (
        <section
          aria-label="Workout notes"
          tabIndex={-1}
          onBlur={handleBlur}
          className={cn('absolute top-0 left-0 z-40 w-full rounded-control shadow-float outline-none', popupClassName)}
        >
          <WorkoutNotesEditor value={value} onChange={onChange} autoFocus contentClassName="min-h-20 resize-y" />
        </section>
      )}
    </div>
  )
}
