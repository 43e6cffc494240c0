/*
 * Checks the way from a client's plan to a shopping list, first in its parts and then as a whole.
 * The parts tell whole eggs apart, add up grams by food and round them to amounts that can be
 * bought; `buildShoppingList` is then run on small plans whose totals can be worked out by hand.
 * Choosing the plan to shop for is tested last, on its own.
 */
import { expect, test } from 'vitest'
import type { NutritionPlanContent } from '@/lib/nutrition/planContent'
import type { ClientNutritionPlan } from './plans'
import {
  buildShoppingList,
  isWholeEgg,
  planOptionTree,
  planToShopFor,
  roundToBuyUnit,
  roundUpTo,
  type ShoppingOptionRef,
  shoppingListText,
  sumGramsByFood,
  toShoppingQuantity,
} from './shoppingList'

test('whole eggs are told from egg whites, and from what only sounds like eggs', () => {
  // The order matters: the first three are whole eggs, and the assertion takes them with `slice(0,
  // 3)`. A new whole egg has to go among them, and the slice has to grow with it.
  const names = [
    'Eggs, large',
    'Boiled egg',
    'ΑΥΓΌ βραστό',
    'Egg whites',
    'Liquid egg',
    'Ασπράδι αυγού',
    'Egg yolk',
    'Egg protein powder',
    'Scotch eggs',
    'Egg sandwich',
    'Eggplant',
    'Veggie burger',
  ]
  expect(names.filter((name) => isWholeEgg(name, 'protein'))).toEqual(names.slice(0, 3))
  // The name does contain the word "egg", but a soup is no egg to buy by the piece.
  expect(isWholeEgg('Avgolemono (soup with egg and lemon)', 'soups')).toBe(false)
})

test('sums are rounded up to what can be bought, but not for the trifles of a sum', () => {
  // 1750.0000000000002 is noise from adding fractions and must not cost another 250 g, while a
  // real gram more, 1751, does. A tiny amount such as 0.1 + 0.2 still needs one full step.
  expect([1750, 1750.0000000000002, 1751, 0.1 + 0.2].map((grams) => roundUpTo(grams, 250))).toEqual([
    1750, 1750, 2000, 250,
  ])
  // From 1,000 g on the label is in kilos with one decimal, so 1,250 g reads "1.3 kg".
  expect([999, 1000, 1250].map((grams) => toShoppingQuantity(grams).shoppingLabel)).toEqual(['999 g', '1 kg', '1.3 kg'])
})

test('a food has one total, under the name that it came with first', () => {
  const line = (foodId: string, foodName: string, quantityGrams: number) => ({
    foodId,
    foodName,
    category: '',
    quantityGrams,
  })
  // The two lines of food "a" add up to 50 + 30 = 80 g and keep the first name, "Oats"; they are
  // matched by id, not by name.
  expect(sumGramsByFood([line('a', 'Oats', 50), line('b', 'Milk', 200), line('a', 'Rolled oats', 30)])).toMatchObject([
    { displayName: 'Oats', totalGrams: 80 },
    { displayName: 'Milk', totalGrams: 200 },
  ])
})

test('days, meals and options without a name get one', () => {
  const content = { days: [{ id: 'd' }, { name: 'Rest', meals: [{ options: [{}, { label: 'B' }] }] }] }
  // Missing names are made from the position: "Day 1", "Meal 1", "A". A day without an id takes
  // its name as one, and a meal without an id gets an empty string.
  expect(planOptionTree(content as unknown as NutritionPlanContent)).toEqual([
    { dayId: 'd', dayName: 'Day 1', meals: [] },
    { dayId: 'Rest', dayName: 'Rest', meals: [{ mealId: '', mealName: 'Meal 1', optionLabels: ['A', 'B'] }] },
  ])
  expect(planOptionTree(null)).toEqual([])
})

// Several rows sit on either side of a step: 200 g of dairy stay as they are, and 201 g become 500
// g. Eggs fit 50 g apiece: 300 g are 6, while 301 g need a seventh and so the next box, of 10. Egg
// whites go by weight.
test.each<[grams: number, category: string, name: string, bought: string]>([
  [350, 'protein', 'Chicken', '500 g'],
  [525, 'fish_seafood', 'Salmon', '750 g'],
  [900, 'protein', 'Turkey', '1 kg'],
  [1100, 'protein', 'Turkey', '1.5 kg'],
  [501, 'carbs', 'Rice', '1 kg'],
  [200, 'dairy', 'Feta', '200 g'],
  [201, 'dairy', 'Feta', '500 g'],
  [251, 'vegetable', 'Eggplant', '500 g'],
  [240, 'oils', 'Olive oil', '250 g'],
  [250, 'oils', 'Olive oil', '300 g'],
  [1100, 'other', 'Stock', '1.3 kg'],
  [300, 'protein', 'Eggs', '6 pcs'],
  [300.0000000001, 'protein', 'Eggs', '6 pcs'],
  [301, 'dairy', 'Eggs', '10 pcs'],
  [700, 'protein', 'Eggs', '24 pcs'],
  [300, 'protein', 'Egg whites', '500 g'],
])('%d g of %s, %s, are bought as %s', (grams, category, name, bought) => {
  expect(roundToBuyUnit(grams, category, name).shoppingLabel).toBe(bought)
})

