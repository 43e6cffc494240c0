import { EMPTY_MACROS, type MacroTotals } from './editorPlan'
import { addMacros, computeLineMacros } from './lineMacros'
import type { RecipeServingLine } from './recipeInput'
import { solveLinearSystem } from './solveLinearSystem'

/*
 * Changes the quantities of a recipe so that a serving comes to the macros that the coach types. Foods that are mostly
 * of one macro are scaled together; afterwards whole grams are corrected until the targets are met or nothing can move.
 */

/** A target of 0 or less counts as not set. */
export interface MacroTargets {
  calories: number | null
  protein: number | null
  carbs: number | null
  fats: number | null
}

export interface FitResult {
  /** One for each line. */
  quantities: number[]
  totals: MacroTotals
  changed: boolean[]
}

/** How far a line may move from its serving. */
const LOWEST_FACTOR = 0.3
const HIGHEST_FACTOR = 3
/** Calories weigh more than a macro: they are what a coach looks at first. */
const CALORIE_WEIGHT = 4
const MACRO_WEIGHT = 1
/** Pulls the groups towards one common factor where the targets leave them open. */
const SPREAD_PENALTY = 0.02
const CORRECTION_PASSES = 3
const CALORIE_TOLERANCE = 5
/** Less than so many units are too few to balance calories with. */
const SMALLEST_BALANCING_QUANTITY = 30
const MISS_TOLERANCE = 0.05
const IMPLIED_CALORIES_TOLERANCE = 0.15

const GROUP_MACROS = ['protein', 'carbs', 'fats'] as const
type GroupMacro = (typeof GROUP_MACROS)[number]
type Group = GroupMacro | 'free'

const isSet = (target: number | null): target is number => target !== null && target > 0
const clamp = (value: number, min: number, max: number) => Math.min(max, Math.max(min, value))

/** The macro that gives most of a food's energy. */
function dominantMacro({ nutrientsPerGram }: RecipeServingLine['food']): GroupMacro {
  const { proteinPerG = 0, carbsPerG = 0, fatsPerG = 0 } = nutrientsPerGram ?? {}
  const [protein, carbs, fats] = [proteinPerG * 4, carbsPerG * 4, fatsPerG * 9]
  if (protein >= carbs && protein >= fats) return 'protein'
  return carbs >= fats ? 'carbs' : 'fats'
}

const isWeighed = (unitId: string) => unitId === 'g' || unitId === 'ml'

/** Whole grams where a macro must be met, else as somebody would weigh them; pieces in halves. */
function roundFittedQuantity(quantity: number, unitId: string, locked: boolean): number {
  if (!isWeighed(unitId)) return Math.round(quantity * 2) / 2
  return locked || quantity < 50 ? Math.round(quantity) : Math.round(quantity / 5) * 5
}

interface FittedLine extends RecipeServingLine {
  group: Group
  floor: number
  ceiling: number
}

const macrosAt = ({ food, unitId }: RecipeServingLine, quantity: number) => computeLineMacros(food, unitId, quantity)

const sumMacros = (lines: RecipeServingLine[], quantities: number[]): MacroTotals =>
  lines.map((line, index) => macrosAt(line, quantities[index]!)).reduce(addMacros, { ...EMPTY_MACROS })

/** Null without lines or without a target. */
export function fitRecipeToMacros(servingLines: RecipeServingLine[], targets: MacroTargets): FitResult | null {
  const targeted = GROUP_MACROS.filter((macro) => isSet(targets[macro]))
  if (servingLines.length === 0 || (targeted.length === 0 && !isSet(targets.calories))) return null

  const lines = servingLines.map((line): FittedLine => {
    const macro = dominantMacro(line.food)
    return {
      ...line,
      group: targeted.includes(macro) ? macro : 'free',
      floor: LOWEST_FACTOR * line.quantity,
      ceiling: HIGHEST_FACTOR * line.quantity,
    }
  })
  const factors = groupFactors(lines, targets, targeted)
  const quantities = lines.map((line) => {
    const scaled = line.quantity * clamp(factors.get(line.group) ?? 1, LOWEST_FACTOR, HIGHEST_FACTOR)
    return roundFittedQuantity(clamp(scaled, line.floor, line.ceiling), line.unitId, line.group !== 'free')
  })
  for (let pass = 0; pass < CORRECTION_PASSES; pass++) {
    for (const macro of targeted) correctMacro(lines, quantities, macro, targets[macro]!)
    if (isSet(targets.calories)) correctCalories(lines, quantities, targets.calories)
  }
  return {
    quantities,
    totals: sumMacros(lines, quantities),
    changed: lines.map((line, index) => quantities[index] !== line.quantity),
  }
}

