/*
 * Draws one exercise row in the form its section calls for, timed or compact. It binds the ids of
 * section, group and row into the callbacks, so that the row components report only a patch, a
 * step or a field. What both forms need is gathered once, and every edit goes out through the
 * actions of the place.
 */
import { memo } from 'react'
import { fillDownTimedField } from '@/lib/workout/groupEdits'
import type { ExerciseGroup, ExerciseRow } from '@/lib/workout/records'
import { fillDownRowField } from '@/lib/workout/rows/rowFields'
import { CompactExerciseRow } from '../CompactExerciseRow'
import { TimedExerciseRow } from '../rows/TimedExerciseRow'
import type { SectionPlace } from './sectionPlace'

interface CanvasRowProps {
  /**
   * Memo compares it by identity: a new object renders the row again, even with equal content.
   */
  place: SectionPlace
  row: ExerciseRow
  groupId: string
  groupType: ExerciseGroup['type']
  /**
   * Reaches only the timed form.
   */
  slotBadge?: string
  isDetailsOpen: boolean
  isSelected: boolean
  canMoveUp: boolean
  canMoveDown: boolean
}

/** Renders again only when its own record or place changes: typing in one row of two hundred leaves the others alone. */
export const CanvasRow = memo(function CanvasRow({
  place,
  row,
  groupId,
  groupType,
  slotBadge,
  isDetailsOpen,
  isSelected,
  ...canMove
}: CanvasRowProps) {
  const { sectionId, timed, actions, rowContext } = place
  const inSuperset = groupType === 'superset'
  const common = {
    ...canMove,
    exercise: row,
    sectionId,
    groupId,
    isSelected,
    // Sends this row alone, with the opposite of its present state.
    onToggleSelect: () => place.onSelectExercises([row.id], !isSelected),
    onUpdate: (patch: Partial<ExerciseRow>) => actions.updateExercise(sectionId, groupId, row.id, patch),
    onDuplicate: () => actions.duplicateRow(row.id),
    onMove: (step: -1 | 1) => actions.moveRow(row.id, step),
  }
  const handleDelete = () => actions.removeRow(sectionId, row.id)

  // The timed settings are spread into the row as props, so their presence alone picks this form.
  if (timed) {
    return (
      <TimedExerciseRow
        {...common}
        {...timed}
        isCardioWorkout={rowContext.isCardioWorkout}
        inGroup={inSuperset}
        slotBadge={slotBadge}
        onRemove={handleDelete}
        onFillDown={(field) => actions.changeGroups(sectionId, (section) => fillDownTimedField(section, row.id, field))}
      />
    )
  }
  return (
    <CompactExerciseRow
      {...common}
      rowContext={rowContext}
      inSupersetGroup={inSuperset}
      isDetailsOpen={isDetailsOpen}
      onToggleDetails={() => place.onToggleExerciseDetails(isDetailsOpen ? null : row.id)}
      onDelete={handleDelete}
      onFillDown={(field) =>
        actions.changeGroups(sectionId, (section) => fillDownRowField(section, row.id, field, rowContext))
      }
    />
  )
})
