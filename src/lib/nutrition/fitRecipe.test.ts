/*
 * Runs one three-food serving through the fit and checks rounded quantities, resulting calories
 * and the targets still missed, then the null results and the calorie contradiction check.
 */
import { expect, test } from 'vitest'
import { toTenth } from '@/lib/base/numbers'
import { findTargetMisses, fitRecipeToMacros, impliedCalories, type MacroTargets } from './fitRecipe'
import type { RecipeServingLine } from './recipeInput'

const line = (quantity: number, [caloriesPerG, proteinPerG, carbsPerG, fatsPerG]: number[]) =>
  ({
    unitId: 'g',
    quantity,
    food: {
      nutrientsPerGram: { caloriesPerG, proteinPerG, carbsPerG, fatsPerG, fiberPerG: 0 },
      servingUnits: [{ unitId: 'g', displayName: 'g', gramsPerUnit: 1 }],
    },
  }) as RecipeServingLine
/**
 * Protein, carbs and fats each lead in one line, so a targeted macro moves a single food; the
 * serving starts at 465.9 calories.
 */
const chickenRice = [line(150, [1.65, 0.31, 0, 0.036]), line(100, [1.3, 0.027, 0.28, 0.003]), line(10, [8.84, 0, 0, 1])]
const NONE: MacroTargets = { calories: null, protein: null, carbs: null, fats: null }

test.each<[Partial<MacroTargets>, number[], number, MacroTargets | object]>([
  [{ calories: 600 }, [195, 126, 13], 600.5, {}],
  [{ calories: 700, protein: 50 }, [143, 214, 21], 699.8, {}],
  // No line grows beyond three servings.
  [{ calories: 2000 }, [450, 300, 30], 1397.7, { calories: 1397.7 }],
  [{ calories: 500, protein: 45, carbs: 40, fats: 12 }, [130, 172, 7], 500, { carbs: 48.2 }],
])('a serving fitted to %o', (typed, quantities, calories, missed) => {
  const targets = { ...NONE, ...typed }
  const result = fitRecipeToMacros(chickenRice, targets)!
  expect(result.quantities).toEqual(quantities)
  expect(result.totals.calories).toBeCloseTo(calories, 1)
  const misses = findTargetMisses(targets, result.totals)
  // Comparing the whole object also fails on a miss that the row doesn't list.
  expect(Object.fromEntries(misses.map(({ macro, fitted }) => [macro, toTenth(fitted)]))).toEqual(missed)
})

test('nothing is fitted without a target or without foods', () => {
  expect(fitRecipeToMacros(chickenRice, { ...NONE, calories: 0 })).toBeNull()
  expect(fitRecipeToMacros([], { ...NONE, calories: 500 })).toBeNull()
})

test('typed macros that contradict the typed calories are pointed out', () => {
  // 240 + 320 + 180 = 740, which is 240 over, beyond the 75 that 15% allows.
  expect(impliedCalories({ calories: 500, protein: 60, carbs: 80, fats: 20 })).toBe(740)
  expect(impliedCalories({ calories: 500, protein: 45, carbs: 40, fats: 12 })).toBeNull()
  // Protein gives only 200, but the open macros can supply the rest.
  expect(impliedCalories({ ...NONE, calories: 700, protein: 50 })).toBeNull()
  expect(impliedCalories({ ...NONE, calories: 500, protein: 200 })).toBe(800)
})
