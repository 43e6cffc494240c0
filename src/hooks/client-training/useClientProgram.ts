/*
 * Gathers the state and actions for editing one client plan into a single object for the views.
 * The stored phases come from usePlanPhases, usePhaseFields lays the unsaved name and length of
 * the shown one over them, and the totals and week ranges are counted from that mix. Changes to a
 * phase's length and to the workout list go to one gap watch, which opens the fill dialog when the
 * calendar newly lacks something. The shown phase and workout are kept as ids and looked up on
 * each render, so a deleted one gives way to the first.
 */
import { useMutation } from '@tanstack/react-query'
import { useMemo, useState } from 'react'
import { usePhaseWorkouts } from '@/hooks/program/builder/usePhaseWorkouts'
import { useWorkoutOperations } from '@/hooks/program/builder/useWorkoutOperations'
import { usePhaseVolumeData } from '@/hooks/program/usePhaseVolumeData'
import { toast } from '@/hooks/toast'
import { useDialog } from '@/hooks/useDialog'
import { deleteEditedWorkout, flushWorkoutSave } from '@/hooks/workout/useWorkoutEditor'
import type { IsoDay } from '@/lib/base/dates'
import type { WeekStart } from '@/lib/base/weekStart'
import { clientSessionsChanged, planPhasesChanged } from '@/lib/client-training/cache'
import { planDescription, planStatusLine } from '@/lib/client-training/planLabels'
import { editorPhaseOfPlan } from '@/lib/client-training/planPhases'
import { type ClientPlanSummary, plansForMain, summaryOfPlan } from '@/lib/client-training/plans'
import { fewestWeeks, phaseOfToday, runningWeek } from '@/lib/client-training/planWeeks'
import type { ClientPlan } from '@/lib/client-training/records'
import { reportFailure } from '@/lib/core/failures'
import { phaseWorkoutsChanged } from '@/lib/program/cache'
import { phaseWeeks, totalWeeks, weekRangeText } from '@/lib/program/editor'
import type { PhaseWorkoutItem } from '@/lib/program/phaseWorkouts'
import { useCalendarGaps } from './useCalendarGaps'
import { type CardioEntry, useCardioProgram } from './useCardioProgram'
import { useGapWatch } from './useGapWatch'
import { usePhaseFields } from './usePhaseFields'
import { usePlanLifecycle } from './usePlanLifecycle'
import { usePlanPhases } from './usePlanPhases'

export interface ClientProgramOptions {
  plan: ClientPlan
  plans: ClientPlanSummary[]
  /** The client's. */
  today: IsoDay
  weekStartsOn: WeekStart
  onSwitchPlan: (planId: string | null) => void
  onAssign: () => void
  onCreateCustom: () => void
  /** The weekdays that the coach picked for an empty program; Sunday 0. */
  daysHint?: number[]
}

/**
 * One shared array, so that hooks fed with the list get the same reference on each render while it
 * isn't loaded.
 */
const NO_WORKOUTS: PhaseWorkoutItem[] = []

