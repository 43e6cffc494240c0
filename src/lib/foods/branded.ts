import type { Food } from './records'

/** Amounts per 100 g or 100 ml as a label states them; null where it says nothing. */
export interface LabelAmounts {
  calories: number | null
  protein: number | null
  /** Without fibre. */
  carbs: number | null
  fats: number | null
  fiber: number | null
}

/** Without one of these a food would be saved with zero of it. Many labels say nothing of fibre. */
export const isCompleteLabel = ({ calories, protein, carbs, fats }: LabelAmounts) =>
  [calories, protein, carbs, fats].every((amount) => amount !== null)

/** Anything but "per_100ml" is per 100 g. */
export type LabelBasis = 'per_100g' | 'per_100ml'

/** A packaged product as Open Food Facts lists it. */
export interface BrandedProduct {
  barcode: string
  name: string
  brand: string
  /** The size of the pack, as printed. */
  quantity: string
  countries: string[]
  imageUrl: string
  basis: LabelBasis
  per100: LabelAmounts
  /** Set when the product is a food of the organisation's library already. */
  libraryFoodId: string | null
  /** That food has passed the check of its label. */
  verified: boolean
  /** A caution about the values. */
  warning: string
  /** Further listings of the same product. */
  variants?: BrandedProduct[]
}

export interface BrandedSearchResult {
  products: BrandedProduct[]
  /** They are the few invented products of the demonstration. */
  is_sample?: boolean
}

/** One set of values for a product, and what is wrong with it. */
export interface LabelValues {
  per100: LabelAmounts
  units: { unitLabel: string; gramsPerUnit: number }[]
  /** Empty when the values pass the checks. */
  issues: string[]
  notes: string
  sources: { url: string }[]
}

/** What the coach decides on when the values could not be confirmed. */
export interface LabelReview {
  name: string
  basis: LabelBasis
  /** Read from the label. */
  ai: LabelValues | null
  aiError: string
  /** From Open Food Facts. */
  off: LabelValues | null
}

/** A check of a product's label values. */
export interface BrandedVerification {
  id: string
  status: 'queued' | 'running' | 'done' | 'needs_review' | 'failed'
  food?: Food | null
  /** "corrected": the label's values replaced those of Open Food Facts. "unverified": the label could not be read. */
  verdict?: string | null
  error?: string | null
  review?: LabelReview | null
}
