import { type DragEvent, memo, useRef } from 'react'
import { useOffscreenHeight } from '@/hooks/screen/useOffscreenHeight'
import {
  carriesGroup,
  carriesLibraryExercise,
  carriesRow,
  getDraggedExerciseRow,
  getDraggedGroupId,
  readGroupDrag,
  readLibraryDrag,
  readRowDrag,
} from '@/lib/workout/dragPayloads'
import { groupIndicator, halfOf } from '@/lib/workout/dropRules'
import type { ExerciseGroup } from '@/lib/workout/records'
import { visibleMetricSlots } from '@/lib/workout/rows/rowFields'
import { CanvasRow } from './CanvasRow'
import { EmptyGroupHint } from './EmptyGroupHint'
import { DropLine, ExerciseDropTarget } from './ExerciseDropTarget'
import { RestRow } from './RestRow'
import { SupersetFrame } from './SupersetFrame'
import type { SectionPlace } from './sectionPlace'
import { useDropIndicator } from './useDropIndicator'

/** Of a row on a wide canvas. */
const ROW_PX = 48

/** The columns that a group has a field in, so that Enter renders no far group in vain. Timed ones count as one. */
function navFieldsOf({ type, exercises }: ExerciseGroup, { timed, rowContext }: SectionPlace) {
  // One word stands for all the columns of a timed section.
  if (timed) return 'timed'
  const fields = exercises.flatMap((row) => [
    ...visibleMetricSlots(row, rowContext).map((slot) => `metric${slot}`),
    ...(row.hiddenRest ? [] : ['rest']),
  ])
  // A single row with metric slots 1 and 2 and a visible rest gives 'sets metric1 metric2 rest'.
  // Other groups leave out 'sets', and names repeat when several rows share a field.
  return (type === 'single' ? ['sets', ...fields] : fields).join(' ')
}

interface GroupDropZoneProps {
  place: SectionPlace
  group: ExerciseGroup
  /** Among the groups of its section. */
  index: number
  isLast: boolean
  /** Of a superset. */
  letter?: string
  /** In an EMOM, the interval that each of its blocks owns. */
  slotLabels?: Map<string, string>
  /**
   * A single id, so the details of at most one row are open.
   */
  openExerciseDetailsId: string | null
  selectedExerciseIds: ReadonlySet<string>
}

