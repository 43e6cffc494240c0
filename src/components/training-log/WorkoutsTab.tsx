/*
 * Shows a client's logged workouts in two parts: a list of week cards, newest week first, and a
 * rail of programs with their workouts. Both draw on the same training data. The list flattens the
 * workout groups into single logs, sorts them and gathers them by week, while the rail shows the
 * groups as the data already divides them. A click on a row in either part ends in the same
 * onOpenWorkout callback, so the parent decides what opens. Loading, failure and an empty history
 * are dealt with before the two parts are drawn.
 */
import { format } from 'date-fns'
import { ChevronRight, Dumbbell } from 'lucide-react'
import { type ReactNode, useCallback, useMemo } from 'react'
import { Card } from '@/components/ui/Card'
import { Collapsible, CollapsibleContent, CollapsibleTrigger } from '@/components/ui/Collapsible'
import { EmptyState } from '@/components/ui/EmptyState'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { VirtualList } from '@/components/ui/lists/VirtualList'
import { PageSkeleton } from '@/components/ui/PageSkeleton'
import type { TrainingDataState } from '@/hooks/training-log/useClientTrainingData'
import { daysBetween, fromIsoDate } from '@/lib/base/dates'
import { groupBy } from '@/lib/base/objects'
import { pluralize } from '@/lib/base/text'
import { instanceDay } from '@/lib/training-log/feedbackChips'
import type { WorkoutHistoryGroup } from '@/lib/training-log/history'
import { allWorkoutsOfTimeline, type ClientTrainingData, type PreviousProgram } from '@/lib/training-log/trainingData'
import {
  countBefore,
  daysOfWeek,
  formatDateRange,
  logWeekKey,
  plannedWorkouts,
  weekStartKey,
  weeksAgoLabel,
} from '@/lib/training-log/weeks'
import { type OpenWorkout, ProgramWorkoutRow, TrainingWorkoutRow } from './WorkoutRows'

interface WeekOfWorkouts {
  weekStart: string
  /**
   * A log keeps its group beside it, because the week cards mix logs of different groups and a row
   * needs both.
   */
  entries: { group: WorkoutHistoryGroup; log: WorkoutHistoryGroup['instances'][number] }[]
}

/** The newest week first, its workouts in the order of time. */
function weeksOfWorkouts(data: ClientTrainingData): WeekOfWorkouts[] {
  const entries = allWorkoutsOfTimeline(data).flatMap((group) => group.instances.map((log) => ({ group, log })))
  // Sorts before the grouping, and nothing sorts within a week afterwards, so the order inside a
  // card rests on this step. Logs of the same day fall back to the time of completion, the earlier
  // first.
  entries.sort(
    (a, b) =>
      instanceDay(a.log).localeCompare(instanceDay(b.log)) || a.log.completedAt.localeCompare(b.log.completedAt),
  )
  // The week's first day serves as the key, so weeks without a log get no card. Keys are compared
  // as text with b before a, which needs a year-month-day form: "2025-01-13" comes ahead of
  // "2025-01-06".
  return [...groupBy(entries, ({ log }) => logWeekKey(log, data.weekStartsOn))]
    .map(([weekStart, own]) => ({ weekStart, entries: own }))
    .sort((a, b) => b.weekStart.localeCompare(a.weekStart))
}

interface WorkoutsTabProps {
  training: TrainingDataState
  onOpenWorkout: OpenWorkout
}

/** Every logged strength workout week by week, beside the programs that they belong to. */
export function WorkoutsTab({ training, onOpenWorkout }: WorkoutsTabProps) {
  // Just the failure of 'history' replaces the tab; other failures are not asked about here.
  const { data, isLoading, hasFailed, isRetrying, retry } = training
  const weeks = useMemo(() => weeksOfWorkouts(data), [data])
  // Keeps the same function between renders until the data or the callback changes, so the list
  // isn't handed a new renderer each time.
  const renderWeek = useCallback(
    (week: WeekOfWorkouts) => <WeekCard week={week} data={data} onOpenWorkout={onOpenWorkout} />,
    [data, onOpenWorkout],
  )

  // Loading and failure come before the test for an empty list. Otherwise a history that hasn't
  // arrived could be announced as "No workouts yet".
  if (isLoading) return <PageSkeleton />
  if (hasFailed('history')) return <LoadFailed what="The workouts" busy={isRetrying} onRetry={retry} />
  if (weeks.length === 0) {
    return (
      <EmptyState
        icon={<Dumbbell />}
        title="No workouts yet"
        description="Workouts will appear here week by week once the client logs one."
      />
    )
  }
  // The rail comes first in the markup, so in a narrow container it stands above the weeks. In a
  // wide one the list is pinned to the first column of the first row, and the rail flows into the
  // second column.
  return (
    <div className="grid gap-4 pb-4 @2xl:grid-cols-[minmax(0,1.6fr)_minmax(300px,1fr)]">
      <ProgramRail data={data} onOpenWorkout={onOpenWorkout} />
      <VirtualList
        label="Weeks"
        className="min-w-0 @2xl:col-start-1 @2xl:row-start-1"
        items={weeks}
        rowHeight={210}
        gap={12}
        getKey={(week) => week.weekStart}
        renderItem={renderWeek}
      />
    </div>
  )
}

interface WeekCardProps {
  week: WeekOfWorkouts
  data: ClientTrainingData
  onOpenWorkout: OpenWorkout
}

