/*
 * Lays out one week as a label followed by its days. It gets the items of the whole week, splits
 * them by day_index and passes the rest of its props on to each CalendarDay unchanged, including
 * the shared dragged ref. The label doubles as a menu for clearing the week or its phase.
 */
import { Badge } from '@/components/ui/Badge'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '@/components/ui/DropdownMenu'
import { cn } from '@/lib/base/classes'
import { FATIGUE_KINDS } from '@/lib/program/fatigue'
import { SHORT_DAYS } from '@/lib/program/vocabulary'
import { FatigueBadge } from '../FatigueBadge'
import { CalendarDay, type CalendarWeekProps } from './CalendarDay'

/** One week: a row of the calendar, or on a phone a block with a row for each day. */
export function CalendarWeek(props: CalendarWeekProps) {
  // For each day the props are spread first and the day's own place and lists come after, so that
  // they replace those of the week. Swapping the order would show the whole week's items in each
  // day. The grid columns, 6.5rem and seven equal ones, have to stay the same as in the header row
  // of ProgramCalendar.
  const { week, phase, fatigue, workouts, activities, isPhone } = props
  return (
    <div
      className={cn(
        'border-border border-b last:border-b-0',
        !isPhone && 'grid grid-cols-[6.5rem_repeat(7,minmax(0,1fr))]',
      )}
    >
      <WeekLabel {...props} />
      {SHORT_DAYS.map((_, day) => (
        <CalendarDay
          key={day}
          {...props}
          place={{ week, day }}
          workouts={workouts.filter((entry) => entry.day_index === day)}
          activities={activities.filter((activity) => activity.day_index === day)}
          phase={phase}
          fatigue={fatigue}
        />
      ))}
    </div>
  )
}

/**
 * A week outside any phase gets a transparent border and no entry for clearing a phase. A fatigue
 * badge takes the place of the phase name, which then still shows in the menu.
 */
function WeekLabel({ week, phase, fatigue, isPhone, actions }: CalendarWeekProps) {
  // Undefined for a week without fatigue; the optional reads below then add no class.
  const kind = fatigue && FATIGUE_KINDS[fatigue.type]
  return (
    <DropdownMenu>
      <DropdownMenuTrigger asChild>
        <button
          type="button"
          data-testid={`master-week-${week}`}
          className={cn(
            'flex min-w-0 border-l-3 px-2 text-left transition-colors hover:bg-accent/60',
            isPhone ? 'min-h-11 w-full items-center gap-2 bg-muted/60' : 'flex-col items-start gap-1 py-2',
            phase?.accent.border ?? 'border-l-transparent',
            kind?.weekBg,
          )}
        >
          <Badge className={cn('tabular-nums', kind?.pill)}>W{week}</Badge>
          {fatigue ? (
            <FatigueBadge fatigue={fatigue} />
          ) : (
            <span className="wrap-anywhere line-clamp-3 text-caption text-muted-foreground leading-4">
              {phase?.name}
            </span>
          )}
        </button>
      </DropdownMenuTrigger>
      <DropdownMenuContent>
        <DropdownMenuItem variant="destructive" onSelect={() => actions.onClearWeek(week)}>
          Clear Week {week}
        </DropdownMenuItem>
        {phase && (
          <>
            <DropdownMenuSeparator />
            <DropdownMenuItem variant="destructive" onSelect={() => actions.onClearPhase(phase.id)}>
              Clear All "{phase.name}"
            </DropdownMenuItem>
          </>
        )}
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
