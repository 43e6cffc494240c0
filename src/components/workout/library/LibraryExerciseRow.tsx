/*
 * Renders one exercise of a library list in one of two forms. While useOffscreenHeight returns a
 * height, the row is a bare block of that height with just the name; on null it is the full row
 * with thumbnail, details, star and plus button. The exercise leaves either through onAdd or as
 * JSON in the drag data. The component is memoized, so it skips renders only as long as the parent
 * passes the same entry and callbacks again.
 */
import { GripVertical, Plus, Star } from 'lucide-react'
import { type DragEvent, memo, useRef } from 'react'
import { ExerciseThumbnail } from '@/components/exercises/ExerciseThumbnail'
import { PlatformMark } from '@/components/exercises/PlatformMark'
import { useTaxonomyLabels } from '@/hooks/exercises/useTaxonomyLabels'
import { useOffscreenHeight } from '@/hooks/screen/useOffscreenHeight'
import { cn } from '@/lib/base/classes'
import type { LibraryExercise } from '@/lib/exercises/records'
import { LIBRARY_DRAG_TYPE } from '@/lib/workout/dragPayloads'
import type { LibraryEntry } from '@/lib/workout/libraryOrder'
import { markWhileDragged } from '../rows/dragging'
import { LIBRARY_ROW_CLASS, QUIET_ACTION_CLASS } from './rowStyle'

interface LibraryExerciseRowProps {
  entry: LibraryEntry
  index: number
  isFavourite: boolean
  /** The row that Enter adds. */
  isMarked: boolean
  onAdd: (exercise: LibraryExercise) => void
  onToggleFavourite: (exerciseId: string) => void
}

/**
 * Agrees with min-h-11 in LIBRARY_ROW_CLASS, which is 44 px at a root font size of 16 px. Change
 * the two together.
 */
const ROW_PX = 44
/** About as many as a screen shows. */
const FIRST_ROWS = 20

/**
 * Asked anew at each click. Where matchMedia is missing the result is undefined, which counts as
 * false, so a click on the row itself adds nothing.
 */
const hasNoHover = () => window.matchMedia?.('(hover: none)').matches

export const LibraryExerciseRow = memo(function LibraryExerciseRow({
  entry: { record, exercise },
  index,
  isFavourite,
  isMarked,
  onAdd,
  onToggleFavourite,
}: LibraryExerciseRowProps) {
  const { taxonomyLabel } = useTaxonomyLabels()
  const row = useRef<HTMLDivElement>(null)
  // The last argument is true for indexes 0 to 19. Both forms below attach the ref, so the hook
  // has an element to measure in either state.
  const room = useOffscreenHeight(row, ROW_PX, index < FIRST_ROWS)
  // Two muscles and one piece of equipment at most. The no-break space glues each dot to the word
  // before it, so a wrapped line never begins with a dot.
  const detail = [
    ...exercise.primaryMuscles.slice(0, 2).map((muscle) => taxonomyLabel('muscle', muscle, muscle)),
    ...exercise.equipment.slice(0, 1).map((equipment) => taxonomyLabel('equipment', equipment, equipment)),
  ].join('\u00a0· ')

  function handleDragStart(event: DragEvent<HTMLElement>) {
    // Just the exercise is carried, without its record. A drop target recognises it by the type
    // under which it is stored.
    event.dataTransfer.setData(LIBRARY_DRAG_TYPE, JSON.stringify(exercise))
    event.dataTransfer.effectAllowed = 'copy'
    // currentTarget is the row, whichever child the pointer was on.
    markWhileDragged(event.currentTarget)
  }

  // The short form keeps the index attribute, so a row can still be found by it, but it can't be
  // dragged or clicked.
  if (room !== null) {
    return (
      <div ref={row} data-lib-index={index} style={{ height: room }} className="truncate pl-14 text-dense">
        {exercise.name}
      </div>
    )
  }

  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: the button in it takes the keyboard
    <div
      ref={row}
      role="group"
      aria-label={exercise.name}
      data-lib-index={index}
      draggable
      onDragStart={handleDragStart}
      // A finger can't hover: there the whole row adds.
      onClick={() => hasNoHover() && onAdd(exercise)}
      className={cn(LIBRARY_ROW_CLASS, isMarked && 'bg-accent')}
    >
      <GripVertical className="-mr-1 size-3.5 shrink-0 text-muted-foreground/50" aria-hidden />
      <ExerciseThumbnail exercise={exercise} className="size-8" />
      <span className="min-w-0 flex-1">
        <span title={exercise.name} className="line-clamp-2 font-medium text-dense leading-4.5">
          {exercise.name}
        </span>
        <span className="flex min-h-4 items-start gap-1 text-caption text-muted-foreground leading-4">
          {record.is_platform && <PlatformMark className="mt-0.5 size-3 shrink-0 opacity-70" />}
          <span className="min-w-0">{detail}</span>
        </span>
      </span>
      <button
        type="button"
        data-testid={`favourite-star-${exercise.id}`}
        title={isFavourite ? 'Remove from favorites' : 'Add to favorites'}
        aria-label={isFavourite ? 'Remove from favorites' : 'Add to favorites'}
        aria-pressed={isFavourite}
        onClick={(event) => {
          // Without this, a tap on a device without hover would also reach the row's onClick and
          // add the exercise.
          event.stopPropagation()
          onToggleFavourite(exercise.id)
        }}
        className={cn(
          QUIET_ACTION_CLASS,
          isFavourite
            ? 'text-chart-4 hover:text-chart-4'
            : 'opacity-0 group-hover:opacity-100 focus-visible:opacity-100 touch:opacity-100',
        )}
      >
        <Star className={cn('size-3.5', isFavourite && 'fill-current')} aria-hidden />
      </button>
      <button
        type="button"
        aria-label={`Add ${exercise.name}`}
        onClick={(event) => {
          // Without this, a tap on a device without hover would add the exercise twice: once here,
          // once through the row.
          event.stopPropagation()
          onAdd(exercise)
        }}
        className={QUIET_ACTION_CLASS}
      >
        <Plus className="size-4" aria-hidden />
      </button>
    </div>
  )
})
