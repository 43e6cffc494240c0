/*
 * Checks how stored foods become the shapes the app works with, and how their micronutrients add
 * up over a list of ingredients. Foods pass through normalizeFood before they are totalled, so the
 * second test relies on what the first one establishes.
 */
import { expect, test } from 'vitest'
import { normalizeFood, toLibraryFood } from './normalizeFood'
import { aggregateMicronutrients, formatNutrientAmount } from './nutrientTotals'
import type { Food } from './records'

/**
 * The cast lets each test give just the fields it is about.
 */
const food = (id: string, more: Partial<Food> = {}) =>
  ({ id, name: id, is_platform: true, serving_units_json: [], tags_json: ['stored'], ...more }) as Food

test('what an organisation changes replaces whole parts of a platform food, and nothing of other foods', () => {
  const stored = food('rice', {
    nutrients_per_gram_json: {
      caloriesPerG: 1,
      proteinPerG: -0.2,
      carbsPerG: 1,
      fatsPerG: 0,
      fiberPerG: 1,
      alcoholPerG: 1,
    },
    micronutrients_json: { ironMgPerG: 1 },
    serving_units_json: [
      { unitId: 'tea_spoon', gramsPerUnit: 5 },
      { unitId: 'g', unitLabel: 'gram', gramsPerUnit: 1 },
    ],
  })
  // Nutrients are replaced as a whole: alcohol is missing here and must become 0, not the stored
  // 1. Null micronutrients and absent units fall back to the stored ones, while the empty list of
  // tags counts as a change.
  const override = {
    id: 'mine',
    org_id: 'gym',
    platform_food_id: 'rice',
    nutrients_per_gram_json: { caloriesPerG: 2, proteinPerG: 0, carbsPerG: 0, fatsPerG: 0, fiberPerG: 0 },
    micronutrients_json: null,
    tags_json: [],
  }
  expect(normalizeFood(stored, override)).toMatchObject({
    nutrientsPerGram: { caloriesPerG: 2, fiberPerG: 0, alcoholPerG: 0 },
    micronutrients: { ironMgPerG: 1 },
    servingUnits: [{ displayName: 'tea spoon' }, { displayName: 'gram' }],
    tags: [],
    overrideId: 'mine',
  })
  // The same change must have no effect once the food isn't a platform food. Its stored protein of
  // -0.2 is raised to 0.
  expect(normalizeFood({ ...stored, is_platform: false }, override)).toMatchObject({
    nutrientsPerGram: { caloriesPerG: 1, proteinPerG: 0 },
    tags: ['stored'],
    hasOverride: false,
  })
  expect(normalizeFood(food('bare')).nutrientsPerGram).toMatchObject({ caloriesPerG: 0, alcoholPerG: 0 })
  expect(toLibraryFood(food('odd', { micronutrients_json: { a: -1, b: null } })).micronutrients).toEqual({ a: 0 })
})

test('totals keep what nobody measured apart from a measured nothing', () => {
  const foods = [
    food('beans', {
      micronutrients_json: { ironMgPerG: 0.02, zincMgPerG: 0, vitaminCMgPerG: null, vitaminC_mgPerG: 0.5 },
      serving_units_json: [
        { unitId: 'g', gramsPerUnit: 1 },
        { unitId: 'cup', gramsPerUnit: 100 },
      ],
    }),
    food('oil'),
  ].map((one) => normalizeFood(one))
  const computedTotals = { calories: 10, protein: 1, carbs: 1, fats: 1, fiber: 1 }
  const line = (foodId: string | null, unitId: string, quantity: number) => ({
    foodId,
    unitId,
    quantity,
    computedTotals,
  })
  const { totals, ingredientCount } = aggregateMicronutrients(
    [
      line('beans', 'cup', 2),
      line('beans', 'gone', 50),
      line('oil', 'g', 10),
      line('unknown', 'g', 10),
      line(null, 'g', 1),
    ],
    foods,
  )
  // Two cups are 200 g, and 50 of the unit that beans don't have count as 50 g. That makes 250 g:
  // 5 mg of iron at 0.02 and 125 mg of vitamin C at 0.5. All five lines add their 10 kcal, with or
  // without a known food.
  expect(totals).toMatchObject({ calories: 50, fat: 5, iron: 5, zinc: 0, vitaminC: 125, calcium: null })
  expect(ingredientCount).toBe(4)
  // Decimals shrink as amounts grow: none for 1234.4, one for 12.34, two for 0.449.
  expect([1234.4, 12.34, 0.449].map(formatNutrientAmount)).toEqual(['1234', '12.3', '0.45'])
})
