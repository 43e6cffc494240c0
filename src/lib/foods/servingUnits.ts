import type { ServingUnit } from './records'

/** Grams have two ids: foods of the platform list them as "gram", plans count in "g". */
export const plainUnitId = (unitId: string): string => (unitId === 'gram' ? 'g' : unitId)

/** What one of the units weighs in which an amount is counted: grams always 1, an unknown unit as the food's first. */
export function gramsPerUnitOf(
  { servingUnits }: { servingUnits: Pick<ServingUnit, 'unitId' | 'gramsPerUnit'>[] },
  unitId: string | null | undefined,
): number | undefined {
  const unit = servingUnits.find((one) => one.unitId === unitId)
  if (unit) return unit.gramsPerUnit
  return unitId && plainUnitId(unitId) === 'g' ? 1 : servingUnits[0]?.gramsPerUnit
}
