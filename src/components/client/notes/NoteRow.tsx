/*
 * Draws one note or limitation as a row whose header unfolds the text, and defines the note's
 * shape and day format that the phone row shares. The row keeps no state: the list says whether it
 * is open and gets each click back through a callback. The buttons to edit and pin appear only in
 * an open row that may be changed.
 */
import { format, parseISO } from 'date-fns'
import { ChevronDown, Pencil, Pin } from 'lucide-react'
import type { ReactNode } from 'react'
import { Button } from '@/components/ui/Button'
import { cn } from '@/lib/base/classes'
import { firstTextLine } from '@/lib/client/pinnedFirst'

/** A note or a limitation. */
export interface WrittenNote {
  id: string
  /**
   * Null and '' are treated alike: the header says 'Untitled' and, while folded, adds the first
   * line of the text to tell such rows apart.
   */
  title?: string | null
  content?: string | null
  pinned?: boolean
  author?: { name: string } | null
  /**
   * Only an explicit false locks a note. Left out, it counts as changeable, so test it against
   * false and not for truth.
   */
  can_change?: boolean
  /**
   * An ISO timestamp, because noteDay reads it with parseISO.
   */
  created_at: string
}

/**
 * Gives the day in the reader's own time zone and without the year: '2024-03-05T23:30:00Z' is 'Mar
 * 5' in London and 'Mar 6' in Berlin. A text that isn't a date makes format throw.
 */
export const noteDay = (note: Pick<WrittenNote, 'created_at'>) => format(parseISO(note.created_at), 'MMM d')

interface NoteRowProps {
  note: WrittenNote
  /**
   * Drawn between title and date. Notes pass their category, limitations pass nothing.
   */
  badge?: ReactNode
  /** Of the sign that marks pinned ones. */
  pinClassName: string
  expanded: boolean
  onToggleExpand: () => void
  onEdit: () => void
  onQuickPin: () => void
}

/** One note on the desk. Its header shows and hides the text. */
export function NoteRow({ note, badge, pinClassName, expanded, onToggleExpand, onEdit, onQuickPin }: NoteRowProps) {
  const canChange = note.can_change !== false
  return (
    <li className="rounded-control border border-border">
      <button
        type="button"
        aria-expanded={expanded}
        onClick={onToggleExpand}
        className="flex min-h-10 w-full items-center gap-2 rounded-control px-3 py-2 text-left text-dense hover:bg-accent/40 touch:min-h-11"
      >
        {note.pinned && <Pin role="img" aria-label="Pinned" className={cn('size-3.5 shrink-0', pinClassName)} />}
        <span className="flex min-w-0 flex-1 items-baseline gap-2">
          <span className="wrap-anywhere font-medium">{note.title || 'Untitled'}</span>
          {!note.title && !expanded && (
            <span className="min-w-0 flex-1 truncate text-muted-foreground text-xs">{firstTextLine(note.content)}</span>
          )}
        </span>
        {badge}
        <span className="shrink-0 text-muted-foreground text-xs">
          {note.author && `${note.author.name} · `}
          {noteDay(note)}
        </span>
        <ChevronDown
          aria-hidden="true"
          className={cn('size-4 shrink-0 text-muted-foreground transition-transform', expanded && 'rotate-180')}
        />
      </button>
      {expanded && (
        <div className="flex items-end gap-2 px-3 pb-2">
          <p className="wrap-anywhere min-w-0 flex-1 whitespace-pre-line text-dense">{note.content}</p>
          {canChange && (
            <span role="group" aria-label={note.title || firstTextLine(note.content)} className="flex shrink-0 gap-1">
              <Button variant="ghost" size="icon-sm" aria-label="Edit" title="Edit" onClick={onEdit}>
                <Pencil />
              </Button>
              <Button
                variant="ghost"
                size="icon-sm"
                aria-label={note.pinned ? 'Unpin' : 'Pin'}
                title={note.pinned ? 'Unpin' : 'Pin'}
                aria-pressed={note.pinned ?? false}
                onClick={onQuickPin}
                className={cn(note.pinned && pinClassName)}
              >
                <Pin />
              </Button>
            </span>
          )}
        </div>
      )}
    </li>
  )
}
