/*
 * Turns one food, already joined from the workbook's sheets, into the record that the import
 * sends. toCofImportFood divides the values for 100 g by 100, parts them into main nutrients and
 * micronutrients, and gets the two classifications from guessCofCategory and cofMacroGroup. The
 * word lists and patterns serve guessCofCategory alone, which compares them with a lowercased
 * name, so new entries must be lowercase too.
 */
import { COF_CODE_PREFIX_CATEGORY, COF_GROUP_CATEGORY, type CofCategory } from '@/data/foods/cofCategories'
import { guessPreparationState, normalizeFoodName, toBaseFoodName } from '../names'
import type { MacroGroup } from '../records'
import type { CofFoodEntry } from './cofWorkbook'

const NUTS = [
  'almond',
  'walnut',
  'cashew',
  'peanut',
  'pistachio',
  'hazelnut',
  'macadamia',
  'pecan',
  'brazil nut',
  'chestnut',
  'pine nut',
]
const FRUITS = [
  'apple',
  'banana',
  'pear',
  'orange',
  'grape',
  'mango',
  'pineapple',
  'watermelon',
  'melon',
  'peach',
  'plum',
  'cherry',
  'lemon',
  'lime',
  'kiwi',
  'papaya',
  'apricot',
  'nectarine',
  'fig',
  'date',
  'raisin',
  'sultana',
  'currant',
  'prune',
  'strawberry',
  'raspberry',
  'blueberry',
  'blackberry',
  'cranberry',
  'grapefruit',
  'tangerine',
  'mandarin',
  'clementine',
  'pomegranate',
  'guava',
  'lychee',
  'persimmon',
]
const SPICES = [
  'cardamom',
  'turmeric',
  'cumin',
  'cinnamon',
  'nutmeg',
  'paprika',
  'cayenne',
  'chili powder',
  'chilli powder',
  'curry powder',
  'oregano, dried',
  'basil, dried',
  'thyme, dried',
  'rosemary, dried',
  'garlic powder',
  'onion powder',
  'ginger, ground',
  'ginger powder',
  'pepper, black',
  'pepper, white',
  'pepper, ground',
  'fennel seed',
  'coriander, ground',
  'cloves',
  'allspice',
  'saffron',
  'mustard seed',
]
const FISH = /salmon|tuna|cod|haddock|mackerel|prawn|shrimp|crab|lobster|oyster|mussel|fish/
/** As whole words: virgin oil is no gin, and a steak no tea. */
const DRINKS = /\b(?:wine|beer|lager|whiske?y|vodka|gin|rum|cider|cocktail|juice|tea|coffee)s?\b/
/**
 * The word boundaries keep "dal" from matching inside "medallions".
 */
const LEGUMES = /lentil|chickpea|pea, dried|hummus|falafel|\bdh?al\b|tofu|tempeh|edamame/

/**
 * The exception for green and runner beans limits only the test for "bean"; a name that LEGUMES
 * matches is a legume regardless.
 */
const isLegume = (name: string) => LEGUMES.test(name) || (name.includes('bean') && !/green bean|runner bean/.test(name))
const hasAny = (name: string, words: string[]) => words.some((word) => name.includes(word))

/** Where a food of the workbook is filed: by its code, else by its name and its group. */
export function guessCofCategory(
  foodCode: string | undefined,
  groupCode: string | undefined,
  foodName = '',
): CofCategory {
  const name = foodName.toLowerCase()
  // The first two characters of the code decide: "13-001" is looked up as "13".
  const byCode = COF_CODE_PREFIX_CATEGORY[(foodCode ?? '').slice(0, 2)]
  // These corrections must run before a known code is returned below. "Chickpeas, canned" under 13
  // would otherwise stay a vegetable.
  if (byCode === 'vegetable' && isLegume(name)) return 'legumes'
  // "Flesh and seeds" tells which parts of a fruit were measured.
  if (byCode === 'fruit' && (hasAny(name, NUTS) || /^(?!.*flesh).*seed/.test(name))) return 'nuts_seeds'
  // Only a name that begins with the word counts, so "Custard, made with eggs" stays dairy.
  if (byCode === 'dairy' && /^eggs?\b/.test(name)) return 'protein'
  const group = groupCode?.trim().toUpperCase() ?? ''
  // The whole group code is tried before its first two letters, "MAA" before "MA", so an entry for
  // a single group overrules the one for its family.
  const byGroup = COF_GROUP_CATEGORY.get(group) ?? COF_GROUP_CATEGORY.get(group.slice(0, 2))
  // Under one code stand oils, drinks and soups: only their group tells them apart.
  if (byCode) return byCode === 'other' && byGroup ? byGroup : byCode

  // Away from the start of the name, a fruit counts only with a comma or a space after it.
  const isFruit = (fruit: string) => name.startsWith(fruit) || name.includes(`${fruit},`) || name.includes(`${fruit} `)
  // A fruit in the name overrules the group, but not a known code, which has returned by now.
  if (FRUITS.some(isFruit)) return 'fruit'

  if (byGroup) return byGroup

  // At the start of a name the part before the comma is enough: "oregano, dried" also takes in
  // "Oregano, fresh".
  if (SPICES.some((spice) => name.includes(spice) || name.startsWith(spice.split(',')[0]!))) return 'spices_herbs'
  if (isLegume(name)) return 'legumes'
  if (hasAny(name, NUTS) || name.includes('nut butter')) return 'nuts_seeds'
  if (DRINKS.test(name)) return 'beverages'
  if (FISH.test(name)) return 'fish_seafood'
  if (name.includes('oil') && /olive|vegetable|sunflower|rapeseed|coconut/.test(name)) return 'oils'
  return 'other'
}

