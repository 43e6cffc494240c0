/* What a coach can ask of the meal plan builder, in the order in which it is offered. */

export const EASE_OPTIONS = [
  { key: 'quick', label: '≤ 15 min' },
  { key: 'few', label: '≤ 5 ingredients' },
  { key: 'nocook', label: 'No cooking' },
  { key: 'go', label: 'On the go' },
  { key: 'batch', label: 'Batch cooking' },
  { key: 'same', label: 'Same breakfast daily' },
  { key: 'shop', label: 'Short shopping list' },
  { key: 'budget', label: 'Budget' },
] as const

/**
 * Some keys are hyphenated and say what is absent, so `gluten-free` here and `gluten` among the
 * allergens are different strings and can't stand in for each other.
 */
export const DIET_OPTIONS = [
  { key: 'vegetarian', label: 'Vegetarian' },
  { key: 'vegan', label: 'Vegan' },
  { key: 'pescatarian', label: 'Pescatarian' },
  { key: 'gluten-free', label: 'Gluten-free' },
  { key: 'dairy-free', label: 'Dairy-free' },
  { key: 'halal', label: 'Halal' },
  { key: 'kosher', label: 'Kosher' },
] as const

/**
 * The keys are the same fourteen as in `ALLERGEN_INFO`, in another order. No type checks this, so
 * an allergen added or renamed in one list has to be changed in the other by hand.
 */
export const ALLERGEN_OPTIONS = [
  { key: 'gluten', label: 'Gluten' },
  { key: 'dairy', label: 'Dairy' },
  { key: 'eggs', label: 'Eggs' },
  { key: 'fish', label: 'Fish' },
  { key: 'shellfish', label: 'Shellfish' },
  { key: 'tree_nuts', label: 'Tree Nuts' },
  { key: 'peanuts', label: 'Peanuts' },
  { key: 'soy', label: 'Soy' },
  { key: 'sesame', label: 'Sesame' },
  { key: 'celery', label: 'Celery' },
  { key: 'mustard', label: 'Mustard' },
  { key: 'lupin', label: 'Lupin' },
  { key: 'molluscs', label: 'Molluscs' },
  { key: 'sulphites', label: 'Sulphites' },
] as const

/**
 * Derived from the options, so a new row extends the type by itself. This depends on `as const`:
 * without it every key would widen to `string`, and a misspelt key would compile.
 */
export type EaseKey = (typeof EASE_OPTIONS)[number]['key']
/**
 * The union of the seven diet keys, built in the same way. Renaming a key makes typed uses of the
 * old one fail to compile.
 */
export type DietKey = (typeof DIET_OPTIONS)[number]['key']

/** From two meals a day to six. */
export const MEAL_NAMES_BY_COUNT: Readonly<Record<number, readonly string[]>> = {
  2: ['Breakfast', 'Lunch'],
  3: ['Breakfast', 'Lunch', 'Dinner'],
  4: ['Breakfast', 'Lunch', 'Dinner', 'Snack'],
  5: ['Breakfast', 'Morning Snack', 'Lunch', 'Afternoon Snack', 'Dinner'],
  6: ['Breakfast', 'Morning Snack', 'Lunch', 'Afternoon Snack', 'Dinner', 'Evening Snack'],
}

/** How large meals usually are beside each other. */
export const USUAL_MEAL_WEIGHTS = { breakfast: 411, main: 561, snack: 296 }
