/** Which categories a macro stands for when foods are narrowed by it. */
export const MACRO_FILTER_CATEGORIES = {
  protein: ['protein', 'dairy', 'fish_seafood', 'legumes'],
  carbs: ['carbs', 'fruit', 'vegetable', 'legumes'],
  fats: ['fats', 'oils', 'nuts_seeds'],
}

/**
 * The key is the stable part and the label only its wording, as with halal-suitable, which reads
 * Halal. Vegan and plant-based are separate keys, so neither stands in for the other.
 */
export const DIETARY_FILTERS = [
  { key: 'vegan', label: 'Vegan', emoji: '🌱' },
  { key: 'gluten-free', label: 'Gluten-Free', emoji: '🌾✗' },
  { key: 'dairy-free', label: 'Dairy-Free', emoji: '🚫🥛' },
  { key: 'vegetarian', label: 'Vegetarian', emoji: '🥗' },
  { key: 'pescatarian', label: 'Pescatarian', emoji: '🐟' },
  { key: 'plant-based', label: 'Plant-Based', emoji: '🌿' },
  { key: 'halal-suitable', label: 'Halal', emoji: '☪️' },
]

/**
 * Unlike the dietary list, this one is const, so its keys have the type raw, cooked or other
 * instead of plain string, and code that compares them with another word does not compile.
 */
export const PREPARATION_FILTERS = [
  { key: 'raw', label: 'Raw', emoji: '🧊' },
  { key: 'cooked', label: 'Cooked', emoji: '🔥' },
  { key: 'other', label: 'Other', emoji: '📦' },
] as const

/** Stands in the ring of a food's row. */
export const FOOD_ROW_EMOJIS: Record<string, string> = {
  protein: '🥩',
  carbs: '🍚',
  fats: '🥑',
  dairy: '🥛',
  vegetable: '🥦',
  fruit: '🍌',
  legumes: '🫘',
  nuts_seeds: '🥜',
  fish_seafood: '🐟',
  supplements: '💊',
  oils: '🫒',
  condiments: '🧂',
  beverages: '🥤',
  spices_herbs: '🌿',
}
