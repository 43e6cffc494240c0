/*
 * Draws a week or a month as a grid of seven columns starting on Monday, with each day's posts
 * inside its cell. The posts are grouped by ISO date once per render, and each day then looks up
 * its own group. A click on a day goes to onDay and a click on a post to onSlot, and the post's
 * handler keeps its click from reaching the day around it. The component holds no state: the view,
 * the anchor date and the posts all come from the caller.
 */
import { format, isSameDay } from 'date-fns'
import { Clock } from 'lucide-react'
import type { MouseEvent } from 'react'
import { cn } from '@/lib/base/classes'
import { toIsoDate } from '@/lib/base/dates'
import { groupBy } from '@/lib/base/objects'
import type { PostPlatform, PostSlot, SlotStatus } from '@/lib/business/marketing'
import { blankDaysBefore, type PlannerView, shownDays } from '@/lib/business/planner'

/**
 * Typed as a full Record, so adding a platform without a colour here fails to compile.
 */
const PLATFORM_DOT_COLORS: Record<PostPlatform, string> = {
  instagram: 'bg-pink-500',
  tiktok: 'bg-black',
  youtube: 'bg-red-600',
  facebook: 'bg-blue-500',
  linkedin: 'bg-blue-800',
  twitter: 'bg-sky-400',
}

/**
 * Used by both views: as the background of a whole entry, and in the narrow month as the colour of
 * the dot.
 */
const SLOT_STATUS_STYLES: Record<SlotStatus, string> = {
  draft: 'bg-muted text-muted-foreground',
  scheduled: 'bg-primary text-primary-foreground',
  posted: 'bg-success text-background',
  missed: 'bg-destructive text-destructive-foreground',
}

/**
 * Monday comes first, and the day cells must follow the same order. A month starting on a
 * Wednesday needs two blank cells, under Mon and Tue, for its first day to stand in the right
 * column. The week gets no blanks, so its days must begin with Monday.
 */
const WEEKDAYS = ['Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat', 'Sun']
/**
 * How many posts a month cell shows before the rest becomes a count.
 */
const MONTH_SLOTS = 3

interface PlannerCalendarProps {
  view: PlannerView
  anchor: Date
  slots: PostSlot[]
  onDay: (day: Date) => void
  onSlot: (slot: PostSlot) => void
}

/** The posts of a week or a month. On narrow screens the week is a list, and the month shows dots. */
export function PlannerCalendar({ view, anchor, slots, onDay, onSlot }: PlannerCalendarProps) {
  const isWeek = view === 'week'
  // The keys are the slots' date strings, so the lookups below must format a day with toIsoDate to
  // match. A day without posts has no group and falls back to an empty list.
  const slotsOf = groupBy(slots, (slot) => slot.date)
  const now = new Date()

  return (
    <div className={cn('grid grid-cols-7 gap-2 max-md:gap-1', isWeek && 'max-md:grid-cols-1')}>
      {WEEKDAYS.map((weekday) => (
        <div
          key={weekday}
          className={cn('text-center font-medium text-muted-foreground text-xs', isWeek && 'max-md:hidden')}
        >
          {weekday}
        </div>
      ))}
      {!isWeek && Array.from({ length: blankDaysBefore(anchor) }, (_, at) => <div key={at} />)}
      {shownDays(view, anchor).map((day) => {
        const isToday = isSameDay(day, now)
        // The inner button has no handler of its own. Its click, also when it comes from Enter or
        // Space, bubbles up to this element and calls onDay once. A handler on the button as well
        // would call it twice.
        return (
          // A click anywhere on the day; the button with its number brings the keyboard.
          // biome-ignore lint/a11y/noStaticElementInteractions: the button inside does the same
          // biome-ignore lint/a11y/useKeyWithClickEvents: the button inside does the same
          <div
            key={day.getTime()}
            data-day={toIsoDate(day)}
            onClick={() => onDay(day)}
            className={cn(
              'flex min-w-0 cursor-pointer flex-col gap-1 rounded-card border border-border p-1.5 transition-colors hover:bg-accent/40',
              isWeek ? 'min-h-40 max-md:min-h-14' : 'min-h-25 max-md:min-h-13 max-md:p-1',
              isToday && 'border-primary bg-primary/5',
            )}
          >
            <button
              type="button"
              aria-label={format(day, 'EEEE, MMMM d')}
              className={cn('w-fit rounded-sm px-0.5 text-dense tabular-nums', isToday && 'font-semibold text-primary')}
            >
              {isWeek && <span className="mr-1 hidden max-md:inline">{format(day, 'EEE')}</span>}
              {format(day, 'd')}
            </button>
            {isWeek ? (
              <WeekSlots slots={slotsOf.get(toIsoDate(day)) ?? []} onSlot={onSlot} />
            ) : (
              <MonthSlots slots={slotsOf.get(toIsoDate(day)) ?? []} onSlot={onSlot} />
            )}
          </div>
        )
      })}
    </div>
  )
}

