import { InPreparation } from '@/components/core/InPreparation'

export interface ClientTrainingTabProps {
  clientId: string
  orgId: string
}

export function ClientTrainingTab(_: ClientTrainingTabProps) {
  return <InPreparation title="Training" />
}
