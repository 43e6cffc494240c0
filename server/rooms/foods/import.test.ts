/*
 * Sends batches of foods to /import-foods as members of a test practice and then reads the stored
 * rows, to pin down when an import inserts, replaces, merges, skips or refuses. Small builders
 * make the entries in the shape of their table, `batch` wraps them in a request body, `send` posts
 * it as the owner, and `stored` reads back what that practice holds. Most cases build on state
 * left by an earlier request in the same test, so the order of the sends matters; a fresh practice
 * separates the tests.
 */
import { beforeEach, expect, test } from 'vitest'
import { PLATFORM_ORG_ID } from '../../accounts'
import { practice } from '../../testing'
import { foods } from './records'

let people: ReturnType<typeof practice>
beforeEach(() => {
  people = practice()
})

/** Amounts per 100 g by nutrient number. */
const usda = (fdcId: number, description: string, amounts: Record<string, number>, more: object = {}) => ({
  fdcId,
  description,
  foodNutrients: Object.entries(amounts).map(([number, amount]) => ({ nutrient: { number }, amount })),
  ...more,
})

/**
 * Values are per gram already, unlike those of `usda`. Entries differ in id and name alone, so a
 * second one under the same name can be told apart by `ukCofId` and by nothing else.
 */
const ukCof = (ukCofId: string, name: string) => ({
  name,
  category: 'spices_herbs',
  macroGroup: 'carbs',
  nutrients: { caloriesPerG: 2.5, proteinPerG: 0.04, carbsPerG: 0.3, fatsPerG: 0.01, fiberPerG: 0.5, alcoholPerG: 0 },
  micronutrients: { sodiumMgPerG: 0 },
  servingUnits: [{ unitId: 'g', unitLabel: 'gram', gramsPerUnit: 1 }],
  sourceJson: { origin: 'uk_cof', ukCofId, version: 'CoFID-2021', priority: 2 },
  baseFoodName: 'cinnamon ground',
  preparationState: 'other',
})

/**
 * Reads `people` when called, so it must run inside a test. For the UK table it also sets
 * `force_insert`, without which an entry would be joined with a namesake.
 */
const batch = (sent: unknown[], source_type = 'usda_foundation') => ({
  org_id: people.orgId,
  foods: sent,
  source_type,
  force_insert: source_type === 'uk_cof',
})
/**
 * Gives back the body and drops the status. Tests of a refusal post a `batch` themselves.
 */
const send = async (...what: Parameters<typeof batch>) =>
  (await people.owner.post('/import-foods', batch(...what))).body
const stored = () => people.store.list(foods, { org_id: people.orgId })

// 25 foods with 150 nutrients make 3,750 entries of 17 plain values each, some 64,000 in one
// request. The route allows 200,000; a much lower limit would turn away a normal batch.
test('a batch of the best described foods is taken: each of 150 nutrients has a source and a derivation', async () => {
  const source = { id: 1, code: '1', description: 'Analytical or derived from analytical' }
  const foodNutrientDerivation = { code: 'A', description: 'Analytical', foodNutrientSource: source }
  // The numbers run from 200 to 349 and so include 203, 204, 205 and 208, from which the macros
  // and calories are read.
  const foodNutrients = Array.from({ length: 150 }, (_, id) => ({
    type: 'FoodNutrient',
    id,
    nutrient: { id, number: String(200 + id), name: 'Protein', rank: 600, unitName: 'g' },
    ...{ dataPoints: 3, max: 1.2, min: 1, median: 1.1, amount: 1.1 },
    foodNutrientDerivation,
  }))
  // The names must differ: foods of one name would be joined, and fewer than 25 inserted.
  // `foodNutrients` comes in through `more`, which is spread last and replaces the empty list.
  const beef = Array.from({ length: 25 }, (_, fdcId) => usda(fdcId, `Beef, cut ${fdcId}`, {}, { foodNutrients }))
  expect((await send(beef, 'usda_sr_legacy')).summary).toMatchObject({ inserted: 25, errors: 0 })
})

