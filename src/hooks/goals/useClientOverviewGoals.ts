/*
 * Reads a client's overview goals, and creates, changes or deletes one. Each mutation carries the
 * client's id in its variables, first for the request and then in onSuccess for the cache of that
 * client's goals.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { toastDeleted } from '@/hooks/editing/toastDeleted'
import type { ChangeSince } from '@/lib/base/objects'
import { createClientOverviewGoal, deleteClientOverviewGoal, updateClientOverviewGoal } from '@/lib/goals/api'
import { overviewGoalsChanged, overviewGoalsQuery } from '@/lib/goals/cache'
import type { ClientOverviewGoal, NewClientOverviewGoal } from '@/lib/goals/overviewGoals'

/**
 * Names one goal for a change or a deletion. Both ids are needed, since the requests take the
 * client as well as the goal.
 */
interface GoalRef {
  id: string
  clientId: string
}

/** The goals of a client that fit no daily target. */
export const useClientOverviewGoals = (clientId: string | null | undefined) =>
  useQuery(overviewGoalsQuery(clientId ?? ''))

export const useCreateClientOverviewGoal = () =>
  useMutation({
    // The client's id is split off and goes as an argument of its own, so it isn't part of the
    // goal that is sent. onSuccess still gets the variables undivided.
    mutationFn: ({ client_id, ...goal }: NewClientOverviewGoal & { client_id: string }) =>
      createClientOverviewGoal(client_id, goal),
    meta: { failed: 'Failed to add goal' },
    onSuccess: (_goal, { client_id }) => overviewGoalsChanged(client_id),
  })

export const useUpdateClientOverviewGoal = () =>
  useMutation({
    mutationFn: async ({ id, clientId, updates }: GoalRef & { updates: ChangeSince<ClientOverviewGoal> }) => {
      // Awaited and not returned: callers of the mutation get no goal back and have to read the
      // changed one from the query.
      await updateClientOverviewGoal(clientId, id, updates)
    },
    meta: { failed: 'Failed to change the goal' },
    onSuccess: (_nothing, { clientId }) => overviewGoalsChanged(clientId),
  })

export const useDeleteClientOverviewGoal = () =>
  useMutation({
    mutationFn: ({ id, clientId }: GoalRef) => deleteClientOverviewGoal(clientId, id),
    meta: { failed: 'Failed to remove the goal' },
    onSuccess: (_nothing, { id, clientId }) => {
      // The id goes along with the text, so the toast is tied to this one deletion.
      toastDeleted('Goal removed', id)
      return overviewGoalsChanged(clientId)
    },
  })
