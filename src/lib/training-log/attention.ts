/*
 * Turns a client's workout logs, plans and strength estimates into a list of observations for a
 * coach. attentionFlags hands the same input to one observer per flag and joins what they find in
 * the order of ATTENTION_FLAGS. The observers keep no state and do not depend on each other. Those
 * that judge a workout by its latest logs rely on finishedLogs giving the newest first, while
 * those that follow an exercise rely on its sessions running from oldest to newest. Recovery weeks
 * are left out of the comparisons between logs and of the one between set counts, but not of pain
 * reports or of the search for a best.
 */
import { daysBetween, shiftIsoDate } from '@/lib/base/dates'
import { formatDayLabel } from '@/lib/base/dayLabel'
import { formatNumber } from '@/lib/base/formats'
import { meanOf } from '@/lib/base/numbers'
import type { WeekStart } from '@/lib/base/weekStart'
import { SAME_LOAD_KG } from './bestSets'
import { averageFeedback, instanceDay, painFlagOf } from './feedbackChips'
import { finishedLogs, type SetLogMap, type WorkoutHistoryGroup, type WorkoutLogInstance } from './history'
import { workingSets } from './sets'
import type { ExerciseSession, SessionsByExercise } from './strengthProgress'
import { weekStartKey } from './weeks'

/*
 * What a coach may want to look at. These are observations: the coach decides, and nothing changes by itself.
 */

/** In the order in which they are shown. */
export const ATTENTION_FLAGS = [
  { key: 'pain', label: 'Pain reported', tone: 'red' },
  { key: 'cut', label: 'Cut from program', tone: 'red' },
  { key: 'ratings', label: 'Ratings dropping', tone: 'amber' },
  { key: 'effort', label: 'Effort rising', tone: 'amber' },
  { key: 'volume', label: 'Volume under plan', tone: 'amber' },
  { key: 'sets', label: 'More sets, not stronger', tone: 'blue' },
  { key: 'nobest', label: 'No new best', tone: 'blue' },
] as const

/**
 * Derived from the list above, so a flag added there does not compile until OBSERVERS has an entry
 * for it.
 */
export type AttentionCategory = (typeof ATTENTION_FLAGS)[number]['key']

export interface AttentionObservation {
  category: AttentionCategory
  subject: string
  detail: string
  /** What to open: an exercise, or a log of a workout, or nothing. */
  exerciseId?: string
  workoutSessionId?: string
  workoutLogId?: string
}

export interface MuscleSets {
  muscle: string
  planned: number
  done: number
}

export interface AttentionInput {
  /**
   * "yyyy-MM-dd", as days are compared as texts.
   */
  today: string
  weekStartsOn: WeekStart
  currentProgram: WorkoutHistoryGroup[]
  /** Every workout that the Training Center shows. */
  allGroups: WorkoutHistoryGroup[]
  /**
   * Log id to exercise id to the sets logged; an exercise missing from a log counts as no sets.
   */
  setLogMap: SetLogMap
  /** Workout id to exercise id to the planned sets, 0 where none are written. */
  plannedSets: ReadonlyMap<string, ReadonlyMap<string, number>>
  /** The first days of recovery weeks. */
  deloadWeeks: ReadonlySet<string>
  sessionsByExercise: SessionsByExercise
  exerciseName: (exerciseId: string) => string
  muscleLastWeek: MuscleSets[]
  /**
   * Gives the number alone, so the observers write the unit after it.
   */
  fmtKg: (kg: number) => string
  unit: string
}

/**
 * An observer does not name its category; attentionFlags adds it.
 */
type Found = Omit<AttentionObservation, 'category'>

const OBSERVERS: Record<AttentionCategory, (input: AttentionInput) => Found[]> = {
  pain: painReported,
  cut: cutFromProgram,
  ratings: (input) => input.currentProgram.flatMap((group) => ratingsDropping(group, input)),
  effort: (input) => input.currentProgram.flatMap((group) => effortRising(group, input)),
  volume: volumeUnderPlan,
  sets: moreSetsNotStronger,
  nobest: noNewBest,
}

