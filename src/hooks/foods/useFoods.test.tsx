// @vitest-environment jsdom
import { act, waitFor } from '@testing-library/react'
import { useState } from 'react'
import { expect, test } from 'vitest'
import { foodsChanged } from '@/lib/foods/cache'
import { NO_FOOD_FILTERS } from '@/lib/foods/foodTable'
import { network, practice, renderHookWithServer } from '@/testing/renderWithServer'
import { foods } from '../../../server/rooms/foods/records'
import { seedPlatformFoods } from '../../../server/seed/food/platformFoods'
import { useFoodPickerSearch, useHydratedFoods, usePagedFoods } from './useFoods'
import { useFoodTable } from './useFoodTable'

/**
 * A practice with the platform foods seeded into its store. `ids` follows the store's own listing,
 * so a test can pick foods by position.
 */
function kitchen() {
  const people = practice()
  seedPlatformFoods(people.store)
  return { ...people, ids: people.store.list(foods).map(({ id }) => id) }
}

test('the foods of a plan are loaded a hundred at a time, archived ones too, and follow a customisation', async () => {
  const { owner, store, orgId, ids } = kitchen()
  const wanted = ids.slice(0, 250)
  // Archived before the hook first renders, so the very first answer has to include it.
  store.update(foods, wanted[0]!, { is_archived: true })
  // The hook drops the repeated ids, and 'unknown' yields no food, which leaves 250 foods out of
  // 501 ids passed in.
  const { result } = await renderHookWithServer(owner, () => useHydratedFoods([...wanted, ...wanted, 'unknown']))
  await waitFor(() => expect(result.current).toMatchObject({ isHydrating: false, foods: { length: 250 } }))
  // 251 distinct ids at a hundred for each request make three: 100, 100 and 51.
  expect(network.sent('GET /food-library')).toHaveLength(3)

  const nutrients_per_gram_json = { caloriesPerG: 4, proteinPerG: 0.8, carbsPerG: 0.1, fatsPerG: 0.04, fiberPerG: 0 }
  const changes = { org_id: orgId, platform_food_id: wanted[1], nutrients_per_gram_json }
  // Posted past the mutation hook, so nothing tells the cache until `foodsChanged` is called
  // below.
  expect((await owner.post('/food-overrides', changes)).status).toBe(200)
  await foodsChanged()
  // Reads `result.current` anew on each call, because a refetch replaces the list.
  const changed = () => result.current.foods.find(({ id }) => id === wanted[1])
  await waitFor(() => expect(changed()?.nutrientsPerGram.proteinPerG).toBe(0.8))
})

test('a list loads its foods in pages of fifty, and a picker the best matches', async () => {
  const { owner } = kitchen()
  const { result } = await renderHookWithServer(owner, () => ({
    pages: usePagedFoods({ categories: ['vegetable', 'fruit'] }),
    picker: useFoodPickerSearch(' chicken breast '),
  }))
  await waitFor(() => expect(result.current.pages.foods).toHaveLength(50))
  // `loadMore` does nothing unless a next page is known, so the first page has to be there before
  // this call.
  result.current.pages.loadMore()
  await waitFor(() => expect(result.current.pages.foods.length).toBeGreaterThan(50))
  // A set drops duplicates, so equal sizes mean that no food came in two pages.
  expect(new Set(result.current.pages.foods.map(({ id }) => id)).size).toBe(result.current.pages.foods.length)
  // Twelve is the picker's default limit; the spaces around the words are trimmed before they are
  // sent.
  await waitFor(() => expect(result.current.picker.foods).toHaveLength(12))
  expect(result.current.picker.foods[0]!.name).toMatch(/^Chicken breast/)
})

test('a picker finds what was added elsewhere since the same words found nothing', async () => {
  const { owner, orgId: org_id } = kitchen()
  const { result } = await renderHookWithServer(owner, () => {
    const [words, setWords] = useState('Berghof')
    return { ...useFoodPickerSearch(words), setWords }
  })
  // An empty list alone would also match before the answer came. `isSearching` being false shows
  // that the server really found nothing.
  await waitFor(() => expect(result.current).toMatchObject({ foods: [], isSearching: false }))
  // No `foodsChanged` follows, so the picker has to ask again by itself.
  await owner.post('/food-library', { org_id, name: 'Berghof Quark', nutrients_per_gram_json: { caloriesPerG: 3.1 } })
  // Going to 'Apple' first changes the query, so that coming back to 'Berghof' meets the empty
  // answer found before.
  for (const words of ['Apple', 'Berghof']) {
    act(() => result.current.setWords(words))
    await waitFor(() => expect(result.current.foods[0]?.name).toMatch(words))
  }
})

test('a search with a filter looks at every match, and not at the best that the server sends', async () => {
  const { owner } = kitchen()
  const { result } = await renderHookWithServer(owner, () => useFoodTable())
  // The whole library has to be loaded first: while it is empty, `useFoodTable` keeps to the
  // server's answer even with a filter set.
  await waitFor(() => expect(result.current.total).toBeGreaterThan(400))
  act(() => result.current.setSearch('gluten free'))
  await waitFor(() => expect(result.current).toMatchObject({ isCutOff: true, total: 100 }))
  act(() => result.current.setFilters({ ...NO_FOOD_FILTERS, categories: ['fish_seafood'] }))
  // Nothing is awaited here. A cut-off answer no longer counts once a filter is set, so the same
  // render searches the loaded library instead.
  expect(result.current).toMatchObject({ isCutOff: false, total: 25 })
  expect(new Set(result.current.shown.map(({ category }) => category))).toEqual(new Set(['fish_seafood']))
})
