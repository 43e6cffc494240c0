/*
 * Exercises the plan editor from end to end: building a plan, changing its lines, swaps, options
 * and days, inserting recipes, and reading and saving stored or written plans. The tests build
 * plans through the same operations that they check, starting from `planWith` and four small foods
 * whose values are easy to reckon with. An operation returns a new plan, often with details beside
 * it, or null when it cannot be done; the `!` marks stand where a result is expected. Lookup
 * functions are passed in, so a test can also play a library that knows no food.
 */
import { expect, test } from 'vitest'
import type { BuilderFood } from './builderFoods'
import { type EditorPlan, hashText, newStructuredPlan } from './editorPlan'
import { suggestFatBalance } from './fatBalance'
import {
  alternativeEquivalence,
  computeEquivalentAlternative,
  computeLineMacros,
  dayAverageTotals,
  dayTotals,
  roundQuantityForUnit,
} from './lineMacros'
import * as lineOperations from './lineOperations'
import type { NutritionPlanContent } from './planContent'
import { collectPlanFoodIds, recipeToPlan, toEditorPlan, toStoredPlanDays } from './planConverters'
import * as planOperations from './planOperations'
import { normalizeRecipeInput } from './recipeInput'
import type { Recipe } from './recipes'
import { demoTextPlan } from './samplePlans'
import { parseTextPlan } from './textPlan'

/**
 * Joined so that tests can call any operation by one name. If both modules had the same name, the
 * one from `lineOperations` would win.
 */
const edit = { ...planOperations, ...lineOperations }

/**
 * Per 100 g, as on a label; `food` divides them by 100 to get the values per gram.
 */
type Amounts = [kcal: number, protein: number, carbs: number, fats: number, fiber?: number]

/**
 * `more` is spread last and so replaces the defaults, such as the category or the units. The cast
 * covers the fields of a BuilderFood that these tests leave out.
 */
const food = (id: string, [kcal, protein, carbs, fats, fiber = 0]: Amounts, more: Partial<BuilderFood> = {}) =>
  ({
    id,
    name: id,
    category: 'protein',
    nutrientsPerGram: {
      caloriesPerG: kcal / 100,
      proteinPerG: protein / 100,
      carbsPerG: carbs / 100,
      fatsPerG: fats / 100,
      fiberPerG: fiber / 100,
    },
    servingUnits: [{ unitId: 'g', displayName: 'g', gramsPerUnit: 1 }],
    ...more,
  }) as BuilderFood

const chicken = food('chicken', [165, 31, 0, 3.6])
const rice = food('rice', [130, 2.7, 28, 0.3, 0.4], { category: 'carbs' })
const oil = food('oil', [884, 0, 0, 100], { category: 'oils' })
/**
 * One piece of 60 g has 90 kcal. It is both the default serving and the first unit, so the food
 * joins a plan as one piece and not as 100 g.
 */
const egg = food('egg', [150, 12, 1, 10], {
  defaultServingUnitId: 'piece',
  servingUnits: [
    { unitId: 'piece', displayName: 'piece', gramsPerUnit: 60 },
    { unitId: 'g', displayName: 'g', gramsPerUnit: 1 },
  ],
})
const FOODS = new Map([chicken, rice, oil, egg].map((one) => [one.id, one]))
const findFood = (id: string) => FOODS.get(id)
/**
 * Stands for a library that has none of the foods, or has not loaded them.
 */
const nowhere = () => undefined

/**
 * The address of an option: the first meal of the first day. Adding `line` makes it the address of
 * an ingredient.
 */
const lunch = { day: 0, meal: 0, option: 'A' as const }
const first = { ...lunch, line: 0 }

/** One meal with these foods in option A. */
function planWith(...foods: BuilderFood[]): EditorPlan {
  const { plan } = edit.addPlanMeal(newStructuredPlan('Cut'), 0)!
  // Each food is added to the plan that the previous step returned; adding them all to the first
  // plan would keep only the last food.
  return foods.reduce((built, one) => edit.addFood(built, lunch, one)!.plan, plan)
}
const mealOf = (plan: EditorPlan | null) => plan!.days[0]!.mealBlocks[0]!
const linesOf = (plan: EditorPlan | null) => mealOf(plan).options[0]!.ingredients

