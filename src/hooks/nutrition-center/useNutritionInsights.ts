/*
 * Joins a client's logged nutrition, feelings, weights and workouts into one object of values and
 * look-ups by day or week. The week settings come first: both weight queries wait for them,
 * because their range starts on a week boundary. Loading, failure and retry are gathered from four
 * query groups, of which the workouts report their loading apart.
 */
import { useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'
import { useOrgId } from '@/hooks/core/useOrgId'
import { useCarbDisplayBasis } from '@/hooks/foods/useCarbDisplayBasis'
import { useClientToday } from '@/hooks/goals/useClientToday'
import { queryGroup } from '@/hooks/queryGroup'
import { useCurrentOrgSettings } from '@/hooks/settings/useOrgSettings'
import { useClientWeekDisplay } from '@/hooks/settings/useWeekDisplay'
import { useClientWorkoutData } from '@/hooks/training-log/useClientWorkoutData'
import { fromIsoDate, type IsoDay } from '@/lib/base/dates'
import { positiveOrNull } from '@/lib/nutrition/macroStatus'
import { nutritionWeightsQuery } from '@/lib/nutrition-center/cache'
import { weekWindow } from '@/lib/nutrition-center/days'
import { MAX_WEEKS_BACK } from '@/lib/nutrition-center/diary'
import { type FeelingLabel, summarizeFeelingWeek } from '@/lib/nutrition-center/feelings'
import { clientWeekStatsQuery } from '@/lib/training-log/cache'
import { useNutritionCenterData } from './useNutritionCenterData'
import { useNutritionFeelings } from './useNutritionFeelings'

export type NutritionInsights = ReturnType<typeof useNutritionInsights>

/** Everything that the Nutrition Center shows of a client beside the food diary. */
export function useNutritionInsights(clientId: string) {
  const orgId = useOrgId()
  const basis = useCarbDisplayBasis()
  const { nutritionDeviationThreshold } = useCurrentOrgSettings()
  const week = useClientWeekDisplay(clientId, orgId)
  const { weekStartsOn } = week
  const nutrition = useNutritionCenterData(clientId)
  const feeling = useNutritionFeelings(clientId, orgId)
  const today = useClientToday(clientId)

  // Offset 0 is the current week, so `MAX_WEEKS_BACK - 1` gives that many weeks in all: were it 4,
  // the range would hold this week and the three before it.
  const range = { from: weekWindow(fromIsoDate(today), weekStartsOn, MAX_WEEKS_BACK - 1).start, to: today }
  // The client's week decides where the range begins.
  const weights = useQuery({ ...nutritionWeightsQuery(clientId, range), enabled: !week.isLoading })
  // Counts as fresh for a minute, so mounting again within that time asks for nothing.
  const weekStats = useQuery({ ...clientWeekStatsQuery(clientId, range), enabled: !week.isLoading, staleTime: 60_000 })
  const workouts = useClientWorkoutData(clientId)

  // Both maps are empty until their data comes, so an early look-up finds no weight. The functions
  // get a new identity when either result changes, which lets memos that depend on them run again.
  const weightLookUps = useMemo(() => {
    const byDay = new Map(weights.data?.map(({ date, values }) => [date, values['sys-weight']?.value]))
    const byWeek = new Map(weekStats.data?.map(({ week_start, weight_avg }) => [week_start, weight_avg]))
    return {
      /** Kilograms. */
      weightOf: (day: IsoDay) => positiveOrNull(byDay.get(day)),
      /** The mean of the week that starts on this day. */
      weekWeight: (weekStart: IsoDay) => positiveOrNull(byWeek.get(weekStart)),
    }
  }, [weights.data, weekStats.data])
  // Empty while the workouts load and also after they failed; `isLoadingWorkouts` and
  // `failed.workouts` tell these cases from a client without workouts.
  const workoutDays: ReadonlySet<IsoDay> = useMemo(() => new Set(workouts.data?.keys()), [workouts.data])
  const feelings = useMemo(() => {
    // Null when no metric in use has this label, or when the summary of these dates isn't a scale;
    // callers must not read it as a mean of 0.
    const meanOf = (label: FeelingLabel, dates: IsoDay[]) => {
      const metric = feeling.metrics.find((one) => one.label === label)
      const mean = metric && summarizeFeelingWeek(feeling.entriesOf(metric.key), dates, 'scale', metric.max)
      return mean?.kind === 'scale' ? mean.avg : null
    }
    // The days are left to the caller, so one function serves whichever week is shown.
    return (dates: IsoDay[]) => ({ hunger: meanOf('Hunger', dates), satiety: meanOf('Satiety', dates) })
  }, [feeling.metrics, feeling.entriesOf])

  // Weights and workouts are grouped apart, so that `isLoading` below can wait for the first and
  // leave out the second.
  const weighing = queryGroup({ weights, weekStats })
  const training = queryGroup({ workouts })
  const groups = [nutrition, feeling, weighing, training]
  return {
    isLoading: [week, nutrition, feeling, weighing].some(({ isLoading }) => isLoading),
    /** The Center is shown before these have come; what needs them waits. */
    isLoadingWorkouts: training.isLoading,
    today,
    weekStartsOn,
    basis,
    accountDefault: nutrition.defaultTolerance ?? nutritionDeviationThreshold,
    dailyData: nutrition.dailyData,
    goalFor: nutrition.goalFor,
    wasPaused: nutrition.wasPaused,
    waterFor: nutrition.waterFor,
    ...weightLookUps,
    workoutDays,
    feelings,
    feelingMetrics: feeling.metrics,
    feelingEntriesOf: feeling.entriesOf,
    /** What could not be loaded, so that it never reads as empty. */
    failed: {
      days: nutrition.hasFailed('days'),
      /** Those of the days; the current goal judges nothing here. */
      goals: nutrition.hasFailed('targets'),
      weights: weighing.hasFailed('weights') || weighing.hasFailed('weekStats'),
      workouts: training.hasFailed('workouts'),
      feelings: feeling.hasFailed('definitions') || feeling.hasFailed('answers'),
    },
    isRetrying: groups.some(({ isRetrying }) => isRetrying),
    // Calls all four groups at once, whichever of them failed; the promise rejects as soon as one
    // of theirs does.
    retry: () => Promise.all(groups.map(({ retry }) => retry())),
  }
}
