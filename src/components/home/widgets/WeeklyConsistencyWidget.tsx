import { InPreparation } from '@/components/core/InPreparation'
import type { DashboardWidgetProps } from './widget'

export function WeeklyConsistencyWidget(_: DashboardWidgetProps) {
  return <InPreparation title="Weekly consistency" />
}
