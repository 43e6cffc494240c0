import { InPreparation } from '@/components/core/InPreparation'
import type { DashboardWidgetProps } from './widget'

export function YourDayWidget(_: DashboardWidgetProps) {
  return <InPreparation title="Your day" />
}
