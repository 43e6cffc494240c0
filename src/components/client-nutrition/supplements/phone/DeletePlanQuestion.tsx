import { ConfirmDialog } from '@/components/ui/ConfirmDialog'
import type { DialogProps } from '@/hooks/useDialog'

interface DeletePlanQuestionProps extends DialogProps {
  name: string | undefined
  onConfirm: () => unknown
}

export const DeletePlanQuestion = ({ name, ...dialog }: DeletePlanQuestionProps) => (
  <ConfirmDialog
    {...dialog}
    title={`Delete "${name}"?`}
    description="This cannot be undone."
    confirmLabel="Delete"
    destructive
  />
)
