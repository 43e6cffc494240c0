/*
 * Takes the editor's form from opening a food, through typing and changes of basis or servings, to
 * what a save sends. The form functions return a new form instead of changing the one they get, so
 * the tests chain them and reuse earlier forms. Amounts in a form are for its basis while saved
 * nutrients are for one gram, so a wrong weight or a lost digit shows up in the saved figures.
 */
import { expect, test } from 'vitest'
import { normalizeFood } from '../normalizeFood'
import type { Food } from '../records'
import { changeBasis, changeServings, foodFormOf, shownAmount, typeAmount, typeBasisGrams } from './foodForm'
import { foodFigures, savedFoodOf } from './savedFood'
import { addServing, changeServing, makeDefaultServing, removeServing } from './servings'

/**
 * Holds the awkward cases: vitamin C under an older key than its field's, a zinc of 0, which is
 * known and not missing, alcohol beside the macronutrients, and a "gram" unit that gets no row in
 * the editor.
 */
const stored = {
  id: 'bread',
  name: 'Bread',
  category: 'carbs',
  macro_group: 'carbs',
  is_platform: false,
  nutrients_per_gram_json: {
    caloriesPerG: 2.6547,
    proteinPerG: 0.0903333,
    carbsPerG: 0.2,
    fatsPerG: 0.0337,
    fiberPerG: 0.05,
    alcoholPerG: 0.01,
  },
  micronutrients_json: { vitaminCMgPerG: 0.12, zincMgPerG: 0, starchPerG: 0.4, vitaminB1_mgPerG: 0.00071 },
  serving_units_json: [
    { unitId: 'gram', displayName: 'gram', gramsPerUnit: 1 },
    { unitId: 'unit-3', displayName: 'slice', gramsPerUnit: 32.5 },
  ],
  default_serving_unit_id: 'unit-3',
  tags_json: ['my own', 'low-carb', 'vegan'],
  allergens_json: ['gluten'],
} as unknown as Food
const bread = normalizeFood(stored)
const blank = () => foodFormOf(undefined, 'us')

test('a food that is opened and saved keeps every value, whatever basis the coach looked at', () => {
  let form = foodFormOf(bread, 'us')
  // Going through several weights leaves binary crumbs in the amounts; the save has to recognise
  // the stored values and give them back exactly.
  for (const basis of ['1g', 'unit-3', '1-cup', '100g']) form = changeBasis(form, basis)
  const saved = savedFoodOf(form, bread)
  expect(saved).toMatchObject({
    nutrientsPerGram: stored.nutrients_per_gram_json,
    micronutrients: stored.micronutrients_json,
    defaultServingUnitId: 'unit-3',
    macroGroup: 'carbs',
    allergens: ['gluten'],
  })
  expect(saved.servingUnits.map((unit) => [unit.unitId, unit.gramsPerUnit])).toEqual([
    ['g', 1],
    ['gram', 1],
    ['100g', 100],
    ['unit-3', 32.5],
  ])
  // Its own tags stay, those that follow from the values are worked out anew.
  expect(saved.tags).toEqual(['my own', 'low-gi', 'vegan'])
})

test('values are shown rounded for the chosen basis, and stored for one gram', () => {
  let form = typeAmount(typeAmount(blank(), 'protein', 31), 'vitaminC_mgPerG', 12.34)
  form = typeAmount(form, 'calories', 165)
  // One decimal is asked for, yet both show: an amount stays as typed until a change of basis
  // scales it.
  expect(shownAmount(form, 'vitaminC_mgPerG', 1)).toBe(12.34)
  form = changeBasis(form, '1g')
  // 165 for 100 g is 1.65 for one, and the half goes up to 1.7.
  expect(['calories', 'protein', 'vitaminC_mgPerG'].map((field) => shownAmount(form, field, 1))).toEqual([
    1.7, 0.3, 0.1,
  ])
  // The cup starts out at 100 g, so nothing is scaled on the way to it. Typing 240 then changes
  // only the divisor: 31 stays and is saved as 31 / 240.
  form = typeBasisGrams(changeBasis(changeBasis(form, '100g'), '1-cup'), 240)
  expect(shownAmount(form, 'protein', 1)).toBe(31)
  expect(savedFoodOf(form, undefined).nutrientsPerGram.proteinPerG).toBeCloseTo(31 / 240)
  expect(foodFigures(typeBasisGrams(form, null)).hasNoWeight).toBe(true)
})

test('carbohydrate is typed as the organisation shows it', () => {
  const typed = (basis: 'us' | 'eu', carbs: number) =>
    foodFigures(typeAmount(typeAmount(foodFormOf(undefined, basis), 'carbs', carbs), 'fiber', 12))
  // With 12 g of fibre, US carbohydrate of 10 leaves 0 and not -2, and 25 leaves 13. The EU figure
  // is taken as it is.
  const all = [typed('us', 10), typed('us', 25), typed('eu', 10)]
  expect(all.map(({ carbs }) => carbs)).toEqual([0, 13, 10])
  expect(all.map(({ isFiberApart }) => isFiberApart)).toEqual([true, false, false])
  expect(['us', 'eu'].map((basis) => shownAmount(foodFormOf(bread, basis as 'us'), 'carbs', 1))).toEqual([25, 20])
})

