import { humanizeKey } from '@/lib/foods/normalizeFood'
import type { NamedServingUnit } from '@/lib/foods/records'
import type { PlanContentAlternative } from './planContent'

type StoredUnit = Pick<PlanContentAlternative, 'unitId' | 'unitLabel'>

const keyOf = ({ unitId, unitLabel }: StoredUnit) => unitLabel || unitId || ''

/** The food editor numbers the units that coaches add; such an id says nothing, their name stands with the food. */
export const hasNumberedUnit = (line: StoredUnit) => /^unit-\d+$/.test(keyOf(line))

/** How the unit of a stored line is written. A numbered one has its name among the units of the food. */
export function unitNameOf(line: StoredUnit, unitsOfFood: NamedServingUnit[] = []): string {
  const key = keyOf(line)
  if (hasNumberedUnit(line)) return unitsOfFood.find(({ unitId }) => unitId === key)?.displayName ?? ''
  return !key || key === 'gram' ? 'g' : humanizeKey(key)
}
