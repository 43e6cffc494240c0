import { z } from 'zod'
import { computeAutoTags, valuesPer100g } from '@/lib/foods/autoTags'
import { normalizeFoodName } from '@/lib/foods/names'
import type { FoodSource } from '@/lib/foods/records'
import { memberOf } from '../../access'
import { PLATFORM_ORG_ID } from '../../accounts'
import { type Call, Reply, route } from '../../app'
import { allowBody } from '../../body'
import { type FoodRow, foods, type TableFood } from './records'
import { ukCofFood } from './ukCof'
import { usdaFood } from './usda'

const READERS = {
  usda_foundation: usdaFood('usda_foundation'),
  usda_sr_legacy: usdaFood('usda_sr_legacy'),
  uk_cof: ukCofFood,
}

const batchFields = z.object({
  org_id: z.string(),
  foods: z.array(z.unknown()).max(500),
  source_type: z.enum(['usda_foundation', 'usda_sr_legacy', 'uk_cof'], 'This kind of food file is unknown.'),
  /** Foods stand beside those of the same name from other tables, instead of being joined with them. */
  force_insert: z.boolean().default(false),
})
type Batch = z.infer<typeof batchFields>

/** The tables describe each of some 200 nutrients of a food with 20 values. */
allowBody('/import-foods', { values: 200_000 })

/** One batch of a public food composition file. A food that can't be read is counted, and the others still go in. */
route('POST', '/import-foods', 'can_edit_nutrition', (call) => {
  const batch = batchFields.parse(call.body)
  memberOf(call, batch.org_id)
  const summary = { inserted: 0, replaced: 0, merged: 0, skipped: 0, errors: 0 }
  const categoryBreakdown: Record<string, number> = {}
  const macroGroupBreakdown: Record<string, number> = {}
  for (const sent of batch.foods) {
    const { data: food } = READERS[batch.source_type].safeParse(sent)
    const outcome = food ? importFood(call, batch, food) : 'errors'
    summary[outcome] += 1
    if (!food || outcome === 'skipped') continue
    categoryBreakdown[food.category] = (categoryBreakdown[food.category] ?? 0) + 1
    macroGroupBreakdown[food.macro_group] = (macroGroupBreakdown[food.macro_group] ?? 0) + 1
  }
  return new Reply(null, { summary, categoryBreakdown, macroGroupBreakdown })
})

/** A known food keeps its id and its serving units, since plans name both. What a coach entered or edited is never touched. */
function importFood({ store, now }: Call, { org_id, force_insert }: Batch, food: TableFood) {
  const source_json = { ...food.source_json, importedAt: now.toISOString() }
  const normalized_name = normalizeFoodName(food.name)
  const namesakes = store
    .list(foods, { normalized_name })
    .filter((stored) => stored.org_id === org_id && stored.source_json)
  const known =
    namesakes.find((stored) => isSameEntry(stored.source_json!, source_json)) ??
    (force_insert ? undefined : namesakes[0])

  if (!known) {
    store.insert(foods, {
      ...food,
      org_id,
      normalized_name,
      source_json,
      default_serving_unit_id: null,
      tags_json: tagsOf(food),
      allergens_json: [],
      is_platform: org_id === PLATFORM_ORG_ID,
      is_archived: false,
    })
    return 'inserted'
  }
  // What a coach changed since is worth more than a newer table.
  if (known.is_edited) return 'skipped'

  const newUnits = food.serving_units_json.filter(({ unitId }) =>
    known.serving_units_json.every((unit) => unit.unitId !== unitId),
  )
  const serving_units_json = [...known.serving_units_json, ...newUnits]
  const measured = measuredOf(known)
  if (completeness(food) > completeness(known)) {
    const micronutrients_json = { ...measured, ...food.micronutrients_json }
    store.update(foods, known.id, {
      macro_group: food.macro_group,
      nutrients_per_gram_json: food.nutrients_per_gram_json,
      micronutrients_json,
      serving_units_json,
      source_json,
      tags_json: [...new Set([...tagsOf({ ...food, micronutrients_json }), ...givenTags(known)])],
    })
    return 'replaced'
  }

  const fillsGaps = Object.keys(food.micronutrients_json).some((key) => !(key in measured))
  if (!fillsGaps && newUnits.length === 0) return 'skipped'
  store.update(foods, known.id, {
    micronutrients_json: { ...food.micronutrients_json, ...measured },
    serving_units_json,
  })
  return 'merged'
}

const tagsOf = ({
  category,
  name,
  nutrients_per_gram_json,
  micronutrients_json,
}: Pick<FoodRow, 'category' | 'name' | 'nutrients_per_gram_json' | 'micronutrients_json'>) =>
  computeAutoTags(category, name, valuesPer100g(nutrients_per_gram_json, micronutrients_json))

/** Those that somebody has put on a food, and not its values. */
const givenTags = (food: FoodRow) => {
  const computed = new Set<string>(tagsOf(food))
  return food.tags_json.filter((tag) => !computed.has(tag))
}

const isSameEntry = (a: FoodSource, b: FoodSource) =>
  a.origin === b.origin && a.fdcId === b.fdcId && a.ukCofId === b.ukCofId

type Measured = Pick<FoodRow, 'nutrients_per_gram_json' | 'micronutrients_json'>

const measuredOf = (food: Measured) =>
  Object.fromEntries(
    Object.entries(food.micronutrients_json ?? {}).filter((entry): entry is [string, number] => entry[1] !== null),
  )

/** Fibre and alcohol change the macros of a plan, so each outweighs any number of micronutrients. */
function completeness(food: Measured) {
  const { fiberPerG, alcoholPerG } = food.nutrients_per_gram_json
  return (fiberPerG ? 1000 : 0) + (alcoholPerG ? 1000 : 0) + Object.keys(measuredOf(food)).length
}
