/**
 * Gives each food category its label and chip colours, and builds from them the ordered list that
 * filters and forms offer. The keys of `FOOD_CATEGORY_META` are the source of the `FoodCategory`
 * type; `satisfies` checks the entries yet keeps those keys literal, where a plain `Record<string,
 * CategoryMeta>` annotation would widen the type to any string. `EMOJIS` decides which categories
 * are offered and in what order, and the labels are looked up in the metadata, so a label is
 * changed in one place. `fats` has metadata but no emoji, so foods filed there can still be
 * labelled and coloured while the category isn't offered.
 */
interface CategoryMeta {
  /**
   * The text to show, which may differ a good deal from the key: `protein` reads 'Meat, Poultry &
   * Eggs', and `fats` reads 'Fat' beside 'Oils & Fats' for `oils`. Rewording it doesn't affect how
   * foods are filed, since that goes by the key.
   */
  label: string
  /** Chip colours: a light tint and darker text of one hue. */
  color: string
}

/** The categories that foods are filed under. */
export const FOOD_CATEGORY_META = {
  protein: { label: 'Meat, Poultry & Eggs', color: 'bg-red-500/15 text-red-800 dark:text-red-200' },
  fish_seafood: { label: 'Fish & Seafood', color: 'bg-cyan-500/15 text-cyan-800 dark:text-cyan-200' },
  carbs: { label: 'Grains & Carbs', color: 'bg-amber-500/15 text-amber-900 dark:text-amber-200' },
  legumes: { label: 'Legumes', color: 'bg-emerald-500/15 text-emerald-800 dark:text-emerald-200' },
  fats: { label: 'Fat', color: 'bg-blue-500/15 text-blue-800 dark:text-blue-200' },
  oils: { label: 'Oils & Fats', color: 'bg-indigo-500/15 text-indigo-800 dark:text-indigo-200' },
  nuts_seeds: { label: 'Nuts & Seeds', color: 'bg-yellow-500/15 text-yellow-900 dark:text-yellow-200' },
  dairy: { label: 'Dairy', color: 'bg-purple-500/15 text-purple-800 dark:text-purple-200' },
  vegetable: { label: 'Vegetable', color: 'bg-green-500/15 text-green-800 dark:text-green-200' },
  fruit: { label: 'Fruit', color: 'bg-orange-500/15 text-orange-800 dark:text-orange-200' },
  supplements: { label: 'Supplements', color: 'bg-pink-500/15 text-pink-800 dark:text-pink-200' },
  beverages: { label: 'Beverages', color: 'bg-sky-500/15 text-sky-800 dark:text-sky-200' },
  condiments: { label: 'Condiments & Spices', color: 'bg-rose-500/15 text-rose-800 dark:text-rose-200' },
  sweets_snacks: { label: 'Sweets & Snacks', color: 'bg-fuchsia-500/15 text-fuchsia-800 dark:text-fuchsia-200' },
  soups: { label: 'Soups', color: 'bg-teal-500/15 text-teal-800 dark:text-teal-200' },
  other: { label: 'Other', color: 'bg-muted text-muted-foreground' },
} satisfies Record<string, CategoryMeta>

/**
 * Follows the keys above, so a new category is added there and not here. `CATEGORY_TO_MACRO_GROUP`
 * then fails to compile until the category has a macro group. `EMOJIS` and the food groups in
 * `cofCategories.ts` don't complain, as neither has to be complete, and must be checked by hand.
 */
export type FoodCategory = keyof typeof FOOD_CATEGORY_META

/**
 * Pairs in a list rather than an object, because their order is the order on screen. The
 * annotation is needed: without it the pairs would be inferred as `string[]` and the key could not
 * index `FOOD_CATEGORY_META`. It rejects an unknown key but not a forgotten or repeated one: a
 * category left out is simply not offered, and one listed twice would appear twice.
 */
const EMOJIS: [FoodCategory, string][] = [
  ['fruit', '🍎'],
  ['vegetable', '🥬'],
  ['legumes', '🫘'],
  ['carbs', '🌾'],
  ['nuts_seeds', '🥜'],
  ['fish_seafood', '🐟'],
  ['protein', '🍖'],
  ['dairy', '🥛'],
  ['oils', '🫒'],
  ['condiments', '🧂'],
  ['beverages', '🍷'],
  ['sweets_snacks', '🍫'],
  ['soups', '🍲'],
  ['supplements', '💊'],
  ['other', '📦'],
]

/** The categories offered as filters and in forms, in this order. Only older foods are filed under `fats`. */
export const FOOD_FILTER_CATEGORIES = EMOJIS.map(([key, emoji]) => ({
  key,
  emoji,
  label: FOOD_CATEGORY_META[key].label,
}))
