/*
 * Reads a client's nutrition goal through the query cache, and saves or removes it with mutations
 * that announce success in a toast and then report the change to the cache under the same client
 * id.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { toast } from '@/hooks/toast'
import { removeNutritionGoal, saveNutritionGoal } from '@/lib/client-nutrition/api'
import { nutritionGoalChanged, nutritionGoalQuery } from '@/lib/client-nutrition/cache'
import type { NutritionGoalWrite } from '@/lib/client-nutrition/nutritionGoal'

/** A client's nutrition goal: the one in force, those that come, and all there were. */
export const useNutritionGoal = (clientId: string | null | undefined) => useQuery(nutritionGoalQuery(clientId ?? ''))

export const useSaveNutritionGoal = (clientId: string) =>
  useMutation({
    mutationFn: (goal: NutritionGoalWrite) => saveNutritionGoal(clientId, goal),
    meta: { failed: 'Could not save the goal' },
    onSuccess: () => {
      toast.success('Nutrition goal saved')
      // Returned, not merely called: React Query waits for a promise that onSuccess returns, so
      // the mutation stays pending until the cache has dealt with the change.
      return nutritionGoalChanged(clientId)
    },
  })

export const useRemoveNutritionGoal = (clientId: string) =>
  useMutation({
    mutationFn: () => removeNutritionGoal(clientId),
    meta: { failed: 'Could not remove the goal' },
    onSuccess: () => {
      toast.success('Nutrition goal removed')
      return nutritionGoalChanged(clientId)
    },
  })
