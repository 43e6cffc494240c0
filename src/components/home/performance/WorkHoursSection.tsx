/*
 * Sets two cards side by side: hours per week as a chart, and the current week as a row of day
 * cells. All figures come ready in the coach's record; what is worked out here is the wording and
 * which day is today. Null hours mean not counted and show as a dash, while zero is formatted like
 * any other figure.
 */
import { toIsoDate } from '@/lib/base/dates'
import { formatMonthDay } from '@/lib/base/dayTexts'
import { pluralize } from '@/lib/base/text'
import type { CoachFigures } from '@/lib/home/performance'
import { formatWorkHours } from '@/lib/home/performanceKpis'
import { DayCell, FigureCard } from './FigureCard'
import { WorkHoursPerWeekChart } from './WorkHoursPerWeekChart'

export function WorkHoursSection({ me }: { me: CoachFigures }) {
  const { this_week_hours, avg_week_hours, avg_weeks, tracking_since } = me.kpis.work_hours
  // Left empty without an average, so the hint is then just "6 weeks". That number is fixed text
  // and does not follow the length of the list given to the chart.
  const average =
    avg_week_hours == null ? '' : ` · avg ${formatWorkHours(avg_week_hours)} over ${pluralize(avg_weeks, 'week')}`
  // Compared as text with each day's date, so both must be in the same format. It is read again on
  // each render.
  const today = toIsoDate(new Date())
  return (
    <section className="flex flex-col gap-2">
      <h3 className="font-semibold text-dense">
        Work hours <span className="font-normal text-muted-foreground text-xs">time in the app, web or mobile</span>
      </h3>
      <div className="grid gap-3 lg:grid-cols-2">
        <FigureCard title="Per week" hint={`6 weeks${average}`}>
          <WorkHoursPerWeekChart weeks={me.work_time.weeks} />
        </FigureCard>
        <FigureCard
          title="This week by day"
          hint={this_week_hours == null ? undefined : `${formatWorkHours(this_week_hours)} so far`}
        >
          <div className="grid grid-cols-7 gap-1">
            {me.work_time.days.map(({ date, day, label, hours }) => (
              <DayCell
                key={date}
                label={label}
                value={<span className="text-caption">{hours == null ? '–' : formatWorkHours(hours)}</span>}
                title={`${day}: ${hours == null ? 'not counted' : formatWorkHours(hours)}`}
                isMarked={date === today}
              />
            ))}
          </div>
          <p className="text-muted-foreground text-xs">
            {tracking_since ? `Counted since ${formatMonthDay(tracking_since)}.` : 'Counting starts now.'} Minutes with
            the app on screen and in use; after 5 minutes without a touch or a key, nothing is counted.
          </p>
        </FigureCard>
      </div>
    </section>
  )
}
