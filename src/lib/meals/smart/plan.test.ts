/*
 * Runs the meal builder on the foods and recipes of a seeded test practice and checks the plans
 * against their targets and settings. The food map, recipes and catalog are loaded once and shared
 * by the tests, which change copies instead. Most plan tests go through one helper that turns a
 * few changed settings into a plan, its context, its meal names and each day's miss. Other tests
 * call single steps directly, such as rounding, recipe conversion and factor fitting, with inputs
 * small enough to check by hand.
 */
import { beforeAll, expect, test } from 'vitest'
import { SIMPLE_MEALS } from '@/data/meals/simpleMeals'
import { DIET_OPTIONS } from '@/data/meals/smartBuilder'
import { normalizeFood } from '@/lib/foods/normalizeFood'
import { type BuilderFood, toBuilderFood } from '@/lib/nutrition/builderFoods'
import type { Recipe } from '@/lib/nutrition/recipes'
import { migrate } from '../../../../server/migrations'
import { seedRecipes } from '../../../../server/seed/food/recipes'
import type { Practice } from '../../../../server/seed/practice'
import { Random } from '../../../../server/seed/random'
import { TestServer } from '../../../../server/testing'
import { candidateLine, type FoodsById, type MealCandidate, recipeCatalog, recipeToCandidate } from './candidates'
import { daySpec, effectiveDayTypes } from './dayTargets'
import { fitRoleFactors, makeBuildContext, missOf, type RoleSums, roundQuantity } from './fitting'
import { toGeneratedPlan } from './generatedPlan'
import { evaluatePlanDay, repeatRule } from './plan'
import { amountText } from './review'
import { fittingCounts, noRecipesMessage, passesSettings } from './rules'
import { buildPlan, NoMealForSlotError } from './search'
import { SMART_BUILDER_DEFAULTS, type SmartBuilderSettings } from './settings'
import { buildSimpleMeal } from './simpleMeals'
import { applySwap, swapChoices } from './swaps'

/**
 * The energy agrees with the macros: 4 × 150 + 4 × 200 + 9 × 67 = 2003.
 */
const GOAL = { kcal: 2003, p: 150, c: 200, f: 67 }

/**
 * These three are empty until the setup below has run, so they can be used inside test bodies but
 * not while the tests are being declared.
 */
let foods: FoodsById
let recipes: Recipe[]
let catalog: MealCandidate[]
/**
 * The name must match exactly and exist in the library, as the result is asserted to be present.
 */
const foodNamed = (name: string) => [...foods.values()].find((food) => food.name === name)!

/** What the builder finds in the demonstration practice. */
beforeAll(async () => {
  // The order counts: migrations run before the practice is used, and recipes are seeded before
  // they are requested. The catalog comes last because it needs both recipes and foods.
  const server = new TestServer()
  migrate(server.store, server.files)
  const { get, orgId } = server.coach('Olga')
  seedRecipes({ store: server.store, orgId } as Practice)
  const library = (await get(`/food-library?org_id=${orgId}`)).data
  // Keyed by food id, which is how recipe lines refer to their foods.
  foods = new Map(
    library.foods
      .map(normalizeFood)
      .map(toBuilderFood)
      .map((food: BuilderFood) => [food.id, food]),
  )
  recipes = (await get(`/recipes?org_id=${orgId}`)).data
  catalog = recipeCatalog(recipes, foods)
})

const settingsWith = (changes: Partial<SmartBuilderSettings>) => ({ ...SMART_BUILDER_DEFAULTS, ...changes })

/**
 * Passing an empty catalog leaves the foods in place, so the builder can still make simple meals.
 * The misses are measured on the finished plan, one for each day, as fractions: 0.05 is five
 * percent.
 */
function build(changes: Partial<SmartBuilderSettings>, from = catalog) {
  const settings = settingsWith(changes)
  const context = makeBuildContext(settings, from, foods, 5)
  const days = effectiveDayTypes(settings, GOAL).map((day) => daySpec(settings, day))
  const plan = buildPlan(days, repeatRule(settings), context)
  const names = plan.days.map(({ items }) => items.map(({ name }) => name))
  return { plan, context, names, misses: plan.days.map((day) => missOf(evaluatePlanDay(day, context))) }
}

