/*
 * Runs the formulas of BMR_FORMULAS through computeFormulaBmr against results worked out by hand,
 * and checks which figures missingFormulaInputs reports. The rows sit on the edges where the
 * outcome switches: age 17 against 18, 29 against 60, and body fat of 70.
 */
import { expect, test } from 'vitest'
import { BMR_FORMULAS, type BmrFigures, type BmrFormulaKey, computeFormulaBmr, missingFormulaInputs } from './bmr'

const formula = (key: BmrFormulaKey) => BMR_FORMULAS.find((one) => one.key === key)!
const man: BmrFigures = { sex: 'male', age: 30, weight: 80, height: 180, bodyFat: null }
const woman: BmrFigures = { sex: 'female', age: 45, weight: 60, height: 165, bodyFat: null }

// Null stands for a refused calculation. The Cunningham row without sex, age and height still
// counts: 500 + 22 × 80 × 0.8 = 1908.
test.each<[BmrFormulaKey, BmrFigures, number | null]>([
  ['mifflin_st_jeor', man, 1780],
  ['mifflin_st_jeor', { ...man, sex: 'female' }, 1614],
  ['ten_haaf', man, 1989.2264],
  ['cunningham', { sex: null, age: null, weight: 80, height: null, bodyFat: 20 }, 1908],
  ['cunningham', { ...man, age: 17, bodyFat: 20 }, null],
  ['cunningham', { ...man, bodyFat: 70 }, null],
  ['henry_oxford', woman, 1307.5],
  ['henry_oxford', { ...woman, age: 60 }, 1216.55],
  ['henry_oxford', { ...man, age: 29 }, 14.4 * 80 + 313 * 1.8 + 113],
  ['mifflin_st_jeor', { ...man, age: 18 }, 1840],
  ['mifflin_st_jeor', { ...man, age: null }, null],
  ['mifflin_st_jeor', { ...man, weight: 0 }, null],
])('%s of %o is %s', (key, figures, kcal) => {
  const result = computeFormulaBmr(formula(key), figures)
  // Both sides are cut to four decimals because binary arithmetic leaves tiny remainders; the &&
  // lets null through unconverted.
  expect(result && Number(result.toFixed(4))).toBe(kcal && Number(kcal.toFixed(4)))
})

test('missing figures are named in the order of the form', () => {
  // Body fat of 0 is as good as none, so it is named along with the nulls.
  const nothing = { sex: null, age: null, weight: null, height: null, bodyFat: 0 }
  expect(missingFormulaInputs(formula('cunningham'), nothing)).toEqual(['weight', 'bodyFat'])
  expect(missingFormulaInputs(formula('ten_haaf'), { ...nothing, age: 20 })).toEqual(['sex', 'weight', 'height'])
})
