/*
 * Calls `useNutritionInsights` for the client, shows a spinner while that is loading, and then
 * hands the whole result down as `data`.
 */
import { Spinner } from '@/components/ui/Spinner'
import { useOrgId } from '@/hooks/core/useOrgId'
import { useNutritionInsights } from '@/hooks/nutrition-center/useNutritionInsights'
import type { IsoDay } from '@/lib/base/dates'
import { NutritionCenter } from './NutritionCenter'

export interface NutritionCenterLoaderProps {
  clientId: string
  orgId: string
  initialDate?: IsoDay | null
}

/** Reads what the Nutrition Center shows, then shows it. */
export function NutritionCenterLoader({ clientId, orgId, initialDate }: NutritionCenterLoaderProps) {
  const data = useNutritionInsights(clientId)
  const currentOrgId = useOrgId()
  // Both hooks stand above this return, since React needs the same hooks in each render.
  if (data.isLoading) {
    return (
      <div className="grid flex-1 place-items-center py-16 text-muted-foreground">
        <Spinner label="Loading" className="size-5" />
      </div>
    )
  }
  // With `||` an empty `orgId` counts as none too, and the id from `useOrgId` is taken.
  return <NutritionCenter clientId={clientId} orgId={orgId || currentOrgId} data={data} initialDate={initialDate} />
}