// The step depends on the unit and the amount: 37 g goes to 35, but 520 g to 525, although 520 is
// a multiple of 5. Small amounts go up instead of vanishing: 1 g becomes 2, 0.2 of a piece becomes
// 0.5 and 0.1 spoon becomes 0.25.
test.each([
  [37, 'g', 1, 35],
  [151, 'g', 1, 150],
  [520, 'g', 1, 525],
  [1, 'g', 1, 2],
  [4, 'ml', 1.03, 10],
  [140, 'ml', 1.03, 135],
  [0.2, 'piece', 60, 0.5],
  [1.1, 'spoon', 15, 1],
  [0.1, 'spoon', 15, 0.25],
] as const)('%s %s of %s g is measured as %s', (quantity, unit, grams, measured) => {
  expect(roundQuantityForUnit(quantity, unit, grams)).toBe(measured)
})

test('oil is measured to the gram', () => {
  // The food is passed as well here, and its category makes the difference. 0.3 g goes up to 1 and
  // not down to 0.
  expect([12.4, 0.3].map((grams) => roundQuantityForUnit(grams, 'g', 1, oil))).toEqual([12, 1])
})

test('a swap matches the calories, and is fair only near the line in calories and protein', () => {
  const line = { calories: 400, protein: 30, carbs: 40, fats: 10, fiber: 0 }
  // Offers 100 g of a food, so that the numbers per 100 g are at once those of the swap.
  const swapOf = (calories: number, protein: number) =>
    alternativeEquivalence(
      { computedTotals: line },
      { unitId: 'g', quantity: 100 },
      food('swap', [calories, protein, 0, 0]),
    )
  // Against 400 kcal and 30 g of protein, 15 kcal and 4 g more is still fair. 21 kcal more is too
  // far, and so is 6 g of protein less at equal calories.
  expect([swapOf(415, 34), swapOf(421, 34), swapOf(400, 24)].map((swap) => swap?.isEquivalent)).toEqual([
    true,
    false,
    false,
  ])
  // 400 kcal from rice at 1.3 kcal a gram is 307.7 g, which is measured as 310.
  expect(computeEquivalentAlternative(line, rice, 'g').quantity).toBe(310)
  // Water replaces nothing: 100 g are offered, never as a fair swap.
  const water = { calories: 0, protein: 0, carbs: 0, fats: 0, fiber: 0 }
  expect(computeEquivalentAlternative(water, rice, 'g')).toMatchObject({ quantity: 100, isEquivalent: false })
  // A unit that the food does not have counts as its piece: 2 × 60 g × 1.5 kcal = 180.
  expect(computeLineMacros(egg, 'unknown unit', 2).calories).toBe(180)
})

