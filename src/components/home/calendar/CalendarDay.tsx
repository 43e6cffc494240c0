/*
 * Draws one cell of the month grid: the day's number, a limited row of chips and a count of the
 * rest. The same content goes into a plain box when the day is empty, or into a popover trigger
 * when it isn't. The popover lists all of the day's activities, including those that had no room
 * as chips.
 */
import { format } from 'date-fns'
import { Link } from 'react-router'
import { Popover, PopoverContent, PopoverTrigger } from '@/components/ui/Popover'
import { Skeleton } from '@/components/ui/Skeleton'
import { cn } from '@/lib/base/classes'
import { fromIsoDate, type IsoDay } from '@/lib/base/dates'
import { pluralize } from '@/lib/base/text'
import { clientPath } from '@/lib/client/links'
import type { OrgActivity } from '@/lib/client-training/activities/records'
import { MAX_DAY_CHIPS } from '@/lib/home/coachCalendar'
import { ActivityLine } from './ActivityLine'
import { activityTypeStyle, DEFAULT_ACTIVITY_STYLE } from './activityStyles'

interface CalendarDayProps {
  day: IsoDay
  /**
   * Left out for a day without activities; it then counts as an empty list.
   */
  activities?: OrgActivity[]
  isLoading: boolean
  isToday: boolean
  /**
   * The day belongs to a neighboring month and only fills up the grid, so the cell and its chips
   * are muted.
   */
  isOutside: boolean
}

/**
 * Shared by the plain box and the trigger, so both kinds of day look alike. `relative` is needed
 * for the bar on today's left edge, which is positioned against the cell.
 */
const CELL_CLASS = 'relative flex min-h-33 w-full min-w-0 flex-col gap-1 p-1.5 text-left max-md:min-h-17'

/**
 * Gives linked and unlinked rows in the popover the same spacing.
 */
const LINE_CLASS = 'flex items-center gap-2.5 rounded-control px-2.5 py-1.5'

/** A day of the month; with something planned it opens the day's list. */
export function CalendarDay({ day, activities = [], isLoading, isToday, isOutside }: CalendarDayProps) {
  const cellClass = cn(
    CELL_CLASS,
    isOutside && 'bg-muted/40 text-muted-foreground',
    isToday && 'bg-primary/5 before:absolute before:inset-y-0 before:left-0 before:w-[3px] before:bg-primary',
  )
  // The number is cut from the ISO day: "2024-03-05" leaves "05", which becomes 5. If the limit
  // were 3, five activities would give three chips and "+2 more". On narrow screens the total and
  // the word "more" are hidden, and the chips shrink to their icons.
  const content = (
    <>
      <span className="flex h-6 items-center justify-between px-1 text-xs tabular-nums">
        <span
          className={cn(
            isToday && 'grid size-6 place-items-center rounded-full bg-primary font-semibold text-primary-foreground',
          )}
        >
          {Number(day.slice(8))}
        </span>
        {activities.length > 0 && (
          <span className="text-caption text-muted-foreground max-md:hidden">{activities.length}</span>
        )}
      </span>
      {isLoading && <ComingChips />}
      {activities.slice(0, MAX_DAY_CHIPS).map((activity) => (
        <ActivityChip key={activity.id} activity={activity} isFaded={isOutside} />
      ))}
      {activities.length > MAX_DAY_CHIPS && (
        <span className="px-1 text-caption text-muted-foreground">
          +{activities.length - MAX_DAY_CHIPS} <span className="max-md:hidden">more</span>
        </span>
      )}
    </>
  )
  // Nothing to list means nothing to open, so the cell is no button and takes no keyboard focus.
  // This also holds for a day still loading.
  if (activities.length === 0) return <div className={cellClass}>{content}</div>

  // Used for the popover's heading and for the trigger's accessible name, which replaces the
  // numbers and chips in the cell for a screen reader.
  const date = format(fromIsoDate(day), 'EEEE, MMM d')
  const count = pluralize(activities.length, 'activity', 'activities')
  return (
    <Popover>
      <PopoverTrigger
        aria-label={`${date}, ${count}`}
        className={cn(
          cellClass,
          'transition-colors hover:bg-accent/50 focus-visible:-outline-offset-2 data-[state=open]:bg-accent/60',
        )}
      >
        {content}
      </PopoverTrigger>
      <PopoverContent align="start" className="w-72 p-0">
        <div className="border-border border-b px-3.5 py-2.5">
          <p className="font-semibold text-dense">{date}</p>
          <p className="text-muted-foreground text-xs">{count}</p>
        </div>
        <ul className="max-h-72 overflow-y-auto p-1">
          {activities.map((activity) => (
            <li key={activity.id}>
              {activity.client_id ? (
                <Link to={clientPath(activity.client_id, 'calendar')} className={cn(LINE_CLASS, 'hover:bg-accent/60')}>
                  <ActivityLine activity={activity} />
                </Link>
              ) : (
                <div className={LINE_CLASS}>
                  <ActivityLine activity={activity} />
                </div>
              )}
            </li>
          ))}
        </ul>
      </PopoverContent>
    </Popover>
  )
}

/** They come into sight only when the response takes a while: going through the months doesn't flicker. */
const ComingChips = () => (
  <span className="flex flex-col gap-1 transition-opacity delay-200 duration-200 starting:opacity-0">
    <Skeleton className="h-5" />
    <Skeleton className="h-5 w-2/3" />
  </span>
)

/**
 * The chip has room for the client's name only, so the tooltip adds the type. Without a name the
 * type's label stands in. A faded chip takes the default gray but keeps the icon of its type.
 */
function ActivityChip({ activity, isFaded }: { activity: OrgActivity; isFaded: boolean }) {
  const { label, chip, Icon } = activityTypeStyle(activity.activity_type)
  return (
    <span
      title={`${activity.client_name || 'Client'} · ${label}`}
      className={cn(
        'flex min-w-0 gap-1 rounded-[5px] px-1 py-0.5 text-caption leading-4 tracking-tight max-md:w-fit',
        isFaded ? DEFAULT_ACTIVITY_STYLE.chip : chip,
      )}
    >
      <Icon className="mt-0.5 size-3 shrink-0" aria-hidden />
      <span className="wrap-anywhere min-w-0 max-md:hidden">{activity.client_name || label}</span>
    </span>
  )
}
