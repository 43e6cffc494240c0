/*
 * Lays weeks out as rows of day cells under a header of weekday names, and leaves every change to
 * the callbacks in actions. Each week hands its fatigue down to its days, and each day is a drop
 * target that shows its strategy first, then sessions, then activities. The one state kept here is
 * whether a cell shows all its items or stops at MAX_DAY_ITEMS. Cells are memoized, so they count
 * on their props keeping their identity while nothing has changed.
 */
import { format } from 'date-fns'
import { Plus } from 'lucide-react'
import { memo, useState } from 'react'
import { STRATEGY_TYPE_ICONS } from '@/components/client-nutrition/strategyIcons'
import { FatigueBadge } from '@/components/program/FatigueBadge'
import type { CalendarDayView, CalendarWeekView } from '@/hooks/client-training/useClientCalendar'
import { cn } from '@/lib/base/classes'
import { fromIsoDate, type IsoDay } from '@/lib/base/dates'
import { DIET_STRATEGY_TYPES, type DietStrategy } from '@/lib/client-nutrition/strategies'
import { FATIGUE_KINDS, type WeekFatigue } from '@/lib/program/fatigue'
import { ActivityChip, type CalendarActions, SessionChip } from './CalendarChips'
import { DroppableDay } from './CalendarDragDrop'
import { ACTIVITY_STYLES, MAX_DAY_ITEMS } from './calendarItems'
import { WeekLabel } from './WeekLabel'

interface CalendarGridProps {
  /**
   * The first week also gives the header its weekday names, and the first day of each week is its
   * React key. So a week needs at least one day, and no two may start on the same one. An empty
   * list leaves the header without names.
   */
  weeks: CalendarWeekView[]
  /** The client's. */
  today: IsoDay
  /** With a program its weeks are numbered. */
  hasPlan: boolean
  /**
   * Handed unchanged to every cell: an object built anew on each render would make the memo on
   * CalendarDayCell useless.
   */
  actions: CalendarActions
}

/** The weeks of a month, one row each; in a narrow window one day a row. */
export function CalendarGrid({ weeks, today, hasPlan, actions }: CalendarGridProps) {
  // Both class lists are written out whole because Tailwind finds classes by scanning the source,
  // and one joined at run time would get no CSS. Header and rows share the value so that their
  // columns line up. With a plan, a week without a number still puts an empty span in the 60px
  // column, or its days would move one column to the left.
  const columns = hasPlan ? 'md:grid-cols-[60px_repeat(7,minmax(0,1fr))]' : 'md:grid-cols-[repeat(7,minmax(0,1fr))]'
  return (
    <div className="rounded-panel border border-border bg-card">
      <div
        className={cn(
          'sticky top-[calc(var(--client-bar-h,0.5rem)-0.5rem)] z-10 grid rounded-t-panel border-border border-b bg-card font-medium text-caption text-foreground/80 uppercase tracking-[0.06em] max-md:hidden',
          columns,
        )}
      >
        {hasPlan && <span className="px-2 py-2.5">Week</span>}
        {weeks[0]?.days.map(({ day }, at) => (
          <span
            key={day}
            className={cn(
              'px-2 py-2.5',
              at >= 5 && 'text-muted-foreground',
              weekdayOf(day) === weekdayOf(today) && 'font-semibold text-primary dark:text-foreground',
            )}
          >
            {weekdayOf(day)}
          </span>
        ))}
      </div>
      {weeks.map(({ number, fatigue, days }) => (
        <div
          key={days[0]!.day}
          className={cn('grid border-border border-b last:border-b-0 md:divide-x md:divide-border', columns)}
        >
          {hasPlan && (number ? <WeekLabel number={number} fatigue={fatigue} /> : <span className="max-md:hidden" />)}
          {days.map((view, at) => (
            <CalendarDayCell
              key={view.day}
              view={view}
              fatigue={fatigue}
              isMuted={at >= 5}
              today={today}
              hasPlan={hasPlan}
              actions={actions}
            />
          ))}
        </div>
      ))}
    </div>
  )
}

/**
 * The header compares these short names instead of dates, so today's weekday stands out in
 * whatever month is shown.
 */
const weekdayOf = (day: IsoDay) => format(fromIsoDate(day), 'EEE')

/**
 * Everything the grid takes except the weeks, so a required prop added to the grid has to be
 * passed on to the cells as well.
 */
interface CalendarDayCellProps extends Omit<CalendarGridProps, 'weeks'> {
  view: CalendarDayView
  /**
   * The whole week's, so all its days in the month get the same tint and badge; undefined leaves
   * the tint out.
   */
  fatigue: WeekFatigue | undefined
  /**
   * Goes by column, not by weekday: the grid sets it from the sixth column on, which is the
   * weekend in weeks that start on Monday.
   */
  isMuted: boolean
}

/**
 * The memo compares props shallowly, so view must stay the same object while its day is unchanged.
 * The keys in the grid tie a cell to its week and day, so an expanded day stays expanded as long
 * as its week stays in the grid.
 */
