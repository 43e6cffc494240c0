/*
 * Follows a client's figures from what is on file into the form's texts, back to metric numbers,
 * and on to the energy need and the record to be saved. Rounding is the main concern, since each
 * stage works with what the one before has rounded.
 */
import { expect, test } from 'vitest'
import { BMR_FORMULAS, computeFormulaBmr } from './bmr'
import { bmrFiguresOf, bmrInputsOf, calculationToSave, energyNeedOf } from './bmrForm'
import { EMPTY_BMR_INPUTS } from './energy'

const onFile = { gender: 'male', age: 30, heightCm: 180, weightKg: 80, bodyFat: 15.04 }

test('what is on file fills the form in the units of the client, and is kept in metric ones', () => {
  const imperial = bmrInputsOf(onFile, 'imperial')
  expect(imperial).toEqual({
    sex: 'male',
    age: '30',
    heightFeet: '5',
    heightInches: '10.9',
    weight: '176.4',
    bodyFat: '15',
  })
  // The height is compared loosely because inches are rounded to a tenth: 5 ft 10.9 in comes back
  // as about 180.09 cm.
  const { height, ...figures } = bmrFiguresOf({ ...EMPTY_BMR_INPUTS, ...imperial }, 'imperial')
  expect(height).toBeCloseTo(180, 0)
  expect(figures).toMatchObject({ weight: 80.01, age: 30 })
  // A gender that the formulas don't know is left out of the form, like a missing value.
  expect(bmrInputsOf({ gender: 'other', age: null, weightKg: null, bodyFat: null }, 'metric')).toEqual({})
  // Feet alone are enough: 72 inches × 2.54.
  expect(bmrFiguresOf({ ...EMPTY_BMR_INPUTS, heightFeet: '6' }, 'imperial').height).toBe(182.88)
})

test('a deficit of a fifth is kept with all that it was made of', () => {
  const formula = BMR_FORMULAS[0]!
  const figures = bmrFiguresOf({ ...EMPTY_BMR_INPUTS, ...bmrInputsOf(onFile, 'metric') }, 'metric')
  const need = energyNeedOf(computeFormulaBmr(formula, figures), 1.55, -20)!
  // 1780 × 1.55 = 2759, and 80% of that is 2207.2, rounded to 2207.
  expect(need).toEqual({ bmr: 1780, tdee: 2759, target: 2207 })
  const settings = { clientId: 'c', orgId: 'o', formula, figures, system: 'metric', level: 'lightly_active' } as const
  // The 15.04% on file became 15 in the form, so the lean mass is 80 × 0.85 = 68.
  expect(calculationToSave(need, { ...settings, pal: 1.55, percent: -20, notes: '' })).toMatchObject({
    inputs_json: { gender: 'male', body_fat: 15, lean_mass: 68, unit_system: 'metric' },
    goal_type: 'deficit_20',
    goal_adjustment: -552,
    adjusted_tdee: 2207,
    notes: null,
  })
})

test('a half kilocalorie is rounded up, also where binary numbers fall short of it', () => {
  // The exact products are 1552.5 here and 1483.5 below.
  expect(energyNeedOf(1125, 1.38, 0)?.tdee).toBe(1553)
  expect(energyNeedOf(1290, 1, 15)?.target).toBe(1484)
})
