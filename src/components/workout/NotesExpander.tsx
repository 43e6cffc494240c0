/*
 * Shows a button that folds a text out and in again, and draws nothing at all when the text is
 * empty. The text is mounted only while it is open, so ProgramTextView does not parse it before
 * somebody asks for it.
 */
import { ChevronDown, NotebookPen } from 'lucide-react'
import { useState } from 'react'
import { cn } from '@/lib/base/classes'
import { isEmptyHtml } from '@/lib/base/html'
import { ProgramTextView } from './ProgramTextView'

/** Notes that stay out of the way until somebody wants to read them. Nothing where there are none. */
export function NotesExpander({
  value,
  label = 'Notes',
  className,
}: {
  value: string | null | undefined
  label?: string
  className?: string
}) {
  const [isOpen, setIsOpen] = useState(false)
  // Has to stay below useState: React needs the same hooks on each render, and the value may turn
  // from empty to filled while this is mounted.
  if (isEmptyHtml(value)) return null
  return (
    <div className={className}>
      <button
        type="button"
        aria-expanded={isOpen}
        onClick={() => setIsOpen(!isOpen)}
        className="flex min-h-9 w-full items-center gap-2 rounded-control px-2 text-left font-medium text-dense hover:bg-accent/60 touch:min-h-11 phone:text-roomy"
      >
        <NotebookPen className="size-4 shrink-0 text-muted-foreground" aria-hidden />
        <span className="flex-1">{label}</span>
        <ChevronDown
          className={cn('size-4 text-muted-foreground transition-transform duration-150', isOpen && 'rotate-180')}
          aria-hidden
        />
      </button>
      {isOpen && (
        <ProgramTextView
          value={value}
          className="px-2 pt-1 pb-2 transition-[opacity,translate] duration-150 starting:-translate-y-1 starting:opacity-0"
        />
      )}
    </div>
  )
}
