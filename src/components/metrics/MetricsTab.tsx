import { InPreparation } from '@/components/core/InPreparation'

export interface MetricsTabProps {
  clientId: string
  orgId: string
}

export function MetricsTab(_: MetricsTabProps) {
  return <InPreparation title="Metrics" />
}
