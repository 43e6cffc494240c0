/*
 * Turns the texts of a goal form into numbers, and those numbers into messages for whoever edits
 * the goal. Validation and the switch between grams and percent both go through the same
 * computation, so they agree on calories and shares. A missing text becomes null and stays null in
 * whatever depends on it, which keeps "not filled in" apart from 0. Carbohydrate stays as typed
 * here; fibre is taken out of it only while calories are counted.
 */
import { type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { formatSigned } from '@/lib/base/signed'
import type { CarbDisplayBasis } from '@/lib/settings/orgSettings'
import { parseNonNegative } from './energy'
import {
  caloriesFromMacros,
  effectiveGoalMode,
  type GoalMode,
  KCAL_PER_GRAM,
  LEVEL_MACROS,
  MACRO_LABELS,
  type Macro,
  type NutritionGoal,
  type NutritionGoalForm,
  roundedText,
} from './nutritionGoal'

/** What the texts of a goal form come to; null where something is missing. */
export interface GoalNumbers extends Record<Macro, number | null> {
  calories: number | null
  fiber: number | null
  /** Percent of the calories. */
  pct: Record<Macro, number | null>
}

/** The carbohydrate stays on the display basis, as it is typed. */
export function computeMacroGoal(form: NutritionGoalForm, basis: CarbDisplayBasis): GoalNumbers {
  const tracked = LEVEL_MACROS[form.level]
  const fiber = form.fiberOn ? parseNonNegative(form.fiber) : null
  const none = { protein: null, carbs: null, fats: null }
  // Macros outside the level keep these nulls, even if the form still holds texts for them.
  const numbers: GoalNumbers = { calories: parseNonNegative(form.calories), ...none, fiber, pct: { ...none } }

  if (effectiveGoalMode(form) === 'percent') {
    for (const macro of tracked) {
      const percent = parseNonNegative(form[`${macro}Pct`])
      numbers.pct[macro] = percent
      // Without calories the percent is still reported, but its grams stay null. The grams aren't
      // rounded: 31% of 580 kcal is 19.98 g of fat.
      if (numbers.calories !== null && percent !== null) {
        numbers[macro] = (numbers.calories * percent) / 100 / KCAL_PER_GRAM[macro]
      }
    }
    return numbers
  }

  for (const macro of tracked) numbers[macro] = parseNonNegative(form[macro])
  if (form.level === 'full_macros') {
    const { protein, carbs, fats } = numbers
    const isComplete = protein !== null && carbs !== null && fats !== null
    // Calories left in the form by another level or mode are overwritten here. One missing macro
    // makes them null, since a partial sum would pass for the total.
    numbers.calories = isComplete ? caloriesFromMacros({ protein, carbs, fats, fiber }, basis) : null
  }
  for (const macro of tracked) {
    const grams = numbers[macro]
    // Leaves out null as well as 0 calories, which would divide by zero.
    if (grams !== null && numbers.calories) {
      // Uses the typed carbs, so where fibre is counted among them the shares can add up to more
      // than 100.
      numbers.pct[macro] = (grams * KCAL_PER_GRAM[macro] * 100) / numbers.calories
    }
  }
  return numbers
}

const wholeText = (value: number | null) => (value === null ? '' : roundedText(value))

/** The same goal typed the other way: in percent of the calories, or in grams. */
export function switchMacroMode(form: NutritionGoalForm, mode: GoalMode, basis: CarbDisplayBasis): NutritionGoalForm {
  if (form.level === 'calories' || form.mode === mode) return { ...form, mode }
  // Has to read the old form: the computation goes by the form's mode, and the texts of the new
  // mode aren't filled yet.
  const { calories, pct, ...grams } = computeMacroGoal(form, basis)
  const next = { ...form, mode }
  if (mode === 'grams') {
    // Only the macros of the level are written; texts of the others stay as they were.
    for (const macro of LEVEL_MACROS[form.level]) next[macro] = wholeText(grams[macro])
    return next
  }
  // Unknown calories leave the text that is there.
  if (calories !== null) next.calories = wholeText(calories)
  next.proteinPct = wholeText(pct.protein)
  if (form.level === 'full_macros') {
    next.fatsPct = wholeText(pct.fats)
    next.carbsPct = wholeText(pct.carbs)
    // Three shares of 33.3 round to 33 each, so carbs become 34. Protein at 50.5 and fat at 49.5
    // round to 101 together, where the lower bound keeps carbs at 0.
    if (pct.protein !== null && pct.fats !== null && pct.carbs !== null) {
      // The three must add up, which their own rounded shares need not.
      next.carbsPct = String(Math.max(0, 100 - Number(next.proteinPct) - Number(next.fatsPct)))
    }
  }
  return next
}

/** Errors keep a goal from being saved; warnings and notes don't. */
export interface GoalMessages {
  errors: string[]
  warnings: string[]
  notes: string[]
}

export interface GoalContext {
  basis: CarbDisplayBasis
  /** Kilograms. */
  bodyWeight: number | null
  /** The version in force. */
  current: NutritionGoal | null
  /** Null for a start today. */
  startDate: IsoDay | null
  /** The first days of goals that are planned already. */
  scheduled?: IsoDay[]
  formatDate: (day: IsoDay) => string
}

/** More than anybody has been shown to gain from. */
const MAX_PROTEIN_PER_KG = 3.3

export function validateMacroGoal(form: NutritionGoalForm, context: GoalContext): GoalMessages {
  const numbers = computeMacroGoal(form, context.basis)
  const { calories, protein, pct } = numbers
  const errors: string[] = []
  const warnings: string[] = []

  const missing = missingFields(form)
  if (missing.length > 0) errors.push(`Fill in ${missing.join(', ')}.`)

  const isInPercent = effectiveGoalMode(form) === 'percent'
  // With protein alone the other two percents are null, so no sum is asked for. A percent that
  // isn't filled in is already reported as missing.
  if (isInPercent && pct.protein !== null && pct.carbs !== null && pct.fats !== null) {
    const sum = pct.protein + pct.carbs + pct.fats
    // The margin absorbs floating-point noise only: 33.3 three times makes 99.9 and is refused.
    if (Math.abs(sum - 100) > 0.01)
      errors.push(`The three add up to ${roundedText(sum, 1)}%. They must add up to 100%.`)
  }
  // Held back while fields are missing, so that the first message is about filling them in.
  if (calories !== null && calories <= 0 && missing.length === 0) errors.push('Calories must be more than 0.')

  // At 1,000 kcal, 275 g of protein give 1,100 kcal and are an error; 150 g give 600 kcal and are
  // only a warning.
  if (protein !== null && calories) {
    const kcal = protein * KCAL_PER_GRAM.protein
    if (kcal > calories) errors.push('Protein gives more calories than the goal.')
    else if (kcal > calories / 2) warnings.push('Protein is more than half of the calories.')
  }
  // 0 is left to the error above.
  if (calories !== null && calories > 0 && calories < 1000) warnings.push('Calories are below 1,000.')
  if (calories !== null && calories > 5000) warnings.push('Calories are above 5,000.')
  // An unknown weight, or one of 0, gives 0 and therefore no warning.
  const perKg = protein !== null && context.bodyWeight ? protein / context.bodyWeight : 0
  if (perKg > MAX_PROTEIN_PER_KG) {
    const ceiling = String(MAX_PROTEIN_PER_KG)
    // At one decimal, 3.31 would read "3.3 g/kg, above 3.3 g/kg".
    const ratio = roundedText(perKg, 1) === ceiling ? roundedText(perKg, 2) : roundedText(perKg, 1)
    warnings.push(`Protein is ${ratio} g/kg, above ${ceiling} g/kg.`)
  }
  return { errors, warnings, notes: changeNotes(form, context) }
}

function missingFields(form: NutritionGoalForm): string[] {
  const isInPercent = effectiveGoalMode(form) === 'percent'
  const isMissing = (text: string) => parseNonNegative(text) === null
  // Full macros in grams derive their calories, so there is no text to ask for.
  const hasOwnCalories = form.level !== 'full_macros' || isInPercent
  return [
    ...(hasOwnCalories && isMissing(form.calories) ? ['calories'] : []),
    ...LEVEL_MACROS[form.level]
      .filter((macro) => isMissing(isInPercent ? form[`${macro}Pct`] : form[macro]))
      .map((macro) => `${MACRO_LABELS[macro].toLowerCase()}${isInPercent ? ' %' : ''}`),
    ...(form.fiberOn && isMissing(form.fiber) ? ['fiber'] : []),
  ]
}

function changeNotes({ level }: NutritionGoalForm, context: GoalContext): string[] {
  const { current, startDate, scheduled = [], formatDate } = context
  if (!current) return []
  // ISO days sort as text in order of time. The filter makes a new array, so sorting leaves the
  // caller's list alone; without a start date nothing passes it.
  const planned = scheduled
    .filter((day) => startDate && day < startDate)
    .sort()
    .at(-1)
  const former = planned ? `The goal planned for ${formatDate(planned)}` : 'The current goal'
  // A start on 1 March gives 28 February as the last day of the former goal.
  const lastDay = startDate && formatDate(shiftIsoDate(startDate, -1))
  // A version without a level names no macros, so none can be reported as dropped.
  const before = current.level ? LEVEL_MACROS[current.level] : []
  const dropped = before.filter((macro) => !LEVEL_MACROS[level].includes(macro)).map((macro) => MACRO_LABELS[macro])
  // Three names become "protein, carbs and fat"; with a single one the empty first part is
  // filtered out, so no "and" appears.
  const names = [dropped.slice(0, -1).join(', '), ...dropped.slice(-1)].filter(Boolean).join(' and ').toLowerCase()
  return [
    ...(lastDay ? [`${former} stays until ${lastDay}, then this one takes over.`] : []),
    ...(names ? [`${names[0]!.toUpperCase()}${names.slice(1)} will no longer be tracked from the start date.`] : []),
  ]
}

/** "+120", "−1,200"; nothing for no change. */
export function formatChange(difference: number): string {
  // Rounded before the comparison, so that 0.4 counts as no change.
  const whole = Math.round(difference)
  return whole === 0 ? '' : formatSigned(whole)
}
