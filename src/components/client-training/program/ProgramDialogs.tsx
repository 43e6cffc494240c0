/*
 * Mounts the dialogs of a client's program in one place and connects each to its mutation. A
 * dialog handle has show, close, props and, where it concerns one item, a subject: other
 * components call show with the item, and the code here reads the subject to fill in texts and to
 * know what to change. Most confirm handlers return the mutation's promise to the dialog.
 * Restarting and removing a whole program live in LifecycleDialogs, which works from the lifecycle
 * part of the same object.
 */
import { PlannedPhasesNote } from '@/components/goals/PlannedPhasesNote'
import { ProgressionsGrid } from '@/components/program/progressions/ProgressionsGrid'
import { AddWorkoutFromTemplatesDialog } from '@/components/program/workouts/AddWorkoutFromTemplatesDialog'
import { CreateWorkoutDialog } from '@/components/program/workouts/CreateWorkoutDialog'
import { SaveWorkoutTemplateDialog } from '@/components/program/workouts/SaveWorkoutTemplateDialog'
import { ConfirmDialog } from '@/components/ui/ConfirmDialog'
import { LimitationsNote } from '@/components/ui/LimitationsNote'
import type { ClientProgram } from '@/hooks/client-training/useClientProgram'
import { useSaveWorkoutTemplate } from '@/hooks/program/useSaveWorkoutTemplate'
import type { IsoDay } from '@/lib/base/dates'
import { clientPlansChanged } from '@/lib/client-training/cache'
import { besideNote, restartNote } from '@/lib/client-training/planLabels'
import { phaseWorkoutsChanged } from '@/lib/program/cache'
import { CalendarFillDialog } from '../dialogs/CalendarFillDialog'
import { ChangeProgramDatesDialog } from '../dialogs/ChangeProgramDatesDialog'
import { EditProgramPhaseDialog } from '../dialogs/EditProgramPhaseDialog'
import { ImportPhaseDialog } from '../dialogs/ImportPhaseDialog'
import { RestDaysDialog } from '../dialogs/RestDaysDialog'
import { RunModeDialog, runModeSource } from '../dialogs/RunModeDialog'

/** Everything that a client's program opens above itself, on the desk and on a phone alike. */
export function ProgramDialogs({ program }: { program: ClientProgram }) {
  // The import dialog takes the days guessed in gaps when there are some, and daysHint otherwise.
  // The length is tested because an empty list is truthy and would hide the hint: [] gives
  // daysHint, a list with two days is used itself.
  const { plan, onView, dialogs, phases, phaseActions, workoutActions, cardio, gaps, daysHint } = program
  // The ids come from plan, while names shown to the coach come from onView and from the subjects
  // of the dialogs.
  const { id: planId, client_id: clientId, org_id: orgId } = plan
  const saveTemplate = useSaveWorkoutTemplate({ kind: 'client_plan', id: planId })
  // A subject can be undefined while its dialog is closed. Texts therefore read it with `?.` or a
  // fallback, and the `!` assertions stand inside save and confirm handlers, which presume that
  // the dialog was opened with a subject.
  const { template, removeWorkout, removePhase, editPhase, progressions } = dialogs
  // Set by openProgressions' dialog handle; the grid is mounted just while there is a workout to
  // show, since it needs the id and the name.
  const grid = progressions.subject
  const leaving = removeWorkout.subject
  // Optional workouts take no turn in the phase's sequence, so they neither give days away nor
  // receive them in the check below.
  const inTurn = program.workouts.filter((workout) => !workout.is_optional)
  // Decides which of two texts the delete dialog shows; it doesn't steer the deletion. Take A and
  // B as regular workouts and C as optional. Deleting A gives true, as B is left to take its days,
  // unless runsInOrder is set. Deleting C gives false, because it isn't in inTurn, and so does
  // deleting A when it is the sole regular workout. With no subject no id matches, which gives
  // false as well.
  const givesDaysAway = inTurn.length > 1 && inTurn.some(({ id }) => id === leaving?.id) && !program.runsInOrder

  return (
    <>
      <AddWorkoutFromTemplatesDialog
        {...dialogs.library.props}
        clientId={clientId}
        onSelect={(id) => {
          // The library closes first and the adding goes on without it, so the coach doesn't wait
          // in front of an open dialog.
          dialogs.library.close()
          // The promise is dropped on purpose with void: a failure has to be dealt with inside
          // addFromLibrary, since nothing here would catch it.
          void program.addFromLibrary(id)
        }}
        onCreateNew={() => {
          // Closed before the next one opens, so that the two dialogs don't stand on top of each
          // other.
          dialogs.library.close()
          dialogs.createWorkout.show()
        }}
      />
      <CreateWorkoutDialog
        {...dialogs.createWorkout.props}
        onCreateWorkout={async (name) => {
          // The phase must be stored before a workout can be created in it, hence the await. If
          // storing fails, the rejection goes to the dialog and create isn't called. The cardio
          // dialog below has no such step and hands its mutation over directly.
          await phaseActions.ensureStored()
          return workoutActions.create.mutateAsync(name)
        }}
      />
      <CreateWorkoutDialog isCardio {...dialogs.createCardio.props} onCreateWorkout={cardio.create.mutateAsync} />
      <SaveWorkoutTemplateDialog
        {...template.props}
        defaultName={template.subject?.name}
        defaultTagIds={template.subject?.tags_json ?? []}
        onSave={(name, description, tagIds) =>
          saveTemplate.mutateAsync({ workoutId: template.subject!.id, name, description, tagIds })
        }
      />
      <ConfirmDialog
        {...removeWorkout.props}
        title={`Delete ${leaving?.name}?`}
        description={
          givesDaysAway
            ? 'The workout and its exercises are deleted. On the calendar, its days from today go to the other workouts of the phase. Upcoming ones may change their days for that, also those that were moved by hand. Past and logged days stay.'
            : 'The workout and its exercises are deleted, and its upcoming days leave the calendar. Past and logged days stay.'
        }
        confirmLabel="Delete"
        destructive
        onConfirm={() => program.removeWorkout(leaving!)}
      />
      <EditProgramPhaseDialog
        {...editPhase.props}
        phase={phases.find(({ id }) => id === editPhase.subject)}
        fewestWeeks={program.fewestWeeks(editPhase.subject ?? '')}
        onSave={(change) => phaseActions.edit.mutateAsync({ phaseId: editPhase.subject!, change })}
      />
      <ConfirmDialog
        {...removePhase.props}
        title="Delete this phase and its workouts?"
        description={phases.find(({ id }) => id === removePhase.subject)?.name}
        confirmLabel="Delete"
        destructive
        onConfirm={() => phaseActions.remove.mutateAsync(removePhase.subject!)}
      />
      <ImportPhaseDialog
        {...dialogs.importPhase.props}
        clientId={clientId}
        planId={planId}
        orgId={orgId}
        daysHint={gaps?.days_guess?.length ? gaps.days_guess : daysHint}
        onImported={() => {
          // An import changes both the client's plans and the workouts of a phase, so both caches
          // are told. Neither call is awaited, so the dialog isn't held up by the refetching.
          program.watchGaps()
          void clientPlansChanged(clientId)
          void phaseWorkoutsChanged()
        }}
      />
      <CalendarFillDialog
        {...dialogs.fill.props}
        planId={planId}
        clientId={clientId}
        isMain={plan.is_main}
        gaps={gaps}
        daysHint={daysHint}
      />
      <ChangeProgramDatesDialog
        {...dialogs.dates.props}
        planId={planId}
        startDate={plan.start_date}
        today={program.today}
        totalWeeks={program.totalWeeks}
        weekStartsOn={program.weekStartsOn}
        onSave={(startDate, endDate) => program.lifecycle.changeDates.mutateAsync({ startDate, endDate })}
      />
      <RestDaysDialog
        {...dialogs.fatigue.props}
        planId={planId}
        clientId={clientId}
        orgId={orgId}
        clientName={onView.name}
        weekStartsOn={program.weekStartsOn}
      />
      <LifecycleDialogs program={program} />
      {grid && (
        <ProgressionsGrid {...progressions.props} planId={planId} workoutSessionId={grid.id} workoutName={grid.name} />
      )}
    </>
  )
}

