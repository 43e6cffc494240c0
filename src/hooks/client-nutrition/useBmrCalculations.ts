import { useMutation, useQuery } from '@tanstack/react-query'
import { createBmrCalculation } from '@/lib/client-nutrition/api'
import { bmrCalculationsChanged, bmrCalculationsQuery } from '@/lib/client-nutrition/cache'

type Id = string | null | undefined

export const useBmrCalculations = (clientId: Id, orgId: Id) => useQuery(bmrCalculationsQuery(clientId, orgId))

/** The calculator tells itself how it went. */
export const useSaveBmrCalculation = () =>
  useMutation({
    mutationFn: createBmrCalculation,
    meta: { unreported: 'The calculator says so' },
    onSuccess: (calculation) => bmrCalculationsChanged(calculation.client_id),
  })
