/*
 * Lays out a client's program for a phone: a sticky row of chips, a few notes, and the editor of
 * the selected workout. The program object from the caller supplies the data, selection and
 * actions, while this view keeps only which sheet is open and the editor's save status. The view
 * mode picks between a phase body and a cardio body, which handle loading, failure and the empty
 * case before both pass their workout to WorkoutBody. The editor's status travels back up through
 * onStatusChange and is merged with that of the program's fields into one pill.
 */
import { ClipboardList, Dumbbell, Ellipsis, HeartPulse, Layers } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Chip, ChipRow } from '@/components/ui/Chip'
import { SaveStatusPill } from '@/components/ui/editing/SaveStatusPill'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { SheetCard, SheetSection } from '@/components/ui/phone/SheetCard'
import { MobileWorkoutEditor } from '@/components/workout/MobileWorkoutEditor'
import { SummaryRow } from '@/components/workout/phone/WorkoutSummaryCard'
import type { ClientProgram } from '@/hooks/client-training/useClientProgram'
import { useDialog } from '@/hooks/useDialog'
import { combineSaveStatus, type SaveStatus } from '@/lib/base/saveChain'
import { cardioSchedulingLabel } from '@/lib/client-training/cardioScheduling'
import type { PhaseWorkoutItem } from '@/lib/program/phaseWorkouts'
import { LoadingBlock } from '../LoadingBlock'
import { CalendarGapsNote } from '../program/CalendarGapsNote'
import { FinishedNote } from '../program/FinishedNote'
import { WeekValuesAround } from '../program/WeekValuesAround'
import { CardioScheduleSheet } from './CardioScheduleSheet'
import { PhasesSheet } from './PhasesSheet'
import { ProgramActionsSheet } from './ProgramActionsSheet'
import { ProgramsSheet } from './ProgramsSheet'
import { WorkoutsSheet } from './WorkoutsSheet'

type MainSheet = 'programs' | 'phases' | 'workouts' | 'actions'

/** A client's program on a phone: chips lead to programs, phases and workouts, sheets hold what can be done. */
export function MobileTrainingView({ program }: { program: ClientProgram }) {
  const { onView, phase, viewMode, workouts, selected, cardio, dialogs, fields, gaps } = program
  // One value for all four sheets, so no two of them can be open together; null means that none
  // is.
  const [sheet, setSheet] = useState<MainSheet | null>(null)
  // Starts as 'saved' because there is nothing unsaved before an editor reports.
  const [editorStatus, setEditorStatus] = useState<SaveStatus>('saved')
  const isCardio = viewMode === 'cardio'
  // Builds the shared props of a sheet from its name, so each one is opened by a chip through
  // setSheet and closed through its own onOpenChange.
  const sheetProps = (one: MainSheet) => ({
    program,
    open: sheet === one,
    // The sheet may also ask to open itself, which puts it in place of the one shown before.
    onOpenChange: (open: boolean) => setSheet(open ? one : null),
  })
  // The chip needs a text even without a selection. In a phase it reads "Workouts" if there are
  // some but none is selected, and "No workouts" if the list is empty; for cardio there is a
  // single fallback.
  const workoutName = isCardio
    ? (cardio.selected?.name ?? 'Cardio workouts')
    : (selected?.name ?? (workouts.length > 0 ? 'Workouts' : 'No workouts'))

  // The phase name and week range are left out for cardio, which runs outside the phases. Both
  // bodies get the same status setter, since only one of them is mounted at a time.
  return (
    <div data-testid="mobile-training-editor" className="flex flex-col gap-3">
      <ChipRow
        className="sticky top-[calc(var(--client-bar-h,3.3rem)-0.5rem)] z-10 -mx-1 bg-background px-1 py-1"
        trailing={
          <>
            <Chip
              variant="icon"
              icon={<Ellipsis />}
              aria-label="Program actions"
              aria-haspopup="dialog"
              data-testid="mobile-training-more-chip"
              onClick={() => setSheet('actions')}
            />
            <span data-testid="mobile-training-save-status">
              <SaveStatusPill status={combineSaveStatus(fields.status, editorStatus)} />
            </span>
          </>
        }
      >
        <Chip
          variant="primary"
          icon={<ClipboardList />}
          data-testid="mobile-training-program-chip"
          className="[&>span]:max-w-36"
          onClick={() => setSheet('programs')}
        >
          {onView.name}
        </Chip>
        <Chip icon={<Layers />} data-testid="mobile-training-phase-chip" onClick={() => setSheet('phases')}>
          {isCardio ? 'Cardio program' : phase.name || 'Phase'}
        </Chip>
        <Chip
          icon={isCardio ? <HeartPulse /> : <Dumbbell />}
          data-testid="mobile-training-workout-chip"
          onClick={() => setSheet('workouts')}
        >
          {workoutName}
        </Chip>
      </ChipRow>

      <FinishedNote program={program} moveLabel="Move to past" />
      <CalendarGapsNote gaps={gaps} onUpdate={() => dialogs.fill.show()} />
      {onView.status !== 'active' && (
        <p className="rounded-panel bg-muted px-4 py-2.5 text-dense text-muted-foreground">
          A past program. Edits still save; reactivate it from the program sheet to make it current.
        </p>
      )}
      {!isCardio && (
        <p className="wrap-anywhere px-1 text-dense text-muted-foreground">
          <span className="font-medium text-foreground">{phase.name || 'Phase'}</span> · {program.weekRangeOf(phase.id)}
        </p>
      )}
      {isCardio ? (
        <CardioBody program={program} onStatusChange={setEditorStatus} />
      ) : (
        <PhaseBody program={program} onStatusChange={setEditorStatus} />
      )}

      <ProgramsSheet {...sheetProps('programs')} />
      <PhasesSheet {...sheetProps('phases')} />
      <WorkoutsSheet {...sheetProps('workouts')} />
      <ProgramActionsSheet {...sheetProps('actions')} />
    </div>
  )
}

