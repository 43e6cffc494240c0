import { MEAL_CATEGORIES } from '@/data/nutrition/mealCategories'
import { toTenth } from '@/lib/base/numbers'
import type { ContentRevision } from '@/lib/base/revisions'
import { matchesSearch } from '@/lib/base/search'
import { detectAllergens, type FoodLine } from './allergens'
import type { Macros, PlanContentAlternative } from './planContent'

/** One line of a recipe, with the macros of its whole quantity. */
export interface RecipeIngredient extends PlanContentAlternative {
  alternatives?: Omit<PlanContentAlternative, keyof Macros>[]
  category?: string
  allergens_json?: string[]
}

/** A recipe of the coach's library or of the platform. Its macros are those of the whole recipe, not of a serving. */
export interface Recipe extends Macros, ContentRevision {
  id: string
  /** Nothing for recipes of the platform. */
  org_id: string | null
  name: string
  description?: string | null
  /** Meal categories, separated by commas. */
  category: string
  image_url?: string | null
  ingredients_json: RecipeIngredient[]
  detected_allergens_json: string[]
  tags_json: string[]
  prep_time_minutes?: number | null
  cook_time_minutes?: number | null
  servings: number
  instructions_text?: string | null
  is_system: boolean
  /** Marked by the organisation that asks. */
  is_favourite: boolean
  created_at?: string
  updated_at?: string
}

/** Pictures for an organisation's recipes, made one after another in the background. */
export interface RecipeImageJob {
  id: string
  org_id?: string
  status: string
  queue_position?: number | null
  done?: number
  failed?: number
  total?: number
  error?: string | null
}

/** What a coach saves; macros and allergens follow from the lines. */
export interface RecipeToSave
  extends Pick<
    Recipe,
    | 'name'
    | 'description'
    | 'category'
    | 'image_url'
    | 'ingredients_json'
    | 'prep_time_minutes'
    | 'cook_time_minutes'
    | 'instructions_text'
  > {
  tags_json?: string[]
  /** One when not given. */
  servings?: number
}

export function recipeBody(orgId: string, recipe: RecipeToSave) {
  const { name, description, category, image_url, prep_time_minutes, cook_time_minutes, instructions_text } = recipe
  return {
    org_id: orgId,
    name,
    description,
    category,
    image_url,
    ...lineFields(recipe.ingredients_json),
    tags_json: recipe.tags_json ?? [],
    prep_time_minutes,
    cook_time_minutes,
    servings: recipe.servings || 1,
    instructions_text,
  }
}

/** The fields given, and with new lines the macros and allergens that follow from them. */
export function recipeChanges({ ingredients_json, ...fields }: Partial<RecipeToSave>) {
  const { name, description, category, image_url, tags_json, servings, instructions_text } = fields
  const { prep_time_minutes, cook_time_minutes } = fields
  const known = { name, description, category, image_url, tags_json, servings, instructions_text }
  const given = Object.entries({ ...known, prep_time_minutes, cook_time_minutes }).filter(
    ([, value]) => value !== undefined,
  )
  const changes: Partial<Recipe> = Object.fromEntries(given)
  return { ...changes, ...(ingredients_json && lineFields(ingredients_json)) }
}

/** What a coach saves to have the same recipe again. */
export const copyOfRecipe = (recipe: Recipe): RecipeToSave => ({ ...recipe, name: `${recipe.name} (Copy)` })

const lineFields = (lines: RecipeIngredient[]) => ({
  ingredients_json: lines,
  ...sumIngredientMacros(lines),
  detected_allergens_json: detectAllergens(recipeAllergenInputs(lines)),
})

/** The whole recipe: whole calories, the others to one decimal. */
export function sumIngredientMacros(lines: Partial<Macros>[]): Macros {
  const sum = (macro: keyof Macros) => lines.reduce((total, line) => total + (Number(line[macro]) || 0), 0)
  return {
    calories: Math.round(sum('calories')),
    protein: toTenth(sum('protein')),
    carbs: toTenth(sum('carbs')),
    fats: toTenth(sum('fats')),
    fiber: toTenth(sum('fiber')),
  }
}

