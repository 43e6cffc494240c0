/*
 * Turns logged sets into a strength history for each exercise, then sums up how that strength
 * moved between two days. sessionsByExercise must come first: it rates each workout by its
 * strongest estimated set and puts the workouts in the order of time. overallProgress leans on
 * that order when it takes the first and last workout of the window and looks for new bests. Its
 * figures are relative to each exercise's own start, so heavy and light lifts can be averaged
 * together.
 */
import { daysBetween } from '@/lib/base/dates'
import { meanOf, toTenth } from '@/lib/base/numbers'
import { groupBy } from '@/lib/base/objects'
import type { WeekStart } from '@/lib/base/weekStart'
import { type BestSet, estimateOneRepMax, SAME_LOAD_KG, setLoadAndReps } from './bestSets'
import { instanceDay } from './feedbackChips'
import { finishedLogs, type SetLogMap, type WorkoutHistoryGroup } from './history'
import { workingSets } from './sets'
import { weekStartKey } from './weeks'

/** One exercise in one logged workout. */
export interface ExerciseSession {
  workoutLogId: string
  date: string
  /** Working sets, with or without a load. */
  sets: number
  /** The best estimated one-repetition maximum, in kilograms. */
  est: number | null
  /** The set that gave it. */
  estSet: BestSet | null
}

/** By exercise, each in the order of time. */
export type SessionsByExercise = ReadonlyMap<string, ExerciseSession[]>

/**
 * An exercise without a working set in a workout gets no session there. One whose working sets
 * yield no load and repetitions still gets a session, with its set count and a null estimate.
 */
export function sessionsByExercise(groups: WorkoutHistoryGroup[], setLogMap: SetLogMap): SessionsByExercise {
  const sessions = new Map<string, ExerciseSession[]>()
  for (const log of groups.flatMap(finishedLogs)) {
    for (const [exerciseId, sets] of setLogMap.get(log.workoutLogId) ?? []) {
      const working = workingSets(sets)
      if (working.length === 0) continue
      const best = strongestOf(working.flatMap((set) => setLoadAndReps(set) ?? []))
      const own = sessions.get(exerciseId) ?? []
      sessions.set(exerciseId, own)
      own.push({ workoutLogId: log.workoutLogId, date: instanceDay(log), sets: working.length, ...best })
    }
  }
  // Sorted in place once all groups are read, because an exercise can turn up in several groups.
  // overallProgress and newBestsOf read the arrays as chronological and do not sort again.
  for (const own of sessions.values()) own.sort(byTime)
  return sessions
}

/**
 * The log id settles two workouts of one day, so their order does not depend on the order of the
 * groups.
 */
const byTime = (a: ExerciseSession, b: ExerciseSession) =>
  compareTexts(a.date, b.date) || compareTexts(a.workoutLogId, b.workoutLogId)

const compareTexts = (a: string, b: string) => (a === b ? 0 : a < b ? -1 : 1)

function strongestOf(sets: BestSet[]): Pick<ExerciseSession, 'est' | 'estSet'> {
  let best: Pick<ExerciseSession, 'est' | 'estSet'> = { est: null, estSet: null }
  for (const set of sets) {
    const est = estimateOneRepMax(set.kg, set.reps)
    // The strict comparison keeps the earlier of two sets with equal estimates.
    if (best.est === null || est > best.est) best = { est, estSet: set }
  }
  return best
}

/**
 * The percentage is measured against firstKg and is negative for a loss: 100 kg to 95 kg gives -5.
 */
export interface StrengthChange {
  exerciseId: string
  firstKg: number
  lastKg: number
  pct: number
}

export type ProgressStatus = 'progressing' | 'steady' | 'dropping'

/**
 * When no exercise has enough workouts in the window, rate and status are null and the trajectory
 * is empty.
 */
