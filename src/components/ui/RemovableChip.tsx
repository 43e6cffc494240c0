import { X } from 'lucide-react'
import { Badge } from './Badge'

/** One of several things chosen, with a cross that takes it away again. */
export const RemovableChip = ({ label, onRemove }: { label: string; onRemove: () => void }) => (
  <Badge data-item className="max-w-full pr-1 touch:h-9 touch:pl-3 phone:text-sm">
    <span className="truncate">{label}</span>
    <button
      type="button"
      aria-label={`Remove ${label}`}
      onClick={onRemove}
      className="finger-margin relative flex size-4 items-center justify-center rounded-full hover:bg-border touch:size-7"
    >
      <X />
    </button>
  </Badge>
)
