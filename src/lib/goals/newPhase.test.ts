/*
 * Checks how the new phase editor turns typed nutrition and targets into changes, texts and
 * refusals. Each test builds its input with `typed`, which starts from the values in force and
 * lays the coach's entries over them, so that a case names only what was typed. The results then
 * come from the real functions, with no mocks.
 */
import { expect, test } from 'vitest'
import type { NutritionGoal } from '@/lib/client-nutrition/nutritionGoal'
import type { TargetDay } from '@/lib/training-log/statistics'
import {
  buildPhaseChanges,
  goalNow,
  type NewPhaseTyped,
  type NutritionNumbers,
  nutritionChangeTexts,
  phaseProblem,
  shownNutrition,
  targetChangeTexts,
  targetsNow,
} from './newPhase'

/**
 * The calories follow from the macros: 150 × 4 + 200 × 4 + 60 × 9 = 1940. The 30 g of fibre are
 * not in that sum, but on the `us` basis they raise the carbs shown to 230.
 */
const fullMacros = {
  level: 'full_macros',
  values: { calories: 1940, protein: 150, carbs: 200, fats: 60, fiber: 30 },
} as NutritionGoal
/**
 * Steps are whole steps here, and `targetsNow` turns them into 8 and 12 thousand. Sleep is left
 * out and becomes a range of two nulls.
 */
const today: TargetDay = {
  date: '2026-03-10',
  steps: { min: 8000, max: 12_000 },
  water: { min: 2.5, max: null },
  cardio: { minutes_per_week: 90, minutes_max_per_week: 110, sessions_per_week: 3 },
}

/**
 * Overrides use the units of the editor: steps in thousands, carbs on the display basis. A range
 * given in `targets` replaces the whole range, so both bounds must be named.
 */
function typed(goal: NutritionGoal | null, nutrition: Partial<NutritionNumbers> = {}, targets = {}, material = {}) {
  const now = goalNow(goal, 'us')
  const inForce = targetsNow(today)
  return {
    goal: now,
    nutrition: { ...now.numbers, ...nutrition },
    targets: { ...inForce, ...targets },
    targetsNow: inForce,
    sessionsPerWeek: 3,
    material,
  } satisfies NewPhaseTyped
}

test('nothing typed changes nothing, and full macros give the calories without the fibre', () => {
  const untouched = typed(fullMacros)
  expect(buildPhaseChanges(untouched)).toEqual({})
  expect(phaseProblem(untouched)).toBe(null)
  expect(shownNutrition(untouched.goal, untouched.nutrition)).toEqual({
    calories: 1940,
    protein: 150,
    carbs: 230,
    fats: 60,
  })
})

// `goalNow` rounds the grams to 150, 200 and 67, and what is typed is compared with those.
// Compared with the stored 150.4, an untouched protein of 150 would count as a change.
test('a goal in fractions of grams does not change by being shown in whole ones', () => {
  const values = { calories: 2003, protein: 150.4, carbs: 200.4, fats: 66.7, fiber: null }
  expect(buildPhaseChanges(typed({ ...fullMacros, values }))).toEqual({})
})

// The level follows from what is filled in: no protein means calories, protein without both other
// macros means calories and protein, and all three mean full macros, which are stored without
// calories.
test.each([
  [{ calories: 2000 }, { level: 'calories', calories: 2000, fiber: null }],
  [
    { calories: 2000, protein: 150 },
    { level: 'calories_protein', calories: 2000, protein: 150, fiber: null },
  ],
  [
    { protein: 150, carbs: 200, fats: 60 },
    { level: 'full_macros', protein: 150, carbs: 200, fats: 60, fiber: null },
  ],
])('without a goal, %j says how much is tracked', (nutrition, goal) => {
  expect(buildPhaseChanges(typed(null, nutrition))).toEqual({ nutrition_goal: goal })
})

// The typed 2000 gives way to 600 + 800 + 540 = 1940. With no earlier calories there is no
// difference to tell, so the text gives the number itself.
test('a first goal with all macros tells the calories that follow from them, whatever was typed before', () => {
  const { goal, nutrition } = typed(null, { calories: 2000, protein: 150, carbs: 200, fats: 60 })
  expect(nutritionChangeTexts(goal, nutrition)[0]).toBe('Calories 1,940 kcal')
})

test('targets are stored in steps, and an emptied text clears minutes but keeps the sessions', () => {
  // 9.5 thousand is stored as 9500. The blank cardio text is trimmed before it is compared with
  // "90-110", so it counts as a change.
  const changed = typed(fullMacros, { protein: 170 }, { steps: { min: 9.5, max: null }, cardio: ' ' })
  expect(buildPhaseChanges(changed)).toEqual({
    nutrition_goal: { level: 'full_macros', protein: 170, carbs: 230, fats: 60, fiber: 30 },
    steps: { min: 9500, max: null },
    cardio: { minutes_per_week: null, minutes_max_per_week: null, sessions_per_week: 3 },
  })
  // 20 g more protein at 4 kcal a gram makes the 80 kcal, although no calories were typed.
  expect(nutritionChangeTexts(changed.goal, changed.nutrition)).toEqual(['Calories +80 kcal', 'Protein 150 → 170'])
  expect(targetChangeTexts(changed.targetsNow, changed.targets)).toEqual(['Steps 8-12k → 9,5k', 'Cardio 90-110 → —'])
})

/**
 * A calendar run needs days, so three sessions a week don't make it complete.
 */
const run = { run_mode: 'calendar', days: [], sessions_per_week: 3, progression_basis: 'week' }
// Each case breaks one rule and leaves the rest as it was, because `phaseProblem` reports only the
// first problem: nutrition, then ranges, cardio and the program. Carbs alone count as a goal of
// calories, so the missing calories are named before the missing macros.
test.each([
  ['carbs alone', typed(null, { carbs: 100 }), 'Nutrition goal: calories must be more than 0.'],
  [
    'what a goal of calories would drop',
    typed(null, { calories: 2000, carbs: 100 }),
    'Nutrition goal: protein, carbs and fat are all needed.',
  ],
  ['a macro missing', typed(fullMacros, { fats: null }), 'Nutrition goal: protein, carbs and fat are all needed.'],
  ['steps not in thousands', typed(null, {}, { steps: { min: 8000, max: 9000 } }), 'Steps: enter a low-to-high range.'],
  ['a reversed range', typed(null, {}, { water: { min: 3, max: 2 } }), 'Water: enter a low-to-high range.'],
  [
    'reversed minutes',
    typed(null, {}, { cardio: '110-90' }),
    'Cardio: one number (90) or a range (90-110), low to high.',
  ],
  [
    'a program without days',
    typed(null, {}, {}, { program_template_id: 'p', run }),
    'Program: pick at least one day, or choose In order.',
  ],
])('%s is refused', (_case, phase, problem) => {
  expect(phaseProblem(phase)).toBe(problem)
})
