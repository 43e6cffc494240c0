/* Words in the names of foods that tell whether a diet allows them. A category alone often doesn't. */

export const DIET_WORDS = {
  /** With a milk product's name behind it, a food filed under dairy is none. */
  plantMilk: ['almond', 'oat', 'rice', 'soy', 'soya', 'coconut', 'cashew', 'pea', 'hemp'],
  milkProduct: ['milk', 'yogurt', 'yoghurt', 'cream', 'cheese'],
  dairy: ['butter', 'ghee', 'whey', 'casein'],
  egg: ['egg', 'eggs'],
  pork: ['pork', 'bacon', 'ham', 'lard', 'prosciutto', 'pancetta', 'chorizo', 'salami'],
  honey: ['honey'],
  gelatin: ['gelatin', 'gelatine'],
  shellfish: [
    ...['shrimp', 'prawn', 'prawns', 'lobster', 'crab', 'crayfish', 'scallop', 'scallops', 'mussel', 'mussels'],
    ...['oyster', 'oysters', 'clam', 'clams', 'squid', 'octopus', 'calamari'],
  ],
} as const

/** "Peanut butter" and its like. */
export const NUT_BUTTER = /\b(?:peanut|almond|cashew|nut|seed)\s+butter\b/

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
