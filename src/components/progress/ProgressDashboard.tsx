import { InPreparation } from '@/components/core/InPreparation'

export interface ProgressDashboardProps {
  clientId: string
  orgId: string
}

export function ProgressDashboard(_: ProgressDashboardProps) {
  return <InPreparation title="Progress" />
}
