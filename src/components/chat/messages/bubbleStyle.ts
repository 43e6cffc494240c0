import { cn } from '@/lib/base/classes'

/** The box that a message stands in: the viewer's own side in the strong colour. */
export const bubbleClass = (mine: boolean, isActiveHit = false) =>
  cn(
    'min-w-0 rounded-panel px-3 py-2 text-sm phone:text-roomy',
    mine ? 'rounded-br-[4px] bg-primary text-primary-foreground' : 'rounded-bl-[4px] bg-muted text-foreground',
    isActiveHit && HIT_RING_CLASS,
  )

export const HIT_RING_CLASS = 'ring-2 ring-chart-4 ring-offset-2 ring-offset-card'

/** The button for a reaction waits for the pointer or the keyboard; where there is no pointer it always shows. */
export const PICKER_CLASS =
  'border-transparent bg-transparent opacity-0 transition-opacity focus-visible:opacity-100 group-hover/message:opacity-100 data-[state=open]:opacity-100 touch:opacity-100'
