import { expect, test } from 'vitest'
import type { DietKey } from '@/data/meals/smartBuilder'
import type { BuilderFood } from '@/lib/nutrition/builderFoods'
import { candidateLine, foodsWithoutAllergens, type MealCandidate } from './candidates'
import type { BuiltPlan } from './plan'
import { planTags } from './review'
import { countPreferredLines, passesDiet, passesSettings, unknownTerms } from './rules'
import { SMART_BUILDER_DEFAULTS } from './settings'

const food = (name: string, more: Partial<BuilderFood> = {}) =>
  ({
    ...{ id: name, name, category: 'other', source: 'COACH_CUSTOM', servingUnits: [] },
    nutrientsPerGram: { caloriesPerG: 1, proteinPerG: 0, carbsPerG: 0, fatsPerG: 0, fiberPerG: 0 },
    ...more,
  }) as unknown as BuilderFood

const isOffered = (eaten: BuilderFood, never: string) => {
  const meal = { lines: [candidateLine(eaten, 1, 'g')], simple: true, meta: { allergens: [] } } as unknown
  return passesSettings(meal as MealCandidate, { ...SMART_BUILDER_DEFAULTS, excludeFoods: [never] })
}

test('what is never to be used is found in one or many, by either name, and by what it is called together', () => {
  const withheld: [never: string, foods: string[]][] = [
    ['eggs', ['Egg, whole, raw', 'Eggs, boiled', 'Omelette']],
    ['egg', ['Eggs, scrambled']],
    ['bananas', ['Banana']],
    ['strawberries', ['Strawberry jam']],
    ['Yogurt', ['Greek yoghurt', 'Skyr']],
    ['courgettes', ['Zucchini, raw']],
    ['zucchini', ['Courgette, boiled']],
    ['shrimp', ['Prawns, cooked']],
    ['nuts', ['Almonds', 'Cashew butter', 'Peanuts', 'Pesto']],
    ['fish', ['Salmon, baked', 'Tuna in water']],
    ['cheese', ['Feta', 'Mozzarella']],
    ['berries', ['Strawberries', 'Blueberry jam']],
    ['red meat', ['Beef mince']],
    ['peppers', ['Red pepper, raw']],
    ['scallions', ['Spring onion']],
    ['αυγά', ['Egg, fried']],
    ['rye brea', ['Rye bread']],
    // As people write it
    ['no red meat', ['Lamb chops', 'Bacon']],
    ['onions and garlic', ['Red onion', 'Garlic powder', 'Shallots']],
    ['pork/beef', ['Ham', 'Beef mince']],
    ['spicy food', ['Jalapeño peppers', 'Curry powder']],
    ['any dairy products', ['Feta', 'Skyr']],
    ['tree nuts', ['Almonds', 'Granola']],
    ['mushrooms', ['Portobello', 'Μανιτάρια']],
    ['κόκκινο κρέας', ['Beef mince']],
    ['ξηροί καρποί', ['Walnuts', 'Peanut butter']],
    ['lactose', ['Milk, whole']],
  ]
  const offered: [never: string, foods: string[]][] = [
    ['eggs', ['Eggplant', 'Vegan mayonnaise']],
    ['nuts', ['Coconut milk', 'Nutmeg', 'Butternut squash']],
    ['peppers', ['Black pepper']],
    ['grapes', ['Grapefruit']],
    ['ham', ['Hamburger']],
    ['fish', ['Prawns']],
    ['almonds', ['Walnuts']],
    ['cold cuts', ['Pork chop']],
    ['tree nuts', ['Peanut butter']],
    [' ', ['Egg']],
  ]
  const wrong = (cases: [string, string[]][], expected: boolean) =>
    cases.flatMap(([never, names]) =>
      names.filter((name) => isOffered(food(name), never) !== expected).map((name) => `never ${never}: ${name}`),
    )
  expect([...wrong(withheld, false), ...wrong(offered, true)]).toEqual([])
  // What the name doesn't tell, the stored allergens do. A wish is for the food itself.
  const granola = food('Crunchy breakfast', { allergens: ['tree_nuts'] })
  expect(isOffered(granola, 'nuts')).toBe(false)
  const lines = [granola, food('Almonds')].map((one) => candidateLine(one, 1, 'g'))
  expect(countPreferredLines({ lines } as MealCandidate, ['nuts'])).toBe(1)
})

test.each<[string, string, DietKey[]]>([
  ['Chicken stock', 'soups', ['dairy-free', 'halal', 'kosher']],
  ['Chicken thigh fillet', 'other', ['dairy-free', 'halal', 'kosher']],
  ['Frankfurter', 'other', ['dairy-free']],
  ['Turkey sausage', 'other', ['dairy-free', 'halal', 'kosher']],
  ['Smoked mackerel', 'other', ['pescatarian', 'dairy-free', 'halal', 'kosher']],
  ['King prawns', 'other', ['pescatarian', 'dairy-free', 'halal']],
  ['Feta', 'other', ['vegetarian', 'pescatarian', 'halal', 'kosher']],
  ['Egg fried rice', 'other', ['vegetarian', 'pescatarian', 'dairy-free', 'halal', 'kosher']],
  ['Beef in red wine', 'other', ['dairy-free', 'kosher']],
  ['Soya mince', 'other', ['vegetarian', 'vegan', 'pescatarian', 'dairy-free', 'halal', 'kosher']],
  ['Coconut yoghurt', 'dairy', ['vegetarian', 'vegan', 'pescatarian', 'dairy-free', 'halal', 'kosher']],
  ['Κρύος καφές', 'beverages', ['vegetarian', 'vegan', 'pescatarian', 'dairy-free', 'halal', 'kosher']],
  // The category tells what the name doesn't.
  ['Sunday roast', 'protein', ['dairy-free', 'halal', 'kosher']],
  ['Sunday roast with vegan gravy', 'protein', ['dairy-free', 'halal', 'kosher']],
])('%s (%s) suits %j', (name, category, suits) => {
  const diets: DietKey[] = ['vegetarian', 'vegan', 'pescatarian', 'dairy-free', 'halal', 'kosher']
  expect(diets.filter((diet) => passesDiet(food(name, { category }), diet, []))).toEqual(suits)
})

test('what no food is known by is told, since it keeps nothing out', () => {
  const foods = [food('Tomato'), food('Cod, baked')]
  expect(unknownTerms(foods, ['tomatoes', 'nightshades', 'no fish', 'tinned fish'])).toEqual([
    'nightshades',
    'tinned fish',
  ])
})

test('a meal names the foods that nobody has given allergens for', () => {
  const foods = [food('Chilli'), food('Pie', { allergens: ['gluten'] }), food('Apple', { source: 'SYSTEM' })]
  expect(foodsWithoutAllergens([...foods, food('Chilli')].map((one) => ({ food: one })))).toEqual(['Chilli'])
})

test('the words about a plan claim nothing for simple meals that only recipes were chosen by', () => {
  const settings = { ...SMART_BUILDER_DEFAULTS, ease: ['nocook', 'go', 'same'] as const } as never
  const tags = (src: BuiltPlan['src']) => planTags({ src, days: [] } as unknown as BuiltPlan, settings, [])
  expect(tags('recipes')).toEqual(['No cooking', 'Same breakfast daily'])
  expect(tags('both')).toEqual(['Recipes: No cooking', 'Same breakfast daily'])
  expect(tags('simple')).toEqual(['Same breakfast daily'])
})
