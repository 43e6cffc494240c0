/*
 * Draws one button for each widget size and one that removes the widget. It keeps no state: the
 * pressed button follows from `size`, and choices go out through the callbacks.
 */
import { X } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import { cn } from '@/lib/base/classes'
import { WIDGET_SIZE_TITLES, WIDGET_SIZES, type WidgetSize } from '@/lib/home/layout'

interface WidgetEditControlsProps {
  size: WidgetSize
  minSize?: WidgetSize
  onSize: (size: WidgetSize) => void
  onRemove: () => void
}

/** In the header of a widget while the board is arranged. */
export function WidgetEditControls({ size, minSize = 'S', onSize, onRemove }: WidgetEditControlsProps) {
  return (
    <>
      <fieldset aria-label="Widget size" className="flex rounded-control border border-input p-0.5">
        {WIDGET_SIZES.map((one, rank) => {
          // Relies on `WIDGET_SIZES` running from small to large. With a minimum at index 1, rank
          // 0 is too small and rank 1 is allowed.
          const isTooSmall = rank < WIDGET_SIZES.indexOf(minSize)
          // `aria-disabled` blocks nothing by itself, so a size that is too small is made inert by
          // hand: it has no click handler, is left out of the tab order, and cancels mouse down so
          // that a press doesn't focus it.
          return (
            <button
              key={one}
              type="button"
              aria-pressed={one === size}
              // Not `disabled`: then no browser would show why.
              aria-disabled={isTooSmall}
              tabIndex={isTooSmall ? -1 : undefined}
              title={isTooSmall ? 'This card needs at least two thirds to show everything' : WIDGET_SIZE_TITLES[one]}
              onClick={isTooSmall ? undefined : () => onSize(one)}
              onMouseDown={isTooSmall ? (event) => event.preventDefault() : undefined}
              className={cn(
                'flex size-6 items-center justify-center rounded-[5px] font-medium text-muted-foreground text-xs phone:size-10 touch:size-10',
                one === size && 'bg-primary text-primary-foreground',
                isTooSmall ? 'cursor-not-allowed opacity-35' : one !== size && 'hover:bg-accent',
              )}
            >
              {one}
            </button>
          )
        })}
      </fieldset>
      <Button
        variant="ghost"
        size="icon-sm"
        title="Remove widget"
        aria-label="Remove widget"
        onClick={onRemove}
        className="text-muted-foreground phone:size-10"
      >
        <X />
      </Button>
    </>
  )
}
