/*
 * Supplies the drag handle and the icon button for blocks on the canvas; both pass further props
 * to the button they draw, and the handle also turns keys into moves by one place.
 */
import { GripVertical } from 'lucide-react'
import type { ComponentProps, KeyboardEvent } from 'react'
import { Button } from '@/components/ui/Button'
import { cn } from '@/lib/base/classes'

interface DragHandleProps extends ComponentProps<'button'> {
  /** "question" */
  itemName: string
  /** How it is moved: "press and hold". */
  how?: string
  onNudge: (delta: 1 | -1) => void
}

/** Where a block is taken to drag it. With the focus on it, Alt and the arrow keys move the block. */
export function DragHandle({
  itemName,
  how = 'Alt + arrow keys move it',
  onNudge,
  className,
  ...props
}: DragHandleProps) {
  function handleKeyDown(event: KeyboardEvent) {
    // Other keys give undefined and are left alone, as are arrows without Alt. Alt and ArrowUp
    // call onNudge(-1); preventing the default stops the browser's own reaction to the key.
    const delta = { ArrowUp: -1 as const, ArrowDown: 1 as const }[event.key]
    if (!event.altKey || !delta) return
    event.preventDefault()
    onNudge(delta)
  }
  return (
    <button
      type="button"
      aria-label={`Drag ${itemName} (${how})`}
      className={cn(
        'finger-margin relative flex h-7 w-5 shrink-0 cursor-grab touch-manipulation select-none items-center justify-center rounded-control text-muted-foreground [-webkit-touch-callout:none] hover:bg-accent',
        className,
      )}
      {...props}
      data-keeps-selection
      onKeyDown={handleKeyDown}
    >
      <GripVertical aria-hidden className="size-4" />
    </button>
  )
}

/**
 * The label serves as both accessible name and tooltip, since the content is usually an icon.
 * Props come last, so a caller can replace the variant or size, while className is merged.
 */
export function BlockButton({ label, className, ...props }: ComponentProps<typeof Button> & { label: string }) {
  return (
    <Button
      variant="ghost"
      size="icon-sm"
      aria-label={label}
      title={label}
      className={cn('text-muted-foreground', className)}
      {...props}
    />
  )
}
