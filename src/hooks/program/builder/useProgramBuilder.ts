/*
 * Gathers what the builder page shows and does into one object. `useProgramEditor` owns the
 * record, and the hooks for phases, workouts, calendar and activities work on it or on values
 * derived from it. The view and the chosen workout are local state, from which the phase, its list
 * and the selected workout are worked out anew in each render. Week by week progressions pass
 * through a gate that compares the calendar on the page with the saved one.
 */
import { useMemo, useState } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { useFatigue } from '@/hooks/program/useFatigue'
import { toast } from '@/hooks/toast'
import { useDialog } from '@/hooks/useDialog'
import { storedWeeks } from '@/lib/program/deletedPhases'
import {
  calendarSignature,
  type EditorProgram,
  phaseWeeks,
  presentSchedule,
  rotationBlocks,
  weekRangeText,
} from '@/lib/program/editor'
import { fatigueWeekMap } from '@/lib/program/fatigue'
import type { PhaseWorkoutItem } from '@/lib/program/phaseWorkouts'
import type { RunMode } from '@/lib/program/records'
import { workoutStats } from '@/lib/workout/counts'
import { usePhaseVolumeData } from '../usePhaseVolumeData'
import { useActivityOperations } from './useActivityOperations'
import { usePhaseOperations } from './usePhaseOperations'
import { type BuilderPlace, useProgramEditor } from './useProgramEditor'
import { useScheduleOperations } from './useScheduleOperations'
import { useWorkoutOperations } from './useWorkoutOperations'

export type ProgramBuilder = ReturnType<typeof useProgramBuilder>

/**
 * Shares the `view` state with the phase ids, so the calendar and a phase are never on screen
 * together.
 */
const CALENDAR = 'calendar'
const USUAL_SESSIONS_PER_WEEK = 3

