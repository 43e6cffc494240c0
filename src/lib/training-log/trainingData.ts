/*
 * Builds the one object that the training views read from the client's history, plans, timeline,
 * weekly figures, targets and records. Logged workouts are first parted into strength and cardio;
 * strength is then divided into the main plan, workouts outside a program and previous programs.
 * The steps depend on each other: groups left without instances are dropped before anything asks
 * for their latest workout, and future weeks are dropped before the current one is looked up. The
 * helpers at the end read the finished object, to list the strength groups again or to cut out the
 * last weeks.
 */
import { fromIsoDate, subtractWeeks, toIsoDate } from '@/lib/base/dates'
import { groupBy } from '@/lib/base/objects'
import type { UnitSystem } from '@/lib/base/units'
import type { WeekStart } from '@/lib/base/weekStart'
import type { ClientPlan, TrainingTimeline } from '@/lib/client-training/records'
import { contentRows, rowExerciseName } from './contentRows'
import type { FeedbackQuestion } from './feedback'
import { type FeedbackMetric, instanceDay } from './feedbackChips'
import type { SetLogMap, WorkoutHistory, WorkoutHistoryGroup, WorkoutLogInstance } from './history'
import { type RecentRecord, recentRecords } from './recentRecords'
import { type ExerciseRecords, REAL_RM_KEYS } from './records'
import type { ClientTargets, TargetWeek, WeekStats } from './statistics'
import { instancesOfKind, OUTSIDE_PROGRAM_KEY } from './summary'

export interface PreviousProgram {
  /** "none" for workouts of no plan. */
  planId: string
  name: string
  /**
   * Null when neither the timeline nor the plan gives a start; such programs sort last.
   */
  startDate: string | null
  endDate: string | null
  /** The latest logged first. */
  workouts: WorkoutHistoryGroup[]
}

export interface CardioLogEntry extends WorkoutLogInstance {
  workoutName: string
}

/** What the client's training views know before they look at any figure. */
interface Setting {
  today: string
  weekStartsOn: WeekStart
  unitSystem: UnitSystem
}

/** Everything that a client's training widget and Training Center show. Strength and cardio are apart. */
export interface ClientTrainingData extends Setting, Pick<WorkoutHistory, 'contentJsonMap'> {
  mainPlanId: string | null
  /**
   * Groups of the main plan that are not optional, in program order. Empty when there is no main
   * plan.
   */
  currentProgram: WorkoutHistoryGroup[]
  optional: WorkoutHistoryGroup[]
  outside: WorkoutHistoryGroup | null
  previousPrograms: PreviousProgram[]
  /**
   * Strength groups done within the last four weeks, latest first. They overlap with the program
   * lists above.
   */
  recentStrength: WorkoutHistoryGroup[]
  cardioLogs: CardioLogEntry[]
  /**
   * True for active cardio, a cardio log of the last twelve weeks, or a cardio target in the week
   * of today.
   */
  hasCardio: boolean
  setLogMap: SetLogMap
  feedbackQuestions: FeedbackQuestion[]
  feedbackMetrics: FeedbackMetric[]
  /** Up to today, oldest first. */
  weeks: WeekStats[]
  /**
   * Null when no week covers today.
   */
  currentWeek: WeekStats | null
  targets: ClientTargets | null
  /**
   * Answers "Exercise" for an id without a known name.
   */
  exerciseName: (exerciseId: string) => string
  /** The latest five of the last 14 days. */
  prs: RecentRecord[]
  /** How many there are in these days. */
  prCount: number
}

export interface TrainingSources extends Setting {
  history: WorkoutHistory
  plans: ClientPlan[]
  timeline: TrainingTimeline | undefined
  /**
   * May come in any order and reach past today; clientTrainingDataOf filters and sorts them.
   */
  weeks: WeekStats[]
  targets: ClientTargets | null
  records: ExerciseRecords[]
  activeCardioCount: number
  feedbackQuestions: FeedbackQuestion[]
  feedbackMetrics: FeedbackMetric[]
}

const RECENT_WEEKS = 4
const CARDIO_WEEKS = 12
const RECORD_DAYS = 14
const MOST_RECORDS = 5
/**
 * The rank of whatever has no position of its own, so that it sorts behind real positions.
 */
