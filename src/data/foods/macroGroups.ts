import type { FoodCategory } from './categories'

/** The family under which a food counts. Its colours are those of the macro rings. */
export const MACRO_GROUP_META = {
  protein: { label: 'Protein', color: 'text-blue-700 dark:text-blue-300', bgColor: 'bg-blue-500/15' },
  carbs: { label: 'Carbs', color: 'text-amber-800 dark:text-amber-300', bgColor: 'bg-amber-500/15' },
  fats: { label: 'Fats', color: 'text-purple-700 dark:text-purple-300', bgColor: 'bg-purple-500/15' },
  other: { label: 'Other', color: 'text-muted-foreground', bgColor: 'bg-muted' },
}

export type MacroGroup = keyof typeof MACRO_GROUP_META

export const CATEGORY_TO_MACRO_GROUP: Record<FoodCategory, MacroGroup> = {
  protein: 'protein',
  fish_seafood: 'protein',
  carbs: 'carbs',
  fruit: 'carbs',
  vegetable: 'carbs',
  legumes: 'carbs',
  fats: 'fats',
  oils: 'fats',
  nuts_seeds: 'fats',
  dairy: 'other',
  condiments: 'other',
  beverages: 'other',
  supplements: 'other',
  sweets_snacks: 'carbs',
  soups: 'other',
  other: 'other',
}

/** Of arcs and marks, in both themes. */
export const MACRO_COLORS = { protein: '#3b82f6', carbs: '#f59e0b', fats: '#a855f7' }