export const attentionFlags = (input: AttentionInput): AttentionObservation[] =>
  ATTENTION_FLAGS.flatMap(({ key: category }) => OBSERVERS[category](input).map((found) => ({ category, ...found })))

/**
 * The current week is one of them, so the start lies 7 × 7 = 49 days before the first day of this
 * week.
 */
const WEEKS_LOOKED_AT = 8
const PAIN_DAYS = 28

/** The first day of the current week and the seven before it. */
export const eightWeekStart = (today: string, weekStartsOn: WeekStart) =>
  shiftIsoDate(weekStartKey(today, weekStartsOn), -7 * (WEEKS_LOOKED_AT - 1))

const oneDecimal = (value: number) => formatNumber(value, 1)
/** Sums of halves and thirds are never exact. */
const ROUNDING = 1e-9

/**
 * Looks through every workout shown, not just the current program, and keeps recovery weeks in:
 * pain matters whenever it was felt.
 */
function painReported({ allGroups, today }: AttentionInput): Found[] {
  const since = shiftIsoDate(today, -PAIN_DAYS)
  const found = allGroups.flatMap(({ workoutName, workoutSessionId, instances }) =>
    instances.flatMap((log) => {
      const pain = painFlagOf(log.feedbackJson)
      const day = instanceDay(log)
      // The day exactly 28 days back still counts.
      if (!pain || day < since) return []
      const { workoutLogId } = log
      const words = { subject: `${workoutName} · ${formatDayLabel(day)}`, detail: `“${pain.words ?? pain.severity}”` }
      return { day, observation: { ...words, workoutSessionId, workoutLogId } }
    }),
  )
  // Logs of different workouts are mixed here, hence the sort over all of them; the log id settles
  // equal days, so that the order stays the same from one call to the next.
  const newestFirst = found.sort(
    (a, b) => b.day.localeCompare(a.day) || b.observation.workoutLogId.localeCompare(a.observation.workoutLogId),
  )
  return newestFirst.map(({ observation }) => observation)
}

/** Recovery weeks ask for less, and feel different. */
const isUsualDay = (day: string, { deloadWeeks, weekStartsOn }: AttentionInput) =>
  !deloadWeeks.has(weekStartKey(day, weekStartsOn))

/**
 * Keeps the order of finishedLogs, which the callers need: they cut the latest logs off the front.
 */
const usualLogs = (group: WorkoutHistoryGroup, input: AttentionInput) =>
  finishedLogs(group).filter((log) => isUsualDay(instanceDay(log), input))

/** So many logs of a workout are held against its plan. */
export const LOGS_COMPARED_WITH_PLAN = 4
/** So much less than planned on average is no cut yet. */
const SETS_TOLERANCE = 0.05

/**
 * Reports an exercise at most once per workout. Having been skipped goes before too few sets,
 * since an average over logs without the exercise would hide the actual reason.
 */
function cutFromProgram(input: AttentionInput): Found[] {
  const { currentProgram, plannedSets, setLogMap, exerciseName } = input
  return currentProgram.flatMap((group) => {
    const { workoutSessionId, workoutName, exercises, askedSince = '' } = group
    // What was done before the workout was changed is none of the new plan's business.
    const latest = usualLogs(group, input)
      .filter((log) => log.completedAt >= askedSince)
      .slice(0, LOGS_COMPARED_WITH_PLAN)
    // A single log shows no pattern yet.
    if (latest.length < 2) return []
    const planned = plannedSets.get(workoutSessionId)
    // The plan names the exercises to look for, also those that were never logged. Without a plan
    // the group's own exercises are taken; their planned sets are then 0, so only skipping can be
    // reported.
    const exerciseIds = planned?.size ? [...planned.keys()] : exercises.map((exercise) => exercise.exerciseId)
    return exerciseIds.flatMap((exerciseId): Found[] => {
      const counts = latest.map((log) => workingSets(setLogMap.get(log.workoutLogId)?.get(exerciseId) ?? []).length)
      const done = counts.filter((count) => count > 0).length
      const sets = planned?.get(exerciseId) ?? 0
      const mean = meanOf(counts)
      const subject = exerciseName(exerciseId)
      if (done < latest.length) {
        return [{ subject, detail: `${workoutName} · done ${done} of the last ${latest.length} times`, exerciseId }]
      }
      // With 4 planned sets and 4, 4, 4 and 3 done, the mean is 3.75, below 3.95, and is reported.
      // Counts of 5 and 3 average 4 and are not: extra sets in one log make up for missing ones in
      // another.
      if (sets === 0 || mean >= sets - SETS_TOLERANCE) return []
      const detail = `${workoutName} · ${oneDecimal(mean)} of ${sets} sets on average · last ${latest.length}`
      return [{ subject, detail, exerciseId }]
    })
  })
}

