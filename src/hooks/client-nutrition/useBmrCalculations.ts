/*
 * Connects the stored BMR calculations of a client to React: one hook reads them, the other saves
 * a new one and then refreshes what was read.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { toast } from '@/hooks/toast'
import { formatInt } from '@/lib/base/formats'
import { createBmrCalculation } from '@/lib/client-nutrition/api'
import { bmrCalculationsChanged, bmrCalculationsQuery } from '@/lib/client-nutrition/cache'

type Id = string | null | undefined

export const useBmrCalculations = (clientId: Id, orgId: Id) => useQuery(bmrCalculationsQuery(clientId, orgId))

export const useSaveBmrCalculation = () =>
  useMutation({
    mutationFn: createBmrCalculation,
    meta: { title: 'Error', failed: 'Failed to save calculation' },
    // The figures come from the submitted values, not from the response.
    onSuccess: (_made, { client_id, bmr, tdee, adjusted_tdee }) => {
      toast.success('Calculation saved', {
        description: `BMR ${formatInt(bmr)} · TDEE ${formatInt(tdee)} · Target ${formatInt(adjusted_tdee)} kcal`,
      })
      // Returning the promise keeps the mutation pending until the refresh has finished.
      return bmrCalculationsChanged(client_id)
    },
  })
