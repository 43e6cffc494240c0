import { useCallback } from 'react'
import { useDialog } from '@/hooks/useDialog'
import { dismissBriefMessage } from '@/hooks/workout/briefMessage'
import type { WorkoutEditorState } from '@/hooks/workout/useWorkoutEditor'
import type { EditorWorkout, ExerciseGroup, ExerciseRow, WorkoutSection } from '@/lib/workout/records'
import { findExerciseLocation, findSection } from '@/lib/workout/structure'

/** What the phone editor needs of whoever holds the workout: an editor that saves by itself, or a page with "Save". */
export type PhoneEditorState = Pick<
  WorkoutEditorState,
  | 'workout'
  | 'saveStatus'
  | 'isLoading'
  | 'stats'
  | 'updateWorkout'
  | 'updateSection'
  | 'setTimed'
  | 'changeGroups'
  | 'typeInGroups'
  | 'addSection'
  | 'removeSection'
  | 'duplicateSection'
  | 'moveSection'
  | 'addGroupToSection'
  | 'addExerciseToSection'
  | 'updateExercise'
  | 'removeExercise'
  | 'duplicateRow'
  | 'moveRow'
  | 'ungroupExercises'
  | 'handleReorderExercises'
  | 'handleReorderSections'
  | 'handleMoveGroup'
> & {
  workoutHistory: Pick<WorkoutEditorState['workoutHistory'], 'undo' | 'redo' | 'canUndo' | 'canRedo'>
} & Partial<Pick<WorkoutEditorState, 'loadFailed' | 'reload'>>

/** What the cards do themselves. The functions stay the same between renders, so cards that don't change rest. */
export type CardEdits = Pick<
  PhoneEditorState,
  'updateSection' | 'typeInGroups' | 'handleMoveGroup' | 'handleReorderExercises' | 'handleReorderSections'
>

/** A sheet that is open, and on what. Only ids: what they stand for is looked up in the newest workout. */
export type OpenSheet =
  | { kind: 'notes' | 'volume' }
  | { kind: 'section' | 'instructions' | 'timed' | 'template'; sectionId: string }
  | { kind: 'superset' | 'rest'; sectionId: string; groupId: string }
  | { kind: 'exercise'; sectionId: string; rowId: string }

export interface SectionPlace {
  section: WorkoutSection
}
export interface GroupPlace extends SectionPlace {
  group: ExerciseGroup
}
export interface RowPlace extends GroupPlace {
  row: ExerciseRow
}

type Place = Partial<RowPlace>

function placeOf(workout: EditorWorkout, sheet: OpenSheet): Place | null {
  if (!('sectionId' in sheet)) return {}
  const section = findSection(workout, sheet.sectionId)
  if (!section) return null
  if ('rowId' in sheet) {
    // Its group may have become another one since the sheet opened.
    const found = findExerciseLocation({ sections: [section] }, sheet.rowId)
    return found && { section, group: found.group, row: found.exercise }
  }
  if (!('groupId' in sheet)) return { section }
  const group = section.groups.find(({ id }) => id === sheet.groupId)
  return group ? { section, group } : null
}

/** The one open sheet of the editor. It closes when its section, group or row is gone, also by an undo. */
export function useOpenSheet(workout: EditorWorkout) {
  const { props, subject: sheet, show, close } = useDialog<OpenSheet>()
  const place = props.open && sheet ? placeOf(workout, sheet) : null
  if (props.open && !place) close()

  const open = useCallback(
    (next: OpenSheet) => {
      dismissBriefMessage()
      show(next)
    },
    [show],
  )
  function placeFor<P extends Place>(kind: OpenSheet['kind']): P | null {
    return place && sheet?.kind === kind ? (place as P) : null
  }
  return { isOpen: place !== null, open, close, placeFor }
}
