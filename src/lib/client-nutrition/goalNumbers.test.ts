/*
 * Checks what a typed goal form comes to: its numbers, its conversion between grams and percent,
 * and the messages about it. Each case starts from the empty form and names only the fields it is
 * about. Messages are asked for through one helper with a neutral context, so a warning or note
 * turns up only where a case supplies what it depends on.
 */
import { describe, expect, test } from 'vitest'
import { computeMacroGoal, type GoalContext, switchMacroMode, validateMacroGoal } from './goalNumbers'
import { EMPTY_GOAL_FORM, type NutritionGoal, type NutritionGoalForm } from './nutritionGoal'

const formOf = (changes: Partial<NutritionGoalForm>): NutritionGoalForm => ({ ...EMPTY_GOAL_FORM, ...changes })
const macros = formOf({ level: 'full_macros', protein: '50', carbs: '50', fats: '20' })
const inPercent = (protein: string, carbs: string, fats: string) =>
  formOf({
    level: 'full_macros',
    mode: 'percent',
    calories: '2000',
    proteinPct: protein,
    carbsPct: carbs,
    fatsPct: fats,
  })

/**
 * Without body weight, current goal and start date, neither the g/kg warning nor a note can arise;
 * a case passes the ones it needs.
 */
const messagesOf = (form: NutritionGoalForm, context: Partial<GoalContext> = {}) =>
  validateMacroGoal(form, {
    basis: 'eu',
    bodyWeight: null,
    current: null,
    startDate: null,
    // The angle brackets prove that a date in a message went through the given formatter.
    formatDate: (day) => `<${day}>`,
    ...context,
  })

test('the calories of full macros leave out the fibre where it is counted among the carbs', () => {
  const withFiber = { ...macros, fiberOn: true, fiber: '10' }
  // 4 × 50 + 4 × 50 + 9 × 20 = 580.
  expect(computeMacroGoal(macros, 'us').calories).toBe(580)
  expect(computeMacroGoal(withFiber, 'eu').calories).toBe(580)
  // On the 'us' basis 10 of the 50 g are fibre, so 40 g count: 200 + 160 + 180 = 540. The carbs
  // are still reported as typed.
  expect(computeMacroGoal(withFiber, 'us')).toMatchObject({ calories: 540, carbs: 50, fiber: 10 })
  // The share is taken from the typed 50 g, not from the 40 g that count.
  expect(computeMacroGoal(withFiber, 'us').pct.carbs).toBeCloseTo((50 * 4 * 100) / 540)
  expect(computeMacroGoal({ ...macros, fats: '' }, 'us')).toMatchObject({ calories: null, protein: 50, fats: null })
})

test('grams and percent can be switched to and fro, and the percents always add up', () => {
  const percents = switchMacroMode(macros, 'percent', 'eu')
  // The shares are 34.48, 34.48 and 31.03, which would round to 99 in sum; carbs take the missing
  // point.
  expect(percents).toMatchObject({ mode: 'percent', calories: '580', proteinPct: '34', carbsPct: '35', fatsPct: '31' })
  // Whole percents don't lead back to the exact grams: 34% of 580 kcal is 49.3 g of protein.
  expect(switchMacroMode(percents, 'grams', 'eu')).toMatchObject({ protein: '49', carbs: '51', fats: '20' })
  expect(switchMacroMode({ ...macros, carbs: '' }, 'percent', 'eu')).toMatchObject({ calories: '', proteinPct: '' })
})

describe('what is said about a goal', () => {
  test.each<[string, NutritionGoalForm, string[]]>([
    ['empty', formOf({}), ['Fill in calories.']],
    [
      'without calories and protein in percent',
      formOf({ level: 'calories_protein', mode: 'percent', fiberOn: true }),
      ['Fill in calories, protein %, fiber.'],
    ],
    ['of 0 kcal', formOf({ calories: '0' }), ['Calories must be more than 0.']],
    ['of less than a whole', inPercent('30', '40', '25'), ['The three add up to 95%. They must add up to 100%.']],
    ['of a whole', inPercent('30', '45', '25'), []],
    [
      'with more protein than calories',
      formOf({ level: 'calories_protein', calories: '1000', protein: '275' }),
      ['Protein gives more calories than the goal.'],
    ],
  ])('a goal %s', (_case, form, errors) => expect(messagesOf(form).errors).toEqual(errors))

  test('much protein is a warning, by the calories and by the body weight', () => {
    const goal = (protein: string, calories = '2400') => formOf({ level: 'calories_protein', calories, protein })
    const warningsAt = (protein: string) => messagesOf(goal(protein), { bodyWeight: 80 }).warnings
    expect(warningsAt('264')).toEqual([])
    // 265 g at 80 kg is 3.3125, which one decimal would show as the limit itself.
    expect(warningsAt('265')).toEqual(['Protein is 3.31 g/kg, above 3.3 g/kg.'])
    expect(warningsAt('270')).toEqual(['Protein is 3.4 g/kg, above 3.3 g/kg.'])
    // 150 g give 600 kcal: over half of 900, yet not over the whole, so it is no error.
    expect(messagesOf(goal('150', '900')).warnings).toEqual([
      'Protein is more than half of the calories.',
      'Calories are below 1,000.',
    ])
  })

  test('a later start and macros that are given up are told', () => {
    const current = { level: 'full_macros' } as NutritionGoal
    const notes = (form: NutritionGoalForm, startDate: string | null) => messagesOf(form, { current, startDate }).notes
    expect(notes(macros, '2026-03-01')).toEqual([
      'The current goal stays until <2026-02-28>, then this one takes over.',
    ])
    // Of the planned days, the last one before the start counts; the one in April comes later and
    // plays no part.
    const planned = { current, startDate: '2026-03-01', scheduled: ['2026-02-10', '2026-02-20', '2026-04-01'] }
    expect(messagesOf(macros, planned).notes).toEqual([
      'The goal planned for <2026-02-20> stays until <2026-02-28>, then this one takes over.',
    ])
    expect(notes(formOf({}), null)).toEqual(['Protein, carbs and fat will no longer be tracked from the start date.'])
    expect(notes(formOf({ level: 'calories_protein' }), null)).toEqual([
      'Carbs and fat will no longer be tracked from the start date.',
    ])
  })
})
