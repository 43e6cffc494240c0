/*
 * Shows the program four weeks at a time and ties the days, the add dialog, the clear menu and
 * undo together. The schedule comes in through props and changes go back out through callbacks;
 * only the page position, the current drag and the day being added to are kept here. A drag passes
 * through the dragged ref: a day fills it, handleDrop reads and empties it, then calls the
 * matching move. Adding goes from a day's button through the dialog, which gets the phase of that
 * day and its workouts. Phases are looked up by week number, from the spans that phaseWeeks gives.
 */
import { CalendarPlus, ChevronLeft, ChevronRight, HeartPulse, Redo2, Undo2 } from 'lucide-react'
import { type DragEvent, useEffect, useRef, useState } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { EmptyState } from '@/components/ui/EmptyState'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { scrollAtEdges, scrollingParent } from '@/components/workout/builder/canvasScroll'
import { usePhoneLayout } from '@/hooks/layout'
import type { ActivityRequest } from '@/hooks/program/builder/useActivityOperations'
import type { useScheduleOperations } from '@/hooks/program/builder/useScheduleOperations'
import { useTouchDragDrop } from '@/hooks/screen/touchDragDrop'
import { useDialog } from '@/hooks/useDialog'
import { useLatest } from '@/hooks/useLatest'
import { cn } from '@/lib/base/classes'
import { shortcutKey } from '@/lib/base/shortcutKey'
import { type EditorPhase, phaseName, phaseWeeks, totalWeeks, type WorkoutsByPhase } from '@/lib/program/editor'
import type { WeekFatigue } from '@/lib/program/fatigue'
import { misplacedNotes } from '@/lib/program/misplaced'
import type { ProgramActivity, ProgramScheduleEntry } from '@/lib/program/records'
import type { Place } from '@/lib/program/schedule'
import { SHORT_DAYS } from '@/lib/program/vocabulary'
import { AddActivityDialog } from './AddActivityDialog'
import type { WeekPhase } from './CalendarDay'
import { CalendarWeek } from './CalendarWeek'
import { ClearMenu } from './ClearMenu'
import { phaseAccent } from './look'

/**
 * Both the size of a page and the step of the arrows.
 */
export const CALENDAR_WEEKS_PER_PAGE = 4

/**
 * Takes over what useScheduleOperations returns, apart from placeRotation, so a changed signature
 * in that hook shows up here as a type error. The object is also passed down whole as the actions
 * of the weeks and the clear menu.
 */
interface ProgramCalendarProps extends Omit<ReturnType<typeof useScheduleOperations>, 'placeRotation'> {
  phases: EditorPhase[]
  /** False for a program run in order: its clients get the workouts without their days. */
  isInForce: boolean
  /**
   * By phase id. A phase without an entry gives undefined, which the dialog shows as not loaded
   * yet.
   */
  workouts: WorkoutsByPhase
  scheduledWorkouts: ProgramScheduleEntry[]
  scheduledActivities: ProgramActivity[]
  /** Set when the activities could not be loaded. */
  onRetryActivities?: () => unknown
  /**
   * By week number, counted from 1 through the whole program and not per phase.
   */
  weekFatigue: Map<number, WeekFatigue>
  onScheduleActivity: (request: ActivityRequest, phaseId: string) => Promise<boolean>
  onRemoveActivity: (activityId: string) => void
  onMoveActivity: (activityId: string, place: Place) => void
  onOpenFatigue: () => void
  /** For a program that is stored. */
  onViewProgressions?: (workoutId: string, workoutName: string) => void
}

export interface Dragged {
  kind: 'workout' | 'activity'
  id: string
  /**
   * Where the item was picked up. handleDrop needs it to compare the phases.
   */
  week: number
}

