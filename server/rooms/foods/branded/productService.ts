import { z } from 'zod'
import type { AllergenKey } from '@/data/nutrition/allergens'
import { toTenth } from '@/lib/base/numbers'
import { matchesSearch } from '@/lib/base/search'
import { capitalize } from '@/lib/base/text'
import type { LabelAmounts, LabelBasis } from '@/lib/foods/branded'
import { Refusal } from '../../../errors'
import { contactUrl } from '../../../settings'
import { collection, type Row, type Store } from '../../../store'

/**
 * The service that knows packaged products by name and barcode: Open Food Facts, or another that answers in its way,
 * under PRODUCT_SERVICE_URL.
 */
const serviceUrl = () => (process.env.PRODUCT_SERVICE_URL || 'https://world.openfoodfacts.org').replace(/\/$/, '')
const PATIENCE_MS = 15_000

/** Amounts arrive as numbers or as texts ("10,6", "< 0.5", ""), and often not at all. */
const amount = z
  .preprocess(figureOf, z.number().min(0).max(10_000).nullish())
  .catch(null)
  .transform((value) => value ?? null)
const text = z
  .string()
  .trim()
  .max(300)
  .nullish()
  .catch('')
  .transform((value) => value ?? '')
const texts = z
  .array(z.string())
  .nullish()
  .catch([])
  .transform((values) => values ?? [])

function figureOf(value: unknown) {
  if (typeof value !== 'string') return value
  const figure = value.replace(/^\s*<?\s*/, '').trim()
  return figure ? Number(figure.replace(',', '.')) : null
}

const FIELDS = {
  code: z.coerce.string().regex(/^\d{4,20}$/),
  product_name: text,
  brands: text,
  quantity: text,
  countries_tags: texts,
  allergens_tags: texts,
  image_front_small_url: text,
  image_nutrition_url: text,
  serving_size: text,
  serving_quantity: amount,
  nutriments: z
    .object({
      'energy-kcal_100g': amount,
      'energy-kj_100g': amount,
      /** In kilojoules, whatever the label has. */
      energy_100g: amount,
      proteins_100g: amount,
      carbohydrates_100g: amount,
      fat_100g: amount,
      fiber_100g: amount,
      sugars_100g: amount,
      'saturated-fat_100g': amount,
      sodium_100g: amount,
    })
    .partial()
    .nullish()
    .catch({})
    .transform((values) => values ?? {}),
}
const listed = z.object(FIELDS)
type Nutriments = z.output<typeof listed>['nutriments']
const fields = Object.keys(FIELDS).join(',')

const ALLERGENS: Record<string, AllergenKey> = {
  'en:gluten': 'gluten',
  'en:milk': 'dairy',
  'en:eggs': 'eggs',
  'en:peanuts': 'peanuts',
  'en:nuts': 'tree_nuts',
  'en:soybeans': 'soy',
  'en:fish': 'fish',
  'en:crustaceans': 'shellfish',
  'en:sesame-seeds': 'sesame',
  'en:mustard': 'mustard',
  'en:celery': 'celery',
  'en:lupin': 'lupin',
  'en:molluscs': 'molluscs',
  'en:sulphur-dioxide-and-sulphites': 'sulphites',
}

/** Labels of these countries count fibre as carbohydrate. */
const COUNTS_FIBRE = ['en:united-states', 'en:canada']

export interface Product {
  barcode: string
  name: string
  brand: string
  quantity: string
  countries: string[]
  allergens: AllergenKey[]
  imageUrl: string
  /** A picture of the nutrition panel. */
  labelUrl: string
  basis: LabelBasis
  /** Carbohydrate is without fibre. */
  per100: LabelAmounts
  micronutrients: Record<string, number>
  serving: { label: string; grams: number } | null
  /** Where the service shows it; empty for a sample. */
  pageUrl: string
  /** What a sample's label says; others have to be read. */
  printed?: LabelAmounts
}

/** Many labels tell kilojoules alone. */
function caloriesOf({ 'energy-kcal_100g': kcal, 'energy-kj_100g': kj, energy_100g: energy }: Nutriments) {
  const kilojoules = kj ?? energy
  return kcal ?? (kilojoules == null ? null : toTenth(kilojoules / KJ_PER_KCAL))
}
const KJ_PER_KCAL = 4.184

