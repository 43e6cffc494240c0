export interface AllergenInfo {
  label: string
  emoji: string
  /** Badge colours: a light tint and darker text of one hue. */
  color: string
}

/** The fourteen allergens that foods are marked with. */
export const ALLERGEN_INFO = {
  gluten: { label: 'Gluten', emoji: '🌾', color: 'bg-amber-500/15 text-amber-900 dark:text-amber-200' },
  dairy: { label: 'Dairy', emoji: '🥛', color: 'bg-blue-500/15 text-blue-800 dark:text-blue-200' },
  eggs: { label: 'Eggs', emoji: '🥚', color: 'bg-yellow-500/15 text-yellow-900 dark:text-yellow-200' },
  peanuts: { label: 'Peanuts', emoji: '🥜', color: 'bg-orange-500/15 text-orange-800 dark:text-orange-200' },
  tree_nuts: { label: 'Tree Nuts', emoji: '🌰', color: 'bg-amber-500/15 text-amber-800 dark:text-amber-300' },
  soy: { label: 'Soy', emoji: '🫘', color: 'bg-green-500/15 text-green-900 dark:text-green-200' },
  fish: { label: 'Fish', emoji: '🐟', color: 'bg-cyan-500/15 text-cyan-800 dark:text-cyan-200' },
  shellfish: { label: 'Shellfish', emoji: '🦐', color: 'bg-red-500/15 text-red-800 dark:text-red-200' },
  sesame: { label: 'Sesame', emoji: '⚪', color: 'bg-stone-500/15 text-stone-800 dark:text-stone-200' },
  mustard: { label: 'Mustard', emoji: '🟡', color: 'bg-yellow-500/15 text-yellow-800 dark:text-yellow-300' },
  celery: { label: 'Celery', emoji: '🥬', color: 'bg-green-500/15 text-green-800 dark:text-green-300' },
  lupin: { label: 'Lupin', emoji: '🌸', color: 'bg-purple-500/15 text-purple-800 dark:text-purple-200' },
  molluscs: { label: 'Molluscs', emoji: '🦪', color: 'bg-slate-500/15 text-slate-800 dark:text-slate-200' },
  sulphites: { label: 'Sulphites', emoji: '🍷', color: 'bg-rose-500/15 text-rose-800 dark:text-rose-200' },
} satisfies Record<string, AllergenInfo>

export type AllergenKey = keyof typeof ALLERGEN_INFO

/** What a food of these categories holds, unless its name says otherwise. */
export const CATEGORY_ALLERGENS: Record<string, AllergenKey[]> = {
  dairy: ['dairy'],
  eggs: ['eggs'],
  fish_seafood: ['fish', 'shellfish'],
}

/** What a library can be searched without, the most usual first. */
export const EXCLUDABLE_ALLERGENS: AllergenKey[] = [
  'gluten',
  'dairy',
  'eggs',
  'peanuts',
  'tree_nuts',
  'soy',
  'fish',
  'shellfish',
  'sesame',
  'mustard',
  'celery',
  'sulphites',
  'lupin',
  'molluscs',
]
