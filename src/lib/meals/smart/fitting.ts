import { memoize } from '@/lib/base/memoize'
import type { BuilderFood } from '@/lib/nutrition/builderFoods'
import type { CandidateLine, FoodsById, MealCandidate } from './candidates'
import type { BuilderDaySpec, MealNumbers } from './dayTargets'
import { fitsKind, passesSettings } from './rules'
import { MACROS, type Macro, type MacroTarget, type SlotKind, type SmartBuilderSettings } from './settings'
import { wholePieces } from './simpleMeals'

/*
 * Fits the amounts of a day's meals to its target. Each meal is scaled to its share of the day; then all foods that
 * bring protein are made more or less together, and so are those that bring carbohydrate and fat.
 */

export interface FittedLine {
  food: BuilderFood
  /** Of `unit`, as one would measure it. */
  q: number
  unit: string
  gramsPerUnit: number
  m: MacroTarget
  fiber: number
}

export interface MealFit {
  item: MealCandidate
  lines: FittedLine[]
  t: MacroTarget
  fiber: number
  /** The meal's own numbers, and how far it misses them. */
  set?: MealNumbers
  own?: number
}

export interface DayFit {
  meals: MealFit[]
  tot: MacroTarget
  fiber: number
  /** How far the day misses its target in the macro that is off most, as a part of it. */
  worst: number
  /** The same for the meal that misses its own numbers most. */
  mealWorst: number
}

/** What a plan is built with, and what has been worked out on the way. */
export interface BuildContext {
  settings: SmartBuilderSettings
  foodsById: FoodsById
  /** How far a day may miss its target, as a part of it. */
  tol: number
  /** The recipes that the settings allow. */
  byKind: Record<SlotKind, MealCandidate[]>
  poolCache: Map<string, MealCandidate[]>
  solveCache: Map<string, DayFit>
}

export function makeBuildContext(
  settings: SmartBuilderSettings,
  catalog: MealCandidate[],
  foodsById: FoodsById,
  tolerancePct: number,
): BuildContext {
  const passing = catalog.filter((candidate) => passesSettings(candidate, settings))
  const ofKind = (kind: SlotKind) => passing.filter((candidate) => fitsKind(candidate, kind, settings))
  return {
    settings,
    foodsById,
    tol: tolerancePct / 100,
    byKind: { breakfast: ofKind('breakfast'), main: ofKind('main'), snack: ofKind('snack') },
    poolCache: new Map(),
    solveCache: new Map(),
  }
}

/** Any comparison of scores leaves out what is only rounding. */
export const EPSILON = 1e-9

/** A day within these limits is good enough to be changed for variety or a shorter shopping list. */
const MOST_OFF_DAY = 0.04
export const MOST_OFF_MEAL = 0.1

export const missOf = ({ worst, mealWorst }: DayFit) => Math.max(worst, mealWorst)
export const secondaryOf = ({ worst, meals }: DayFit) => meals.reduce((sum, { own = 0 }) => sum + own, worst)
export const isAcceptable = ({ worst, mealWorst }: DayFit) => worst <= MOST_OFF_DAY && mealWorst <= MOST_OFF_MEAL

const relativeMiss = (value: number, target: number) => Math.abs(value - target) / Math.max(target, 1)
const largestMiss = (total: MacroTarget, target: MacroTarget, macros: readonly (keyof MacroTarget)[]) =>
  Math.max(0, ...macros.map((macro) => relativeMiss(total[macro], target[macro])))

/** An amount as it is measured in a kitchen. Never nothing: every food of a meal stays in it. */
export function roundQuantity(quantity: number, { unitId, gramsPerUnit, food }: CandidateLine): number {
  if (unitId === 'g' || unitId === 'ml' || gramsPerUnit === 1) {
    return quantity >= 50 ? Math.round(quantity / 5) * 5 : Math.max(1, Math.round(quantity))
  }
  return gramsPerUnit >= 25 ? wholePieces(quantity, food) : Math.max(0.25, Math.round(quantity * 4) / 4)
}

type Role = Macro | 'none'
export type RoleSums = Record<Role, MacroTarget>

const ROLES: readonly Role[] = ['p', 'c', 'f', 'none']
const MACRO_KEYS = ['kcal', ...MACROS] as const
const zero = (): MacroTarget => ({ kcal: 0, p: 0, c: 0, f: 0 })
const noSums = (): RoleSums => ({ p: zero(), c: zero(), f: zero(), none: zero() })

function addTo(sum: MacroTarget, more: MacroTarget, factor = 1) {
  sum.kcal += more.kcal * factor
  sum.p += more.p * factor
  sum.c += more.c * factor
  sum.f += more.f * factor
}

/** What the foods of each role hold together, so that trying a factor needs no look at the foods. */
const roleSumsOf = memoize((candidate: MealCandidate): RoleSums => {
  const sums = noSums()
  for (const { role, per, quantity } of candidate.lines) addTo(sums[role ?? 'none'], per, quantity)
  return sums
})

export type Factors = Record<Macro, number>

const LEAST_FACTOR = 0.7
const FACTOR_STEP = 0.02
const FACTOR_STEPS = 30
const PASSES = 4
/** The calories count more than any macro. */
const WEIGHTS: MacroTarget = { kcal: 4, p: 1, c: 1, f: 1 }

/**
 * How much more or less there should be of the foods that bring protein, carbohydrate and fat: from 0.7 to 1.3 in steps
 * of 0.02. The squared distance to the target is a parabola in each factor, so the best step is the one next to its lowest
 * point.
 */
