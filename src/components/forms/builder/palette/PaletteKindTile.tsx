/*
 * Offers one palette entry as a button that adds it on click or carries it into the form by drag.
 * Both ways hand over an array with one item that the entry's `create` builds.
 */
import { cn } from '@/lib/base/classes'
import type { NewFormField } from '@/lib/forms/questionKinds'
import { usePaletteDrag } from '../BuilderDragDrop'
import { formIcon } from '../icons'
import type { PaletteEntry } from './contentBlocks'

/** One kind of question or text block. */
export function PaletteKindTile({ entry, onAdd }: { entry: PaletteEntry; onAdd: (items: NewFormField[]) => void }) {
  const { label, icon, create } = entry
  // The drag id is built from the label, so two tiles with equal labels would share one id.
  const { dragProps, isDragging } = usePaletteDrag(`palette-kind-${label}`, {
    source: 'palette',
    drag: 'question',
    label,
    items: [create()],
  })
  const Icon = formIcon(icon)
  return (
    <button
      type="button"
      {...dragProps}
      onClick={() => onAdd([create()])}
      className={cn(
        'flex min-h-9 min-w-0 touch-manipulation items-center gap-2 rounded-control border border-border bg-card px-2.5 py-1.5 text-left text-dense transition-colors hover:bg-accent/60 touch:min-h-11',
        isDragging && 'opacity-40',
      )}
    >
      <Icon aria-hidden className="size-4 shrink-0 text-muted-foreground" />
      {label}
    </button>
  )
}