/** One client's plan being edited, for the desk and for phones. Key it by the plan. */
export function useClientProgram(options: ClientProgramOptions) {
  const { plan, plans, today, weekStartsOn, onSwitchPlan, daysHint } = options
  const { id: planId, client_id: clientId, start_date: startDate } = plan
  const runsInOrder = plan.run_mode === 'in_order'

  // Runs on the first render only, which is why another plan needs another key. Without a phase
  // for today it stays null, and the first phase is shown.
  const [shownPhaseId, showPhaseId] = useState<string | null>(() => {
    const phases = phaseWeeks(plan.phases.map(editorPhaseOfPlan))
    return phaseOfToday(phases, plan, today, weekStartsOn)?.id ?? null
  })
  const [viewMode, setViewMode] = useState<'phases' | 'cardio'>('phases')
  const [chosenWorkoutId, selectWorkout] = useState<string | null>(null)

  const dialogs = {
    library: useDialog(),
    createWorkout: useDialog(),
    createCardio: useDialog(),
    template: useDialog<PhaseWorkoutItem>(),
    editPhase: useDialog<string>(),
    removePhase: useDialog<string>(),
    importPhase: useDialog(),
    fill: useDialog(),
    removeWorkout: useDialog<PhaseWorkoutItem | CardioEntry>(),
    progressions: useDialog<Pick<PhaseWorkoutItem, 'id' | 'name'>>(),
    dates: useDialog(),
    fatigue: useDialog(),
  }

  // Read for a program that runs in order as well: its program_end decides below whether the
  // program is over, though its gaps are not handed out.
  const gaps = useCalendarGaps(planId, Boolean(startDate)).data
  const watchGaps = useGapWatch({
    planId,
    clientId,
    isWatched: !runsInOrder && Boolean(startDate),
    onNewGap: dialogs.fill.show,
  })

  // Also leaves the cardio view, or the chosen phase would stay out of sight.
  function showPhase(phaseId: string | null) {
    showPhaseId(phaseId)
    setViewMode('phases')
  }
  const phaseActions = usePlanPhases({ plan, today, weekStartsOn, watchGaps, showPhase })
  const { phases } = phaseActions
  // The id can be null or belong to a deleted phase. The list is never empty, since usePlanPhases
  // puts a placeholder in a plan without phases, so there is a first one to fall back on.
  const stored = phases.find(({ id }) => id === shownPhaseId) ?? phases[0]!
  const fields = usePhaseFields(stored, phaseActions.store)
  const phase = { ...stored, name: fields.name, durationWeeks: fields.durationWeeks }
  // With three phases of 4 weeks and a 6 just typed for the second, the total is 14 before
  // anything is saved.
  const shownPhases = phases.map((one) => (one.id === phase.id ? phase : one))
  const weeks = totalWeeks(shownPhases)
  const week = runningWeek(plan, today, weekStartsOn)

  const phaseWorkouts = usePhaseWorkouts(phases, stored.id)
  const list = phaseWorkouts.of(stored.id)
  const workouts = list?.items ?? NO_WORKOUTS
  const selected = workouts.find(({ id }) => id === chosenWorkoutId) ?? workouts[0]
  const workoutActions = useWorkoutOperations({
    ownerId: plan.id,
    phaseId: stored.id,
    clientPlanId: plan.id,
    // The gap watch goes first: it notes the gaps known from the cache, and a refresh before it
    // could make a new gap look like a known one.
    onListChange: () => {
      watchGaps()
      void planPhasesChanged()
      // They carry the workouts' names.
      void clientSessionsChanged(clientId)
    },
    onCreated: selectWorkout,
  })
  const removeWorkout = useMutation({
    meta: { title: 'Error', failed: 'Failed to delete workout' },
    mutationFn: deleteEditedWorkout,
    onSuccess: async () => {
      await Promise.all([phaseWorkoutsChanged(), planPhasesChanged(), clientSessionsChanged(clientId)])
      toast.success('Workout deleted')
    },
  })
  const cardio = useCardioProgram(plan)

  const summary = useMemo(() => summaryOfPlan(plan, today), [plan, today])
  const onView: ClientPlanSummary = { ...summary, total_weeks: weeks }
  const programEnd = gaps?.program_end
  // The end has to lie before today, so a program is not yet over on its last day.
  const isFinished = onView.status === 'active' && Boolean(programEnd && programEnd < today)

  return {
    ...options,
    lifecycle: usePlanLifecycle({ clientId, today, planId, plans, onSwitchPlan }),
    onView,
    statusLine: planStatusLine(onView, weekStartsOn, today),
    // The plan on view is described with its unsaved length, the others as they were given.
    describe: (one: ClientPlanSummary) => planDescription(one.id === planId ? onView : one, weekStartsOn),
    canBeMain: ({ id }: ClientPlanSummary) => plansForMain(plans, today, weekStartsOn).some((one) => one.id === id),
    runsInOrder,

    phases: shownPhases,
    phase,
    fields,
    phaseActions,
    totalWeeks: weeks,
    /** In which the client is. */
    week,
    // Counted on the stored phases, not on the length being typed, while the week range below
    // follows the draft.
    fewestWeeks: (phaseId: string) => fewestWeeks(phaseWeeks(phases), phaseId, week),
    weekRangeOf: (phaseId: string) => {
      const span = phaseWeeks(shownPhases).find(({ id }) => id === phaseId)
      return span ? weekRangeText(span) : ''
    },
    showPhase,
    viewMode,
    showCardio: () => setViewMode('cardio'),

    phaseWorkouts,
    list,
    workouts,
    selected,
    selectWorkout,
    workoutActions,
    // A plan without phases shows a placeholder that has yet to be stored, and that has to happen
    // before a workout can go in. If it fails, the error is told and nothing is added.
    addFromLibrary: async (id: string) => {
      try {
        await phaseActions.ensureStored()
      } catch (error) {
        reportFailure(error, { title: 'Error', failed: 'Failed to add workout' })
        return
      }
      workoutActions.addFromLibrary.mutate(id)
    },
    duplicateWorkout: (id: string) => {
      const at = workouts.findIndex((workout) => workout.id === id)
      if (at >= 0) workoutActions.duplicate.mutate({ id, name: workouts[at]!.name, at })
    },
    /** Of the phase's workouts, for their volume. */
    contents: usePhaseVolumeData(workouts).data,
    cardio,
    // The presence of a scheduling field marks a cardio entry. Either way the caller gets a
    // promise to wait for.
    removeWorkout: (workout: PhaseWorkoutItem | CardioEntry) =>
      'scheduling' in workout ? cardio.remove.mutateAsync(workout.id) : removeWorkout.mutateAsync(workout.id),

    /** The last day of a program that is over and still among the current ones. */
    finishedOn: isFinished ? programEnd! : null,
    /** Nothing where the program has no calendar to lack anything. */
    gaps: runsInOrder || isFinished ? undefined : gaps,
    daysHint,
    // Waits for the workout's pending save, so that the dialog doesn't open on an older state. If
    // the wait fails, it stays closed.
    openProgressions: async ({ id, name }: Pick<PhaseWorkoutItem, 'id' | 'name'>) => {
      await flushWorkoutSave(id)
      dialogs.progressions.show({ id, name })
    },
    watchGaps,
    dialogs,
  }
}

export type ClientProgram = ReturnType<typeof useClientProgram>
