import { InPreparationDialog } from '@/components/core/InPreparationDialog'
import type { DialogProps } from '@/hooks/useDialog'

export interface BmrCalculatorDialogProps extends DialogProps {
  clientId: string
  orgId: string
  /** Takes the calories over as a goal; without it they can only be saved. */
  onUseTarget?: (kcal: number) => void
}

/** Estimates the client's daily energy need. */
export function BmrCalculatorDialog({ open, onOpenChange }: BmrCalculatorDialogProps) {
  return <InPreparationDialog open={open} onOpenChange={onOpenChange} title="BMR / TDEE calculator" />
}
