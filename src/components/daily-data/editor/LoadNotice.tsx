/*
 * Shows a status message with an Undo and a Dismiss button. It keeps no state: both buttons only
 * call back, so the parent decides when the notice goes. The status role lets screen readers
 * announce it without moving focus.
 */
import { X } from 'lucide-react'
import { Button } from '@/components/ui/Button'

interface LoadNoticeProps {
  text: string
  onUndo: () => void
  onDismiss: () => void
}

/** Says that the list was replaced, and takes it back. */
export const LoadNotice = ({ text, onUndo, onDismiss }: LoadNoticeProps) => (
  <div
    role="status"
    className="flex shrink-0 flex-wrap items-center gap-2 rounded-control bg-info/11 py-1 pr-1 pl-3 text-dense text-info"
  >
    <p className="min-w-0 flex-1 basis-52 py-1">{text}</p>
    <Button variant="ghost" size="sm" onClick={onUndo}>
      Undo
    </Button>
    <Button variant="ghost" size="icon-sm" aria-label="Dismiss" onClick={onDismiss}>
      <X />
    </Button>
  </div>
)
