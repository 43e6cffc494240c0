import { toTenth } from '@/lib/base/numbers'
import { gramsPerUnitOf } from '@/lib/foods/servingUnits'
import type { BuilderFood, BuilderServingUnit } from './builderFoods'
import {
  type EditorPlanDay,
  EMPTY_MACROS,
  type EquivalenceMeta,
  type IngredientLine,
  type LineAlternative,
  type MacroTotals,
  type MealBlock,
  type MealOption,
  type OptionLabel,
} from './editorPlan'

/** What is needed of a food to work out macros: library foods have it, and builder foods. */
export interface MeasuredFood extends Pick<BuilderFood, 'nutrientsPerGram'> {
  servingUnits: Pick<BuilderServingUnit, 'unitId' | 'gramsPerUnit'>[]
}

/** Which option of a meal counts. */
export type OptionSelector = (meal: MealBlock) => OptionLabel

const eachMacro = (amountOf: (macro: keyof MacroTotals) => number): MacroTotals => ({
  calories: amountOf('calories'),
  protein: amountOf('protein'),
  carbs: amountOf('carbs'),
  fats: amountOf('fats'),
  fiber: amountOf('fiber'),
})

export const addMacros = (a: MacroTotals, b: MacroTotals): MacroTotals => eachMacro((macro) => a[macro] + b[macro])

/** Rounded to 0.1. */
export const scaleMacros = (totals: MacroTotals, factor: number): MacroTotals =>
  eachMacro((macro) => toTenth(totals[macro] * factor))

export function computeLineMacros(
  food: MeasuredFood | null | undefined,
  unitId: string,
  quantity: number | null | undefined,
): MacroTotals {
  const gramsPerUnit = food && gramsPerUnitOf(food, unitId)
  if (!food || !gramsPerUnit || !quantity) return { ...EMPTY_MACROS }
  const grams = quantity * gramsPerUnit
  const { caloriesPerG, proteinPerG, carbsPerG, fatsPerG, fiberPerG } = food.nutrientsPerGram
  return {
    calories: toTenth(grams * caloriesPerG),
    protein: toTenth(grams * proteinPerG),
    carbs: toTenth(grams * carbsPerG),
    fats: toTenth(grams * fatsPerG),
    fiber: toTenth(grams * fiberPerG),
  }
}

/** Whether more than 70 % of the energy comes from fat, so that every gram counts. */
export function isFatDominantFood(food: Pick<MeasuredFood, 'nutrientsPerGram'> | null | undefined): boolean {
  const { caloriesPerG = 0, fatsPerG = 0 } = food?.nutrientsPerGram ?? {}
  return caloriesPerG !== 0 && (fatsPerG * 9) / caloriesPerG > 0.7
}

/** Steps in which people measure, by the amount below which they hold. */
const GRAM_STEPS: [number, number][] = [
  [30, 2],
  [150, 5],
  [500, 10],
  [Number.POSITIVE_INFINITY, 25],
]
const MILLILITRE_STEPS: [number, number][] = [
  [50, 10],
  [150, 15],
  [500, 25],
  [Number.POSITIVE_INFINITY, 50],
]

/** A quantity as somebody would measure it, never 0. */
export function roundQuantityForUnit(
  quantity: number,
  unitId: string,
  gramsPerUnit: number,
  food?: Pick<MeasuredFood, 'nutrientsPerGram'> | null,
): number {
  const step = quantityStepFor(quantity, unitId, gramsPerUnit, food)
  return Math.round(quantity / step) * step || step
}

function quantityStepFor(
  quantity: number,
  unitId: string,
  gramsPerUnit: number,
  food?: Pick<MeasuredFood, 'nutrientsPerGram'> | null,
): number {
  const stepOf = (steps: [number, number][]) => steps.find(([below]) => quantity < below)?.[1] ?? 1
  if (unitId === 'g' || gramsPerUnit === 1) return isFatDominantFood(food) ? 1 : stepOf(GRAM_STEPS)
  if (unitId === 'ml') return stepOf(MILLILITRE_STEPS)
  return gramsPerUnit > 20 ? 0.5 : 0.25
}

