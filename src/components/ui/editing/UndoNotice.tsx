import { X } from 'lucide-react'
import { cn } from '@/lib/base/classes'
import { Button } from '../Button'

interface UndoNoticeProps {
  text: string
  /** Nothing when there is nothing to go back to. */
  onUndo?: () => void
  /** The undoing is under way. */
  busy?: boolean
  onDismiss: () => void
  className?: string
}

/** Says in place what was just replaced, and takes it back. */
export const UndoNotice = ({ text, onUndo, busy, onDismiss, className }: UndoNoticeProps) => (
  <div
    role="status"
    className={cn(
      'flex shrink-0 flex-wrap items-center gap-2 rounded-control bg-info/11 py-1 pr-1 pl-3 text-dense text-info',
      className,
    )}
  >
    <p className="wrap-anywhere min-w-0 flex-1 basis-52 py-1">{text}</p>
    {onUndo && (
      <Button variant="ghost" size="sm" busy={busy} onClick={onUndo}>
        Undo
      </Button>
    )}
    <Button variant="ghost" size="icon-sm" aria-label="Dismiss" onClick={onDismiss}>
      <X />
    </Button>
  </div>
)
