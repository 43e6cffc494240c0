/*
 * Pins how food entries are grouped into meals and how a meal is named, classed and marked as
 * logged late. Most cases go through groupFoodDiary and look at the meals of one day, while
 * diaryFoodOf and diaryWindows are tested directly. The food fixture is a lunch at 12:00 with 200
 * kcal, and a case overrides what it needs.
 */
import { expect, test } from 'vitest'
import { diaryFoodOf, diaryWindows, groupFoodDiary, mealSlotLabel } from './diary'
import type { FoodLogEntry } from './foodLog'

let count = 0
const food = (food_name: string | null, more: Partial<FoodLogEntry> = {}): FoodLogEntry => ({
  id: `entry-${++count}`,
  client_id: 'anna',
  org_id: 'org',
  food_id: food_name && `food-${food_name}`,
  food_name,
  quantity_grams: 100,
  unit_quantity: null,
  unit_label: null,
  nutrients_snapshot_json: { kcal: 200, protein: 10, carbs: 20, fat: 5, fiber: 3 },
  source: null,
  logged_date: '2026-03-02',
  logged_time: '12:00',
  logged_at: null,
  meal_slot: 'lunch',
  created_date: null,
  created_time: null,
  ...more,
})
const mealsOf = (...entries: FoodLogEntry[]) => groupFoodDiary(entries).get('2026-03-02')!.meals

test('a slot is one meal, however it is padded; without one, every time is', () => {
  const meals = mealsOf(
    food('Soup', { logged_time: '19:00', meal_slot: null }),
    food('Rice'),
    food('Chicken', { meal_slot: ' lunch ' }),
    food('Salad'),
    food('Oil'),
    food('Toast', { logged_time: '08:00', meal_slot: '' }),
  )
  // Toast and Soup have no slot and are numbered by their place in the day, so Soup is "Meal 3"
  // although Lunch has a name. Oil is cut from the title but still counts towards the 800.
  expect(meals.map(({ name, kcal }, at) => [mealSlotLabel(meals[at]!, at), name, kcal])).toEqual([
    ['Meal 1', 'Toast', 200],
    ['Lunch', 'Rice, Chicken & Salad', 800],
    ['Meal 3', 'Soup', 200],
  ])
})

const bare = { food_id: null, nutrients_snapshot_json: { kcal: 600 } }
test.each<[mode: string, entries: FoodLogEntry[]]>([
  ['menu', [food('A', { source: 'plan' }), food('B', { source: 'Plan' })]],
  ['changed', [food('A', { source: 'plan', instead_of: 'B' }), food('C')]],
  ['free', [food('A', { source: 'plan' }), food('B')]],
  ['mfp', [food('A', { source: 'myfitnesspal' }), food('B', { source: 'ai_photo' })]],
  ['photo', [food('A', { source: 'ai_photo' }), food('B', { source: 'plan' })]],
  ['calories_only', [food(null, { ...bare, source: 'plan' }), food(null, bare)]],
])('a meal is logged as %s', (mode, entries) => {
  expect(mealsOf(...entries)[0]).toMatchObject({ mode, bareTotal: mode === 'calories_only' })
})

// A delay of exactly 120 minutes is not late, 121 is, and eight days is beyond the upper limit of
// seven. An unreadable time gives no mark.
test.each([
  ['2026-03-02', '14:00', null],
  ['2026-03-02', '14:01', '14:01'],
  ['2026-03-03', '09:15', 'Tue 09:15'],
  ['2026-03-10', '12:00', null],
  ['2026-03-02', 'soon', null],
])('lunch at 12:00, written down on %s at %s', (created_date, created_time, text) => {
  expect(mealsOf(food('Rice', { created_date, created_time }))[0]).toMatchObject({
    loggedAtText: text,
    loggedLate: text !== null,
  })
})

test('a food without a name goes by its unit, and a long period is read in parts', () => {
  const cup = { quantity_grams: 0, unit_quantity: 1, unit_label: 'cup' }
  // With 0 grams and no name, the unit itself serves as the name, but the food still counts as
  // unnamed.
  expect(diaryFoodOf(food(null, cup))).toMatchObject({ name: 'cup', unitText: '1 cup', named: false })
  expect(diaryFoodOf(food(null, { ...cup, unit_quantity: 4 / 3 })).unitText).toBe('1.33 cup')
  expect(diaryFoodOf(food(null, { ...cup, unit_label: 'g' }))).toMatchObject({ name: 'Entry', unitText: null })
  expect(diaryWindows('2026-03-01', '2026-03-29')).toEqual([
    { from: '2026-03-01', to: '2026-03-28' },
    { from: '2026-03-29', to: '2026-03-29' },
  ])
})