export interface EquivalentAlternative {
  quantity: number
  resultMacros: MacroTotals
  isEquivalent: boolean
  /** The swap's macros less the line's. */
  deltas: MacroTotals
}

/** How much of another food replaces a line by its calories, and whether it is a fair swap. */
export function computeEquivalentAlternative(
  line: MacroTotals,
  food: MeasuredFood,
  unitId: string,
): EquivalentAlternative {
  const gramsPerUnit = gramsPerUnitOf(food, unitId)
  if (!gramsPerUnit) {
    return { quantity: 0, resultMacros: { ...EMPTY_MACROS }, isEquivalent: false, deltas: { ...EMPTY_MACROS } }
  }
  const { caloriesPerG } = food.nutrientsPerGram
  const grams = line.calories !== 0 && caloriesPerG > 0 ? line.calories / caloriesPerG : 100
  const quantity = roundQuantityForUnit(grams / gramsPerUnit, unitId, gramsPerUnit, food)
  const resultMacros = computeLineMacros(food, unitId, quantity)
  return { quantity, resultMacros, ...compareMacros(line, resultMacros) }
}

/** A swap is fair within 5 % of the calories, and 5 % or 5 g of the protein. To a line without calories nothing is. */
function compareMacros(line: MacroTotals, swap: MacroTotals) {
  const deltas = eachMacro((macro) => swap[macro] - line[macro])
  const isEquivalent =
    line.calories !== 0 &&
    Math.abs(deltas.calories) <= line.calories * 0.05 &&
    Math.abs(deltas.protein) <= Math.max(5, line.protein * 0.05)
  return { isEquivalent, deltas }
}

export const toEquivalenceMeta = ({
  isEquivalent,
  deltas,
}: Pick<EquivalentAlternative, 'isEquivalent' | 'deltas'>): EquivalenceMeta => ({
  isEquivalent,
  deltaCalories: deltas.calories,
  deltaProtein: deltas.protein,
  deltaCarbs: deltas.carbs,
  deltaFats: deltas.fats,
  deltaFiber: deltas.fiber,
})

/** How a swap compares with its line as both are now; nothing while its food is unknown. */
export function alternativeEquivalence(
  line: Pick<IngredientLine, 'computedTotals'>,
  alternative: Pick<LineAlternative, 'unitId' | 'quantity'>,
  food: MeasuredFood | null | undefined,
): Omit<EquivalentAlternative, 'quantity'> | null {
  if (!food) return null
  const resultMacros = computeLineMacros(food, alternative.unitId, alternative.quantity)
  return { resultMacros, ...compareMacros(line.computedTotals, resultMacros) }
}

export const sumLines = (lines: Pick<IngredientLine, 'computedTotals'>[]): MacroTotals =>
  lines.reduce((sum, { computedTotals }) => addMacros(sum, computedTotals), { ...EMPTY_MACROS })

export const optionTotals = ({ ingredients }: Pick<MealOption, 'ingredients'>): MacroTotals => sumLines(ingredients)

/** The option that the selector names, else A. */
export function resolveMealOption(meal: MealBlock, selector: OptionSelector): MealOption | undefined {
  const selected = selector(meal)
  const byKey = (key: OptionLabel) => meal.options.find((option) => option.optionKey === key)
  return byKey(selected) ?? byKey('A')
}

export const selectedDayIngredients = (
  day: EditorPlanDay | null | undefined,
  selector: OptionSelector,
): IngredientLine[] => (day?.mealBlocks ?? []).flatMap((meal) => resolveMealOption(meal, selector)?.ingredients ?? [])

export const dayTotals = (day: EditorPlanDay | null | undefined, selector: OptionSelector): MacroTotals =>
  sumLines(selectedDayIngredients(day, selector))

/** What the day holds when each meal's options are eaten equally often. */
export function dayAverageTotals(day: EditorPlanDay | null | undefined): MacroTotals {
  const averages = (day?.mealBlocks ?? []).map((meal) => {
    const enabled = meal.options.filter((option) => meal.optionsEnabled[option.optionKey])
    const sum = sumLines(enabled.flatMap((option) => option.ingredients))
    return eachMacro((macro) => sum[macro] / (enabled.length || 1))
  })
  return averages.reduce(addMacros, { ...EMPTY_MACROS })
}
