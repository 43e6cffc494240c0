/*
 * Gives a widget's header its customise controls: two arrows to move it, a size switch and a
 * remove button. It keeps no layout state; place, count and size come in as props and each action
 * goes back through a callback. Its own work is to keep keyboard focus on a usable arrow when a
 * move reaches either end.
 */
import { ArrowDown, ArrowUp, X } from 'lucide-react'
import { type MouseEvent, useRef } from 'react'
import { Button } from '@/components/ui/Button'
import { WIDGET_SIZE_TITLES, WIDGET_SIZES, type WidgetSize } from '@/lib/home/layout'
import { SegmentedControl } from '../kit/SegmentedControl'

const SIZE_OPTIONS = WIDGET_SIZES.map((size) => ({ value: size, label: size, title: WIDGET_SIZE_TITLES[size] }))

interface DashboardWidgetControlsProps {
  /** Place in the shown order. */
  index: number
  count: number
  size: WidgetSize
  /**
   * A step relative to the present place: -1 towards the start, 1 towards the end.
   */
  onMove: (delta: -1 | 1) => void
  onSize: (size: WidgetSize) => void
  onRemove: () => void
}

/** In the header of a widget while the dashboard is customised. */
export function DashboardWidgetControls(props: DashboardWidgetControlsProps) {
  const { index, count, size, onMove, onSize, onRemove } = props
  const arrows = useRef<HTMLSpanElement>(null)

  // Returns a click handler for one direction, so both arrows share the logic.
  const move = (delta: -1 | 1) => (event: MouseEvent<HTMLButtonElement>) => {
    const place = index + delta
    // With four widgets, moving the one at index 2 later gives place 3, which equals 4 - 1, so the
    // end is reached.
    const isLastStep = place === 0 || place === count - 1
    // The pressed arrow is about to be disabled, which would take the focus from a keyboard user.
    if (isLastStep && count > 2) {
      // The span holds just the two arrows, so the one that wasn't pressed takes the focus.
      for (const arrow of arrows.current?.querySelectorAll('button') ?? []) {
        if (arrow !== event.currentTarget) {
          arrow.disabled = false
          arrow.focus()
        }
      }
    }
    // Comes after the focus has moved, since the new place disables the pressed arrow.
    onMove(delta)
  }

  return (
    <>
      <span ref={arrows} className="flex">
        <IconButton label="Move earlier" disabled={index === 0} onClick={move(-1)}>
          <ArrowUp />
        </IconButton>
        <IconButton label="Move later" disabled={index === count - 1} onClick={move(1)}>
          <ArrowDown />
        </IconButton>
      </span>
      <SegmentedControl label="Size" size="xs" value={size} options={SIZE_OPTIONS} onChange={onSize} />
      <IconButton label="Remove from dashboard" onClick={onRemove}>
        <X />
      </IconButton>
    </>
  )
}

/**
 * One label serves as tooltip and accessible name, as an icon has no text. Remaining props are
 * spread last, so a className passed in would replace the one set here rather than add to it.
 */
const IconButton = ({ label, ...props }: React.ComponentProps<typeof Button> & { label: string }) => (
  <Button
    variant="ghost"
    size="icon-sm"
    title={label}
    aria-label={label}
    className="text-muted-foreground [&_svg]:size-3.5"
    {...props}
  />
)
