/*
 * Serves an organisation's food library: a list that can be filtered, searched and paged, adding
 * and changing foods, and favourites. A listing goes from the catalogue through `matching`, gets
 * tag names if there is a search, is put in order and only then cut into a page, so `total` counts
 * what passed the filters. Creating and changing share `declared`, whose hooks derive the stored
 * name fields and react to new allergens. The favourites that two of the routes write are what the
 * list reads for its order and `is_preferred`.
 */
import { z } from 'zod'
import { guessPreparationState, normalizeFoodName, toBaseFoodName } from '@/lib/foods/names'
import { smartFoodSearch } from '@/lib/foods/smartFoodSearch'
import { reachable } from '../../access'
import { PLATFORM_ORG_ID } from '../../accounts'
import { type Call, route } from '../../app'
import { notFound } from '../../errors'
import { createOrCorrect, organisationAsked, type Resource, updateRecord } from '../../resource'
import type { Store } from '../../store'
import { findMoreAllergens } from '../nutrition/moreAllergens'
import { tagNamesOf } from '../tags/links'
import { tagsOfOne } from '../tags/routes'
import { type CatalogueEntry, catalogueOf, presentFood } from './catalogue'
import { foodFields } from './fields'
import { type FoodRow, foodFavourites, foodOverrides, foods } from './records'

/**
 * Empty pieces are dropped, so "a,,b" gives two entries. An empty text gives an empty list, not
 * undefined, and as `ids` or `categories` that lets no food through.
 */
const listed = z.string().transform((text) => text.split(',').filter(Boolean))
const flag = z.string().transform((text) => text === '1')

/**
 * A page below 1 is refused, not corrected, so below a plain truth test tells whether a page was
 * asked for.
 */
const query = z.object({
  include_archived: flag.optional(),
  overrides_only: flag.optional(),
  ids: listed.optional(),
  search: z.string().trim().max(300).optional(),
  page: z.coerce.number().int().min(1).max(1_000_000).optional(),
  limit: z.coerce.number().int().min(1).max(1000).optional(),
  categories: listed.optional(),
  source: z.enum(['platform', 'custom']).optional(),
  favourites: flag.optional(),
  prep_states: listed.optional(),
})
type Query = z.infer<typeof query>

route('GET', '/food-library', (call) => {
  const orgId = organisationAsked(call)
  const asked = query.parse(call.query)
  const overrides = call.store.list(foodOverrides, { org_id: orgId })
  if (asked.overrides_only) return { foods: [], overrides }

  const preferred = new Set(call.store.list(foodFavourites, { org_id: orgId }).map((favourite) => favourite.food_id))
  const matches = matching(catalogueOf(call.store, orgId), asked, preferred)
  // The tag names go on the entry, not on its `food`, so they help the search but don't show in
  // the answer.
  const found = inOrder(asked.search ? withTagNames(matches, call.store, orgId) : matches, asked, preferred)
  // Page 3 with a limit of 50 starts at 100 and ends before 150. Without a limit everything found
  // is one page; a limit without a page gives the first ones and no `meta`.
  const { page, limit = found.length } = asked
  const start = page ? (page - 1) * limit : 0
  const shown = found.slice(start, start + limit)
  return {
    foods: shown.map(({ food }) => ({ ...food, is_preferred: preferred.has(food.id) })),
    overrides,
    ...(page && { meta: { page, has_more: start + limit < found.length, total: found.length } }),
  }
})

function matching(entries: CatalogueEntry[], asked: Query, preferred: Set<string>) {
  const { ids, categories, prep_states, source } = asked
  // Where ids are given they alone decide: the other filters are not reached.
  const wanted = ids && new Set(ids)
  return entries.filter(({ food }) => {
    // Plans keep their foods after these are archived.
    if (wanted) return wanted.has(food.id)
    if (food.is_archived && !asked.include_archived) return false
    if (categories && !categories.includes(food.category)) return false
    // A food without a state is compared as an empty text, which `listed` has dropped from the
    // request, so it passes no such filter.
    if (prep_states && !prep_states.includes(food.preparation_state ?? '')) return false
    if (source && food.is_platform !== (source === 'platform')) return false
    return !asked.favourites || preferred.has(food.id)
  })
}

/** Coaches also search by the tags that they put on their foods. */
function withTagNames(entries: CatalogueEntry[], store: Store, orgId: string) {
  const names = tagNamesOf(store, orgId, 'food')
  if (names.size === 0) return entries
  return entries.map((entry) => {
    const own = names.get(entry.food.id)
    return own ? { ...entry, tags: [...entry.tags, ...own] } : entry
  })
}

