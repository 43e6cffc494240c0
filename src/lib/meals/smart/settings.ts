import { type DietKey, type EaseKey, MEAL_NAMES_BY_COUNT } from '@/data/meals/smartBuilder'

export type { DietKey, EaseKey }

export const MACROS = ['p', 'c', 'f'] as const
export type Macro = (typeof MACROS)[number]

/** Grams of protein, carbohydrate without fibre, and fat. */
export type Grams = Record<Macro, number>

export interface MacroTarget extends Grams {
  kcal: number
}

/** What a meal is for. Recipes say which of these they fit. */
export type SlotKind = 'breakfast' | 'main' | 'snack'

const DAY_MODES = ['same', 'tr', 'custom'] as const
const MEAL_SOURCES = ['recipes', 'simple', 'both'] as const
export type MealSource = (typeof MEAL_SOURCES)[number]

export interface CustomDay {
  name: string
  meals: number
}

/**
 * Everything that a coach sets before a plan is built. What belongs to one day is kept by the day's key: "same" for all
 * days, "T" and "R" for training and rest, "c0", "c1"… for the coach's own.
 */
export interface SmartBuilderSettings {
  days: number
  meals: number
  /** Meals to choose from at each meal: A, and up to two others. */
  options: number
  dmode: (typeof DAY_MODES)[number]
  /** Training days a week. */
  perWeek: number
  /** How many calories a training day has more than a rest day. */
  diff: number
  mealsT: number
  mealsR: number
  custom: CustomDay[]
  /** The day's macros as far as the coach typed them. */
  dayset: Record<string, Partial<Grams>>
  /** The meals' sizes in percent, where they aren't the usual ones. */
  split: Record<string, number[]>
  /** Whether meals are set by their share of the day, or each by its own macros. */
  mmode: 'split' | 'meals'
  /** The macros that the coach typed for meals, by the meal's own name, whatever the coach calls it. */
  mB: Record<string, Record<string, Grams>>
  /** What the coach calls the meals. */
  mnames: Record<string, Record<string, string>>
  ease: EaseKey[]
  diets: DietKey[]
  allergens: string[]
  from: MealSource
  excludeFoods: string[]
  includeFoods: string[]
  recipeSource: 'all' | 'coach-only'
  /** Grams a day, at least. */
  fiberMin: number | null
}

export const SMART_BUILDER_DEFAULTS: SmartBuilderSettings = {
  days: 1,
  meals: 4,
  options: 2,
  dmode: 'same',
  perWeek: 4,
  diff: 300,
  mealsT: 4,
  mealsR: 4,
  custom: [],
  dayset: {},
  split: {},
  mmode: 'split',
  mB: {},
  mnames: {},
  ease: [],
  diets: [],
  allergens: [],
  from: 'both',
  excludeFoods: [],
  includeFoods: [],
  recipeSource: 'all',
  fiberMin: null,
}

/** By the meal's own name; a coach's label never changes what the meal is. */
export function slotKind(mealName: string): SlotKind {
  const name = mealName.trim().toLowerCase()
  if (name === 'breakfast') return 'breakfast'
  return name.includes('snack') ? 'snack' : 'main'
}

export const clamp = (value: number, least: number, most: number) => Math.min(most, Math.max(least, value))

export const mealNamesFor = (count: number): readonly string[] =>
  MEAL_NAMES_BY_COUNT[clamp(Math.round(count), 2, 6)] ?? []

/** The coach's own days, with as many more as there are to be. There are always two. */
export function customDays({ custom, days, meals }: SmartBuilderSettings): CustomDay[] {
  const count = Math.max(2, days)
  const more = Array.from({ length: Math.max(0, count - custom.length) }, (_, at) => ({
    name: `Day ${custom.length + at + 1}`,
    meals,
  }))
  return [...custom.slice(0, count), ...more]
}
