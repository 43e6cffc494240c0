import { InPreparation } from '@/components/core/InPreparation'
import type { DashboardWidgetProps } from './widget'

export function WhoNeedsYouWidget(_: DashboardWidgetProps) {
  return <InPreparation title="Who needs you today" />
}
