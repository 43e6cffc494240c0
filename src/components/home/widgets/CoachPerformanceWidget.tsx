/*
 * Shows the coach's own check-in and message figures as a short list, with a larger view that can
 * also show colleagues. One query feeds both sizes, and its data is tested first, so the skeleton
 * or the error note appears only while there is nothing to show. The large view reports whose
 * numbers are open, and that name goes into the frame's header line.
 */
import { Lightbulb } from 'lucide-react'
import { useState } from 'react'
import { preloadable } from '@/components/ui/preloadable'
import { Skeleton } from '@/components/ui/Skeleton'
import { useDashboardPerformance } from '@/hooks/home/useDashboardData'
import { buildPerformanceKpis } from '@/lib/home/performanceKpis'
import { DashboardWidgetFrame } from '../kit/DashboardWidgetFrame'
import { NotLoadedNote } from '../kit/notes'
import { WidgetFooter } from '../kit/WidgetFooter'
import { PerformanceKpiList } from '../performance/PerformanceKpiList'
import { WIDGET_ICONS } from '../widgetIcons'
import type { DashboardWidgetProps } from './widget'

const PerformanceLargeView = preloadable(
  async () => (await import('../performance/PerformanceLargeView')).PerformanceLargeView,
)

/** How the coach keeps up with check-ins and messages, and how long that took. */
export function CoachPerformanceWidget({ chrome, size }: DashboardWidgetProps) {
  const figures = useDashboardPerformance()
  const { data } = figures
  const [isLarge, setIsLarge] = useState(false)
  /** A colleague whose numbers are open. */
  const [coachName, setCoachName] = useState<string | null>(null)

  // Falls back to 28 days, so the large header can say "Last 4 weeks" before the data is there.
  const weeks = (data?.me.window_days ?? 28) / 7
  const handleLargeChange = (open: boolean) => {
    setIsLarge(open)
    // Closing forgets the colleague, otherwise the header would still carry that name the next
    // time the large view opens.
    if (!open) setCoachName(null)
  }
  const open = () => setIsLarge(true)
  // Takes the first insight alone. The empty list lets the destructuring work before the data has
  // loaded; then, as with a coach who has no insights, `insight` is undefined and its paragraph is
  // left out.
  const [insight] = data?.me.insights ?? []
  const missing = figures.isPending ? (
    <Skeleton className="@max-[608px]/frame:min-h-75 min-h-48 flex-1 rounded-card" />
  ) : (
    <NotLoadedNote query={figures}>Could not load the numbers right now.</NotLoadedNote>
  )

  return (
    <DashboardWidgetFrame
      type="perf"
      title="Coach performance"
      icon={WIDGET_ICONS.perf}
      subtitle={data && `Last ${weeks} weeks · ${data.me.clients} clients`}
      chrome={chrome}
      maximized={isLarge}
      onMaximizedChange={handleLargeChange}
      maximizedMeta={`Last ${weeks} weeks${coachName ? ` · ${coachName}` : ''}`}
      maximizedClassName="max-w-5xl"
      preloadMaximized={PerformanceLargeView.preload}
      maximizedContent={data ? <PerformanceLargeView data={data} onCoachShown={setCoachName} /> : missing}
    >
      {data ? (
        <>
          <PerformanceKpiList list={buildPerformanceKpis(data.me.kpis, false)} onClick={open} />
          {size !== 'S' && insight && (
            <p className="flex gap-2 rounded-control bg-primary/5 px-3 py-2 text-dense">
              <Lightbulb className="mt-0.5 size-4 shrink-0 text-primary" />
              {insight}
            </p>
          )}
          <WidgetFooter action="Details and insights" onAction={open} />
        </>
      ) : (
        missing
      )}
    </DashboardWidgetFrame>
  )
}
