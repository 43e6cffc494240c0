import {
  CUSTOM_TAXONOMY_VALUE,
  canonicalTaxonomyValue,
  normalizeTaxonomyText,
  TAXONOMY_SUPPORTS_UNCATEGORIZED,
  type TaxonomyDimension,
  taxonomyGroupsByDimension,
  taxonomySlug,
  UNCATEGORIZED_GROUP,
  UNCATEGORIZED_VALUE,
} from './taxonomy'

export interface TaxonomyOption {
  /** What filters hold: a canonical value, the normalised text of a custom value, or `UNCATEGORIZED_VALUE`. */
  value: string
  /** Shown when there is no label. */
  raw: string
  i18nKey: string | null
}

export interface TaxonomyOptionGroup {
  key: string
  options: TaxonomyOption[]
}

/**
 * The choices of a filter: every canonical value in its groups, then "uncategorised" and the custom values as far as
 * `rawTexts`, the values found in the library, hold any.
 */
export function taxonomyFilterOptions(
  dimension: TaxonomyDimension,
  rawTexts: (string | null | undefined)[],
): TaxonomyOptionGroup[] {
  let hasEmpty = false
  const customSpellings = new Map<string, string>()
  for (const raw of new Set(rawTexts)) {
    const spelling = raw?.trim()
    if (!spelling) hasEmpty = true
    else if (!canonicalTaxonomyValue(dimension, spelling)) {
      const key = normalizeTaxonomyText(spelling)
      if (!customSpellings.has(key)) customSpellings.set(key, spelling)
    }
  }

  const groups: TaxonomyOptionGroup[] = taxonomyGroupsByDimension[dimension].map(({ key, values }) => ({
    key,
    options: values.map((value) => ({ value, raw: value, i18nKey: taxonomySlug(value) })),
  }))
  if (hasEmpty && TAXONOMY_SUPPORTS_UNCATEGORIZED[dimension]) {
    groups.push({
      key: UNCATEGORIZED_GROUP,
      options: [{ value: UNCATEGORIZED_VALUE, raw: UNCATEGORIZED_VALUE, i18nKey: null }],
    })
  }
  if (customSpellings.size > 0) {
    const options = [...customSpellings].map(([value, raw]) => ({ value, raw, i18nKey: null }))
    groups.push({ key: CUSTOM_TAXONOMY_VALUE, options: options.sort((a, b) => a.raw.localeCompare(b.raw)) })
  }
  return groups
}
