import type { UnitSystem } from '@/lib/base/units'
import type { LoggedSet } from './history'
import { formatWeight, loadToKg } from './loads'

const MISSING = '–'

/** "80 × 8 @8", "80 × 8 R2", or "L 20 × 8 · R 22 × 7" for a set with sides, in the units of the reader. */
export function formatLoggedSet(set: LoggedSet, unitSystem: UnitSystem): string {
  const { load, loadUnit, reps, repsLeft, repsRight, loadLeft, loadRight, rpe, rir } = set
  const weight = (value: number | null) =>
    value === null ? MISSING : formatWeight(loadToKg(value, loadUnit), unitSystem)
  const pair = (kg: number | null, count: number | null) => `${weight(kg)} × ${count ?? MISSING}`
  // Both sides may have been lifted with the one load of the set.
  const side = (own: number | null, count: number | null) => pair(own ?? (count === null ? null : load), count)

  if ([repsLeft, repsRight, loadLeft, loadRight].some((value) => value !== null)) {
    return `L ${side(loadLeft, repsLeft)} · R ${side(loadRight, repsRight)}`
  }
  const effort = rpe !== null ? ` @${rpe}` : rir !== null ? ` R${rir}` : ''
  return pair(load, reps) + effort
}
