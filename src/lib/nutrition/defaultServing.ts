import type { BuilderFood } from './builderFoods'

type ServedFood = Pick<BuilderFood, 'servingUnits' | 'defaultServingUnitId'>

/** The food's own serving, unless that is a bare gram. */
function servingOf({ servingUnits, defaultServingUnitId }: ServedFood) {
  const unit = servingUnits.find(({ unitId }) => unitId === defaultServingUnitId)
  return unit && unit.gramsPerUnit > 1 ? unit : undefined
}

/** The amount with which a food joins a plan: one of its servings, else 100 g. */
export function defaultServingFor(food: ServedFood): { unitId: string; quantity: number } {
  const serving = servingOf(food)
  if (serving) return { unitId: serving.unitId, quantity: 1 }
  if (!food.servingUnits.some(({ unitId }) => unitId === 'g')) {
    const other = food.servingUnits.find(
      ({ unitId, gramsPerUnit }) => (unitId === 'unit-3' || unitId === '100g') && gramsPerUnit > 0,
    )
    if (other) return { unitId: other.unitId, quantity: Math.round(10_000 / other.gramsPerUnit) / 100 }
  }
  return { unitId: 'g', quantity: 100 }
}

export function defaultServingLabel(food: ServedFood): string {
  const serving = servingOf(food)
  return serving ? `1 ${serving.displayName}` : '100g'
}
