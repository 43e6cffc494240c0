import { preloadable } from '@/components/ui/preloadable'
import type { Client } from '@/lib/client/records'
import type { ClientTabKey } from '@/lib/client/tabs'
import { ClientDashboard } from './ClientDashboard'

/** Each tab belongs to a room of its own and loads when first opened. */
const TABS = {
  cockpit: preloadable(async () => (await import('@/components/progress/ProgressDashboard')).ProgressDashboard),
  calendar: preloadable(async () => (await import('@/components/client-training/ClientCalendarTab')).ClientCalendarTab),
  training: preloadable(async () => (await import('@/components/client-training/ClientTrainingTab')).ClientTrainingTab),
  nutrition: preloadable(
    async () => (await import('@/components/client-nutrition/ClientNutritionTab')).ClientNutritionTab,
  ),
  supplements: preloadable(
    async () => (await import('@/components/client-nutrition/ClientSupplementsTab')).ClientSupplementsTab,
  ),
  roadmap: preloadable(async () => (await import('@/components/goals/RoadmapView')).RoadmapView),
  progress: preloadable(async () => (await import('@/components/metrics/MetricsTab')).MetricsTab),
  brief: preloadable(async () => (await import('./brief/ClientBrief')).ClientBrief),
}

export function ClientTabBody({ tab, client }: { tab: ClientTabKey; client: Client }) {
  if (tab === 'overview') return <ClientDashboard client={client} />
  const Tab = TABS[tab]
  return <Tab clientId={client.id} orgId={client.org_id} />
}
