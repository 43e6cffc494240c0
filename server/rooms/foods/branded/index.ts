/*
 * Lets a practice search packaged products and take them into its food library once their label
 * has been checked. A check compares the database's values with a reading of the label: clear
 * cases are saved at once, the others are stored as a check that waits for a coach's choice. Both
 * ways end in saveFood, which looks for an existing food before making one. Waiting for the
 * product service or the AI happens before the transaction that stores the result.
 */
import { z } from 'zod'
import { groupBy } from '@/lib/base/objects'
import { normalizeSearchText } from '@/lib/base/search'
import {
  type BrandedProduct,
  type BrandedVerification,
  isCompleteLabel,
  type LabelAmounts,
  type LabelReview,
  type LabelValues,
} from '@/lib/foods/branded'
import { memberOf, reachable } from '../../../access'
import { AiFailure, askAiFor, hasAi, measuredIn } from '../../../ai'
import { asyncRoute, type Call, route } from '../../../app'
import { invalid, Refusal } from '../../../errors'
import { organisationAsked } from '../../../resource'
import { collection, type Row, type Store } from '../../../store'
import { presentFood } from '../catalogue'
import { type FoodRow, foods } from '../records'
import { brandedFoodOf } from './brandedFood'
import { isSameLabel, labelIssues } from './labelChecks'
import { findProduct, findProducts, type Product, usesSamples } from './productService'

/** What became of the check of one product's label. */
interface LabelCheck extends Row {
  org_id: string
  barcode: string
  status: BrandedVerification['status']
  food_id: string | null
  verdict: string | null
  /**
   * Both sets of values while the coach is to decide; null once the check is done.
   */
  review: LabelReview | null
  /** Kept for the food that the coach's choice makes. */
  product: Product
}
const labelChecks = collection<LabelCheck>('label_checks', { org: 'org_id', label: 'Label check' })

const searchQuery = z.object({ q: z.string().trim().min(2).max(200), limit: z.coerce.number().int().min(1).max(100) })

asyncRoute('GET', '/food-library/off-search', async (call) => {
  const orgId = organisationAsked(call)
  // The default stands before the query, so a limit in the request replaces it.
  const { q, limit } = searchQuery.parse({ limit: 30, ...call.query })
  const found = await findProducts(call.store, q, limit)
  const known = knownProducts(call.store, orgId)
  // Volunteers list the same pack several times.
  const listings = groupBy(found, (product) => normalizeSearchText(`${product.brand} ${product.name}`))
  const products = [...listings.values()].map((same) => {
    // The first listing found represents the group, and the rest hang below it as variants. Each
    // is matched with the library by its own barcode.
    const [first, ...variants] = same.map((product) => listing(product, known.get(product.barcode)))
    return { ...first, ...(variants.length > 0 && { variants }) }
  })
  return { products, is_sample: usesSamples(call.store) }
})

function knownProducts(store: Store, orgId: string) {
  // Archived foods are left out, so a product that was archived can be taken in anew.
  const own = store.list(foods, { org_id: orgId }).filter((food) => food.source_json?.barcode && !food.is_archived)
  return new Map(own.map((food) => [food.source_json!.barcode!, food]))
}

function listing(product: Product, food: FoodRow | undefined): BrandedProduct {
  const { barcode, name, brand, quantity, countries, imageUrl, basis, per100 } = product
  return {
    barcode,
    name,
    brand,
    quantity,
    countries,
    imageUrl,
    basis,
    per100,
    libraryFoodId: food?.id ?? null,
    verified: food?.source_json?.verified ?? false,
    warning: labelIssues(per100).join('. '),
  }
}

const asked = z.object({
  org_id: z.string(),
  barcode: z.string().regex(/^\d{4,20}$/, 'This is no barcode.'),
  name: z.string().max(300).nullish(),
  brand: z.string().max(300).nullish(),
})

/** Only the barcode counts: a request could bring any values. */
asyncRoute('POST', '/food-library/branded/verify', 'can_edit_nutrition', async (call) => {
  const { org_id, barcode, name } = asked.parse(call.body)
  memberOf(call, org_id)
  const known = knownProducts(call.store, org_id).get(barcode)
  // The id here is the food's, not that of a check, and no check is stored for this answer.
  if (known) return { id: known.id, status: 'done', food: presentFood(known) } satisfies BrandedVerification

  const product = await findProduct(call.store, barcode)
  if (!product) throw new Refusal(404, 'Open Food Facts does not know this product.')
  // The name that was sent serves only where the database has none.
  if (!product.name) product.name = name?.trim() || 'Product'
  const off = valuesOf(product.per100, product)
  const { ai, aiError } = await readLabel(call, org_id, product)
  return call.store.transaction(() => {
    const check = { org_id, barcode, product, food_id: null, verdict: null, review: null }
    // Without a settled answer no food is made; the row below keeps the product and both sets of
    // values for the coach.
    const settled = settle(ai, off)
    if (settled) return presentCheck(call.store, saveFood(call.store, check, settled))
    // A label without a single amount is offered as null, so that it can't be chosen later.
    const isEmpty = Object.values(product.per100).every((amount) => amount === null)
    const review = { name: product.name, basis: product.basis, ai, aiError, off: isEmpty ? null : off }
    return presentCheck(call.store, call.store.insert(labelChecks, { ...check, status: 'needs_review', review }))
  })
})

interface Settled {
  values: LabelValues
  /** Null when label and database agree. */
  verdict: 'corrected' | 'unverified' | null
}

