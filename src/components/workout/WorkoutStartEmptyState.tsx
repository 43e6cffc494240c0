/*
 * Draws the first choices for an empty workout: add a section, add an exercise, or start from a
 * template where the host offers that. It is purely presentational: clicks and drag events go to
 * the host's handlers, and the host's `isDraggingOver` decides the highlight and the hint text.
 */
import { Dumbbell, LayoutList, type LucideIcon } from 'lucide-react'
import type { DragEventHandler } from 'react'
import { Button } from '@/components/ui/Button'
import { cn } from '@/lib/base/classes'

export interface WorkoutStartEmptyStateProps {
  /** Absent where the workout has no sections of its own to add, as in a section template. */
  onAddSection?: () => void
  onAddExercise: () => void
  /**
   * Without it the template link is left out.
   */
  onAddFromTemplate?: () => void
  onDrop: DragEventHandler
  /**
   * Has to call `preventDefault` for drags it accepts, or the browser won't fire `onDrop`.
   */
  onDragOver: DragEventHandler
  /**
   * Also fires when the pointer passes from the panel onto one of its children, because dragleave
   * bubbles. The host should check `relatedTarget` or the like before it ends the highlight, or it
   * flickers.
   */
  onDragLeave: DragEventHandler
  /**
   * Kept by the host, which also has to reset it after a drop, since a drop isn't followed by a
   * dragleave.
   */
  isDraggingOver: boolean
}

/** What the canvas shows while a workout has no section. It takes a dragged exercise or section. */
export function WorkoutStartEmptyState({
  onAddSection,
  onAddExercise,
  onAddFromTemplate,
  onDrop,
  onDragOver,
  onDragLeave,
  isDraggingOver,
}: WorkoutStartEmptyStateProps) {
  return (
    <section
      aria-label="Start Building Your Workout"
      onDrop={onDrop}
      onDragOver={onDragOver}
      onDragLeave={onDragLeave}
      className={cn(
        '@container flex flex-col items-center rounded-panel border border-border bg-card px-6 py-10 text-center shadow-hairline transition-colors duration-150',
        isDraggingOver && 'border-primary bg-primary/5',
      )}
    >
      <h2 className="font-semibold text-base leading-6">Start Building Your Workout</h2>
      <p className="mt-1 text-muted-foreground text-sm">Choose how you'd like to begin</p>
      <div className="mt-6 grid w-full max-w-xl gap-3 @lg:grid-cols-2">
        {onAddSection && (
          <Choice
            icon={LayoutList}
            title="Add Section"
            text="Organize exercises into sections"
            onClick={onAddSection}
          />
        )}
        <Choice
          icon={Dumbbell}
          title="Add Exercise"
          text="Start adding exercises directly from the library"
          onClick={onAddExercise}
        />
      </div>
      {onAddFromTemplate && (
        <Button variant="link" size="sm" className="mt-3" onClick={onAddFromTemplate}>
          +add from template
        </Button>
      )}
      <p className={cn('mt-5 text-muted-foreground text-xs', isDraggingOver && 'font-medium text-foreground')}>
        {isDraggingOver ? 'Drop exercise here to create section' : 'or drag an exercise here'}
      </p>
    </section>
  )
}

/**
 * One large button of the grid. `icon` is renamed to `Icon` because JSX takes a lower-case tag for
 * an HTML element.
 */
function Choice({
  icon: Icon,
  title,
  text,
  onClick,
}: {
  icon: LucideIcon
  title: string
  text: string
  onClick: () => void
}) {
  return (
    <button
      type="button"
      onClick={onClick}
      className="flex flex-col items-center gap-1 rounded-card border border-border bg-card px-4 py-5 transition-colors duration-150 hover:border-input hover:bg-accent/50"
    >
      <Icon className="mb-2 size-6 text-muted-foreground" strokeWidth={1.75} aria-hidden />
      <span className="font-medium text-sm">{title}</span>
      <span className="text-balance text-muted-foreground text-xs">{text}</span>
    </button>
  )
}
