import { useQuery } from '@tanstack/react-query'
import { nutritionPlanSnapshotsQuery } from '@/lib/client-nutrition/cache'

/** The earlier versions of a client's plan, newest first. */
export const useNutritionPlanSnapshots = (planId: string | null | undefined) =>
  useQuery(nutritionPlanSnapshotsQuery(planId))
