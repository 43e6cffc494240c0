/*
 * Counts the plans that end soon and those that ended without a successor, and opens the lists
 * behind them. One query serves both sizes. What the large view shows, the plan kind and the
 * switch for endless plans, is kept in this widget and not in the lists, so it is still there when
 * they are closed and opened again.
 */
import { CalendarX, Hourglass } from 'lucide-react'
import { useState } from 'react'
import { preloadable } from '@/components/ui/preloadable'
import { Skeleton } from '@/components/ui/Skeleton'
import { usePlansRenewal } from '@/hooks/home/useDashboardData'
import { kindToShow, type PlanKind, type PlanRow, peopleWithPlans, rowsOfKind } from '@/lib/home/plansRenewal'
import { AvatarStack } from '../kit/AvatarStack'
import { DashboardWidgetFrame } from '../kit/DashboardWidgetFrame'
import { ListFrame } from '../kit/ListFrame'
import { MetricRow, type MetricRowProps } from '../kit/MetricRow'
import { NotLoadedNote } from '../kit/notes'
import { WidgetFooter } from '../kit/WidgetFooter'
import { WIDGET_ICONS } from '../widgetIcons'
import type { DashboardWidgetProps } from './widget'

/**
 * Loaded through a dynamic import; the frame gets `preload`, so it can fetch the lists before they
 * are opened.
 */
const PlansEndingLists = preloadable(async () => (await import('../plans/PlansEndingLists')).PlansEndingLists)

export function PlansEndingWidget({ chrome, onProfile }: DashboardWidgetProps) {
  const figures = usePlansRenewal()
  const { data } = figures
  const [isLarge, setIsLarge] = useState(false)
  // Training is just the starting point: a click on a row replaces it through `openFor`, and the
  // lists change it through `onKind`.
  const [kind, setKind] = useState<PlanKind>('training')
  const [showsEndless, setShowsEndless] = useState(false)
  const missing = figures.isPending ? (
    <Skeleton className="h-27 rounded-card" />
  ) : (
    <NotLoadedNote query={figures}>Could not load the plans right now.</NotLoadedNote>
  )

  // Chooses the kind from the clicked rows before opening, so that the lists start with one that
  // suits them. The footer's "View clients" skips this step and opens with the kind used last.
  const openFor = (rows: PlanRow[]) => {
    setKind(kindToShow(rows))
    setIsLarge(true)
  }

  return (
    <DashboardWidgetFrame
      type="plans"
      title="Plans ending"
      icon={WIDGET_ICONS.plans}
      subtitle="Training and nutrition, next 14 days"
      goTo={{ to: '/clients', label: 'Go to Clients' }}
      chrome={chrome}
      maximized={isLarge}
      onMaximizedChange={setIsLarge}
      preloadMaximized={PlansEndingLists.preload}
      maximizedContent={
        data ? (
          <PlansEndingLists
            data={data}
            kind={kind}
            onKind={setKind}
            showsEndless={showsEndless}
            onShowsEndless={setShowsEndless}
            onOpen={onProfile}
          />
        ) : (
          missing
        )
      }
    >
      {data ? (
        <ListFrame>
          <PlanGroup
            rows={data.expiring}
            icon={Hourglass}
            tone="warning"
            label="Ending in 14 days"
            onClick={() => openFor(data.expiring)}
          />
          <PlanGroup
            rows={data.expired}
            icon={CalendarX}
            tone="danger"
            valueTone="danger"
            label="Ended, no new plan"
            title="Ended, with nothing assigned after them"
            onClick={() => openFor(data.expired)}
          />
        </ListFrame>
      ) : (
        missing
      )}
      <WidgetFooter
        note="Main programs, dated nutrition plans"
        action="View clients"
        onAction={() => setIsLarge(true)}
      />
    </DashboardWidgetFrame>
  )
}

/**
 * One row of the widget for a group of plans. `value` is left out of the props because it is
 * counted here. `tone` is taken out of the rest so that an empty group can turn neutral, and the
 * computed props follow the spread so that they win over passed ones.
 */
function PlanGroup({ rows, tone, valueTone, ...props }: { rows: PlanRow[] } & Omit<MetricRowProps, 'value'>) {
  const isEmpty = rows.length === 0
  // The number counts plans while the faces show people. Three training and two nutrition plans
  // give the value 5 with "Training 3 · Nutrition 2" below it. The length of this list sets the
  // room for faces: three people show three, four people show two and leave the rest to the
  // stack's number.
  const people = peopleWithPlans(rows)
  return (
    <MetricRow
      {...props}
      tone={isEmpty ? 'neutral' : tone}
      valueTone={valueTone}
      sub={`Training ${rowsOfKind(rows, 'training').length} · Nutrition ${rowsOfKind(rows, 'nutrition').length}`}
      value={rows.length}
      dim={isEmpty}
      // Where a number of others follows, two faces leave the line below the label its room.
      people={!isEmpty && <AvatarStack max={people.length > 3 ? 2 : 3} people={people} />}
    />
  )
}
