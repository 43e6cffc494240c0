/*
 * Renders a name as a pill with a remove button; a long name is cut short with an ellipsis, while
 * the button keeps its size.
 */
import { X } from 'lucide-react'

export const SwapChip = ({ name, onRemove }: { name: string; onRemove: () => void }) => (
  <span className="inline-flex h-7 max-w-56 items-center gap-1 rounded-full border border-border bg-card pr-1 pl-2.5 text-xs">
    <span className="truncate">{name}</span>
    <button
      type="button"
      aria-label={`Remove ${name}`}
      onClick={onRemove}
      className="flex size-5 shrink-0 items-center justify-center rounded-full text-muted-foreground hover:bg-accent hover:text-foreground"
    >
      <X className="size-3" aria-hidden />
    </button>
  </span>
)
