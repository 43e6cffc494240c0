import { InPreparation } from '@/components/core/InPreparation'
import type { IsoDay } from '@/lib/base/dates'
import type { WidgetSize } from '@/lib/home/layout'

export interface NutritionWidgetProps {
  clientId: string
  size?: WidgetSize
  /** Learns the first day of the shown week, so that the Nutrition Center can open there. */
  onWeekChange?: (weekStart: IsoDay) => void
}

/** The body of the nutrition card on a client's progress board. */
export function NutritionWidget(_props: NutritionWidgetProps) {
  return <InPreparation title="Nutrition" />
}
