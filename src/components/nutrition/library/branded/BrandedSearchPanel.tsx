/*
 * Searches packaged products for the library's search text, but on request: the button copies the
 * current text into `searched`, which drives the query. Everything below the button hangs on that
 * copy, so it disappears as soon as the text changes. Pressing the button again for the same text
 * fetches anew. The import itself belongs to the caller, who passes in the add handler and the
 * barcode in progress.
 */
import { Search } from 'lucide-react'
import { useLayoutEffect, useRef, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { useBrandedFoodSearch } from '@/hooks/nutrition/useBrandedFoods'
import type { BrandedImport } from '@/hooks/nutrition/useBrandedImport'
import { BrandedHitGroup } from './BrandedHitGroup'

interface BrandedSearchPanelProps {
  /** The trimmed text of the library's search, two letters at least. */
  search: string
  branded: Pick<BrandedImport, 'add' | 'importingBarcode'>
}

/** Packaged products by name. Nothing is asked of their service until the button is pressed. */
export function BrandedSearchPanel({ search, branded }: BrandedSearchPanelProps) {
  // Empty until the button is pressed. It is reset during rendering, not in an effect, so React
  // renders again before painting and the hits for "sky" never appear under "skyr".
  const [searched, setSearched] = useState('')
  const { data, isFetching, isError, refetch } = useBrandedFoodSearch(searched)
  const products = data?.products
  // Results belong to the text that they were asked for.
  if (searched && searched !== search) setSearched('')
  // True from the press of the button on, thus also while the answer is still on its way or has
  // failed.
  const isAnswered = searched !== ''

  const box = useRef<HTMLDivElement>(null)
  const heading = useRef<HTMLHeadingElement>(null)
  // A boolean, so the effect below runs when products appear or go, and a repeated search that
  // keeps them on screen doesn't move the scroll position.
  const hasProducts = isAnswered && Boolean(products?.length)
  // On a low screen the notes above the products would take all the room.
  useLayoutEffect(() => {
    // `offsetTop` counts from the box because the box is positioned; without its `relative` class
    // the number would refer to another ancestor. The 8 leaves a small gap: a heading at 120
    // scrolls the box to 112.
    if (hasProducts && box.current && heading.current) box.current.scrollTop = heading.current.offsetTop - 8
  }, [hasProducts])

  return (
    <div
      ref={box}
      className="relative flex max-h-3/5 min-h-12 flex-col gap-2 overflow-y-auto overscroll-contain border-border border-t px-3 py-2 *:shrink-0"
    >
      <Button
        variant="outline"
        size="sm"
        busy={isFetching}
        onClick={() => (isAnswered ? refetch() : setSearched(search))}
        className="h-auto min-h-8 w-full whitespace-normal px-1.5 py-1 text-xs touch:min-h-11"
      >
        <Search />
        {buttonLabel(search, isFetching, isAnswered)}
      </Button>
      {isAnswered && (
        <p className="text-caption text-muted-foreground">
          Packaged products from Open Food Facts. Adding a new one checks its label first, then saves it to your
          library.
        </p>
      )}
      {isAnswered && data?.is_sample && (
        <p className="text-caption text-muted-foreground">
          This demonstration has a few samples of invented brands. Try "skyr", "bar" or "drink".
        </p>
      )}
      {isAnswered && isError && !isFetching && (
        <p role="alert" className="text-warning text-xs">
          Open Food Facts is not responding. Try again in a moment.
        </p>
      )}
      {isAnswered && !isError && !isFetching && products?.length === 0 && (
        <p className="wrap-anywhere text-muted-foreground text-xs">No branded products found for "{searched}"</p>
      )}
      {hasProducts && products && (
        <>
          <h3 ref={heading} className="font-semibold text-xs">
            Branded products ({products.length})
          </h3>
          <ul className="flex flex-col gap-1">
            {products.map((product) => (
              <BrandedHitGroup
                key={product.barcode}
                product={product}
                importingBarcode={branded.importingBarcode}
                onAdd={branded.add}
              />
            ))}
          </ul>
        </>
      )}
    </div>
  )
}

/**
 * Fetching comes first, since a repeated search is both fetching and answered and should say that
 * it is searching.
 */
function buttonLabel(search: string, isFetching: boolean, isAnswered: boolean) {
  if (isFetching) return `Searching "${search}"…`
  return isAnswered ? 'Search again' : 'Search for branded food products'
}
