import { InPreparation } from '@/components/core/InPreparation'
import type { Client } from '@/lib/client/records'

export interface ClientDashboardProps {
  client: Client
  orgId: string
}

export function ClientDashboard(_: ClientDashboardProps) {
  return <InPreparation title="Dashboard" />
}
