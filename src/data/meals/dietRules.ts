/** How the newer categories call what the older ones mean. */
export const NEWER_CATEGORIES: Record<string, string> = {
  vegetable: 'vegetables',
  condiments: 'condiments_sauces',
  oils: 'oils_fats',
  carbs: 'grains_bread',
  protein: 'meat_red',
}

/** Their amounts stay as the recipe has them: nobody reaches a target with more herbs. */
export const FIXED_CATEGORIES: ReadonlySet<string> = new Set([
  'herbs_spices',
  'condiments_sauces',
  'vegetables',
  'soups',
  'beverages',
  'juices',
  'alcohol',
  'other',
  '',
])