const LAST = 9999

/**
 * Gives ISO text, so it can be compared directly with instanceDay.
 */
const weeksBefore = (today: string, weeks: number) => toIsoDate(subtractWeeks(fromIsoDate(today), weeks))
const latestFirst = (a: { completedAt: string }, b: { completedAt: string }) =>
  b.completedAt.localeCompare(a.completedAt)
/**
 * Needs a group with at least one instance, the latest standing first.
 */
const latestOf = (group: WorkoutHistoryGroup) => group.instances[0]!

/**
 * Both the first and the last day belong to the week.
 */
export const weekOf = <Week extends { week_start: string; week_end: string }>(weeks: Week[], day: string) =>
  weeks.find((week) => week.week_start <= day && day <= week.week_end) ?? null

/**
 * Only null and undefined count as no target; a target of 0 is still one.
 */
const hasCardioTarget = ({ cardio }: Pick<TargetWeek, 'cardio'>) =>
  cardio?.minutes_per_week != null || cardio?.sessions_per_week != null

/** Whoever does an exercise for the first time has set no new record. */
const recordsBeaten = (records: ExerciseRecords): ExerciseRecords => ({
  exercise_id: records.exercise_id,
  ...Object.fromEntries(REAL_RM_KEYS.map(({ key }) => [key, records[key]?.is_first ? null : records[key]])),
})

export function clientTrainingDataOf(sources: TrainingSources): ClientTrainingData {
  const { history, plans, timeline, today, weekStartsOn, unitSystem, targets, feedbackQuestions, feedbackMetrics } =
    sources
  // The main plan named by the timeline wins over the plan marked as main.
  const mainPlan = plans.find((plan) => plan.is_main)
  const mainPlanId = timeline?.main_plan_id ?? mainPlan?.id ?? null

  // A strength group can hold cardio instances too, so they are taken out one by one. Groups
  // emptied by this must go, because latestOf reads the first instance without a check.
  const strength = history.workoutTypes
    .filter((group) => group.workoutType !== 'cardio')
    .map((group) => ({ ...group, instances: instancesOfKind(group, false) }))
    .filter((group) => group.instances.length > 0)
  const inPrograms = strength.filter((group) => group.workoutSessionId !== OUTSIDE_PROGRAM_KEY)
  // The null check keeps groups without a plan from matching a missing main plan. The filter keeps
  // the same group objects, which the search for previous programs relies on: it leaves out
  // main-plan groups by identity, so copying them here would list them twice.
  const ofMainPlan = inPrograms
    .filter((group) => mainPlanId !== null && group.planId === mainPlanId)
    .sort(byProgramOrder(plans.find((plan) => plan.id === mainPlanId)))

  // Taken from all groups, strength ones included; each log carries its workout's name because it
  // leaves the group behind.
  const cardioLogs = history.workoutTypes
    .flatMap((group) => instancesOfKind(group, true).map((log) => ({ ...log, workoutName: group.workoutName })))
    .sort(latestFirst)
  const weeks = sources.weeks
    .filter((week) => week.week_start <= today)
    .sort((a, b) => a.week_start.localeCompare(b.week_start))

  // What was never logged is known from the planned workouts alone.
  const planned = [...history.contentJsonMap.values()].flatMap(contentRows)
  // Later pairs overwrite earlier ones, so a name from the log wins over the one in the plan.
  const names = new Map([
    ...planned.map(({ exerciseId, row }) => [exerciseId, rowExerciseName(row)] as const),
    ...history.workoutTypes.flatMap(({ exercises }) =>
      exercises.map((one) => [one.exerciseId, one.exerciseName] as const),
    ),
  ])
  const exerciseName = (id: string) => names.get(id) || 'Exercise'
  // First-time records are blanked before the search, so they count in neither figure. With 8
  // records found, prs holds 5 and prCount says 8.
  const records = recentRecords(sources.records.map(recordsBeaten), exerciseName, today, RECORD_DAYS)
  const targetWeek = targets && weekOf(targets.weeks, today)

  return {
    today,
    weekStartsOn,
    unitSystem,
    mainPlanId,
    cardioLogs,
    weeks,
    targets,
    exerciseName,
    feedbackQuestions,
    feedbackMetrics,
    currentProgram: ofMainPlan.filter((group) => !group.isOptional),
    optional: ofMainPlan.filter((group) => group.isOptional),
    outside: strength.find((group) => group.workoutSessionId === OUTSIDE_PROGRAM_KEY) ?? null,
    previousPrograms: previousProgramsOf(
      inPrograms.filter((group) => !ofMainPlan.includes(group)),
      sources,
    ),
    recentStrength: strength
      .filter((group) => instanceDay(latestOf(group)) >= weeksBefore(today, RECENT_WEEKS))
      .sort((a, b) => latestFirst(latestOf(a), latestOf(b))),
    hasCardio:
      sources.activeCardioCount > 0 ||
      cardioLogs.some((log) => instanceDay(log) >= weeksBefore(today, CARDIO_WEEKS)) ||
      Boolean(targetWeek && hasCardioTarget(targetWeek)),
    setLogMap: history.setLogMap,
    contentJsonMap: history.contentJsonMap,
    currentWeek: weekOf(weeks, today),
    prs: records.slice(0, MOST_RECORDS),
    prCount: records.length,
  }
}