export interface OverallProgress {
  ratePctPerWeek: number | null
  status: ProgressStatus | null
  exercisesConsidered: number
  /** Strength against each exercise's first workout of the window, by week. */
  trajectory: { week: string; index: number }[]
  /**
   * Counts exercises, not records: three new bests in one exercise add one.
   */
  newBests: { count: number; of: number }
  mostImproved: StrengthChange | null
  mostDropped: StrengthChange | null
}

/** With fewer workouts an exercise says nothing about progress. */
const FEWEST_SESSIONS = 3
/** Half a percent, and what the division of weeks adds to it. */
const STEADY_PCT_PER_WEEK = 0.5 + 1e-9

type Estimated = ExerciseSession & { est: number }
const hasEstimate = (session: ExerciseSession): session is Estimated => session.est !== null

/** How the client's estimated strength changed from one day to another ("yyyy-MM-dd"). */
export function overallProgress(
  sessions: SessionsByExercise,
  start: string,
  end: string,
  weekStartsOn: WeekStart,
): OverallProgress {
  // Both ends belong to the window. Days written as "yyyy-MM-dd" compare correctly as text.
  const isInside = ({ date }: ExerciseSession) => date >= start && date <= end
  // Filled while the exercises are walked through below, and only by those that are considered. A
  // week's index is the mean over workouts, so an exercise trained twice in a week weighs twice.
  const ratios: { week: string; ratio: number }[] = []
  const considered = [...sessions].flatMap(([exerciseId, all]) => {
    const inside = all.filter(hasEstimate).filter(isInside)
    if (inside.length < FEWEST_SESSIONS) return []
    const [first, last] = [inside[0]!, inside.at(-1)!]
    for (const { date, est } of inside) ratios.push({ week: weekStartKey(date, weekStartsOn), ratio: est / first.est })
    const pct = (last.est / first.est - 1) * 100
    // At least one week, so that workouts on a single day do not divide by zero and a few days are
    // not blown up into a weekly rate. From 100 kg to 103 kg in 21 days is 3 percent over 3 weeks,
    // a rate of 1.
    const weeks = Math.max(1, daysBetween(first.date, last.date) / 7)
    // Looks at the whole history and only then at the window; otherwise a lift below an older best
    // would pass as new.
    const hasNewBest = newBestsOf(all).some(isInside)
    return { exerciseId, firstKg: first.est, lastKg: last.est, pct, rate: pct / weeks, hasNewBest }
  })
  const rate = considered.length > 0 ? meanOf(considered.map((one) => one.rate)) : null
  const byChange = considered.toSorted((a, b) => b.pct - a.pct)
  // With a single exercise both are the same entry; the sign checks below let it appear as
  // improved or dropped, not both.
  const [best, worst] = [byChange[0], byChange.at(-1)]
  return {
    ratePctPerWeek: rate === null ? null : toTenth(rate),
    status: rate === null ? null : statusOf(rate),
    exercisesConsidered: considered.length,
    trajectory: [...groupBy(ratios, ({ week }) => week)]
      .map(([week, own]) => ({ week, index: Math.round(meanOf(own.map(({ ratio }) => ratio)) * 1000) / 1000 }))
      .sort((a, b) => compareTexts(a.week, b.week)),
    newBests: { count: considered.filter((one) => one.hasNewBest).length, of: considered.length },
    mostImproved: best && best.pct > 0 ? best : null,
    mostDropped: worst && worst.pct < 0 ? worst : null,
  }
}

/**
 * Gets the unrounded mean. A rate of exactly 0.5 or -0.5 is still steady.
 */
function statusOf(rate: number): ProgressStatus {
  if (rate > STEADY_PCT_PER_WEEK) return 'progressing'
  return rate < -STEADY_PCT_PER_WEEK ? 'dropping' : 'steady'
}

/** The workouts that beat every one before them; the very first beats nothing. */
function newBestsOf(sessions: ExerciseSession[]): ExerciseSession[] {
  let best = Number.NEGATIVE_INFINITY
  return sessions.filter((session, index) => {
    const isBest = index > 0 && session.est !== null && session.est - best > SAME_LOAD_KG
    best = Math.max(best, session.est ?? best)
    return isBest
  })
}
