import { InPreparation } from '@/components/core/InPreparation'
import type { DashboardWidgetProps } from './widget'

export function TasksWidget(_: DashboardWidgetProps) {
  return <InPreparation title="Tasks" />
}
