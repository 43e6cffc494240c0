/*
 * Creates, updates or deletes an organisation's override of a platform food. Both mutations show a
 * toast when they succeed and then call `foodsChanged`, so that foods already loaded pick up the
 * change.
 */
import { useMutation } from '@tanstack/react-query'
import { useOrgId } from '@/hooks/core/useOrgId'
import { toast } from '@/hooks/toast'
import { Refusal } from '@/lib/core/failures'
import { createFoodOverride, deleteFoodOverride, type FoodOverrideData, updateFoodOverride } from '@/lib/foods/api'
import { foodsChanged } from '@/lib/foods/cache'

interface Customisation {
  platformFoodId: string
  /** The one that the organisation has already. */
  existingOverrideId: string | null
  overrideData: FoodOverrideData
}

/** What an organisation changes of a platform food, and the way back to what the platform says. */
export function useFoodOverrideMutations() {
  const orgId = useOrgId()

  const upsertOverride = useMutation({
    mutationFn: ({ platformFoodId, existingOverrideId, overrideData }: Customisation) => {
      // Throwing here ends as a failed mutation. It stops an update too, although only a create
      // sends `org_id`.
      if (!orgId) throw new Refusal('No organization selected')
      // The caller must pass the existing id: with null, a create is sent.
      return existingOverrideId
        ? updateFoodOverride(existingOverrideId, overrideData)
        : createFoodOverride({ org_id: orgId, platform_food_id: platformFoodId, ...overrideData })
    },
    meta: { failed: 'Failed to save customization' },
    onSuccess: () => {
      toast.success('Food customization saved')
      // React Query waits for a promise returned here, so the mutation stays pending until
      // `foodsChanged` settles.
      return foodsChanged()
    },
  })

  const deleteOverride = useMutation({
    mutationFn: deleteFoodOverride,
    meta: { failed: 'Failed to reset to platform defaults' },
    onSuccess: () => {
      toast.success('Reset to platform defaults')
      return foodsChanged()
    },
  })

  return { upsertOverride, deleteOverride }
}
