import {
  CalendarDays,
  ClipboardList,
  Copy,
  Dumbbell,
  Ellipsis,
  Layers,
  Library,
  Plus,
  Repeat,
  RotateCcw,
} from 'lucide-react'
import { Button } from '@/components/ui/Button'
import { Chip, ChipRow } from '@/components/ui/Chip'
import { SaveStatusPill } from '@/components/ui/editing/SaveStatusPill'
import { ViewOnlyNote } from '@/components/ui/editing/ViewOnlyNote'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { NumberField } from '@/components/ui/NumberField'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import { FloatingActionButton } from '@/components/ui/phone/FloatingActionButton'
import {
  BUILDER_FAB_BOTTOM_OFFSET,
  BUILDER_SHEET_BOTTOM_OFFSET,
  MobileBuilderTopBar,
} from '@/components/ui/phone/MobileBuilderTopBar'
import { SheetCard, SheetSection } from '@/components/ui/phone/SheetCard'
import { SheetRow } from '@/components/ui/phone/SheetRow'
import { Spinner } from '@/components/ui/Spinner'
import { SAVE_STATUS_META } from '@/components/workout/SaveStatusIndicator'
import type { ProgramBuilder } from '@/hooks/program/builder/useProgramBuilder'
import { useOptionalMark } from '@/hooks/program/useOptionalMark'
import { type DialogState, useDialog } from '@/hooks/useDialog'
import { moveWithin } from '@/lib/base/lists'
import { pluralize } from '@/lib/base/text'
import { type EditorPhase, totalWeeks } from '@/lib/program/editor'
import { type PhaseWorkoutItem, workoutSummary } from '@/lib/program/phaseWorkouts'
import { BASES, BuilderCalendar, RUN_MODES } from '../builder/CalendarView'
import { PhonePhaseCard } from './PhonePhaseCard'
import { PhoneProgramWorkoutScreen } from './PhoneProgramWorkoutScreen'
import { PhoneWorkoutActionSheet } from './PhoneWorkoutActionSheet'
import { ProgramCardRow } from './ProgramCardRow'
import { WorkoutTypeIcon } from './WorkoutTypeIcon'

interface PhoneProgramViewProps {
  builder: ProgramBuilder
  onBack: () => void
}

