import { ENGLISH_VALUE_LABELS, GREEK_VALUE_LABELS, TAXONOMY_HEADINGS } from '@/data/exercises/taxonomyTexts'
import {
  CUSTOM_TAXONOMY_VALUE,
  type TaxonomyDimension,
  taxonomySlug,
  taxonomyValuesByDimension,
  UNCATEGORIZED_GROUP,
  UNCATEGORIZED_VALUE,
} from './taxonomy'
import type { TaxonomyOption } from './taxonomyOptions'

export type TaxonomyLanguage = 'en' | 'el'

/** What has a heading: the dimensions, and two more filters that stand beside them. */
export type FilterDimension = TaxonomyDimension | 'source' | 'tags'

/** Every text by language and key: "muscle.upper_back", "group.equipment.machines", "special.custom". */
export const taxonomyTexts: Record<TaxonomyLanguage, Map<string, string>> = { en: new Map(), el: new Map() }

for (const [key, [english, greek]] of Object.entries(TAXONOMY_HEADINGS)) {
  taxonomyTexts.en.set(key, english)
  taxonomyTexts.el.set(key, greek)
}
for (const [dimension, values] of Object.entries(taxonomyValuesByDimension)) {
  for (const value of values) {
    const key = `${dimension}.${taxonomySlug(value)}`
    taxonomyTexts.en.set(key, ENGLISH_VALUE_LABELS[value] ?? value)
    taxonomyTexts.el.set(key, GREEK_VALUE_LABELS[dimension as TaxonomyDimension][value] ?? value)
  }
}

// The labels have a language of their own: they stay English in a Greek interface.
let language: TaxonomyLanguage = 'en'
const listeners = new Set<() => void>()

export const currentTaxonomyLanguage = () => language

export function setTaxonomyLanguage(next: TaxonomyLanguage) {
  language = next
  for (const listener of listeners) listener()
}

/** Calls `listener` after each change of language; returns how to stop that. */
export function onTaxonomyLanguageChange(listener: () => void): () => void {
  listeners.add(listener)
  return () => listeners.delete(listener)
}

const text = (key: string) => taxonomyTexts[language].get(key) ?? taxonomyTexts.en.get(key)

/** The label of a value. Stored texts that aren't canonical ("quad") keep the fallback, else show as they are. */
export function taxonomyLabel(dimension: TaxonomyDimension, value: string, fallback?: string): string {
  if (value === UNCATEGORIZED_VALUE) return specialLabel('uncategorized')
  return text(`${dimension}.${taxonomySlug(value)}`) || fallback || value
}

export const optionLabel = (dimension: TaxonomyDimension, option: TaxonomyOption): string =>
  option.i18nKey ? taxonomyLabel(dimension, option.value, option.raw) : option.raw

/** The heading of a group, or null where none is shown. */
export function groupLabel(dimension: TaxonomyDimension, group: string): string | null {
  if (group === UNCATEGORIZED_GROUP) return null
  if (group === CUSTOM_TAXONOMY_VALUE) return specialLabel('custom')
  return text(`group.${dimension}.${group}`) ?? null
}

export const dimensionLabel = (dimension: FilterDimension): string => text(`dimension.${dimension}`) ?? dimension

export const specialLabel = (key: 'uncategorized' | 'custom'): string => text(`special.${key}`) ?? key
