/*
 * Checks how a day's vitamins and minerals are added up: microsByFood lays overrides over the
 * foods, and sumDayNutrients takes an entry's own amount before the food's value per gram times
 * its grams.
 */
import { expect, test } from 'vitest'
import { microsByFood, sumDayNutrients } from './dayNutrients'
import type { FoodLogEntry } from './foodLog'

const entry = (food_id: string | null, grams: number, nutrients: object = {}) =>
  ({ food_id, quantity_grams: String(grams), nutrients_snapshot_json: { kcal: '100', ...nutrients } }) as FoodLogEntry

test('vitamins come from the entry, else from its food as the organisation knows it; nothing is not 0', () => {
  const foods = [{ id: 'kiwi', micronutrients_json: { vitaminC_mgPerG: 0.2, ironMgPerG: 0 } }, { id: 'water' }]
  const overrides = [
    { platform_food_id: 'kiwi', micronutrients_json: { zincMgPerG: 0.1 } },
    { platform_food_id: 'water', micronutrients_json: {} },
    { platform_food_id: 'gone', micronutrients_json: { ironMgPerG: 1 } },
  ]
  const micros = microsByFood({ foods, overrides } as never)
  const own = { micros: { vitaminCMgPerG: 12 } }
  const totals = sumDayNutrients([entry('kiwi', 150), entry('kiwi', 500, own), entry('unknown', 50)], micros)
  expect(totals).toMatchObject({ kcal: 300, protein: 0 })
  // Vitamin C is 150 g × 0.2 plus the entry's own 12, so 42; zinc is 650 g × 0.1 = 65. Iron is
  // known to be 0, while nothing tells of selenium, which stays null.
  expect(totals.micros).toMatchObject({ vitaminC: 42, iron: 0, zinc: 65, selenium: null })
  expect(sumDayNutrients([entry('gone', 2)], micros).micros.iron).toBe(2)
})
