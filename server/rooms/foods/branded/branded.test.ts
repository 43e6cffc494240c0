/*
 * Tests the search for packaged products and the check of their labels through the HTTP routes,
 * against a local server that plays the product service. Each test starts with a fresh practice
 * and a service that is up. The listings are made so that each breaks or passes a certain rule,
 * and the tests follow them from search or check to the food that is stored. A reader of labels
 * exists just where a test sets up the AI provider or uses the sample products.
 */
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import { seedSampleProducts } from '../../../seed/food/sampleProducts'
import { practice } from '../../../testing'
import { untidy, withAi } from '../../../testing/ai'
import { foods } from '../records'

/**
 * Carbohydrate is sent as text on purpose, since the service's figures may come as strings or
 * numbers.
 */
const label = (kcal: number, protein: number, carbs: number, fat: number, fiber = 0) => ({
  'energy-kcal_100g': kcal,
  proteins_100g: protein,
  carbohydrates_100g: String(carbs),
  fat_100g: fat,
  fiber_100g: fiber,
})
/**
 * The first label adds up: 4 × 9 + 4 × 3 + 9 × 5 = 93 kcal. The mistyped bar says 40 where its
 * macros give 4 × 30 + 4 × 40 + 9 × 10 = 370. The last entries lack calories in kcal, all values,
 * some values or a usable barcode.
 */
const PRODUCTS = [
  {
    code: '5201054001234',
    product_name: 'Total 5%',
    brands: 'FAGE, Total',
    quantity: '200 g',
    countries_tags: ['en:greece'],
    allergens_tags: ['en:milk'],
    image_nutrition_url: 'https://images.test/label.jpg',
    serving_size: '1 pot',
    serving_quantity: '200',
    nutriments: { ...label(93, 9, 3, 5), sodium_100g: 0.04 },
  },
  { code: '5201054009999', product_name: 'TOTAL 5%', brands: 'Fage', nutriments: label(93, 9, 3, 5) },
  {
    code: '0011110000001',
    product_name: 'Bran cereal',
    brands: 'Mill',
    countries_tags: ['en:united-states'],
    nutriments: label(300, 10, 75, 2, 25),
  },
  {
    code: '4000000000002',
    product_name: 'Mistyped bar',
    brands: '',
    image_nutrition_url: 'https://images.test/bar.jpg',
    nutriments: label(40, 30, 40, 10),
  },
  {
    code: '9300000000001',
    product_name: 'Biscuit',
    nutriments: { 'energy-kj_100g': 1883, proteins_100g: '7,0', carbohydrates_100g: 65, fat_100g: 18 },
  },
  {
    code: '9300000000002',
    product_name: 'Cleared',
    nutriments: { 'energy-kcal_100g': '', proteins_100g: '', carbohydrates_100g: '', fat_100g: '' },
  },
  { code: '9300000000003', product_name: 'Half a label', nutriments: { energy_100g: 1000, proteins_100g: '< 0,5' } },
  { code: 'no number', product_name: 'Broken' },
]

/** Stands for the product service. */
let isDown = false
const fake = createServer((request, response) => {
  // Cutting the connection without any reply imitates a service that is out of reach, not one that
  // answers with an error.
  if (isDown) return request.socket.destroy()
  const url = new URL(request.url!, 'http://fake')
  const barcode = /product\/(\d+)/.exec(url.pathname)?.[1]
  const product = PRODUCTS.find((one) => one.code === barcode)
  response.setHeader('content-type', 'application/json')
  response.statusCode = barcode && !product ? 404 : 200
  // A path with a barcode gets one product; any other request gets the whole list, whatever was
  // searched for.
  response.end(JSON.stringify(barcode ? { product } : { products: PRODUCTS }))
})

let people: ReturnType<typeof practice>
beforeAll(async () => {
  // Port 0 lets the system pick a free one, so the address can be set only once the server
  // listens.
  await new Promise<void>((ready) => fake.listen(0, '127.0.0.1', ready))
  process.env.PRODUCT_SERVICE_URL = `http://127.0.0.1:${(fake.address() as AddressInfo).port}`
})
beforeEach(() => {
  people = practice()
  isDown = false
})
afterAll(() => {
  delete process.env.PRODUCT_SERVICE_URL
  fake.close()
})

/**
 * Reads people when called, so it follows a test that replaces the practice halfway.
 */
const search = async () =>
  (await people.owner.get(`/food-library/off-search?org_id=${people.orgId}&q=total`)).data.products