test('calories follow the macronutrients until they are typed, and are then compared with them', () => {
  const macros = { protein: 10, carbs: 10, fats: 10 }
  const form = Object.entries(macros).reduce((last, [field, amount]) => typeAmount(last, field, amount), blank())
  // 4 × 10 + 4 × 10 + 9 × 10 = 170.
  expect(foodFigures(form)).toMatchObject({ calories: 170, isAutomatic: true, expectedCalories: null })
  expect(foodFigures(typeAmount(form, 'calories', 300)).expectedCalories).toBe(170)
  expect(foodFigures(typeAmount(form, 'calories', 190)).expectedCalories).toBeNull()
  // 120 + 10 + 10 = 140 g can't fit in 100 g of food; the 30 g of the first form can.
  const ofWholePack = typeAmount(form, 'protein', 120)
  expect([form, ofWholePack].map((typed) => foodFigures(typed).isTooHeavy)).toEqual([false, true])
  expect(foodFigures(typeAmount(form, 'calories', -1))).toMatchObject({ isNegative: true, expectedCalories: null })
})

test('values of a serving whose weight is corrected stay as its label has them, and others keep their share', () => {
  const weighed = (form: ReturnType<typeof blank>, gramsPerUnit: number | null) =>
    changeServings(form, changeServing(form.servings, 'unit-3', { gramsPerUnit }))
  let form = typeAmount(changeBasis(foodFormOf(bread, 'us'), 'unit-3'), 'protein', 4)
  // Retyping a weight passes through an empty field and a first digit. Null keeps the last weight,
  // 4 and 40 scale the untyped fats along, and the typed protein stays 4, so it ends as 4 / 40 =
  // 0.1.
  for (const grams of [null, 4, 40]) form = weighed(form, grams)
  expect(shownAmount(form, 'protein', 1)).toBe(4)
  expect(savedFoodOf(form, bread).nutrientsPerGram).toMatchObject({ proteinPerG: 0.1, fatsPerG: 0.0337 })
  // The basis goes with its serving, so the form returns to 100 g and 4 g in 40 become 10.
  const removed = changeServings(form, removeServing(form.servings, 'unit-3'))
  expect(removed.basis).toEqual({ id: '100g', grams: 100 })
  expect(shownAmount(removed, 'protein', 1)).toBe(10)
})

test('a cleared nutrient is unknown again, a changed one is stored under one spelling', () => {
  // Clearing zinc removes its key, where a 0 would claim that there is none. Typing vitamin C
  // drops the older key, or two values would remain.
  const form = typeAmount(typeAmount(foodFormOf(bread, 'us'), 'zincMgPerG', null), 'vitaminC_mgPerG', 20)
  const { micronutrients } = savedFoodOf(typeAmount(form, 'alcoholPerG', 2), bread)
  expect(micronutrients).toEqual({
    vitaminC_mgPerG: 0.2,
    alcoholPerG: 0.02,
    starchPerG: 0.4,
    vitaminB1_mgPerG: 0.00071,
  })
})

test('every serving has an id of its own, and a renamed one keeps it', () => {
  let { servings } = foodFormOf(bread, 'us')
  for (const [id, displayName] of [
    ['a', '1 φέτα'],
    ['b', '1 κούπα'],
    ['c', '1 φέτα'],
    ['d', 'no weight'],
  ] as const) {
    // The row without a weight is never saved, so "d" must be missing from the ids below.
    servings = changeServing(addServing(servings, id), id, { displayName, gramsPerUnit: id === 'd' ? null : 30 })
  }
  servings = changeServing(makeDefaultServing(servings, 'c'), 'unit-3', { displayName: 'thick slice' })
  const saved = savedFoodOf({ ...foodFormOf(bread, 'us'), servings }, bread)
  const ids = saved.servingUnits.map((unit) => unit.unitId)
  // The first three are g, gram and 100g. The renamed slice keeps `unit-3`, and the second "1
  // φέτα" gets a number.
  expect(ids.slice(3)).toEqual(['unit-3', '1-φέτα', '1-κούπα', '1-φέτα-2'])
  expect(new Set(ids).size).toBe(ids.length)
  expect(saved.defaultServingUnitId).toBe('1-φέτα-2')
  const idOf = (displayName: string) => {
    const added = changeServing(addServing(foodFormOf(bread, 'us').servings, 'f'), 'f', {
      displayName,
      gramsPerUnit: 9,
    })
    return savedFoodOf({ ...foodFormOf(bread, 'us'), servings: added }, bread).servingUnits.at(-1)!.unitId
  }
  expect(idOf('½ Cup (big)'), 'half a cup of before').not.toBe(idOf('¼ Cup (big)'))
  const later = changeServing(addServing(foodFormOf(bread, 'us').servings, 'e'), 'e', {
    displayName: '1 πίτα',
    gramsPerUnit: 80,
  })
  const { servingUnits } = savedFoodOf({ ...foodFormOf(bread, 'us'), servings: later }, bread)
  expect(ids, 'plans that name a serving of before').not.toContain(servingUnits.at(-1)!.unitId)
  // Removing the default makes the 100 g row the default; that row itself can't be removed.
  expect(removeServing(servings, 'c').filter((serving) => serving.isDefault)).toMatchObject([{ id: 'g-100' }])
  expect(removeServing(servings, 'g-100')).toHaveLength(servings.length)
})