/** The state of the page on which a program is built, for its desk and its phone layout alike. */
export function useProgramBuilder(routeId: string | undefined) {
  const navigate = useNavigate()
  // Filled when the editor moves a new program to its own path, so that the same phase and workout
  // stay on screen. It only sets the first values of the states below.
  const startingPlace = useLocation().state as Partial<BuilderPlace> | null
  const [view, setView] = useState(startingPlace?.view ?? null)
  const [chosenWorkoutId, setChosenWorkoutId] = useState(startingPlace?.workoutId ?? null)
  const [isWorkoutOpen, setIsWorkoutOpen] = useState(false)
  const isCalendar = view === CALENDAR

  // The view also decides which phase has its workouts loaded first.
  const editor = useProgramEditor(routeId, { view, workoutId: chosenWorkoutId })
  const { program, id: programId, record, phaseWorkouts } = editor
  const { phases } = program
  // With no view chosen, or one whose phase is gone, the first phase is shown. The stale id may
  // stay in the state.
  const phase = isCalendar ? undefined : (phases.find(({ id }) => id === view) ?? phases[0])
  const list = phaseWorkouts.of(phase?.id)
  const workouts = list?.items ?? NO_WORKOUTS
  // Falls back to the first workout when the chosen one is not in this phase, and is undefined for
  // an empty list.
  const selected = workouts.find(({ id }) => id === chosenWorkoutId) ?? workouts[0]

  const showPhase = (phaseId: string) => {
    setIsWorkoutOpen(false)
    setView(phaseId)
  }
  const schedule = useMemo(
    () => presentSchedule(program.schedule, phaseWorkouts.known),
    [program.schedule, phaseWorkouts.known],
  )
  const workoutActions = useWorkoutOperations({
    ownerId: programId,
    phaseId: phase?.id ?? '',
    // Raising the count alters the record's value. The function that `editor.workoutRemoved`
    // returns for undoing takes one off again.
    onListChange: () => record.set((last) => ({ ...last, workoutChanges: last.workoutChanges + 1 })),
    onCreated: setChosenWorkoutId,
    onAdded: editor.workoutAdded,
    onRemoved: editor.workoutRemoved,
  })
  const fatigue = useFatigue(programId ? { kind: 'program', id: programId } : null)
  const phaseActions = usePhaseOperations(editor, showPhase)
  const contents = usePhaseVolumeData(workouts).data
  const fatigueDialog = useDialog()
  // Translates between the week numbers of the saved program and those of the phases on the page,
  // for activities and fatigue marks alike.
  const weeks = storedWeeks(record.saved(), phases)
  const progressions = useProgressionsGate(editor)

  return {
    editor,
    phases,
    phase,
    isCalendar,
    showCalendar: () => {
      setIsWorkoutOpen(false)
      setView(CALENDAR)
    },
    showPhase,
    weekRangeOf: (phaseId: string) => {
      const span = phaseWeeks(phases).find(({ id }) => id === phaseId)
      return span ? weekRangeText(span) : ''
    },
    phaseActions,
    // `add` returns the new phase at once, so its id can be shown without waiting for a render.
    addAndShowPhase: () => showPhase(phaseActions.add().id),

    /** Of the phase on screen. */
    list,
    workouts,
    selected,
    selectWorkout: setChosenWorkoutId,
    /** On a phone the selected workout fills the screen. */
    openWorkout: isWorkoutOpen && selected?.id === chosenWorkoutId ? selected : undefined,
    setIsWorkoutOpen,
    workoutActions,
    contents,
    /** By workout, for those whose content has loaded. */
    exerciseCounts: useMemo(
      () => new Map((contents ?? []).map(({ id, sections }) => [id, workoutStats(sections).totalExercises])),
      [contents],
    ),

    schedule,
    scheduleActions: useScheduleOperations(record, phaseWorkouts.known),
    activityActions: useActivityOperations(programId, phases, weeks),
    blocks: useMemo(() => rotationBlocks(phases, phaseWorkouts.known), [phases, phaseWorkouts.known]),
    weekFatigue: new Map(
      [...fatigueWeekMap(fatigue.data?.entries)].flatMap(([stored, mark]) => {
        // A stored week that has no place among the phases on the page comes back as null, and its
        // mark is dropped.
        const week = weeks.shownAs(stored)
        return week === null ? [] : [[week, mark] as const]
      }),
    ),

    progressions,
    // Null means that progressions can be opened; otherwise the text says what has to be done
    // first.
    progressionsDisabledReason: ({ id }: Pick<PhaseWorkoutItem, 'id'>) => {
      if (!programId) return 'Save the program first.'
      // In order, every workout has its turn without standing on a day.
      if (program.runMode === 'in_order' || schedule.some((entry) => entry.workout_id === id)) return null
      return 'Schedule this workout on the program calendar to set values week by week.'
    },

    // Running in order needs a number of sessions: a missing or zero one becomes 3, while a 4
    // stays 4. Other modes leave the number as it is.
    setRunMode: (runMode: RunMode) =>
      editor.change({
        runMode,
        ...(runMode === 'in_order' && { sessionsPerWeek: program.sessionsPerWeek || USUAL_SESSIONS_PER_WEEK }),
      }),
    // Looks only in the phase on screen, and an id from elsewhere does nothing. `at` is the
    // zero-based position of the original in its list.
    duplicateWorkout: (id: string) => {
      const workout = workouts.find((one) => one.id === id)
      if (workout) workoutActions.duplicate.mutate({ id, name: workout.name, at: workouts.indexOf(workout) })
    },
    dialogs: {
      library: useDialog(),
      createWorkout: useDialog(),
      revert: useDialog(),
      fatigue: fatigueDialog,
      rotation: useDialog(),
      template: useDialog<PhaseWorkoutItem>(),
      removeWorkout: useDialog<PhaseWorkoutItem>(),
    },
    openFatigue: () => {
      if (programId) fatigueDialog.show()
      else toast.info('Save the program first', { description: 'Recovery weeks belong to a saved program.' })
    },
    /** The workout's own page, for a new workout of this phase. */
    buildNewWorkout: () => {
      // Each part is left out when there is nothing to name. An unsaved program showing phase p1
      // gives `?phaseId=p1`, and on its calendar there is no query at all.
      const query = new URLSearchParams({ ...(programId && { programId }), ...(phase && { phaseId: phase.id }) })
      navigate(`/workout/new/structured${query.size > 0 ? `?${query}` : ''}`)
    },
  }
}

/**
 * One shared array, so that hooks given the list see the same reference in every render while
 * nothing has loaded.
 */
const NO_WORKOUTS: PhaseWorkoutItem[] = []

/**
 * Both dialogs carry the same subject, so the question can pass its own on to the grid.
 */
interface ProgressionsSubject {
  workoutId: string
  name: string
}

/** Progressions follow the saved calendar. With changes that they would not show, the coach is asked to save first. */
function useProgressionsGate({ record, save }: ReturnType<typeof useProgramEditor>) {
  const grid = useDialog<ProgressionsSubject>()
  const question = useDialog<ProgressionsSubject>()
  const [isSaving, setIsSaving] = useState(false)
  // Undefined passes through for a program that has no saved version.
  const signatureOf = (program: EditorProgram | undefined) => program && calendarSignature(program)

  return {
    grid,
    question,
    isSaving,
    // During a save there is no question: the grid opens once `flush` reports success, and nothing
    // opens if it doesn't. Otherwise equal signatures open the grid directly, even with unsaved
    // changes that leave the signature alone.
    open: async (workoutId: string, name: string) => {
      const subject = { workoutId, name }
      if (record.status === 'saving') {
        if (await record.flush()) grid.show(subject)
      } else if (signatureOf(record.saved()) === signatureOf(record.history.current())) grid.show(subject)
      else question.show(subject)
    },
    openWithoutSaving: () => {
      question.close()
      if (question.subject) grid.show(question.subject)
    },
    // After a save that was refused the question stays open, so the coach can try again or go on
    // without saving.
    saveAndOpen: async () => {
      setIsSaving(true)
      const isSaved = await save()
      setIsSaving(false)
      if (!isSaved) return
      question.close()
      if (question.subject) grid.show(question.subject)
    },
  }
}
