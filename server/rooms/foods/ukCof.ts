/*
 * Checks a food that was read from the UK composition table and turns it into a `TableFood`, the
 * shape that the USDA reader gives too. The transform runs only on what passed the checks, and
 * renames fields without changing a value. An unknown category becomes 'other', while an unknown
 * macro group or preparation state refuses the food.
 */
import { z } from 'zod'
import { FOOD_CATEGORIES, MACRO_GROUPS, PREPARATION_STATES } from '@/lib/foods/records'
import { keyed } from '../../fields'
import type { TableFood } from './records'

/**
 * Zero is a valid amount. A negative one refuses the whole food, and so does a missing
 * macronutrient, as none of them is optional.
 */
const amount = z.number().min(0)

/** A food of the UK composition table. The browser has read the workbook and sends values per gram. */
export const ukCofFood = z
  .object({
    name: z.string().trim().min(1).max(300),
    // The library has no shelf of its own for spices and herbs.
    category: z.preprocess(
      (key) => (key === 'spices_herbs' ? 'condiments' : key),
      z.enum(FOOD_CATEGORIES).catch('other'),
    ),
    macroGroup: z.enum(MACRO_GROUPS),
    nutrients: z.object({
      caloriesPerG: amount,
      proteinPerG: amount,
      carbsPerG: amount,
      fatsPerG: amount,
      fiberPerG: amount,
      alcoholPerG: amount,
    }),
    micronutrients: keyed(300, z.string().max(60), amount),
    servingUnits: z
      .array(
        z.object({ unitId: z.string().max(60), unitLabel: z.string().max(60), gramsPerUnit: z.number().positive() }),
      )
      .min(1),
    sourceJson: z.object({
      origin: z.literal('uk_cof'),
      ukCofId: z.string().max(40),
      version: z.string().max(40),
      priority: z.number(),
    }),
    baseFoodName: z.string().max(300),
    preparationState: z.enum(PREPARATION_STATES),
  })
  .transform(
    (food): TableFood => ({
      name: food.name,
      category: food.category,
      macro_group: food.macroGroup,
      nutrients_per_gram_json: food.nutrients,
      micronutrients_json: food.micronutrients,
      serving_units_json: food.servingUnits,
      base_food_name: food.baseFoodName,
      preparation_state: food.preparationState,
      source_json: food.sourceJson,
    }),
  )
