/*
 * Reads a client's goals, and adds or removes one. After either change the goals of that client
 * are marked as changed in the cache, so each mutation needs to know the client as well as the
 * goal.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { toastDeleted } from '@/hooks/editing/toastDeleted'
import { createClientGoal, deleteClientGoal } from '@/lib/goals/api'
import { clientGoalsChanged, clientGoalsQuery } from '@/lib/goals/cache'
import type { NewClientGoal } from '@/lib/goals/clientGoals'

/** The daily goals of a client's own, and the hidden one that carries the cardio note. */
export const useClientGoals = (clientId: string | null | undefined) => useQuery(clientGoalsQuery(clientId ?? ''))

export const useCreateClientGoal = () =>
  useMutation({
    mutationFn: (goal: NewClientGoal) => createClientGoal(goal),
    meta: { failed: 'Failed to add the goal' },
    onSuccess: (_goal, { client_id }) => clientGoalsChanged(client_id),
  })

export const useDeleteClientGoal = () =>
  useMutation({
    // `clientId` isn't sent. Callers pass it because onSuccess gets the same variables and needs
    // it for the cache.
    mutationFn: ({ id }: { id: string; clientId: string }) => deleteClientGoal(id),
    meta: { failed: 'Failed to remove the goal' },
    onSuccess: (_nothing, { id, clientId }) => {
      toastDeleted('Goal removed', id)
      // React Query waits for a promise returned here before the mutation counts as done.
      return clientGoalsChanged(clientId)
    },
  })
