/*
 * Shows the workouts of one week with controls to step back through earlier weeks, next to plan
 * adherence and recent records. The only state about time is the number of weeks back; the start
 * of the week, its days and its workouts all follow from it on each render. List, consistency
 * header and records failure are built first and then arranged in one of two layouts according to
 * the size. Rows open the workout window, and what does not fit leads to the full training center.
 */
import { useState } from 'react'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { WeekControl } from '@/components/ui/WeekControl'
import type { TrainingDataState } from '@/hooks/training-log/useClientTrainingData'
import { useDialog } from '@/hooks/useDialog'
import { shiftIsoDate } from '@/lib/base/dates'
import { instanceDay } from '@/lib/training-log/feedbackChips'
import { allWorkoutsOfTimeline, type ClientTrainingData, lastWeeks, weekOf } from '@/lib/training-log/trainingData'
import {
  countBefore,
  daysOfWeek,
  formatDateRange,
  logWeekKey,
  plannedWorkouts,
  weekOfLabel,
  weekStartKey,
  weeksAgoLabel,
} from '@/lib/training-log/weeks'
import { ConsistencyHeader } from './ConsistencyHeader'
import { ExerciseProgressDialog } from './ExerciseProgressDialog'
import { MoreButton, NewPrsPanel, PrStrip } from './NewRecords'
import { useWorkoutWindow } from './useWorkoutWindow'
import { TrainingWorkoutRow } from './WorkoutRows'

export type WidgetSize = 'S' | 'M' | 'L'

interface TrainingWeekListProps {
  clientId: string
  training: TrainingDataState
  size: WidgetSize
  onOpenCenter: () => void
}

/**
 * Stops the back button after 52 steps; forward stops at the running week.
 */
const MOST_WEEKS_BACK = 52
const MOST_ROWS = { S: 5, M: 7, L: 7 }

/** The logged workouts of one week, the earliest first. */
function workoutsOfWeek(data: ClientTrainingData, weekStart: string) {
  // Pairs each log with its group, because a row needs both to be drawn and opened.
  const entries = allWorkoutsOfTimeline(data).flatMap((group) => group.instances.map((log) => ({ group, log })))
  // A log belongs to the week of its key, which depends on the day the client's week starts. Logs
  // of the same day are ordered by completion time.
  return entries
    .filter(({ log }) => logWeekKey(log, data.weekStartsOn) === weekStart)
    .sort(
      (a, b) =>
        instanceDay(a.log).localeCompare(instanceDay(b.log)) || a.log.completedAt.localeCompare(b.log.completedAt),
    )
}

/** One week of logged workouts, with how much of the plan was done and the client's new records. */
export function TrainingWeekList({ clientId, training, size, onOpenCenter }: TrainingWeekListProps) {
  const { data, hasFailed, isRetrying, retry } = training
  const [weeksBack, setWeeksBack] = useState(0)
  const { window, openWorkout } = useWorkoutWindow(clientId, data)
  // The dialog is mounted only once a subject is set. Only the larger layout opens it, through the
  // records panel.
  const exercise = useDialog<{ exerciseId: string; exerciseName: string }>()

  // Counts back from the start of the running week, so the result is always a week start too: with
  // weeksBack at 2 it lies 14 days earlier.
  const weekStart = shiftIsoDate(weekStartKey(data.today, data.weekStartsOn), -7 * weeksBack)
  const days = daysOfWeek(weekStart)
  const workouts = workoutsOfWeek(data, weekStart)
  // May be negative, which means that everything fits. At size S, 8 workouts leave 3 for the
  // "more" button, while 4 workouts give -1 and no button. The slice below keeps the earliest
  // ones.
  const restCount = workouts.length - MOST_ROWS[size]
  const { currentWeek } = data
  // A past week may be absent from data.weeks; the consistency header is then left out.
  const shownWeek = weeksBack === 0 ? currentWeek : weekOf(data.weeks, weekStart)
  // Judged by the running week even when an older one is shown. Without a main plan, or without a
  // planned count for the running week, the header is hidden for past weeks as well.
  const hasPlan = data.mainPlanId !== null && currentWeek !== null && plannedWorkouts(currentWeek) !== null
  // Shared by both layouts, so the small strip and the larger panel get the same records and
  // total.
  const records = { records: data.prs, count: data.prCount, unitSystem: data.unitSystem, onOpenCenter }
  const isSmall = size === 'S'

  const list = (
    <div className="flex min-w-0 flex-col">
      {workouts.length === 0 && <p className="px-2 py-3 text-dense text-muted-foreground">No workouts this week</p>}
      {workouts.slice(0, MOST_ROWS[size]).map(({ group, log }) => (
        <TrainingWorkoutRow key={log.workoutLogId} group={group} log={log} data={data} onOpen={openWorkout} />
      ))}
      {restCount > 0 && (
        <MoreButton
          onClick={onOpenCenter}
        >{`+${restCount} more ${restCount === 1 ? 'workout' : 'workouts'}`}</MoreButton>
      )}
    </div>
  )
  // The failure is checked first, as missing weeks would otherwise look like a client without a
  // plan. The label is given only for past weeks.
  const consistency = hasFailed('weeks') ? (
    <LoadFailed inline what="The plan of the weeks" busy={isRetrying} onRetry={retry} />
  ) : (
    hasPlan &&
    shownWeek && (
      <ConsistencyHeader
        weeks={lastWeeks(data, 8)}
        runningWeek={currentWeek?.week_start}
        shownWeek={shownWeek}
        boxed={!isSmall}
        label={weeksBack === 0 ? undefined : weekOfLabel(weekStart)}
      />
    )
  )
  const recordsFailed = hasFailed('records') && (
    <LoadFailed inline what="The records" busy={isRetrying} onRetry={retry} />
  )

  // The subtitle gets a count of the days before today only in the running week; for a finished
  // week null is passed instead.
  return (
    <div className="flex flex-col gap-3">
      <WeekControl
        title={formatDateRange(weekStart, days[6]!)}
        subtitle={weeksAgoLabel(weeksBack, weeksBack === 0 ? countBefore(days, data.today) : null)}
        canPrev={weeksBack < MOST_WEEKS_BACK}
        canNext={weeksBack > 0}
        onPrev={() => setWeeksBack(weeksBack + 1)}
        onNext={() => setWeeksBack(weeksBack - 1)}
      />
      {isSmall ? (
        <>
          {consistency}
          {list}
          {recordsFailed || <PrStrip {...records} />}
        </>
      ) : (
        <div className="grid gap-4 lg:grid-cols-[minmax(0,1.4fr)_minmax(0,1fr)]">
          {list}
          <div className="flex min-w-0 flex-col gap-3">
            {consistency}
            {recordsFailed || (
              <NewPrsPanel
                {...records}
                onOpenExercise={(exerciseId, exerciseName) => exercise.show({ exerciseId, exerciseName })}
              />
            )}
          </div>
        </div>
      )}
      {window}
      {exercise.subject && <ExerciseProgressDialog {...exercise.props} clientId={clientId} {...exercise.subject} />}
    </div>
  )
}
