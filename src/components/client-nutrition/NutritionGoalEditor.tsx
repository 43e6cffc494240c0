import { InPreparationDialog } from '@/components/core/InPreparationDialog'
import type { DialogProps } from '@/hooks/useDialog'
import type { IsoDay } from '@/lib/base/dates'
import type { NutritionGoal, NutritionGoalForm } from '@/lib/client-nutrition/nutritionGoal'

export interface NutritionGoalEditorProps extends DialogProps {
  clientId: string
  orgId: string
  /** The client's today, or empty while it is not known. */
  today: IsoDay
  /** The version in force. */
  current: NutritionGoal | null
  defaultTolerance?: number
  /** In place of the values in force. */
  initialForm?: NutritionGoalForm | null
  title?: string
  note?: string
}

/** Sets, changes or removes the client's nutrition goal. */
export function NutritionGoalEditor({ open, onOpenChange, title = 'Nutrition goal' }: NutritionGoalEditorProps) {
  return <InPreparationDialog open={open} onOpenChange={onOpenChange} title={title} />
}