/** The best matches first; without a search the platform's list and then the alphabet, in pages after the preferred foods. */
function inOrder(entries: CatalogueEntry[], { search, page }: Query, preferred: Set<string>) {
  // The limit is the length of the list, so that the search doesn't cut off matches that paging
  // and `total` have to count.
  if (search) return smartFoodSearch(entries, search, { limit: entries.length })
  // Without a page each entry gets 1, and favourites have no effect on the order.
  const rank = (entry: CatalogueEntry) => (page && preferred.has(entry.food.id) ? 0 : 1)
  // Sorts in place; the array is the new one that `matching` made, so the catalogue's own order
  // stays.
  return entries.sort((a, b) => rank(a) - rank(b) || compare(a.position, b.position) || compare(a.sortName, b.sortName))
}

const compare = <T extends string | number>(a: T, b: T) => (a < b ? -1 : a > b ? 1 : 0)

/** What a coach changes of an imported food is worth more than a newer table. */
const CONTENT = ['name', 'category', 'macro_group', 'nutrients_per_gram_json', 'micronutrients_json', 'allergens_json']

const declared: Resource<FoodRow> = {
  path: '/food-library',
  of: foods,
  fields: foodFields,
  notStored: ['is_platform', 'is_preferred'],
  write: 'can_edit_nutrition',
  defaults: () => ({ source_json: null }),
  // With a record before, its organisation decides `is_platform`, whatever the request sends. The
  // name fields are worked out again only when a name comes along. Changing just the serving units
  // of an imported food doesn't mark it as edited, since they aren't in `CONTENT`.
  beforeWrite: (changes, _call, before) => ({
    ...changes,
    ...(changes.name !== undefined && readFromName(changes.name, changes)),
    is_platform: (before ?? changes).org_id === PLATFORM_ORG_ID,
    ...(before?.source_json && CONTENT.some((field) => field in changes) && { is_edited: true }),
  }),
  afterWrite: ({ id, org_id, allergens_json }, { store }, before) => {
    // Runs only when a change brings an allergen that wasn't there: from milk to milk and egg it
    // does, from both to milk alone it doesn't, nor for a new food.
    if (before && allergens_json.some((one) => !before.allergens_json.includes(one)))
      findMoreAllergens(store, { org_id, foodId: id })
  },
}

/** What the lists filter and the importers compare by, unless the request says it. */
const readFromName = (name: string, { base_food_name, preparation_state }: Partial<FoodRow>) => ({
  normalized_name: normalizeFoodName(name),
  base_food_name: base_food_name ?? toBaseFoodName(name),
  preparation_state: preparation_state ?? guessPreparationState(name),
})

route('POST', '/food-library', 'can_edit_nutrition', (call) => {
  // This has to come first: a namesake is returned as stored, and nothing of the request is
  // written.
  const known = platformNamesake(call)
  return presentFood(known ?? createOrCorrect(declared, call))
})

/** The operator may run an import again: a platform food that is there already stays as it is. */
function platformNamesake(call: Call) {
  if (organisationAsked(call) !== PLATFORM_ORG_ID) return undefined
  const { name } = foodFields.parse(call.body)
  // Looks for the same normalized form that `beforeWrite` stores; another way of normalizing here
  // would let a repeated import create doubles.
  return call.store.first(foods, { normalized_name: normalizeFoodName(name), org_id: PLATFORM_ORG_ID })
}

route('PATCH', '/food-library/:id', 'can_edit_nutrition', (call) => presentFood(updateRecord(declared, call)))

route('POST', '/food-library/:id/favourite', 'can_edit_nutrition', (call) => {
  const food = reachable(call, foods, call.params.id!, undefined, true)
  const orgId = organisationAsked(call)
  // Another organisation's own food is answered as if it didn't exist, even if the caller can
  // reach it.
  if (!food.is_platform && food.org_id !== orgId) throw notFound('Food')
  // The id is made of organisation and food, so marking a food twice leaves one favourite, and the
  // DELETE route can name it without a search.
  call.store.put(foodFavourites, { id: `${orgId}:${food.id}`, org_id: orgId, food_id: food.id })
  return null
})

route('DELETE', '/food-library/:id/favourite', 'can_edit_nutrition', (call) => {
  call.store.remove(foodFavourites, `${organisationAsked(call)}:${call.params.id}`)
  return null
})

tagsOfOne('/food-library', foods, 'food', 'can_edit_nutrition')