function WeekCard({ week: { weekStart, entries }, data, onOpenWorkout }: WeekCardProps) {
  const { today, weekStartsOn, weeks } = data
  // Needs seven days, since the heading takes the one at index 6 as the end of its range.
  const days = daysOfWeek(weekStart)
  // A week can have logs without having statistics. Then planned is undefined, and the card counts
  // its own entries instead.
  const stats = weeks.find((week) => week.week_start === weekStart)
  const planned = stats && plannedWorkouts(stats)
  // A zero from the statistics is kept, because ?? falls back just for a missing value. With 3
  // done and 4 planned the card says "3 / 4 workouts"; with nothing planned it shows the number
  // done alone.
  const done = stats?.workouts_done ?? entries.length
  // Both dates are week starts under the same weekStartsOn setting, so whole weeks lie between
  // them: 14 days give 2, and the current week gives 0.
  const weeksBack = Math.round(daysBetween(weekStart, weekStartKey(today, weekStartsOn)) / 7)
  return (
    <Card className="p-3">
      <div className="flex flex-wrap items-baseline gap-x-2 px-2 pb-1">
        <h3 className="font-semibold text-heading">{formatDateRange(weekStart, days[6]!)}</h3>
        <span className="mr-auto text-muted-foreground text-xs">
          {weeksAgoLabel(weeksBack, countBefore(days, today))}
        </span>
        <span className="text-muted-foreground text-xs">
          {planned ? `${done} / ${planned} workouts` : pluralize(done, 'workout')}
        </span>
      </div>
      {entries.map(({ group, log }) => (
        <TrainingWorkoutRow key={log.workoutLogId} group={group} log={log} data={data} onOpen={onOpenWorkout} />
      ))}
    </Card>
  )
}

/**
 * The current program keeps its section even when empty, and mainPlanId decides whether the text
 * speaks of missing logs or of no active program. The other sections disappear when they have
 * nothing to show.
 */
function ProgramRail({ data, onOpenWorkout }: Omit<WeekCardProps, 'week'>) {
  const { currentProgram, optional, outside, previousPrograms, mainPlanId } = data
  // Builds the rows for three sections. Without a variant the row gets undefined, as for the
  // current program and for the single group outside it, which is wrapped in an array to fit.
  const rowsOf = (groups: WorkoutHistoryGroup[], variant?: 'optional') =>
    groups.map((group) => (
      <ProgramWorkoutRow
        key={group.workoutSessionId}
        group={group}
        data={data}
        onOpen={onOpenWorkout}
        variant={variant}
      />
    ))
  return (
    <div className="flex min-w-0 flex-col gap-4">
      <RailSection label="Current program">
        {currentProgram.length > 0 ? (
          rowsOf(currentProgram)
        ) : (
          <p className="px-2 text-dense text-muted-foreground">
            {mainPlanId ? 'No workout of the current program logged yet' : 'No active program'}
          </p>
        )}
      </RailSection>
      {optional.length > 0 && <RailSection label="Optional">{rowsOf(optional, 'optional')}</RailSection>}
      {outside && <RailSection label="Outside the program">{rowsOf([outside])}</RailSection>}
      <PreviousProgramsList programs={previousPrograms} data={data} onOpenWorkout={onOpenWorkout} />
    </div>
  )
}

const RailSection = ({ label, children }: { label: string; children: ReactNode }) => (
  <section>
    <RailSectionLabel>{label}</RailSectionLabel>
    {children}
  </section>
)

const RailSectionLabel = ({ children }: { children: string }) => (
  <h3 className="px-2 pb-1 font-medium text-caption text-muted-foreground uppercase tracking-[0.06em]">{children}</h3>
)

interface PreviousProgramsListProps extends Omit<WeekCardProps, 'week'> {
  programs: PreviousProgram[]
}

function PreviousProgramsList({ programs, data, onOpenWorkout }: PreviousProgramsListProps) {
  if (programs.length === 0) return null
  return (
    <Collapsible>
      <CollapsibleTrigger className="group flex min-h-8 w-full items-center gap-1.5 px-2 text-left text-dense touch:min-h-11">
        <ChevronRight className="size-4 text-muted-foreground transition-transform group-data-[state=open]:rotate-90" />
        Previous programs <span className="text-muted-foreground">· {pluralize(programs.length, 'program')}</span>
      </CollapsibleTrigger>
      <CollapsibleContent className="flex flex-col gap-3 pt-2">
        {programs.map((program) => {
          // An empty string means that no dates are known, and then the separating dot is left out
          // too.
          const dates = blockDateRange(program)
          return (
            <div key={program.planId}>
              <p className="wrap-anywhere px-2 text-dense">
                <span className="font-medium">{program.name}</span>
                {dates && <span className="text-muted-foreground text-xs"> · {dates}</span>}
              </p>
              {program.workouts.map((group) => (
                <ProgramWorkoutRow
                  key={group.workoutSessionId}
                  group={group}
                  data={data}
                  onOpen={onOpenWorkout}
                  variant="previous"
                />
              ))}
            </div>
          )
        })}
      </CollapsibleContent>
    </Collapsible>
  )
}

/** "Jan 6 – Mar 2" */
function blockDateRange({ startDate, endDate }: Pick<PreviousProgram, 'startDate' | 'endDate'>): string {
  // A missing day becomes an empty string instead of reaching the date parser. A start without an
  // end gives "Jan 6" with no dash, and a program with neither gives an empty string.
  const [start, end] = [startDate, endDate].map((day) => (day ? format(fromIsoDate(day), 'MMM d') : ''))
  return end ? `${start} – ${end}` : start!
}
