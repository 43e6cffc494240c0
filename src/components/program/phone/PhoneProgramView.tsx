/*
 * Lays out the whole program builder for a phone and connects its parts to the shared builder
 * object. The chips in the top bar switch between the calendar and a phase, and an opened workout
 * covers both as a screen of its own. Program fields go through the editor, while renaming,
 * ordering and marking workouts are separate mutations. What is kept here is which sheet is open
 * and for which workout; one action sheet serves both the rows of the phase and the open workout
 * screen.
 */
import { CalendarDays, Ellipsis, Layers, Library, Plus } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import { Chip, ChipRow } from '@/components/ui/Chip'
import { SaveStatusPill } from '@/components/ui/editing/SaveStatusPill'
import { ViewOnlyNote } from '@/components/ui/editing/ViewOnlyNote'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import { FloatingActionButton } from '@/components/ui/phone/FloatingActionButton'
import {
  BUILDER_FAB_BOTTOM_OFFSET,
  BUILDER_SHEET_BOTTOM_OFFSET,
  MobileBuilderTopBar,
} from '@/components/ui/phone/MobileBuilderTopBar'
import { SheetSection } from '@/components/ui/phone/SheetCard'
import { SheetRow } from '@/components/ui/phone/SheetRow'
import { CHOSEN_CLASS } from '@/components/ui/tones'
import type { ProgramBuilder } from '@/hooks/program/builder/useProgramBuilder'
import { useOptionalMark } from '@/hooks/program/useOptionalMark'
import { useDialog } from '@/hooks/useDialog'
import { moveWithin } from '@/lib/base/lists'
import { phaseName } from '@/lib/program/editor'
import { BuilderCalendar } from '../builder/CalendarView'
import { PhonePhase } from './PhonePhase'
import { PhoneProgramWorkoutScreen } from './PhoneProgramWorkoutScreen'
import { PhoneRunCard } from './PhoneRunCard'
import { PhoneWorkoutActionSheet } from './PhoneWorkoutActionSheet'
import { ProgramMenuSheet } from './ProgramMenuSheet'

/**
 * The builder is created by the caller and shared by the views below, so a change made in one of
 * them shows in the others.
 */
interface PhoneProgramViewProps {
  builder: ProgramBuilder
  onBack: () => void
}

/** The program builder on a phone: chips lead through calendar and phases, sheets hold the actions. */
export default function PhoneProgramView({ builder, onBack }: PhoneProgramViewProps) {
  // Calendar and phase are asked about separately. When there is neither, a note with an "Add
  // phase" button fills the space. The floating button needs a phase to add to, and goes away
  // while a workout is open.
  const { editor, phases, phase, isCalendar, openWorkout, workouts } = builder
  // `status` belongs to the program's own fields. The workout screen keeps a status of its own for
  // the content of a workout.
  const { program, status } = editor
  const menu = useDialog()
  const adding = useDialog()
  // Holds the id of a workout, not the workout. A stored object would go on showing the old name
  // or optional mark after a change.
  const actions = useDialog<string>()
  const mark = useOptionalMark()
  // Looked up again on each render, so the sheet shows current data. It is undefined before a
  // first choice and once the workout has left the phase; the action sheet then renders no actions
  // and gets -1 as its index.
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
              className={isCalendar ? CHOSEN_CLASS : undefined}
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
                  title={`${phaseName(one, at)} · ${builder.weekRangeOf(one.id)}`}
                  data-testid="mobile-program-phase-chip"
                  onClick={() => builder.showPhase(one.id)}
                >
                  {phaseName(one, at)}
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
            <PhoneRunCard builder={builder} />
            <BuilderCalendar builder={builder} />
          </div>
        )}
        {phase && <PhonePhase builder={builder} phase={phase} onActions={actions.show} />}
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
          onRename={(name, seen) => builder.workoutActions.rename.mutate({ id: openWorkout.id, name, seen })}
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
            // The sheet is closed first, so that it does not stay open beneath the dialog that
            // follows. The dialog is the builder's, the same one that the empty phase opens.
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
            // Closed first here too, before the library takes over.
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
        onRename={builder.workoutActions.rename.mutate}
        onMove={(workout, step) => {
          // Finds the place by id in the current list, because the workout handed back is an
          // object from the render in which the sheet was tapped and may have been replaced since.
          const from = workouts.findIndex(({ id }) => id === workout.id)
          // The step is -1 for up and 1 for down. In a phase of three, moving the last one up asks
          // for 2 to 1, and moving the first one down asks for 0 to 1.
          const moved = moveWithin(workouts, from, from + step)
          // The mutation takes the result of the move as a whole, not the two positions. Without a
          // result there is nothing to send.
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
