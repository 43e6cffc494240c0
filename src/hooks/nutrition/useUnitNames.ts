import { useHydratedFoods } from '@/hooks/foods/useFoods'
import type { PlanContentAlternative } from '@/lib/nutrition/planContent'
import { hasNumberedUnit, unitNameOf } from '@/lib/nutrition/unitNames'

type Line = Pick<PlanContentAlternative, 'foodId' | 'unitId' | 'unitLabel'>

/** How the units of stored lines are written. The foods of numbered ones are looked up. */
export function useUnitNames(lines: Line[]) {
  const { foods } = useHydratedFoods(lines.filter(hasNumberedUnit).map((line) => line.foodId))
  return (line: Line): string => unitNameOf(line, foods.find(({ id }) => id === line.foodId)?.servingUnits)
}
