import { FIXED_FOOD_IDS } from '@/data/foods/fixedIds'
import { MACRO_GROUPS, type MacroGroup, PREPARATION_STATES, type PreparationState, type ServingUnit } from './records'

/*
 * The platform's own foods stand in `public/data/curated-foods.csv`: a line each, with values for 100 g and the
 * carbohydrate without its fibre. The second unit is the one that a food is usually counted in; foods that are weighed
 * leave it empty. An empty value is an unknown one.
 */

/** One line of the list, by the names of its columns. */
export type CuratedFoodRow = Record<string, string>

/** A quote begins or ends a text that may hold commas. Quotes themselves are dropped. */
export function splitCsvLine(line: string): string[] {
  const fields = ['']
  let isQuoted = false
  for (const sign of line) {
    if (sign === '"') isQuoted = !isQuoted
    else if (sign === ',' && !isQuoted) fields.push('')
    else fields[fields.length - 1] += sign
  }
  return fields.map((field) => field.trim())
}

/** The foods of the list. Lines that are too short are left out. */
export function parseCuratedCsv(text: string): CuratedFoodRow[] {
  const [header = [], ...lines] = text.trim().split('\n').map(splitCsvLine)
  return lines
    .filter((fields) => fields.length >= header.length)
    .map((fields) => Object.fromEntries(header.map((column, index) => [column, fields[index]!])))
}

const MICRONUTRIENT_COLUMNS = {
  alcohol_per_100g: 'alcoholPerG',
  sugar_per_100g: 'sugarPerG',
  saturated_fat_per_100g: 'saturatedFatPerG',
  sodium_mg_per_100g: 'sodiumMgPerG',
  potassium_mg_per_100g: 'potassiumMgPerG',
  cholesterol_mg_per_100g: 'cholesterolMgPerG',
  calcium_mg_per_100g: 'calciumMgPerG',
  iron_mg_per_100g: 'ironMgPerG',
  magnesium_mg_per_100g: 'magnesiumMgPerG',
  zinc_mg_per_100g: 'zincMgPerG',
  vitaminC_mg_per_100g: 'vitaminCMgPerG',
  vitaminB12_mcg_per_100g: 'vitaminB12McgPerG',
  vitaminD_mcg_per_100g: 'vitaminDMcgPerG',
}

/** The food of one line, as it is created in the library. */
export function toCuratedFood(row: CuratedFoodRow) {
  const name = row.name ?? ''
  const perGram = (column: string) => perGramOf(row[column]) ?? 0
  const measured = Object.entries(MICRONUTRIENT_COLUMNS).map(([column, key]) => [key, perGramOf(row[column])] as const)
  const units = servingUnitsOf(row)
  return {
    name,
    base_food_name: row.base_food_name || null,
    category: fixCuratedCategory(row.category ?? '', name),
    macro_group: normalizeCuratedMacroGroup(row.macro_group),
    preparation_state:
      PREPARATION_STATES.find((state) => state === row.preparation_state) ?? (null as PreparationState | null),
    nutrients_per_gram_json: {
      caloriesPerG: perGram('calories_per_100g'),
      proteinPerG: perGram('protein_per_100g'),
      carbsPerG: perGram('carbs_per_100g'),
      fatsPerG: perGram('fats_per_100g'),
      fiberPerG: perGram('fiber_per_100g'),
    },
    micronutrients_json: Object.fromEntries(measured.filter((entry): entry is [string, number] => entry[1] !== null)),
    serving_units_json: units,
    default_serving_unit_id: row.unit2_name ? (units[1]?.unitId ?? null) : null,
    tags_json: listOf(row.tags),
    allergens_json: row.allergens === 'none' ? [] : listOf(row.allergens),
    is_archived: false,
  }
}

/** Null where the list says nothing: a 0 would be a measured one, and earn "low sodium". */
function perGramOf(text: string | undefined): number | null {
  const number = Number.parseFloat(text ?? '')
  return Number.isNaN(number) ? null : number / 100
}

const listOf = (text = '') =>
  text
    .split(',')
    .map((part) => part.trim())
    .filter(Boolean)

function servingUnitsOf(row: CuratedFoodRow): ServingUnit[] {
  const units: ServingUnit[] = [{ unitId: 'gram', displayName: 'gram', gramsPerUnit: 1 }]
  for (const number of [2, 3, 4, 5]) {
    const displayName = row[`unit${number}_name`]
    const gramsPerUnit = Number.parseFloat(row[`unit${number}_grams`] ?? '')
    const fixedId = number === 2 && FIXED_FOOD_IDS[row.name ?? '']?.unitId
    if (displayName && gramsPerUnit > 0) units.push({ unitId: fixedId || `unit-${number}`, displayName, gramsPerUnit })
  }
  return units
}

const FISH_NAME_WORDS =
  /perch|carp|pike|smelt|bluefish|walleye|rockfish|whitefish|eel|mahi mahi|monkfish|flounder|sole|swordfish|halibut|tilapia|catfish|sea bass|snapper|grouper|trout|herring|anchov|mackerel|tuna|salmon|cod|haddock|pollock|sardine|bass|fish/i

/** Other lists file fish under meat, and have shelves that ours lacks. */
export function fixCuratedCategory(category: string, name: string): string {
  if (category === 'protein' && FISH_NAME_WORDS.test(name)) return 'fish_seafood'
  if (category === 'oils' && /chicken, broiler/i.test(name)) return 'protein'
  return { eggs: 'protein', grains: 'carbs' }[category] ?? category
}

export const normalizeCuratedMacroGroup = (text = ''): MacroGroup =>
  MACRO_GROUPS.find((group) => group === text.toLowerCase()) ?? 'other'
