import { shiftIsoDate } from '@/lib/base/dates'
import { titleCaseSlug } from '@/lib/exercises/taxonomy'
import { normalizeFatigueType } from '@/lib/program/fatigue'
import { attentionFlags, eightWeekStart, LOGS_COMPARED_WITH_PLAN, type MuscleSets } from './attention'
import { contentRows } from './contentRows'
import { instanceDay } from './feedbackChips'
import { finishedLogs, type WorkoutHistoryGroup } from './history'
import { formatWeight, weightUnitLabel } from './loads'
import type { MuscleWeek } from './muscleVolume'
import type { WeekStats } from './statistics'
import { type ExerciseSession, overallProgress, sessionsByExercise } from './strengthProgress'
import { allWorkoutsOfTimeline, type ClientTrainingData, weekOf } from './trainingData'
import { dueWorkouts, weekStartKey } from './weeks'

interface Share {
  done: number
  planned: number
}

/** How much of the plan was done over these weeks. */
export function sumTrainingAdherence(weeks: WeekStats[]): { workouts: Share; sets: Share } {
  const sum = (figureOf: (week: WeekStats) => number | null | undefined) =>
    weeks.reduce((total, week) => total + (figureOf(week) ?? 0), 0)
  return {
    workouts: { done: sum((week) => week.workouts_done), planned: sum(dueWorkouts) },
    sets: {
      done: sum((week) => week.sets_done),
      planned: sum((week) => (week.sets_planned ?? 0) - (week.sets_unfinished ?? 0)),
    },
  }
}

/** The last full week. */
export function lastWeekOf({ today, weekStartsOn }: Pick<ClientTrainingData, 'today' | 'weekStartsOn'>) {
  const from = shiftIsoDate(weekStartKey(today, weekStartsOn), -7)
  return { from, to: shiftIsoDate(from, 6) }
}

/** The most planned muscle first. */
export const muscleRowsOf = (week: MuscleWeek | undefined): MuscleSets[] =>
  Object.entries(week ?? {})
    .map(([slug, { planned, done }]) => ({ muscle: titleCaseSlug(slug), planned, done }))
    .sort((a, b) => b.planned - a.planned || b.done - a.done)

/** Whether the program asks for less in a week: how much less it says in words alone. */
export const isRecoveryWeek = ({ weeks }: Pick<ClientTrainingData, 'weeks'>, week_start: string) =>
  weeks.some((week) => week.week_start === week_start && normalizeFatigueType(week.fatigue_type))

/** How much of the plan was done. Sets count where the plan says how many there should be. */
function adherenceOf(weeks: WeekStats[]) {
  const all = sumTrainingAdherence(weeks)
  const usual = weeks.filter((week) => !normalizeFatigueType(week.fatigue_type))
  const { sets } = sumTrainingAdherence(
    usual.map((week) => ({ ...week, sets_done: (week.sets_done ?? 0) - (week.sets_extra ?? 0) })),
  )
  return sets.planned > 0 ? { ...all, sets, isWithoutRecovery: usual.length < weeks.length } : all
}

const WEEKS_OF_ADHERENCE = 8

/** What the Overview says of the last eight weeks. Adherence leaves out the week that is still running. */
export function trainingOverviewOf(data: ClientTrainingData) {
  const { today, weekStartsOn, setLogMap, weeks } = data
  const groups = allWorkoutsOfTimeline(data)
  const sessions = sessionsByExercise(groups, setLogMap)
  const thisWeek = weekStartKey(today, weekStartsOn)
  const since = eightWeekStart(today, weekStartsOn)
  // The lighter loads of a recovery week are no loss of strength, nor is the week after it a gain.
  const isUsual = ({ date }: ExerciseSession) => !isRecoveryWeek(data, weekStartKey(date, weekStartsOn))
  const usual = new Map([...sessions].map(([exerciseId, own]) => [exerciseId, own.filter(isUsual)]))
  return {
    groups,
    sessions,
    progress: {
      ...overallProgress(usual, since, today, weekStartsOn),
      isWithoutRecovery: [...sessions.values()].flat().some((one) => one.date >= since && !isUsual(one)),
    },
    adherence: adherenceOf(weeks.filter((week) => week.week_start < thisWeek).slice(-WEEKS_OF_ADHERENCE)),
  }
}

/** By exercise the sets that were asked for; where the weeks of the latest logs asked for different numbers, the least. */
function setsAsked(group: WorkoutHistoryGroup, { contentJsonMap, weeks }: ClientTrainingData): Map<string, number> {
  const id = group.workoutSessionId
  const progressed = finishedLogs(group)
    .slice(0, LOGS_COMPARED_WITH_PLAN)
    .map((log) => weekOf(weeks, instanceDay(log))?.sets_progressed?.[id])
  // Who logs a warm-up as one has left nothing out.
  const counted = contentRows(contentJsonMap.get(id)).filter(({ section }) => section.countOnVolume !== false)
  return new Map(
    counted.map(({ exerciseId, row }) => {
      const own = Number(row.setsCount) || 0
      const asked = progressed.map((rows) => rows?.[row.id ?? ''] ?? own)
      return [exerciseId, Math.max(0, Math.min(own, ...asked))]
    }),
  )
}

/** What the coach may want to look at. The muscles of last week come later than the rest. */
export function observationsOf(
  data: ClientTrainingData,
  { groups, sessions }: Pick<ReturnType<typeof trainingOverviewOf>, 'groups' | 'sessions'>,
  muscleLastWeek: MuscleSets[],
) {
  const { today, weekStartsOn, unitSystem, setLogMap, currentProgram, exerciseName, weeks } = data
  const plannedSets = new Map(currentProgram.map((group) => [group.workoutSessionId, setsAsked(group, data)]))
  return attentionFlags({
    today,
    weekStartsOn,
    currentProgram,
    allGroups: groups,
    setLogMap,
    plannedSets,
    exerciseName,
    muscleLastWeek: isRecoveryWeek(data, lastWeekOf(data).from) ? [] : muscleLastWeek,
    deloadWeeks: new Set(weeks.flatMap((week) => (normalizeFatigueType(week.fatigue_type) ? week.week_start : []))),
    sessionsByExercise: sessions,
    fmtKg: (kg) => formatWeight(kg, unitSystem),
    unit: weightUnitLabel(unitSystem),
  })
}
