import { InPreparation } from '@/components/core/InPreparation'
import type { CalendarPhase } from '@/lib/client-training/calendarPhases'

export interface ClientCalendarTabProps {
  clientId: string
  orgId: string
  /** The main plan; null without one. */
  planId: string | null
  planStartDate: string | null
  phases: CalendarPhase[]
  clientName: string
}

export function ClientCalendarTab(_: ClientCalendarTabProps) {
  return <InPreparation title="Calendar" />
}