test('a plan comes back from the server as it was saved, with what no editor shows', () => {
  // A stored line with an outdated name and the values of 100 g of chicken, whatever food it
  // names. This shows later which lines were brought up to date and which were left alone.
  const line = (id: string, foodId: string) => ({
    id,
    foodId,
    foodName: 'old name',
    quantity: 100,
    unitId: 'g',
    unitLabel: 'g',
    calories: 165,
    protein: 31,
    carbs: 0,
    fats: 3.6,
    fiber: 0,
  })
  const swap = line('swap', 'rice')
  // Foods that the library has no more.
  const gone = { ...line('l2', 'gone'), category: 'dairy', alternatives: [line('s2', 'gone too')] }
  // Mixes what the editor handles with what it has to carry along: strategy fields, `copiedFrom`,
  // notes, a gap between options A and C, and a dinner that has no options at all.
  const content = {
    days: [
      {
        id: 'aaaa-1',
        name: 'Refeed',
        strategyId: 's',
        strategyType: 'refeed',
        copiedFrom: 'Day 1',
        meals: [
          {
            id: 'm1',
            name: 'Lunch',
            time: '13:00',
            notes: 'Slowly',
            optionNames: { C: 'Light' },
            options: [
              { id: 'o1', label: 'A', ingredients: [{ ...line('l1', 'chicken'), alternatives: [swap] }] },
              { id: 'o3', label: 'C', notes: 'Cold', ingredients: [gone] },
            ],
          },
          { meal: 'Dinner', name: 'Moussaka', recipe_id: 'r1', servings: 1, calories: 600 },
        ],
      },
    ],
  } as unknown as NutritionPlanContent
  const plan = toEditorPlan(content, 'Plan')
  // Reading the same content twice gives the same id, so it must not be drawn at random.
  expect(plan.id).toBe(toEditorPlan(content, 'Plan').id)
  // The stored options skip B, and C keeps its letter instead of moving up.
  expect(mealOf(plan).optionsEnabled).toEqual({ A: true, B: false, C: true })
  // Each line is followed by its swaps, and foods that the library lacks are listed too.
  expect(collectPlanFoodIds(plan.days)).toEqual(['chicken', 'rice', 'gone', 'gone too'])

  // Passing through JSON drops undefined fields, as sending the plan would.
  const stored = JSON.parse(JSON.stringify({ days: toStoredPlanDays(plan.days, FOODS) }))
  const renamed = { ...line('l1', 'chicken'), foodName: 'chicken', category: 'protein' }
  // The swap was stored with the values of chicken; saving works them out from 100 g of rice.
  const measured = { ...swap, foodName: 'rice', calories: 130, protein: 2.7, carbs: 28, fats: 0.3, fiber: 0.4 }
  const expected = JSON.parse(JSON.stringify(content))
  // Only the lines with known foods differ from what was loaded. Those of 'gone' and 'gone too'
  // have to come back with their old name and numbers, since there is no food to work them out
  // from.
  expected.days[0].meals[0].options[0].ingredients = [{ ...renamed, alternatives: [measured] }]
  expect(stored).toEqual(expected)
})

test('a copied day is a plain day of its own', () => {
  // The swap is there so that the ids of swaps are checked as well.
  const plan = edit.addAlternative(planWith(chicken), first, rice)!
  // The strategy fields are set by hand, to see that the copy does not take them over.
  const refeed = { ...plan, days: [{ ...plan.days[0]!, strategyId: 's', isRefeed: true }] }
  const { plan: copied, dayIndex } = edit.duplicateDay(refeed, 0)!
  const [source, copy] = copied.days
  expect(dayIndex).toBe(1)
  expect(copy).toMatchObject({ dayName: 'Day 1 (Copy)', dayIndex: 1 })
  expect([copy?.strategyId, copy?.isRefeed]).toEqual([undefined, undefined])
  // Picks out ids of 36 characters, the length of a UUID. Food ids like 'chicken' are shorter and
  // stay out, as both days rightly share them.
  const idsIn = (day: unknown): string[] => JSON.stringify(day).match(/"id":"[^"]{36}"/g) ?? []
  // Without this the next check would also pass if the pattern matched nothing.
  expect(idsIn(source).length).toBeGreaterThan(4)
  expect(idsIn(copy).filter((id) => idsIn(source).includes(id))).toEqual([])
  // The only day cannot be deleted. With two days, the one that stays is numbered from 0 again.
  expect([edit.deleteDay(refeed, 0), edit.deleteDay(copied, 0)?.days[0]?.dayIndex]).toEqual([null, 0])
})