/**
 * Words for the two kinds of restart, which share one dialog. They are looked up by request.kind
 * and spread into RunModeDialog as props, so the keys must match the kinds and each entry must use
 * that dialog's prop names.
 */
const RESTART_WORDS = {
  duplicate: {
    title: 'Duplicate program',
    description: 'A copy for this client with its workouts, calendar, Progressions and Fatigue.',
    confirmLabel: 'Duplicate',
  },
  reactivate: {
    title: 'Reactivate program',
    description:
      'It becomes a current program again from the start date, with its workouts, Progressions and Fatigue. Its earlier days stay as history.',
    confirmLabel: 'Reactivate',
  },
}

/**
 * Handles what concerns a program as a whole: a copy or a new start through RunModeDialog, and
 * removal through a confirm dialog. The removal text is sterner for the program on view than for
 * another one.
 */
function LifecycleDialogs({ program }: { program: ClientProgram }) {
  const { lifecycle, onView } = program
  const { restartDialog, restart, removal } = lifecycle
  // Holds the kind, the program's id and the info for the start dialog. RunModeDialog is mounted
  // only with a request, since its default start and source are derived from that info. On confirm
  // the request is spread first, then the chosen start and settings are added.
  const request = restartDialog.subject
  // With nothing to remove the left side is undefined and never equals an id, so the milder title
  // is the default.
  const isOnView = removal.subject?.id === onView.id
  // Found only for a reactivation. For a duplicate the test fails on each program and past stays
  // undefined, which the note below relies on.
  const past = program.plans.find(({ id }) => request?.kind === 'reactivate' && id === request.planId)
  // Builds the note for a start day from up to two sentences. Say the client has programs P1, P2
  // and P3. Reactivating P3 gives its restart note and compares the day with P1 and P2, as P3
  // shouldn't count as its own neighbour. Duplicating P3 gives no restart note and compares with
  // all three, because the original stays beside its copy. Empty parts are filtered out before
  // joining, so no stray space remains.
  const startNote = (day: IsoDay) =>
    [
      past && restartNote(past, request!.info.client_today, program.weekStartsOn),
      besideNote(
        program.plans.filter((plan) => plan !== past),
        day,
        program.weekStartsOn,
      ),
    ]
      .filter(Boolean)
      .join(' ')
  return (
    <>
      {request && (
        <RunModeDialog
          {...restartDialog.props}
          {...RESTART_WORDS[request.kind]}
          defaultStart={request.info.client_today}
          source={runModeSource(request.info)}
          startNote={startNote}
          footerNote={<LimitationsNote clients={[{ id: program.plan.client_id }]} />}
          onConfirm={(startDate, settings) => restart.mutateAsync({ ...request, startDate, settings })}
        />
      )}
      <ConfirmDialog
        {...removal.props}
        title={
          isOnView
            ? 'Are you sure you want to delete this program? This action cannot be undone.'
            : 'Delete this program?'
        }
        description={removal.subject?.name}
        confirmLabel="Delete"
        destructive
        onConfirm={lifecycle.confirmRemoval}
      >
        {removal.subject && <PlannedPhasesNote ids={[removal.subject.id]} />}
      </ConfirmDialog>
    </>
  )
}