interface BodyProps {
  program: ClientProgram
  onStatusChange: (status: SaveStatus) => void
}

/**
 * The order of the checks matters: while loading or after a failure there may be no selection
 * either, and testing that first would tell the user that the phase has no workouts.
 */
function PhaseBody({ program, onStatusChange }: BodyProps) {
  const { list, selected, workoutActions, dialogs } = program
  // The list may be absent; both checks then pass over it and the selection alone decides what is
  // shown.
  if (list?.isLoading) return <LoadingBlock text="Loading workouts..." />
  if (list?.isError) {
    return <LoadFailed what="The workouts of this phase" onRetry={list.refetch} busy={list.isFetching} />
  }
  if (!selected) {
    return (
      <SheetSection
        icon={<Dumbbell />}
        title="No workouts yet"
        text="Add existing workouts from your library or create new ones."
      >
        <Button variant="outline" onClick={() => dialogs.library.show()}>
          Add existing
        </Button>
        <Button onClick={() => dialogs.createWorkout.show()}>New workout</Button>
      </SheetSection>
    )
  }
  // The rename is tied to the selected workout's id here, so WorkoutBody needs to know only the
  // name and the seen value, which are passed on unchanged.
  return (
    <WeekValuesAround program={program}>
      <WorkoutBody
        workout={selected}
        onRename={(name, seen) => workoutActions.rename.mutateAsync({ id: selected.id, name, seen })}
        onStatusChange={onStatusChange}
      />
    </WeekValuesAround>
  )
}

function CardioBody({ program, onStatusChange }: BodyProps) {
  const { cardio, dialogs } = program
  const { query, selected } = cardio
  // Separate from the four main sheets, as this one belongs to the selected cardio workout. The
  // hook has to stay above the early returns so that it runs on every render.
  const schedule = useDialog()
  if (query.isPending) return <LoadingBlock text="Loading cardio..." />
  // Unlike a first load that fails, a failed refetch still has data, and the editor then stays on
  // screen instead of giving way to the error.
  if (query.isError && !query.data) {
    return <LoadFailed what="The cardio workouts" error={query.error} onRetry={query.refetch} busy={query.isFetching} />
  }
  if (!selected) {
    return (
      <SheetSection
        icon={<HeartPulse />}
        title="No cardio workouts yet"
        text="Cardio runs on its own schedule, outside the phases."
      >
        <Button onClick={() => dialogs.createCardio.show()}>Add cardio workout</Button>
      </SheetSection>
    )
  }
  // The sheet reads its entry from the current selection, so a choice made in it shows up in both
  // the sheet and the "When" row as soon as the selected entry carries the new scheduling.
  return (
    <>
      <WorkoutBody
        workout={selected}
        onRename={(name, seen) => cardio.rename.mutateAsync({ id: selected.id, name, seen })}
        onStatusChange={onStatusChange}
        extraSummary={
          <SummaryRow testId="mobile-cardio-schedule" icon={<HeartPulse />} onClick={() => schedule.show()}>
            When: {cardioSchedulingLabel(selected.scheduling)}
          </SummaryRow>
        }
      />
      <CardioScheduleSheet
        {...schedule.props}
        entry={selected}
        onChange={(scheduling) => cardio.schedule(selected.id, scheduling)}
      />
    </>
  )
}

interface WorkoutBodyProps {
  workout: PhaseWorkoutItem
  onRename: (name: string, seen: string) => unknown
  onStatusChange: (status: SaveStatus) => void
  /**
   * Filled in only by the cardio body, for the row that opens the schedule sheet.
   */
  extraSummary?: ReactNode
}

/**
 * Shared by phases and cardio; what differs between them comes in through the props.
 */
function WorkoutBody({ workout, onRename, onStatusChange, extraSummary }: WorkoutBodyProps) {
  const type = workout.workout_type
  // Besides choosing the read-only card, this check narrows the type for the editor below, which
  // is reached only with 'structured' or 'cardio'. Other formats get their name and a short
  // explanation, with the underscore in the type shown as a space.
  if (type !== 'structured' && type !== 'cardio') {
    return (
      <SheetCard data-testid="mobile-workout-summary" className="px-4 py-4">
        <p className="wrap-anywhere font-semibold text-roomy">{workout.name}</p>
        <p className="mt-1 text-muted-foreground text-sm">
          This workout uses the {type.replace('_', ' ')} format. Inline editing is only available for structured
          workouts.
        </p>
      </SheetCard>
    )
  }
  // The key makes React mount a fresh editor for each workout. Without it, selecting another
  // workout would reuse the same instance, and state held for the previous one could carry over.
  return (
    <MobileWorkoutEditor
      key={workout.id}
      workoutId={workout.id}
      workoutType={type}
      workoutName={workout.name}
      onRenameWorkout={onRename}
      onSaveStatusChange={onStatusChange}
      extraSummary={extraSummary}
    />
  )
}
