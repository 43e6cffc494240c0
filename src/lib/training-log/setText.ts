import type { UnitSystem } from '@/lib/base/units'
import { formatAmounts } from './amounts'
import type { LoggedSet } from './history'
import { formatWeight, loadToKg } from './loads'

const MISSING = '–'

/** "80 × 8 @8", "80 × 8 R2", "20 × 45 sec", or "L 20 × 8 · R 22 × 7" for a set with sides, in the units of the reader. */
export function formatLoggedSet(set: LoggedSet, unitSystem: UnitSystem): string {
  const { load, loadUnit, reps, repsLeft, repsRight, loadLeft, loadRight, rpe, rir } = set
  const weight = (value: number | null) =>
    value === null ? MISSING : formatWeight(loadToKg(value, loadUnit), unitSystem)
  const pair = (kg: number | null, count: number | null) => `${weight(kg)} × ${count ?? MISSING}`
  // Both sides may have been lifted with the one load of the set.
  const side = (own: number | null, count: number | null) => pair(own ?? (count === null ? null : load), count)

  const amounts = formatAmounts(set.amounts)
  if ([repsLeft, repsRight, loadLeft, loadRight].some((value) => value !== null)) {
    return [`L ${side(loadLeft, repsLeft)}`, `R ${side(loadRight, repsRight)}`, amounts].filter(Boolean).join(' · ')
  }
  const effort = rpe !== null ? ` @${rpe}` : rir !== null ? ` R${rir}` : ''
  if (!amounts) return pair(load, reps) + effort
  const done = reps === null ? amounts : `${reps} · ${amounts}`
  return (load === null ? done : `${weight(load)} × ${done}`) + effort
}
