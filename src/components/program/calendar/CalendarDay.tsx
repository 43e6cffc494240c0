/*
 * Draws one day of the program calendar, as a grid cell or as a row on a phone, with its rest
 * tags, workouts and other activities. The day is both the source and the target of drags. A chip
 * writes itself into the dragged ref when a drag starts, and the day it is dropped on reports its
 * place through onDrop, after which the calendar reads the ref and decides on the move. Only the
 * drop highlight and the expanded state are kept here; changes to the schedule go out through
 * callbacks.
 */
import { Ellipsis, GripVertical, Plus } from 'lucide-react'
import { type DragEvent, type ReactNode, type RefObject, useState } from 'react'
import { Button } from '@/components/ui/Button'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '@/components/ui/DropdownMenu'
import { setRowDragImage } from '@/hooks/screen/touchDragDrop'
import { cn } from '@/lib/base/classes'
import type { PhaseWeeks } from '@/lib/program/editor'
import { FATIGUE_KINDS, type WeekFatigue } from '@/lib/program/fatigue'
import type { ProgramActivity, ProgramScheduleEntry } from '@/lib/program/records'
import type { Place } from '@/lib/program/schedule'
import { activityLabel, LONG_DAYS, SHORT_DAYS } from '@/lib/program/vocabulary'
import { FatigueBadge } from '../FatigueBadge'
import { ACTIVITY_LOOK, type phaseAccent } from './look'
import type { Dragged } from './ProgramCalendar'

/**
 * Workouts and other activities share this limit. Rest tags don't count towards it.
 */
export const CALENDAR_ITEMS_PER_DAY = 5

/**
 * The weeks of a phase with the colours that its position in the program gives it.
 */
export interface WeekPhase extends PhaseWeeks {
  accent: ReturnType<typeof phaseAccent>
}

/**
 * The calendar passes its own props object for this, so these names and signatures have to match
 * the props of ProgramCalendar. Without onViewProgressions the menu of a workout has no such
 * entry.
 */
interface WeekActions {
  onClearWeek: (week: number) => void
  onClearPhase: (phaseId: string) => void
  onRemoveScheduledWorkout: (entryId: string) => void
  onDuplicateScheduledWorkout: (entry: ProgramScheduleEntry) => void
  onRemoveActivity: (activityId: string) => void
  onViewProgressions?: (workoutId: string, workoutName: string) => void
}

/**
 * Used at two levels. For a week the two lists hold the items of the whole week; CalendarWeek
 * narrows them to one day before it passes the same props on.
 */
export interface CalendarWeekProps {
  week: number
  phase: WeekPhase | undefined
  fatigue: WeekFatigue | undefined
  workouts: ProgramScheduleEntry[]
  activities: ProgramActivity[]
  isPhone: boolean
  /**
   * One ref for the whole calendar, since a drag starts in one day and ends in another.
   */
  dragged: RefObject<Dragged | null>
  onDrop: (place: Place) => void
  onAdd: (place: Place) => void
  actions: WeekActions
}

interface CalendarDayProps extends CalendarWeekProps {
  place: Place
}

