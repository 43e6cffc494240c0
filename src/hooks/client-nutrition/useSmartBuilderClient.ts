/*
 * Gathers a client's name, limitations and current nutrition goal into one context for the plan
 * builder, which can also write a tolerance back. The read half rounds the goal's values and gives
 * null where they are incomplete. The write half exists only once a current goal has loaded: it
 * turns that goal into a form and then into a payload, and saves it as the replacement of the goal
 * it came from.
 */
import { useQuery } from '@tanstack/react-query'
import { useLimitationTitles } from '@/hooks/client/useClientLimitations'
import type { SmartBuilderClientContext } from '@/hooks/meals/useSmartBuilder'
import { clientQuery } from '@/lib/client/cache'
import type { TrackingLevel } from '@/lib/client-nutrition/energy'
import { goalFormToPayload, goalToForm, type NutritionGoal } from '@/lib/client-nutrition/nutritionGoal'
import { resolveTolerancePct } from '@/lib/nutrition/macroStatus'
import { useNutritionGoal, useSaveNutritionGoal } from './useNutritionGoal'

/** The client as the plan builder wants to know them. */
export function useSmartBuilderClient(clientId: string): SmartBuilderClientContext {
  const client = useQuery(clientQuery(clientId)).data
  const state = useNutritionGoal(clientId).data
  const save = useSaveNutritionGoal(clientId)
  const limitations = useLimitationTitles(clientId)
  const name = client?.full_name?.trim() || 'Client'
  const current = state?.current

  return {
    name,
    firstName: name.split(/\s+/)[0] || name,
    limitations,
    goal: goalOf(current),
    fiber: current?.values?.fiber ? Math.round(current.values.fiber) : null,
    tolerancePct: resolveTolerancePct(current, state?.default_tolerance_pct),
    ...(state &&
      current && {
        // The payload repeats the whole current goal, and `tolerance_pct` comes after the spread
        // so that the new value wins.
        setTolerance: (tolerance_pct: number) =>
          save.mutateAsync({
            ...goalFormToPayload(goalToForm({ ...current, level: levelOf(current) }, state.carb_basis)),
            tolerance_pct,
            replaces: current.id,
          }),
      }),
    settingTolerance: save.isPending,
  }
}

function goalOf(current: NutritionGoal | null | undefined) {
  // Zero calories count as no goal, but zero grams of a macro are kept: 2000 kcal with 0 g carbs
  // gives `c: 0`, while missing carbs make the whole goal null.
  const { calories, protein, carbs, fats } = current?.values ?? {}
  if (!calories || protein == null || carbs == null || fats == null) return null
  return { kcal: Math.round(calories), p: Math.round(protein), c: Math.round(carbs), f: Math.round(fats) }
}

/** Goals from before there were levels track what they have. */
function levelOf({ level, values }: NutritionGoal): TrackingLevel {
  if (level) return level
  // Protein decides first: without it the level is 'calories' even if carbs and fats are set.
  // Protein with only one of those two gives 'calories_protein'.
  if (values?.protein == null) return 'calories'
  return values.carbs != null && values.fats != null ? 'full_macros' : 'calories_protein'
}
