/*
 * Wraps a row so that exercises of the library and other rows can be dropped above, below or onto
 * it. While the drag is over it, the pointer's position becomes an indicator, which is drawn over
 * the row; the drop then turns that indicator into an action. The dragover event also travels on
 * to the group around the row, whereas a drop is stopped here once the row takes it. Drops at the
 * edges are left to the group.
 */
import type { DragEvent, ReactNode } from 'react'
import { cn } from '@/lib/base/classes'
import {
  carriesLibraryExercise,
  carriesRow,
  getDraggedExerciseRow,
  readLibraryDrag,
  readRowDrag,
} from '@/lib/workout/dragPayloads'
import { type RowIndicator, reorderedRows, rowIndicator } from '@/lib/workout/dropRules'
import type { ExerciseGroup } from '@/lib/workout/records'
import { timedGroupKindLabel } from '@/lib/workout/timed/timedTexts'
import type { SectionPlace } from './sectionPlace'
import { useDropIndicator } from './useDropIndicator'

/** Lets a row take drops above, below and onto itself. */
export function ExerciseDropTarget({
  place: { sectionId, timed, actions },
  group,
  index,
  children,
}: {
  place: SectionPlace
  group: ExerciseGroup
  index: number
  children: ReactNode
}) {
  const { shown, show, take, handleDragLeave } = useDropIndicator<RowIndicator>()
  const rows = group.exercises
  // The index must lie within the group's exercises.
  const row = rows[index]!

  function handleDragOver(event: DragEvent) {
    const isRow = carriesRow(event.dataTransfer)
    if (!isRow && !carriesLibraryExercise(event.dataTransfer)) return
    // During dragover the browser reveals the types of a payload but not its data, so the dragged
    // row comes from shared state.
    const dragged = isRow ? getDraggedExerciseRow() : null
    // Over itself a row shows nothing and does not accept the drop.
    if (dragged?.exerciseId === row.id) return show(null)
    event.preventDefault()
    event.dataTransfer.dropEffect = isRow ? 'move' : 'copy'
    const place = { groupType: group.type, isFirst: index === 0, isLast: index === rows.length - 1 }
    const isFromThisGroup = dragged?.groupId === group.id
    const box = event.currentTarget.getBoundingClientRect()
    const indicator = rowIndicator(box, event.clientY, place, { isRow, isFromThisGroup })
    // Only rows of one section make a superset: one from elsewhere lands below.
    show(indicator === 'combine' && dragged?.sectionId !== sectionId ? 'below' : indicator)
  }

  function handleDrop(event: DragEvent) {
    const indicator = take()
    // Beside the group: the group takes the drop.
    if (!indicator || indicator.startsWith('edge')) return
    event.preventDefault()
    // Otherwise the group's own drop handler would act on the same drop a second time.
    event.stopPropagation()
    // For the row at index 2, above gives slot 2 and below gives slot 3.
    const slot = indicator === 'above' ? index : index + 1

    // An exercise of the library has no section, so 'combine' was already turned into 'below' for
    // it.
    if (carriesLibraryExercise(event.dataTransfer)) {
      const exercise = readLibraryDrag(event.dataTransfer)
      if (exercise) actions.addExerciseToSection(sectionId, group.id, exercise, slot)
      else console.warn('ExerciseDropTarget: library drop error')
      return
    }
    const dragged = readRowDrag(event.dataTransfer)
    if (!dragged) return console.warn('ExerciseDropTarget: drop error')
    if (dragged.exerciseId === row.id) return
    if (indicator === 'combine') {
      actions.combineToSuperset(sectionId, dragged.exerciseId, row.id)
    } else if (dragged.groupId === group.id) {
      // The slot counts the rows as they stand, with the dragged one still among them.
      const reordered = reorderedRows(rows, dragged.exerciseId, slot)
      if (reordered) actions.handleReorderExercises(sectionId, group.id, reordered)
    } else {
      actions.handleMoveExercise(sectionId, dragged, group.id, slot)
    }
  }

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: for the pointer; the keyboard moves rows with Alt and the arrows
    <div className="relative" onDragOver={handleDragOver} onDragLeave={handleDragLeave} onDrop={handleDrop}>
      {children}
      {(shown === 'above' || shown === 'below') && <DropLine side={shown} />}
      {shown === 'combine' && (
        <span className="pointer-events-none absolute inset-0.5 z-20 flex items-center justify-center rounded-control ring-2 ring-primary">
          <span className="rounded-full bg-primary px-2.5 py-0.5 font-medium text-primary-foreground text-xs">
            {timed ? timedGroupKindLabel(timed.protocol) : 'Superset'}
          </span>
        </span>
      )}
    </div>
  )
}

/**
 * Takes no pointer events, or the line itself would become the target of the drag.
 */
export const DropLine = ({ side, strong = false }: { side: 'above' | 'below'; strong?: boolean }) => (
  <span
    aria-hidden
    className={cn(
      'pointer-events-none absolute inset-x-1 z-20 h-0.5 rounded-full bg-primary',
      side === 'above' ? 'top-0' : 'bottom-0',
      strong && 'inset-x-0 h-1 shadow-[0_0_8px_hsl(var(--primary)/0.5)]',
    )}
  />
)
