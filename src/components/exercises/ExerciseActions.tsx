/*
 * Builds the menu of one exercise from whose it is, whether it has an override and who is looking.
 * A choice is only reported to onAction together with the exercise; the caller carries it out.
 */
import { Pencil, RotateCcw, Trash2 } from 'lucide-react'
import { ActionsMenu } from '@/components/ui/ActionsMenu'
import type { ItemAction } from '@/components/ui/ItemActions'
import type { MergedExercise } from '@/lib/exercises/records'

export type ExerciseAction = 'edit' | 'reset' | 'delete' | 'videos'

export interface ExerciseActionsProps {
  exercise: MergedExercise
  /** The operator may delete the platform's exercises too. */
  isOperator: boolean
  onAction: (action: ExerciseAction, exercise: MergedExercise) => void
  triggerClassName?: string
}

export function ExerciseActions({ exercise, isOperator, onAction, triggerClassName }: ExerciseActionsProps) {
  // Returns a handler, so nothing is reported while the menu is being built.
  const act = (action: ExerciseAction) => () => onAction(action, exercise)
  const actions: ItemAction[] = [
    { label: exercise.is_platform ? 'Customize' : 'Edit', icon: <Pencil />, onClick: act('edit') },
  ]
  if (exercise.is_platform && exercise.has_override) {
    actions.push({ label: 'Reset to Platform', icon: <RotateCcw />, onClick: act('reset') })
  }
  // For a customized platform exercise a coach gets Customize and Reset, and an operator gets
  // Delete as well.
  if (isOperator || !exercise.is_platform) {
    actions.push({ label: 'Delete', icon: <Trash2 />, destructive: true, onClick: act('delete') })
  }
  return <ActionsMenu itemName={exercise.name} actions={actions} triggerClassName={triggerClassName} />
}
