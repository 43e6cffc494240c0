import { InPreparation } from '@/components/core/InPreparation'
import type { IsoDay } from '@/lib/base/dates'

export interface NutritionCenterLoaderProps {
  clientId: string
  orgId: string
  /** The day to open at. */
  initialDate?: IsoDay | null
}

/** All that a client ate, against what they aimed at. */
export function NutritionCenterLoader(_props: NutritionCenterLoaderProps) {
  return <InPreparation title="Nutrition Center" />
}
