import { useEffect } from 'react'
import { useLatest } from '@/hooks/useLatest'
import type { WorkoutBuilderPage } from '@/hooks/workout/useWorkoutBuilderPage'
import { shortcutKey } from '@/lib/base/shortcutKey'
import { closingDetails, focusedExerciseRowId, keepingFocus } from '../rows/rowFocus'

/** Above the page, which it covers. A popover is a dialog too, but edits a row in plain sight. */
const isInDialog = (element: Element) =>
  element.closest('[role="dialog"], [role="alertdialog"]') && !element.closest('[data-radix-popper-content-wrapper]')

/** The browser has one undo list for all fields: from a dialog it would go on into the rows behind it. */
function keepUndoInField(event: InputEvent) {
  if (event.inputType.startsWith('history') && event.target !== document.activeElement) event.preventDefault()
}

/** The keys of the builder page. In plain text fields they act on the workout as well; formatted notes have their own. */
export function useBuilderShortcuts(page: WorkoutBuilderPage) {
  const latest = useLatest(page)

  useEffect(() => {
    function handleKeyDown(event: KeyboardEvent) {
      // A dialog that Escape has closed, for example, has made use of it.
      if (event.isComposing || event.defaultPrevented) return
      const { editor, actions, handleSave, foreignType } = latest.current
      // No workout stands on the page. Saving would replace a PDF by an empty one.
      if (editor.isLoading || foreignType) return
      const { workoutHistory, openExerciseDetailsId, setOpenExerciseDetailsId } = editor
      const target = event.target as HTMLElement
      const key = shortcutKey(event)
      // AltGr, which types letters such as ż, arrives as Ctrl with Alt.
      const command = (event.ctrlKey || event.metaKey) && !event.altKey
      const does = (act: () => unknown) => {
        event.preventDefault()
        act()
      }

      // An undo would change the workout unseen, and a first save would leave the page with what was typed here.
      if (isInDialog(target)) return command && key === 's' && event.preventDefault()
      if (command && key === 's') return does(handleSave)
      if (target.isContentEditable) return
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
    window.addEventListener('beforeinput', keepUndoInField)
    return () => {
      window.removeEventListener('keydown', handleKeyDown)
      window.removeEventListener('beforeinput', keepUndoInField)
    }
  }, [latest])
}
