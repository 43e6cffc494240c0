/*
 * Joins five queries about a client's nutrition into one object, and holds the mutations that
 * create, change and schedule strategies. Schedule rows are grouped by strategy and expanded up to
 * the calendar's horizon, so each strategy comes with its own days. Strategies that wait for their
 * deletion are left out, although the query still has them. After a write, the mutations mark
 * either the strategies or just their days as changed.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'
import { useCarbDisplayBasis } from '@/hooks/foods/useCarbDisplayBasis'
import { useClientToday } from '@/hooks/goals/useClientToday'
import { queryGroup } from '@/hooks/queryGroup'
import { type ChangeSince, groupBy, LAST_WINS } from '@/lib/base/objects'
import { createDietStrategy, saveStrategySchedule, updateDietStrategy } from '@/lib/client-nutrition/api'
import {
  clientNutritionPlansQuery,
  dietStrategiesChanged,
  dietStrategiesQuery,
  nutritionGoalQuery,
  strategyDaysChanged,
  strategySchedulesQuery,
} from '@/lib/client-nutrition/cache'
import type { DietStrategy } from '@/lib/client-nutrition/strategies'
import { strategyCalendar, strategyGoalOf } from '@/lib/client-nutrition/strategyForm'
import { strategyPlansOf } from '@/lib/client-nutrition/strategyMeals'
import { expandStrategySchedule, type StrategyDay } from '@/lib/client-nutrition/strategySchedule'
import { isTakenId } from '@/lib/core/apiError'
import { coachingPhasesQuery } from '@/lib/goals/cache'
import { useWaitingDeletions } from './strategyDeletions'

/**
 * Shared by the strategies without rows, so that `rows` stays the same array for them when the
 * data is worked out again.
 */
const NO_ROWS: never[] = []

/** All that the adjustments of a client's nutrition are judged by; null until every part is there. */
export function useDietStrategies(clientId: string, orgId: string) {
  const today = useClientToday(clientId)
  const waiting = useWaitingDeletions()
  const basis = useCarbDisplayBasis()
  const strategies = useQuery(dietStrategiesQuery(clientId, orgId))
  const schedules = useQuery(strategySchedulesQuery(clientId, orgId))
  const plans = useQuery(clientNutritionPlansQuery(clientId, orgId))
  const goal = useQuery(nutritionGoalQuery(clientId))
  const phases = useQuery(coachingPhasesQuery(clientId, false))
  const parts = { strategies, schedules, plans, goal, phases }

  // The memo depends on the data of the queries and not on the query objects, so a mere change of
  // loading state doesn't expand the schedules again.
  const data = useMemo(() => {
    // A single missing part makes the whole null, so strategies are never shown without the goal,
    // plans or phases that they are judged by.
    if (!strategies.data || !schedules.data || !plans.data || !goal.data || !phases.data) return null
    const calendar = strategyCalendar(phases.data, today)
    // Past rows are dropped before the grouping. A strategy whose days have all passed therefore
    // stays in the list, with no rows.
    const planned = schedules.data.filter(({ is_past }) => !is_past)
    const rowsOf = groupBy(planned, (row) => row.strategy_id)
    return {
      calendar,
      goal: strategyGoalOf(goal.data, basis),
      plans: strategyPlansOf(plans.data),
      strategies: strategies.data
        .filter((strategy) => !waiting.has(strategy.id))
        .map((strategy) => {
          const rows = rowsOf.get(strategy.id) ?? NO_ROWS
          return { strategy, rows, ...expandStrategySchedule(rows, calendar.horizon) }
        }),
    }
  }, [strategies.data, schedules.data, plans.data, goal.data, phases.data, today, waiting, basis])

  const { hasFailed, retry } = queryGroup(parts)
  // The first failed part in the order of `parts` supplies the error: when both `plans` and
  // `phases` have failed, it is that of `plans`. With no failure this is undefined, and so is the
  // error returned.
  const failed = (Object.keys(parts) as (keyof typeof parts)[]).find(hasFailed)
  return { data, error: failed && parts[failed].error, retry }
}

export type DietStrategies = NonNullable<ReturnType<typeof useDietStrategies>['data']>
/** A strategy with its days. */
export type ScheduledStrategy = DietStrategies['strategies'][number]

/** A second try after a lost response finds the strategy that the first one made, and gives it what the form holds now. */
export const useCreateDietStrategy = () =>
  useMutation({
    // The strategy brings its own id, which is why a repeated try can be recognised: the server
    // then answers that the id is taken.
    mutationFn: (strategy: DietStrategy) =>
      createDietStrategy(strategy).catch((error) => {
        // Any other failure is passed on and reported as usual.
        if (!isTakenId(error)) throw error
        // The id goes separately. The organisation, the client, the plan and the type are taken
        // out as well, so the update leaves them as the first try stored them.
        const {
          id,
          org_id: _,
          client_id: __,
          client_nutrition_plan_id: ___,
          strategy_type: ____,
          ...changes
        } = strategy
        return updateDietStrategy(id, { ...changes, was: LAST_WINS })
      }),
    meta: { title: 'Error', failed: 'Failed to save strategy' },
    // The client is read from the stored strategy that either path, creation or update, resolves
    // to.
    onSuccess: (strategy) => dietStrategiesChanged(strategy.client_id),
  })

export const useUpdateDietStrategy = () =>
  useMutation({
    // What remains after the id is split off is passed on whole, including what the change was
    // based on.
    mutationFn: ({ id, ...changes }: ChangeSince<DietStrategy> & { id: string }) => updateDietStrategy(id, changes),
    meta: { title: 'Error', failed: 'Failed to update strategy' },
    onSuccess: (strategy) => dietStrategiesChanged(strategy.client_id),
  })

export const useScheduleDietStrategy = () =>
  useMutation({
    // `clientId` isn't sent with the rows. It is among the variables because this call's answer
    // isn't used, and `onSuccess` needs to know whose days have changed.
    mutationFn: ({ strategyId, rows }: { clientId: string; strategyId: string; rows: StrategyDay[] }) =>
      saveStrategySchedule(strategyId, rows),
    meta: { title: 'Error', failed: 'Failed to schedule strategy' },
    onSuccess: (_nothing, { clientId }) => strategyDaysChanged(clientId),
  })