test('every day of a week lands on its target, and what is cooked ahead is eaten for three days', () => {
  // Batch meals start anew at 3 × floor(day / 3), so days 0 to 2 share a dinner, days 3 to 5 share
  // the next, and day 6 begins a third.
  const week = { days: 7, meals: 5, ease: ['batch' as const] }
  const { names, misses } = build(week)
  expect(Math.max(...misses)).toBeLessThan(0.05)
  const dinners = names.map((meals) => meals[4])
  expect(new Set(dinners.slice(0, 3)).size).toBe(1)
  expect(new Set(dinners.slice(3, 6)).size).toBe(1)
  // Compares the first day of each batch, so the three batches must also differ from one another.
  expect(new Set([dinners[0], dinners[3], dinners[6]]).size).toBe(3)
  // A second build with the same settings must choose the same meals.
  expect(build(week).names).toEqual(names)
})

test('a vegan plan without soy holds neither in any option, and one without recipes is made of simple meals', () => {
  const { plan, context } = build({ days: 3, options: 3, diets: ['vegan'], allergens: ['soy'] })
  // Checks the foods of the alternatives as well as those of the planned meals, since alternatives
  // are found in a separate step.
  const used = toGeneratedPlan(plan, context, 'Vegan', 3)
    .days.flatMap((day) => day.mealBlocks)
    .flatMap((meal) => meal.options)
    .flatMap((option) => option.ingredients.map((line) => line.food!))
  // Without a minimum, a plan with hardly any ingredients would pass the check below.
  expect(used.length).toBeGreaterThan(60)
  const forbidden = ['dairy', 'eggs', 'fish', 'shellfish', 'molluscs', 'soy']
  // Allergens alone are not enough, because a food may list none. Category and name are tested
  // too, and seitan is the one exception in the protein category.
  const wrong = used.filter(
    ({ name, category, allergens = [] }) =>
      category === 'dairy' ||
      category === 'fish_seafood' ||
      (category === 'protein' && !/seitan/i.test(name)) ||
      name === 'Honey' ||
      allergens.some((key) => forbidden.includes(key)),
  )
  // Comparing names with an empty list makes a failure show which foods were wrong.
  expect(wrong.map(({ name }) => name)).toEqual([])

  // With no recipes to draw on, every slot must be filled by a simple meal and the days must still
  // land on target.
  const simple = build({ days: 2 }, [])
  expect(simple.plan.days.every(({ items }) => items.every((item) => item.simple))).toBe(true)
  expect(Math.max(...simple.misses)).toBeLessThan(0.05)
})

test('a shopping list gets shorter without leaving the targets, and a wish for fibre is met', () => {
  // Counts distinct foods over the whole plan, herbs and sauces included, although the pass that
  // shortens the list leaves those out of its own count.
  const foodsOf = ({ plan }: ReturnType<typeof build>) =>
    new Set(plan.days.flatMap(({ items }) => items.flatMap(({ lines }) => lines.map(({ food }) => food.id)))).size
  const usual = build({ days: 5 })
  const short = build({ days: 5, ease: ['shop'] })
  expect(foodsOf(short)).toBeLessThan(foodsOf(usual))
  expect(Math.max(...short.misses)).toBeLessThan(0.05)

  const fiberOf = ({ plan, context }: ReturnType<typeof build>) =>
    plan.days.reduce((sum, day) => sum + evaluatePlanDay(day, context).fiber, 0)
  // Both sums cover two days, so the 5 is a gain over the pair of days. The test asks for more
  // fibre than usual, not that 60 is reached.
  expect(fiberOf(build({ days: 2, fiberMin: 60 }))).toBeGreaterThan(fiberOf(build({ days: 2 })) + 5)
})

test('a swap goes to the days that share the meal, except where the coach has changed it', () => {
  // Repeating breakfasts link slot 0 of all four days, with day 0 as the anchor.
  const { plan, context } = build({ days: 4, ease: ['same'] })
  const breakfasts = ({ days }: typeof plan) => days.map(({ items }) => items[0]!.name)
  const { all, list } = swapChoices(plan, 0, 0, context)
  // Identity is checked, not equality: the first choice listed is the very meal now in the plan.
  expect(list[0]!.item).toBe(plan.days[0]!.items[0])
  const [first, other] = [all[1]!.item, all[2]!.item]

  // Asked for on day 1, which merely follows day 0, yet the new meal must reach every linked day.
  const swapped = applySwap(plan, 1, 0, first)!
  expect(new Set(breakfasts(swapped))).toEqual(new Set([first.name]))
  // The key is day 3, slot 0. A day changed through its link also remembers the meal it had
  // before.
  expect(swapped.prev['3|0']).toBe(plan.days[0]!.items[0]!.id)
  // Choosing the meal that is already there gives null instead of a new plan.
  expect(applySwap(swapped, 1, 0, first)).toBeNull()
  // The plan passed in must stay as it was, since a swap returns a new one.
  expect(breakfasts(plan)).not.toContain(first.name)

  // Puts day 2 back to its earlier meals, so its breakfast no longer matches the linked days. The
  // next swap must then change days 0, 1 and 3 and leave day 2 alone.
  const apart = { ...swapped, days: swapped.days.with(2, plan.days[2]!) }
  expect(breakfasts(applySwap(apart, 0, 0, other)!)).toEqual([
    other.name,
    other.name,
    plan.days[2]!.items[0]!.name,
    other.name,
  ])
})