interface DaySlotsProps {
  slots: PostSlot[]
  onSlot: (slot: PostSlot) => void
}

/**
 * Uses "||" because a missing title is an empty string, which "??" would let through.
 */
const titleOf = ({ title }: PostSlot) => title || 'Untitled'

/** The click must not reach the day, which would add a post. */
const openSlot = (onSlot: DaySlotsProps['onSlot'], slot: PostSlot) => (event: MouseEvent) => {
  event.stopPropagation()
  onSlot(slot)
}

/**
 * The week shows all posts of a day, without a limit, and each carries its platform dot and, if it
 * has one, its time.
 */
const WeekSlots = ({ slots, onSlot }: DaySlotsProps) =>
  slots.map((slot) => (
    <button
      key={slot.id}
      type="button"
      onClick={openSlot(onSlot, slot)}
      className={cn(
        'flex w-full min-w-0 flex-col justify-center gap-0.5 rounded-control px-2 py-1 text-left text-xs md:max-lg:px-1 max-md:min-h-11 touch:min-h-11 phone:text-sm',
        SLOT_STATUS_STYLES[slot.status],
      )}
    >
      <span className="flex min-w-0 max-w-full items-center gap-1.5">
        <span
          aria-hidden
          className={cn('size-2 shrink-0 rounded-full ring-1 ring-white/60', PLATFORM_DOT_COLORS[slot.platform])}
        />
        <span className="wrap-anywhere min-w-0">{titleOf(slot)}</span>
      </span>
      {slot.time && (
        <span className="flex items-center gap-1">
          <Clock className="size-3" aria-hidden />
          {slot.time}
        </span>
      )}
    </button>
  ))

/**
 * Shows the first three posts as they come and counts the rest: with five posts, three are drawn
 * and "+2 more" follows. On narrow screens the entries shrink to dots that ignore the pointer, so
 * a tap on one lands on the day and calls onDay instead of onSlot. Their titles stay readable for
 * screen readers. A draft's dot gets a stronger grey there, as its usual muted background would
 * hardly show at that size.
 */
const MonthSlots = ({ slots, onSlot }: DaySlotsProps) => (
  <div className="flex min-w-0 flex-col gap-1 max-md:flex-row max-md:flex-wrap">
    {slots.slice(0, MONTH_SLOTS).map((slot) => (
      <button
        key={slot.id}
        type="button"
        title={titleOf(slot)}
        onClick={openSlot(onSlot, slot)}
        className={cn(
          'wrap-anywhere w-full rounded-[4px] px-1.5 py-0.5 text-left text-caption max-md:pointer-events-none max-md:size-2 max-md:rounded-full max-md:p-0',
          SLOT_STATUS_STYLES[slot.status],
          slot.status === 'draft' && 'max-md:bg-muted-foreground/50',
        )}
      >
        <span className="max-md:sr-only">{titleOf(slot)}</span>
      </button>
    ))}
    {slots.length > MONTH_SLOTS && (
      <span className="text-caption text-muted-foreground max-md:text-micro max-md:leading-2">
        +{slots.length - MONTH_SLOTS}
        <span className="max-md:hidden"> more</span>
      </span>
    )}
  </div>
)
