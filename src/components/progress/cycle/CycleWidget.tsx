/*
 * Shows the figures of a client's cycle beside a calendar to mark days in. One call of
 * `useCycleTracking` feeds both halves, and the only state held here is the month the coach has
 * turned to: the calendar sets it, the hook gets it, and its result flows back down. The same
 * content stands either in its own card or bare, for a parent that has a frame.
 */
import { useState } from 'react'
import { Card } from '@/components/ui/Card'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { useCycleTracking } from '@/hooks/progress/useCycleTracking'
import { cn } from '@/lib/base/classes'
import { formatMonthDay } from '@/lib/base/dayTexts'
import type { CycleFigures } from '@/lib/progress/cycle'
import { CycleCalendar } from './CycleCalendar'

export interface CycleWidgetProps {
  clientId: string
  orgId: string
  /** Inside a card of the board, which brings its own frame. */
  embedded?: boolean
}

/** A client's menstrual cycle: the days of their periods, which the coach marks, and what follows from them. */
export function CycleWidget({ clientId, orgId, embedded = false }: CycleWidgetProps) {
  // Undefined until the coach turns to a month. The calendar therefore reads the month from the
  // hook's result and not from this state.
  const [month, setMonth] = useState<Date>()
  const cycle = useCycleTracking(clientId, orgId, month)
  const { figures, failure, isLoading } = cycle

  // Falsy without figures or without a phase, and then no badge is drawn in either layout.
  const phase = figures?.phase && (
    <span
      className={cn('rounded-full px-2.5 py-0.5 font-medium text-xs', figures.phase.color, figures.phase.textColor)}
    >
      Day {figures.cycleDay} · {figures.phase.label}
    </span>
  )
  // A failure takes the place of everything only when there are no figures. With figures they
  // stay, and the calendar reports the failure in place of its grid. While loading, the text about
  // no period is hidden but keeps its room, so it neither claims something too early nor shifts
  // the layout.
  const content = (
    <div className="@container">
      {embedded && phase && <div className="mb-3">{phase}</div>}
      {failure && !figures ? (
        <LoadFailed what="The cycle" {...failure} />
      ) : (
        <div className="grid items-start gap-x-6 gap-y-4 @min-[560px]:grid-cols-2">
          {figures ? (
            <Facts figures={figures} />
          ) : (
            <p className={cn('text-muted-foreground text-sm', isLoading && 'invisible')}>
              No period logged yet. Tap the days of the last period on the calendar to start tracking.
            </p>
          )}
          <CycleCalendar onMonth={setMonth} cycle={cycle} />
        </div>
      )}
    </div>
  )
  // Without the card there is no heading to hold the badge, which is why `content` brings it
  // itself when embedded.
  if (embedded) return content
  return (
    <Card className="p-4">
      <div className="mb-3 flex flex-wrap items-center gap-2">
        <h3 className="font-semibold text-heading">Menstrual Cycle</h3>
        {phase}
      </div>
      {content}
    </Card>
  )
}

function Facts({ figures }: { figures: CycleFigures }) {
  const { latest, nextStart, daysToNext, averageCycle, averagePeriod } = figures
  // Counts down to the expected start and then past it: 3 gives 'in 3d', 0 gives 'today', -2 gives
  // '2d late'. Below zero the text also takes the warning colour.
  const due = daysToNext > 0 ? `in ${daysToNext}d` : daysToNext === 0 ? 'today' : `${-daysToNext}d late`
  return (
    <dl className="grid grid-cols-2 gap-2">
      <Fact label="Last period">
        {formatMonthDay(latest.start)}
        {latest.length > 1 && ` – ${formatMonthDay(latest.end)}`}
      </Fact>
      <Fact label="Next expected">
        {formatMonthDay(nextStart)}{' '}
        <span className={cn('font-normal text-xs', daysToNext < 0 ? 'text-warning' : 'text-muted-foreground')}>
          {due}
        </span>
      </Fact>
      <Fact label="Avg cycle">{averageCycle} days</Fact>
      <Fact label="Avg period">{averagePeriod} days</Fact>
    </dl>
  )
}

/**
 * A `div` around each `dt` and `dd` is allowed inside a `dl` and makes the pair one cell of its
 * grid.
 */
const Fact = ({ label, children }: { label: string; children: React.ReactNode }) => (
  <div className="rounded-control bg-muted/60 px-3 py-2">
    <dt className="text-muted-foreground text-xs">{label}</dt>
    <dd className="font-semibold text-sm">{children}</dd>
  </div>
)