test('foods of the USDA are stored per gram with fibre apart, and one that cannot be read stops no other', async () => {
  const reply = await send([
    usda(
      1,
      'Strawberries, stewed',
      { 208: 50, 958: 48, 203: 1, 205: 12, 291: 2, 401: 40, 307: 0 },
      {
        foodCategory: { description: 'Fruits and Fruit Juices' },
        foodPortions: [{ amount: 0.5, measureUnit: { name: 'undetermined' }, modifier: 'cup', gramWeight: 120 }],
      },
    ),
    { description: 'No number' },
    usda(2, 'Only minerals', { 307: 100 }),
    usda(
      3,
      'Egg, whole, raw',
      { 203: 12, 204: 10, 205: -0.4 },
      { foodCategory: { description: 'Dairy and Egg Products' } },
    ),
  ])
  // The entry without a number and the one with minerals alone are the two errors. They appear in
  // neither breakdown, since a food is counted there only once it is stored.
  expect(reply).toMatchObject({
    summary: { inserted: 2, errors: 2 },
    categoryBreakdown: { fruit: 1, protein: 1 },
    macroGroupBreakdown: { carbs: 1, protein: 1 },
  })
  const [berries, egg] = stored()
  // Carbohydrate loses its fibre: (12 - 2) / 100 = 0.1 per gram. Half a cup weighs 120 g, so one
  // cup is 240 g, named by the modifier because the measure unit is undetermined.
  expect(berries).toMatchObject({
    nutrients_per_gram_json: { caloriesPerG: 0.5, carbsPerG: expect.closeTo(0.1), fiberPerG: 0.02 },
    serving_units_json: [{ unitId: 'g' }, { unitId: 'cup', displayName: 'cup', gramsPerUnit: 240 }],
    base_food_name: 'strawberries',
    preparation_state: 'cooked',
    is_platform: false,
  })
  // A measured zero is kept, as it differs from a value nobody knows.
  expect(berries?.micronutrients_json).toEqual({ vitaminC_mgPerG: 0.4, sodiumMgPerG: 0 })
  // No energy was sent, so it comes from the macros: 12 × 4 + 10 × 9 = 138 kcal in 100 g. The
  // slightly negative carbohydrate becomes 0.
  expect(egg?.nutrients_per_gram_json).toMatchObject({ caloriesPerG: expect.closeTo(1.38), carbsPerG: 0 })
})

test('a known food takes fuller values or fills its gaps, under its own id; the same file again changes nothing', async () => {
  // Only the first entry has a cup, so finding it at the end proves that better values don't cost
  // a food its units.
  const cup = { foodPortions: [{ measureUnit: { name: 'cup' }, gramWeight: 80 }] }
  const plain = usda(1, 'Oats, raw', { 208: 380, 205: 66, 303: 4, 301: 50 }, cup)
  const withFibre = usda(2, 'Oats (raw)', { 208: 370, 205: 66, 291: 10, 303: 5 })
  const withZinc = usda(3, 'OATS raw', { 208: 390, 205: 66, 303: 6, 309: 3 })
  await send([plain])
  const { id, tags_json } = stored()[0]!
  // Somebody only ticked a diet: the food still takes better values.
  await people.owner.patch(`/food-library/${id}`, { tags_json: [...tags_json, 'pcos-friendly'], was: { tags_json } })

  // Within one batch the second food meets the result of the first. Fibre scores 1000 plus one
  // mineral, against 2 for the plain oats, so it replaces them. The zinc entry scores 2 against
  // 1002 and may only fill the gap: iron stays at 0.05, not 0.06, and calories at 3.7.
  expect((await send([withFibre, withZinc], 'usda_sr_legacy')).summary).toMatchObject({ replaced: 1, merged: 1 })
  const joined = stored()
  expect(joined).toMatchObject([
    {
      id,
      nutrients_per_gram_json: { caloriesPerG: 3.7, fiberPerG: 0.1 },
      micronutrients_json: { ironMgPerG: 0.05, calciumMgPerG: 0.5, zincMgPerG: 0.03 },
      serving_units_json: [{ unitId: 'g' }, { unitId: 'cup' }],
      tags_json: expect.arrayContaining(['pcos-friendly']),
    },
  ])

  // The joined food now scores 1003, and none of the three brings a nutrient or unit it lacks.
  expect(await send([plain, withFibre, withZinc])).toMatchObject({ summary: { skipped: 3 }, categoryBreakdown: {} })
  expect(stored()).toEqual(joined)
})