export function CalendarDay({
  place,
  phase,
  fatigue,
  workouts,
  activities,
  isPhone,
  dragged,
  onDrop,
  onAdd,
  actions,
}: CalendarDayProps) {
  // For the highlight alone. Whether a drop counts depends on the ref.
  const [isOver, setIsOver] = useState(false)
  const [showsAll, setShowsAll] = useState(false)
  // A rest day colours the cell and keeps the add button in its corner, even when nothing else is
  // planned.
  const isRest = activities.some(({ activity_type }) => activity_type === 'rest_day')
  // A type without an entry in ACTIVITY_LOOK is left out here, because ItemChip reads its icon
  // from there and would throw. Such an item isn't counted either.
  const others = activities.filter(
    ({ activity_type }) => activity_type in ACTIVITY_LOOK && activity_type !== 'rest_day',
  )
  const rests = activities.filter(({ activity_type }) => activity_type === 'rest_day')
  const count = workouts.length + others.length
  // Expanded, the limit equals the count, so both slices below take everything.
  const limit = showsAll ? count : CALENDAR_ITEMS_PER_DAY
  const shownWorkouts = workouts.slice(0, limit)
  // Workouts come first and the others get the room that is left. With 4 workouts and 3 others the
  // count is 7: 4 workouts and 1 other show, and the button says "+2 more". With 6 workouts, 5
  // show and the others get 5 - 5 = 0. The difference can't go below zero, where slice would count
  // from the end.
  const shownOthers = others.slice(0, limit - shownWorkouts.length)
  // Days count from 0, so 5 and 6 are the last two columns.
  const isWeekend = place.day >= 5
  // The first match wins: rest, then the fatigue of the week, then the weekend, then the colour of
  // the phase. A rest day in a fatigue week thus still looks like rest.
  const background = isRest
    ? 'bg-emerald-600/10'
    : fatigue
      ? FATIGUE_KINDS[fatigue.type].cell
      : isWeekend
        ? 'bg-muted/50'
        : phase?.accent.cell
  const dayName = `${LONG_DAYS[place.day]}, week ${place.week}`

  // Returns a handler for one chip. The item goes into a ref, not into state, so starting a drag
  // renders nothing anew. The transfer data is set because some browsers don't start a drag
  // without any; the drop reads the ref instead. The selector has to match the data-chip attribute
  // of ItemChip. The week goes along so that the calendar can find the phase the item came from.
  const startDrag = (kind: Dragged['kind'], id: string) => (event: DragEvent) => {
    event.dataTransfer.effectAllowed = 'move'
    event.dataTransfer.setData('text/plain', id)
    setRowDragImage(event, '[data-chip]')
    dragged.current = { kind, id, week: place.week }
  }
  // Browsers send dragend after the drop, so the calendar has read the ref by then. This one
  // matters for a drag that ends outside the days: a leftover item would make the days accept the
  // next drag, whatever it is.
  const endDrag = () => {
    dragged.current = null
  }

  return (
    <div
      role="group"
      aria-label={dayName}
      data-testid={`day-${place.week}-${place.day}`}
      onDragOver={(event) => {
        // With nothing of the calendar under way, such as when a file or selected text is dragged
        // over, the default stays in place and the browser refuses the drop.
        if (!dragged.current) return
        // An element only becomes a drop target when dragover is prevented; without this the drop
        // event never comes.
        event.preventDefault()
        event.dataTransfer.dropEffect = 'move'
        // Dragleave also fires when the pointer moves onto a chip inside the day. Dragover keeps
        // repeating and sets this again.
        setIsOver(true)
      }}
      onDragLeave={() => setIsOver(false)}
      onDrop={(event) => {
        // Stops the browser from handling the dropped text itself.
        event.preventDefault()
        // No dragleave follows a drop, so the ring would otherwise stay.
        setIsOver(false)
        onDrop(place)
      }}
      className={cn(
        'group/day relative min-w-0 border-border',
        isPhone ? 'flex min-h-12 items-start gap-2 border-t px-3 py-1' : 'min-h-24 border-l p-1 pb-7 touch:pb-11',
        background,
        isOver && 'ring-2 ring-primary ring-inset',
      )}
    >
      {isPhone && (
        <span className="w-9 shrink-0 py-2.5 font-medium text-muted-foreground text-xs">{SHORT_DAYS[place.day]}</span>
      )}
      <div className={cn('flex min-w-0 flex-col gap-1', isPhone && 'flex-1 py-1')}>
        {(isRest || (fatigue && !isPhone)) && (
          <span className="flex items-center gap-1">
            {isRest &&
              rests.map((rest) => (
                <RestTag key={rest.id} title={rest.title} onRemove={() => actions.onRemoveActivity(rest.id)} />
              ))}
            {!isPhone && <FatigueBadge fatigue={fatigue} variant="short" className="ml-auto" />}
          </span>
        )}
        {shownWorkouts.map((entry) => (
          <ItemChip
            key={entry.id}
            name={entry.workout_name}
            kind="workout"
            className={phase?.accent.chip ?? 'bg-muted'}
            onDragStart={startDrag('workout', entry.id)}
            onDragEnd={endDrag}
          >
            {actions.onViewProgressions && (
              <DropdownMenuItem onSelect={() => actions.onViewProgressions?.(entry.workout_id, entry.workout_name)}>
                View Progressions
              </DropdownMenuItem>
            )}
            <DropdownMenuItem onSelect={() => actions.onDuplicateScheduledWorkout(entry)}>Duplicate</DropdownMenuItem>
            <DropdownMenuSeparator />
            <DropdownMenuItem variant="destructive" onSelect={() => actions.onRemoveScheduledWorkout(entry.id)}>
              Remove
            </DropdownMenuItem>
          </ItemChip>
        ))}
        {shownOthers.map((activity) => (
          <ItemChip
            key={activity.id}
            name={activity.title || activityLabel(activity.activity_type)}
            kind={activity.activity_type}
            className={ACTIVITY_LOOK[activity.activity_type]!.chip}
            onDragStart={startDrag('activity', activity.id)}
            onDragEnd={endDrag}
          >
            <DropdownMenuItem variant="destructive" onSelect={() => actions.onRemoveActivity(activity.id)}>
              Remove
            </DropdownMenuItem>
          </ItemChip>
        ))}
        {count > CALENDAR_ITEMS_PER_DAY && (
          <button
            type="button"
            onClick={() => setShowsAll(!showsAll)}
            className="relative z-1 self-start rounded-[4px] px-1 text-caption text-muted-foreground hover:bg-accent touch:min-h-9"
          >
            {showsAll ? 'Show less' : `+${count - CALENDAR_ITEMS_PER_DAY} more`}
          </button>
        )}
      </div>
      {!isPhone && count > 0 && (
        <span aria-hidden className="absolute bottom-2.5 left-2 flex gap-1">
          {Array.from({ length: Math.min(count, CALENDAR_ITEMS_PER_DAY) }, (_, at) => (
            <span key={at} className="size-1 rounded-full bg-muted-foreground/60" />
          ))}
        </span>
      )}
      <button
        type="button"
        aria-label={`Add to this day: ${dayName}`}
        title="Add to this day"
        onClick={() => onAdd(place)}
        className={cn(
          'flex items-center justify-center rounded-[6px] text-muted-foreground transition-opacity',
          isPhone
            ? 'size-11 shrink-0'
            : 'absolute right-1 bottom-1 size-6 opacity-0 hover:bg-accent focus-visible:opacity-100 group-hover/day:opacity-100 touch:size-11 touch:opacity-100',
          !isPhone && count === 0 && !isRest && 'inset-1 size-auto! hover:bg-accent/50',
        )}
      >
        <Plus className="size-4" aria-hidden />
      </button>
    </div>
  )
}

