import type { UnitSystem } from '@/lib/base/units'
import { formatWeight, loadToKg, weightUnitLabel } from './loads'
import type { SetLog } from './records'
import { type ComparableSet, compareSetPerformance, type SetComparison, setKindOf } from './sets'

export interface BestSet {
  kg: number
  reps: number
}

/** Loads that differ by less are the same load, converted from another unit. */
const SAME_LOAD_KG = 1e-9

/** Estimated one-repetition maximum; 0 when the set gives none. */
export function estimateOneRepMax(load: number, reps: number): number {
  if (load <= 0 || reps <= 0) return 0
  return reps === 1 ? load : load * (1 + reps / 30)
}

export function setLoadKg(set: ComparableSet): number {
  return set.load ? loadToKg(set.load, set.loadUnit) : 0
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
    sets.map((set) => ({
      load: set.load_numeric,
      loadUnit: set.load_unit,
      reps: set.reps_numeric,
      set_type: set.set_type,
    })),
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
