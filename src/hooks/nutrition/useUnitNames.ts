import { useHydratedFoods } from '@/hooks/foods/useFoods'
import { humanizeKey } from '@/lib/foods/normalizeFood'
import type { PlanContentAlternative } from '@/lib/nutrition/planContent'
import { isNumberedUnit } from '@/lib/nutrition/recipes'

type Line = Pick<PlanContentAlternative, 'foodId' | 'unitId' | 'unitLabel'>

const unitKeyOf = (line: Line) => line.unitLabel || line.unitId || ''

/** How the units of stored lines are written. The name of a numbered one stands with its food, which is looked up. */
export function useUnitNames(lines: Line[]) {
  const numbered = lines.filter((line) => isNumberedUnit(unitKeyOf(line)))
  const { foods } = useHydratedFoods(numbered.map((line) => line.foodId))
  return (line: Line): string => {
    const key = unitKeyOf(line)
    if (key === 'gram') return 'g'
    if (!isNumberedUnit(key)) return humanizeKey(key)
    const food = foods.find(({ id }) => id === line.foodId)
    return food?.servingUnits.find((unit) => unit.unitId === key)?.displayName ?? ''
  }
}
