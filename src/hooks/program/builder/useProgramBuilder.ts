import { useMemo, useState } from 'react'
import { useNavigate } from 'react-router'
import { useFatigue } from '@/hooks/program/useFatigue'
import { useDialog } from '@/hooks/useDialog'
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
import { usePhaseVolumeData } from '../usePhaseVolumeData'
import { useActivityOperations } from './useActivityOperations'
import { usePhaseOperations } from './usePhaseOperations'
import { useProgramEditor } from './useProgramEditor'
import { useScheduleOperations } from './useScheduleOperations'
import { useWorkoutOperations } from './useWorkoutOperations'

export type ProgramBuilder = ReturnType<typeof useProgramBuilder>

const CALENDAR = 'calendar'

/** The state of the page on which a program is built, for its desk and its phone layout alike. */
export function useProgramBuilder(routeId: string | undefined) {
  const navigate = useNavigate()
  /** "calendar" or the id of a phase; at first the first phase. */
  const [view, setView] = useState<string | null>(null)
  const [chosenWorkoutId, setChosenWorkoutId] = useState<string | null>(null)
  const [isWorkoutOpen, setIsWorkoutOpen] = useState(false)
  const isCalendar = view === CALENDAR

  const editor = useProgramEditor(routeId, isCalendar || !view ? undefined : view)
  const { program, id: programId, record, phaseWorkouts } = editor
  const { phases } = program
  const phase = isCalendar ? undefined : (phases.find(({ id }) => id === view) ?? phases[0])
  const list = phaseWorkouts.of(phase?.id)
  const workouts = list?.items ?? NO_WORKOUTS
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
    phaseId: phase?.id ?? '',
    onListChange: () => record.set((last) => ({ ...last, workoutChanges: last.workoutChanges + 1 })),
    onCreated: setChosenWorkoutId,
  })
  const fatigue = useFatigue(programId ? { kind: 'program', id: programId } : null)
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
    phaseActions: usePhaseOperations(editor, showPhase),

    /** Of the phase on screen. */
    list,
    workouts,
    selected,
    selectWorkout: setChosenWorkoutId,
    /** On a phone the selected workout fills the screen. */
    openWorkout: isWorkoutOpen ? selected : undefined,
    setIsWorkoutOpen,
    workoutActions,
    contents: usePhaseVolumeData(workouts).data,

    schedule,
    scheduleActions: useScheduleOperations(record, phaseWorkouts.known),
    activityActions: useActivityOperations(programId, phases),
    blocks: useMemo(() => rotationBlocks(phases, phaseWorkouts.known), [phases, phaseWorkouts.known]),
    weekFatigue: useMemo(() => fatigueWeekMap(fatigue.data?.entries), [fatigue.data]),

    progressions,
    progressionsDisabledReason: ({ id }: Pick<PhaseWorkoutItem, 'id'>) => {
      if (!programId) return 'Save the program first.'
      if (schedule.some((entry) => entry.workout_id === id)) return null
      return 'Schedule this workout on the program calendar to set values week by week.'
    },

    dialogs: {
      library: useDialog(),
      createWorkout: useDialog(),
      revert: useDialog(),
      fatigue: useDialog(),
      rotation: useDialog(),
      template: useDialog<PhaseWorkoutItem>(),
      removeWorkout: useDialog<PhaseWorkoutItem>(),
    },
    /** The workout's own page, for a new workout of this phase. */
    buildNewWorkout: () => {
      const query = new URLSearchParams({ ...(programId && { programId }), ...(phase && { phaseId: phase.id }) })
      navigate(`/workout/new/structured${query.size > 0 ? `?${query}` : ''}`)
    },
  }
}

const NO_WORKOUTS: PhaseWorkoutItem[] = []

interface ProgressionsSubject {
  workoutId: string
  name: string
}

/** Progressions follow the saved calendar. With changes that they would not show, the coach is asked to save first. */
function useProgressionsGate({ record, save }: ReturnType<typeof useProgramEditor>) {
  const grid = useDialog<ProgressionsSubject>()
  const question = useDialog<ProgressionsSubject>()
  const [isSaving, setIsSaving] = useState(false)
  const signatureOf = (program: EditorProgram | undefined) => program && calendarSignature(program)

  return {
    grid,
    question,
    isSaving,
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
