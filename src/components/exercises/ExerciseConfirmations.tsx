/*
 * Holds the three confirmation dialogs for deleting one exercise, deleting the selection and
 * resetting an exercise to the platform's version. The parent decides which one is open through
 * `dialogState`; the changes themselves go through the mutations of one hook.
 */
import { ConfirmDialog } from '@/components/ui/ConfirmDialog'
import { useExerciseChanges } from '@/hooks/exercises/useExerciseChanges'
import { hiddenText, pluralize } from '@/lib/base/text'
import type { MergedExercise } from '@/lib/exercises/records'

interface ExerciseConfirmationsProps {
  /** The exercise that is asked about. */
  exercise?: MergedExercise
  /**
   * Called while rendering, once for each dialog, so it must just report state and not change it.
   */
  dialogState: (kind: 'delete' | 'reset' | 'bulk-delete') => {
    open: boolean
    onOpenChange: (open: boolean) => void
  }
  selectedIds: ReadonlySet<string>
  hiddenCount: number
  /**
   * Runs after the bulk deletion has succeeded; if that fails, it is skipped and the selection
   * stays for another try.
   */
  onSelectedDeleted: () => void
}

/** The questions of the library page before something is taken away. */
export function ExerciseConfirmations({
  exercise,
  dialogState,
  selectedIds,
  hiddenCount,
  onSelectedDeleted,
}: ExerciseConfirmationsProps) {
  // Delete and reset do nothing without an exercise, and reset also asks `canReset` before it
  // starts.
  const { remove, removeMany, reset, canReset } = useExerciseChanges()
  // While the dialog closes after its work, the selection is empty already.
  const count = selectedIds.size || (removeMany.variables?.length ?? 0)
  // Used in the description, where "selected" stands between number and noun: "the 1 selected
  // exercise", "the 3 selected exercises".
  const exercises = count === 1 ? 'exercise' : 'exercises'

  return (
    <>
      <ConfirmDialog
        {...dialogState('delete')}
        title="Delete Exercise"
        description={`Are you sure you want to delete "${exercise?.name}"? This action cannot be undone.`}
        confirmLabel="Delete"
        destructive
        onConfirm={() => exercise && remove.mutate(exercise)}
      />
      <ConfirmDialog
        {...dialogState('bulk-delete')}
        title={`Delete ${pluralize(count, 'Exercise')}`}
        description={`Are you sure you want to delete the ${count} selected ${exercises}${hiddenCount > 0 ? `, ${hiddenText(count, hiddenCount)}` : ''}? This action cannot be undone.`}
        confirmLabel={removeMany.isPending ? 'Deleting…' : 'Delete'}
        destructive
        onConfirm={() => removeMany.mutateAsync([...selectedIds]).then(onSelectedDeleted)}
      />
      <ConfirmDialog
        {...dialogState('reset')}
        title="Reset to Platform Defaults"
        description={`Are you sure you want to reset "${exercise?.name}" to platform defaults? Your customizations (video, muscles, equipment, swaps, instructions, difficulty, movement pattern) will be removed.`}
        confirmLabel="Reset to Defaults"
        onConfirm={() => exercise && canReset(exercise) && reset.mutate(exercise)}
      />
    </>
  )
}
