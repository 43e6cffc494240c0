import { newId } from '@/lib/base/ids'
import type { PhaseWorkoutItem } from './phaseWorkouts'
import type { Program, ProgramPhase, ProgramScheduleEntry, ProgressionBasis, RunMode } from './records'
import type { RotationBlock } from './rotation'

export const PHASE_WEEKS = { min: 1, max: 52, usual: 4 }

export interface EditorPhase {
  id: string
  name: string
  durationWeeks: number
  notes: string
}

/** What the builder edits and saves. Workouts and activities are stored apart from it, with every change. */
export interface EditorProgram {
  name: string
  description: string
  imageUrl: string | null
  tagIds: string[]
  runMode: RunMode
  sessionsPerWeek: number | null
  progressionBasis: ProgressionBasis
  phases: EditorPhase[]
  schedule: ProgramScheduleEntry[]
  /** Counts changes to the lists of workouts since the last save: the calendar may need to follow them. */
  workoutChanges: number
}

export const newEditorPhase = (position: number, weeks = PHASE_WEEKS.usual): EditorPhase => ({
  id: newId(),
  name: `Phase ${position + 1}`,
  durationWeeks: weeks,
  notes: '',
})

export const newEditorProgram = (): EditorProgram => ({
  name: '',
  description: '',
  imageUrl: null,
  tagIds: [],
  runMode: 'calendar',
  sessionsPerWeek: null,
  progressionBasis: 'week',
  phases: [newEditorPhase(0)],
  schedule: [],
  workoutChanges: 0,
})

export function editorProgramOf(program: Program, phases: ProgramPhase[], tagIds: string[]): EditorProgram {
  return {
    name: program.name,
    description: program.description ?? '',
    imageUrl: program.image_url || null,
    tagIds,
    runMode: program.run_mode ?? 'calendar',
    sessionsPerWeek: program.sessions_per_week ?? null,
    progressionBasis: program.progression_basis ?? 'week',
    phases: phases.length > 0 ? phases.map(editorPhaseOf) : [newEditorPhase(0)],
    schedule: Array.isArray(program.schedule_json) ? program.schedule_json : [],
    workoutChanges: 0,
  }
}

/** Of a stored program. */
export const weeksOfProgram = (phases: ProgramPhase[]) => phaseWeeks(phases.map(editorPhaseOf))

const editorPhaseOf = ({ id, name, duration_value, notes }: ProgramPhase): EditorPhase => ({
  id,
  name,
  durationWeeks: duration_value,
  notes: notes ?? '',
})

/** The program's own fields as they are stored. What the builder doesn't edit, such as the goal, is left out. */
export const programBody = (program: EditorProgram) => ({
  name: program.name.trim(),
  description: program.description || null,
  image_url: program.imageUrl,
  run_mode: program.runMode,
  sessions_per_week: program.sessionsPerWeek,
  progression_basis: program.progressionBasis,
})

export const phaseName = ({ name }: Pick<EditorPhase, 'name'>, position: number) =>
  name.trim() || `Phase ${position + 1}`

export const phaseBody = (phase: EditorPhase, order_index: number) => ({
  name: phaseName(phase, order_index),
  duration_value: phase.durationWeeks,
  order_index,
  notes: phase.notes || null,
})

export interface PhaseWeeks {
  id: string
  name: string
  firstWeek: number
  lastWeek: number
}

/** The program weeks of each phase: phases follow one another. One without a name has the name it will be saved with. */
export function phaseWeeks(phases: EditorPhase[]): PhaseWeeks[] {
  let lastWeek = 0
  return phases.map((phase, at) => {
    const firstWeek = lastWeek + 1
    lastWeek += phase.durationWeeks
    return { id: phase.id, name: phaseName(phase, at), firstWeek, lastWeek }
  })
}

export const totalWeeks = (phases: EditorPhase[]) => phases.reduce((sum, phase) => sum + phase.durationWeeks, 0)

export const phaseOfWeek = (phases: EditorPhase[], week: number) =>
  phaseWeeks(phases).find(({ firstWeek, lastWeek }) => firstWeek <= week && week <= lastWeek)

export const weekRangeText = ({ firstWeek, lastWeek }: Pick<PhaseWeeks, 'firstWeek' | 'lastWeek'>) =>
  `Week ${firstWeek}-${lastWeek}`

/** The workouts of each phase; undefined while they load, and when that failed. */
export type WorkoutsByPhase = ReadonlyMap<string, PhaseWorkoutItem[] | undefined>

/**
 * The calendar without workouts that are gone, each with its present name. Entries of a phase whose workouts are not
 * known stay as they are: they may well exist. The same list is shown and saved.
 */
export function presentSchedule(schedule: ProgramScheduleEntry[], workouts: WorkoutsByPhase): ProgramScheduleEntry[] {
  const names = new Map([...workouts.values()].flatMap((list) => (list ?? []).map(({ id, name }) => [id, name])))
  return schedule.flatMap((entry) => {
    const name = names.get(entry.workout_id)
    if (name === undefined) return workouts.has(entry.phase_id) && !workouts.get(entry.phase_id) ? entry : []
    return name === entry.workout_name ? entry : { ...entry, workout_name: name }
  })
}

/** Progressions follow the saved calendar: what they depend on, to tell whether it has changed since. */
export const calendarSignature = (program: EditorProgram) =>
  JSON.stringify([
    program.schedule,
    program.phases.map(({ id, durationWeeks }) => [id, durationWeeks]),
    program.progressionBasis,
    program.runMode,
    program.sessionsPerWeek,
  ])

export const rotationBlocks = (phases: EditorPhase[], workouts: WorkoutsByPhase): RotationBlock[] =>
  phaseWeeks(phases).map(({ id, name, firstWeek, lastWeek }) => ({
    id,
    name,
    startWeek: firstWeek,
    endWeek: lastWeek,
    workouts: workouts.get(id) ?? [],
  }))
