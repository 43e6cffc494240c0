import { useEffect, useRef, useState } from 'react'
import { toast } from '@/hooks/toast'
import { useLatest } from '@/hooks/useLatest'
import { reportFailure } from '@/lib/core/failures'
import type { BrandedProduct, BrandedVerification } from '@/lib/foods/branded'
import type { BuilderFood } from '@/lib/nutrition/builderFoods'
import { type BrandedImportResult, tellVerdict, useImportBrandedFood, useResolveLabelCheck } from './useBrandedFoods'

/** Imports packaged products one at a time, with the coach's decision where values could not be confirmed. */
export function useBrandedImport(onAddFood: (food: BuilderFood) => void) {
  // A label check can take minutes: the food goes to the plan as it is then.
  const addFood = useLatest(onAddFood)
  const importing = useImportBrandedFood()
  const resolving = useResolveLabelCheck()
  const [importingBarcode, setImportingBarcode] = useState<string | null>(null)
  const [review, setReview] = useState<BrandedVerification | null>(null)

  const isShown = useRef(false)
  useEffect(() => {
    isShown.current = true
    return () => {
      isShown.current = false
    }
  }, [])

  function settle(name: string, result: BrandedImportResult) {
    if (result.kind === 'review') {
      if (isShown.current) setReview(result.check)
      // A phone's library may have been closed meanwhile.
      else toast.warning(`"${name}" was not added`, { description: 'Add it again to choose between its values.' })
      return
    }
    tellVerdict(name, result.verdict)
    addFood.current(result.food)
  }

  async function add(product: BrandedProduct) {
    setImportingBarcode(product.barcode)
    try {
      settle(product.name, await importing.mutateAsync(product))
    } catch (error) {
      reportFailure(error, { failed: `Could not import "${product.name}"` })
    } finally {
      setImportingBarcode((current) => (current === product.barcode ? null : current))
    }
  }

  async function pick(choice: 'ai' | 'off') {
    if (!review) return
    const name = review.review?.name || 'Product'
    try {
      const result = await resolving.mutateAsync({ id: review.id, choice })
      setReview(null)
      settle(name, result)
    } catch (error) {
      reportFailure(error, { failed: `Could not save "${name}"` })
    }
  }

  return {
    add,
    importingBarcode,
    review,
    pick,
    /** The choice that is being saved. */
    picking: resolving.isPending ? resolving.variables.choice : null,
    closeReview: () => setReview(null),
  }
}

export type BrandedImport = ReturnType<typeof useBrandedImport>
