import { type RefObject, useEffect } from 'react'
import { useLatest } from '@/hooks/useLatest'
import type { WorkoutEditorState } from '@/hooks/workout/useWorkoutEditor'
import { shortcutKey } from '@/lib/base/shortcutKey'
import { closingDetails, focusedExerciseRowId, keepingFocus } from '../rows/rowFocus'

/** Above the page, which it covers. A popover is a dialog too, but edits a row in plain sight. */
const isInDialog = (element: Element) =>
  element.closest('[role="dialog"], [role="alertdialog"]') && !element.closest('[data-radix-popper-content-wrapper]')

/** The browser has one undo list for all fields: from a dialog it would go on into the rows behind it. */
function keepUndoInField(event: InputEvent) {
  if (event.inputType.startsWith('history') && event.target !== document.activeElement) event.preventDefault()
}

interface ShortcutSettings {
  /** For an editor with a "Save" button. */
  onSave?: () => unknown
  /** No workout stands on the page. Saving would replace a PDF by an empty one. */
  isOff: boolean
  /** The editor, where its page has other fields too: typing there is no matter of the workout. */
  within?: RefObject<HTMLElement | null>
}

const isTyping = (target: HTMLElement) => target.closest('input, textarea, select, [contenteditable="true"]') !== null

/** The keys of a workout's editor. In its plain text fields they act on the workout as well; formatted notes have their own. */
export function useBuilderShortcuts(editor: WorkoutEditorState, settings: ShortcutSettings) {
  const latest = useLatest({ editor, ...settings })

  useEffect(() => {
    function handleKeyDown(event: KeyboardEvent) {
      // A dialog that Escape has closed, for example, has made use of it.
      if (event.isComposing || event.defaultPrevented) return
      const { editor, onSave, isOff, within } = latest.current
      const target = event.target as HTMLElement
      if (isOff || (within && isTyping(target) && !within.current?.contains(target))) return
      const { actions, workoutHistory, openExerciseDetailsId, setOpenExerciseDetailsId } = editor
      const key = shortcutKey(event)
      // AltGr, which types letters such as ż, arrives as Ctrl with Alt.
      const command = (event.ctrlKey || event.metaKey) && !event.altKey
      const does = (act: () => unknown) => {
        event.preventDefault()
        act()
      }

      // An undo would change the workout unseen, and a first save would leave the page with what was typed here.
      if (isInDialog(target)) return onSave && command && key === 's' && event.preventDefault()
      if (onSave && command && key === 's') return does(onSave)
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