function productOf(entry: z.output<typeof listed>): Product {
  const { nutriments, countries_tags, serving_quantity: grams } = entry
  const countsFibre = countries_tags.length > 0 && countries_tags.every((country) => COUNTS_FIBRE.includes(country))
  const { carbohydrates_100g: carbs = null, fiber_100g: fiber = null } = nutriments
  const perGram = {
    sugarPerG: nutriments.sugars_100g,
    saturatedFatPerG: nutriments['saturated-fat_100g'],
    sodiumMgPerG: nutriments.sodium_100g && nutriments.sodium_100g * 1000,
  }
  const measured = Object.entries(perGram).flatMap(([key, per100]) => (per100 == null ? [] : [[key, per100 / 100]]))
  return {
    barcode: entry.code,
    name: entry.product_name,
    brand: entry.brands.split(',')[0]!.trim(),
    quantity: entry.quantity,
    countries: countries_tags.map(countryName),
    allergens: entry.allergens_tags.flatMap((tag) => ALLERGENS[tag] ?? []),
    imageUrl: webImage(entry.image_front_small_url),
    labelUrl: webImage(entry.image_nutrition_url),
    basis: /\d\s*(?:ml|cl|l)\b/i.test(entry.quantity) ? 'per_100ml' : 'per_100g',
    per100: {
      calories: caloriesOf(nutriments),
      protein: nutriments.proteins_100g ?? null,
      carbs: carbs !== null && countsFibre ? Math.max(0, carbs - (fiber ?? 0)) : carbs,
      fats: nutriments.fat_100g ?? null,
      fiber,
    },
    micronutrients: Object.fromEntries(measured),
    serving: grams ? { label: entry.serving_size || 'serving', grams } : null,
    pageUrl: `https://world.openfoodfacts.org/product/${entry.code}`,
  }
}

/** "en:united-kingdom" as people write it. */
const countryName = (tag: string) => tag.replace(/^\w+:/, '').split('-').map(capitalize).join(' ')

const webImage = (url: string) => (/^https?:\/\//.test(url) ? url : '')

/** Products by name or brand, best known first. One that can't be read stops no other. */
export async function findProducts(store: Store, search: string, limit: number): Promise<Product[]> {
  if (usesSamples(store)) {
    const found = store.list(sampleProducts).filter(({ brand, name }) => matchesSearch(search, brand, name))
    return found.slice(0, limit)
  }
  const query = { search_terms: search, search_simple: 1, action: 'process', json: 1, page_size: limit, fields }
  const reply = z.object({ products: z.array(z.unknown()) }).safeParse(await ask('/cgi/search.pl', query))
  if (!reply.success) throw unreachable()
  return reply.data.products.flatMap((product) => {
    const { data } = listed.safeParse(product)
    return data?.product_name ? [productOf(data)] : []
  })
}

/** The product with this barcode, or null when the service doesn't know it. */
export async function findProduct(store: Store, barcode: string): Promise<Product | null> {
  if (usesSamples(store)) return store.get(sampleProducts, barcode) ?? null
  const reply = (await ask(`/api/v2/product/${encodeURIComponent(barcode)}.json`, { fields })) as { product?: unknown }
  if (!reply.product) return null
  const { data } = listed.safeParse({ code: barcode, ...(reply.product as object) })
  return data ? productOf(data) : null
}

/** Products of invented brands, by barcode. Only the demonstration has them. */
export const sampleProducts = collection<Product & Row>('sample_products', { label: 'Product' })

/** The demonstration asks nobody outside, unless its settings name a service. */
export const usesSamples = (store: Store) => !process.env.PRODUCT_SERVICE_URL && store.count(sampleProducts) > 0

const unreachable = () => new Refusal(502, 'Open Food Facts is not responding. Try again in a moment.')

async function ask(path: string, query: Record<string, string | number>): Promise<object> {
  const url = `${serviceUrl()}${path}?${new URLSearchParams(Object.entries(query).map(([key, value]) => [key, String(value)]))}`
  // It blocks whoever doesn't say who they are.
  const headers = {
    'user-agent': `Kalvoro/1.0 (${contactUrl()?.replace('mailto:', '') ?? 'no contact given'})`,
    accept: 'application/json',
  }
  const reply = await fetch(url, { headers, signal: AbortSignal.timeout(PATIENCE_MS) }).catch(() => null)
  // An unknown barcode is a 404 with a body that says so.
  const body: unknown = reply && (reply.ok || reply.status === 404) ? await reply.json().catch(() => null) : null
  if (typeof body !== 'object' || body === null) throw unreachable()
  return body
}
