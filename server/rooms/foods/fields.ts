import { z } from 'zod'
import { type FoodNutrientsPerGram, MACRO_GROUPS, PREPARATION_STATES, type ServingUnit } from '@/lib/foods/records'
import { type EveryKeyOf, keyed } from '../../fields'

/** Per gram of food. The most that a slip with the units could bring, and still a number that sums stay exact with. */
const amount = z.number().min(0, 'Amounts can’t be negative.').max(1_000_000)
const text = z.string().trim().max(300)
const key = z.string().trim().min(1).max(100)

const nutrients = z.object({
  caloriesPerG: amount.default(0),
  proteinPerG: amount.default(0),
  carbsPerG: amount.default(0),
  fatsPerG: amount.default(0),
  fiberPerG: amount.default(0),
  alcoholPerG: amount.optional(),
} satisfies EveryKeyOf<FoodNutrientsPerGram>)

const servingUnits = z
  .array(
    z.object({
      unitId: key,
      displayName: text.optional(),
      unitLabel: text.optional(),
      gramsPerUnit: amount.nullish(),
    } satisfies EveryKeyOf<ServingUnit>),
  )
  .max(100)
  // An import sends units whose weight it could not read: nothing can be counted in them.
  .transform((units) =>
    units.flatMap((unit) => (unit.gramsPerUnit ? { ...unit, gramsPerUnit: unit.gramsPerUnit } : [])),
  )
  .refine(
    (units) => new Set(units.map(({ unitId }) => unitId)).size === units.length,
    'Two serving units have the same id.',
  )

/** The largest tables list some 200 for each food. */
const micronutrients = keyed(300, key, amount.nullable())

/** What an organisation may replace of a platform food. */
export const overrideFields = z.object({
  nutrients_per_gram_json: nutrients.nullish(),
  micronutrients_json: micronutrients.nullish(),
  serving_units_json: servingUnits.nullish(),
  tags_json: z.array(key).max(200).nullish(),
})

export const foodFields = z.object({
  name: text.min(1, 'Please give the food a name.'),
  category: key.catch('other').default('other'),
  macro_group: z.enum(MACRO_GROUPS).default('other'),
  nutrients_per_gram_json: nutrients,
  micronutrients_json: micronutrients.default({}),
  serving_units_json: servingUnits.default([]),
  default_serving_unit_id: key.nullable().default(null),
  tags_json: z.array(key).max(200).default([]),
  allergens_json: z.array(key).max(50).default([]),
  base_food_name: text.nullish(),
  preparation_state: z.enum(PREPARATION_STATES).nullish(),
  is_archived: z.boolean().default(false),
})
