import { InPreparationDialog } from '@/components/core/InPreparationDialog'
import type { DialogProps } from '@/hooks/useDialog'

export interface NutritionAdjustmentDialogProps extends DialogProps {
  clientId: string
  orgId: string
  clientName: string
  /** Opens on this strategy, else on the list. */
  initialStrategyId?: string | null
}

/** The client's refeeds, off-plan days and diet breaks, with their days. */
export function NutritionAdjustmentDialog({ open, onOpenChange }: NutritionAdjustmentDialogProps) {
  return <InPreparationDialog open={open} onOpenChange={onOpenChange} title="Diet strategy" />
}
