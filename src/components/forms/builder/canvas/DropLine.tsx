/*
 * Draws the drop mark of one block. It asks, by the target's key, which side a release would land
 * on, and turns "before" or "after" into a thin line and "inside" into a ring over the whole
 * block.
 */
import { cn } from '@/lib/base/classes'
import { type BuilderDropTarget, dropTargetKey } from '@/lib/forms/builder/dropPlacement'
import { useDropSide } from '../builderContext'

/** Shows on a block where a release would put what is dragged. */
export function DropLine({ target }: { target: BuilderDropTarget }) {
  const side = useDropSide(dropTargetKey(target))
  // The mark exists only while this target has a side.
  if (!side) return null
  return (
    <div
      data-drop-line={side}
      className={cn(
        'pointer-events-none absolute z-10',
        side === 'inside' && 'inset-0 rounded-card bg-primary/5 ring-2 ring-primary',
        side !== 'inside' &&
          'inset-x-0 h-0.5 bg-primary before:absolute before:-top-[3px] before:left-0 before:size-2 before:rounded-full before:bg-primary',
        side === 'before' && '-top-1',
        side === 'after' && '-bottom-1',
      )}
    />
  )
}
