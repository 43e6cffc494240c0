/*
 * Asks before a plan is deleted, naming it in the title. Only the confirm button runs onConfirm,
 * wrapped in deleteForGood; the open state comes from the caller through the dialog props.
 */
import { ConfirmDialog } from '@/components/ui/ConfirmDialog'
import { deleteForGood } from '@/hooks/editing/toastDeleted'
import type { DialogProps } from '@/hooks/useDialog'

interface DeletePlanQuestionProps extends DialogProps {
  name: string | undefined
  onConfirm: () => unknown
}

export const DeletePlanQuestion = ({ name, onConfirm, ...dialog }: DeletePlanQuestionProps) => (
  <ConfirmDialog
    {...dialog}
    title={`Delete "${name}"?`}
    description="This cannot be undone."
    confirmLabel="Delete"
    destructive
    onConfirm={() => deleteForGood(onConfirm)}
  />
)
