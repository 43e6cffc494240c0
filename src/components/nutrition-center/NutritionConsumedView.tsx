import { InPreparation } from '@/components/core/InPreparation'
import type { WeekStart } from '@/lib/base/weekStart'
import type { MetricGranularity } from '@/lib/metrics/periodRows'

export interface NutritionConsumedViewProps {
  clientId: string
  granularity: MetricGranularity
  dateRange: { start: Date; end: Date }
  weekStartsOn: WeekStart
}

/** What a client ate, period by period. */
export function NutritionConsumedView(_props: NutritionConsumedViewProps) {
  return <InPreparation title="Nutrition consumed" />
}
