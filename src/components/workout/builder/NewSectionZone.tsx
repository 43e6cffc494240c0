/*
 * Draws one dashed zone that takes both clicks and drops, in one of two shapes. With
 * `onAddFromTemplate` it is a section holding two buttons, without it the whole zone is a single
 * button. The caller owns the drag state and the drop handlers, which are spread onto the outer
 * element.
 */
import { LayoutTemplate, Plus } from 'lucide-react'
import type { DragEvent } from 'react'
import { Button } from '@/components/ui/Button'
import { cn } from '@/lib/base/classes'

interface NewSectionZoneProps {
  isDraggingOver: boolean
  onDragOver: (event: DragEvent) => void
  onDragLeave: (event: DragEvent) => void
  onDrop: (event: DragEvent) => void
  /**
   * Used directly as `onClick`, so at run time it receives the click event, which its type doesn't
   * mention.
   */
  onAddSection: () => void
  /** Where no other place offers the templates. */
  onAddFromTemplate?: () => void
}

const ZONE_CLASS =
  'flex min-h-14 items-center justify-center gap-2 rounded-panel border border-input border-dashed font-medium text-dense text-muted-foreground transition-colors duration-150 print:hidden'

/** Below the last section: a click adds an empty one, a drop one with what was dropped. */
export function NewSectionZone({ isDraggingOver, onAddSection, onAddFromTemplate, ...drop }: NewSectionZoneProps) {
  // False while nothing is dragged over the zone, and then adds no class.
  const over = isDraggingOver && 'border-primary bg-primary/5 text-foreground'
  // HTML allows no button inside a button, so with two choices the outer element has to be a
  // section.
  if (onAddFromTemplate) {
    return (
      <section aria-label="New section" className={cn(ZONE_CLASS, over)} {...drop}>
        {isDraggingOver ? (
          'Drop to create new section'
        ) : (
          <>
            <Button variant="ghost" onClick={onAddSection}>
              <Plus /> Add Section
            </Button>
            <Button variant="ghost" onClick={onAddFromTemplate}>
              <LayoutTemplate /> From Template
            </Button>
          </>
        )}
      </section>
    )
  }
  // `type="button"` keeps a click from submitting a form that may surround the zone.
  return (
    <button
      type="button"
      onClick={onAddSection}
      className={cn(ZONE_CLASS, 'hover:border-muted-foreground/50 hover:bg-card hover:text-foreground', over)}
      {...drop}
    >
      {isDraggingOver ? (
        'Drop to create new section'
      ) : (
        <>
          <Plus className="size-4" aria-hidden /> Add Section
        </>
      )}
    </button>
  )
}
