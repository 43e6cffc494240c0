import { useCallback } from 'react'
import { useListSelection } from '@/hooks/useListSelection'
import type { WorkoutEditorState } from '@/hooks/workout/useWorkoutEditor'
import type { LibraryExercise } from '@/lib/exercises/records'
import type { SectionTemplateView } from '../library/SectionTemplateList'
import { focusingNew } from '../rows/rowFocus'
import { bringIntoSight } from './canvasScroll'
import type { useLibraryPanel } from './useLibraryPanel'

/**
 * What the canvas of a workout needs, on its own page and inline: the props that all section cards share, and the ways
 * to add something, each leading to what is new. The functions stay the same, so that typing leaves the library alone.
 */
export function useCanvas(editor: WorkoutEditorState, library: ReturnType<typeof useLibraryPanel>) {
  const { actions, rowContext } = editor
  const { selectedIds: selectedExerciseIds, select: onSelectExercises } = useListSelection()

  const handleAddExercise = useCallback(
    (exercise: LibraryExercise) => {
      const { id } = actions.handleAddFromLibrary(exercise)
      bringIntoSight(() => document.querySelector(`[data-exercise-row-id="${id}"]`))
    },
    [actions],
  )
  const handleAddTemplate = useCallback(
    (template: SectionTemplateView) => {
      const { id } = actions.addSectionFromTemplate(template)
      bringIntoSight(() => document.querySelector(`[data-section-id="${id}"]`))
    },
    [actions],
  )

  return {
    handleAddExercise,
    handleAddTemplate,
    handleAddFirstExercise: () => {
      actions.startFirstSection()
      library.open()
    },
    handleAddSection: () => {
      focusingNew(actions.addSection, (section) => `[data-section-id="${section.id}"] input`)
    },
    card: {
      actions,
      rowContext,
      focusedSectionId: editor.focusedSectionId,
      onFocusSection: editor.setFocusedSectionId,
      openExerciseDetailsId: editor.openExerciseDetailsId,
      onToggleExerciseDetails: editor.setOpenExerciseDetailsId,
      selectedExerciseIds,
      onSelectExercises,
      onNameEntered: library.focusSearch,
    },
  }
}

/** A cardio workout has a volume only when one of its sections was told to count. */
export const showsVolumeOf = ({ workout: { sections } }: Pick<WorkoutEditorState, 'workout'>, isCardio: boolean) =>
  sections.length > 0 && (!isCardio || sections.some((section) => section.countOnVolume === true))