const verify = (barcode: string, person = people.owner, org_id = people.orgId) =>
  person.post('/food-library/branded/verify', { org_id, barcode, name: 'Sent', brand: 'Sent' })
const stored = () => people.store.list(foods, { org_id: people.orgId })

test('a search groups the listings of one product, says what is wrong with values, and fails aloud', async () => {
  // The second listing differs from the first only in capitals, so it becomes a variant and the
  // bran cereal moves up to second place.
  const [fage, bran, bar] = await search()
  expect(fage).toMatchObject({ barcode: '5201054001234', brand: 'FAGE', libraryFoodId: null, warning: '' })
  expect(fage.variants).toMatchObject([{ barcode: '5201054009999' }])
  // American labels count fibre as carbohydrate.
  expect(bran.per100).toMatchObject({ carbs: 50, fiber: 25 })
  expect(bar.warning).toBe('Calories do not match the macros')
  isDown = true
  const { status, body } = await people.owner.get(`/food-library/off-search?org_id=${people.orgId}&q=total`)
  // The failure has to reach the user as a 502, not as an empty list that looks like no results.
  expect([status, body.message]).toEqual([502, expect.stringContaining('not responding')])
})

test("without anybody to read labels, values that pass are saved once, with the service's own figures", async () => {
  const { data: check } = await verify('5201054001234')
  expect(check).toMatchObject({ status: 'done', verdict: 'unverified' })
  // Sodium of 0.04 g in 100 g is 40 mg, so 0.4 mg per gram. The brand joins the name because the
  // name doesn't contain it.
  expect(check.food).toMatchObject({
    name: 'Total 5% (FAGE)',
    nutrients_per_gram_json: { caloriesPerG: 0.93, carbsPerG: 0.03 },
    micronutrients_json: { sodiumMgPerG: 0.4 },
    allergens_json: ['dairy'],
    serving_units_json: [{ unitId: 'g' }, { unitId: '100g' }, { displayName: '1 pot', gramsPerUnit: 200 }],
  })
  // The second request finds the food in the library and answers from it, without another check.
  expect((await verify('5201054001234')).data).toMatchObject({ status: 'done', food: { id: check.food.id } })
  expect(stored()).toHaveLength(1)
  expect((await search())[0]).toMatchObject({ libraryFoodId: check.food.id, verified: false })
  expect((await people.owner.get(`/food-library/branded/verifications/${check.id}`)).data).toEqual(check)
  expect((await verify('4009999999999')).status).toBe(404)
})

test('values that fail go to the coach, and only this practice decides', async () => {
  const { owner, stranger, assistant } = people
  const { data: check } = await verify('4000000000002')
  // The picture of this label exists, but nobody is set up to read it, so the reason given is the
  // missing AI.
  expect(check).toMatchObject({ status: 'needs_review', review: { ai: null, aiError: expect.stringContaining('AI') } })
  expect(check.review.off.issues).toHaveLength(1)
  const resolve = `/food-library/branded/verifications/${check.id}/resolve`
  // A stranger gets 404, as if the check did not exist, while an assistant of the practice may
  // know of it but not decide.
  expect((await stranger.post(resolve, { choice: 'off' })).status).toBe(404)
  expect((await assistant.post(resolve, { choice: 'off' })).status).toBe(403)
  expect((await stranger.get(`/food-library/branded/verifications/${check.id}`)).status).toBe(404)
  expect((await verify('5201054001234', stranger)).status).toBe(403)
  // Nothing was read from the label, so there are no values behind this choice.
  expect((await owner.post(resolve, { choice: 'ai' })).status).toBe(422)
  expect(stored()).toEqual([])
  expect((await owner.post(resolve, { choice: 'off' })).data).toMatchObject({
    status: 'done',
    food: { name: 'Mistyped bar' },
  })
  // Deciding again returns the finished check and must not make a second food.
  await owner.post(resolve, { choice: 'off' })
  expect(stored()).toHaveLength(1)
})