/** The first macronutrient that makes up at least 40 % of the grams. */
export function cofMacroGroup(protein: number, carbs: number, fats: number): MacroGroup {
  // Only the ratio matters, so grams per gram and grams per 100 g give the same answer. With 7.2 g
  // of protein, 16.1 g of carbs and 2.9 g of fat the total is 26.2 g: protein has 27 %, carbs have
  // 61 %, and the result is "carbs".
  const total = protein + carbs + fats
  const shares = { protein, carbs, fats }
  // The order of this list decides when two reach the limit: 45 % carbs and 45 % fat give "carbs".
  // A total of 0 gives "other".
  return (['protein', 'carbs', 'fats'] as const).find((group) => total > 0 && shares[group] / total >= 0.4) ?? 'other'
}

/**
 * Keys of the record on the left, fields of the workbook entry on the right. A pair added here is
 * also kept out of the micronutrients, through NOT_SENT.
 */
const MACRO_FIELDS = {
  caloriesPerG: 'caloriesPer100g',
  proteinPerG: 'proteinPer100g',
  carbsPerG: 'carbsPer100g',
  fatsPerG: 'fatPer100g',
  fiberPerG: 'fiberPer100g',
  alcoholPerG: 'alcoholPer100g',
} as const

/**
 * Fields whose key doesn't follow from swapping "Per100g" for "PerG".
 */
const OTHER_KEYS: Record<string, string> = {
  monoFatPer100g: 'monounsaturatedFatPerG',
  polyFatPer100g: 'polyunsaturatedFatPerG',
}
const NOT_SENT: string[] = [...Object.values(MACRO_FIELDS), 'waterPer100g']

/** A food as the server's import takes it, with values per gram. */
export function toCofImportFood(entry: CofFoodEntry, importedAt: Date) {
  // A main nutrient without a number is sent as 0, whereas a micronutrient without one is left out
  // below.
  const perGram = (value: number | null | undefined) => (value ?? 0) / 100
  const nutrients = Object.fromEntries(
    Object.entries(MACRO_FIELDS).map(([key, field]) => [key, perGram(entry[field])]),
  ) as Record<keyof typeof MACRO_FIELDS, number>
  // The type check drops texts and nulls, but a measured 0 stays.
  const measured = Object.entries(entry).filter(
    (value): value is [string, number] => typeof value[1] === 'number' && !NOT_SENT.includes(value[0]),
  )
  const name = entry.name ?? ''
  return {
    name,
    normalizedName: normalizeFoodName(name),
    category: guessCofCategory(entry.foodCode, entry.groupCode, name),
    macroGroup: cofMacroGroup(nutrients.proteinPerG, nutrients.carbsPerG, nutrients.fatsPerG),
    nutrients,
    micronutrients: Object.fromEntries(
      measured.map(([field, value]) => [OTHER_KEYS[field] ?? field.replace('Per100g', 'PerG'), value / 100]),
    ),
    servingUnits: [{ unitId: 'g', unitLabel: 'gram', gramsPerUnit: 1 }],
    sourceJson: {
      origin: 'uk_cof',
      ukCofId: entry.foodCode,
      version: 'CoFID-2021',
      importedAt: importedAt.toISOString(),
      priority: 2,
    },
    baseFoodName: toBaseFoodName(name),
    preparationState: guessPreparationState(name),
  }
}
