/*
 * Pins the order in which a food search answers, and the filter that drops foods sharing nothing
 * but their preparation with the typed text. The foods are built by small helpers that set just
 * what the ranking reads, so that each expected order follows from a few points for match,
 * completeness and origin.
 */
import { expect, test } from 'vitest'
import { type SearchableFood, smartFoodSearch, withFoodTyped } from './smartFoodSearch'

/**
 * The ranking reads how many serving units and micronutrients there are, not what they hold, so
 * empty units and invented keys will do. With the defaults a food gets no points for completeness
 * and loses none.
 */
const food = (name: string, more: Partial<SearchableFood> & { units?: number; measured?: number } = {}) => {
  const { units = 1, measured = 0, ...fields } = more
  return {
    name,
    nutrientsPerGram: { caloriesPerG: 1, fiberPerG: 0.1 },
    servingUnits: Array(units).fill({}),
    micronutrients: Object.fromEntries(Array.from({ length: measured }, (_, index) => [`m${index}`, 1])),
    ...fields,
  }
}
const platform = (name: string, more: Parameters<typeof food>[1] = {}) => food(name, { isPlatform: true, ...more })
const search = (foods: SearchableFood[], query: string, limit?: number) =>
  smartFoodSearch(foods, query, { limit }).map(({ name }) => name)

test('the best match comes first, then the completer record', () => {
  const foods = [
    food('Egg white'),
    platform('Eggs, whole, raw', { units: 3, measured: 10 }),
    platform('Eggplant, raw', { category: 'vegetable', nutrientsPerGram: { caloriesPerG: 1 }, units: 3, measured: 8 }),
    platform('Scrambled egg', { units: 2, measured: 3 }),
    food('Egg noodles', { nutrientsPerGram: {} }),
    food('Rice'),
  ]
  // The scores are 65, 55, 45, 38 and 15. "Egg white" has the keyword at the very start; "Eggs"
  // isn't equal to so short a keyword and gets 40 for its position, then 15 for its data and
  // origin. The eggplant loses 10 for missing fibre, the noodles 50 for having no values at all.
  const ranked = ['Egg white', 'Eggs, whole, raw', 'Eggplant, raw', 'Scrambled egg', 'Egg noodles']
  expect(search(foods, ' egg ')).toEqual(ranked)
  expect(search(foods, 'egg', 2)).toEqual(ranked.slice(0, 2))
  expect(search(foods, 'e')).toEqual(foods.map(({ name }) => name).sort())
})

test('the foods with exactly the tag that is searched for come first, those with most of it before the others', () => {
  const tagged = (name: string, tag: string, proteinPerG = 0) =>
    food(name, { tags: [tag], nutrientsPerGram: { caloriesPerG: 1, proteinPerG } })
  const foods = [
    platform('Winter soups with beans', { units: 3, measured: 9 }),
    tagged('Goulash', 'Winter soups'),
    tagged('Tomato, raw', 'high-protein', 0.01),
    tagged('Tuna', 'high-protein', 0.25),
  ]
  // The exact tag is worth 200, against 90 for the name that begins with the text and has the
  // fuller record.
  expect(search(foods, 'winter soups')).toEqual(['Goulash', 'Winter soups with beans'])
  // For this tag the protein per gram is added a hundredfold: 225 for the tuna, 201 for the
  // tomato.
  expect(search(foods, 'high protein')).toEqual(['Tuna', 'Tomato, raw'])
})

test('a number that is typed counts', () => {
  // The mince that is wanted has the poorest record, so the 40 points for its number must outweigh
  // the 5 that the others get for three units.
  const minces = [70, 75, 80, 93].map((lean) =>
    food(`Ground beef, ${lean}% lean meat / ${100 - lean}% fat, raw`, { units: lean === 93 ? 1 : 3 }),
  )
  expect(search(minces, 'ground beef 93')[0]).toBe('Ground beef, 93% lean meat / 7% fat, raw')
  const milks = [platform('Mashed potatoes with milk', { units: 3, measured: 8 }), platform('Milk, semi-skimmed 1.5 %')]
  for (const typed of ['milk 1.5', 'milk 1,5%']) expect(search(milks, typed)[0]).toBe('Milk, semi-skimmed 1.5 %')
  // Numbers are compared whole: 5 is not the 1.5 in the name, so the fuller record wins by 40 to
  // 30.
  expect(search(milks, 'milk 5')[0]).toBe('Mashed potatoes with milk')
})

/**
 * The order matters where scores are equal: both chickens get the same for "κοτόπουλο" and stay as
 * they are listed. The salt has no energy but some micronutrients, which spares it the 50 points
 * taken from empty records.
 */
const KITCHEN = [
  platform('Chicken thigh'),
  platform('Chicken breast, grilled'),
  platform('Eggs, whole, boiled'),
  platform('Pancakes'),
  platform('Bread, white'),
  platform('Salt, table', { nutrientsPerGram: {}, measured: 3 }),
  food('Table sugar'),
  food('Crème fraîche', { tags: ['high-calcium'] }),
]

// "pan" gives pancakes 45 and bread, by way of its translation, 40. "high calcium" also brings the
// chicken thigh, because "high" is long enough within "thigh" to count as the same keyword, and
// half of the keywords suffice.
test.each([
  ['κοτόπουλο', ['Chicken thigh', 'Chicken breast, grilled']],
  ['κοτοπ', ['Chicken thigh', 'Chicken breast, grilled']],
  ['στήθος κοτόπουλο', ['Chicken breast, grilled']],
  ['chicken breast', ['Chicken breast, grilled']],
  ['αυγό', ['Eggs, whole, boiled']],
  ['αυγά', ['Eggs, whole, boiled']],
  ['pan', ['Pancakes', 'Bread, white']],
  ['creme', ['Crème fraîche']],
  ['high calcium', ['Crème fraîche', 'Chicken thigh']],
  ['table salt', ['Salt, table', 'Table sugar']],
  ['kohlrabi', []],
])('"%s" finds %j', (query, expected) => {
  expect(search(KITCHEN, query)).toEqual(expected)
})

// "spin" is too short a part of "spinach" to match as a keyword, and is found as a piece of the
// name instead. Where no preparation is typed, as in the last row, the list comes back unfiltered.
test.each([
  ['pecans, raw', []],
  ['cooked millet', []],
  ['spin raw', ['Spinach, raw']],
  ['raw spinach', ['Spinach, raw']],
  ['raw σπανάκι', ['Spinach, raw']],
  ['rice cooked', ['Rice, cooked']],
  ['spinach', ['Spinach, raw', 'Rice, cooked']],
])('"%s" is answered by foods, not by how they are prepared', (typed, expected) => {
  const foods = [{ name: 'Spinach, raw' }, { name: 'Rice, cooked' }]
  expect(withFoodTyped(foods, typed)).toEqual(expected.map((name) => ({ name })))
})