test('only meals with numbers of their own are marked by how near they came', () => {
  // Breakfast alone gets its own numbers, so the four deviations expected below are one for each
  // day's breakfast.
  const own = build({ mmode: 'meals', mB: { same: { Breakfast: { p: 60, c: 20, f: 10 } } } })
  const { metadata, days } = toGeneratedPlan(own.plan, own.context, 'Mine', 2)
  expect(metadata?.generationDeviations).toHaveLength(4)
  expect(metadata?.generationDeviations?.[0]).toMatchObject({ dayIndex: 0, mealName: 'Breakfast', optionKey: 'A' })
  // Two options were asked for, hence A and B are on and C is off.
  expect(days[0]!.mealBlocks[0]!.optionsEnabled).toEqual({ A: true, B: true, C: false })
  // With no meal holding its own numbers there are no deviations, and the metadata is absent, not
  // empty.
  expect(toGeneratedPlan(build({}).plan, build({}).context, 'Split', 1).metadata).toBeUndefined()
})

test('the demonstration has at least three recipes for every wish', () => {
  const wishes: [string, Partial<SmartBuilderSettings>][] = [
    ...(['quick', 'few', 'nocook', 'budget'] as const).map((key): [string, object] => [key, { ease: [key] }]),
    ...DIET_OPTIONS.map(({ key }): [string, object] => [key, { diets: [key] }]),
    ['vegan without soy', { diets: ['vegan'], allergens: ['soy'] }],
    ['cooked ahead', { ease: ['batch'] }],
  ]
  // Turns each shortfall into a readable line, so a failure names the wish, the kind of meal and
  // the count.
  const short = wishes.flatMap(([name, wish]) =>
    Object.entries(fittingCounts(catalog, settingsWith(wish)))
      .filter(([, count]) => count < 3)
      .map(([kind, count]) => `${name}: ${count} for ${kind}`),
  )
  expect(short).toEqual([])
})

test('a recipe is judged by its foods too, and left out when one of them is unknown', () => {
  const toast = recipes.find(({ name }) => name === 'Scrambled eggs on rye')!
  // The recipe's own allergen list is emptied, so gluten and eggs can come only from its foods.
  const candidate = recipeToCandidate({ ...toast, detected_allergens_json: [] }, foods)!
  expect(candidate.meta.allergens).toEqual(expect.arrayContaining(['gluten', 'eggs']))
  expect(passesSettings(candidate, settingsWith({ diets: ['gluten-free'] }))).toBe(false)
  // Part of a food's name is enough to exclude it. The next check guards the other side: "egg
  // white" must not rule out a recipe merely because it contains eggs.
  expect(passesSettings(candidate, settingsWith({ excludeFoods: ['rye brea'] }))).toBe(false)
  expect(passesSettings(candidate, settingsWith({ excludeFoods: ['egg white'] }))).toBe(true)

  const [line, ...others] = toast.ingredients_json
  // One unknown food drops the whole recipe, since its totals could not be worked out without that
  // line.
  expect(recipeToCandidate({ ...toast, ingredients_json: [{ ...line!, foodId: 'gone' }, ...others] }, foods)).toBeNull()
  expect(recipeToCandidate({ ...toast, category: 'Dessert' }, foods)).toBeNull()
})

test('where nothing fits, the message says what was asked for', () => {
  const wish = { diets: ['vegan', 'halal'], allergens: ['gluten'], excludeFoods: ['beef'], ease: ['go', 'batch'] }
  const settings = settingsWith(wish as Partial<SmartBuilderSettings>)
  // The breakfast message mentions neither ease wish, while the one for main meals names batch
  // cooking.
  expect(noRecipesMessage('breakfast', settings)).toBe(
    'No breakfast recipes are Vegan and Halal without Gluten avoid beef.',
  )
  expect(noRecipesMessage('main', settings)).toMatch(/^No lunch or dinner recipes .* fit Batch cooking avoid beef\.$/)
  expect(noRecipesMessage('snack', SMART_BUILDER_DEFAULTS)).toBe('No snack recipes in the library.')
  // Recipes are the only source allowed here and the catalog is empty, so building has to throw
  // instead of falling back to simple meals.
  expect(() => build({ from: 'recipes' }, [])).toThrow(NoMealForSlotError)
})

