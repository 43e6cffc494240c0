/*
 * Checks the filters of the library on small lists, and the serving with which a food joins a
 * plan. For foods, one set of filters is both turned into a query and applied to the list, so that
 * a change to one path without the other shows up. For recipes, only the filtering of the list is
 * checked.
 */
import { expect, test } from 'vitest'
import type { BuilderFood, SidebarItem } from './builderFoods'
import { defaultServingFor, defaultServingLabel } from './defaultServing'
import {
  filterLibraryFoods,
  filterSidebarItems,
  foodQueryOf,
  type LibraryFoodFilters,
  type LibraryRecipeFilters,
  NO_FOOD_FILTERS,
  NO_RECIPE_FILTERS,
} from './libraryFilters'

/**
 * The bread has an empty category, and only the apple has a preparation state, so the gaps can be
 * found under "other". The cast allows for the fields left out.
 */
const foods = [
  { name: 'Apple', category: 'fruit', source: 'SYSTEM', tags: ['vegan'], preparationState: 'raw', isPreferred: true },
  { name: 'Olive oil', category: 'oils', source: 'SYSTEM', tags: ['vegan'] },
  { name: 'My bread', category: '', source: 'COACH_CUSTOM', tags: [] },
] as unknown as BuilderFood[]

// A row holds the changed filters, the query they give and the names that stay. Where macro and
// categories have nothing in common, the query asks for "__none__" and the list is empty.
test.each<[Partial<LibraryFoodFilters>, object, string[]]>([
  [{}, {}, ['Apple', 'Olive oil', 'My bread']],
  [{ macro: 'fats' }, { categories: ['fats', 'oils', 'nuts_seeds'] }, ['Olive oil']],
  [{ macro: 'fats', categories: ['fruit'] }, { categories: ['__none__'] }, []],
  [{ macro: 'carbs', categories: ['fruit', 'oils'] }, { categories: ['fruit'] }, ['Apple']],
  [{ categories: ['other'] }, { categories: ['other'] }, ['My bread']],
  [{ dietary: ['vegan'], prepStates: ['other'] }, { prepStates: ['other'] }, ['Olive oil']],
  [{ showCoach: false, preferredOnly: true }, { source: 'platform', favourites: true }, ['Apple']],
  [{ showCoach: false, showPlatform: false }, {}, []],
])('foods narrowed by %o are the same here and on the server', (changes, asked, names) => {
  const filters = { ...NO_FOOD_FILTERS, ...changes }
  // The trip through JSON drops keys that are undefined, among them the search, which is blank
  // once trimmed.
  expect(JSON.parse(JSON.stringify(foodQueryOf(' ', filters)))).toEqual(asked)
  expect(filterLibraryFoods(foods, filters).map((food) => food.name)).toEqual(names)
})

// The row with maxProtein 0 shows that 0 is a real limit: the fruit with 0 g stays and the curry
// with 40 g goes. In the last row the one favourite is hidden by its source.
test.each<[Partial<LibraryRecipeFilters>, string[]]>([
  [{ minCalories: 400 }, ['Curry']],
  [{ maxProtein: 0 }, ['Fruit']],
  [{ categories: ['Snack'], tags: ['quick'] }, ['Fruit']],
  [{ excludedAllergens: ['dairy'] }, ['Fruit']],
  [{ favouritesOnly: true, showPlatform: false }, []],
])('recipes narrowed by %o', (changes, names) => {
  const items = [
    {
      name: 'Curry',
      category: 'Dinner',
      tags: [],
      macros: { calories: 800, protein: 40 },
      detectedAllergens: ['dairy'],
      source: 'SYSTEM',
      isFavourite: true,
    },
    {
      name: 'Fruit',
      category: 'Breakfast, snack',
      tags: ['quick'],
      macros: { calories: 90, protein: 0 },
      detectedAllergens: [],
      source: 'COACH_CUSTOM',
    },
  ] as unknown as SidebarItem[]
  expect(filterSidebarItems(items, { ...NO_RECIPE_FILTERS, ...changes }, '').map((item) => item.name)).toEqual(names)
})

// Units are pairs of an id and its grams. In the last row no default is named, so 100 g are
// counted in the unit of 40 g: 100 / 40 = 2.5.
test.each([
  [
    'one of its servings',
    [
      ['g', 1],
      ['slice', 40],
    ],
    'slice',
    { unitId: 'slice', quantity: 1 },
    '1 a slice',
  ],
  ['100 g where its serving is a gram', [['g', 1]], 'g', { unitId: 'g', quantity: 100 }, '100g'],
  ['100 g in another unit', [['unit-3', 40]], undefined, { unitId: 'unit-3', quantity: 2.5 }, '100g'],
] as const)('a food joins a plan with %s', (_rule, units, defaultServingUnitId, serving, label) => {
  const servingUnits = units.map(([unitId, gramsPerUnit]) => ({ unitId, displayName: `a ${unitId}`, gramsPerUnit }))
  expect(defaultServingFor({ servingUnits, defaultServingUnitId })).toEqual(serving)
  expect(defaultServingLabel({ servingUnits, defaultServingUnitId })).toBe(label)
})