/** The program's weeks with the workouts and other items of each day. Everything can be dragged, also by a finger. */
export function ProgramCalendar(props: ProgramCalendarProps) {
  const { phases, workouts, scheduledWorkouts, scheduledActivities, weekFatigue, canUndo, canRedo } = props
  const isPhone = usePhoneLayout()
  // The week that was asked for, which may lie too far on once phases are removed. Use first for
  // what is shown.
  const [firstWeek, setFirstWeek] = useState(1)
  // A ref, since only handlers read it and a drag shouldn't render the whole calendar anew.
  const dragged = useRef<Dragged | null>(null)
  const adding = useDialog<Place>()
  const touchRef = useTouchDragDrop()
  useUndoKeys(props)

  const spans = phaseWeeks(phases)
  const misplaced = misplacedNotes(scheduledWorkouts, spans)
  const total = totalWeeks(phases)
  // Keeps the last page full. With 10 weeks in total, asking for week 9 gives 7, so weeks 7 to 10
  // show. With 3 weeks the inner minimum is 0 and the outer maximum brings it back to 1, which is
  // why the maximum has to be the outer one.
  const first = Math.max(1, Math.min(firstWeek, total - CALENDAR_WEEKS_PER_PAGE + 1))
  const last = Math.min(total, first + CALENDAR_WEEKS_PER_PAGE - 1)
  // With no weeks at all first is 1 and last is 0, which gives an empty list. This still runs in
  // that case, as the early return comes later.
  const weeks = Array.from({ length: Math.max(0, last - first + 1) }, (_, at) => first + at)
  // Undefined for a week that no span covers. The colour follows from the position, as it does for
  // the badges in the header, so reordering phases also changes their colours.
  const phaseAt = (week: number): WeekPhase | undefined => {
    // Both ends belong to the span: one of weeks 5 to 8 matches 5 and 8.
    const position = spans.findIndex((span) => span.firstWeek <= week && week <= span.lastWeek)
    return position < 0 ? undefined : { ...spans[position]!, accent: phaseAccent(position) }
  }

  // Has to stay below the hooks, which React needs to run in the same order in each render. Adding
  // the first phase would otherwise change their number.
  if (total === 0) {
    return (
      <EmptyState
        icon={<CalendarPlus />}
        title="No phases yet"
        description="Add phases to your program to start scheduling workouts"
      />
    )
  }

  // With one phase in weeks 1 to 4 and the next in 5 to 8, a workout dragged from week 3 to week 2
  // moves, while one dropped on week 6 stays where it was. An activity moves in both cases.
  function handleDrop(place: Place) {
    const item = dragged.current
    // Emptied before anything else, so an item is used for one drop at most, also when the drop is
    // turned down below.
    dragged.current = null
    if (!item) return
    // Returns before the comparison of phases, which is meant for workouts only.
    if (item.kind === 'activity') return props.onMoveActivity(item.id, place)
    // A workout belongs to its phase.
    if (phaseAt(item.week)?.id === phaseAt(place.week)?.id) props.onMoveScheduledWorkout(item.id, place)
  }

  const target = adding.subject
  // Taken from the clicked day and used for whatever the dialog adds. That holds when another week
  // is picked there, because the picker ends at the lastWeek passed from this phase. If no phase
  // covers the week, the dialog isn't rendered.
  const targetPhase = target && phaseAt(target.week)
  // Counts activities as well, for the hint over the grid. The clear menu looks at workouts alone,
  // so a program with just cardio shows no hint and has the menu disabled.
  const isEmpty = scheduledWorkouts.length === 0 && scheduledActivities.length === 0

  return (
    <section
      ref={touchRef}
      aria-label="Program calendar"
      onDragOver={(event: DragEvent<HTMLElement>) => scrollAtEdges(event, scrollingParent(event.currentTarget))}
      className="flex flex-col gap-3"
    >
      <header className="flex flex-wrap items-center gap-x-2 gap-y-2">
        <h2 className="font-semibold text-heading">
          Weeks {first}–{last} <span className="font-normal text-muted-foreground">of {total}</span>
        </h2>
        <span className="flex gap-1">
          <Button
            variant="outline"
            size="icon-sm"
            aria-label="Previous weeks"
            disabled={first <= 1}
            onClick={() => setFirstWeek(Math.max(1, first - CALENDAR_WEEKS_PER_PAGE))}
          >
            <ChevronLeft />
          </Button>
          <Button
            variant="outline"
            size="icon-sm"
            aria-label="Next weeks"
            disabled={first + CALENDAR_WEEKS_PER_PAGE > total}
            onClick={() => setFirstWeek(Math.min(total - CALENDAR_WEEKS_PER_PAGE + 1, first + CALENDAR_WEEKS_PER_PAGE))}
          >
            <ChevronRight />
          </Button>
        </span>
        <span data-testid="calendar-undo-redo" className="flex gap-1">
          <Button
            variant="ghost"
            size="icon-sm"
            aria-label="Undo"
            title="Undo (Ctrl+Z)"
            disabled={!canUndo}
            onClick={props.onUndo}
          >
            <Undo2 />
          </Button>
          <Button
            variant="ghost"
            size="icon-sm"
            aria-label="Redo"
            title="Redo (Ctrl+Shift+Z)"
            disabled={!canRedo}
            onClick={props.onRedo}
          >
            <Redo2 />
          </Button>
        </span>
        <ClearMenu weeks={weeks} phases={phases} isEmpty={scheduledWorkouts.length === 0} actions={props} />
        <Button variant="outline" size="sm" onClick={props.onOpenFatigue}>
          <HeartPulse />
          Fatigue
        </Button>
        <span className="flex min-w-0 flex-wrap gap-1.5 sm:ml-auto sm:justify-end">
          {phases.map((phase, position) => (
            <Badge key={phase.id} title={phase.name} className={cn('max-w-40', phaseAccent(position).chip)}>
              <span className="truncate">{phaseName(phase, position)}</span>
            </Badge>
          ))}
        </span>
      </header>

      {props.isInForce && misplaced.length > 0 && (
        <ul className="flex flex-col gap-1 rounded-control bg-warning/11 px-3 py-2 text-dense">
          {misplaced.map((note) => (
            <li key={note} className="wrap-anywhere">
              {note}
            </li>
          ))}
        </ul>
      )}
      {props.onRetryActivities && (
        <LoadFailed inline what="Activities other than workouts" onRetry={props.onRetryActivities} />
      )}

      <div className="relative overflow-hidden rounded-panel border border-border bg-card">
        {!isPhone && (
          <div className="grid grid-cols-[6.5rem_repeat(7,minmax(0,1fr))] border-border border-b font-medium text-caption text-foreground/80 uppercase tracking-[0.06em]">
            <span className="px-3 py-2.5">Week</span>
            {SHORT_DAYS.map((day, at) => (
              <span key={day} className={cn('px-2 py-2.5', at >= 5 && 'text-muted-foreground')}>
                {day}
              </span>
            ))}
          </div>
        )}
        {weeks.map((week) => (
          <CalendarWeek
            key={week}
            week={week}
            phase={phaseAt(week)}
            fatigue={weekFatigue.get(week)}
            workouts={scheduledWorkouts.filter((entry) => entry.week_index === week)}
            activities={scheduledActivities.filter((activity) => activity.week_index === week)}
            isPhone={isPhone}
            dragged={dragged}
            onDrop={handleDrop}
            onAdd={adding.show}
            actions={props}
          />
        ))}
        {isEmpty && !isPhone && (
          <div className="pointer-events-none absolute inset-0 top-9 flex items-center justify-center">
            <div className="rounded-panel border border-border bg-card/95 px-6 py-4 text-center shadow-float">
              <p className="font-semibold text-sm">No items scheduled yet</p>
              <p className="mt-1 text-muted-foreground text-xs">
                <span className="touch:hidden">
                  Hover over any day and click + to schedule workouts, cardio, and more
                </span>
                <span className="hidden touch:inline">Tap + on any day to schedule workouts, cardio, and more</span>
              </p>
            </div>
          </div>
        )}
      </div>

      {target && targetPhase && (
        <AddActivityDialog
          {...adding.props}
          place={target}
          phaseName={targetPhase.name}
          lastWeek={targetPhase.lastWeek}
          workouts={workouts.get(targetPhase.id)}
          onAddWorkout={(workoutId, place, repeat) =>
            repeat
              ? props.onScheduleWithRepeat(targetPhase.id, workoutId, place, repeat)
              : props.onScheduleWorkout(targetPhase.id, workoutId, place)
          }
          onAddActivity={(request) => props.onScheduleActivity(request, targetPhase.id)}
        />
      )}
    </section>
  )
}

