/*
 * Builds the food row for a packaged product from its chosen label values, without storing it.
 * Amounts for 100 g become amounts per gram, and the tags, macro group and search names are
 * derived from the results. The caller decides which values are used and whether they count as
 * verified.
 */
import { computeAutoTags, suggestMacroGroup, valuesPer100g } from '@/lib/foods/autoTags'
import type { LabelValues } from '@/lib/foods/branded'
import { guessPreparationState, normalizeFoodName, toBaseFoodName } from '@/lib/foods/names'
import type { FoodRow } from '../records'
import type { Product } from './productService'

/** A packaged product as a food of the organisation. 100 ml count as 100 g. */
export function brandedFoodOf(
  product: Product,
  { per100, units }: LabelValues,
  org_id: string,
  verified: boolean,
): Omit<FoodRow, 'id'> {
  const { brand, basis, allergens, barcode } = product
  // Avoids naming the brand twice: "Total 5%" by FAGE becomes "Total 5% (FAGE)". A product without
  // a brand gets no empty brackets.
  const isBrandNamed = normalizeFoodName(product.name).includes(normalizeFoodName(brand))
  const name = isBrandNamed ? product.name : `${product.name} (${brand})`
  const category = basis === 'per_100ml' ? 'beverages' : 'other'
  // 93 becomes 0.93. An unknown amount would become 0 here, so incomplete labels have to be held
  // back before this.
  const perGram = (amount: number | null) => (amount ?? 0) / 100
  const nutrients = {
    caloriesPerG: perGram(per100.calories),
    proteinPerG: perGram(per100.protein),
    carbsPerG: perGram(per100.carbs),
    fatsPerG: perGram(per100.fats),
    fiberPerG: perGram(per100.fiber),
  }
  // Names for search come from the full name, brand included. Units of the pack are numbered from
  // 2, after the two fixed ones: a pot of 200 g becomes unit-2.
  return {
    org_id,
    name,
    category,
    macro_group: suggestMacroGroup(nutrients.proteinPerG, nutrients.carbsPerG, nutrients.fatsPerG).suggested,
    nutrients_per_gram_json: nutrients,
    micronutrients_json: product.micronutrients,
    serving_units_json: [
      { unitId: 'g', displayName: 'g', gramsPerUnit: 1 },
      { unitId: '100g', displayName: basis === 'per_100ml' ? '100ml' : '100g', gramsPerUnit: 100 },
      ...units.map(({ unitLabel, gramsPerUnit }, index) => ({
        unitId: `unit-${index + 2}`,
        displayName: unitLabel,
        gramsPerUnit,
      })),
    ],
    default_serving_unit_id: null,
    tags_json: computeAutoTags(category, name, valuesPer100g(nutrients, product.micronutrients), allergens),
    allergens_json: allergens,
    normalized_name: normalizeFoodName(name),
    base_food_name: toBaseFoodName(name),
    preparation_state: guessPreparationState(name),
    source_json: { origin: 'open_food_facts', barcode, verified },
    is_platform: false,
    is_archived: false,
  }
}
