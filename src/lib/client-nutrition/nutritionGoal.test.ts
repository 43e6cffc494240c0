/*
 * Checks the way of a goal from form to payload to daily values and back, and how fibre is kept
 * apart from carbohydrate on the way. The 'us' basis shows carbs with their fibre and the 'eu'
 * basis without it, so many cases compare the two.
 */
import { expect, test } from 'vitest'
import { macroDisplayValue, setMacroValue } from './macroTargets'
import {
  applyCaloriesToGoalForm,
  EMPTY_GOAL_FORM,
  goalFormToPayload,
  goalToForm,
  goalValuesOf,
  type NutritionGoal,
} from './nutritionGoal'

const grams = { ...EMPTY_GOAL_FORM, level: 'full_macros', protein: '150', fats: '60' } as const

/**
 * The typed 230 g hold 30 g of fibre, which leaves 200 g to measure against: 600 + 800 + 540 =
 * 1,940 kcal.
 */
const stored = {
  level: 'full_macros',
  mode: 'grams',
  values: { calories: 1940, protein: 150, carbs: 200, fats: 60, fiber: 30 },
  input: { protein: 150, carbs: 230, fats: 60 },
  carb_basis: 'us',
} as NutritionGoal

test('a form sends only the numbers of its level and mode', () => {
  const all = { ...grams, calories: '2000', carbs: '200', proteinPct: '30', carbsPct: '40', fatsPct: '30' }
  // The calories of 2000 aren't sent, since full macros in grams derive them.
  expect(goalFormToPayload(all)).toEqual({
    level: 'full_macros',
    mode: 'grams',
    protein: 150,
    carbs: 200,
    fats: 60,
    fiber: null,
  })
  expect(goalFormToPayload({ ...all, mode: 'percent' })).toMatchObject({
    calories: 2000,
    protein_pct: 30,
    carbs_pct: 40,
  })
  // Calories alone fall back to grams, and the fibre text is ignored while its switch is off.
  expect(goalFormToPayload({ ...all, level: 'calories', mode: 'percent', fiber: '30' }, '2026-03-10')).toEqual({
    level: 'calories',
    mode: 'grams',
    calories: 2000,
    fiber: null,
    effective_date: '2026-03-10',
  })
})

test('a goal shows the same carbohydrate after the organisation counts it another way', () => {
  // On the basis it was typed on, the input of 230 returns; on the other one the number is worked
  // out from the stored 200.
  expect([goalToForm(stored, 'us').carbs, goalToForm(stored, 'eu').carbs]).toEqual(['230', '200'])
  const sentBack = (basis: 'us' | 'eu') => goalValuesOf(goalFormToPayload(goalToForm(stored, basis)), basis)
  expect(sentBack('us')).toEqual(stored.values)
  expect(sentBack('eu')).toEqual(stored.values)
})

test('percents give grams and no rounding on the way', () => {
  const write = { level: 'full_macros', mode: 'percent', calories: 2000, fiber: null } as const
  expect(goalValuesOf({ ...write, protein_pct: 30, carbs_pct: 40, fats_pct: 30 }, 'eu')).toEqual({
    calories: 2000,
    protein: 150,
    carbs: 200,
    fats: 600 / 9,
    fiber: null,
  })
})

test('calories put into a form are filled up with carbohydrate, where the other macros are known', () => {
  const filled = (form: Partial<typeof EMPTY_GOAL_FORM>) => applyCaloriesToGoalForm({ ...grams, ...form }, 2000.4, 'us')
  // 2,000 − 600 − 540 leaves 860 kcal, or 215 g, and the 20 g of fibre are added for display.
  expect(filled({ fiberOn: true, fiber: '20' })).toMatchObject({ form: { carbs: '235' }, carbsFilled: true })
  // Protein and fat already take 2,500 kcal, so nothing is left for carbs.
  expect(filled({ protein: '400', fats: '100' })).toMatchObject({ form: { carbs: '0' } })
  // Without fat there is no remainder to compute, so the form drops to calories alone.
  expect(filled({ fats: '' })).toMatchObject({ form: { level: 'calories', calories: '2000' }, carbsFilled: false })
})

test('more fibre keeps the carbohydrate that is shown with it', () => {
  const row = { carbs: 40, fiber: 5 }
  // Gives the stored carbs next to the shown ones.
  const shown = (fiber: number) => {
    const next = setMacroValue(row, 'fiber', fiber, 'us')
    return [next.carbs, macroDisplayValue(next, 'carbs', 'us')]
  }
  // 45 g are shown at first. With 10 g of fibre, 35 are stored and 45 still shown; 50 g exceed
  // that total, so the stored carbs stop at 0 and the shown ones rise to 50.
  expect([shown(10), shown(50)]).toEqual([
    [35, 45],
    [0, 50],
  ])
  expect(setMacroValue(row, 'carbs', 45, 'us')).toEqual(row)
  expect(setMacroValue(row, 'fiber', 10, 'eu').carbs).toBe(40)
})
