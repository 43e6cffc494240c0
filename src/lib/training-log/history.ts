import { memoize } from '@/lib/base/memoize'
import { groupBy } from '@/lib/base/objects'
import type { WorkoutSession } from '@/lib/workout/records'
import { type Amounts, amountsOf } from './amounts'
import { isAssistedExercise } from './assisted'
import { contentRows } from './contentRows'
import { numberOrNull, type SetLog, type WorkoutLog } from './records'
import { type SetKind, setKindOf } from './sets'
import { EMPTY_MAP, OUTSIDE_PROGRAM_KEY, OUTSIDE_PROGRAM_NAME } from './summary'

export interface LoggedSet {
  setIndex: number
  reps: number | null
  load: number | null
  loadUnit: string | null
  rpe: number | null
  rir: number | null
  repsLeft: number | null
  repsRight: number | null
  loadLeft: number | null
  loadRight: number | null
  setType: SetKind
  notes: string | null
  /** Where it was counted in time, distance or calories: these are no repetitions. */
  amounts?: Amounts
  /** A load above 0 is help: the set takes no part in records and progress. */
  isAssisted?: true
}

export interface WorkoutLogInstance {
  workoutLogId: string
  /** A moment; empty when the log has none. */
  completedAt: string
  durationMinutes: number | null
  rating: number | null
  feedbackJson: Record<string, unknown> | null
  clientSessionId: string | null
  notes: string | null
  logDate: string | null
  /** Not finished yet: it counts in no figure of the server. */
  isInProgress: boolean
  isCardio: boolean
  planId: string | null
  startedAt: string | null
  activityType: string | null
  distanceM: number | null
  avgHr: number | null
  maxHr: number | null
  caloriesKcal: number | null
  hasSamples: boolean
  source: string | null
  hrZones: Record<string, number> | null
  loggedBy: WorkoutLog['logged_by']
  loggedByName: string | null
  editedBy: WorkoutLog['edited_by']
  editedByName: string | null
  coachComment: WorkoutLog['coach_comment']
  coachReactions: NonNullable<WorkoutLog['coach_reactions']>
}

export interface HistoryExercise {
  exerciseId: string
  exerciseName: string
}

/** All logs of one stored workout, newest first. */
export interface WorkoutHistoryGroup {
  /** `OUTSIDE_PROGRAM_KEY` for logs that belong to no stored workout. */
  workoutSessionId: string
  workoutName: string
  instances: WorkoutLogInstance[]
  exercises: HistoryExercise[]
  workoutType: string | null
  isOptional: boolean
  planId: string | null
  phaseId: string | null
  orderIndex: number | null
  /** The moment since which the workout asks for what it does now; none where it was never changed. */
  askedSince?: string
}

/** Log id to exercise id to the sets of that exercise in that log. */
export type SetLogMap = ReadonlyMap<string, ReadonlyMap<string, LoggedSet[]>>

export interface WorkoutHistory {
  workoutTypes: WorkoutHistoryGroup[]
  setLogMap: SetLogMap
  /** Stored workout id to its `content_json`. */
  contentJsonMap: ReadonlyMap<string, unknown>
}

export const EMPTY_HISTORY: WorkoutHistory = { workoutTypes: [], setLogMap: EMPTY_MAP, contentJsonMap: EMPTY_MAP }

/** Old sets lack what they have no value for. */
export const toLoggedSet = (set: SetLog): LoggedSet => ({
  setIndex: set.set_index,
  reps: set.reps_numeric ?? null,
  load: set.load_numeric ?? null,
  loadUnit: set.load_unit ?? null,
  rpe: set.rpe_numeric ?? null,
  rir: set.rir_numeric ?? null,
  repsLeft: set.reps_left ?? null,
  repsRight: set.reps_right ?? null,
  loadLeft: set.load_left ?? null,
  loadRight: set.load_right ?? null,
  setType: setKindOf(set),
  notes: set.notes ?? null,
  amounts: amountsOf(set),
  ...(isAssistedExercise(set.exercise_name) && { isAssisted: true }),
})

/** A workout still under way has skipped nothing and lost no strength yet: what judges a client leaves it out. */
export const finishedLogs = ({ instances }: Pick<WorkoutHistoryGroup, 'instances'>) =>
  instances.filter((log) => !log.isInProgress)

export const isCardioLog = (log: Pick<WorkoutLog, 'workout_type' | 'activity_type'>) =>
  log.workout_type === 'cardio' || Boolean(log.activity_type)

const toInstance = (log: WorkoutLog): WorkoutLogInstance => ({
  workoutLogId: log.id,
  completedAt: log.completed_at || log.created_at || '',
  durationMinutes: log.duration_minutes,
  rating: log.rating ?? null,
  feedbackJson: log.feedback_json ?? null,
  clientSessionId: log.client_session_id,
  notes: log.notes,
  logDate: log.log_date?.slice(0, 10) || null,
  isInProgress: log.status === 'in_progress',
  isCardio: isCardioLog(log),
  planId: log.plan_id ?? null,
  startedAt: log.started_at ?? null,
  activityType: log.activity_type ?? null,
  distanceM: numberOrNull(log.distance_m),
  avgHr: numberOrNull(log.avg_hr),
  maxHr: numberOrNull(log.max_hr),
  caloriesKcal: numberOrNull(log.calories_kcal),
  hasSamples: Boolean(log.has_samples),
  source: log.source ?? null,
  hrZones: log.hr_zones_json && typeof log.hr_zones_json === 'object' ? log.hr_zones_json : null,
  loggedBy: log.logged_by ?? null,
  loggedByName: log.logged_by_name ?? null,
  editedBy: log.edited_by ?? null,
  editedByName: log.edited_by_name ?? null,
  coachComment: log.coach_comment ?? null,
  coachReactions: log.coach_reactions ?? [],
})