/** By weighted least squares: each target asks that what the groups contribute to it adds up to it. */
function groupFactors(lines: FittedLine[], targets: MacroTargets, targeted: GroupMacro[]): Map<Group, number> {
  const groups = ([...GROUP_MACROS, 'free'] as const).filter((group) => lines.some((line) => line.group === group))
  const contributions = groups.map((group) => {
    const ofGroup = lines.filter((line) => line.group === group)
    return sumMacros(
      ofGroup,
      ofGroup.map((line) => line.quantity),
    )
  })
  const wanted = [...(isSet(targets.calories) ? (['calories'] as const) : []), ...targeted]
  const equations = wanted
    .map((macro) => ({
      weight: macro === 'calories' ? CALORIE_WEIGHT : MACRO_WEIGHT,
      shares: contributions.map((totals) => totals[macro] / targets[macro]!),
    }))
    .filter(({ shares }) => shares.some((share) => share !== 0))
  if (equations.length === 0) return new Map()

  const sumOf = (term: (equation: (typeof equations)[number]) => number) =>
    equations.reduce((sum, equation) => sum + equation.weight * term(equation), 0)
  const penalty = (one: number, other: number) =>
    groups.length > 1 ? SPREAD_PENALTY * (Number(one === other) - 1 / groups.length) : 0
  const matrix = groups.map((_row, one) =>
    groups.map((_column, other) => sumOf(({ shares }) => shares[one]! * shares[other]!) + penalty(one, other)),
  )
  const factors = solveLinearSystem(
    matrix,
    groups.map((_group, index) => sumOf(({ shares }) => shares[index]!)),
  )
  return new Map(factors?.map((factor, index) => [groups[index]!, factor]))
}

/** The macro's own group closes the gap that is left. */
function correctMacro(lines: FittedLine[], quantities: number[], macro: GroupMacro, target: number) {
  const amounts = lines.map((line, index) => macrosAt(line, quantities[index]!)[macro])
  const total = amounts.reduce((sum, amount) => sum + amount, 0)
  const ofGroup = amounts.reduce((sum, amount, index) => sum + (lines[index]!.group === macro ? amount : 0), 0)
  const factor = (target - (total - ofGroup)) / ofGroup
  if (ofGroup <= 0 || !Number.isFinite(factor)) return
  lines.forEach((line, index) => {
    if (line.group !== macro) return
    const scaled = quantities[index]! * clamp(factor, 0, HIGHEST_FACTOR)
    quantities[index] = roundFittedQuantity(clamp(scaled, line.floor, line.ceiling), line.unitId, true)
  })
}

/** One line balances the calories: of those that no macro holds, the one richest in carbohydrate. */
function correctCalories(lines: FittedLine[], quantities: number[], target: number) {
  const difference = sumMacros(lines, quantities).calories - target
  if (Math.abs(difference) <= CALORIE_TOLERANCE) return
  const candidates = lines
    .map((line, index) => ({ line, index, perUnit: macrosAt(line, 1) }))
    .filter(({ index }) => quantities[index]! >= SMALLEST_BALANCING_QUANTITY)
  const free = candidates.filter(({ line }) => line.group === 'free')
  const carbShare = ({ perUnit }: (typeof candidates)[number]) =>
    perUnit.calories === 0 ? 0 : perUnit.carbs / perUnit.calories
  const [balancing] = (free.length ? free : candidates).toSorted((one, other) => carbShare(other) - carbShare(one))
  if (!balancing || balancing.perUnit.calories <= 0) return
  const { line, index, perUnit } = balancing
  quantities[index] = Math.round(clamp(quantities[index]! - difference / perUnit.calories, 0, line.ceiling))
}

export interface TargetMiss {
  macro: keyof MacroTargets
  target: number
  fitted: number
}

/** The targets that the ingredients can't reach. */
export const findTargetMisses = (targets: MacroTargets, totals: MacroTotals): TargetMiss[] =>
  (['calories', ...GROUP_MACROS] as const).flatMap((macro) => {
    const target = targets[macro]
    if (!isSet(target) || Math.abs(totals[macro] - target) <= MISS_TOLERANCE * target) return []
    return [{ macro, target, fitted: totals[macro] }]
  })

/** What the typed macros come to, where that contradicts the typed calories. A macro left open can fill a gap. */
export function impliedCalories({ calories, protein, carbs, fats }: MacroTargets): number | null {
  const implied = Math.round((protein ?? 0) * 4 + (carbs ?? 0) * 4 + (fats ?? 0) * 9)
  if (!implied || !calories) return null
  const isOpen = [protein, carbs, fats].some((target) => !isSet(target))
  const difference = isOpen ? implied - calories : Math.abs(implied - calories)
  return difference > IMPLIED_CALORIES_TOLERANCE * calories ? implied : null
}

/** "150g", "1.5 slice": without the weight that some units have in brackets. */
export function formatFitQuantity({ food, unitId }: RecipeServingLine, quantity: number): string {
  if (isWeighed(unitId)) return `${quantity}${unitId}`
  const name = food.servingUnits.find((unit) => unit.unitId === unitId)?.displayName ?? unitId
  return `${quantity} ${name.replace(/(?<!\s)\s*\(~[^()]*\)/, '')}`
}

/** The serving as it is, from its grams. */
export const servingTotals = (lines: RecipeServingLine[]): Omit<MacroTotals, 'fiber'> => {
  const sum = (perGram: 'caloriesPerG' | 'proteinPerG' | 'carbsPerG' | 'fatsPerG') =>
    lines.reduce((total, { food, unitId, quantity }) => {
      const unit = food.servingUnits.find((one) => one.unitId === unitId) ?? food.servingUnits[0]
      return total + quantity * (unit?.gramsPerUnit ?? 1) * food.nutrientsPerGram[perGram]
    }, 0)
  return {
    calories: sum('caloriesPerG'),
    protein: sum('proteinPerG'),
    carbs: sum('carbsPerG'),
    fats: sum('fatsPerG'),
  }
}
