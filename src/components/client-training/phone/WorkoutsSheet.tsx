/*
 * Lists the workouts of the current phase or, in cardio mode, the cardio workouts, and opens a
 * sheet of actions for one of them. The view mode decides the source of the rows, the selection,
 * the loading state and the dialogs the footer opens. Picking a row closes the sheets and selects
 * the workout, while the quick edits in `WorkoutActions` close only the upper sheet, so the list
 * stays behind them. `WorkoutsSheet` owns the id of the workout acted on and passes the workout
 * down.
 */
import {
  ArrowDown,
  ArrowUp,
  BookmarkPlus,
  Copy,
  Dumbbell,
  HeartPulse,
  Library,
  Plus,
  TableProperties,
  Trash2,
} from 'lucide-react'
import { Button } from '@/components/ui/Button'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import { SheetRenameRow } from '@/components/ui/phone/SheetRenameRow'
import { SheetRow } from '@/components/ui/phone/SheetRow'
import type { ClientProgram } from '@/hooks/client-training/useClientProgram'
import { type DialogProps, useDialog } from '@/hooks/useDialog'
import { moveWithin } from '@/lib/base/lists'
import { workoutMetaLabel } from '@/lib/client-training/workoutLabel'
import type { PhaseWorkoutItem } from '@/lib/program/phaseWorkouts'
import { SheetItem } from './SheetItem'

interface WorkoutsSheetProps extends DialogProps {
  program: ClientProgram
}

/** The workouts of the phase on screen, or the cardio workouts. */
export function WorkoutsSheet({ program, ...sheet }: WorkoutsSheetProps) {
  const { viewMode, phase, list, workouts, selected, cardio, dialogs } = program
  const isCardio = viewMode === 'cardio'
  const shown: PhaseWorkoutItem[] = isCardio ? cardio.entries : workouts
  const selectedId = (isCardio ? cardio.selected : selected)?.id
  // Brings both sources to one shape, so that the markup below can ask for `isLoading` either way.
  // For cardio it is filled from `isPending`, which holds as long as there is no data and no
  // error, even when no request is running. `list` may be absent, hence the optional reads further
  // down.
  const query = isCardio ? { ...cardio.query, isLoading: cardio.query.isPending } : list
  // A failure is reported only when there is nothing to list. If a refetch fails while rows are
  // present, they stay and no error is shown. The flag also suppresses the empty text, so a failed
  // load is not presented as a phase without workouts.
  const hasFailed = Boolean(query?.isError) && shown.length === 0
  // Keeps the id, not the workout. `target` is looked up again on each render, so the actions
  // sheet shows the current name after a rename, and it disappears once its workout is no longer
  // in the list.
  const actions = useDialog<string>()
  const target = shown.find(({ id }) => id === actions.subject)
  // For actions that leave the list: closes the actions sheet, then the list, and runs `act` last.
  const closing = (act: () => void) => () => {
    actions.close()
    sheet.onOpenChange(false)
    act()
  }
  return (
    <>
      <BottomSheet
        {...sheet}
        data-testid="workout-sheet"
        title={isCardio ? 'Cardio workouts' : 'Workouts'}
        subtitle={isCardio ? 'Outside the phases, on their own schedule' : phase.name}
        footer={
          <div className="flex gap-2 *:flex-1">
            {!isCardio && (
              <Button variant="outline" onClick={closing(() => dialogs.library.show())}>
                <Library />
                Add existing
              </Button>
            )}
            <Button
              variant="outline"
              onClick={closing(() => (isCardio ? dialogs.createCardio : dialogs.createWorkout).show())}
            >
              <Plus />
              {isCardio ? 'Add cardio workout' : 'New workout'}
            </Button>
          </div>
        }
      >
        {hasFailed && <LoadFailed inline what="The workouts" onRetry={query!.refetch} busy={query!.isFetching} />}
        {shown.length === 0 && !hasFailed && (
          <p className="px-2 py-4 text-muted-foreground text-sm">
            {query?.isLoading
              ? 'Loading workouts...'
              : isCardio
                ? 'No cardio workouts yet.'
                : 'No workouts in this phase yet.'}
          </p>
        )}
        {shown.map((workout) => (
          <SheetItem
            key={workout.id}
            data-testid="workout-sheet-row"
            icon={workout.workout_type === 'cardio' ? <HeartPulse /> : <Dumbbell />}
            label={workout.name}
            sublabel={workoutMetaLabel(workout)}
            selected={workout.id === selectedId}
            onClick={closing(() => (isCardio ? cardio.select : program.selectWorkout)(workout.id))}
            onActions={() => actions.show(workout.id)}
          />
        ))}
      </BottomSheet>
      {target && (
        <WorkoutActions
          key={`${target.id} ${actions.props.open}`}
          {...actions.props}
          program={program}
          workout={target}
          closing={closing}
        />
      )}
    </>
  )
}

