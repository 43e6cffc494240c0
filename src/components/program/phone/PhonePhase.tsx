/*
 * Shows one phase of the program builder on a phone: its card on top, and below it the state of
 * its workout list. Loading, failure, emptiness and the rows are separate conditions on the
 * builder's data, not branches of one choice. Nothing is stored here; edits and taps go back to
 * the builder, and the action sheet of a workout belongs to the parent, which is told the id.
 */
import { Dumbbell, Ellipsis } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { SheetCard, SheetSection } from '@/components/ui/phone/SheetCard'
import { Spinner } from '@/components/ui/Spinner'
import type { ProgramBuilder } from '@/hooks/program/builder/useProgramBuilder'
import { pluralize } from '@/lib/base/text'
import type { EditorPhase } from '@/lib/program/editor'
import { type PhaseWorkoutItem, workoutSummary } from '@/lib/program/phaseWorkouts'
import { PhonePhaseCard } from './PhonePhaseCard'
import { WorkoutTypeIcon } from './WorkoutTypeIcon'

interface PhonePhaseProps {
  builder: ProgramBuilder
  phase: EditorPhase
  /**
   * Takes the id alone; the parent looks up the current workout by it, so its sheet follows later
   * changes.
   */
  onActions: (workoutId: string) => void
}

/**
 * Keys the card by the phase, so that a sheet left open for one phase does not stay open for the
 * next. Deleting is allowed from two phases up, which keeps the last one.
 */
export function PhonePhase({ builder, phase, onActions }: PhonePhaseProps) {
  // `list` carries the state of the query and may be undefined, hence its optional chaining;
  // `workouts` is read directly as an array. The empty note asks for `items` of length 0, so
  // undefined items, as opposed to an empty list, do not claim that the phase has no workouts.
  const { list, workouts, phaseActions, phases, dialogs } = builder
  return (
    <div className="flex flex-col gap-3">
      <PhonePhaseCard
        key={phase.id}
        phase={phase}
        weekRange={builder.weekRangeOf(phase.id)}
        canDelete={phases.length > 1}
        contents={builder.contents}
        hasVolume={workouts.some(({ workout_type }) => workout_type === 'structured')}
        onChange={(changes) => phaseActions.change(phase.id, changes)}
        onDuplicate={() => phaseActions.duplicate(phase.id)}
        onDelete={() => phaseActions.remove(phase.id)}
      />
      {list?.isLoading && (
        <SheetCard className="flex items-center justify-center gap-2 py-10 text-muted-foreground text-sm">
          <Spinner />
          Loading workouts...
        </SheetCard>
      )}
      {list?.isError && (
        <SheetCard>
          <LoadFailed what="The workouts of this phase" onRetry={list.refetch} busy={list.isFetching} />
        </SheetCard>
      )}
      {list?.items?.length === 0 && (
        <SheetSection
          icon={<Dumbbell />}
          title="No workouts yet"
          text="Add existing workouts from your library or create new ones"
        >
          <Button variant="outline" data-testid="mobile-program-add-existing" onClick={() => dialogs.library.show()}>
            Add existing
          </Button>
          <Button data-testid="mobile-program-create-new" onClick={() => dialogs.createWorkout.show()}>
            Create new
          </Button>
        </SheetSection>
      )}
      {workouts.length > 0 && (
        <SheetCard data-testid="mobile-program-workouts">
          <h2 className="px-4 pt-3 pb-1 text-muted-foreground text-xs">{pluralize(workouts.length, 'workout')}</h2>
          <ul className="divide-y divide-border">
            {workouts.map((workout) => (
              <WorkoutRow
                key={workout.id}
                workout={workout}
                exerciseCount={builder.exerciseCounts.get(workout.id)}
                onOpen={() => {
                  // Which workout is selected and whether it is open are set apart. Both are
                  // needed here, while going back from the workout screen just sets the second to
                  // false.
                  builder.selectWorkout(workout.id)
                  builder.setIsWorkoutOpen(true)
                }}
                onActions={() => onActions(workout.id)}
              />
            ))}
          </ul>
        </SheetCard>
      )}
    </div>
  )
}

interface WorkoutRowProps {
  workout: PhaseWorkoutItem
  /**
   * Undefined when the builder's map has no count for this workout; `workoutSummary` is given it
   * as it is.
   */
  exerciseCount: number | undefined
  onOpen: () => void
  onActions: () => void
}

/**
 * Opening and the further actions are two sibling buttons, since a button may not contain another
 * and a tap on the dots must not open the workout as well.
 */
const WorkoutRow = ({ workout, exerciseCount, onOpen, onActions }: WorkoutRowProps) => (
  <li className="flex items-center pr-1">
    <button
      type="button"
      data-testid="mobile-program-workout-row"
      data-workout-id={workout.id}
      onClick={onOpen}
      className="flex min-h-15 min-w-0 flex-1 items-center gap-3 py-2 pl-4 text-left active:bg-accent"
    >
      <WorkoutTypeIcon type={workout.workout_type} />
      <span className="min-w-0">
        <span className="wrap-anywhere block font-medium text-roomy leading-5">{workout.name}</span>
        <span className="block text-muted-foreground text-xs">{workoutSummary(workout, exerciseCount)}</span>
      </span>
    </button>
    <Button
      variant="ghost"
      size="icon"
      aria-label={`${workout.name} actions`}
      aria-haspopup="dialog"
      data-testid="mobile-program-workout-row-more"
      onClick={onActions}
    >
      <Ellipsis />
    </Button>
  </li>
)