/** The values that can be saved without asking, or null when only a person can tell. */
function settle(ai: LabelValues | null, off: LabelValues): Settled | null {
  // A reading with issues of its own skips this block and, since it exists, also fails the last
  // line: the coach decides.
  if (ai && ai.issues.length === 0) {
    if (isSameLabel(ai.per100, off.per100)) return { values: off, verdict: null }
    // One digit read wrongly also passes every check, and so does the column for a serving.
    if (off.issues.length === 0 || ai.notes) return null
    // Reached when the database's values fail the checks and the reading passes without notes, as
    // with 40 kcal in the database and 370 on the label.
    return { values: ai, verdict: 'corrected' }
  }
  // With no reading at all, values that pass the checks are saved, but marked as confirmed by
  // nobody.
  return !ai && off.issues.length === 0 ? { values: off, verdict: 'unverified' } : null
}

function valuesOf(per100: LabelAmounts, { pageUrl, serving }: Product): LabelValues {
  return {
    per100,
    units: serving ? [{ unitLabel: serving.label, gramsPerUnit: serving.grams }] : [],
    issues: labelIssues(per100),
    notes: '',
    sources: pageUrl ? [{ url: pageUrl }] : [],
  }
}

/**
 * An amount missing from the answer becomes null, meaning unknown, and is not mistaken for zero.
 */
const amountIn = (unit: string) => measuredIn(unit, z.number().min(0).max(10_000).nullable()).default(null)
const labelReading = z.object({
  calories: amountIn('kcal'),
  protein: amountIn('g'),
  carbs: amountIn('g'),
  fats: amountIn('g'),
  fiber: amountIn('g'),
  notes: z.string().max(500).default(''),
})

const TASK = `Read the nutrition panel in the picture. Answer with a JSON object: calories (kcal), protein, carbs, fats and
fiber (grams), each for 100 g or 100 ml, and notes (anything unclear, in a sentence). Carbs are without fibre: take it away
where the panel counts it in. Use null for what you can't read.`

/** What the label itself says, as far as there is a picture of it and somebody to read it. */
async function readLabel(call: Call, orgId: string, product: Product) {
  // A product that brings its printed values along needs neither a picture nor a provider.
  if (product.printed) return { ai: valuesOf(product.printed, product), aiError: '' }
  if (!hasAi(call.store)) return { ai: null, aiError: 'No AI provider is set up, so the label could not be read.' }
  if (!product.labelUrl) return { ai: null, aiError: 'There is no picture of the label.' }
  const question = {
    feature: 'food_label',
    task: TASK,
    material: `${product.brand} ${product.name}`,
    images: [product.labelUrl],
    orgId,
  }
  try {
    const { notes, ...per100 } = (await askAiFor(call, question, labelReading)).answer
    // The reading takes over the pack's units, but its source is the picture and its issues are
    // worked out from its own amounts.
    return { ai: { ...valuesOf(per100, product), notes, sources: [{ url: product.labelUrl }] }, aiError: '' }
  } catch (error) {
    // Only a failure of the AI turns into a reason for the coach; any other error goes on to the
    // caller.
    if (!(error instanceof AiFailure)) throw error
    return { ai: null, aiError: `The label could not be read. ${error.message}` }
  }
}

type Unsaved = Omit<LabelCheck, 'id' | 'status'>

/** A barcode becomes one food for each organisation, however often it is asked for at the same time. */
function saveFood(store: Store, check: Unsaved & { id?: string }, { values, verdict }: Settled): LabelCheck {
  // Whoever mistyped the macronutrients is not to be trusted with the rest.
  const product = verdict === 'corrected' ? { ...check.product, micronutrients: {} } : check.product
  // A coach may choose values that still have issues. They are saved, but not as verified.
  const isVerified = verdict !== 'unverified' && values.issues.length === 0
  // Looked up again, because another request may have saved this barcode while the label was being
  // read or the check was waiting. A food found here keeps its own values.
  const food =
    knownProducts(store, check.org_id).get(check.barcode) ??
    store.insert(foods, brandedFoodOf(product, values, check.org_id, isVerified))
  const done = { status: 'done', verdict, food_id: food.id, review: null } as const
  // A check that waited has an id and is updated; one settled at once is first stored here,
  // already done.
  return check.id ? store.update(labelChecks, check.id, done) : store.insert(labelChecks, { ...check, ...done })
}

function presentCheck(store: Store, { id, status, verdict, review, food_id }: LabelCheck): BrandedVerification {
  const food = food_id ? store.get(foods, food_id) : undefined
  return { id, status, verdict, review, food: food && presentFood(food) }
}

route('GET', '/food-library/branded/verifications/:id', (call) =>
  presentCheck(call.store, reachable(call, labelChecks, call.params.id!)),
)

route('POST', '/food-library/branded/verifications/:id/resolve', 'can_edit_nutrition', (call) => {
  const check = reachable(call, labelChecks, call.params.id!)
  const { choice } = z.object({ choice: z.enum(['ai', 'off']) }).parse(call.body)
  // A finished check is returned as it is, so a second choice, even a different one, changes
  // nothing.
  if (check.status === 'done') return presentCheck(call.store, check)
  const values = check.review?.[choice]
  if (!values) throw invalid('choice', 'There are no values to use.')
  // Issues alone don't prevent the choice, missing amounts do: they would be saved as zero.
  if (!isCompleteLabel(values.per100))
    throw invalid('choice', `These values can't be used. ${values.issues.join('. ')}.`)
  // Choosing the database's values gives no verdict, and the micronutrients stay. Choosing the
  // label's counts as a correction and drops them.
  return presentCheck(
    call.store,
    saveFood(call.store, check, { values, verdict: choice === 'ai' ? 'corrected' : null }),
  )
})
