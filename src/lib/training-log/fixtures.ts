/*
 * Builds complete records for tests from the few fields that a case cares about. `setLog` and
 * `workoutLog` make stored rows, while `loggedSet`, `instance`, `group` and `setsOf` make the
 * shapes that the history works with. In the builders that take partial fields, these are spread
 * last and so override the defaults, even with null or undefined.
 */
import type { LoggedSet, SetLogMap, WorkoutHistoryGroup, WorkoutLogInstance } from './history'
import type { SetLog, WorkoutLog } from './records'

/*
 * Records for tests, with only what a test is about.
 */

export const setLog = (fields: Partial<SetLog>): SetLog => ({
  id: 'set',
  exercise_id: 'bench',
  set_index: 1,
  load_unit: 'kg',
  set_type: 'normal',
  reps_numeric: null,
  load_numeric: null,
  rpe_numeric: null,
  rir_numeric: null,
  reps_left: null,
  reps_right: null,
  load_left: null,
  load_right: null,
  program_row_id: null,
  notes: null,
  ...fields,
})

/**
 * The defaults hold no `log_date`, plan, source workout or workout type. A test about days or
 * programs has to pass them, and logs that are to be told apart need ids of their own.
 */
export const workoutLog = (fields: Partial<WorkoutLog>): WorkoutLog => ({
  id: 'log',
  org_id: 'org',
  client_id: 'client',
  client_session_id: null,
  created_at: '2025-03-01T08:00:00Z',
  completed_at: '2025-03-01T09:00:00Z',
  duration_minutes: null,
  notes: null,
  set_logs: [],
  ...fields,
})

/**
 * Every set starts with index 1, so sets built in a row share it unless a test numbers them.
 */
export const loggedSet = (fields: Partial<LoggedSet>): LoggedSet => ({
  setIndex: 1,
  reps: null,
  load: null,
  loadUnit: 'kg',
  rpe: null,
  rir: null,
  setType: 'normal',
  notes: null,
  repsLeft: null,
  repsRight: null,
  loadLeft: null,
  loadRight: null,
  ...fields,
})

/** A log of a day, with answers. */
export const instance = (
  workoutLogId: string,
  logDate: string,
  feedbackJson: Record<string, unknown> | null = null,
): WorkoutLogInstance => ({
  workoutLogId,
  logDate,
  completedAt: `${logDate}T10:00:00Z`,
  feedbackJson,
  durationMinutes: null,
  rating: null,
  clientSessionId: null,
  notes: null,
  isCardio: false,
  isInProgress: false,
  planId: 'plan',
  startedAt: null,
  activityType: null,
  distanceM: null,
  avgHr: null,
  maxHr: null,
  caloriesKcal: null,
  hasSamples: false,
  source: null,
  hrZones: null,
  loggedBy: null,
  loggedByName: null,
  editedBy: null,
  editedByName: null,
  coachComment: null,
  coachReactions: [],
})

/** A workout with its logs, newest first. */
export const group = (workoutSessionId: string, instances: WorkoutLogInstance[]): WorkoutHistoryGroup => ({
  workoutSessionId,
  workoutName: workoutSessionId,
  instances,
  exercises: [],
  workoutType: 'structured',
  isOptional: false,
  planId: 'plan',
  phaseId: null,
  orderIndex: null,
})

/** Log id to exercise id to "kg x reps" texts, one for each set. */
export const setsOf = (logs: Record<string, Record<string, string[]>>): SetLogMap =>
  new Map(
    Object.entries(logs).map(([logId, exercises]) => [
      logId,
      new Map(
        Object.entries(exercises).map(([exerciseId, sets]) => [
          exerciseId,
          sets.map((text) => {
            // Load comes first: "100x5" gives load 100 and 5 reps. `Number` ignores blanks, so
            // "100 x 5" reads the same.
            const [load, reps] = text.split('x').map(Number)
            return loggedSet({ load, reps })
          }),
        ]),
      ),
    ]),
  )