const groupKeyOf = (log: WorkoutLog) => log.source_workout_session_id || OUTSIDE_PROGRAM_KEY

/** The stored workouts that these logs belong to. */
export const loggedWorkoutIds = (logs: WorkoutLog[]): string[] =>
  [...new Set(logs.map(groupKeyOf))].filter((id) => id !== OUTSIDE_PROGRAM_KEY)

/** The logged exercises whose name no set tells. */
export function unnamedExerciseIds(logs: WorkoutLog[]): string[] {
  const names = exerciseNamesIn(logs)
  const ids = new Set(logs.flatMap((log) => log.set_logs.map((set) => set.exercise_id)))
  return [...ids].filter((id) => !names.has(id))
}

/** The newest log's name counts: an exercise may have been renamed before it left the library. */
function exerciseNamesIn(logs: WorkoutLog[]): Map<string, string> {
  const names = new Map<string, string>()
  for (const { exercise_id, exercise_name } of logs.flatMap((log) => log.set_logs)) {
    if (exercise_name && !names.has(exercise_id)) names.set(exercise_id, exercise_name)
  }
  return names
}

/**
 * A client's logs, newest first, by the workout that they belong to. `workouts` are stored ones, as far as they are
 * known, `names` those of `unnamedExerciseIds`.
 */
export function workoutHistoryOf(
  logs: WorkoutLog[],
  workouts: Pick<WorkoutSession, 'id' | 'name' | 'content_json' | 'earlier_contents'>[],
  names: Record<string, string> = {},
): WorkoutHistory {
  const nameOf = new Map([...Object.entries(names), ...exerciseNamesIn(logs)])
  const workoutOf = new Map(workouts.map((workout) => [workout.id, workout]))
  const setLogMap = setLogMapOf(logs)
  const workoutTypes = [...groupBy(logs, groupKeyOf)].map(([id, ownLogs]): WorkoutHistoryGroup => {
    const [first] = ownLogs as [WorkoutLog]
    const workout = workoutOf.get(id)
    const exerciseIds = [...new Set(ownLogs.flatMap((log) => [...setLogMap.get(log.id)!.keys()]))]
    const group = {
      workoutSessionId: id,
      instances: ownLogs.map(toInstance),
      exercises: exerciseIds.map((exerciseId) => ({
        exerciseId,
        exerciseName: nameOf.get(exerciseId) ?? 'Unknown Exercise',
      })),
    }
    if (id === OUTSIDE_PROGRAM_KEY) return { ...group, ...OUTSIDE_GROUP }
    return {
      ...group,
      workoutName: workout?.name || ownLogs.find((log) => log.workout_name)?.workout_name || 'Workout (deleted)',
      workoutType: first.workout_type ?? null,
      isOptional: Boolean(first.is_optional),
      planId: ownLogs.find((log) => log.plan_id)?.plan_id ?? null,
      phaseId: first.program_phase_id ?? null,
      orderIndex: numberOrNull(first.order_index),
      askedSince: workout?.earlier_contents?.at(-1)?.until,
    }
  })
  return {
    workoutTypes: workoutTypes.sort((a, b) => a.workoutName.localeCompare(b.workoutName)),
    setLogMap,
    contentJsonMap: new Map(workouts.map(({ id, content_json }) => [id, content_json])),
  }
}

const OUTSIDE_GROUP = {
  workoutName: OUTSIDE_PROGRAM_NAME,
  workoutType: null,
  isOptional: false,
  planId: null,
  phaseId: null,
  orderIndex: null,
}

/** The same map again when only the workouts have come. */
const setLogMapOf = memoize(
  (logs: WorkoutLog[]): SetLogMap => new Map(logs.map((log) => [log.id, setsByExercise(log)])),
)

function setsByExercise(log: WorkoutLog): Map<string, LoggedSet[]> {
  const sets = groupBy(log.set_logs, (set) => set.exercise_id)
  return new Map([...sets].map(([exerciseId, own]) => [exerciseId, own.map(toLoggedSet)]))
}

/** Logged exercises as the workout's `content_json` has them; those that it no longer holds come last. */
export function inWorkoutOrder(exercises: HistoryExercise[], content: unknown): HistoryExercise[] {
  const place = new Map(contentRows(content).map(({ exerciseId }, index) => [exerciseId, index]))
  const placeOf = ({ exerciseId }: HistoryExercise) => place.get(exerciseId) ?? Number.MAX_SAFE_INTEGER
  return exercises.toSorted((a, b) => placeOf(a) - placeOf(b))
}
