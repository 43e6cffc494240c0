import { useEffect } from 'react'
import { useLatest } from '@/hooks/useLatest'
import type { WorkoutBuilderPage } from '@/hooks/workout/useWorkoutBuilderPage'
import { closingDetails, focusedExerciseRowId, keepingFocus } from '../rows/rowFocus'

/** The keys of the builder page. In plain text fields they act on the workout as well; formatted notes have their own. */
export function useBuilderShortcuts(page: WorkoutBuilderPage) {
  const latest = useLatest(page)

  useEffect(() => {
    function handleKeyDown(event: KeyboardEvent) {
      // A dialog that Escape has closed, for example, has made use of it.
      if (event.isComposing || event.defaultPrevented) return
      const { editor, actions, handleSave } = latest.current
      const { workoutHistory, openExerciseDetailsId, setOpenExerciseDetailsId } = editor
      const key = event.key.toLowerCase()
      const command = event.ctrlKey || event.metaKey
      const does = (act: () => unknown) => {
        event.preventDefault()
        act()
      }

      if (command && key === 's') return does(handleSave)
      if ((event.target as HTMLElement).isContentEditable) return
      if (key === 'escape' && openExerciseDetailsId)
        return does(() => closingDetails(openExerciseDetailsId, () => setOpenExerciseDetailsId(null)))
      if (command && key === 'z') return does(event.shiftKey ? workoutHistory.redo : workoutHistory.undo)
      if (command && key === 'y') return does(workoutHistory.redo)

      const rowId = focusedExerciseRowId()
      if (!rowId) return
      if (event.altKey && (key === 'arrowup' || key === 'arrowdown')) {
        does(() => keepingFocus(() => actions.moveRow(rowId, key === 'arrowup' ? -1 : 1)))
      }
      if (command && key === 'd') does(() => actions.duplicateRow(rowId))
    }
    window.addEventListener('keydown', handleKeyDown)
    return () => window.removeEventListener('keydown', handleKeyDown)
  }, [latest])
}
