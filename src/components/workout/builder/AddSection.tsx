import { memo } from 'react'
import type { DialogProps } from '@/hooks/useDialog'
import { useAddSectionLists } from '@/hooks/workout/useAddSectionLists'
import type { WorkoutActions } from '@/hooks/workout/useWorkoutActions'
import { AddSectionDialog } from '../AddSectionDialog'

/** The dialog with its lists, apart from the editor, which is rendered again with every key typed. */
export const AddSection = memo(function AddSection({
  actions,
  ...dialog
}: DialogProps & {
  actions: WorkoutActions
}) {
  const lists = useAddSectionLists(dialog.open)
  return (
    <AddSectionDialog
      {...dialog}
      {...lists}
      onAddBlankSection={actions.addSection}
      onAddFromTemplate={actions.addSectionFromTemplate}
      onImportMasterWorkout={actions.importWorkout}
    />
  )
})