// The two table entries share a name with the USDA food and with each other, but no source id, so
// both are inserted. Sent again, each finds its own entry by `ukCofId`; equal completeness is not
// enough to replace it.
test('foods of the UK table stand beside their namesakes, but never twice', async () => {
  await send([usda(1, 'Cinnamon, ground', { 208: 247 })])
  const table = [ukCof('13-874', 'Cinnamon, ground'), ukCof('13-875', 'Cinnamon, ground')]
  expect(await send(table, 'uk_cof')).toMatchObject({ summary: { inserted: 2 }, categoryBreakdown: { condiments: 2 } })
  expect((await send(table, 'uk_cof')).summary).toMatchObject({ inserted: 0, skipped: 2 })
  expect(stored()).toHaveLength(3)
})

test("an import leaves a coach's own foods and those of other practices alone, and needs the right to edit", async () => {
  const { store, owner, stranger, assistant } = people
  await send([usda(1, 'Oats', { 208: 380 })])
  // A food without a source counts as a coach's own. The import no longer sees it as a namesake,
  // though `better` has fibre and would otherwise replace it.
  const own = store.update(foods, stored()[0]!.id, { source_json: null })
  const better = batch([usda(2, 'Oats', { 208: 370, 291: 10 })])

  // The stranger is no member of this practice, and the assistant lacks the right to edit
  // nutrition.
  for (const person of [stranger, assistant]) expect((await person.post('/import-foods', better)).status).toBe(403)
  expect((await owner.post('/import-foods', { ...better, org_id: PLATFORM_ORG_ID })).status).toBe(403)
  expect((await owner.post('/import-foods', { ...better, source_type: 'unknown' })).status).toBe(422)
  expect(stored()).toEqual([own])

  for (const [person, org_id] of [
    [stranger, stranger.orgId],
    [owner, people.orgId],
  ] as const) {
    // Both imports insert. For the owner that means a second food called Oats beside the coach's
    // own.
    expect((await person.post('/import-foods', { ...better, org_id })).body.summary.inserted).toBe(1)
  }
  expect(stored()[0]).toEqual(own)
})

test('an import gives automatic tags, and leaves alone what a coach has edited since', async () => {
  await send([usda(1, 'Tofu', { 208: 144, 203: 17, 204: 9, 205: 3, 301: 683 })])
  const [tofu] = stored()
  expect(tofu!.tags_json).toEqual(expect.arrayContaining(['high-protein', 'high-calcium', 'dairy-free']))
  const tags = [...tofu!.tags_json, 'mine']
  // Its fibre would win on completeness, 1000 against 1 for the calcium, so only the coach's edit
  // can cause the skip.
  const better = usda(2, 'Tofu', { 208: 150, 203: 20, 291: 2 })

  // The changed category is what marks the food as edited. In the test with the oats, a change of
  // tags alone did not stop the import.
  await people.owner.patch(`/food-library/${tofu!.id}`, { category: 'legumes', tags_json: tags })
  expect((await send([better])).summary).toMatchObject({ skipped: 1 })
  expect(stored()).toMatchObject([{ category: 'legumes', tags_json: tags, source_json: { fdcId: 1 } }])
})
