import { InPreparation } from '@/components/core/InPreparation'

export interface ClientSupplementsTabProps {
  clientId: string
}

export function ClientSupplementsTab(_: ClientSupplementsTabProps) {
  return <InPreparation title="Supplements" />
}
