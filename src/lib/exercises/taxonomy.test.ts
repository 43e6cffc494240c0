/*
 * Checks the exercise taxonomy from stored text to screen: raw texts are resolved to canonical
 * values, those values become filter options, and options and groups get their labels. The cases
 * run against the real taxonomy data, so the expected values and counts change with it. The label
 * language is shared module state, which the label tests put back after each case.
 */
import { afterEach, describe, expect, it } from 'vitest'
import { EXERCISE_TAXONOMY } from '@/data/exercises/taxonomy'
import {
  CUSTOM_TAXONOMY_VALUE,
  canonicalOrNormalized,
  canonicalTaxonomyList,
  canonicalTaxonomyValue,
  muscleSlug,
  normalizeTaxonomyText,
  type TaxonomyDimension,
  UNCATEGORIZED_GROUP,
  UNCATEGORIZED_VALUE,
} from './taxonomy'
import { groupLabel, optionLabel, setTaxonomyLanguage, taxonomyLabel, taxonomyTexts } from './taxonomyLabels'
import { taxonomyFilterOptions } from './taxonomyOptions'

describe('looking texts up', () => {
  it.each<[TaxonomyDimension, string, string | null]>([
    ['equipment', 'BARBELL', 'Barbell'],
    ['equipment', ' ez-bar ', 'EZ Bar'],
    ['equipment', 'hex  bar', 'Trap Bar'],
    ['muscle', 'Τετρακέφαλος', 'Quads'],
    ['muscle', 'ΤΕΤΡΑΚΕΦΑΛΟΣ', 'Quads'],
    ['muscle', 'back', null],
    ['muscle', '  ', null],
    ['modality', 'power', 'Power/Explosive'],
    ['modality', 'power / explosive', 'Power/Explosive'],
  ])('%s "%s" means %s', (dimension, raw, expected) => {
    // Both sides are lower-cased, stripped of accents and given single blanks, so "power /
    // explosive" and "Power/Explosive" meet at "power explosive". Values are looked up before
    // aliases; "back" is neither, hence null.
    expect(canonicalTaxonomyValue(dimension, raw)).toBe(expected)
  })

  it('keeps unknown texts as custom values and drops repeats', () => {
    expect(canonicalOrNormalized('muscle', 'Back')).toBe('back')
    // The text is split at commas: the second "Barbell" resolves to a value already held, the
    // empty piece is dropped, and the unknown "Back Rack" stays in its normalised form.
    expect(canonicalTaxonomyList('equipment', 'barbell, Barbell,, Dumbbell, Back Rack')).toEqual([
      'Barbell',
      'Dumbbell',
      'back rack',
    ])
    // Input that is neither a list nor a string counts as empty and does not throw.
    expect(canonicalTaxonomyList('equipment', { not: 'a list' })).toEqual([])
    expect(muscleSlug('front_delts')).toBe('front-delts')
  })

  it('has aliases that are stored normalised, name a value of their dimension and shadow no other value', () => {
    for (const [dimension, aliases] of Object.entries(EXERCISE_TAXONOMY.aliases)) {
      const values = EXERCISE_TAXONOMY.dimensions[dimension as TaxonomyDimension].groups.flatMap(
        (group) => group.values,
      )
      for (const [alias, value] of Object.entries(aliases)) {
        expect(normalizeTaxonomyText(alias)).toBe(alias)
        expect(values).toContain(value)
        // An alias that equals the normalised form of another value would never be reached, since
        // the values are searched first. This catches such a clash when aliases are added.
        expect(canonicalTaxonomyValue(dimension as TaxonomyDimension, alias)).toBe(value)
      }
    }
  })
})

describe('filter options', () => {
  it('adds a custom group only for texts that the taxonomy does not know', () => {
    const known = taxonomyFilterOptions('equipment', ['Barbell', 'barbell ', 'EZ-bar', 'hex bar', null])
    // Options come from the taxonomy and not from the texts passed in, so this count must follow
    // the data when a value is added or removed.
    expect(known.flatMap((group) => group.options)).toHaveLength(42)
    expect(known.map((group) => group.key)).not.toContain(CUSTOM_TAXONOMY_VALUE)

    // "back" and "Back" share the key "back", and the spelling met first is the one shown. The
    // custom group is added last, which is why `at(-1)` finds it.
    expect(taxonomyFilterOptions('muscle', ['back', 'Back', null]).at(-1)).toEqual({
      key: CUSTOM_TAXONOMY_VALUE,
      options: [{ value: 'back', raw: 'back', i18nKey: null }],
    })
  })

  // Two conditions must hold: an empty text was found and the dimension supports the choice.
  // Muscles don't, so their null adds nothing.
  it('offers "uncategorised" where a field may be empty and one is', () => {
    const keys = (dimension: TaxonomyDimension, raw: (string | null)[]) =>
      taxonomyFilterOptions(dimension, raw).map((group) => group.key)
    expect(keys('movementPattern', ['Push', null])).toEqual(['all', UNCATEGORIZED_GROUP])
    expect(keys('movementPattern', ['Push'])).toEqual(['all'])
    expect(keys('muscle', [null])).not.toContain(UNCATEGORIZED_GROUP)
  })
})

describe('labels', () => {
  afterEach(() => setTaxonomyLanguage('en'))

  it('has every text in both languages', () => {
    // Headings plus one text for each value of each dimension. Two values of a dimension with the
    // same slug would share a key and lower the count.
    expect(taxonomyTexts.en.size).toBe(137)
    expect([...taxonomyTexts.el].filter(([, text]) => !text)).toEqual([])
    expect([...taxonomyTexts.el.keys()]).toEqual([...taxonomyTexts.en.keys()])
  })

  it('shows labels, and texts without one as they are', () => {
    expect(taxonomyLabel('modality', 'Power/Explosive')).toBe('Power / Explosive')
    expect(taxonomyLabel('muscle', 'quad', 'quad')).toBe('quad')
    expect(taxonomyLabel('muscle', 'Serratus')).toBe('Serratus')
    expect(taxonomyLabel('modality', UNCATEGORIZED_VALUE)).toBe('Uncategorized')
    // Without an `i18nKey` the label is not looked up and the stored spelling is returned.
    expect(optionLabel('muscle', { value: 'back', raw: 'Back', i18nKey: null })).toBe('Back')
    expect(groupLabel('modality', 'all')).toBeNull()
    expect(groupLabel('equipment', 'machines')).toBe('Machines & Cables')
    setTaxonomyLanguage('el')
    // The language is read at each call, so the switch shows at once.
    expect(taxonomyLabel('muscle', 'Neck')).toBe('Αυχένας')
  })
})
