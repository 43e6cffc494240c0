/*
 * Turns entries of the question library into questions of a form, and finds the way back from such
 * a question to its entry. A made question carries the slugs of its definition and its category,
 * which the lookup reads later, and, where the definition offers alternatives, the answer types it
 * can be switched between. The other functions select definitions by slug, describe them in short
 * texts and match them against typed words. Definitions and fields are only read here: changes
 * come back as new objects for the caller to merge.
 */
import { FEATURED_CATEGORY_FIELDS } from '@/data/forms/library'
import { lookUp } from '@/lib/base/objects'
import { normalizeSearchText } from '@/lib/base/search'
import type { SmartFieldCategory, SmartFieldDefinition } from '@/lib/forms/library/smartFields'
import { fieldKindLabel, fieldKindOfQuestion, type NewFormField } from '@/lib/forms/questionKinds'
import type { AnswerAlternative, FormField } from '@/lib/forms/structure'

type Bounds = { min?: number; max?: number }

const numericBounds = ({ min, max }: Bounds): Bounds | undefined => {
  // Testing the type keeps a bound of 0, which a test for truth would drop: { min: 0, max: 10 }
  // stays whole. A missing or null side leaves no key, so spreading the result can't overwrite a
  // bound with undefined.
  const bounds = { ...(typeof min === 'number' && { min }), ...(typeof max === 'number' && { max }) }
  return Object.keys(bounds).length ? bounds : undefined
}

/** A new question of the form from one of the library. */
export function fieldFromSmartDefinition(definition: SmartFieldDefinition, categorySlug: string): NewFormField {
  const { configJson, fieldType, unit } = definition
  // Copies of the options keep edits to a question's option objects out of the library. An empty
  // list counts as none.
  const options = configJson.options?.length ? configJson.options.map((option) => ({ ...option })) : undefined
  const bounds = numericBounds(configJson)
  const anchors = configJson.anchors?.min || configJson.anchors?.max ? configJson.anchors : undefined
  // The type a question starts with becomes the first of its alternatives. Without this entry,
  // switching away and back would find no match and leave the options and anchors of the other
  // type in place. Bounds lie flat here, but under validation in the question itself.
  const ownAnswer: AnswerAlternative = {
    type: fieldType,
    ...(options && { options }),
    ...bounds,
    ...(anchors && { anchors }),
    ...(unit && { unit }),
  }
  return {
    type: fieldType,
    label: definition.defaultLabel,
    labelKey: definition.labelKey,
    ...(definition.defaultDescription && { helperText: definition.defaultDescription }),
    ...(definition.descriptionKey && { helperTextKey: definition.descriptionKey }),
    ...(definition.defaultPlaceholder && { placeholder: definition.defaultPlaceholder }),
    ...(definition.placeholderKey && { placeholderKey: definition.placeholderKey }),
    ...(definition.metricId && { metricId: definition.metricId }),
    ...(unit && { unit }),
    smartFieldSlug: definition.slug,
    smartFieldCategorySlug: categorySlug,
    ...(options && { options }),
    ...(bounds && { validation: bounds }),
    ...(anchors && { scaleAnchors: anchors }),
    ...(configJson.showIf?.slugs?.length && { smartCondition: configJson.showIf }),
    ...(configJson.requiredWhenShown && { requiredWhenShown: true as const }),
    ...(configJson.allowAttachment && { allowAttachment: true as const }),
    ...(configJson.allowAttachment && configJson.attachmentAccept && { attachmentAccept: configJson.attachmentAccept }),
    ...(configJson.alternatives?.length && { alternatives: [ownAnswer, ...configJson.alternatives] }),
  }
}

/** The changes that switch a library question to another of its answer types. */
export function alternativeFieldType(field: FormField, type: string): Partial<FormField> {
  const alternative = field.alternatives?.find((one) => one.type === type)
  // A type that isn't among the alternatives changes the type alone; options, bounds and unit
  // stay.
  if (!alternative) return { type }
  const bounds = numericBounds(alternative)
  // Options and anchors are set even when undefined, so that merging the result clears those of
  // the former type. Bounds are laid over the existing validation, and the unit stays when the
  // alternative names none.
  return {
    type,
    options: alternative.options,
    validation: bounds ? { ...field.validation, ...bounds } : field.validation,
    scaleAnchors: alternative.anchors,
    unit: alternative.unit || field.unit,
  }
}

/** What "Add as group" on a category adds. */
export function featuredDefinitions({ slug, definitions }: SmartFieldCategory): SmartFieldDefinition[] {
  // Slugs without a definition in the category drop out; if none is left, the whole category is
  // added.
  const featured = definitionsOf(lookUp(FEATURED_CATEGORY_FIELDS, slug) ?? [], definitions)
  return featured.length ? featured : definitions
}

/** The definitions with these slugs, in the order of the slugs. */
export const definitionsOf = (slugs: string[], definitions: SmartFieldDefinition[]): SmartFieldDefinition[] =>
  slugs.flatMap((slug) => definitions.find((definition) => definition.slug === slug) ?? [])

/** The metric that a library question feeds, by its name, and what is answered: "Number · kg". */
export function definitionBadges(
  definition: SmartFieldDefinition,
  metricNames: ReadonlyMap<string, string>,
): { tracked?: string; type: string } {
  const { metricId, fieldType, configJson, defaultLabel, unit } = definition
  const kind = fieldKindOfQuestion({ type: fieldType, options: configJson.options })
  // Dropping empty parts avoids a dangling separator: "Number" when there is no unit. A kind
  // without a label shows its raw type.
  const type = [fieldKindLabel(kind) ?? fieldType, unit].filter(Boolean).join(' · ')
  return metricId ? { tracked: metricNames.get(metricId) ?? defaultLabel, type } : { type }
}

/** Each word typed occurs in one of the texts; "meals" finds "meal" too. */
export function matchesPaletteSearch(query: string, ...texts: (string | null | undefined)[]): boolean {
  const haystack = normalizeSearchText(texts.filter(Boolean).join(' '))
  // A blank query has no words, and every() on an empty list is true, so it matches everything.
  const words = normalizeSearchText(query).match(/\S+/g) ?? []
  // Only words of four letters or more lose a final "s": "meals" is sought as "meal", but "abs"
  // stays whole.
  return words.every((word) => haystack.includes(word.length > 3 ? word.replace(/s$/, '') : word))
}

/** The definition that a question was made from. */
export function definitionOfField(
  field: FormField,
  categories: SmartFieldCategory[],
): SmartFieldDefinition | undefined {
  const { smartFieldSlug: slug, smartFieldCategorySlug: categorySlug } = field
  if (!slug) return undefined
  // A slug is sought in its own category when the question names one; otherwise the first match
  // across the categories wins.
  return categories
    .filter((category) => !categorySlug || category.slug === categorySlug)
    .flatMap((category) => category.definitions)
    .find((definition) => definition.slug === slug)
}
