import { useState } from 'react'
import { preloadable } from '@/components/ui/preloadable'
import { Skeleton } from '@/components/ui/Skeleton'
import { useDashboardConsistency } from '@/hooks/home/useDashboardData'
import type { ConsistencyChoice } from '../consistency/ConsistencyLists'
import { ConsistencySummary } from '../consistency/ConsistencySummary'
import { DashboardWidgetFrame } from '../kit/DashboardWidgetFrame'
import { NotLoadedNote } from '../kit/notes'
import { WidgetFooter } from '../kit/WidgetFooter'
import { WIDGET_ICONS } from '../widgetIcons'
import type { DashboardWidgetProps } from './widget'

const ConsistencyLists = preloadable(async () => (await import('../consistency/ConsistencyLists')).ConsistencyLists)

/**
 * The footer's 60% and 80% are plain text. They take no part in sorting clients into zones, so a
 * change of the limits has to be made in this note too.
 */
export function WeeklyConsistencyWidget({ chrome, onMessage, onProfile }: DashboardWidgetProps) {
  const figures = useDashboardConsistency()
  const { data } = figures
  const [isLarge, setIsLarge] = useState(false)
  // What the large view shows when it is opened from the footer before anything was picked. Later
  // the footer opens it with the last choice, since closing does not reset it.
  const [choice, setChoice] = useState<ConsistencyChoice>({ kind: 'training', zone: 'low' })
  const missing = figures.isPending ? (
    <Loading />
  ) : (
    <NotLoadedNote query={figures}>Could not load the weekly numbers right now.</NotLoadedNote>
  )

  return (
    <DashboardWidgetFrame
      type="comp"
      title="Weekly consistency"
      icon={WIDGET_ICONS.comp}
      subtitle="Each client's own week, so far"
      goTo={{ to: '/clients', label: 'Go to Clients' }}
      chrome={chrome}
      maximized={isLarge}
      onMaximizedChange={setIsLarge}
      maximizedMeta="Each client's own week, so far"
      preloadMaximized={ConsistencyLists.preload}
      maximizedContent={
        data ? (
          <ConsistencyLists
            data={data}
            choice={choice}
            onChoice={setChoice}
            onMessage={onMessage}
            onProfile={onProfile}
          />
        ) : (
          missing
        )
      }
    >
      {data ? (
        <ConsistencySummary
          data={data}
          onOpen={(kind, zone) => {
            // Both updates land in one render, so the lists never appear with the previous choice
            // first.
            setChoice({ kind, zone })
            setIsLarge(true)
          }}
        />
      ) : (
        missing
      )}
      <WidgetFooter note="Low under 60%, High from 80%" action="View clients" onAction={() => setIsLarge(true)} />
    </DashboardWidgetFrame>
  )
}

/**
 * Marked busy for assistive technology, since the grey bars say nothing in words. It also stands
 * in for the lists if the large view is opened before the data arrives.
 */
const Loading = () => (
  <div aria-busy="true" className="flex flex-col gap-2">
    <Skeleton className="h-8" />
    <Skeleton className="h-12" />
    <Skeleton className="h-12" />
  </div>
)
