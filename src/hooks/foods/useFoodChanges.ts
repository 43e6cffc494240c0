import { useMutation } from '@tanstack/react-query'
import { useOrgId } from '@/hooks/core/useOrgId'
import { toastDeleted } from '@/hooks/editing/toastDeleted'
import { toast } from '@/hooks/toast'
import { Refusal } from '@/lib/core/failures'
import { deleteFoodOverride, favouriteFood, unfavouriteFood, updateFood } from '@/lib/foods/api'
import { foodPreferenceChanged, foodsChanged } from '@/lib/foods/cache'
import type { NormalizedFood } from '@/lib/foods/records'

/** Takes a food of the organisation out of the lists. Plans that use it keep it. */
export const useArchiveFood = () =>
  useMutation({
    mutationFn: (foodId: string) => updateFood(foodId, { is_archived: true }),
    meta: { failed: 'Failed to archive food' },
    onSuccess: () => {
      toast.success('Food archived')
      return foodsChanged()
    },
  })

/** Takes back what the organisation changed of a platform food. */
export const useResetFood = () =>
  useMutation({
    mutationFn: ({ overrideId }: Pick<NormalizedFood, 'overrideId' | 'name'>) => deleteFoodOverride(overrideId!),
    meta: { failed: 'Failed to reset to platform defaults' },
    onSuccess: (_nothing, { overrideId, name }) => {
      toastDeleted('Reset to platform defaults', overrideId!, name)
      return foodsChanged()
    },
  })

/** Marks a food as preferred for the whole organisation, or takes the mark away. */
export function useTogglePreferredFood() {
  const orgId = useOrgId()
  return useMutation({
    mutationFn: ({ id, isPreferred }: { id: string; isPreferred: boolean }) => {
      if (!orgId) throw new Refusal('No organisation selected')
      return isPreferred ? favouriteFood(id, orgId) : unfavouriteFood(id, orgId)
    },
    meta: { failed: 'Failed to update preferred status' },
    onSuccess: (_, { id, isPreferred }) => {
      toast.success(isPreferred ? 'Set as preferred' : 'Removed preferred status')
      return foodPreferenceChanged(orgId, id, isPreferred)
    },
  })
}
