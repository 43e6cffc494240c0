/*
 * Checks what is derived from a plan's content: its average day, its allergens, the macros saved
 * with it, and whether it is empty or passes a calorie filter. The small builders below make plans
 * with just the fields that a case needs. A plan's content runs through the averages or through
 * `planFoodLines`, and the saving tests show when those averages reach the stored fields.
 */
import { describe, expect, it } from 'vitest'
import { clientNutritionPlanChanges } from '@/lib/client-nutrition/plans'
import { allergensOfFood, detectAllergens } from './allergens'
import type { NutritionPlanContent } from './planContent'
import { isEmptyNutritionPlan, nutritionPlanDayAverages, planFoodLines } from './planDays'
import { filterNutritionPlans, type NutritionPlan, nutritionPlanChanges } from './plans'

/**
 * `more` is spread last, so a case can replace the name or protein. The protein of 10.04 shows
 * rounding to a tenth, and the tofu gives each option a food that occurs only as an alternative.
 */
const option = (label: string, calories: number, more = {}) => ({
  label,
  ingredients: [
    { foodName: `food ${calories}`, calories, protein: 10.04, alternatives: [{ foodName: 'Tofu' }], ...more },
  ],
})
/**
 * The cast lets cases leave out fields that the type may require.
 */
const content = (...days: object[]) => ({ days }) as NutritionPlanContent
/**
 * All the options given share a single meal, so they compete with each other instead of adding up.
 */
const day = (...options: object[]) => ({ meals: [{ options }] })

// The expected values are means over the days that count. Where meals have numbers but no foods, a
// day with a 400 kcal meal and one with only its goal of 2500 give 2900 / 2 = 1450. By mode, a
// daily target of 2000 and meals of 400 + 600 give 3000 / 2 = 1500.
describe('day averages', () => {
  it.each([
    ['only option A counts', content(day(option('B', 100), option('A', 300))), 300],
    ['without an option A the first counts', content(day(option('B', 100), option('C', 300))), 100],
    ['a day without meals counts as a day', content(day(option('A', 300)), { meals: [] }), 150],
    ['half calories round up', content(day(option('A', 3999)), { meals: [] }), 2000],
    [
      'days of a diet strategy are left out',
      content(day(option('A', 300)), { ...day(option('A', 900)), strategyId: 's' }),
      300,
    ],
    ['nothing but refeeds is zero', content({ ...day(option('A', 900)), isRefeed: true }), 0],
    [
      'numbers without foods count by the meals, else by the goal',
      content(
        { dailyGoal: { calories: 2500 }, meals: [{ calories: 400 }] },
        { dailyGoal: { calories: 2500 }, meals: [] },
      ),
      1450,
    ],
    [
      'a macro-goal day counts by its mode',
      content(
        { mode: 'daily', dailyTargets: { calories: 2000 }, meals: [{ calories: 400 }] },
        { mode: 'per_meal', dailyTargets: { calories: 2000 }, meals: [{ calories: 400 }, { calories: 600 }] },
      ),
      1500,
    ],
    ['a written plan is zero', { textContent: 'Eat well' }, 0],
  ])('%s', (_rule, plan, calories) => {
    expect(nutritionPlanDayAverages(plan).calories).toBe(calories)
  })

  it('round the others to one decimal', () => {
    expect(nutritionPlanDayAverages(content(day(option('A', 300)))).protein).toBe(10)
    // The mean of 68.8 and 68.1 is 68.45, a half that has to round up although floating point may
    // hold it slightly lower.
    const [first, second] = [option('A', 0, { protein: 68.8 }), option('A', 0, { protein: 68.1 })]
    expect(nutritionPlanDayAverages(content(day(first), day(second))).protein).toBe(68.5)
  })
})

// The columns are name, category, stored allergens and expected result. A stored list replaces
// detection, so bread with only sesame stored doesn't report gluten. A category can add allergens
// to a name that reveals none, yet it doesn't make coconut milk dairy.
describe('allergens', () => {
  it.each([
    ['Greek yoghurt with honey', '', undefined, ['dairy']],
    ['Shrimp salad', '', undefined, ['shellfish', 'molluscs']],
    ['Pine  nut', '', undefined, ['tree_nuts']],
    ['Peanuts', '', undefined, ['peanuts']],
    ['Radishes and Anchovies', '', undefined, ['fish']],
    ['Eggplant', '', undefined, []],
    ['Galotyri', 'dairy', undefined, ['dairy']],
    ['Galotyri', 'legumes', undefined, []],
    ['Coconut milk', 'dairy', undefined, []],
    ['Breaded flathead', 'fish_seafood', undefined, ['gluten', 'fish', 'shellfish']],
    ['Prawns', 'fish_seafood', undefined, ['shellfish', 'molluscs']],
    ['Bread', '', ['sesame'], ['sesame']],
  ])('of %s (%s)', (name, category, stored, expected) => {
    expect(allergensOfFood(name, category, stored)).toEqual(expected)
  })

  it('of a plan include those of alternatives and unused options, in a fixed order', () => {
    const plan = content(
      day(option('A', 1, { foodName: 'Dried figs' }), option('B', 1, { foodName: 'Celery, milk and oats' })),
    )
    // The soy comes from the tofu alternative, the sulphites from the figs and the rest from
    // option B. The order isn't that of the foods.
    expect(detectAllergens(planFoodLines(plan))).toEqual(['gluten', 'dairy', 'soy', 'celery', 'sulphites'])
  })
})

it('saves macros only together with the content that they come from', () => {
  // `toEqual` ignores keys that are undefined, so this doesn't tell whether `description` is still
  // there.
  expect(nutritionPlanChanges({ name: 'Cut', description: undefined })).toEqual({ name: 'Cut' })
  expect(nutritionPlanChanges({ content_json: content(day(option('A', 300))) })).toMatchObject({ calories: 300 })
  // A text can't be counted: what the plan was said to hold stays.
  expect(nutritionPlanChanges({ content_json: { days: [], notes: 'Eat well' } })).not.toHaveProperty('calories')
  // The food has 10.04 g of protein, so the 99 in the next check shows that a given macro wins
  // over the computed one, while the calories are still filled in.
  const changes = { content_json: content(day(option('A', 300))), protein: 99 }
  expect(clientNutritionPlanChanges(changes)).toMatchObject({ calories: 300, protein: 99 })
  expect(clientNutritionPlanChanges({ ...changes, calories: 5 }).fats).toBeUndefined()
  expect(clientNutritionPlanChanges({ content_json: { textContent: 'x' } }).calories).toBeUndefined()
})

// A check for truthiness would skip `maxCalories: 0` and let both plans through. The plan without
// calories passes that maximum but fails a minimum of 1.
it('takes a limit of 0 for a limit', () => {
  const plans = [{ name: 'Without' }, { name: 'With', calories: 1800 }] as NutritionPlan[]
  const names = (filters: object) => filterNutritionPlans(plans, filters).map((plan) => plan.name)
  expect(names({ maxCalories: 0 })).toEqual(['Without'])
  expect(names({ minCalories: 1 })).toEqual(['With'])
})

// An empty list of days counts as empty, but content without any `days` doesn't.
it('knows a plan without meals', () => {
  expect([content(), content({ meals: [] }), content(day(option('A', 1))), {}].map(isEmptyNutritionPlan)).toEqual([
    true,
    true,
    false,
    false,
  ])
})
