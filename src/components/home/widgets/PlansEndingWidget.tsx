import { InPreparation } from '@/components/core/InPreparation'
import type { DashboardWidgetProps } from './widget'

export function PlansEndingWidget(_: DashboardWidgetProps) {
  return <InPreparation title="Plans ending" />
}
