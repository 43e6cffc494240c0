import type { UnitSystem } from '@/lib/base/units'
import { type LoggedSet, toLoggedSet } from './history'
import { formatWeight, loadToKg, weightUnitLabel } from './loads'
import type { SetLog } from './records'
import { type ComparableSet, compareSetPerformance, type SetComparison, setKindOf } from './sets'

export interface BestSet {
  kg: number
  reps: number
}

/** Loads that differ by less are the same load, converted from another unit. */
export const SAME_LOAD_KG = 1e-9

export type OneRepMaxFormula = 'epley' | 'brzycki'

/** Estimated one-repetition maximum; none when the set gives none. */
export function estimatedOneRepMax(load: number, reps: number, formula: OneRepMaxFormula): number | null {
  if (load <= 0 || reps <= 0) return null
  if (reps === 1) return load
  if (formula === 'epley') return load * (1 + reps / 30)
  return reps < 37 ? (load * 36) / (37 - reps) : null
}

/** The same by the usual formula, for sums: 0 when the set gives none. */
export const estimateOneRepMax = (load: number, reps: number): number => estimatedOneRepMax(load, reps, 'epley') ?? 0

export function setLoadKg(set: ComparableSet): number {
  return set.load ? loadToKg(set.load, set.loadUnit) : 0
}

type SetValues = Pick<
  LoggedSet,
  'reps' | 'load' | 'loadUnit' | 'repsLeft' | 'repsRight' | 'loadLeft' | 'loadRight' | 'isAssisted'
>

/** The set's own value, else that of its better side. */
const ownOrBetterSide = (own: number | null, left: number | null, right: number | null) =>
  own ?? (left === null && right === null ? null : Math.max(left ?? 0, right ?? 0))

/** What one set counts for in records, charts and estimates; null without a load or without repetitions. */
export function setLoadAndReps(set: SetValues): BestSet | null {
  const load = ownOrBetterSide(set.load, set.loadLeft, set.loadRight)
  const reps = ownOrBetterSide(set.reps, set.repsLeft, set.repsRight)
  if (load === null || reps === null || set.isAssisted) return null
  const kg = loadToKg(load, set.loadUnit)
  return kg > 0 && reps > 0 ? { kg, reps } : null
}

/**
 * Kilograms moved in all. A set with sides counts only these, and a side without a load takes that of the set. The load
 * of an assisted exercise, with or without a minus, is taken off the client, and nothing lifted.
 */
export function liftedKg(set: SetValues): number {
  if (set.isAssisted) return 0
  const { load, repsLeft, repsRight, loadLeft, loadRight } = set
  const moved = (reps: number | null, kg: number | null) => (reps ?? 0) * Math.max(0, kg ?? 0)
  const hasSides = repsLeft !== null || repsRight !== null
  const all = hasSides
    ? moved(repsLeft, loadLeft ?? load) + moved(repsRight, loadRight ?? load)
    : moved(set.reps, ownOrBetterSide(load, loadLeft, loadRight))
  return loadToKg(all, set.loadUnit)
}

/** The heaviest normal set, and of equal loads the one with more repetitions. */
export function bestSet(sets: ComparableSet[]): BestSet | null {
  let best: BestSet | null = null
  for (const set of sets) {
    const kg = setLoadKg(set)
    const reps = Number(set.reps ?? 0)
    if (setKindOf(set) !== 'normal' || !(kg > 0) || !(reps > 0)) continue
    const heavier = !best || kg - best.kg > SAME_LOAD_KG
    const moreReps = best && Math.abs(kg - best.kg) <= SAME_LOAD_KG && reps > best.reps
    if (heavier || moreReps) best = { kg, reps }
  }
  return best
}

export const bestLoggedSet = (sets: SetLog[]): BestSet | null =>
  bestSet(
    sets.map((set) => {
      const lifted = setLoadAndReps(toLoggedSet(set))
      return { load: lifted?.kg, reps: lifted?.reps, set_type: set.set_type }
    }),
  )

/** "82.5 kg × 5" */
export function formatSet(set: BestSet, unitSystem: UnitSystem): string {
  return `${formatWeight(set.kg, unitSystem)} ${weightUnitLabel(unitSystem)} × ${set.reps}`
}

export function isSameBestSet(first: BestSet | null | undefined, second: BestSet | null | undefined): boolean {
  return !!first && !!second && Math.abs(first.kg - second.kg) < SAME_LOAD_KG && first.reps === second.reps
}

export function compareBestSets(
  first: BestSet | null | undefined,
  second: BestSet | null | undefined,
): SetComparison | null {
  if (!first || !second) return null
  return compareSetPerformance({ load: first.kg, reps: first.reps }, { load: second.kg, reps: second.reps })
}
