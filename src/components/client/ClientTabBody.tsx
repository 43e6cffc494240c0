import { preloadable } from '@/components/ui/preloadable'
import { Skeleton } from '@/components/ui/Skeleton'
import { useClientSetupStatus } from '@/hooks/client/setup/useClientSetup'
import { useCheckInOverdue } from '@/hooks/client/useCheckInOverdue'
import { useCalendarPlan } from '@/hooks/client-training/useCalendarPlan'
import { cn } from '@/lib/base/classes'
import type { Client } from '@/lib/client/records'
import type { ClientTabKey } from '@/lib/client/tabs'
import { CheckInOverdueStrip } from './CheckInOverdueStrip'
import { ClientDashboard } from './ClientDashboard'
import { ClientProgressTab } from './ClientProgressTab'

// Each tab belongs to a room of its own and loads when first opened.
const ClientCalendarTab = preloadable(
  async () => (await import('@/components/client-training/ClientCalendarTab')).ClientCalendarTab,
)
const ClientTrainingTab = preloadable(
  async () => (await import('@/components/client-training/ClientTrainingTab')).ClientTrainingTab,
)
const ClientNutritionTab = preloadable(
  async () => (await import('@/components/client-nutrition/ClientNutritionTab')).ClientNutritionTab,
)
const ClientSupplementsTab = preloadable(
  async () => (await import('@/components/client-nutrition/ClientSupplementsTab')).ClientSupplementsTab,
)
const RoadmapView = preloadable(async () => (await import('@/components/goals/RoadmapView')).RoadmapView)
const MetricsTab = preloadable(async () => (await import('@/components/metrics/MetricsTab')).MetricsTab)
const ClientBrief = preloadable(async () => (await import('./brief/ClientBrief')).ClientBrief)

interface ClientTabBodyProps {
  tab: ClientTabKey
  client: Client
  onAddNote: () => void
}

export function ClientTabBody({ tab, client, onAddNote }: ClientTabBodyProps) {
  const person = { clientId: client.id, orgId: client.org_id }
  switch (tab) {
    case 'overview':
      return <Overview client={client} />
    case 'cockpit':
      return <ClientProgressTab client={client} onAddNote={onAddNote} />
    case 'calendar':
      return <CalendarOfMainPlan client={client} />
    case 'training':
      return (
        <div className={TAB_FRAME_CLASS}>
          <ClientTrainingTab {...person} />
        </div>
      )
    case 'nutrition':
      return (
        <div className={TAB_FRAME_CLASS}>
          <ClientNutritionTab {...person} />
        </div>
      )
    case 'supplements':
      return <ClientSupplementsTab clientId={client.id} />
    case 'roadmap':
      return <RoadmapView {...person} />
    case 'progress':
      return <MetricsTab {...person} />
    case 'brief':
      return <ClientBrief clientId={client.id} />
  }
}

/** Shown once it is known how high its first two lines are: late, they would push all below them down. */
function Overview({ client }: { client: Client }) {
  const isSetupLoading = useClientSetupStatus(client.id, client.org_id).isLoading
  const isLoading = useCheckInOverdue(client.id).isLoading || isSetupLoading
  return (
    <div className="relative">
      {isLoading && <Skeleton className="absolute inset-x-0 top-0 h-64" />}
      <div className={cn('flex flex-col gap-3', isLoading && 'invisible')}>
        <CheckInOverdueStrip clientId={client.id} />
        <ClientDashboard client={client} orgId={client.org_id} />
      </div>
    </div>
  )
}

/**
 * Fills what header and tabs leave of the window and scrolls inside; a phone's page scrolls itself. What is pinned in it
 * stays below the header, also where a notice above makes the page scroll. It is a little wider than its content: what
 * reaches past the edges would make it scroll sideways.
 */
const TAB_FRAME_CLASS =
  '-mx-1 isolate h-[calc(100dvh-5.25rem-var(--client-bar-h,4.5rem))] overflow-y-auto px-1 phone:mx-0 phone:h-auto phone:overflow-visible phone:px-0'

/** Its plan is read only while the calendar is shown. */
function CalendarOfMainPlan({ client }: { client: Client }) {
  const { reading: _, ...plan } = useCalendarPlan(client.id, client.org_id)
  return <ClientCalendarTab clientId={client.id} orgId={client.org_id} clientName={client.full_name} {...plan} />
}
