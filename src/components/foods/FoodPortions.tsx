import { useCarbDisplayBasis } from '@/hooks/foods/useCarbDisplayBasis'
import { toTenth } from '@/lib/base/numbers'
import { carbsForDisplay } from '@/lib/foods/carbDisplay'
import type { NormalizedFood } from '@/lib/foods/records'

const PLAIN_UNITS = ['g', '100g']
/** Coaches name a serving as they find it on a label: "slice", but also "1 slice". */
const countedUnit = (name: string) => (/^\d/.test(name) ? name : `1 ${name}`)

/** What one of each household measure of a food weighs and holds. Nothing for foods that are only weighed. */
export function FoodPortions({ food }: { food: NormalizedFood }) {
  const basis = useCarbDisplayBasis()
  const portions = food.servingUnits.filter((unit) => !PLAIN_UNITS.includes(unit.unitId) && unit.gramsPerUnit > 1)
  if (portions.length === 0) return null

  const { caloriesPerG, proteinPerG, carbsPerG, fatsPerG, fiberPerG } = food.nutrientsPerGram
  const carbs = carbsForDisplay(carbsPerG, fiberPerG, basis)
  return (
    <section>
      <h4 className="mb-2 font-semibold text-heading">Portions</h4>
      <ul className="flex flex-wrap gap-2">
        {portions.map(({ unitId, displayName, gramsPerUnit: grams }) => (
          <li key={unitId} className="rounded-control border border-border px-3 py-1.5 text-dense">
            <span className="font-medium">{countedUnit(displayName)}</span>{' '}
            <span className="text-muted-foreground">({Math.round(grams)} g)</span>
            <div className="text-muted-foreground text-xs tabular-nums">
              {Math.round(caloriesPerG * grams)} kcal · {toTenth(proteinPerG * grams)}P · {toTenth(carbs * grams)}C ·{' '}
              {toTenth(fatsPerG * grams)}F
            </div>
          </li>
        ))}
      </ul>
    </section>
  )
}
