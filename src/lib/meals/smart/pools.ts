import { SIMPLE_MEALS } from '@/data/meals/simpleMeals'
import type { MealCandidate } from './candidates'
import type { BuilderDaySpec } from './dayTargets'
import { type BuildContext, slotTarget } from './fitting'
import { passesSettings } from './rules'
import { type MacroTarget, type MealSource, slotKind } from './settings'
import { buildSimpleMeal } from './simpleMeals'

/*
 * The meals that come into question for one slot, the most suitable first.
 */

export const POOL_SIZE = 60
/** For picking, and for changes that must suit several days at once. */
export const WIDE_POOL_SIZE = 90

function energyShares({ p, c, f }: MacroTarget) {
  const energy = 4 * p + 4 * c + 9 * f || 1
  return [(4 * p) / energy, (4 * c) / energy, (9 * f) / energy]
}

/** Recipes can be made larger or smaller, so only the proportion of their macros counts. */
function recipePool(spec: BuilderDaySpec, slot: number, size: number, context: BuildContext): MealCandidate[] {
  const kind = slotKind(spec.slots[slot]!)
  const target = slotTarget(spec, slot)
  const percent = (grams: number) => Math.round((100 * 4 * grams) / Math.max(target.kcal, 1))
  const key = `${kind}|${size}|${percent(target.p)}|${percent(target.c)}`
  const known = context.poolCache.get(key)
  if (known) return known
  const wanted = energyShares(target)
  const pool = context.byKind[kind]
    .map((candidate) => {
      const distance = energyShares(candidate.total).reduce((sum, share, at) => sum + Math.abs(share - wanted[at]!), 0)
      return { candidate, distance }
    })
    .sort((a, b) => a.distance - b.distance)
    .slice(0, size)
    .map(({ candidate }) => candidate)
  context.poolCache.set(key, pool)
  return pool
}

/** The simple meals of one kind, made for a target. */
export const simpleMealsFor = (kind: string, target: MacroTarget, { settings, foodsById }: BuildContext) =>
  SIMPLE_MEALS.filter((template) => template.kind === kind)
    .flatMap((template) => buildSimpleMeal(template, target, foodsById) ?? [])
    .filter((meal) => passesSettings(meal, settings))

/** Recipes first, then simple meals, as far as the source allows them. */
export function slotCandidates(
  spec: BuilderDaySpec,
  slot: number,
  source: MealSource,
  context: BuildContext,
  size = POOL_SIZE,
): MealCandidate[] {
  const recipes = source === 'simple' ? [] : recipePool(spec, slot, size, context)
  if (source === 'recipes') return recipes
  return [...recipes, ...simpleMealsFor(slotKind(spec.slots[slot]!), slotTarget(spec, slot), context)]
}