test('letters follow the order of the options, and names and the one shown follow their option', () => {
  let plan = planWith(chicken)
  plan = edit.addOption(plan, lunch)!.plan
  plan = edit.addOption(plan, lunch)!.plan
  // Three options, A to C, are the most; a fourth is refused.
  expect(edit.addOption(plan, lunch)).toBeNull()
  // The blanks around the name are cut off, as the next checks show.
  plan = edit.renameOption(plan, { ...lunch, option: 'B' }, ' Vegan ')!
  plan = edit.addFood(plan, { ...lunch, option: 'B' }, rice)!.plan

  // Putting C in front gives the order C, A, B, which is lettered anew as A, B, C. The former B is
  // now C, and since it was the one shown, `activeKey` and the name 'Vegan' go there with it.
  const moved = edit.moveOption(plan, { ...lunch, option: 'C' }, 0, 'B')!
  expect(moved.activeKey).toBe('C')
  expect(mealOf(moved.plan).optionNames).toEqual({ C: 'Vegan' })
  expect(edit.moveOption(plan, { ...lunch, option: 'B' }, 2, 'B')).toBeNull()

  // With A gone, the rice option moves up from B to A and takes its name along, and the empty C
  // becomes B. `removedName` falls back to the letter, as the deleted option had no name of its
  // own.
  const removal = edit.deleteOption(plan, lunch, 'B')!
  expect(removal).toMatchObject({ activeKey: 'A', cleared: false, removedName: 'Option A' })
  expect(mealOf(removal.plan)).toMatchObject({
    optionNames: { A: 'Vegan' },
    optionsEnabled: { A: true, B: true, C: false },
  })
  expect(dayTotals(removal.plan.days[0], () => 'A').calories).toBe(130)
  // The empty option B counts as 0 in the average: (130 + 0) / 2 = 65.
  expect(dayAverageTotals(removal.plan.days[0]).calories).toBe(65)

  // The last option is emptied and not removed, so a meal keeps at least one.
  const cleared = edit.deleteOption(planWith(chicken), lunch, 'A')!
  expect([cleared.cleared, linesOf(cleared.plan)]).toEqual([true, []])
})

test('macros follow the quantity, also while the food is unknown and its box was emptied', () => {
  const loaded = planWith(chicken)
  const { food: _, ...line } = linesOf(loaded)[0]!
  // Takes the food off the line while the lookup finds nothing, so only the stored totals are left
  // to reckon from.
  let plan: EditorPlan | null = edit.updateIngredient(loaded, first, { food: undefined }, nowhere)
  expect(line.computedTotals.calories).toBe(165)
  // Imitates typing 150 into a box that was emptied first. The totals must survive the step
  // without a quantity: 165 kcal for 100 g become 247.5 for 150 g.
  for (const quantity of [undefined, 1, 15, 150]) plan = edit.updateIngredient(plan!, first, { quantity }, nowhere)
  expect(linesOf(plan)[0]!.computedTotals).toEqual({ calories: 247.5, protein: 46.5, carbs: 0, fats: 5.4, fiber: 0 })
  plan = edit.updateIngredient(plan!, first, { quantity: 0 }, nowhere)
  expect(linesOf(plan)[0]!.computedTotals.calories).toBe(0)
  // Once the food is found again, it is put back on the line and the totals come from it, 2 × 165
  // = 330, even though they had just been 0.
  plan = edit.updateIngredient(plan!, first, { quantity: 200 }, findFood)
  expect(linesOf(plan)[0]).toMatchObject({ food: chicken, computedTotals: { calories: 330 } })
})

test('a line in another unit keeps its number, a swap its calories', () => {
  const plan = edit.addAlternative(planWith(chicken), first, egg)!
  // 165 kcal of chicken are matched by 110 g of egg at 1.5 kcal a gram.
  expect(linesOf(plan)[0]!.alternatives[0]).toMatchObject({ unitId: 'g', quantity: 110 })
  const inPieces = edit.updateAlternative(plan, { ...first, alternative: 0 }, { unitId: 'piece' }, findFood)
  // 165 kcal at 90 a piece would be 1.83 pieces, which is measured as 2. The weight is converted
  // and not the number 110 kept.
  expect(linesOf(inPieces)[0]!.alternatives[0]).toMatchObject({ unitId: 'piece', quantity: 2 })
  const eggs = edit.updateIngredient(planWith(egg), first, { unitId: 'g' }, findFood)
  // One piece becomes one gram, with 1.5 kcal: the number stays and the weight changes.
  expect(linesOf(eggs)[0]).toMatchObject({ quantity: 1, unitId: 'g', computedTotals: { calories: 1.5 } })
})

