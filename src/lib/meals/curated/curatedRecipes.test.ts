/*
 * Checks the curated recipes from their text to the finished record, against the food table in
 * public/data. The first test holds the platform's own recipes and foods together, while the
 * others pin down parsing and building with small inputs. The food index is built once and shared
 * by the tests, which only read it. The table's path is relative, so they have to run from the
 * project root.
 */
import { readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import { CURATED_RECIPES, RECIPE_FOOD_NAMES } from '@/data/meals/curatedRecipes'
import { groupBy } from '@/lib/base/objects'
import { parseCuratedCsv, toCuratedFood } from '@/lib/foods/curatedFoods'
import type { Food } from '@/lib/foods/records'
import { buildCuratedRecipe, matchLibraryFood, platformFoodIndex } from './buildRecipe'
import { parseIngredientLine, parseRecipeDocument, uniqueRecipes } from './parseRecipes'

/**
 * The platform flag is set here because platformFoodIndex leaves out foods without it.
 */
const foods = parseCuratedCsv(readFileSync('public/data/curated-foods.csv', 'utf8')).map(
  (row, at) => ({ ...toCuratedFood(row), id: `food-${at}`, is_platform: true }) as unknown as Food,
)
const index = platformFoodIndex(foods)
/**
 * "Stir." has no number, so the parser has to drop it from the steps.
 */
const recipe = (...lines: string[]) => ['# Ingredients:', ...lines, '# Instructions:', '1. Mix.', 'Stir.', '2. Eat.']

test('the recipes of the platform are complete, and every food is found by its name', () => {
  const recipes = uniqueRecipes(parseRecipeDocument(CURATED_RECIPES))
  const counts = [...groupBy(recipes, ({ category }) => category)].map(([name, all]) => [name, all.length])
  expect(counts).toEqual([
    ['breakfast', 15],
    ['lunch', 10],
    ['dinner', 10],
    ['snack', 10],
  ])
  const names = recipes.flatMap(({ ingredients }) => ingredients.map(({ name }) => name))
  // Asks the index itself, not matchLibraryFood, whose partial matches could hide a wrong name.
  expect(names.filter((name) => !index.has((RECIPE_FOOD_NAMES[name] ?? name).toLowerCase()))).toEqual([])
})

test('a section holds over what a heading says, and what is no recipe is left out', () => {
  // The LUNCH line outweighs "Dinner 01". Salt has no weight and "2 grams" does not end in a bare
  // g, so the oats alone remain. "Nothing" has no ingredients, and the second Stew repeats a title
  // within lunch.
  const text = [
    ...[
      '# LUNCH (30)',
      '',
      '# Dinner 01 — Stew (raw weights)',
      ...recipe('- Oats: 50g', '- Salt: a little', '- Milk: 2 grams'),
    ],
    ...['# Lunch 02 — Nothing', ...recipe()],
    ...['# Lunch 03 — Stew', ...recipe('- Oats: 1 g')],
  ].join('\n')
  const recipes = uniqueRecipes(parseRecipeDocument(text))
  expect(recipes).toEqual([
    {
      title: 'Stew',
      category: 'lunch',
      ingredients: [{ name: 'Oats', quantity: 50, unit: 'g' }],
      instructions: '1. Mix.\n2. Eat.',
    },
  ])
  // The count is kept, and the weight in brackets is ignored.
  expect(parseIngredientLine('Eggs: 2 whole eggs (≈ 100 g)')).toEqual({ name: 'Eggs', quantity: 2, unit: 'eggs' })
})

test('a recipe carries what its foods hold, and names those that nobody knows', () => {
  const ingredients = ['Eggs: 2 whole eggs (≈ 90 g)', 'Unobtainium: 5 g', 'Olive oil: 10 g'].map(
    (line) => parseIngredientLine(line)!,
  )
  const { record, missing } = buildCuratedRecipe(
    { title: 'Eggs', category: 'snack', ingredients, instructions: '' },
    index,
    RECIPE_FOOD_NAMES,
  )
  expect(missing).toEqual(['Unobtainium'])
  // The eggs give 143 of the 231 calories and the oil the rest. That is within 300, hence the tag,
  // while 12.6 of protein stays below the 30 of "high-protein".
  expect(record).toMatchObject({
    calories: 231,
    protein: 12.6,
    detected_allergens_json: ['eggs'],
    tags_json: ['low-calorie'],
  })
  expect(record!.ingredients_json[0]).toMatchObject({ quantity: 2, unitLabel: 'medium egg', calories: 143 })
  // With an empty table of names, this one can be found by its partial match alone.
  expect(matchLibraryFood('rolled oats, organic', index, {})?.name).toBe('Rolled oats')
})
