/*
 * Checks the macros and allergens that a saved recipe derives from its lines, the filters on a
 * small list, and the merging of tags.
 */
import { expect, test } from 'vitest'
import { filterRecipes, type Recipe, type RecipeToSave, recipeBody, recipeChanges, tagsOfRecipes } from './recipes'

const lines = [
  {
    foodName: 'Pesto',
    allergens_json: ['tree_nuts'],
    calories: 400.63,
    protein: 30.02,
    alternatives: [{ foodName: 'Tofu' }],
  },
  { foodName: 'Rice', calories: 400.63, protein: 30.02 },
] as unknown as RecipeToSave['ingredients_json']

test('a recipe is saved with the macros and allergens of its lines, which follow only a change of them', () => {
  // The sum is rounded, not each line: 801.26 gives 801, where rounding first would give 802.
  // Fiber, on neither line, counts as 0.
  expect(recipeBody('org', { name: 'Bowl', category: 'Lunch', ingredients_json: lines })).toMatchObject({
    org_id: 'org',
    calories: 801,
    protein: 60,
    fiber: 0,
    servings: 1,
    tags_json: [],
    detected_allergens_json: ['tree_nuts', 'soy'],
  })
  expect(recipeChanges({ name: 'Dish' })).toEqual({ name: 'Dish' })
  // An empty list still counts as new lines, so the totals become 0.
  expect(recipeChanges({ ingredients_json: [] })).toMatchObject({ calories: 0, detected_allergens_json: [] })
})

// Water has no calories: as 0 it passes a lower limit of 0 but not 1, and it fails every upper
// limit.
test.each([
  [{ maxCalories: 500 }, ['Porridge']],
  [{ minCalories: 0 }, ['Porridge', 'Curry', 'Water']],
  [{ minCalories: 1, source: 'coach' }, ['Curry']],
  [{ category: 'snack' }, ['Porridge']],
  [{ category: 'Snacks' }, []],
  [{ tags: ['High Protein'] }, ['Curry']],
  [{ excludeAllergens: ['gluten'], search: 'U r' }, ['Curry']],
  [{ favouritesOnly: true }, ['Water']],
] as const)('the filter %o keeps %o', (filters, names) => {
  const recipes = [
    {
      name: 'Porridge',
      calories: 400,
      category: 'Breakfast, Snack',
      detected_allergens_json: ['gluten'],
      is_system: true,
    },
    { name: 'Curry', calories: 900, category: 'Dinner', tags_json: ['high_protein'] },
    { name: 'Water', category: '', is_favourite: true },
  ] as unknown as Recipe[]
  expect(filterRecipes(recipes, filters as object).map((recipe) => recipe.name)).toEqual(names)
})

test('tags that differ in case are one', () => {
  // The first spelling met is kept; locale order puts quick before Vegan, which code unit order
  // would not.
  expect(tagsOfRecipes([{ tags_json: ['Vegan', ' quick '] }, { tags_json: ['vegan', ''] }])).toEqual(['quick', 'Vegan'])
})