/** The last two logs of a workout and the four before them; null with too few. */
function lastAgainstBefore(group: WorkoutHistoryGroup, input: AttentionInput) {
  const usual = usualLogs(group, input)
  const [last, before] = [usual.slice(0, 2), usual.slice(2, 6)]
  // It takes at least four usual logs. With five, the last two are compared with the three before
  // them.
  return last.length === 2 && before.length >= 2 ? { last, before } : null
}

const RATINGS = [
  { key: 'focus', label: 'Focus' },
  { key: 'training_quality', label: 'Quality' },
  { key: 'performance', label: 'Perform.' },
]
/** On a scale of five. */
const CLEAR_CHANGE = 0.5

function ratingsDropping(group: WorkoutHistoryGroup, input: AttentionInput): Found[] {
  const logs = lastAgainstBefore(group, input)
  if (!logs) return []
  return RATINGS.flatMap(({ key, label }) => {
    const [last, before] = [averageFeedback(logs.last, key), averageFeedback(logs.before, key)]
    // A fall from 4 to 3.5 is just enough. ROUNDING keeps such an exact half point from being
    // missed when the averages come out a hair off.
    if (last === null || before === null || before - last < CLEAR_CHANGE - ROUNDING) return []
    return {
      subject: group.workoutName,
      detail: `${label} ${oneDecimal(before)} → ${oneDecimal(last)}, ${comparison(logs)}`,
      workoutSessionId: group.workoutSessionId,
      workoutLogId: logs.last[0]!.workoutLogId,
    }
  })
}

const comparison = ({ last, before }: { last: unknown[]; before: unknown[] }) =>
  `last ${last.length} workouts vs the ${before.length} before`

/** More strength than this justifies more effort. */
const STRONGER = 1.01

/**
 * Here a higher average is the warning, the reverse of the ratings, and it is dropped when
 * strength grew along with the effort.
 */
function effortRising(group: WorkoutHistoryGroup, input: AttentionInput): Found[] {
  const logs = lastAgainstBefore(group, input)
  if (!logs) return []
  const [last, before] = [averageFeedback(logs.last, 'rpe'), averageFeedback(logs.before, 'rpe')]
  if (last === null || before === null || last - before < CLEAR_CHANGE - ROUNDING) return []
  const [strengthLast, strengthBefore] = [meanStrength(logs.last, input), meanStrength(logs.before, input)]
  // From 100 to 102 explains the effort, from 100 to 100.5 does not. If either side has no
  // estimate, the rise in effort decides alone.
  if (strengthLast && strengthBefore && strengthLast > strengthBefore * STRONGER) return []
  return [
    {
      subject: group.workoutName,
      detail: `Effort ${oneDecimal(before)} → ${oneDecimal(last)} /5, ${comparison(logs)}, strength flat`,
      workoutSessionId: group.workoutSessionId,
      workoutLogId: logs.last[0]!.workoutLogId,
    },
  ]
}

