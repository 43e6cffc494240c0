/*
 * Runs a client's training queries and folds their answers into one memoized object through
 * `clientTrainingDataOf`. The client's today feeds both the date ranges and the choice of current
 * plans, and those plans in turn decide what the cardio query asks for. Answers still missing go
 * in as empty, null or undefined, so `data` is there from the first render and only the loading
 * state tells "nothing" from "not yet".
 */
import { useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'
import { useOrgId } from '@/hooks/core/useOrgId'
import { useClientToday } from '@/hooks/goals/useClientToday'
import { queryGroup } from '@/hooks/queryGroup'
import { useClientWeekDisplay } from '@/hooks/settings/useWeekDisplay'
import { fromIsoDate, subtractWeeks, toIsoDate } from '@/lib/base/dates'
import { clientPlansQuery, trainingTimelineQuery } from '@/lib/client-training/cache'
import type { ClientPlan } from '@/lib/client-training/records'
import {
  activeCardioQuery,
  clientTargetsQuery,
  clientWeekStatsQuery,
  exerciseRecordsQuery,
} from '@/lib/training-log/cache'
import { EMPTY_HISTORY } from '@/lib/training-log/history'
import type { ExerciseRecords } from '@/lib/training-log/records'
import type { WeekStats } from '@/lib/training-log/statistics'
import { clientTrainingDataOf } from '@/lib/training-log/trainingData'
import { useClientUnitSystem } from './useClientUnitSystem'
import { useTrainingSummary } from './useTrainingSummary'
import { useWorkoutProgressions } from './useWorkoutProgressions'

/**
 * 53 weeks are 371 days, so the range holds a whole year.
 */
const WEEKS_OF_STATISTICS = 53
const WEEKS_OF_TARGETS = 13

const NO_PLANS: ClientPlan[] = []
const NO_WEEKS: WeekStats[] = []
const NO_RECORDS: ExerciseRecords[] = []

export type TrainingDataState = ReturnType<typeof useClientTrainingData>

/** Everything that a client's training widget and Training Center show, and what of it could not be loaded. */
export function useClientTrainingData(clientId: string) {
  const orgId = useOrgId()
  const today = useClientToday(clientId)
  const unitSystem = useClientUnitSystem(clientId, orgId)
  const { weekStartsOn } = useClientWeekDisplay(clientId, orgId)
  const { feedbackQuestions, feedbackMetrics, weeklyFrequency12 } = useTrainingSummary(clientId)
  // Both ends are counted from the client's own day; with 13 weeks the range starts 91 days before
  // it.
  const weeksAgo = (weeks: number) => ({ from: toIsoDate(subtractWeeks(fromIsoDate(today), weeks)), to: today })

  const history = useWorkoutProgressions(clientId)
  const weeks = useQuery(clientWeekStatsQuery(clientId, weeksAgo(WEEKS_OF_STATISTICS)))
  const records = useQuery(exerciseRecordsQuery(clientId))
  const targets = useQuery(clientTargetsQuery(clientId, weeksAgo(WEEKS_OF_TARGETS)))
  const timeline = useQuery(trainingTimelineQuery(clientId))
  const plans = useQuery(clientPlansQuery(clientId, orgId))
  // ISO dates sort as text, so a plan that ends today still counts and one that ended yesterday
  // does not. The start is not looked at: a plan that begins later is included.
  const currentPlanIds = (plans.data ?? NO_PLANS)
    .filter((plan) => !plan.end_date || plan.end_date >= today)
    .map((plan) => plan.id)
  // Gets an empty list of ids until the plans have arrived. It belongs to neither group below, so
  // the count is simply 0 until this answers.
  const activeCardio = useQuery(activeCardioQuery(clientId, orgId, currentPlanIds))

  // The dependencies are the raw answers, not the fallbacks. A value newly passed in must be
  // listed here too, or the result goes stale.
  const data = useMemo(
    () =>
      clientTrainingDataOf({
        today,
        unitSystem,
        weekStartsOn,
        feedbackQuestions,
        feedbackMetrics,
        history: history.data ?? EMPTY_HISTORY,
        weeks: weeks.data ?? NO_WEEKS,
        records: records.data ?? NO_RECORDS,
        targets: targets.data ?? null,
        timeline: timeline.data,
        plans: plans.data ?? NO_PLANS,
        activeCardioCount: activeCardio.data ?? 0,
      }),
    [
      today,
      unitSystem,
      weekStartsOn,
      feedbackQuestions,
      feedbackMetrics,
      history.data,
      weeks.data,
      records.data,
      targets.data,
      timeline.data,
      plans.data,
      activeCardio.data,
    ],
  )

  // Targets are left out, so the rest can show while they still load and `targets` is null. The
  // group with targets is spread first and `isLoading` overrides it; the other way round, the wait
  // for targets would return.
  const shownTogether = { history, weeks, records, timeline, plans }
  return {
    data,
    weeklyFrequency12,
    ...queryGroup({ ...shownTogether, targets }),
    // Shown piece by piece, everything would be worked out again for each piece.
    isLoading: queryGroup(shownTogether).isLoading,
  }
}
