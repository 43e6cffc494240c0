/*
 * Links each nutrient on display to its unit and to the keys under which a stored food may hold
 * it. micronutrientPerGram reads through this table, so its callers needn't know the spelling. The
 * list and the type of nutrients derive from the same table, so an entry added there reaches all
 * three.
 */
import type { FoodMicronutrients } from './records'

interface Spellings {
  /** The keys under which foods store the value per gram. The first that holds one counts. */
  keys: [string, string?]
  /**
   * Values under either key must be in this unit, because the lookup returns them without
   * converting.
   */
  unit: 'g' | 'mg' | 'mcg'
}

/** The nutrients that panels and totals show. Writers of foods spell many of them in two ways. */
export const MICRONUTRIENT_KEYS = {
  saturatedFat: { keys: ['saturatedFatPerG', 'saturatedFatGPerG'], unit: 'g' },
  transFat: { keys: ['transFatPerG', 'transFatGPerG'], unit: 'g' },
  cholesterol: { keys: ['cholesterolMgPerG'], unit: 'mg' },
  sugar: { keys: ['sugarPerG', 'sugarGPerG'], unit: 'g' },
  vitaminA: { keys: ['vitaminAmcgPerG', 'vitaminA_mcgPerG'], unit: 'mcg' },
  vitaminC: { keys: ['vitaminCMgPerG', 'vitaminC_mgPerG'], unit: 'mg' },
  vitaminD: { keys: ['vitaminDMcgPerG', 'vitaminD_mcgPerG'], unit: 'mcg' },
  vitaminE: { keys: ['vitaminEMgPerG', 'vitaminE_mgPerG'], unit: 'mg' },
  vitaminK: { keys: ['vitaminKMcgPerG', 'vitaminK_mcgPerG'], unit: 'mcg' },
  vitaminB1: { keys: ['vitaminB1MgPerG', 'vitaminB1_mgPerG'], unit: 'mg' },
  vitaminB2: { keys: ['vitaminB2MgPerG', 'vitaminB2_mgPerG'], unit: 'mg' },
  vitaminB3: { keys: ['vitaminB3MgPerG', 'vitaminB3_mgPerG'], unit: 'mg' },
  vitaminB5: { keys: ['vitaminB5MgPerG', 'vitaminB5_mgPerG'], unit: 'mg' },
  vitaminB6: { keys: ['vitaminB6MgPerG', 'vitaminB6_mgPerG'], unit: 'mg' },
  vitaminB7: { keys: ['biotinMcgPerG', 'biotin_mcgPerG'], unit: 'mcg' },
  vitaminB9: { keys: ['folateMcgPerG', 'folate_mcgPerG'], unit: 'mcg' },
  vitaminB12: { keys: ['vitaminB12McgPerG', 'vitaminB12_mcgPerG'], unit: 'mcg' },
  choline: { keys: ['cholineMgPerG', 'choline_mgPerG'], unit: 'mg' },
  calcium: { keys: ['calciumMgPerG'], unit: 'mg' },
  iron: { keys: ['ironMgPerG'], unit: 'mg' },
  magnesium: { keys: ['magnesiumMgPerG'], unit: 'mg' },
  phosphorus: { keys: ['phosphorusMgPerG'], unit: 'mg' },
  potassium: { keys: ['potassiumMgPerG'], unit: 'mg' },
  sodium: { keys: ['sodiumMgPerG'], unit: 'mg' },
  zinc: { keys: ['zincMgPerG'], unit: 'mg' },
  copper: { keys: ['copperMgPerG'], unit: 'mg' },
  manganese: { keys: ['manganeseMgPerG'], unit: 'mg' },
  selenium: { keys: ['seleniumMcgPerG'], unit: 'mcg' },
  iodine: { keys: ['iodineMcgPerG'], unit: 'mcg' },
} satisfies Record<string, Spellings>

/**
 * The table uses "satisfies" rather than a type annotation, so this stays a union of its exact
 * names instead of any string.
 */
export type Micronutrient = keyof typeof MICRONUTRIENT_KEYS
export const MICRONUTRIENTS = Object.keys(MICRONUTRIENT_KEYS) as Micronutrient[]

/** The amount in one gram of the food, or null when nobody measured it: that is not 0. */
export function micronutrientPerGram(stored: FoodMicronutrients | undefined, nutrient: Micronutrient): number | null {
  // The cast gives entries with a single key an optional second one, so that both can be taken
  // apart alike.
  const [first, second] = MICRONUTRIENT_KEYS[nutrient].keys as Spellings['keys']
  // Null and undefined pass on to the second key, but 0 doesn't. A null under vitaminCMgPerG with
  // 0.5 under vitaminC_mgPerG gives 0.5; a 0 under the first gives 0.
  return stored?.[first] ?? (second === undefined ? null : (stored?.[second] ?? null))
}
