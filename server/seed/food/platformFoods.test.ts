/*
 * Checks the curated food list and the way it is seeded into a store. The CSV is read and parsed
 * once, when the module loads, and both tests share its rows. The first turns the rows into foods
 * and looks for values that can't be right; the second fills a store of its own and compares it
 * with the list, so neither test depends on the other.
 */
import { readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import { FOOD_FILTER_CATEGORIES } from '@/data/foods/categories'
import { FIXED_FOOD_IDS } from '@/data/foods/fixedIds'
import { ALLERGEN_INFO } from '@/data/nutrition/allergens'
import { valuesPer100g } from '@/lib/foods/autoTags'
import { areCaloriesOff } from '@/lib/foods/calories'
import { parseCuratedCsv, toCuratedFood } from '@/lib/foods/curatedFoods'
import { PLATFORM_ORG_ID } from '../../accounts'
import { foods } from '../../rooms/foods/records'
import { practice } from '../../testing'
import { seedPlatformFoods } from './platformFoods'

const list = readFileSync(new URL('../../../public/data/curated-foods.csv', import.meta.url), 'utf8')
const rows = parseCuratedCsv(list)

test('every food of the list can be eaten by: its energy fits, nothing weighs more than it does, its words are known', () => {
  // No line was too short to be read.
  expect(rows).toHaveLength(list.trim().split('\n').length - 1)
  // Faults are gathered as text and compared once at the end, so one run names all the foods to
  // correct and not just the first.
  const faults = rows.map(toCuratedFood).flatMap((food) => {
    const values = valuesPer100g(food.nutrients_per_gram_json, food.micronutrients_json)
    // These amounts are per gram and may be missing, which counts as none. The checks multiply
    // them by 100 to match the values per 100 g.
    const { alcoholPerG = 0, sugarPerG = 0, saturatedFatPerG = 0 } = food.micronutrients_json
    const { protein, carbs, fats, fiber } = values
    const checks = {
      energy: !areCaloriesOff(values.calories, { ...values, alcohol: alcoholPerG * 100 }),
      weight: protein + carbs + fats + fiber + alcoholPerG * 100 <= 101,
      // What is part of a whole, but for rounding: sugar was measured apart from the carbohydrate.
      parts: sugarPerG * 100 <= carbs + 3 && saturatedFatPerG * 100 <= fats + 0.2,
      allergens: food.allergens_json.every((allergen) => allergen in ALLERGEN_INFO),
      units: food.serving_units_json.length > 1 && food.serving_units_json.every((unit) => unit.gramsPerUnit <= 1000),
    }
    // A check that holds gives an empty list, which flatMap drops.
    return Object.entries(checks).flatMap(([check, isRight]) => (isRight ? [] : `${food.name}: ${check}`))
  })
  expect(faults).toEqual([])
  const categories = new Set(rows.map((row) => row.category))
  // Equal sets fail both ways: on a category that the filter doesn't know and on a filter that
  // would find no food.
  expect([...categories].sort()).toEqual(FOOD_FILTER_CATEGORIES.map(({ key }) => key).sort())
})

test('a data folder gets the foods once, and those that ready-made meals name keep their ids and units', () => {
  const { store } = practice()
  seedPlatformFoods(store)
  // The second run must add nothing, or the count below would exceed the rows of the list.
  seedPlatformFoods(store)
  expect(store.count(foods, { org_id: PLATFORM_ORG_ID })).toBe(rows.length)
  for (const [name, { id, unitId = 'gram' }] of Object.entries(FIXED_FOOD_IDS)) {
    const { name: stored, serving_units_json } = store.must(foods, id)
    expect(stored).toBe(name)
    expect(serving_units_json.map((unit) => unit.unitId)).toContain(unitId)
  }
  expect(store.must(foods, 'food-lentils-boiled')).toMatchObject({
    tags_json: expect.arrayContaining(['high-fiber', 'vegan']),
    base_food_name: 'lentils',
    default_serving_unit_id: null,
  })
  expect(store.must(foods, FIXED_FOOD_IDS.Apple!.id).default_serving_unit_id).toBe('medium_apple')
})