/** By phase, then by the workout's place in it, then by name. */
function byProgramOrder(plan: ClientPlan | undefined) {
  // A phase without an order_index takes its position in the plan. Groups whose phase is not
  // found, or that have no orderIndex, rank 9999.
  const phases = new Map((plan?.phases ?? []).map((phase, index) => [phase.id, phase.order_index ?? index]))
  const phaseOf = (group: WorkoutHistoryGroup) => phases.get(group.phaseId ?? '') ?? LAST
  return (a: WorkoutHistoryGroup, b: WorkoutHistoryGroup) =>
    phaseOf(a) - phaseOf(b) ||
    (a.orderIndex ?? LAST) - (b.orderIndex ?? LAST) ||
    a.workoutName.localeCompare(b.workoutName)
}

const NO_PLAN = 'none'

/** The newest program first, those without a start last. */
function previousProgramsOf(groups: WorkoutHistoryGroup[], { timeline, plans }: TrainingSources): PreviousProgram[] {
  // The timeline is asked first and the plan fills its gaps. A planId that gives no name in either
  // is shown as a deleted program.
  const programs = [...groupBy(groups, (group) => group.planId ?? NO_PLAN)].map(([planId, workouts]) => {
    const onTimeline = timeline?.plans.find((plan) => plan.id === planId)
    const plan = plans.find((one) => one.id === planId)
    return {
      planId,
      name:
        onTimeline?.name ||
        plan?.template_name ||
        (planId === NO_PLAN ? 'Workouts of no program' : 'Program (deleted)'),
      startDate: onTimeline?.start_date ?? plan?.start_date ?? null,
      endDate: onTimeline?.end_date ?? onTimeline?.program_end_date ?? plan?.end_date ?? null,
      workouts: workouts.sort((a, b) => latestFirst(latestOf(a), latestOf(b))),
    }
  })
  return programs.sort((a, b) => (b.startDate ?? '').localeCompare(a.startDate ?? ''))
}

type Grouped = Pick<ClientTrainingData, 'currentProgram' | 'optional' | 'outside' | 'previousPrograms'>

/** Every logged strength workout, of whatever program. */
export const allWorkoutsOfTimeline = ({ currentProgram, optional, outside, previousPrograms }: Grouped) => [
  ...currentProgram,
  ...optional,
  ...(outside ? [outside] : []),
  ...previousPrograms.flatMap((program) => program.workouts),
]

/** Up to `count` weeks that end with the current one, oldest first. */
export function lastWeeks({ weeks, currentWeek }: Pick<ClientTrainingData, 'weeks' | 'currentWeek'>, count: number) {
  // Without a current week the search gives -1, so end is 0 and the result is empty. With the
  // current week at index 9 and a count of 4, the slice runs from 6 to 10 and holds indexes 6 to
  // 9.
  const end = weeks.findIndex((week) => week.week_start === currentWeek?.week_start) + 1
  return weeks.slice(Math.max(0, end - count), end)
}