/**
 * Extends the list's props, but the dialog props passed in are those of the actions sheet.
 * `sheet.onOpenChange(false)` in `WorkoutActions` therefore leaves the list open, and `closing` is
 * the way to dismiss both.
 */
interface WorkoutActionsProps extends WorkoutsSheetProps {
  workout: PhaseWorkoutItem
  /** Closes the list below as well. */
  closing: (act: () => void) => () => void
}

/**
 * Renaming and deleting work for both kinds of workout; moving, duplicating, saving as template
 * and progressions are offered only for those of a phase. The parent's key contains the open flag,
 * so the component mounts afresh on each opening and closing, and state held inside it, such as in
 * the rename row, does not carry over to the next time.
 */
function WorkoutActions({ program, workout, closing, ...sheet }: WorkoutActionsProps) {
  const { viewMode, workouts, workoutActions, cardio, dialogs } = program
  // Position within the phase's workouts, -1 when the workout is not among them. Only the move
  // rows use it: the first one (0) cannot go up and the last one (length - 1) cannot go down.
  const at = workouts.findIndex(({ id }) => id === workout.id)
  const isOfPhase = viewMode === 'phases'

  // Closes this sheet but not the list, where the new order can be seen. For the third workout
  // `at` is 2, so "Move up" asks `moveWithin` to take index 2 to index 1. Without a resulting list
  // nothing is sent.
  function move(step: -1 | 1) {
    sheet.onOpenChange(false)
    const moved = moveWithin(workouts, at, at + step)
    if (moved) workoutActions.reorder.mutate(moved)
  }

  return (
    <BottomSheet
      {...sheet}
      data-testid="workout-actions-sheet"
      title={workout.name}
      subtitle={workoutMetaLabel(workout)}
    >
      <SheetRenameRow
        value={workout.name}
        placeholder="Workout name"
        testId="workout-rename-input"
        right="can_edit_training"
        onRename={async (name, seen) => {
          // The sheet closes only after the rename has gone through. If `mutateAsync` rejects, the
          // line that closes it is not reached and the sheet stays open with the rename row.
          // `seen` is passed along with the new name as the row supplies it.
          await (isOfPhase ? workoutActions : cardio).rename.mutateAsync({ id: workout.id, name, seen })
          sheet.onOpenChange(false)
        }}
      />
      {isOfPhase && (
        <>
          <SheetRow icon={<ArrowUp />} label="Move up" disabled={at <= 0} onClick={() => move(-1)} />
          <SheetRow
            icon={<ArrowDown />}
            label="Move down"
            disabled={at >= workouts.length - 1}
            onClick={() => move(1)}
          />
          <SheetRow
            icon={<Copy />}
            label="Duplicate"
            onClick={() => {
              // Uses the sheet's own close and not `closing`, so the list remains on screen after
              // the duplicate has been requested.
              sheet.onOpenChange(false)
              program.duplicateWorkout(workout.id)
            }}
          />
          <SheetRow
            icon={<BookmarkPlus />}
            label="Save as template"
            sublabel="Into the workout library"
            onClick={closing(() => dialogs.template.show(workout))}
          />
          <SheetRow
            icon={<TableProperties />}
            label="View progressions"
            onClick={closing(() => void program.openProgressions(workout))}
          />
        </>
      )}
      <SheetRow
        icon={<Trash2 />}
        destructive
        label="Delete workout"
        onClick={closing(() => dialogs.removeWorkout.show(workout))}
      />
    </BottomSheet>
  )
}