export function fitRoleFactors(sums: RoleSums, target: MacroTarget): Factors {
  const factors: Factors = { p: 1, c: 1, f: 1 }
  const weights = MACRO_KEYS.map((macro) => WEIGHTS[macro] / Math.max(target[macro], 1) ** 2)
  for (let pass = 0; pass < PASSES; pass++) {
    for (const role of MACROS) {
      let slope = 0
      let curve = 0
      MACRO_KEYS.forEach((macro, at) => {
        const others = MACROS.reduce(
          (sum, other) => (other === role ? sum : sum + factors[other] * sums[other][macro]),
          sums.none[macro],
        )
        slope += weights[at]! * sums[role][macro] * (target[macro] - others)
        curve += weights[at]! * sums[role][macro] ** 2
      })
      const best = curve > 0 ? (slope / curve - LEAST_FACTOR) / FACTOR_STEP : 0
      // Right between two steps the lower one holds.
      const step = Math.min(FACTOR_STEPS, Math.max(0, Math.ceil(best - 0.5 - EPSILON)))
      factors[role] = LEAST_FACTOR + FACTOR_STEP * step
    }
  }
  return factors
}

function fitLines(item: MealCandidate, scale: number, factors: Factors): MealFit {
  const t = zero()
  let fiber = 0
  const lines = item.lines.map((line): FittedLine => {
    const q = roundQuantity(line.quantity * scale * (line.role ? factors[line.role] : 1), line)
    const m = { kcal: line.per.kcal * q, p: line.per.p * q, c: line.per.c * q, f: line.per.f * q }
    addTo(t, m)
    fiber += line.fiberPer * q
    return { food: line.food, q, unit: line.unitId, gramsPerUnit: line.gramsPerUnit, m, fiber: line.fiberPer * q }
  })
  return { item, lines, t, fiber }
}

const scaleTo = (kcal: number, { total }: MealCandidate) => (total.kcal > 0 ? kcal / total.kcal : 1)

function scaledSums(items: { item: MealCandidate; scale: number }[]): RoleSums {
  const sums = noSums()
  for (const { item, scale } of items) for (const role of ROLES) addTo(sums[role], roleSumsOf(item)[role], scale)
  return sums
}

/** One meal for numbers of its own; `dev` is how far its calories or protein are off. */
export function fitToTarget(item: MealCandidate, target: MacroTarget): MealFit & { dev: number } {
  const scale = scaleTo(target.kcal, item)
  const fit = fitLines(item, scale, fitRoleFactors(scaledSums([{ item, scale }]), target))
  return { ...fit, dev: largestMiss(fit.t, target, ['kcal', 'p']) }
}

/** What all the fits of a day have in common, as the beginning of their key. */
const dayKey = memoize(({ slots, T, fixed, shares }: BuilderDaySpec): string => {
  const own = Object.entries(fixed).map(([slot, { p, c, f, mine }]) =>
    [slot, Math.round(p), Math.round(c), Math.round(f), mine.join('')].join(','),
  )
  const target = MACRO_KEYS.map((macro) => Math.round(T[macro] * 10))
  return [slots, target, own, shares.map((share) => Math.round(share * 1000))].join('|')
})

/** The day with these meals, their amounts fitted to its target. Worked out once for each combination. */
export function evaluateDay(day: BuilderDaySpec, context: BuildContext, items: readonly MealCandidate[]): DayFit {
  const key = `${dayKey(day)}|${items.map((item) => item.id).join('|')}`
  const known = context.solveCache.get(key)
  if (known) return known
  const fit = fitDay(day, items)
  context.solveCache.set(key, fit)
  return fit
}

function fitDay({ T, fixed, shares }: BuilderDaySpec, items: readonly MealCandidate[]): DayFit {
  const meals: MealFit[] = []
  const left = { ...T }
  items.forEach((item, slot) => {
    const set = fixed[slot]
    if (!set) return
    const { dev: _, ...fit } = fitToTarget(item, set)
    meals[slot] = { ...fit, set, own: largestMiss(fit.t, set, set.mine) }
    addTo(left, fit.t, -1)
  })

  const free = items.flatMap((item, slot) => (fixed[slot] ? [] : [{ item, slot, share: shares[slot] ?? 0 }]))
  if (free.length > 0) {
    const rest = {
      kcal: Math.max(left.kcal, 1),
      p: Math.max(left.p, 0),
      c: Math.max(left.c, 0),
      f: Math.max(left.f, 0),
    }
    const allShares = free.reduce((sum, { share }) => sum + share, 0) || 1
    const scaled = free.map(({ item, slot, share }) => ({
      item,
      slot,
      scale: scaleTo((rest.kcal * share) / allShares, item),
    }))
    const factors = fitRoleFactors(scaledSums(scaled), rest)
    for (const { item, slot, scale } of scaled) meals[slot] = fitLines(item, scale, factors)
  }

  const tot = zero()
  for (const { t } of meals) addTo(tot, t)
  return {
    meals,
    tot,
    fiber: meals.reduce((sum, meal) => sum + meal.fiber, 0),
    worst: largestMiss(tot, T, MACRO_KEYS),
    mealWorst: Math.max(0, ...meals.map(({ own = 0 }) => own)),
  }
}

/** What one meal of a day should hold. */
export function slotTarget({ T, fixed, shares }: BuilderDaySpec, slot: number): MacroTarget {
  const own = fixed[slot]
  if (own) return own
  const share = shares[slot] ?? 0
  return { kcal: T.kcal * share, p: T.p * share, c: T.c * share, f: T.f * share }
}
