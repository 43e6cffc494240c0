import { InPreparation } from '@/components/core/InPreparation'
import type { DashboardWidgetProps } from './widget'

export function CoachPerformanceWidget(_: DashboardWidgetProps) {
  return <InPreparation title="Coach performance" />
}