/** Undo and redo anywhere on the page, but not while somebody types or a dialog is open. */
function useUndoKeys(actions: Pick<ProgramCalendarProps, 'canUndo' | 'canRedo' | 'onUndo' | 'onRedo'>) {
  // The listener reads the current callbacks and flags from here at each key press. It so avoids
  // acting on those of an earlier render, without being registered again whenever they change.
  const latest = useLatest(actions)
  useEffect(() => {
    function handleKeyDown(event: KeyboardEvent) {
      const { canUndo, canRedo, onUndo, onRedo } = latest.current
      // Ctrl, or Cmd on a Mac. Alt is ruled out because AltGr is reported as Ctrl with Alt on some
      // keyboards, where it types characters.
      const isCommand = (event.ctrlKey || event.metaKey) && !event.altKey
      // The target can be the document itself, which has no closest method, hence the optional
      // call.
      const isTyping = (event.target as Element).closest?.('input, textarea, select, [contenteditable="true"]')
      // In a text field the browser's own undo should act on the text. Under an open dialog, the
      // calendar would change unseen.
      if (!isCommand || isTyping || document.querySelector('[role="dialog"], [role="alertdialog"]')) return
      const key = shortcutKey(event)
      // Two shortcuts for redo: Ctrl+Y and Ctrl+Shift+Z.
      const isRedo = key === 'y' || (key === 'z' && event.shiftKey)
      // Ctrl+Shift+Z with nothing to redo ends here and doesn't fall through to undo. Other keys,
      // such as Ctrl+C, fail the test for z. Leaving before preventDefault lets the browser handle
      // what the calendar doesn't use.
      if (isRedo ? !canRedo : key !== 'z' || !canUndo) return
      event.preventDefault()
      if (isRedo) onRedo()
      else onUndo()
    }
    // On the window, so that the keys work wherever the focus is. The cleanup must get the same
    // function, or the listener would outlive the calendar.
    window.addEventListener('keydown', handleKeyDown)
    return () => window.removeEventListener('keydown', handleKeyDown)
  }, [latest])
}
