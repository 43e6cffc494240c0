/*
 * Lays out one phase for editing: notes about the program, a header with name and length, then the
 * workouts. Data, mutations and dialog handles all arrive in the one program object. Buttons here
 * just call show() on a handle, and ProgramDialogs, given the same kind of object, renders the
 * dialog and runs the change. Header edits take another way and go through fields.change.
 */
import { Trash2 } from 'lucide-react'
import { InlineWorkoutEditor } from '@/components/program/InlineWorkoutEditor'
import { PhaseNameInput } from '@/components/program/PhaseNameInput'
import { ProgramVolumePanel } from '@/components/program/ProgramVolumePanel'
import { PhaseWorkoutsState } from '@/components/program/workouts/PhaseWorkoutsState'
import { PhaseWorkoutTabs } from '@/components/program/workouts/PhaseWorkoutTabs'
import { WeeksStepper } from '@/components/program/workouts/WeeksStepper'
import { Button } from '@/components/ui/Button'
import { SaveStatusIndicator } from '@/components/workout/SaveStatusIndicator'
import type { ClientProgram } from '@/hooks/client-training/useClientProgram'
import { useBufferedInput } from '@/hooks/editing/useBufferedInput'
import { PHASE_WEEKS } from '@/lib/program/editor'
import { CalendarGapsNote } from './CalendarGapsNote'
import { FinishedNote } from './FinishedNote'
import { WeekValuesAround } from './WeekValuesAround'

/**
 * PhaseHeader takes the same props, so showsStatus passes through PhasesView unread and takes
 * effect in the header.
 */
interface PhasesViewProps {
  program: ClientProgram
  /** Where no bar above says whether everything is stored. */
  showsStatus: boolean
}

/** One phase of a client's plan on the desk: what it is, its workouts as tabs, and the chosen one to edit. */
export function PhasesView({ program, showsStatus }: PhasesViewProps) {
  // No workout may be selected, for instance in a phase that has none. The tabs and the editor are
  // then left out, while the notes, the header and PhaseWorkoutsState still render. The delete
  // handler of the tabs looks the workout up by id and asserts that it is found, so the tabs must
  // be fed from this same workouts list.
  const { list, workouts, selected, workoutActions, dialogs, gaps } = program
  // The editor is keyed by the workout's id: choosing another tab mounts a new editor, so local
  // state of the former workout can't leak into the next. A workout without a type is edited as
  // 'structured'.
  return (
    <div className="flex flex-col gap-3">
      <FinishedNote program={program} moveLabel="Move to Past Programs" />
      <CalendarGapsNote gaps={gaps} onUpdate={() => dialogs.fill.show()} />
      <PhaseHeader program={program} showsStatus={showsStatus} />
      <PhaseWorkoutsState
        list={list}
        onAddExisting={() => dialogs.library.show()}
        onCreateNew={() => dialogs.createWorkout.show()}
      />
      {selected && (
        <>
          <PhaseWorkoutTabs
            workouts={workouts}
            activeWorkoutId={selected.id}
            onSelectWorkout={program.selectWorkout}
            onAddExisting={() => dialogs.library.show()}
            onCreateNew={() => dialogs.createWorkout.show()}
            onRename={(id, name, seen) => workoutActions.rename.mutateAsync({ id, name, seen })}
            onDuplicate={program.duplicateWorkout}
            onDelete={(id) => dialogs.removeWorkout.show(workouts.find((workout) => workout.id === id)!)}
            onSaveAsTemplate={dialogs.template.show}
            onOptionalChange={program.watchGaps}
            onViewProgressions={(workout) => void program.openProgressions(workout)}
            onReorder={(inOrder) => workoutActions.reorder.mutateAsync(inOrder)}
          />
          <WeekValuesAround program={program}>
            <InlineWorkoutEditor
              key={selected.id}
              workoutId={selected.id}
              workoutType={selected.workout_type ?? 'structured'}
            />
          </WeekValuesAround>
        </>
      )}
    </div>
  )
}

/**
 * Edits the phase's name and weeks in place. Enter blurs the name field, so it ends the edit the
 * same way as clicking elsewhere. If the text is blank after trimming at that moment, the name in
 * the change is set to undefined instead of to an empty string.
 */
function PhaseHeader({ program, showsStatus }: PhasesViewProps) {
  const { phases, phase, fields, contents, phaseActions, dialogs } = program
  // Both header fields share this one change function, each passing just its own key, so a change
  // of weeks doesn't carry the name along.
  const { durationWeeks, change } = fields
  // The field shows the buffered text and not fields.name itself. Typing goes into the buffer
  // through type, and the buffer hands the text on to change.
  const [name, type] = useBufferedInput(fields.name, (next) => change({ name: next }))
  // In the stepper, min stands after the PHASE_WEEKS spread so that the lower bound of this phase
  // wins over a general one. Its key is the phase's id, which gives each phase a fresh stepper.
  // The delete button is disabled for the last remaining phase, and canRemove is still asked on
  // the click before the dialog opens.
  return (
    <div className="flex flex-wrap items-center gap-x-3 gap-y-1.5 rounded-panel border border-border bg-card px-3 py-2">
      <PhaseNameInput
        value={name}
        onChange={(event) => type(event.target.value)}
        onBlur={(event) => event.target.value.trim() === '' && change({ name: undefined })}
        onKeyDown={(event) => event.key === 'Enter' && event.currentTarget.blur()}
      />
      {showsStatus && <SaveStatusIndicator keepsWidth status={fields.status} labelClassName="max-lg:hidden" />}
      <WeeksStepper
        key={phase.id}
        takesOnLeave
        {...PHASE_WEEKS}
        min={program.fewestWeeks(phase.id)}
        value={durationWeeks}
        onChange={(weeks) => change({ durationWeeks: weeks })}
      />
      {contents && contents.length > 0 && <ProgramVolumePanel workouts={contents} variant="inline" />}
      <Button
        variant="ghost"
        size="icon-sm"
        aria-label="Delete phase"
        title="Delete phase"
        disabled={phases.length <= 1}
        onClick={() => phaseActions.canRemove() && dialogs.removePhase.show(phase.id)}
        className="ml-auto text-muted-foreground"
      >
        <Trash2 />
      </Button>
    </div>
  )
}
