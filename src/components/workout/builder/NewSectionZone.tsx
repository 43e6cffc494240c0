import { Plus } from 'lucide-react'
import type { DragEvent } from 'react'
import { cn } from '@/lib/base/classes'

interface NewSectionZoneProps {
  isDraggingOver: boolean
  onDragOver: (event: DragEvent) => void
  onDragLeave: (event: DragEvent) => void
  onDrop: (event: DragEvent) => void
  onAddSection: () => void
}

/** Below the last section: a click adds an empty one, a drop one with what was dropped. */
export function NewSectionZone({ isDraggingOver, onAddSection, ...drop }: NewSectionZoneProps) {
  return (
    <button
      type="button"
      onClick={onAddSection}
      className={cn(
        'flex min-h-14 items-center justify-center gap-2 rounded-panel border border-input border-dashed font-medium text-dense text-muted-foreground transition-colors duration-150 hover:border-muted-foreground/50 hover:bg-card hover:text-foreground',
        isDraggingOver && 'border-primary bg-primary/5 text-foreground',
      )}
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