test('a recipe arrives as one serving, names an empty option and adds its instructions to the notes', () => {
  const ingredient = (foodId: string, quantity: number) => ({
    id: foodId,
    foodId,
    foodName: foodId,
    quantity,
    unitId: 'g',
  })
  const recipe = {
    id: 'r',
    name: 'Bowl',
    servings: 2,
    instructions_text: 'Cook.',
    category: 'Lunch',
    ingredients_json: [ingredient('rice', 300), ingredient('gone', 10), ingredient('chicken', 250)],
  } as unknown as Recipe
  // The raw recipe is normalized first, as `insertRecipe` takes that form and `recipeToPlan` the
  // record itself.
  const input = normalizeRecipeInput(recipe)
  const { plan, added } = edit.insertRecipe(planWith(), lunch, input, { findFood })!
  // The food that the library lacks is left out, and the count says so.
  expect(added).toBe(2)
  // The recipe is for two, so 300 and 250 g arrive as 150 and 125.
  expect(linesOf(plan).map((line) => line.quantity)).toEqual([150, 125])
  expect(mealOf(plan)).toMatchObject({ optionNames: { A: 'Bowl' }, options: [{ notesToClient: 'Cook.' }] })

  // The given 80 replaces the first quantity, while the chicken without one keeps its 125. Both
  // lines go in at position 1, and the lines after them are renumbered.
  const again = edit.insertRecipe(plan, lunch, { ...input, name: 'Rice' }, { findFood, quantities: [80], position: 1 })
  expect(linesOf(again!.plan).map(({ quantity, lineIndex }) => [quantity, lineIndex])).toEqual([
    [150, 0],
    [80, 1],
    [125, 2],
    [125, 3],
  ])
  // Notes that are already there stay on top; the new instructions follow under the recipe's name.
  expect(mealOf(again!.plan).options[0]!.notesToClient).toBe('Cook.\n\n📝 Rice:\nCook.')
  // When none of the foods is found, nothing is inserted and the result is null.
  expect(edit.insertRecipe(plan, lunch, input, { findFood: nowhere })).toBeNull()
  expect(recipeToPlan({ ...recipe, servings: 0 }).metadata?.servings).toBe(1)
})

test('the oil of a meal makes up for a fatter swap, never the line that is swapped', () => {
  // The oil is set to 15 g, which is also 15 g of fat.
  const plan = edit.updateIngredient(planWith(chicken, oil), { ...lunch, line: 1 }, { quantity: 15 }, findFood)
  const lines = linesOf(plan)
  const suggested = (fat: number, line = 0) => suggestFatBalance(lines, lines[line]!.id, fat, findFood)?.toQuantity
  // The number is the change in fat. 5 g more is too little for a suggestion; 10 g more takes the
  // oil from 15 to 5, and 10 g less raises it to 25. At 12 g more the oil stays at 4, where plain
  // subtraction would leave 3. The last case swaps the oil itself, so no line is left to balance
  // it.
  expect([suggested(5), suggested(10), suggested(12), suggested(-10), suggested(12, 1)]).toEqual([
    undefined,
    5,
    4,
    25,
    undefined,
  ])
})

test('a written plan is read into its meals', () => {
  const items = parseTextPlan(demoTextPlan().textSource!.textContent)
  // Two days with the same four meals, in the order of the text.
  expect(items.map(({ dayIndex, mealSlot }) => `${dayIndex} ${mealSlot}`)).toEqual(
    [0, 1].flatMap((day) => ['Breakfast', 'Lunch', 'Dinner', 'Snack'].map((meal) => `${day} ${meal}`)),
  )
  // Text without headings is kept whole as one item and marked for a look by hand.
  expect(parseTextPlan('Eat well.')).toMatchObject([
    { mealSlot: 'General', contentText: 'Eat well.', needsReview: true },
  ])
  // A day without meals still gives an empty item, so it does not get lost, and a meal heading
  // without a name is numbered.
  expect(parseTextPlan('## Day 1\n## Day 2\n### \nToast')).toMatchObject([
    { dayIndex: 0, mealSlot: 'General', contentText: '' },
    { dayIndex: 1, mealSlot: 'Meal 1', contentText: 'Toast' },
  ])
  // Pins exact results, the empty text included, so that a change to the hash does not go
  // unnoticed.
  expect([hashText('abc'), hashText('')]).toEqual(['22ci', '0'])
})