/** The estimates of all exercises of a log together, over the logs that have any. */
function meanStrength(logs: WorkoutLogInstance[], { sessionsByExercise }: AttentionInput): number | null {
  const sessions = [...sessionsByExercise.values()].flat()
  const sums = logs.flatMap(({ workoutLogId }) => {
    // The empty list makes flatMap drop a session without an estimate.
    const estimates = sessions.flatMap((one) => (one.workoutLogId === workoutLogId ? (one.est ?? []) : []))
    // A log without estimates is left out instead of counting as 0: sums of 160 and nothing give a
    // mean of 160, not 80.
    return estimates.length > 0 ? estimates.reduce((sum, est) => sum + est, 0) : []
  })
  return sums.length > 0 ? meanOf(sums) : null
}

/** Whether a muscle got clearly less than planned. */
export const isUnderPlan = ({ planned, done }: Pick<MuscleSets, 'planned' | 'done'>) =>
  planned > 0 && done < planned - SETS_TOLERANCE

/**
 * Of 10 planned sets, 9.96 done pass and 9.9 are reported; a muscle with nothing planned is not.
 */
function volumeUnderPlan({ muscleLastWeek }: AttentionInput): Found[] {
  return muscleLastWeek.filter(isUnderPlan).map(({ muscle, planned, done }) => ({
    subject: muscle,
    detail: `${oneDecimal(done)} of ${oneDecimal(planned)} planned sets last week`,
  }))
}

function moreSetsNotStronger(input: AttentionInput): Found[] {
  const { sessionsByExercise, exerciseName, today, weekStartsOn, fmtKg, unit } = input
  const since = eightWeekStart(today, weekStartsOn)
  return [...sessionsByExercise].flatMap(([exerciseId, all]) => {
    // Recovery weeks would distort either end of the comparison, since only the first and the last
    // session in the window are compared.
    const recent = all.filter(({ date }) => date >= since && date <= today && isUsualDay(date, input))
    const [first, last] = [recent[0], recent.at(-1)]
    if (!first || !last || first.est === null || last.est === null) return []
    // Going from 3 to 5 sets is enough, from 3 to 4 is not. A single session is compared with
    // itself, gains no sets and so reports nothing.
    if (last.sets - first.sets < 2 || last.est > first.est + SAME_LOAD_KG) return []
    const estimates = `est. 1RM ${fmtKg(first.est)} → ${fmtKg(last.est)} ${unit}`
    return { subject: exerciseName(exerciseId), detail: `${first.sets} → ${last.sets} sets, ${estimates}`, exerciseId }
  })
}

const WEEKS_WITHOUT_BEST = 4

/**
 * The best is sought in the whole history, however old; the eight weeks only decide whether the
 * exercise is still being trained.
 */
function noNewBest(input: AttentionInput): Found[] {
  const { sessionsByExercise, exerciseName, today, weekStartsOn, fmtKg, unit } = input
  const since = eightWeekStart(today, weekStartsOn)
  return [...sessionsByExercise].flatMap(([exerciseId, all]) => {
    const estimated = all.filter((session): session is Strongest => session.est !== null && session.estSet !== null)
    // Without the date check, an exercise given up long ago would be reported for good.
    if (estimated.length < 2 || estimated.at(-1)!.date < since) return []
    // A later session replaces the best only when it beats it by more than SAME_LOAD_KG, so
    // matching it does not reset the date. Each is held against the best so far, not the session
    // before, so small gains add up until they count.
    const best = estimated.reduce((top, session) => (session.est - top.est > SAME_LOAD_KG ? session : top))
    // Only full weeks count: 27 days make 3 and report nothing, 28 make 4 and do.
    const weeks = Math.floor(daysBetween(best.date, today) / 7)
    if (weeks < WEEKS_WITHOUT_BEST) return []
    const set = `${fmtKg(best.estSet.kg)} ${unit} × ${best.estSet.reps}`
    const detail = `best ${set} on ${formatDayLabel(best.date)}, not beaten in ${weeks} weeks`
    return { subject: exerciseName(exerciseId), detail, exerciseId }
  })
}

/**
 * What the filter in noNewBest leaves: sessions with both an estimate and the set it came from, so
 * neither needs a null check afterwards.
 */
type Strongest = ExerciseSession & { est: number; estSet: NonNullable<ExerciseSession['estSet']> }
