import { InPreparationDialog } from '@/components/core/InPreparationDialog'
import type { DialogProps } from '@/hooks/useDialog'
import type { FormSubmission } from '@/lib/forms/records'

export interface CompareCheckInsDialogProps extends DialogProps {
  checkIn1: FormSubmission
  checkIn2: FormSubmission
}

/** Two check-ins of a client side by side, whichever of them is the newer. */
export function CompareCheckInsDialog({ open, onOpenChange }: CompareCheckInsDialogProps) {
  return <InPreparationDialog open={open} onOpenChange={onOpenChange} title="Compare Check-ins" />
}
