/*
 * Lays out the wide-screen calendar: filters, month navigation and a grid of seven columns. Month,
 * days, activities and filters all come from the `calendar` state passed in, and the buttons and
 * selects call back into it. Nothing is stored here, so a change shows once that state comes back
 * with new values.
 */
import { format } from 'date-fns'
import { CalendarDays, ChevronLeft, ChevronRight, ListFilter } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import { Card } from '@/components/ui/Card'
import { EmptyState } from '@/components/ui/EmptyState'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { PageHeader } from '@/components/ui/PageHeader'
import { ChoiceSelect } from '@/components/ui/Select'
import type { CoachCalendarState } from '@/hooks/home/useCoachCalendar'
import { cn } from '@/lib/base/classes'
import { toIsoDate } from '@/lib/base/dates'
import { WEEKDAY_NAMES } from '@/lib/base/weekdays'
import { ALL_FILTER, monthOf } from '@/lib/home/coachCalendar'
import { activityTypeStyle, CALENDAR_ACTIVITY_TYPES } from './activityStyles'
import { CalendarDay } from './CalendarDay'

export function DeskCoachCalendar({ calendar }: { calendar: CoachCalendarState }) {
  // `byDay` is looked up with the same ISO strings that `days` holds. A day without an entry gives
  // undefined, which `CalendarDay` takes as an empty list.
  const { month, days, byDay, isEmpty, isLoading, failure } = calendar
  const title = format(month, 'MMMM yyyy')
  // In the same form as the entries of `days`, so that plain string comparison finds today's cell.
  // It is worked out anew on every render.
  const today = toIsoDate(new Date())

  // The order of the cases matters: a failure comes first, and an empty month is announced only
  // once loading is over. Until then the grid stays up with placeholders. Cells draw their right
  // and bottom borders, and the grid's negative margins push the outermost ones under the card's
  // clipped edge. A day lies outside when it doesn't start with the month's key, as "2024-04-01"
  // doesn't start with "2024-03".
  return (
    <div className="flex flex-col gap-4">
      <PageHeader
        title={
          <span className="flex items-center gap-2">
            <CalendarDays className="size-5 text-primary" aria-hidden />
            Coach Calendar
          </span>
        }
        subtitle="All activities of the clients you can see"
        actions={<CalendarFilterSelects calendar={calendar} />}
      />
      <div className="flex items-center gap-2">
        <h2 className="min-w-36 font-semibold text-roomy tabular-nums" aria-live="polite">
          {title}
        </h2>
        <Button
          variant="outline"
          size="icon"
          className="size-8"
          aria-label="Previous month"
          onClick={calendar.showPrevious}
        >
          <ChevronLeft />
        </Button>
        <Button variant="outline" size="sm" onClick={calendar.showToday}>
          Today
        </Button>
        <Button variant="outline" size="icon" className="size-8" aria-label="Next month" onClick={calendar.showNext}>
          <ChevronRight />
        </Button>
      </div>
      <Card className="overflow-hidden">
        <div className="grid grid-cols-7 border-border border-b">
          {WEEKDAY_NAMES.map((name, index) => {
            // `getDay()` counts from Sunday as 0, while the columns start on Monday. Wednesday is
            // 3, and (3 + 6) % 7 gives column 2; Sunday is 0 and gives column 6. The muted
            // weekend, `index > 4`, relies on the same order. Today's weekday is marked in
            // whichever month is shown.
            const isTodays = index === (new Date().getDay() + 6) % 7
            return (
              <span
                key={name}
                className={cn(
                  'py-2.5 text-center font-medium text-caption text-foreground/80 uppercase tracking-[0.06em]',
                  index > 4 && 'text-muted-foreground',
                  isTodays && 'font-semibold text-primary dark:text-foreground',
                )}
              >
                {name.slice(0, 3)}
              </span>
            )
          })}
        </div>
        {failure ? (
          <LoadFailed
            what="The calendar"
            error={failure.error}
            onRetry={failure.refetch}
            busy={failure.isFetching}
            className="min-h-80"
          />
        ) : isEmpty && !isLoading ? (
          <EmptyState
            icon={<CalendarDays />}
            title="No scheduled activities"
            description={`Nothing scheduled for ${title}.`}
            className="min-h-80 justify-center"
          />
        ) : (
          <div className="-mr-px -mb-px grid grid-cols-7 *:border-border *:border-r *:border-b">
            {days.map((day) => (
              <div key={day} className="flex min-w-0">
                <CalendarDay
                  day={day}
                  activities={byDay.get(day)}
                  isLoading={isLoading}
                  isToday={day === today}
                  isOutside={!day.startsWith(monthOf(month))}
                />
              </div>
            ))}
          </div>
        )}
      </Card>
    </div>
  )
}

/**
 * `ALL_FILTER` is a real option, so choosing it is how a filter is taken off. Clients are filtered
 * by name: the name is both value and label. For types the value is the raw key and only the label
 * comes from the styles.
 */
function CalendarFilterSelects({ calendar: { filters, setFilter, names } }: { calendar: CoachCalendarState }) {
  return (
    <>
      <ListFilter className="size-4 text-muted-foreground" aria-hidden />
      <ChoiceSelect
        aria-label="Client"
        placeholder="All clients"
        value={filters.client}
        options={[{ value: ALL_FILTER, label: 'All clients' }, ...names.map((name) => ({ value: name, label: name }))]}
        onChange={(value) => setFilter('client', value)}
        className="w-44 text-dense"
      />
      <ChoiceSelect
        aria-label="Type"
        placeholder="All types"
        value={filters.type}
        options={[
          { value: ALL_FILTER, label: 'All types' },
          ...CALENDAR_ACTIVITY_TYPES.map((type) => ({ value: type, label: activityTypeStyle(type).label })),
        ]}
        onChange={(value) => setFilter('type', value)}
        className="w-36 text-dense"
      />
    </>
  )
}
