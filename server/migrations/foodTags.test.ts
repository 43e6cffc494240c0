/*
 * Sends four foods through the migration at once: an imported spaghetti, the same one edited, one
 * without a source, and an imported tomato sauce. Just the first loses a tag, as it is imported,
 * unedited and has a name that speaks against gluten-free.
 */
import { expect, test } from 'vitest'
import { foods } from '../rooms/foods/records'
import { practice } from '../testing'
import { forgetUntrueTags } from './foodTags'

test('imported spaghetti is gluten-free no more, unless a coach has said so', () => {
  const { store, orgId: org_id } = practice()
  const values = { nutrients_per_gram_json: { carbsPerG: 0.7 }, micronutrients_json: {}, allergens_json: [] }
  const tags_json = ['gluten-free', 'halal-suitable', 'Pantry']
  // `more` is spread last, so it can replace the name and the tags.
  const food = (more: object) =>
    store.insert(foods, { org_id, name: 'Spaghetti', category: 'other', tags_json, ...values, ...more } as never).id
  const source_json = { origin: 'usda', fdcId: 1 }
  const [imported, edited, own] = [food({ source_json }), food({ source_json, is_edited: true }), food({})]
  const sauce = food({ source_json, name: 'Tomato sauce', tags_json: ['vegan'] })
  forgetUntrueTags(store)
  expect(store.must(foods, imported).tags_json).toEqual(['halal-suitable', 'Pantry'])
  // Being imported isn't enough: nothing here contradicts vegan.
  expect(store.must(foods, sauce).tags_json).toEqual(['vegan'])
  for (const id of [edited, own]) expect(store.must(foods, id).tags_json).toEqual(tags_json)
})
