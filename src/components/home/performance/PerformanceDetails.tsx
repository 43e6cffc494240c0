/*
 * Lays out one coach's figures from top to bottom: key figures, check-in charts, the coming week,
 * work hours and insights. Everything comes from the one `me` object, whether it is the viewer's
 * own or a colleague's; `own` changes the wording and whether the target can be edited.
 */
import { Lightbulb } from 'lucide-react'
import { cn } from '@/lib/base/classes'
import type { CoachFigures } from '@/lib/home/performance'
import { buildPerformanceKpis, busiestDay, countedCheckIns } from '@/lib/home/performanceKpis'
import { CheckInsPerWeekChart } from './CheckInsPerWeekChart'
import { DayCell, FigureCard } from './FigureCard'
import { PerformanceKpiList } from './PerformanceKpiList'
import { ReviewSplit } from './ReviewSplit'
import { ReviewTargetEditor } from './ReviewTargetEditor'
import { WorkHoursSection } from './WorkHoursSection'

interface PerformanceDetailsProps {
  me: CoachFigures
  /**
   * Handed to `buildPerformanceKpis`, together with the figures it applies to.
   */
  withOnTime: boolean
  /** The coach's own numbers: only then can the review target be changed. */
  own: boolean
}

/**
 * A waiting count of null means that check-ins are not shared. One card then replaces the two
 * charts, and the grid drops from three columns to two to match. A count of 0 is an ordinary
 * figure and keeps the charts, so the test must stay strict. The target hours are the key of the
 * editor, so a changed target mounts a fresh one and no state from the old value is left over.
 */
export const PerformanceDetails = ({ me, withOnTime, own }: PerformanceDetailsProps) => (
  <div className="flex flex-col gap-4">
    <PerformanceKpiList list={buildPerformanceKpis(me.kpis, withOnTime)} withNote />
    <div className={cn('grid gap-3', me.kpis.waiting.count === null ? 'lg:grid-cols-2' : 'lg:grid-cols-3')}>
      {me.kpis.waiting.count === null ? (
        <FigureCard title="Check-ins">
          <p className="text-dense text-muted-foreground">
            Not shared with {own ? 'you' : 'this coach'}, so there is nothing to review.
          </p>
        </FigureCard>
      ) : (
        <>
          <FigureCard title="Check-ins per week" hint="6 weeks">
            <CheckInsPerWeekChart me={me} />
          </FigureCard>
          <FigureCard
            title="Time to review"
            hint={
              <ReviewTargetEditor
                key={me.review_split.target_hours}
                hours={me.review_split.target_hours}
                editable={own}
              />
            }
          >
            <ReviewSplit split={me.review_split} own={own} />
          </FigureCard>
        </>
      )}
      <DueSoon days={me.next_seven_days} />
    </div>
    <WorkHoursSection me={me} />
    <FigureCard
      title={
        <>
          <Lightbulb className="size-4 text-primary" /> Insights
        </>
      }
    >
      <ul className="flex flex-col gap-1.5 text-dense">
        {me.insights.map((text) => (
          <li key={text}>{text}</li>
        ))}
      </ul>
    </FigureCard>
  </div>
)

/**
 * The total in the hint is the sum over the days: counts of 0, 2, 5, 0, 1, 0, 0 give 8. No days at
 * all give 0.
 */
function DueSoon({ days }: { days: CoachFigures['next_seven_days'] }) {
  // The mark below compares by identity, so this has to be one of the objects in `days`; a copy
  // would leave every cell unmarked. When it is empty, the last line says that nothing is
  // scheduled.
  const busiest = busiestDay(days)
  return (
    <FigureCard
      title="Due in the next 7 days"
      hint={countedCheckIns(days.reduce((total, day) => total + day.count, 0))}
    >
      <div className="grid grid-cols-7 gap-1">
        {days.map((day) => (
          <DayCell
            key={day.date}
            label={day.label}
            value={day.count}
            title={`${day.day}: ${day.count} due`}
            isMarked={day === busiest}
          />
        ))}
      </div>
      <p className="text-muted-foreground text-xs">
        {busiest ? `Busiest: ${busiest.day}, ${busiest.count} due` : 'Nothing scheduled in the next seven days'}
      </p>
    </FigureCard>
  )
}
