import { lazy, type ReactNode } from 'react'
import type { Client } from '@/lib/client/records'
import type { CalendarPhase } from '@/lib/client-training/calendarPhases'

const ClientDashboard = lazy(async () => ({ default: (await import('./ClientDashboard')).ClientDashboard }))
const ClientBrief = lazy(async () => ({ default: (await import('./ClientBrief')).ClientBrief }))
const ProgressDashboard = lazy(async () => ({
  default: (await import('@/components/progress/ProgressDashboard')).ProgressDashboard,
}))
const ClientCalendarTab = lazy(async () => ({
  default: (await import('@/components/client-training/ClientCalendarTab')).ClientCalendarTab,
}))
const ClientTrainingTab = lazy(async () => ({
  default: (await import('@/components/client-training/ClientTrainingTab')).ClientTrainingTab,
}))
const ClientNutritionTab = lazy(async () => ({
  default: (await import('@/components/client-nutrition/ClientNutritionTab')).ClientNutritionTab,
}))
const ClientSupplementsTab = lazy(async () => ({
  default: (await import('@/components/client-nutrition/ClientSupplementsTab')).ClientSupplementsTab,
}))
const RoadmapView = lazy(async () => ({ default: (await import('@/components/goals/RoadmapView')).RoadmapView }))
const MetricsTab = lazy(async () => ({ default: (await import('@/components/metrics/MetricsTab')).MetricsTab }))

export type ClientTabKey =
  'overview' | 'cockpit' | 'calendar' | 'training' | 'nutrition' | 'supplements' | 'roadmap' | 'progress' | 'brief'

interface Props {
  tab: ClientTabKey
  client: Client
  orgId: string
  /** The client's main plan; null without one. */
  mainPlan: { id: string; start_date: string | null } | null
  phases: CalendarPhase[]
  /** The page's "View Notes" button, shown in the Progress tab's toolbar. */
  notesButton: ReactNode
}

/** The view of one tab of the client page. Each belongs to a room of its own and loads when first opened. */
export function ClientTabBody({ tab, client, orgId, mainPlan, phases, notesButton }: Props) {
  const ids = { clientId: client.id, orgId }
  switch (tab) {
    case 'overview':
      return <ClientDashboard client={client} orgId={orgId} />
    case 'cockpit':
      return <ProgressDashboard {...ids} gender={client.gender ?? null} toolbar={notesButton} />
    case 'calendar':
      return (
        <ClientCalendarTab
          {...ids}
          planId={mainPlan?.id ?? null}
          planStartDate={mainPlan?.start_date ?? null}
          phases={phases}
          clientName={client.full_name}
        />
      )
    case 'training':
      return <ClientTrainingTab {...ids} />
    case 'nutrition':
      return <ClientNutritionTab {...ids} />
    case 'supplements':
      return <ClientSupplementsTab clientId={client.id} />
    case 'roadmap':
      return <RoadmapView {...ids} />
    case 'progress':
      return <MetricsTab {...ids} />
    case 'brief':
      return <ClientBrief clientId={client.id} />
  }
}
