import { Redo2, Undo2 } from 'lucide-react'
import { createPortal } from 'react-dom'
import { cn } from '@/lib/base/classes'
import type { PhoneEditorState } from './phoneEditor'

interface UndoPillProps {
  history: PhoneEditorState['workoutHistory']
  bottom: string
  /** Stands in the corner itself, where there is no round button. */
  inCorner: boolean
}

/** Undo and redo within reach of the thumb, beside the button that adds; there once there is something to take back. */
export function UndoPill({ history, bottom, inCorner }: UndoPillProps) {
  const { undo, redo, canUndo, canRedo } = history
  if (!canUndo && !canRedo) return null
  const buttonClass =
    'flex size-11 items-center justify-center rounded-full active:bg-accent disabled:text-muted-foreground/50'
  return createPortal(
    <div
      className={cn(
        'fixed z-30 flex rounded-full border border-border bg-popover shadow-float',
        inCorner ? 'right-[calc(1rem+var(--safe-right))]' : 'right-[calc(5.25rem+var(--safe-right))]',
      )}
      // In line with the middle of the round button, which is 56 pixels high.
      style={{ bottom: `calc(${bottom} + 5px)` }}
    >
      <button type="button" aria-label="One step back" disabled={!canUndo} onClick={undo} className={buttonClass}>
        <Undo2 className="size-5" />
      </button>
      <button type="button" aria-label="One step forward" disabled={!canRedo} onClick={redo} className={buttonClass}>
        <Redo2 className="size-5" />
      </button>
    </div>,
    document.body,
  )
}
