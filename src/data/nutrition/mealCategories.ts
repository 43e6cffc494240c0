/** The meals that a recipe is for; the first four are the usual ones. */
export const MEAL_CATEGORIES = [
  'Breakfast',
  'Lunch',
  'Dinner',
  'Snack',
  'Pre-Workout',
  'Post-Workout',
  'Dessert',
  'Beverage',
  'Other',
] as const

export const QUICK_MEAL_CATEGORIES: readonly string[] = MEAL_CATEGORIES.slice(0, 4)

/** Colours of their badges; a category without one takes the muted colour. */
export const MEAL_CATEGORY_COLORS: Record<string, string> = {
  Breakfast: 'bg-amber-500/15 text-amber-900 dark:text-amber-200',
  Lunch: 'bg-green-500/15 text-green-800 dark:text-green-200',
  Dinner: 'bg-blue-500/15 text-blue-800 dark:text-blue-200',
  Snack: 'bg-purple-500/15 text-purple-800 dark:text-purple-200',
  'Pre-Workout': 'bg-orange-500/15 text-orange-800 dark:text-orange-200',
  'Post-Workout': 'bg-rose-500/15 text-rose-800 dark:text-rose-200',
  Other: 'bg-muted text-muted-foreground',
}
