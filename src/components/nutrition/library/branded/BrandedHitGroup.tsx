/*
 * Shows one hit of the product search as a list item, with similar listings that unfold below it.
 * The group keeps just the open state; the product and its variants go through the same row, so
 * each listing can be added by itself. A row works out from the shared `importingBarcode` whether
 * it is the one being imported.
 */
import { Package, Plus } from 'lucide-react'
import { useState } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { useCarbDisplayBasis } from '@/hooks/foods/useCarbDisplayBasis'
import { webLink } from '@/lib/base/links'
import { pluralize } from '@/lib/base/text'
import type { BrandedProduct } from '@/lib/foods/branded'
import { carbsForDisplayOrNull } from '@/lib/foods/carbDisplay'

interface HitProps {
  product: BrandedProduct
  /**
   * The barcode of the product that is being added, or null when there is none.
   */
  importingBarcode: string | null
  onAdd: (product: BrandedProduct) => void
}

/** A product, and folded below it the other listings of the same pack. */
export function BrandedHitGroup({ product, ...props }: HitProps) {
  const [isOpen, setIsOpen] = useState(false)
  // A product without the field is treated like one with an empty list: no toggle is drawn.
  const variants = product.variants ?? []
  return (
    <li className="rounded-card border border-border">
      <BrandedHitRow product={product} {...props} />
      {variants.length > 0 && (
        <button
          type="button"
          aria-expanded={isOpen}
          onClick={() => setIsOpen(!isOpen)}
          className="min-h-7 w-full px-2 pb-1.5 text-left text-caption text-muted-foreground hover:text-foreground touch:min-h-11"
        >
          {isOpen ? 'Hide' : 'Show'} {pluralize(variants.length, 'similar listing')}
        </button>
      )}
      {isOpen && (
        <div className="ml-3 border-border border-l">
          {variants.map((variant) => (
            <BrandedHitRow key={variant.barcode} product={variant} {...props} />
          ))}
        </div>
      )}
    </li>
  )
}

function BrandedHitRow({ product, importingBarcode, onAdd }: HitProps) {
  const basis = useCarbDisplayBasis()
  // A library id brings the badge, and `verified` decides its wording. A verified product hides
  // its warning, and one already in the library hides the note about the label check.
  const { name, brand, quantity, countries, per100, libraryFoodId, verified, warning } = product
  // Compared by barcode, so just the matching row shows as busy, be it the main product or a
  // variant.
  const isImporting = importingBarcode === product.barcode
  // Missing parts are dropped before joining, so no stray dots remain. With no brand, "500 g" and
  // an empty list of countries, the line is "500 g"; with all three missing it isn't drawn.
  const details = [brand, quantity, countries[0]].filter(Boolean).join(' · ')
  // Without a usable link the row shows a package icon of the same size, so the text stays
  // aligned.
  const picture = webLink(product.imageUrl)
  return (
    <div className="flex items-start gap-2 p-2">
      {picture ? (
        <img
          src={picture}
          alt=""
          loading="lazy"
          decoding="async"
          referrerPolicy="no-referrer"
          className="size-9 rounded object-contain"
        />
      ) : (
        <span aria-hidden className="flex size-9 shrink-0 items-center justify-center rounded bg-muted">
          <Package className="size-4 text-muted-foreground" />
        </span>
      )}
      <div className="wrap-anywhere min-w-0 flex-1 text-xs">
        <p className="font-medium text-dense leading-4.5">
          {name} {libraryFoodId && <Badge variant="success">{verified ? 'Label checked' : 'In library'}</Badge>}
        </p>
        {details && <p className="text-muted-foreground">{details}</p>}
        <p className="text-muted-foreground tabular-nums">
          {whole(per100.calories)} kcal · {whole(per100.protein)}P ·{' '}
          {whole(carbsForDisplayOrNull(per100.carbs, per100.fiber, basis))}C · {whole(per100.fats)}F /{' '}
          {product.basis === 'per_100ml' ? '100ml' : '100g'}
        </p>
        {warning && !verified && <p className="text-warning">{warning}</p>}
        {isImporting && !libraryFoodId && (
          <p role="status" className="text-muted-foreground">
            Checking the label, this takes up to a minute…
          </p>
        )}
      </div>
      <Button
        variant="ghost"
        size="icon-sm"
        busy={isImporting}
        title={`Add "${name}" to the plan`}
        aria-label={`Add "${name}" to the plan`}
        onClick={() => onAdd(product)}
      >
        <Plus />
      </Button>
    </div>
  )
}

/**
 * Null is an unknown value and shows as "?", apart from a real 0, which shows as 0. Others are
 * rounded: 12.4 gives 12 and 12.5 gives 13.
 */
const whole = (value: number | null) => (value === null ? '?' : Math.round(value))
