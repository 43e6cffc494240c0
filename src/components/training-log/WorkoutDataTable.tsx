/*
 * Lets a coach pick one of a client's strength workouts and see its logs as a spreadsheet. The
 * loaded history is narrowed to groups that have strength logs, the select chooses one of these by
 * id, and WorkoutSpreadsheet draws it. A click on an exercise there comes back here and opens the
 * progress dialog.
 */
import { Table2 } from 'lucide-react'
import { useId, useState } from 'react'
import { EmptyState } from '@/components/ui/EmptyState'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { NativeSelect } from '@/components/ui/NativeSelect'
import { useOrgId } from '@/hooks/core/useOrgId'
import { useClientUnitSystem } from '@/hooks/training-log/useClientUnitSystem'
import { useWorkoutProgressions } from '@/hooks/training-log/useWorkoutProgressions'
import { useDialog } from '@/hooks/useDialog'
import { formatDayLabel } from '@/lib/base/dayLabel'
import { memoize } from '@/lib/base/memoize'
import { workoutLogDate } from '@/lib/training-log/feedbackChips'
import type { WorkoutHistory, WorkoutHistoryGroup } from '@/lib/training-log/history'
import { instancesOfKind } from '@/lib/training-log/summary'
import { ExerciseProgressDialog } from './ExerciseProgressDialog'
import { WorkoutSpreadsheet } from './WorkoutSpreadsheet'

/**
 * Each run builds new groups and new instances arrays. Memoizing by history keeps them the same
 * between renders, which matters to the spreadsheet: its rows recompute their sets whenever the
 * instances array changes.
 */
const strengthWorkoutsOf = memoize((history: WorkoutHistory) =>
  history.workoutTypes
    .map((group) => ({ ...group, instances: instancesOfKind(group, false) }))
    .filter((group) => group.instances.length > 0),
)

/** Blocks and programs repeat their workouts' names: then the day of the latest log tells them apart. */
function labelOf({ workoutName, instances }: WorkoutHistoryGroup, groups: WorkoutHistoryGroup[]): string {
  // The group itself is among the groups, so a unique name counts 1. With two workouts called
  // "Push", the one logged 12 times reads "Push (12) · last" and its day. The first instance
  // exists because groups without any were dropped, and it is the latest because logs are ordered
  // newest first.
  const isRepeated = groups.filter((group) => group.workoutName === workoutName).length > 1
  const label = `${workoutName} (${instances.length})`
  return isRepeated ? `${label} · last ${formatDayLabel(workoutLogDate(instances[0]!))}` : label
}

/** One of a client's workouts at a time, with every set of every log. */
export function WorkoutDataTable({ clientId }: { clientId: string }) {
  const history = useWorkoutProgressions(clientId)
  const unitSystem = useClientUnitSystem(clientId, useOrgId())
  // Holds the id and not the group, so that after a refetch the choice finds the fresh group.
  const [chosenId, setChosenId] = useState<string | null>(null)
  const selectId = useId()
  const exercise = useDialog<{ exerciseId: string; exerciseName: string }>()

  if (history.isPending) return <p className="py-10 text-center text-muted-foreground">Loading workout data...</p>
  // Tests for data and not for an error, so a failed refetch leaves the workouts already loaded on
  // screen.
  if (!history.data) {
    return <LoadFailed what="The workouts" error={history.error} busy={history.isFetching} onRetry={history.refetch} />
  }
  const groups = strengthWorkoutsOf(history.data)
  if (groups.length === 0) {
    return (
      <EmptyState
        icon={<Table2 />}
        title="No Workout Data"
        description="No completed workouts found for this client yet."
      />
    )
  }
  // Before any choice, or when the chosen workout is gone from the history, the first group is
  // shown; the check above guarantees that there is one. The same id is the spreadsheet's key, so
  // another workout mounts a new one with its own column count and scroll position.
  const shown = groups.find((group) => group.workoutSessionId === chosenId) ?? groups[0]!
  return (
    <div className="flex flex-col gap-3 pb-4">
      <div className="flex items-center gap-2 text-dense">
        <label htmlFor={selectId}>Workout:</label>
        <NativeSelect
          id={selectId}
          className="max-w-96 flex-1"
          value={shown.workoutSessionId}
          onChange={setChosenId}
          options={groups.map((group) => ({ value: group.workoutSessionId, label: labelOf(group, groups) }))}
        />
      </div>
      <WorkoutSpreadsheet
        key={shown.workoutSessionId}
        group={shown}
        setLogMap={history.data.setLogMap}
        unitSystem={unitSystem}
        onOpenExercise={(exerciseId, exerciseName) => exercise.show({ exerciseId, exerciseName })}
      />
      {exercise.subject && <ExerciseProgressDialog {...exercise.props} clientId={clientId} {...exercise.subject} />}
    </div>
  )
}