const CalendarDayCell = memo(function CalendarDayCell({
  view,
  fatigue,
  isMuted,
  today,
  hasPlan,
  actions,
}: CalendarDayCellProps) {
  // A day outside the month still lists its sessions and activities, but gets no strategy, fatigue
  // or add button, and is hidden in a narrow window.
  const { day, isInMonth, sessions, strategy } = view
  // Activities of a type without a style are dropped before anything is counted, so the total, the
  // "more" figure and the dots agree with the chips drawn.
  const activities = view.activities.filter(({ activity_type }) => ACTIVITY_STYLES[activity_type])
  const total = sessions.length + activities.length
  const [showsAll, setShowsAll] = useState(false)
  // Sessions use up the limit first and activities get what is left. If the limit were 3, then 2
  // sessions and 4 activities would show 2 and 1, with "+3 more". With 5 sessions the rest would
  // be -2, which slice takes as "all but the last two", so it is held at 0 below.
  const listed = showsAll ? total : MAX_DAY_ITEMS
  // A strategy alone makes the day count as filled. Otherwise the add button that covers an empty
  // cell would lie over the strategy label and take its clicks.
  const isEmpty = total === 0 && !strategy
  const isToday = day === today
  // Such as "3 March", for the accessible names of the cell and its add button, because the
  // visible figure is the bare day of the month.
  const date = format(fromIsoDate(day), 'd MMMM')

  return (
    <DroppableDay
      date={day}
      name={date}
      className={cn(
        'group/day @container/day relative flex min-h-28 min-w-0 break-inside-avoid flex-col gap-1 border-border p-1.5 max-md:min-h-0 max-md:border-t max-md:p-2.5',
        isMuted && 'bg-muted/30',
        !isInMonth && 'bg-muted/50 text-muted-foreground max-md:hidden',
        isInMonth && fatigue && FATIGUE_KINDS[fatigue.type].weekBg,
        isToday && 'before:absolute before:inset-y-0 before:left-0 before:w-[3px] before:bg-primary',
      )}
    >
      <div className="flex h-6 items-center gap-1 text-xs">
        <span
          aria-current={isToday ? 'date' : undefined}
          className={cn(
            'tabular-nums',
            isToday &&
              'grid size-6 shrink-0 place-items-center rounded-full bg-primary font-semibold text-primary-foreground',
          )}
        >
          {Number(day.slice(8))}
        </span>
        <span className="text-muted-foreground md:hidden">{weekdayOf(day)}</span>
        {isToday && <span className="size-1.5 rounded-full bg-primary motion-safe:animate-pulse" aria-hidden />}
        {isInMonth && (
          <>
            <span className="ml-auto">
              <FatigueBadge fatigue={fatigue} variant="short" />
            </span>
            <button
              type="button"
              aria-label={`Add activity on ${date}`}
              onClick={() => actions.addOn(day)}
              className={cn(
                'finger-margin relative flex size-5 items-center justify-center rounded-[4px] text-muted-foreground opacity-0 hover:bg-accent focus-visible:opacity-100 group-hover/day:opacity-100',
                !isEmpty && 'touch:opacity-100',
              )}
            >
              <Plus className="size-3.5" aria-hidden />
            </button>
          </>
        )}
      </div>
      {isInMonth && strategy && <StrategyLabel strategy={strategy} onOpen={actions.openStrategy} />}
      {sessions.slice(0, listed).map((session) => (
        <SessionChip key={session.id} session={session} today={today} hasPlan={hasPlan} actions={actions} />
      ))}
      {activities.slice(0, Math.max(0, listed - sessions.length)).map((activity) => (
        <ActivityChip key={activity.id} activity={activity} actions={actions} />
      ))}
      {total > MAX_DAY_ITEMS && (
        <button
          type="button"
          aria-expanded={showsAll}
          onClick={() => setShowsAll(!showsAll)}
          className="rounded-[4px] px-1 text-left text-caption text-muted-foreground hover:text-foreground touch:min-h-11"
        >
          {showsAll ? 'Show less' : `+${total - MAX_DAY_ITEMS} more`}
        </button>
      )}
      {isInMonth && isEmpty && (
        // The button above does the same for the keyboard.
        <button
          type="button"
          tabIndex={-1}
          aria-hidden
          onClick={() => actions.addOn(day)}
          className="absolute inset-1 flex items-center justify-center rounded-control border border-transparent border-dashed text-muted-foreground opacity-0 hover:border-input hover:opacity-100"
        >
          <Plus className="size-4" />
        </button>
      )}
      {isInMonth && total > 0 && (
        <span aria-hidden className="mt-auto flex justify-center gap-0.5 pt-0.5 max-md:hidden">
          {Array.from({ length: Math.min(total, MAX_DAY_ITEMS) }, (_, at) => (
            <span key={at} className="size-1 rounded-full bg-muted-foreground/40" />
          ))}
        </span>
      )}
    </DroppableDay>
  )
})

function StrategyLabel({ strategy, onOpen }: { strategy: DietStrategy; onOpen: (strategyId: string) => void }) {
  // Calories of null or 0 leave the name alone; 2200 adds "2,200" after the dot.
  const { id, strategy_type, name, calories } = strategy
  // The type picks the icon here and the badge colours below, so a new strategy type needs an
  // entry in both tables. The capital letter lets JSX treat the variable as a component.
  const Icon = STRATEGY_TYPE_ICONS[strategy_type]
  // Where the line wraps, the dot stays behind.
  const text = calories ? `${name}\u00a0· ${calories.toLocaleString('en-US')}` : name
  // The visible text is cut after three lines, so the title carries all of it.
  return (
    <button
      type="button"
      title={text}
      data-testid="day-strategy-label"
      onClick={() => onOpen(id)}
      className={cn(
        'flex items-start gap-1 rounded-[6px] border px-1 py-0.5 text-left text-caption leading-4 max-md:min-h-11 max-md:items-center max-md:px-2 max-md:text-sm',
        DIET_STRATEGY_TYPES[strategy_type].badge,
      )}
    >
      <Icon className="mt-0.5 size-3 shrink-0 max-md:mt-0" aria-hidden />
      <span className="wrap-anywhere line-clamp-3 min-w-0">{text}</span>
    </button>
  )
}