/**
 * A rest day has a tag instead of a chip: it can be removed through its menu but not dragged. A
 * title of null falls back to "Rest Day" in the tooltip; the tag itself reads "Rest" either way.
 */
function RestTag({ title, onRemove }: { title: string | null; onRemove: () => void }) {
  return (
    <DropdownMenu>
      <DropdownMenuTrigger asChild>
        <button
          type="button"
          title={title ?? 'Rest Day'}
          className={cn(
            'finger-margin relative z-1 h-5 rounded-[4px] px-1.5 font-semibold text-micro',
            ACTIVITY_LOOK.rest_day!.chip,
          )}
        >
          Rest
        </button>
      </DropdownMenuTrigger>
      <DropdownMenuContent>
        <DropdownMenuItem variant="destructive" onSelect={onRemove}>
          Remove
        </DropdownMenuItem>
      </DropdownMenuContent>
    </DropdownMenu>
  )
}

interface ItemChipProps {
  name: string
  kind: string
  className: string
  onDragStart: (event: DragEvent) => void
  onDragEnd: () => void
  /** Its menu. */
  children: ReactNode
}

/**
 * The day supplies the menu entries as children and the two drag handlers, which reach the
 * draggable element through the rest props. The chip itself knows nothing of workouts or
 * activities beyond the kind that picks its icon.
 */
function ItemChip({ name, kind, className, children, ...drag }: ItemChipProps) {
  // The kind must be a key of ACTIVITY_LOOK. The day sees to that by its filter for activities and
  // passes the fixed 'workout' for workouts, so that key has to exist too.
  const Icon = ACTIVITY_LOOK[kind]!.icon
  return (
    <div
      data-chip
      data-item
      draggable
      title={name}
      {...drag}
      className={cn(
        'group/chip relative z-1 flex min-h-6 cursor-grab items-center gap-1 rounded-[6px] pr-0.5 pl-1 text-xs active:cursor-grabbing touch:min-h-9',
        // A day of a tablet has no room for a name beside a button for fingers.
        'touch:md:flex-wrap touch:md:gap-y-0',
        className,
      )}
    >
      <GripVertical className="size-3 shrink-0 opacity-50 max-xl:hidden" aria-hidden />
      <Icon className="size-3.5 shrink-0" aria-hidden />
      <span className="wrap-anywhere min-w-0 flex-1 py-0.5 font-medium leading-4 touch:md:order-last touch:md:basis-full touch:md:pb-1.5">
        {name}
      </span>
      <DropdownMenu>
        <DropdownMenuTrigger asChild>
          <Button
            variant="ghost"
            size="icon-sm"
            aria-label={`Actions for ${name}`}
            title="Actions"
            className="absolute! top-0.5 right-0.5 size-5 shrink-0 bg-card/90 text-foreground opacity-0 focus-visible:opacity-100 group-hover/chip:opacity-100 data-[state=open]:opacity-100 touch:relative! touch:top-0 touch:right-0 touch:size-8 touch:bg-transparent touch:opacity-100 touch:md:ml-auto"
          >
            <Ellipsis />
          </Button>
        </DropdownMenuTrigger>
        <DropdownMenuContent align="end">{children}</DropdownMenuContent>
      </DropdownMenu>
    </div>
  )
}
