/*
 * Scales the food's figures to one serving and prints them as a single line under a picker of
 * servings. The figures are taken to stand for `form.basis.grams` grams, so one shared factor
 * serves for all of them. Just the choice of the serving is held here; nothing goes back to the
 * form.
 */
import { useState } from 'react'
import { ChoiceSelect } from '@/components/ui/Select'
import { toTenth } from '@/lib/base/numbers'
import { carbsForDisplay } from '@/lib/foods/carbDisplay'
import type { FoodForm } from '@/lib/foods/editor/foodForm'
import type { FoodFigures } from '@/lib/foods/editor/savedFood'
import { HUNDRED_GRAMS } from '@/lib/foods/editor/servings'
import { exceptForName } from './exceptForName'

/** What one of a serving will hold. */
export const MacroPreview = exceptForName(function MacroPreview({
  form,
  figures,
}: {
  form: FoodForm
  figures: FoodFigures
}) {
  const [chosenId, setChosenId] = useState(HUNDRED_GRAMS.id)
  const named = form.servings.filter((serving) => serving.displayName.trim())
  // A serving that was removed, or whose name was blanked, is no longer found by its id, so the
  // preview falls back to `HUNDRED_GRAMS`.
  const serving = named.find(({ id }) => id === chosenId) ?? HUNDRED_GRAMS
  const { calories, protein, carbs, fats, fiber, hasNoWeight } = figures
  // With a basis of 50 g and a serving of 125 g the factor is 2.5, so 80 kcal shows as 200. A
  // serving that has no weight yet counts as 0 g and shows zeros.
  const factor = hasNoWeight ? 0 : (serving.gramsPerUnit ?? 0) / form.basis.grams
  // Carbs and fiber stand for the same amount here, so the conversion comes before the scaling.
  const shownCarbs = carbsForDisplay(carbs, fiber, form.carbBasis)
  const parts = [
    `${Math.round(calories * factor)} kcal`,
    `${toTenth(protein * factor)}g P`,
    `${toTenth(shownCarbs * factor)}g C`,
    `${toTenth(fats * factor)}g F`,
    ...(toTenth(fiber * factor) > 0 ? [`${toTenth(fiber * factor)}g Fiber`] : []),
  ]
  return (
    <section aria-label="Macro Preview" className="flex flex-col gap-2 border-border border-t pt-4">
      <h3 className="font-semibold text-heading">Macro Preview</h3>
      <div className="flex flex-wrap items-center gap-2 text-dense">
        Preview for:
        <ChoiceSelect
          aria-label="Preview for"
          value={serving.id}
          options={named.map(({ id, displayName, gramsPerUnit }) => ({
            value: id,
            label: `${displayName} (${gramsPerUnit ?? 0}g)`,
          }))}
          className="w-52"
          onChange={setChosenId}
        />
      </div>
      <p className="font-medium text-sm tabular-nums">{parts.join(' • ')}</p>
    </section>
  )
})