/** Every food of the recipe, each followed by those that may take its place. */
export const recipeAllergenInputs = (lines: RecipeIngredient[]): FoodLine[] =>
  lines.flatMap(({ foodId, foodName, category, allergens_json, alternatives = [] }) => [
    { foodId, foodName, category, allergens_json },
    ...alternatives.map((other) => ({ foodId: other.foodId, foodName: other.foodName })),
  ])

export interface RecipeFilters {
  source?: 'system' | 'coach' | 'all'
  category?: string
  minCalories?: number
  maxCalories?: number
  minProtein?: number
  maxProtein?: number
  search?: string
  favouritesOnly?: boolean
  excludeAllergens?: string[]
  tags?: string[]
}

/** The limits are those of the whole recipe. Without a figure it fails every upper limit. */
export function filterRecipes(recipes: Recipe[], filters: RecipeFilters): Recipe[] {
  const { source, category, excludeAllergens = [], minCalories, maxCalories, minProtein, maxProtein } = filters
  const tags = new Set(filters.tags?.map(tagKey))
  const isWithin = (value: number | null | undefined, min = Number.NEGATIVE_INFINITY, max = Number.POSITIVE_INFINITY) =>
    (value ?? 0) >= min && (value ?? Number.POSITIVE_INFINITY) <= max
  return recipes.filter(
    (recipe) =>
      (source === 'system' ? recipe.is_system : source !== 'coach' || !recipe.is_system) &&
      (!category || matchesCategory(recipe.category, category)) &&
      isWithin(recipe.calories, minCalories, maxCalories) &&
      isWithin(recipe.protein, minProtein, maxProtein) &&
      matchesSearch(filters.search ?? '', recipe.name) &&
      (!filters.favouritesOnly || recipe.is_favourite) &&
      !excludeAllergens.some((key) => recipe.detected_allergens_json?.includes(key)) &&
      (!tags.size || (recipe.tags_json ?? []).some((tag) => tags.has(tagKey(tag)))),
  )
}

/** "high-protein", "High Protein" and "high_protein" are one tag. */
export const tagKey = (tag: string) =>
  String(tag)
    .toLowerCase()
    .replace(/[-_\s]+/g, ' ')
    .trim()

const CATEGORY_NAMES = new Map(MEAL_CATEGORIES.map((name) => [name.toLowerCase(), name]))

/** The meal categories of a recipe: "Breakfast, snack" are two. They are stored in any case. */
export const splitCategories = (field: string | null | undefined): string[] =>
  (field ?? '')
    .split(',')
    .map((part) => part.trim())
    .filter(Boolean)
    .map((part) => CATEGORY_NAMES.get(part.toLowerCase()) ?? part)

export const matchesCategory = (field: string | null | undefined, category: string): boolean =>
  splitCategories(field).some((part) => part.toLowerCase() === category.trim().toLowerCase())

/** Whether it belongs to one of the categories asked for; without any, everything does. */
export const matchesAnyCategory = (field: string | null | undefined, categories: string[]): boolean =>
  !categories.length || categories.some((category) => matchesCategory(field, category))

/** Every tag of the recipes, by name; those that differ only in case are one, as first met. */
export function tagsOfRecipes(recipes: Pick<Recipe, 'tags_json'>[]): string[] {
  const found = new Map<string, string>()
  for (const tag of recipes.flatMap((recipe) => recipe.tags_json ?? [])) {
    const name = String(tag).trim()
    if (name && !found.has(name.toLowerCase())) found.set(name.toLowerCase(), name)
  }
  return [...found.values()].sort((a, b) => a.localeCompare(b))
}

const MEAL_PREFIX = /^(?:breakfast|lunch|dinner|snack)\s*\d+\s*[—–-]\s*/i

/** The name without the meal that it was filed under: "Lunch 2 – Chicken bowl" is a "Chicken bowl". */
export const cleanRecipeDisplayName = (name: string): string => name.replace(MEAL_PREFIX, '').trim() || name

/** What one serving holds; the stored figures are those of the whole recipe. */
export function macrosPerServing(recipe: Partial<Macros> & { servings?: number | null }): Macros {
  const share = (value: number | null | undefined) => (value ?? 0) / (recipe.servings || 1)
  const { calories, protein, carbs, fats, fiber } = recipe
  return {
    calories: share(calories),
    protein: share(protein),
    carbs: share(carbs),
    fats: share(fats),
    fiber: share(fiber),
  }
}
