import { FIXED_CATEGORIES, NEWER_CATEGORIES } from '@/data/meals/dietRules'
import { lookUp } from '@/lib/base/objects'
import { allergensOfFood } from '@/lib/nutrition/allergens'
import type { BuilderFood } from '@/lib/nutrition/builderFoods'
import { type Recipe, splitCategories } from '@/lib/nutrition/recipes'
import type { Macro, MacroTarget, SlotKind } from './settings'

/*
 * The meals that a plan can be built from: recipes, and simple meals made of a few foods.
 */

export type FoodsById = ReadonlyMap<string, BuilderFood>

/** One food of a meal, at the amount that the recipe has. */
export interface CandidateLine {
  food: BuilderFood
  quantity: number
  unitId: string
  gramsPerUnit: number
  /** Of one unit. */
  per: MacroTarget
  fiberPer: number
  /** The macro that more or less of this food brings; null where the amount stays in proportion. */
  role: Macro | null
}

export interface MealCandidate {
  id: string
  name: string
  kinds: SlotKind[]
  lines: CandidateLine[]
  /** Made of foods, not from a recipe. */
  simple: boolean
  meta: {
    minutes: number | null
    ingredients: number
    mealPrep: boolean
    noCook: boolean
    budget: boolean
    imageUrl?: string
    tags: string[]
    allergens: string[]
    isCoachOwn: boolean
  }
  /** Of all lines together. */
  total: MacroTarget
}

/** A food's category by the newer list, whichever it was filed under. */
export const categoryOf = ({ categoryV2, category }: Pick<BuilderFood, 'category' | 'categoryV2'>): string => {
  if (categoryV2) return categoryV2
  const older = (category ?? '').toLowerCase()
  return lookUp(NEWER_CATEGORIES, older) ?? older
}

export function lineRole(food: BuilderFood, grams: number): Macro | null {
  if (grams < 10 || FIXED_CATEGORIES.has(categoryOf(food))) return null
  const { proteinPerG, carbsPerG, fatsPerG } = food.nutrientsPerGram
  const [p, c, f] = [4 * proteinPerG, 4 * carbsPerG, 9 * fatsPerG]
  if (Math.max(p, c, f) <= 0) return null
  if (p >= c && p >= f) return 'p'
  return c >= f ? 'c' : 'f'
}

const GRAM = { unitId: 'g', gramsPerUnit: 1 }

export function candidateLine(food: BuilderFood, quantity: number, unitId: string): CandidateLine {
  const unitNamed = (id: string) => food.servingUnits.find((unit) => unit.unitId === id)
  const unit = unitNamed(unitId) ?? unitNamed('g') ?? food.servingUnits[0] ?? GRAM
  const gramsPerUnit = unit.gramsPerUnit || 1
  const { caloriesPerG, proteinPerG, carbsPerG, fatsPerG, fiberPerG } = food.nutrientsPerGram
  return {
    food,
    quantity,
    unitId: unit.unitId,
    gramsPerUnit,
    per: {
      kcal: caloriesPerG * gramsPerUnit,
      p: proteinPerG * gramsPerUnit,
      c: carbsPerG * gramsPerUnit,
      f: fatsPerG * gramsPerUnit,
    },
    fiberPer: (fiberPerG ?? 0) * gramsPerUnit,
    role: lineRole(food, quantity * gramsPerUnit),
  }
}

export const candidateTotals = (lines: CandidateLine[]): MacroTarget =>
  lines.reduce(
    (sum, { per, quantity }) => ({
      kcal: sum.kcal + per.kcal * quantity,
      p: sum.p + per.p * quantity,
      c: sum.c + per.c * quantity,
      f: sum.f + per.f * quantity,
    }),
    { kcal: 0, p: 0, c: 0, f: 0 },
  )

export const allergensOfLines = (lines: CandidateLine[]): string[] => [
  ...new Set(lines.flatMap(({ food }) => allergensOfFood(food.name, food.category || 'other', food.allergens))),
]

/** The foods of a meal that nobody has given allergens for: what is known of them is only what the name tells. */
export const foodsWithoutAllergens = (lines: Pick<CandidateLine, 'food'>[]): string[] => [
  ...new Set(
    lines.filter(({ food }) => food.source !== 'SYSTEM' && !food.allergens?.length).map(({ food }) => food.name),
  ),
]

const KINDS: [SlotKind, string[]][] = [
  ['breakfast', ['breakfast']],
  ['main', ['lunch', 'dinner']],
  ['snack', ['snack']],
]

export function recipeKinds(category: string): SlotKind[] {
  const parts = splitCategories(category).map((part) => part.toLowerCase())
  return KINDS.filter(([, names]) => names.some((name) => parts.includes(name))).map(([kind]) => kind)
}

export const hasTag = (tags: readonly string[], ...names: string[]): boolean =>
  tags.some((tag) => names.some((name) => tag.toLowerCase() === name.toLowerCase()))

/** Less than this is no meal. */
const LEAST_KCAL = 50

/** Null for a recipe that no meal can be made of: a food is unknown, an amount is missing, or it is for no meal. */
export function recipeToCandidate(recipe: Recipe, foods: FoodsById): MealCandidate | null {
  const kinds = recipeKinds(recipe.category)
  const lines = (recipe.ingredients_json ?? []).map(({ foodId, quantity, unitId }) => {
    const food = foodId && foods.get(foodId)
    return food && quantity > 0 ? candidateLine(food, quantity, unitId || 'g') : null
  })
  if (kinds.length === 0 || lines.length === 0 || !lines.every((line) => line !== null)) return null
  const total = candidateTotals(lines)
  if (total.kcal < LEAST_KCAL) return null

  const { prep_time_minutes: prep, cook_time_minutes: cook } = recipe
  const tags = recipe.tags_json ?? []
  return {
    id: recipe.id,
    name: recipe.name,
    kinds,
    lines,
    simple: false,
    meta: {
      minutes: prep == null && cook == null ? null : (prep ?? 0) + (cook ?? 0),
      ingredients: lines.length,
      mealPrep: hasTag(tags, 'Meal Prep'),
      noCook: cook === 0,
      budget: hasTag(tags, 'Budget'),
      imageUrl: recipe.image_url || undefined,
      tags,
      // A stored list may be missing or old: bread is gluten, whatever the recipe says.
      allergens: [...new Set([...(recipe.detected_allergens_json ?? []), ...allergensOfLines(lines)])],
      isCoachOwn: !recipe.is_system,
    },
    total,
  }
}

export const recipeCatalog = (recipes: Recipe[], foods: FoodsById): MealCandidate[] =>
  recipes.flatMap((recipe) => recipeToCandidate(recipe, foods) ?? [])
