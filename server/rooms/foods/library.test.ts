/*
 * Drives the food library through its routes and checks what each kind of person may see and
 * change. The operator creates platform foods, the owner creates foods of one practice, and a
 * stranger from another practice shows what must stay private. `listed` and `names` read the
 * library back after the writes, so a refused request is also checked for having left nothing
 * behind. Lists are compared in order, which makes the sorting part of what is tested.
 */
import { beforeEach, expect, test } from 'vitest'
import type { Food } from '@/lib/foods/records'
import { PLATFORM_ORG_ID } from '../../accounts'
import { practice } from '../../testing'

let people: ReturnType<typeof practice>
let operator: ReturnType<ReturnType<typeof practice>['server']['operator']>
// The operator belongs to the server of the new practice, so it has to be taken after `people` is
// set.
beforeEach(() => {
  people = practice()
  operator = people.server.operator()
})

const perGram = { caloriesPerG: 1, proteinPerG: 0.2, carbsPerG: 0.05, fatsPerG: 0, fiberPerG: 0 }
/**
 * `more` is spread last, so a test can replace a valid field with a wrong one.
 */
const body = (org_id: string, name: string, more: object = {}) => ({
  org_id,
  name,
  category: 'protein',
  macro_group: 'protein',
  nutrients_per_gram_json: perGram,
  ...more,
})
/**
 * `is_preferred` is sent as true, yet practices see the food as not preferred until they mark it
 * themselves.
 */
const platformFood = async (name: string, more: object = {}): Promise<Food> =>
  (
    await operator.post('/food-library', {
      ...body(PLATFORM_ORG_ID, name, more),
      is_platform: true,
      is_preferred: true,
    })
  ).data
const ownFood = async (name: string, more: object = {}): Promise<Food> =>
  (await people.owner.post('/food-library', body(people.orgId, name, more))).data

/**
 * The query is added behind `org_id` and so must begin with "&". To look as somebody else, pass
 * both the person and their practice, or the request asks for the owner's.
 */
const listed = async (query = '', person = people.owner, orgId = people.orgId) =>
  (await person.get(`/food-library?org_id=${orgId}${query}`)).data
const names = async (query?: string) => (await listed(query)).foods.map((food: Food) => food.name)

test("a practice sees the platform's foods and its own, with its own marks and customisations alone", async () => {
  const { owner, stranger, orgId } = people
  const rice = await platformFood('Rice')
  const pie = await ownFood('Pie')
  expect(rice).toMatchObject({ is_platform: true, org_id: PLATFORM_ORG_ID })

  await owner.post(`/food-library/${rice.id}/favourite`, { org_id: orgId })
  const custom = { org_id: orgId, platform_food_id: rice.id, tags_json: ['mine'] }
  const { data: override } = await owner.post('/food-overrides', custom)
  // A second customisation of the same food updates the first: the id stays, and the tags survive
  // although they could have been replaced. An empty list of units is stored as such.
  expect((await owner.post('/food-overrides', { ...custom, serving_units_json: [] })).data).toMatchObject({
    id: override.id,
    tags_json: ['mine'],
    serving_units_json: [],
  })
  // Without a page the list is plainly alphabetical, so Pie comes before the preferred Rice.
  expect(await listed()).toMatchObject({
    foods: [
      { id: pie.id, is_preferred: false },
      { id: rice.id, is_preferred: true },
    ],
    overrides: [{ id: override.id }],
  })
  const elsewhere = await listed('', stranger, stranger.orgId)
  expect(elsewhere).toMatchObject({ foods: [{ id: rice.id, is_preferred: false }], overrides: [] })
  expect(elsewhere.foods).toHaveLength(1)

  // Only platform foods can be customised; a practice edits its own directly. Another practice's
  // customisation answers 404, as if it did not exist.
  expect((await owner.post('/food-overrides', { org_id: orgId, platform_food_id: pie.id })).status).toBe(422)
  expect((await stranger.delete(`/food-overrides/${override.id}`)).status).toBe(404)
  expect((await owner.delete(`/food-overrides/${override.id}`)).status).toBe(200)
  await owner.delete(`/food-library/${rice.id}/favourite?org_id=${orgId}`)
  expect(await listed()).toMatchObject({ foods: [{ is_preferred: false }, {}], overrides: [] })
})

