import { expect, test } from 'vitest'
import type { NutritionPlanContent } from '@/lib/nutrition/planContent'
import { isWholeEgg, planOptionTree, roundUpTo, sumGramsByFood, toShoppingQuantity } from './shoppingList'

test('whole eggs are told from egg whites, and from what only sounds like eggs', () => {
  const names = [
    'Eggs, large',
    'Boiled egg',
    'ΑΥΓΌ βραστό',
    'Egg whites',
    'Liquid egg',
    'Ασπράδι αυγού',
    'Eggplant',
    'Veggie burger',
  ]
  expect(names.filter(isWholeEgg)).toEqual(names.slice(0, 3))
})

test('sums are rounded up to what can be bought, but not for the trifles of a sum', () => {
  expect([1750, 1750.0000000000002, 1751, 0.1 + 0.2].map((grams) => roundUpTo(grams, 250))).toEqual([
    1750, 1750, 2000, 250,
  ])
  expect([999, 1000, 1250].map((grams) => toShoppingQuantity(grams).shoppingLabel)).toEqual(['999 g', '1 kg', '1.3 kg'])
})

test('a food has one total, under the name that it came with first', () => {
  const line = (foodId: string, foodName: string, quantityGrams: number) => ({
    foodId,
    foodName,
    category: '',
    quantityGrams,
  })
  expect(sumGramsByFood([line('a', 'Oats', 50), line('b', 'Milk', 200), line('a', 'Rolled oats', 30)])).toMatchObject([
    { displayName: 'Oats', totalGrams: 80 },
    { displayName: 'Milk', totalGrams: 200 },
  ])
})

test('days, meals and options without a name get one', () => {
  const content = { days: [{ id: 'd' }, { name: 'Rest', meals: [{ options: [{}, { label: 'B' }] }] }] }
  expect(planOptionTree(content as unknown as NutritionPlanContent)).toEqual([
    { dayId: 'd', dayName: 'Day 1', meals: [] },
    { dayId: 'Rest', dayName: 'Rest', meals: [{ mealId: '', mealName: 'Meal 1', optionLabels: ['A', 'B'] }] },
  ])
  expect(planOptionTree(null)).toEqual([])
})
