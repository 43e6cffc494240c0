import { EXERCISE_TAXONOMY, type TaxonomyDimension, type TaxonomyGroup } from '@/data/exercises/taxonomy'
import { capitalize } from '@/lib/base/text'

export type { TaxonomyDimension, TaxonomyGroup }

/** Filter value that stands for an empty field. */
export const UNCATEGORIZED_VALUE = '__uncategorized__'
/** Key of the group that holds the uncategorised choice. */
export const UNCATEGORIZED_GROUP = '__uncategorized_group__'
/** Key of the group that collects texts outside the taxonomy. */
export const CUSTOM_TAXONOMY_VALUE = '__custom__'

const TAXONOMY_DIMENSIONS = Object.keys(EXERCISE_TAXONOMY.dimensions) as TaxonomyDimension[]

function byDimension<T>(read: (dimension: TaxonomyDimension) => T): Record<TaxonomyDimension, T> {
  return Object.fromEntries(TAXONOMY_DIMENSIONS.map((dimension) => [dimension, read(dimension)])) as Record<
    TaxonomyDimension,
    T
  >
}

/** The form in which texts are looked up: lower case, no accents, blanks for "-", "_" and "/", single blanks. */
export function normalizeTaxonomyText(text: string): string {
  return text
    .toLowerCase()
    .normalize('NFD')
    .replace(/[\u0300-\u036f]+/g, '')
    .replace(/[-_/\s]+/g, ' ')
    .trim()
}

export const taxonomyGroupsByDimension: Record<TaxonomyDimension, TaxonomyGroup[]> = byDimension(
  (dimension) => EXERCISE_TAXONOMY.dimensions[dimension].groups,
)

export const taxonomyValuesByDimension: Record<TaxonomyDimension, string[]> = byDimension((dimension) =>
  taxonomyGroupsByDimension[dimension].flatMap((group) => group.values),
)

export const TAXONOMY_SUPPORTS_UNCATEGORIZED: Record<TaxonomyDimension, boolean> = byDimension(
  (dimension) => EXERCISE_TAXONOMY.dimensions[dimension].supportsUncategorized === true,
)

const canonicalValues = byDimension((dimension) => new Set(taxonomyValuesByDimension[dimension]))

export const canonicalValueIndex: Record<TaxonomyDimension, Map<string, string>> = byDimension(
  (dimension) => new Map(taxonomyValuesByDimension[dimension].map((value) => [normalizeTaxonomyText(value), value])),
)

export const taxonomyAliasIndex: Record<TaxonomyDimension, Map<string, string>> = byDimension(
  (dimension) =>
    new Map(
      Object.entries(EXERCISE_TAXONOMY.aliases[dimension]).map(([alias, value]) => [
        normalizeTaxonomyText(alias),
        value,
      ]),
    ),
)

/** The canonical value that a stored or typed text means, or null when the taxonomy doesn't know it. */
export function canonicalTaxonomyValue(dimension: TaxonomyDimension, raw: string | null | undefined): string | null {
  if (!raw) return null
  // Most stored texts are canonical already, and filters ask for thousands of them at each key typed.
  if (canonicalValues[dimension].has(raw)) return raw
  const text = normalizeTaxonomyText(raw)
  return canonicalValueIndex[dimension].get(text) ?? taxonomyAliasIndex[dimension].get(text) ?? null
}

/** The canonical value, or the normalised text that identifies a custom value; null when blank. */
export function canonicalOrNormalized(dimension: TaxonomyDimension, raw: string | null | undefined): string | null {
  return canonicalTaxonomyValue(dimension, raw) ?? (normalizeTaxonomyText(raw ?? '') || null)
}

/** The distinct values of a list or of a comma-separated text, in the order first met. */
export function canonicalTaxonomyList(dimension: TaxonomyDimension, raw: unknown): string[] {
  const items: unknown[] = Array.isArray(raw) ? raw : typeof raw === 'string' ? raw.split(',') : []
  const values = new Set<string>()
  for (const item of items) {
    const value = typeof item === 'string' ? canonicalOrNormalized(dimension, item) : null
    if (value) values.add(value)
  }
  return [...values]
}

/** The key under which a value's label stands: "Power/Explosive" gives "power_explosive". */
export function taxonomySlug(text: string): string {
  return normalizeTaxonomyText(text).replaceAll(' ', '_')
}

/** The muscle's key in volume tables: "Front Delts" and "front_delts" both give "front-delts". */
export function muscleSlug(text: string): string {
  return (canonicalOrNormalized('muscle', text) ?? '').toLowerCase().replaceAll(' ', '-')
}

/** "rear-delts" gives "Rear Delts". */
export function titleCaseSlug(slug: string): string {
  return slug.split('-').map(capitalize).join(' ')
}
