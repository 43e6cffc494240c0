/*
 * Checks the tags and the macro group that are worked out from a food's values per 100 g, its
 * category, name and stored allergens. The table of foods lists for each one the tags it must get
 * and those it must not; a tag in neither list is left open. The other tests fix the limits at
 * which values decide.
 */
import { expect, test } from 'vitest'
import { computeAutoTags, computeDietaryTags, suggestMacroGroup } from './autoTags'

/**
 * The energy follows from the macronutrients and leaves fibre out: 31 g protein and 3.6 g fat give
 * 156.4 kcal. Sugar and minerals stay missing unless `more` names them.
 */
const per100 = (protein: number, carbs: number, fats: number, fiber = 0, more = {}) => ({
  calories: 4 * (protein + carbs) + 9 * fats,
  protein,
  carbs,
  fats,
  fiber,
  ...more,
})

test('the tags of a food follow from its values, its category and its name', () => {
  const chicken = ['high-protein', 'low-carb', 'lean-protein']
  const suits = ['dairy-free', 'gluten-free', 'halal-suitable', 'diabetic-friendly', 'low-fodmap']
  // Compares order too: nutrition tags come before dietary ones, each in the order of their rules.
  // With 3.6 g fat the food misses "low-fat", which ends at 3.
  expect(computeAutoTags('protein', 'Chicken breast', per100(31, 0, 3.6))).toEqual([...chicken, ...suits])
  // Their carbohydrate is stored without fibre, which must not be taken away twice.
  const lentils = computeAutoTags('legumes', 'Lentils, boiled', per100(9, 12, 0.4, 8))
  expect(lentils).toContain('low-gi')
  // Taking the 8 g fibre from the 12 g would leave 4, which is under the limit of 5.
  expect(lentils).not.toContain('low-carb')
  // Both minerals lie exactly on their limits, which still count.
  const minerals = per100(7, 3, 4, 0, { sodium: 120, calcium: 150 })
  expect(computeAutoTags('dairy', 'Milk', minerals)).toEqual(expect.arrayContaining(['low-sodium', 'high-calcium']))
  // Sodium that nobody measured is unknown, not zero, so it earns no claim.
  expect(computeAutoTags('dairy', 'Milk', per100(7, 3, 4))).not.toContain('low-sodium')
})

test.each([
  ['condiments', 'Honey', [], ['vegetarian', 'pescatarian'], ['vegan', 'plant-based']],
  ['oils', 'Lard', [], [], ['vegan', 'plant-based', 'vegetarian', 'pescatarian', 'halal-suitable']],
  ['carbs', 'Graham crackers', [], ['vegan'], ['halal-suitable', 'gluten-free']],
  ['condiments', 'Mayonnaise', [], ['vegetarian'], ['vegan', 'plant-based']],
  ['sweets_snacks', 'Brownie', ['gluten', 'eggs'], ['dairy-free'], ['gluten-free', 'vegan']],
  ['protein', 'Chicken, broilers or fryers, breast', [], ['gluten-free', 'low-fodmap'], []],
  ['protein', 'Chicken in flour, fried', [], ['dairy-free'], ['gluten-free']],
  ['nuts_seeds', 'Almond milk', [], ['vegan'], ['dairy-free']],
  ['carbs', 'Brown rice', [], ['gluten-free'], []],
  ['carbs', 'Couscous', [], [], ['gluten-free']],
  ['sweets_snacks', 'Berries in yoghurt coating', [], ['gluten-free'], ['dairy-free']],
  ['carbs', 'Buckwheat groats', [], ['gluten-free'], []],
  ['carbs', 'Buckwheat and wheat bread', [], [], ['gluten-free']],
  ['beverages', 'Champagne', [], [], ['halal-suitable']],
  ['vegetable', 'Eggplant', [], ['vegan', 'gluten-free'], []],
  ['beverages', 'Ouzo', [], ['dairy-free'], ['halal-suitable']],
  ['legumes', 'Soya sausage', ['soy'], ['vegan'], ['halal-suitable']],
  ['other', 'Ciabatta', [], ['dairy-free'], ['gluten-free']],
  ['condiments', 'Teriyaki sauce', [], ['dairy-free'], ['gluten-free']],
  ['sweets_snacks', 'Cookies', [], [], ['gluten-free', 'dairy-free']],
  ['carbs', 'Pancakes', [], [], ['vegan', 'gluten-free', 'dairy-free']],
  ['carbs', 'Rolled oats', [], ['vegan'], ['gluten-free']],
  ['other', 'Feta', [], ['gluten-free'], ['dairy-free']],
  ['legumes', 'Beans with chicken', [], ['dairy-free'], ['vegan', 'vegetarian', 'pescatarian']],
  ['carbs', 'Gluten-free pasta', [], ['vegan', 'gluten-free'], []],
  ['dairy', 'Yoghurt, dairy-free', [], ['dairy-free'], []],
])('%s, %s %j: suits %j, but not %j', (category, name, allergens, suits, doesNot) => {
  // With 20 g carbohydrate and no fibre, neither "diabetic-friendly" nor "pcos-friendly" can
  // appear in any row.
  const tags = computeDietaryTags(category, name, per100(5, 20, 5), allergens)
  expect(tags).toEqual(expect.arrayContaining(suits))
  expect(tags.filter((tag) => (doesNot as string[]).includes(tag))).toEqual([])
})

test('fibre makes no sweet suit a diabetic', () => {
  // 68 g carbohydrate is over the limit of 10 and 7 g fibre is enough, so sugar alone decides,
  // with 22.5 g as the most allowed. Missing sugar counts as 0.
  const tagsOf = (sugar?: number) => computeDietaryTags('fruit', 'Dates', per100(2, 68, 0, 7, { sugar }))
  expect(tagsOf(66)).not.toContain('diabetic-friendly')
  expect(tagsOf(5)).toContain('diabetic-friendly')
  expect(tagsOf()).toContain('diabetic-friendly')
})

test('a macro group needs more than 40 % of the grams', () => {
  const groups: [number, number, number][] = [
    [45, 45, 10],
    [10, 10, 10],
    [40, 30, 30],
    [0, 0, 0],
  ]
  // At 45 each, protein wins because it is looked at first. Exactly 40 % is not enough, and a
  // total of zero gives shares of 0 instead of a division by zero.
  expect(groups.map((grams) => suggestMacroGroup(...grams).suggested)).toEqual(['protein', 'other', 'other', 'other'])
})
