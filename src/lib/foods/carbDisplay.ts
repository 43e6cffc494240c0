import type { CarbDisplayBasis } from '@/lib/settings/orgSettings'

/*
 * Stored carbohydrate never includes fibre. "us" shows and reads it with the fibre, "eu" as it is stored, so that
 * switching changes no value.
 */

type Grams = number | null | undefined

export const carbsForDisplay = (carbs: Grams, fibre: Grams, basis: CarbDisplayBasis): number =>
  (carbs ?? 0) + (basis === 'us' ? (fibre ?? 0) : 0)

/** The same for an amount that may be unknown: it stays so. */
export const carbsForDisplayOrNull = (carbs: Grams, fibre: Grams, basis: CarbDisplayBasis): number | null =>
  carbs == null ? null : carbsForDisplay(carbs, fibre, basis)

/** The amount to store for one that was typed as it is shown. */
export const netCarbsFromTotal = (typed: Grams, fibre: Grams, basis: CarbDisplayBasis): number =>
  basis === 'us' ? Math.max(0, (typed ?? 0) - (fibre ?? 0)) : (typed ?? 0)

/** The stored amount after a change of the fibre, so that the shown total stays. */
export const carbsBalanceForBasis = (
  carbs: Grams,
  oldFibre: Grams,
  newFibre: Grams,
  basis: CarbDisplayBasis,
): number => (basis === 'us' ? Math.max(0, (carbs ?? 0) + (oldFibre ?? 0) - (newFibre ?? 0)) : (carbs ?? 0))
