import { lazy } from 'react'
import type { Client } from '@/lib/client/records'
import type { ClientTabKey } from '@/lib/client/tabs'
import { ClientDashboard } from './ClientDashboard'

/** Each tab belongs to a room of its own and loads when first opened. */
const TABS = {
  cockpit: lazy(async () => ({
    default: (await import('@/components/progress/ProgressDashboard')).ProgressDashboard,
  })),
  calendar: lazy(async () => ({
    default: (await import('@/components/client-training/ClientCalendarTab')).ClientCalendarTab,
  })),
  training: lazy(async () => ({
    default: (await import('@/components/client-training/ClientTrainingTab')).ClientTrainingTab,
  })),
  nutrition: lazy(async () => ({
    default: (await import('@/components/client-nutrition/ClientNutritionTab')).ClientNutritionTab,
  })),
  supplements: lazy(async () => ({
    default: (await import('@/components/client-nutrition/ClientSupplementsTab')).ClientSupplementsTab,
  })),
  roadmap: lazy(async () => ({ default: (await import('@/components/goals/RoadmapView')).RoadmapView })),
  progress: lazy(async () => ({ default: (await import('@/components/metrics/MetricsTab')).MetricsTab })),
  brief: lazy(async () => ({ default: (await import('./ClientBrief')).ClientBrief })),
}

export function ClientTabBody({ tab, client }: { tab: ClientTabKey; client: Client }) {
  if (tab === 'overview') return <ClientDashboard client={client} />
  const Tab = TABS[tab]
  return <Tab clientId={client.id} orgId={client.org_id} />
}