test('options share their meal, a strategy has no share of the week, and units weigh what their food says', () => {
  // Each line also carries a swap of 900 g, which must not reach the list: only the food itself is
  // bought.
  const line = (foodId: string, category: string, quantity: number, unitId = 'g') => ({
    foodId,
    foodName: foodId,
    category,
    quantity,
    unitId,
    alternatives: [{ foodId: 'Swap', quantity: 900 }],
  })
  const option = (label: string, ...ingredients: object[]) => ({ label, ingredients })
  const lunch = {
    id: 'lunch',
    options: [
      option('A', line('Chicken', 'protein', 100)),
      option('B', line('Salmon', 'fish_seafood', 150)),
      option('C', line('Bread', 'carbs', 2, 'slice')),
    ],
  }
  // Its `strategyId` keeps this day out of the week, so its 400 g of rice appear nowhere.
  const refeed = {
    id: 'refeed',
    strategyId: 's',
    meals: [{ id: 'm', options: [option('A', line('Rice', 'carbs', 400))] }],
  }
  const content_json = { days: [{ id: 'd', meals: [lunch] }, refeed] } as unknown as NutritionPlanContent
  // `excluded` names options the client won't eat, and `units` tells that a slice of bread weighs
  // 30 g.
  const listWithout = (excluded: ShoppingOptionRef[], weeks = 1) =>
    buildShoppingList(
      { id: 'p', name: 'Lean week', content_json },
      { weeks, excluded, units: new Map([['Bread', [{ unitId: 'slice', gramsPerUnit: 30 }]]]), now: new Date(0) },
    )

  const list = listWithout([{ dayId: 'd', mealId: 'lunch', optionLabel: 'C' }])
  // The plan's only ordinary day is eaten 7 times a week. Without option C, A and B get half of
  // that each: 150 × 7 / 2 = 525 g of salmon and 100 × 7 / 2 = 350 g of chicken.
  expect(list.items.map((item) => [item.displayName, item.exactLabel])).toEqual([
    ['Salmon', '525 g'],
    ['Chicken', '350 g'],
  ])
  // The text has the amounts to buy, not the exact ones, and the date just as the caller wrote it.
  expect(shoppingListText(list, '5 Mar 2026')).toBe(
    [
      'Shopping list · Lean week · 1 week',
      '5 Mar 2026',
      '',
      'Fish & Seafood',
      '• Salmon · 750 g',
      '',
      'Meat, Poultry & Eggs',
      '• Chicken · 500 g',
      '',
      'Already have something? Skip it.',
    ].join('\n'),
  )
  // Now three options share 14 days: 2 slices × 30 g × 14 / 3 = 280 g.
  expect(listWithout([], 2).items[0]).toMatchObject({ displayName: 'Bread', exactLabel: '280 g' })
})

test('foods that only have a typed name are bought in the amounts that were written', () => {
  const line = (foodName: string, quantity: number, unitId: string) => ({ foodId: '', foodName, quantity, unitId })
  // The last two are edge cases: an amount of 0 still puts the food on the list, and a name of
  // nothing but a space doesn't.
  const ingredients = [
    line('Oat biscuits', 30, 'g'),
    line('Prawns', 6, 'piece'),
    line('Pesto', 0.5, 'tbsp'),
    line('Salad', 0, 'piece'),
    line(' ', 1, 'piece'),
  ]
  const option = { label: 'A', ingredients }
  const content_json = {
    days: [{ id: 'd', meals: [{ id: 'm', options: [option] }] }],
  } as unknown as NutritionPlanContent
  const { items } = buildShoppingList(
    { id: 'p', name: 'Lean week', content_json },
    { weeks: 1, excluded: [], units: new Map(), now: new Date(0) },
  )
  // Everything is multiplied by 7, as the one day fills the week: 0.5 tbsp becomes 3.5, bought as
  // 4. Pieces stay pieces, since no weight is known for them. The order is by name, not that of
  // the meal.
  expect(items.map((item) => [item.displayName, item.exactLabel, item.shoppingLabel])).toEqual([
    ['Oat biscuits', '210 g', '250 g'],
    ['Pesto', '3.5 tbsp', '4 tbsp'],
    ['Prawns', '42 pcs', '42 pcs'],
    ['Salad', 'as needed', 'as needed'],
  ])
})

test('the client shops for the plan of foods that was changed last of those in use, main or not', () => {
  const plan = (id: string, updated_at: string, changes: Partial<ClientNutritionPlan> = {}) =>
    ({ id, updated_at, status: 'active', plan_type: 'structured', ...changes }) as ClientNutritionPlan
  // Each plan was changed later than the one before, so "written" and "past" would win by date
  // alone; the first fails on its type, the second on its status.
  const plans = [
    plan('main', '2026-03-01', { is_main: true }),
    plan('built', '2026-03-02', { plan_type: 'smart_builder' }),
    plan('written', '2026-03-03', { plan_type: 'text' }),
    plan('past', '2026-03-04', { status: 'archived' }),
  ]
  expect(planToShopFor(plans)?.id).toBe('built')
  // Only those two are left here, so there is nothing to shop for.
  expect(planToShopFor(plans.slice(2))).toBeUndefined()
})
