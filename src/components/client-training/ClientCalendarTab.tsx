import { InPreparation } from '@/components/core/InPreparation'
import type { CalendarPhase } from '@/lib/client-training/records'

export interface ClientCalendarTabProps {
  clientId: string
  orgId: string
  clientName: string
  /** The main plan; nothing for a client without one. */
  planId: string | null
  planStartDate: string | null
  phases: CalendarPhase[]
}

export function ClientCalendarTab(_: ClientCalendarTabProps) {
  return <InPreparation title="Calendar" />
}
