/*
 * Lays out one workout as a table with a column per log and a row per set. WorkoutSpreadsheet
 * decides how many columns are drawn and adds more on scrolling, while ExerciseSetRows lines up
 * the sets of different logs under shared keys. Columns are matched by their position in
 * instances, which runs newest first: the same index means the same log in the head and in each
 * row, and the next index is the time before. Sorting or filtering the instances in just one of
 * these places would mix up the columns and the comparison colours.
 */
import { format, isValid } from 'date-fns'
import { ClipboardList, StickyNote } from 'lucide-react'
import { type UIEvent, useLayoutEffect, useMemo, useRef, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { HoverCard, HoverCardContent, HoverCardTrigger } from '@/components/ui/HoverCard'
import { useExercisesInOrder } from '@/hooks/training-log/useWorkoutProgressions'
import { cn } from '@/lib/base/classes'
import type { UnitSystem } from '@/lib/base/units'
import { workoutLogDate } from '@/lib/training-log/feedbackChips'
import type {
  HistoryExercise,
  LoggedSet,
  SetLogMap,
  WorkoutHistoryGroup,
  WorkoutLogInstance,
} from '@/lib/training-log/history'
import { weightUnitLabel } from '@/lib/training-log/loads'
import { compareSetPerformance, mergeSetKeys, orderSetsByKind, type SetKeyColumn } from '@/lib/training-log/sets'
import { formatLoggedSet } from '@/lib/training-log/setText'
import type { OpenExercise } from './NewRecords'
import { SetKindBadge } from './SetKindBadge'

interface WorkoutSpreadsheetProps {
  group: WorkoutHistoryGroup
  setLogMap: SetLogMap
  unitSystem: UnitSystem
  /** The log that the coach came for. */
  highlightedLogId?: string
  onOpenExercise?: OpenExercise
  /** Gets the log and the one before it. */
  onReview?: (log: WorkoutLogInstance, previous: WorkoutLogInstance | undefined) => void
}

/** A workout may have been logged for years: older columns are added as the coach scrolls to them. */
const COLUMNS_AT_ONCE = 16
/**
 * Distance from the right edge at which the next columns are added, so that they are there before
 * the coach reaches the end.
 */
const NEARLY_AT_END_PX = 400

/** Every set of a workout, each time that it was logged, newest first, coloured against the time before. */
export function WorkoutSpreadsheet(props: WorkoutSpreadsheetProps) {
  const { group, setLogMap, unitSystem, highlightedLogId, onOpenExercise, onReview } = props
  const { instances } = group
  const exercises = useExercisesInOrder(group)
  // Is -1 without a highlighted log, or when it is not in this group. No column has that index, so
  // nothing gets marked.
  const highlightedAt = instances.findIndex((log) => log.workoutLogId === highlightedLogId)
  // The highlighted column has to be in the first render, because the effect below scrolls to it
  // once, on mount. A log at index 20 starts the table with 36 columns; with -1 the Math.max makes
  // it the plain 16. As initial state this is read on mount only.
  const [columnCount, setColumnCount] = useState(Math.max(0, highlightedAt) + COLUMNS_AT_ONCE)
  const shown = instances.slice(0, columnCount)

  // Stays null when no column is highlighted, and the scroll is then skipped.
  const highlighted = useRef<HTMLTableCellElement>(null)
  // New browsers answer with a promise, which React must not take for a cleanup.
  useLayoutEffect(() => void highlighted.current?.scrollIntoView?.({ inline: 'center', block: 'nearest' }), [])

  function handleScroll({ currentTarget: { scrollLeft, clientWidth, scrollWidth } }: UIEvent<HTMLElement>) {
    // With 700 px scrolled, 800 px visible and 1,800 px in total, 1,500 is more than 1,400, so
    // older logs are added.
    const isNearlyAtEnd = scrollLeft + clientWidth > scrollWidth - NEARLY_AT_END_PX
    // The count may run past the number of logs, for example 32 for 20 logs. The slice above cuts
    // it off, which is why the rows below are given shown.length and not columnCount.
    if (isNearlyAtEnd && columnCount < instances.length) setColumnCount(columnCount + COLUMNS_AT_ONCE)
  }

  // The head cells stick to the top and the first column to the left. The corner cell does both
  // and needs the higher z-index, or other sticky cells would slide over it. Borders are kept
  // separate because collapsed borders do not travel with sticky cells.
  return (
    <div className="flex min-h-0 flex-col gap-2">
      <div className="min-h-0 overflow-auto rounded-card border border-border" onScroll={handleScroll}>
        <table className="border-separate border-spacing-0 text-dense">
          <thead>
            <tr>
              <th scope="col" className={cn(FIRST_COLUMN_CLASS, 'top-0 z-20 border-border border-b font-medium')}>
                Exercise
              </th>
              {shown.map((log, at) => {
                const isHighlighted = at === highlightedAt
                return (
                  <th
                    key={log.workoutLogId}
                    ref={isHighlighted ? highlighted : undefined}
                    scope="col"
                    className={cn(
                      'sticky top-0 z-10 whitespace-nowrap border-border border-b bg-card px-3 py-2 text-left align-top font-medium',
                      isHighlighted && 'bg-[color-mix(in_srgb,hsl(var(--primary))_7%,hsl(var(--card)))]',
                    )}
                  >
                    <LogHead
                      log={log}
                      isHighlighted={isHighlighted}
                      onReview={onReview && (() => onReview(log, instances[at + 1]))}
                    />
                  </th>
                )
              })}
            </tr>
          </thead>
          <tbody>
            {exercises.map((exercise) => (
              <ExerciseSetRows
                key={exercise.exerciseId}
                exercise={exercise}
                instances={instances}
                shownCount={shown.length}
                setLogMap={setLogMap}
                unitSystem={unitSystem}
                highlightedAt={highlightedAt}
                onOpenExercise={onOpenExercise}
              />
            ))}
          </tbody>
        </table>
      </div>
      <p className="text-muted-foreground text-xs">
        {weightUnitLabel(unitSystem)} × reps · green / red against the previous time · W = warm-up, counts nowhere
      </p>
    </div>
  )
}

/** Stays in view while the logs scroll sideways. */
const FIRST_COLUMN_CLASS =
  'sticky left-0 z-10 min-w-32 max-w-44 border-border border-r bg-card px-3 py-2 text-left phone:min-w-28 phone:max-w-32'

interface LogHeadProps {
  log: WorkoutLogInstance
  isHighlighted: boolean
  onReview?: () => void
}

function LogHead({ log, isHighlighted, onReview }: LogHeadProps) {
  // May be an invalid date, on which date-fns' format throws. Hence the isValid checks below, with
  // the first ten characters of completedAt as the text to fall back on.
  const day = workoutLogDate(log)
  // The answer need not be a string, so it goes through String() when displayed.
  const clientNotes = log.feedbackJson?.workout_notes
  const minutes = log.durationMinutes ? `${log.durationMinutes} min` : null
  return (
    <>
      <span className="flex items-center gap-1">
        {isValid(day) ? format(day, 'MMM d') : log.completedAt.slice(0, 10)}
        {onReview && (
          <Button
            variant="ghost"
            size="icon-sm"
            title="Review workout log"
            aria-label={`Review workout log${isValid(day) ? ` of ${format(day, 'MMM d')}` : ''}`}
            className="text-muted-foreground"
            onClick={onReview}
          >
            <ClipboardList className="size-3.5" />
          </Button>
        )}
        {clientNotes ? (
          <HoverCard>
            <HoverCardTrigger asChild>
              <button type="button" aria-label="Client Notes" className="finger-margin relative text-muted-foreground">
                <StickyNote className="size-3.5" />
              </button>
            </HoverCardTrigger>
            <HoverCardContent className="text-dense">
              <p className="font-semibold">Client Notes</p>
              <p className="whitespace-pre-line">{String(clientNotes)}</p>
            </HoverCardContent>
          </HoverCard>
        ) : null}
      </span>
      <span className="block min-h-4 font-normal text-muted-foreground text-xs">
        {[isHighlighted && 'this workout', minutes].filter(Boolean).join(' · ')}
      </span>
    </>
  )
}

interface ExerciseSetRowsProps extends Pick<WorkoutSpreadsheetProps, 'setLogMap' | 'unitSystem' | 'onOpenExercise'> {
  exercise: HistoryExercise
  instances: WorkoutLogInstance[]
  /**
   * How many columns to draw. It is separate from instances, which holds all logs, so that the
   * last visible column can still be compared with the older one that is not drawn yet.
   */
  shownCount: number
  highlightedAt: number
}

/**
 * Stands in when none of the logs has a set of the exercise: it then still gets one row, filled
 * with dashes.
 */
const FIRST_SET: SetKeyColumn = { key: 's1', type: 'normal', ordinal: 1 }
const CHANGE_CLASSES = { up: 'bg-success/11 text-success', down: 'bg-destructive/9 text-destructive', same: '' }

/**
 * Renders a heading row for the exercise, followed by one row per set. The heading row has an
 * empty cell for each visible log, so that the highlighted column runs through it without a gap.
 */
function ExerciseSetRows(props: ExerciseSetRowsProps) {
  const { exercise, instances, shownCount, setLogMap, unitSystem, highlightedAt, onOpenExercise } = props
  const { exerciseId, exerciseName } = exercise
  // Works on all logs and not just the visible ones. The set rows therefore stay the same while
  // scrolling adds columns, and scrolling does not repeat the work.
  const { slots, setsOfLog } = useMemo(() => {
    const ordered = instances.map((log) => orderSetsByKind(setLogMap.get(log.workoutLogId)?.get(exerciseId) ?? []))
    // One list of rows for all logs. If one log has 3 normal sets and another 4, there are 4 rows,
    // and the shorter log shows a dash in the last.
    const merged = mergeSetKeys(ordered)
    return {
      slots: merged.length > 0 ? merged : [FIRST_SET],
      setsOfLog: ordered.map((sets) => new Map<string, LoggedSet>(sets.map(({ key, set }) => [key, set]))),
    }
  }, [instances, setLogMap, exerciseId])

  return (
    <>
      <tr>
        <th scope="rowgroup" className={cn(FIRST_COLUMN_CLASS, 'wrap-anywhere pb-1 font-semibold')}>
          {onOpenExercise ? (
            <button
              type="button"
              title="Open the exercise chart"
              className="finger-margin relative text-left underline-offset-4 hover:underline"
              onClick={() => onOpenExercise(exerciseId, exerciseName)}
            >
              {exerciseName}
            </button>
          ) : (
            exerciseName
          )}
        </th>
        {Array.from({ length: shownCount }, (_, at) => (
          <td key={instances[at]!.workoutLogId} className={cn(at === highlightedAt && 'bg-primary/5')} />
        ))}
      </tr>
      {slots.map(({ key, type, ordinal }) => (
        <tr key={key} className={cn(type === 'warmup' && 'text-muted-foreground')}>
          <th scope="row" className={cn(FIRST_COLUMN_CLASS, 'py-1 font-normal text-muted-foreground')}>
            {type === 'normal' ? (
              `Set ${ordinal}`
            ) : (
              <>
                <SetKindBadge type={type} withLabel className="phone:whitespace-normal" />
                {ordinal > 1 && ` ${ordinal}`}
              </>
            )}
          </th>
          {setsOfLog.slice(0, shownCount).map((sets, at) => {
            // Looked up by key and not by position, so a log with an additional warm-up does not
            // push its working sets into other rows.
            const set = sets.get(key)
            // Compares with the same set of the directly preceding log only; if that log lacks the
            // set, no older one is searched. The oldest log has no successor in the list, so its
            // second argument is undefined.
            const change = compareSetPerformance(set, setsOfLog[at + 1]?.get(key))
            return (
              <td
                key={instances[at]!.workoutLogId}
                className={cn(
                  'whitespace-nowrap px-3 py-1 tabular-nums',
                  at === highlightedAt && 'bg-primary/5',
                  change && CHANGE_CLASSES[change],
                )}
              >
                {set ? formatLoggedSet(set, unitSystem) : '–'}
              </td>
            )
          })}
        </tr>
      ))}
    </>
  )
}
