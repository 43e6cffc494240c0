import { useMutation, useQuery } from '@tanstack/react-query'
import { useOrgId } from '@/hooks/core/useOrgId'
import { toast } from '@/hooks/toast'
import { Refusal } from '@/lib/core/failures'
import { fetchBrandedVerification, resolveBrandedVerification, verifyBrandedFood } from '@/lib/foods/api'
import type { BrandedProduct, BrandedVerification } from '@/lib/foods/branded'
import { brandedSearchQuery, foodsChanged } from '@/lib/foods/cache'
import { normalizeFood } from '@/lib/foods/normalizeFood'
import { type BuilderFood, toBuilderFood } from '@/lib/nutrition/builderFoods'

const POLL_MS = 2000
const GIVE_UP_MS = 7 * 60_000

/** Packaged products by name; asked only for a term that somebody pressed the button for. */
export const useBrandedFoodSearch = (term: string) => useQuery(brandedSearchQuery(useOrgId(), term.trim()))

export type BrandedImportResult =
  { kind: 'food'; food: BuilderFood; verdict?: string | null } | { kind: 'review'; check: BrandedVerification }

/** Has a product's label checked, and saves it as a food of the library unless the coach must decide on its values. */
export function useImportBrandedFood() {
  const orgId = useOrgId()
  return useMutation({
    mutationFn: async (product: BrandedProduct) => {
      if (!orgId) throw new Refusal('No organisation selected')
      return resultOf(await settledCheck(await verifyBrandedFood(orgId, product)))
    },
    meta: { unreported: 'The failure names the product' },
    onSuccess: (result) => (result.kind === 'food' ? foodsChanged() : undefined),
  })
}

/** Saves the product with the values that the coach chose. */
export const useResolveLabelCheck = () =>
  useMutation({
    mutationFn: async ({ id, choice }: { id: string; choice: 'ai' | 'off' }) =>
      resultOf(await resolveBrandedVerification(id, choice)),
    meta: { unreported: 'The failure names the product' },
    onSuccess: () => foodsChanged(),
  })

async function settledCheck(check: BrandedVerification): Promise<BrandedVerification> {
  const started = Date.now()
  let current = check
  while ((current.status === 'queued' || current.status === 'running') && current.id) {
    if (Date.now() - started > GIVE_UP_MS) throw new Refusal('The label check is taking too long. Try again.')
    await new Promise((resolve) => setTimeout(resolve, POLL_MS))
    current = await fetchBrandedVerification(current.id)
  }
  return current
}

function resultOf(check: BrandedVerification): BrandedImportResult {
  if (check.status === 'done' && check.food) {
    return { kind: 'food', food: toBuilderFood(normalizeFood(check.food)), verdict: check.verdict }
  }
  if (check.status === 'needs_review') return { kind: 'review', check }
  throw new Refusal(check.error || 'The product could not be added.')
}

/** Tells where the saved values of a product are others than those that were listed. */
export function tellVerdict(name: string, verdict: string | null | undefined) {
  if (verdict === 'corrected') {
    toast.info(`"${name}": the label's values were saved`, {
      description: 'Those of Open Food Facts may differ.',
    })
  }
  if (verdict === 'unverified') {
    toast.warning(`"${name}": the label could not be checked`, {
      description: 'Open Food Facts values were saved. They passed the basic checks.',
    })
  }
}
