/*
 * Loads three lists side by side, the client's nutrition plans, the client's programs and the
 * organization's library, and narrows the client's two to what is in use. From each of those it
 * picks the one followed now. The labels at the end are for showing the entries.
 */
import { useQuery } from '@tanstack/react-query'
import { useClientNutritionPlans } from '@/hooks/client-nutrition/useClientNutritionPlans'
import type { IsoDay } from '@/lib/base/dates'
import { clientPlansQuery } from '@/lib/client-training/cache'
import { mainOrFirst } from '@/lib/client-training/plans'
import { programsQuery } from '@/lib/program/cache'
import { useClientToday } from './useClientToday'

/** The plans and programs that a phase can bring, and those that the client follows now. */
export function usePhaseMaterial(clientId: string, orgId: string) {
  const today = useClientToday(clientId)
  const nutrition = useClientNutritionPlans(clientId, orgId)
  const training = useQuery(clientPlansQuery(clientId, orgId))
  const library = useQuery(programsQuery(orgId))

  // A plan without a category is kept; only the category override is left out.
  const nutritionPlans = nutrition.data?.filter(
    (plan) => plan.status === 'active' && (plan.plan_category ?? '') !== 'override',
  )
  const clientPrograms = training.data?.filter((plan) => isRunning(plan, today))
  return {
    clientId,
    /** Undefined while they load. */
    nutritionPlans,
    nutritionPlan: nutritionPlans && mainOrFirst(nutritionPlans),
    clientPrograms,
    clientProgram: clientPrograms && mainOrFirst(clientPrograms),
    programs: library.data,
    isFailed: [nutrition, training, library].some((query) => query.isError && !query.data),
    // Loads all three again, also those that had succeeded, and settles when they have.
    reload: () => Promise.all([nutrition.refetch(), training.refetch(), library.refetch()]),
  }
}

export type PhaseMaterial = ReturnType<typeof usePhaseMaterial>

/**
 * ISO days sort as text, so >= compares dates. The last day still counts: a plan that ends on
 * 2024-05-10 is running on that day and not on the 11th. Without an end it runs on.
 */
const isRunning = ({ end_date }: { end_date: IsoDay | null }, today: IsoDay) => !end_date || end_date >= today

/**
 * An empty name falls back too, and so does the {} that is passed when a plan isn't found.
 */
export const clientProgramLabel = (plan: { template_name?: string | null }) => plan.template_name || 'Custom Program'

/**
 * Zero calories are treated like unknown ones: the name stands alone.
 */
export const nutritionPlanOption = ({ name, calories }: { name: string; calories: number | null }) =>
  calories ? `${name} (${calories} kcal)` : name
