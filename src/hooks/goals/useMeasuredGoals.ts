import { useMemo } from 'react'
import { useClientMetricEntriesBulk } from '@/hooks/metrics/useMetricEntries'
import { type ClientOverviewGoal, measureGoal } from '@/lib/goals/overviewGoals'
import {
  useClientOverviewGoals,
  useDeleteClientOverviewGoal,
  useUpdateClientOverviewGoal,
} from './useClientOverviewGoals'

/** A goal with what was recorded of its metric last, and how far that has come. */
export interface MeasuredGoal extends ClientOverviewGoal {
  current: number | null
  progress: number | null
}

const NO_GOALS: ClientOverviewGoal[] = []

/** A client's other goals: lines to tick off first, then the metrics with their progress. */
export function useMeasuredGoals(clientId: string) {
  const query = useClientOverviewGoals(clientId)
  const stored = query.data ?? NO_GOALS
  const keys = useMemo(() => [...new Set(stored.flatMap((goal) => goal.metric_key ?? []))], [stored])
  const entries = useClientMetricEntriesBulk(clientId, keys)
  const update = useUpdateClientOverviewGoal()
  const remove = useDeleteClientOverviewGoal()

  const goals = useMemo(() => {
    const measured = stored.map((goal): MeasuredGoal => {
      const own = (entries.data ?? []).filter((entry) => entry.metric_key === goal.metric_key)
      return { ...goal, ...measureGoal(goal, own) }
    })
    const ofType = (type: ClientOverviewGoal['goal_type']) => measured.filter((goal) => goal.goal_type === type)
    return [...ofType('text'), ...ofType('metric')]
  }, [stored, entries.data])

  return {
    goals,
    // Until its values are there, a goal would seem to be at its beginning.
    isLoading: query.isLoading || entries.isLoading,
    isFailed: (query.isError && !query.data) || (entries.isError && !entries.data),
    reload: () => Promise.all([query.refetch(), entries.refetch()]),
    setCompleted: ({ id }: MeasuredGoal, is_completed: boolean) =>
      update.mutate({ id, clientId, updates: { is_completed } }),
    remove: ({ id }: MeasuredGoal) => remove.mutateAsync({ id, clientId }),
  }
}
