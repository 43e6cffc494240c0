/** How a tag is shown. */
export interface FoodTagMeta {
  label: string
  emoji: string
  /** Where there is little room. */
  short?: string
}

/** What a food's values say of it, in the order in which the tags are given. */
export const NUTRITION_TAG_META = {
  'high-protein': { label: 'High Protein', emoji: '💪' },
  'high-fiber': { label: 'High Fiber', emoji: '🌾' },
  'low-fat': { label: 'Low Fat', emoji: '💧' },
  'low-carb': { label: 'Low Carb', emoji: '🎯' },
  'low-calorie': { label: 'Low Calorie', emoji: '🪶', short: 'Low Cal' },
  'calorie-dense': { label: 'Calorie Dense', emoji: '🔥' },
  'keto-friendly': { label: 'Keto', emoji: '🥑' },
  'lean-protein': { label: 'Lean Protein', emoji: '🍗', short: 'Lean' },
  'low-sodium': { label: 'Low Sodium', emoji: '🧂' },
  'high-iron': { label: 'High Iron', emoji: '🩸' },
  'high-calcium': { label: 'High Calcium', emoji: '🦴' },
  'high-potassium': { label: 'High Potassium', emoji: '🍌', short: 'High K' },
  'high-omega3': { label: 'High Omega-3', emoji: '🐟', short: 'Omega-3' },
  'whole-grain': { label: 'Whole Grain', emoji: '🌾' },
  'low-gi': { label: 'Low GI', emoji: '📊' },
} satisfies Record<string, FoodTagMeta>

/** Whom a food suits. */
export const DIETARY_TAG_META = {
  vegan: { label: 'Vegan', emoji: '🌱' },
  vegetarian: { label: 'Vegetarian', emoji: '🥗' },
  pescatarian: { label: 'Pescatarian', emoji: '🐟' },
  'dairy-free': { label: 'Dairy-Free', emoji: '🚫🥛' },
  'gluten-free': { label: 'Gluten-Free', emoji: '🌾✗' },
  'plant-based': { label: 'Plant-Based', emoji: '🌿' },
  'halal-suitable': { label: 'Halal Suitable', emoji: '☪️' },
  'diabetic-friendly': { label: 'Diabetic Friendly', emoji: '💉' },
  'pcos-friendly': { label: 'PCOS Friendly', emoji: '♀️' },
  'low-fodmap': { label: 'Low FODMAP', emoji: '🫃' },
} satisfies Record<string, FoodTagMeta>

export type NutritionTag = keyof typeof NUTRITION_TAG_META
export type DietaryTag = keyof typeof DIETARY_TAG_META

export const NUTRITION_TAGS = Object.keys(NUTRITION_TAG_META) as NutritionTag[]
export const DIETARY_TAGS = Object.keys(DIETARY_TAG_META) as DietaryTag[]

/** The nutrition tags that lists can be filtered by. */
export const NUTRITIONAL_FILTER_TAGS: NutritionTag[] = [
  'high-protein',
  'lean-protein',
  'low-calorie',
  'low-carb',
  'keto-friendly',
  'high-fiber',
  'low-fat',
  'low-sodium',
  'high-iron',
  'high-calcium',
]

/** The tags that a row of the food table may show, the most telling first. */
export const CHIP_TAG_PRIORITY: NutritionTag[] = [
  'lean-protein',
  'high-protein',
  'high-fiber',
  'low-calorie',
  'high-iron',
  'high-calcium',
  'high-omega3',
  'high-potassium',
  'low-fat',
  'low-carb',
  'keto-friendly',
  'low-sodium',
  'calorie-dense',
]

/** What is expected of a category and so says little about one of its foods. */
export const CATEGORY_DEFAULT_TAGS: Record<string, (NutritionTag | DietaryTag)[]> = {
  protein: ['keto-friendly', 'low-carb'],
  fish_seafood: ['keto-friendly', 'low-carb'],
  vegetable: ['low-calorie'],
  oils: ['keto-friendly', 'low-carb', 'calorie-dense'],
  legumes: ['high-fiber'],
}