/** The program builder on a phone: chips lead through calendar and phases, sheets hold the actions. */
export default function PhoneProgramView({ builder, onBack }: PhoneProgramViewProps) {
  const { editor, phases, phase, isCalendar, openWorkout, workouts } = builder
  const { program, status } = editor
  const menu = useDialog()
  const adding = useDialog()
  const actions = useDialog<string>()
  const mark = useOptionalMark()
  const actionWorkout = workouts.find(({ id }) => id === actions.subject)

  return (
    <div data-testid="mobile-program-builder" className="absolute inset-0 flex flex-col bg-background">
      <div data-testid="mobile-program-top">
        <MobileBuilderTopBar
          onBack={onBack}
          backLabel="Back to programs"
          name={program.name}
          onNameChange={(name) => editor.change({ name })}
          namePlaceholder="Program name"
          trailing={
            <>
              <SaveStatusPill status={status} className="max-[359px]:hidden" />
              <Button
                data-testid="mobile-program-save"
                size="sm"
                busy={status === 'saving'}
                onClick={editor.handleSave}
                className="touch:px-3"
              >
                Save
              </Button>
              <Chip
                variant="icon"
                icon={<Ellipsis />}
                aria-label="Program menu"
                aria-haspopup="dialog"
                data-testid="mobile-program-more"
                onClick={() => menu.show()}
              />
            </>
          }
        >
          <div data-testid="mobile-program-chips" className="flex items-center gap-2 px-1 pb-2">
            <Chip
              variant="icon"
              icon={<CalendarDays />}
              aria-label="Program calendar"
              aria-pressed={isCalendar}
              data-testid="mobile-program-calendar-chip"
              onClick={builder.showCalendar}
              className={isCalendar ? 'border-primary/40 bg-primary/8 text-primary' : undefined}
            />
            <ChipRow
              className="min-w-0 flex-1"
              trailing={
                <Chip
                  variant="icon"
                  icon={<Plus />}
                  aria-label="Add phase"
                  data-testid="mobile-program-add-phase"
                  onClick={builder.addAndShowPhase}
                />
              }
            >
              {phases.map((one, at) => (
                <Chip
                  key={one.id}
                  noChevron
                  variant={one.id === phase?.id ? 'primary' : 'picker'}
                  aria-pressed={one.id === phase?.id}
                  title={`${one.name} · ${builder.weekRangeOf(one.id)}`}
                  data-testid="mobile-program-phase-chip"
                  onClick={() => builder.showPhase(one.id)}
                >
                  {one.name || `Phase ${at + 1}`}
                </Chip>
              ))}
            </ChipRow>
          </div>
        </MobileBuilderTopBar>
      </div>

      <div
        className="min-h-0 flex-1 overflow-y-auto overscroll-contain pt-3 pr-[max(1rem,var(--safe-right))] pl-[max(1rem,var(--safe-left))]"
        style={{ paddingBottom: BUILDER_FAB_BOTTOM_OFFSET }}
      >
        <ViewOnlyNote right="can_edit_training" className="mb-3" />
        {isCalendar && (
          <div data-testid="mobile-program-calendar" className="flex flex-col gap-3">
            <RunCard builder={builder} />
            <BuilderCalendar builder={builder} />
          </div>
        )}
        {phase && <PhaseContent builder={builder} phase={phase} onActions={actions.show} />}
        {!isCalendar && !phase && (
          <SheetSection
            icon={<Layers />}
            title="No phase selected"
            text="Pick a phase from the chips above, or add one."
          >
            <Button onClick={builder.addAndShowPhase}>Add phase</Button>
          </SheetSection>
        )}
      </div>

      {phase && !openWorkout && (
        <FloatingActionButton
          label="Add workout"
          testId="mobile-program-fab"
          bottom={BUILDER_SHEET_BOTTOM_OFFSET}
          onClick={() => adding.show()}
        />
      )}
      {openWorkout && (
        <PhoneProgramWorkoutScreen
          key={openWorkout.id}
          workout={openWorkout}
          onBack={() => builder.setIsWorkoutOpen(false)}
          onRename={(name) => builder.workoutActions.rename.mutate({ id: openWorkout.id, name })}
          onOpenActions={() => actions.show(openWorkout.id)}
        />
      )}

      <ProgramMenuSheet builder={builder} menu={menu} />
      <BottomSheet {...adding.props} data-testid="mobile-program-add-sheet" title="Add workout" subtitle={phase?.name}>
        <SheetRow
          icon={<Plus />}
          tone="primary"
          label="Create new workout"
          sublabel="A blank workout in this phase"
          data-testid="mobile-program-add-create"
          onClick={() => {
            adding.close()
            builder.dialogs.createWorkout.show()
          }}
        />
        <SheetRow
          icon={<Library />}
          label="Add from library"
          sublabel="A copy of one of your workout templates"
          data-testid="mobile-program-add-library"
          onClick={() => {
            adding.close()
            builder.dialogs.library.show()
          }}
        />
      </BottomSheet>
      <PhoneWorkoutActionSheet
        {...actions.props}
        workout={actionWorkout}
        index={actionWorkout ? workouts.indexOf(actionWorkout) : -1}
        count={workouts.length}
        exerciseCount={actionWorkout && builder.exerciseCounts.get(actionWorkout.id)}
        onRename={({ id }, name) => builder.workoutActions.rename.mutate({ id, name })}
        onMove={(workout, step) => {
          const from = workouts.findIndex(({ id }) => id === workout.id)
          const moved = moveWithin(workouts, from, from + step)
          if (moved) builder.workoutActions.reorder.mutate(moved)
        }}
        onDuplicate={({ id }) => builder.duplicateWorkout(id)}
        onSaveAsTemplate={builder.dialogs.template.show}
        onToggleOptional={({ id, is_optional }) => mark.mutate({ id, is_optional: !is_optional })}
        onViewProgressions={({ id, name }) => void builder.progressions.open(id, name)}
        progressionsDisabledReason={builder.progressionsDisabledReason}
        onDelete={builder.dialogs.removeWorkout.show}
      />
    </div>
  )
}

