import { InPreparation } from '@/components/core/InPreparation'

export interface ClientCalendarTabProps {
  clientId: string
  orgId: string
}

export function ClientCalendarTab(_: ClientCalendarTabProps) {
  return <InPreparation title="Calendar" />
}
