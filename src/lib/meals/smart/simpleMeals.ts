/*
 * Builds meals from templates by solving for the grams of three main foods, so that together with
 * the fixed foods they reach the target's protein, carbohydrate and fat. That is three linear
 * equations with three unknowns, solved by Cramer's rule. The grams are then rounded to whole
 * grams or to pieces, so the meal's total is taken from the finished lines and can differ from the
 * target. The foods must already be in the map.
 */
import { SIMPLE_MEALS, type SimpleMealTemplate } from '@/data/meals/simpleMeals'
import {
  allergensOfLines,
  type CandidateLine,
  candidateLine,
  candidateTotals,
  type FoodsById,
  type MealCandidate,
} from './candidates'
import { MACROS, type Macro, type MacroTarget } from './settings'

/** Every food that the simple meals need, to be loaded before they can be built. */
export const SIMPLE_MEAL_FOOD_IDS: string[] = [
  ...new Set(SIMPLE_MEALS.flatMap(({ p, c, f, fixed }) => [p, c, f, ...fixed].map(({ id }) => id))),
]

/**
 * Built from the name alone, so a template keeps its id whatever its amounts, and names must be
 * unique.
 */
export const simpleMealId = (name: string) => `simple:${name}`

type Row = [number, number, number]
type Matrix = [Row, Row, Row]

const determinant = ([[a, b, c], [d, e, f], [g, h, i]]: Matrix) =>
  a * (e * i - f * h) - b * (d * i - f * g) + c * (d * h - e * g)

/** The meal with the amounts that reach the target's macros. Null when a food is missing or no amounts would do. */
export function buildSimpleMeal(
  template: SimpleMealTemplate,
  target: MacroTarget,
  foods: FoodsById,
): MealCandidate | null {
  const mains = [template.p, template.c, template.f].map(({ id }) => foods.get(id))
  const extras = template.fixed.map(({ id }) => foods.get(id))
  // The non-null assertions in gramsOf and lineOf rely on this check.
  if (![...mains, ...extras].every((food) => food !== undefined)) return null

  const gramsOf = (food: (typeof mains)[number], macro: Macro) => {
    const { proteinPerG, carbsPerG, fatsPerG } = food!.nutrientsPerGram
    return { p: proteinPerG, c: carbsPerG, f: fatsPerG }[macro]
  }
  // One row per macro, one column per main food.
  const matrix = MACROS.map((macro) => mains.map((food) => gramsOf(food, macro))) as unknown as Matrix
  // What the fixed foods leave over: of 40 g protein, 50 g of a food with 0.1 per gram leaves 35.
  // It can fall below zero.
  const wanted = MACROS.map((macro) =>
    template.fixed.reduce((left, { grams }, at) => left - grams * gramsOf(extras[at], macro), target[macro]),
  )
  const whole = determinant(matrix)
  // Near zero, the foods' macros are too alike for a single solution, and the division would blow
  // up.
  if (Math.abs(whole) < 1e-9) return null
  const amounts = mains.map((_, column) => {
    const replaced = matrix.map((row, at) => row.with(column, wanted[at]!)) as unknown as Matrix
    // A negative amount becomes 0 without solving the others again, so such a meal misses its
    // target.
    return Math.max(0, determinant(replaced) / whole)
  })

  const lines = [
    ...[template.p, template.c, template.f].map((main, at) => ({ ...main, grams: amounts[at]! })),
    ...template.fixed,
  ].flatMap(({ id, grams, unit }) => lineOf(foods, id, grams, unit) ?? [])
  const total = candidateTotals(lines)
  if (total.kcal <= 0) return null
  return {
    id: simpleMealId(template.name),
    name: template.name,
    kinds: [template.kind],
    lines,
    simple: true,
    meta: {
      minutes: null,
      ingredients: lines.length,
      mealPrep: false,
      noCook: false,
      budget: true,
      tags: [],
      allergens: allergensOfLines(lines),
      isCoachOwn: false,
    },
    total,
  }
}

function lineOf(foods: FoodsById, id: string, grams: number, unitId?: string): CandidateLine | null {
  const food = foods.get(id)!
  // Must come before the rounding to pieces, which would turn almost nothing into a whole piece.
  if (grams < 1) return null
  const unit = food.servingUnits.find((one) => one.unitId === unitId && one.gramsPerUnit > 1)
  if (!unit) return candidateLine(food, Math.round(grams), 'g')
  // 130 g at 50 g a piece is 2.6 pieces: 2.5 for fruit, 3 for other foods.
  return candidateLine(food, wholePieces(grams / unit.gramsPerUnit, food), unit.unitId)
}

/** Fruit can be halved, an egg can't. */
export const wholePieces = (pieces: number, { categoryV2, category }: { categoryV2?: string; category: string }) =>
  (categoryV2 || category) === 'fruit' ? Math.max(0.5, Math.round(pieces * 2) / 2) : Math.max(1, Math.round(pieces))