function RunCard({ builder }: { builder: ProgramBuilder }) {
  const { program, change } = builder.editor
  return (
    <SheetCard data-testid="mobile-program-run-card" className="divide-y divide-border">
      <div className="flex flex-wrap items-center gap-2 px-4 py-2.5">
        <span className="basis-full text-muted-foreground text-xs">Runs as</span>
        {RUN_MODES.map(({ value, label }) => (
          <Chip
            key={value}
            noChevron
            variant={program.runMode === value ? 'primary' : 'picker'}
            aria-pressed={program.runMode === value}
            onClick={() => builder.setRunMode(value)}
          >
            {label}
          </Chip>
        ))}
        {program.runMode === 'in_order' && (
          <span className="flex items-center gap-2 text-sm">
            <NumberField
              whole
              min={1}
              max={14}
              aria-label="Sessions per week"
              className="w-14 text-center"
              value={program.sessionsPerWeek}
              onChange={(sessionsPerWeek) => change({ sessionsPerWeek })}
            />
            per week
          </span>
        )}
      </div>
      <div className="flex flex-wrap items-center gap-2 px-4 py-2.5">
        <span className="basis-full text-muted-foreground text-xs">Progressions</span>
        {BASES.map(({ value, label }) => (
          <Chip
            key={value}
            noChevron
            variant={program.progressionBasis === value ? 'primary' : 'picker'}
            aria-pressed={program.progressionBasis === value}
            onClick={() => change({ progressionBasis: value })}
          >
            {label}
          </Chip>
        ))}
      </div>
      <ProgramCardRow
        icon={<Repeat />}
        label="Rotate workouts"
        sublabel="Place the workouts of a phase in turn"
        data-testid="mobile-program-rotate"
        onClick={() => builder.dialogs.rotation.show()}
      />
    </SheetCard>
  )
}

interface PhaseContentProps {
  builder: ProgramBuilder
  phase: EditorPhase
  onActions: (workoutId: string) => void
}

function PhaseContent({ builder, phase, onActions }: PhaseContentProps) {
  const { list, workouts, phaseActions, phases, dialogs } = builder
  return (
    <div className="flex flex-col gap-3">
      <PhonePhaseCard
        key={phase.id}
        phase={phase}
        weekRange={builder.weekRangeOf(phase.id)}
        canDelete={phases.length > 1}
        contents={builder.contents}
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
  exerciseCount: number | undefined
  onOpen: () => void
  onActions: () => void
}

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

function ProgramMenuSheet({ builder, menu }: { builder: ProgramBuilder; menu: DialogState<void> }) {
  const { editor, phases, isCalendar, dialogs } = builder
  const { status } = editor
  const canRevert = editor.isDirty() && status !== 'saving' && editor.id !== null
  const closing = (act: () => unknown) => () => {
    menu.close()
    act()
  }
  const figures = [pluralize(phases.length, 'phase'), pluralize(totalWeeks(phases), 'week')]
  return (
    <BottomSheet
      {...menu.props}
      data-testid="mobile-program-more-sheet"
      title={editor.program.name || 'New program'}
      subtitle={[...figures, SAVE_STATUS_META[status].label].join(' · ')}
    >
      <SheetRow
        icon={<ClipboardList />}
        label="Program details"
        sublabel="Name, description, cover, tags"
        data-testid="mobile-program-details"
        onClick={closing(() => editor.details.onOpenChange(true))}
      />
      <SheetRow
        icon={<CalendarDays />}
        label="Program calendar"
        sublabel="Placements, how it runs, rotation"
        selected={isCalendar}
        onClick={closing(builder.showCalendar)}
      />
      <SheetRow
        icon={editor.isDuplicating ? <Spinner /> : <Copy />}
        label="Duplicate program"
        sublabel="You then edit the copy"
        disabled={editor.isDuplicating || status === 'saving'}
        onClick={closing(editor.duplicate)}
      />
      <SheetRow
        icon={<RotateCcw />}
        label="Revert to last saved"
        sublabel={canRevert ? 'Discard the unsaved changes' : 'Nothing to revert'}
        disabled={!canRevert}
        data-testid="mobile-program-revert"
        onClick={closing(() => dialogs.revert.show())}
      />
    </BottomSheet>
  )
}