test('only who may edit nutrition writes, and only the operator writes platform foods', async () => {
  const { owner, stranger, assistant, orgId } = people
  const rice = await platformFood('Rice')
  const pie = await ownFood('Pie')
  const refused = await Promise.all([
    assistant.post('/food-library', body(orgId, 'Cake')),
    assistant.post(`/food-library/${pie.id}/favourite`, { org_id: orgId }),
    owner.post('/food-library', body(PLATFORM_ORG_ID, 'Cake')),
    owner.patch(`/food-library/${rice.id}`, { name: 'Mine' }),
    stranger.patch(`/food-library/${pie.id}`, { name: 'Mine' }),
    stranger.post(`/food-library/${pie.id}/favourite`, { org_id: stranger.orgId }),
  ])
  // `Promise.all` keeps the order of the requests. The owner can see platform foods and gets 403
  // for changing one, while the stranger gets 404 for a food that their practice can't see.
  expect(refused.map(({ status }) => status)).toEqual([403, 403, 403, 403, 404, 404])
  expect(await names()).toEqual(['Pie', 'Rice'])
})

test('bare rows of an import are taken, what could not be counted with is refused', async () => {
  const units = [
    { unitId: 'g', gramsPerUnit: 1 },
    { unitId: 'cup', displayName: 'cup' },
  ]
  // The cup has no weight and is dropped, while the rest of the food is stored. The category is
  // free text, and the preparation state is read from the name, as none was sent. Unlike an
  // import, this adds no automatic tags.
  expect(await ownFood('Cooked eggs', { category: 'My shelf', serving_units_json: units })).toMatchObject({
    category: 'My shelf',
    serving_units_json: [{ unitId: 'g' }],
    tags_json: [],
    preparation_state: 'cooked',
  })
  // A negative amount, two units with one id, and a name that is empty once trimmed. Both units
  // have a weight, so they get past the step that drops weightless ones and reach the check for
  // duplicates.
  const wrong = [
    { nutrients_per_gram_json: { ...perGram, fatsPerG: -1 } },
    { serving_units_json: [units[0], units[0]] },
    { name: ' ' },
  ]
  for (const fields of wrong) {
    expect((await people.owner.post('/food-library', body(people.orgId, 'Cake', fields))).status).toBe(422)
  }
  expect(await names()).toEqual(['Cooked eggs'])
})

test('a platform food that exists answers a second import unchanged', async () => {
  const first = await platformFood('Rice, raw')
  // Both spellings normalise to one name. The answer is the stored food, still with its category
  // protein and not the "other" that was sent.
  expect(await platformFood('rice (raw)', { category: 'other' })).toEqual(first)
  expect(await names()).toEqual(['Rice, raw'])
})

test('a food is found by the tags that its practice put on it', async () => {
  const { owner, stranger, orgId } = people
  const pie = await ownFood('Pie')
  await platformFood('Rice')
  const tag = (await owner.post('/tags', { org_id: orgId, name: 'Κυριακή', category: 'food' })).data
  await owner.put(`/food-library/${pie.id}/tags`, { tag_ids: [tag.id] })
  // Lower case and without the accent, so the tag is found only if both sides are normalised.
  const search = `&search=${encodeURIComponent('κυριακη')}`
  expect(await names(search)).toEqual(['Pie'])
  // The stranger does see Rice, but neither the pie nor its tag, so the same search finds nothing.
  expect((await listed(search, stranger, stranger.orgId)).foods).toEqual([])
})

test('an archived food leaves every list, but plans still load it by its id', async () => {
  const { id } = await ownFood('Pie')
  await people.owner.patch(`/food-library/${id}`, { is_archived: true })
  expect([await names(), await names('&search=pie'), await names('&page=1')]).toEqual([[], [], []])
  // An id that no food has is left out and doesn't fail the request, so a plan still loads its
  // other foods.
  expect([await names('&include_archived=1'), await names(`&ids=${id},unknown`)]).toEqual([['Pie'], ['Pie']])
})

test('pages hold every food once: preferred ones first, then the alphabet', async () => {
  const { owner, orgId } = people
  // Created out of alphabetical order, so a list in order of creation would fail.
  for (const name of ['Ψωμί', 'éclair', 'Date', 'Fig', 'Apple']) await ownFood(name, { category: 'fruit' })
  const fig = (await listed('&search=fig')).foods[0]
  await owner.post(`/food-library/${fig.id}/favourite`, { org_id: orgId })
  // With pages the preferred Fig moves ahead of Apple. Page 2 goes on at the fourth food and holds
  // the last two of five, so `has_more` turns false there.
  expect(await names('&page=1&limit=3')).toEqual(['Fig', 'Apple', 'Date'])
  expect(await names('&page=2&limit=3')).toEqual(['éclair', 'Ψωμί'])
  expect((await listed('&page=1&limit=3')).meta).toEqual({ page: 1, has_more: true, total: 5 })
  expect((await listed('&page=2&limit=3')).meta).toEqual({ page: 2, has_more: false, total: 5 })
  // The filters apply together: all five foods are fruit of this practice, and the favourite mark
  // leaves one.
  expect(await names('&page=1&favourites=1&categories=fruit,dairy&source=custom')).toEqual(['Fig'])
  expect(await names('&page=1&categories=dairy')).toEqual([])
})