test('all simple meals can be made of the platform’s foods, and hit their target', () => {
  const target = { kcal: 603, p: 45, c: 60, f: 20 }
  for (const template of SIMPLE_MEALS) {
    const meal = buildSimpleMeal(template, target, foods)
    // The template name is passed along so that a failure inside the loop tells which meal it was.
    expect(meal, template.name).not.toBeNull()
    // The allowance of 90 kcal is about 15 percent of 603.
    expect(Math.abs(meal!.total.kcal - target.kcal), template.name).toBeLessThan(90)
  }
  // Relies on the second template containing eggs, so reordering the templates affects this check.
  const eggs = buildSimpleMeal(SIMPLE_MEALS[1]!, target, foods)!
  // Built lines call their fields quantity and unitId, while the text function reads q and unit.
  // The pattern takes whole eggs: "2 medium eggs" matches, "1.5 medium eggs" does not.
  const amounts = eggs.lines.map((line) => amountText({ ...line, q: line.quantity, unit: line.unitId }))
  expect(amounts).toEqual(expect.arrayContaining([expect.stringMatching(/^\d+ medium eggs?$/)]))
})

// The same 1.3 lands differently by unit: 1.5 for an apple in halves, 1 for a slice in wholes,
// 1.25 for hummus in quarters. A tiny amount of 0.2 g is raised to 1 g, so the food does not
// vanish.
test.each([
  ['Rolled oats', 'g', 20.4, 20],
  ['Rolled oats', 'g', 52, 50],
  ['Rolled oats', 'g', 0.2, 1],
  ['Apple', 'medium_apple', 1.3, 1.5],
  ['Wholemeal bread', 'slice', 1.3, 1],
  ['Hummus', 'unit-2', 1.3, 1.25],
])('%s in %s: %f is measured as %f', (name, unit, exact, measured) => {
  expect(roundQuantity(exact, candidateLine(foodNamed(name), 1, unit))).toBe(measured)
})

// Compares the fitted factors with a plain search that scores each step, using 60 sets of
// generated sums.
test('the best factors are those that trying every step would find', () => {
  const random = new Random('factors')
  // Runs from 0.7 to 1.3 with 1 in the middle. The comparison at the end is exact, so the fitted
  // factors must be the same floating-point values as these steps.
  const steps = Array.from({ length: 31 }, (_, step) => 0.7 + 0.02 * step)
  const weights = { kcal: 4, p: 1, c: 1, f: 1 }
  for (let round = 0; round < 60; round++) {
    const macros = () => {
      // Energy is derived from the macros, so each generated sum is consistent in itself.
      const [p, c, f] = [random.between(0, 60), random.between(0, 60), random.between(0, 60)]
      return { kcal: 4 * p + 4 * c + 9 * f, p, c, f }
    }
    const sums: RoleSums = { p: macros(), c: macros(), f: macros(), none: macros() }
    const target = { kcal: 1400, p: 110, c: 120, f: 50 }
    const tried = { p: 1, c: 1, f: 1 }
    const distance = (factors: typeof tried) =>
      (['kcal', 'p', 'c', 'f'] as const).reduce((all, macro) => {
        // The part without a role is added unscaled, because no factor applies to it.
        const total =
          sums.none[macro] + factors.p * sums.p[macro] + factors.c * sums.c[macro] + factors.f * sums.f[macro]
        // Misses are relative, squared and weighted: 1540 kcal against 1400 is off by 0.1 and adds
        // 4 × 0.01 = 0.04.
        return all + weights[macro] * ((total - target[macro]) / target[macro]) ** 2
      }, 0)
    // Each factor is chosen with the other two held still, so a later choice can shift an earlier
    // one. Further passes let them settle, and the order of the roles can affect the outcome.
    for (let pass = 0; pass < 4; pass++) {
      for (const role of ['p', 'c', 'f'] as const) {
        const scored = steps.map((value) => ({ value, score: distance({ ...tried, [role]: value }) }))
        // The strict comparison keeps the smaller factor when two steps score the same.
        tried[role] = scored.reduce((best, one) => (one.score < best.score ? one : best)).value
      }
    }
    expect(fitRoleFactors(sums, target)).toEqual(tried)
  }
})