test('calories come from kilojoules where a label has no others, and nothing unknown is saved as zero', async () => {
  // 1883 kJ ÷ 4.184 is about 450 kcal in 100 g, so 4.5 per gram; the decimal comma in 7,0 is
  // understood as well.
  expect((await verify('9300000000001')).data).toMatchObject({
    status: 'done',
    food: { nutrients_per_gram_json: { caloriesPerG: 4.5, proteinPerG: 0.07 } },
  })
  // Blank strings count as unknown, which leaves the coach nothing to choose from.
  expect((await verify('9300000000002')).data).toMatchObject({
    status: 'needs_review',
    review: { ai: null, off: null },
  })
  const { data: half } = await verify('9300000000003')
  // 1000 kJ make 239 kcal, and "< 0,5" is taken as 0.5. Carbohydrate stays null, so even the coach
  // can't save these values.
  expect(half.review.off).toMatchObject({ per100: { calories: 239, protein: 0.5, carbs: null } })
  const resolve = (id: string) =>
    people.owner.post(`/food-library/branded/verifications/${id}/resolve`, { choice: 'off' })
  expect((await resolve(half.id)).body.message).toContain('Carbohydrate is missing')
  // The one food is the biscuit; the two incomplete labels left nothing behind.
  expect(stored()).toHaveLength(1)

  // The coach may still take values that look wrong, but nobody has checked them.
  await resolve((await verify('4000000000002')).data.id)
  expect(stored()[1]!.source_json!.verified).toBe(false)
})

test('a label that can be read confirms the values, or corrects those that can’t be right; where both add up, the coach is asked', async () => {
  const provider = await withAi()
  // Each reading needs a new practice: in the old one the product might already be in the library,
  // and the label would not be read at all.
  const read = async (barcode: string, answer: object, said = JSON.stringify(answer)) => {
    people = practice()
    provider.says = () => said
    return (await verify(barcode)).data
  }
  const [yogurt, mistyped] = ['5201054001234', '4000000000002']
  // These values add up: 120 + 160 + 90 = 370 kcal.
  const bar = { calories: 370, protein: 30, carbs: 40, fats: 10, fiber: 0, notes: null }
  for (const said of [JSON.stringify(bar), untidy(bar)]) {
    // The corrected food takes 370 ÷ 100 = 3.7 kcal per gram from the label and drops the
    // database's micronutrients.
    expect(await read(mistyped, bar, said)).toMatchObject({
      verdict: 'corrected',
      food: { nutrients_per_gram_json: { caloriesPerG: 3.7 }, micronutrients_json: {} },
    })
  }
  // The figures are the same as before; the note alone is enough to leave the decision to a
  // person.
  const guessed = await read(mistyped, { ...bar, notes: 'Too blurred: these are typical values.' })
  expect(guessed).toMatchObject({
    status: 'needs_review',
    review: { ai: { notes: expect.stringContaining('typical') } },
  })

  // Label and database agree, so there is no verdict to report and the food counts as verified.
  expect(await read(yogurt, { calories: 93, protein: 9, carbs: 3, fats: 5, fiber: 0 })).toMatchObject({ verdict: null })
  expect((await search())[0].verified).toBe(true)
  // A digit read wrongly passes every check, and so does the column for a pot of 200 g.
  for (const other of [
    { calories: 93, protein: 9, carbs: 8, fats: 5, fiber: 0 },
    { calories: 186, protein: 18, carbs: 6, fats: 10, fiber: 0 },
  ]) {
    // Both readings pass the checks on their own and so do the database's values, so nothing shows
    // which side is right.
    expect(await read(yogurt, other)).toMatchObject({
      status: 'needs_review',
      review: { ai: { issues: [] }, off: { issues: [] } },
    })
    expect(stored()).toEqual([])
  }
})

test("the demonstration's own products show every outcome, and nobody outside is asked", async () => {
  // Without this address the sample products are used. It is put back at the end, for whatever
  // runs after this test.
  const service = process.env.PRODUCT_SERVICE_URL
  delete process.env.PRODUCT_SERVICE_URL
  seedSampleProducts(people as never)
  const find = async (text: string) =>
    (await people.owner.get(`/food-library/off-search?org_id=${people.orgId}&q=${text}`)).data
  const outcome = async (name: string) => (await verify((await find(name)).products[0].barcode)).data
  expect(await find('skyr natural')).toMatchObject({ is_sample: true, products: [{ variants: [{}] }] })
  expect(await outcome('protein bar cocoa')).toMatchObject({ status: 'done', verdict: 'corrected' })
  expect(await outcome('soy drink')).toMatchObject({ status: 'done', verdict: 'unverified' })
  // An empty object here matches any object, so these lines only tell which side has values and
  // which has none.
  expect(await outcome('lentil soup')).toMatchObject({ status: 'needs_review', review: { ai: null, off: {} } })
  expect(await outcome('pudding')).toMatchObject({ status: 'needs_review', review: { ai: {}, off: {} } })
  expect(await outcome('feta')).toMatchObject({ status: 'done', verdict: null })
  expect((await find('feta')).products[0]).toMatchObject({ verified: true })
  process.env.PRODUCT_SERVICE_URL = service
})