/** A group of the canvas, a single row, a superset or a rest, with the drops that land in it or beside it. */
export const GroupDropZone = memo(function GroupDropZone({
  place,
  group,
  index,
  isLast,
  letter = '',
  slotLabels,
  openExerciseDetailsId,
  selectedExerciseIds,
}: GroupDropZoneProps) {
  const { sectionId, actions } = place
  const { shown, show, take, handleDragLeave } = useDropIndicator<'above' | 'below' | 'into'>()
  const rows = group.exercises
  const zone = useRef<HTMLDivElement>(null)
  // An estimate for the hook: three rows make 144 px, and a group without rows still counts as
  // one, 48 px.
  const room = useOffscreenHeight(zone, ROW_PX * Math.max(1, rows.length))

  function handleDragOver(event: DragEvent) {
    const { dataTransfer, clientY } = event
    const box = event.currentTarget.getBoundingClientRect()
    // Runs only after the cases that do nothing are ruled out, since preventDefault is what allows
    // a drop here.
    const accept = (dropEffect: DataTransfer['dropEffect']) => {
      event.preventDefault()
      dataTransfer.dropEffect = dropEffect
    }

    if (carriesGroup(dataTransfer)) {
      // A group can't be dropped beside itself.
      if (getDraggedGroupId() === group.id) return show(null)
      accept('move')
      // Groups don't nest, so only the two halves matter, never 'into'.
      return show(halfOf(box, clientY))
    }
    const isRow = carriesRow(dataTransfer)
    if (!isRow && !carriesLibraryExercise(dataTransfer)) return
    const dragged = isRow ? getDraggedExerciseRow() : null
    // The target may be anything inside a row, so the row is looked up by its attribute. Outside
    // all rows, rowIndex becomes -1.
    const element = (event.target as Element).closest('[data-exercise-row-id]')
    const rowIndex = rows.findIndex((row) => row.id === element?.getAttribute('data-exercise-row-id'))
    if (dragged && rows[rowIndex]?.id === dragged.exerciseId) return show(null)
    accept(isRow ? 'move' : 'copy')
    const over = element && rowIndex >= 0 ? { box: element.getBoundingClientRect(), index: rowIndex } : null
    show(groupIndicator(box, clientY, group, over, dragged?.groupId === group.id))
  }

  function handleDrop(event: DragEvent) {
    const { dataTransfer } = event
    const indicator = take()
    // At index 2, above gives slot 2 and below gives slot 3. Null stands for 'into' and also for
    // no indicator at all.
    const slot = indicator === 'above' ? index : indicator === 'below' ? index + 1 : null
    const isGroup = carriesGroup(dataTransfer)
    // Foreign payloads pass on untouched to the handlers further up.
    if (!isGroup && !carriesRow(dataTransfer) && !carriesLibraryExercise(dataTransfer)) return
    event.preventDefault()
    event.stopPropagation()

    if (isGroup) {
      const dragged = readGroupDrag(dataTransfer)
      if (!dragged) console.warn('GroupDropZone: group drop error')
      else if (slot !== null && dragged.groupId !== group.id) actions.handleMoveGroup(sectionId, dragged, slot)
      // A group without a slot, or dropped on itself, stays where it is.
      return
    }
    // With a slot the exercise is added beside this group, with null as its group id; without one
    // it joins this group, unless that is a rest.
    if (carriesLibraryExercise(dataTransfer)) {
      const exercise = readLibraryDrag(dataTransfer)
      if (!exercise) console.warn('GroupDropZone: invalid exercise data - missing id or name')
      else if (slot !== null) actions.addExerciseToSection(sectionId, null, exercise, slot)
      else if (group.type !== 'rest') actions.addExerciseToSection(sectionId, group.id, exercise)
      return
    }
    // With a slot the row leaves its group and stands on its own in this section.
    const dragged = readRowDrag(dataTransfer)
    if (!dragged) console.warn('GroupDropZone: drop error')
    else if (slot !== null) actions.moveExerciseToOwnGroup(sectionId, dragged.exerciseId, slot)
    else if (group.type !== 'rest' && dragged.groupId !== group.id) {
      // Added behind the last row; a row that is already in this group is left alone.
      actions.handleMoveExercise(sectionId, dragged, group.id, rows.length)
    }
  }

  if (room !== null) {
    return (
      <div ref={zone} data-group-id={group.id} data-far-fields={navFieldsOf(group, place)} style={{ height: room }}>
        {rows.map((row) => (
          <p key={row.id} data-exercise-row-id={row.id} className="h-12 truncate pl-26 text-dense leading-12">
            {row.exercise?.name}
          </p>
        ))}
      </div>
    )
  }

  const isSuperset = group.type === 'superset'
  // These limits concern the whole group among the groups of its section.
  const units = { canMoveUp: index > 0, canMoveDown: !isLast }
  // In a superset a row moves among its siblings, so the first of three can only go down.
  // Elsewhere the row stands for its group and uses the group's limits. The badge likewise belongs
  // to the superset's frame, not to its rows.
  const content = rows.map((row, at) => (
    <ExerciseDropTarget key={row.id} place={place} group={group} index={at}>
      <CanvasRow
        place={place}
        row={row}
        groupId={group.id}
        groupType={group.type}
        slotBadge={isSuperset ? undefined : slotLabels?.get(row.id)}
        isDetailsOpen={row.id === openExerciseDetailsId}
        isSelected={selectedExerciseIds.has(row.id)}
        canMoveUp={isSuperset ? at > 0 : units.canMoveUp}
        canMoveDown={isSuperset ? at < rows.length - 1 : units.canMoveDown}
      />
    </ExerciseDropTarget>
  ))

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: for the pointer; menus and keys move groups as well
    <div
      ref={zone}
      data-group-id={group.id}
      // Isolated, so that a key typed in one group paints only that one again.
      className="relative isolate data-dragged:opacity-40"
      onDragOver={handleDragOver}
      onDragLeave={handleDragLeave}
      onDrop={handleDrop}
    >
      {group.type === 'rest' && (
        <RestRow place={place} group={group} slotBadge={slotLabels?.get(group.id)} {...units} />
      )}
      {isSuperset && (
        <SupersetFrame
          place={place}
          group={group}
          letter={letter}
          slotBadge={slotLabels?.get(group.id)}
          selectedExerciseIds={selectedExerciseIds}
          {...units}
        >
          {content}
        </SupersetFrame>
      )}
      {group.type === 'single' && content}
      {group.type === 'single' && rows.length === 0 && <EmptyGroupHint />}
      {(shown === 'above' || shown === 'below') && <DropLine side={shown} strong />}
      {shown === 'into' && (
        <span
          aria-hidden
          data-testid="drop-into"
          className="pointer-events-none absolute inset-0.5 z-20 rounded-control border-2 border-primary/60 border-dashed"
        />
      )}
    </div>
  )
})
