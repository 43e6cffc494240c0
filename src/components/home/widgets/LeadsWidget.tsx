import { InPreparation } from '@/components/core/InPreparation'
import type { DashboardWidgetProps } from './widget'

export function LeadsWidget(_: DashboardWidgetProps) {
  return <InPreparation title="Leads" />
}
