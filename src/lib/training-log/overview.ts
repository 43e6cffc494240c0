import { shiftIsoDate } from '@/lib/base/dates'
import { titleCaseSlug } from '@/lib/exercises/taxonomy'
import { normalizeFatigueType } from '@/lib/program/fatigue'
import { attentionFlags, eightWeekStart, type MuscleSets } from './attention'
import { exercisesOfWorkout } from './coachTargets'
import { formatWeight, weightUnitLabel } from './loads'
import type { MuscleWeek } from './muscleVolume'
import type { WeekStats } from './statistics'
import { overallProgress, sessionsByExercise } from './strengthProgress'
import { allWorkoutsOfTimeline, type ClientTrainingData } from './trainingData'
import { plannedWorkouts, weekStartKey } from './weeks'

interface Share {
  done: number
  planned: number
}

/** How much of the plan was done over these weeks. */
export function sumTrainingAdherence(weeks: WeekStats[]): { workouts: Share; sets: Share } {
  const sum = (figureOf: (week: WeekStats) => number | null | undefined) =>
    weeks.reduce((total, week) => total + (figureOf(week) ?? 0), 0)
  return {
    workouts: { done: sum((week) => week.workouts_done), planned: sum(plannedWorkouts) },
    sets: { done: sum((week) => week.sets_done), planned: sum((week) => week.sets_planned) },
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
  const { sets } = sumTrainingAdherence(
    weeks.flatMap((week) =>
      normalizeFatigueType(week.fatigue_type)
        ? []
        : { ...week, sets_done: (week.sets_done ?? 0) - (week.sets_extra ?? 0) },
    ),
  )
  return sets.planned > 0 ? { ...all, sets } : all
}

const WEEKS_OF_ADHERENCE = 8

/** What the Overview says of the last eight weeks. Adherence leaves out the week that is still running. */
export function trainingOverviewOf(data: ClientTrainingData) {
  const { today, weekStartsOn, setLogMap, weeks } = data
  const groups = allWorkoutsOfTimeline(data)
  const sessions = sessionsByExercise(groups, setLogMap)
  const thisWeek = weekStartKey(today, weekStartsOn)
  return {
    groups,
    sessions,
    progress: overallProgress(sessions, eightWeekStart(today, weekStartsOn), today, weekStartsOn),
    adherence: adherenceOf(weeks.filter((week) => week.week_start < thisWeek).slice(-WEEKS_OF_ADHERENCE)),
  }
}

/** What the coach may want to look at. The muscles of last week come later than the rest. */
export function observationsOf(
  data: ClientTrainingData,
  { groups, sessions }: Pick<ReturnType<typeof trainingOverviewOf>, 'groups' | 'sessions'>,
  muscleLastWeek: MuscleSets[],
) {
  const { today, weekStartsOn, unitSystem, setLogMap, currentProgram, contentJsonMap, exerciseName, weeks } = data
  const plannedSets = new Map(
    currentProgram.map(({ workoutSessionId }) => {
      const targets = exercisesOfWorkout(contentJsonMap.get(workoutSessionId))
      return [
        workoutSessionId,
        new Map(targets.map((one) => [one.exerciseId, Math.max(0, Number(one.setsCount) || 0)])),
      ]
    }),
  )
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
