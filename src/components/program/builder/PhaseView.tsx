import { ChevronDown, Trash2 } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import { Collapsible, CollapsibleContent, CollapsibleTrigger } from '@/components/ui/Collapsible'
import { WorkoutNotesEditor } from '@/components/workout/WorkoutNotesEditor'
import { useBufferedInput } from '@/hooks/editing/useBufferedInput'
import type { ProgramBuilder } from '@/hooks/program/builder/useProgramBuilder'
import { isEmptyHtml } from '@/lib/base/html'
import { type EditorPhase, PHASE_WEEKS } from '@/lib/program/editor'
import { InlineWorkoutEditor } from '../InlineWorkoutEditor'
import { PhaseNameInput } from '../PhaseNameInput'
import { ProgramVolumePanel } from '../ProgramVolumePanel'
import { PhaseWorkoutsState } from '../workouts/PhaseWorkoutsState'
import { PhaseWorkoutTabs } from '../workouts/PhaseWorkoutTabs'
import { WeeksStepper } from '../workouts/WeeksStepper'

interface PhaseViewProps {
  builder: ProgramBuilder
  phase: EditorPhase
  onLibraryOpenChange: (open: boolean) => void
}

/** One phase on the desk: what it is, its workouts as tabs, and the chosen one to edit. */
export function PhaseView({ builder, phase, onLibraryOpenChange }: PhaseViewProps) {
  const { list, workouts, selected, workoutActions, dialogs, progressions } = builder
  return (
    <div className="flex flex-col gap-3">
      <PhaseHeader builder={builder} phase={phase} />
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
            onSelectWorkout={builder.selectWorkout}
            onAddExisting={() => dialogs.library.show()}
            onCreateNew={() => dialogs.createWorkout.show()}
            onRename={(id, name, seen) => workoutActions.rename.mutateAsync({ id, name, seen })}
            onDuplicate={(id) => builder.duplicateWorkout(id)}
            onDelete={(id) => workoutActions.remove.mutate(id)}
            onSaveAsTemplate={dialogs.template.show}
            onViewProgressions={({ id, name }) => void progressions.open(id, name)}
            progressionsDisabledReason={builder.progressionsDisabledReason}
            onReorder={(inOrder) => workoutActions.reorder.mutateAsync(inOrder)}
          />
          <InlineWorkoutEditor
            key={selected.id}
            workoutId={selected.id}
            workoutType={selected.workout_type ?? 'structured'}
            onLibraryOpenChange={onLibraryOpenChange}
          />
        </>
      )}
    </div>
  )
}

function PhaseHeader({ builder, phase }: Omit<PhaseViewProps, 'onLibraryOpenChange'>) {
  const { phaseActions, phases, contents } = builder
  const { id, durationWeeks, notes } = phase
  const [name, type] = useBufferedInput(phase.name, (next) => phaseActions.change(id, { name: next }))
  return (
    <Collapsible key={id} className="rounded-panel border border-border bg-card">
      <div className="flex flex-wrap items-center gap-x-3 gap-y-1.5 px-3 py-2">
        <PhaseNameInput
          placeholder={`Phase ${phases.indexOf(phase) + 1}`}
          data-phase-name={id}
          value={name}
          onChange={(event) => type(event.target.value)}
        />
        <WeeksStepper
          value={durationWeeks}
          {...PHASE_WEEKS}
          onChange={(weeks) => phaseActions.change(id, { durationWeeks: weeks })}
        />
        {contents && contents.length > 0 && <ProgramVolumePanel workouts={contents} variant="inline" />}
        <CollapsibleTrigger className="group flex h-8 items-center gap-1.5 rounded-control px-2 text-dense hover:bg-accent/60 touch:h-11">
          Phase Notes
          {!isEmptyHtml(notes) && <span className="size-1.5 rounded-full bg-primary" title="Has notes" />}
          <ChevronDown className="size-4 transition-transform group-data-[state=open]:rotate-180" aria-hidden />
        </CollapsibleTrigger>
        <Button
          variant="ghost"
          size="icon-sm"
          aria-label="Delete phase"
          title="Delete phase"
          disabled={phases.length <= 1}
          onClick={() => phaseActions.remove(id)}
          className="ml-auto text-muted-foreground"
        >
          <Trash2 />
        </Button>
      </div>
      <CollapsibleContent data-testid="phase-notes">
        <div className="border-border border-t p-3">
          <WorkoutNotesEditor
            value={notes}
            placeholder="Notes for this phase..."
            onChange={(next) => phaseActions.change(id, { notes: next })}
          />
        </div>
      </CollapsibleContent>
    </Collapsible>
  )
}
