import {
  BASIS_PRESETS,
  DIETARY_PREFERENCE_OPTIONS,
  NUTRIENT_SECTIONS,
  type NutrientField,
} from '@/data/foods/editorFields'
import { CATEGORY_TO_MACRO_GROUP } from '@/data/foods/macroGroups'
import type { CarbDisplayBasis } from '@/lib/settings/orgSettings'
import { carbsForDisplay } from '../carbDisplay'
import type { MacroGroup, NormalizedFood } from '../records'
import { type EditorServing, HUNDRED_GRAMS, servingsOf } from './servings'

/*
 * What a coach types of a label, for 100 g, a cup or a serving. The form keeps the exact amounts and rounds them only for
 * reading, so that going to another basis and back, or saving an untouched field, changes no value.
 */

export const MACRO_FIELDS = ['calories', 'protein', 'carbs', 'fats', 'fiber'] as const
export type MacroField = (typeof MACRO_FIELDS)[number]

/** A macronutrient, or the key of a detailed nutrient. */
export type AmountField = MacroField | (string & {})

export interface FoodForm {
  name: string
  category: string
  /** Null follows the suggestion. */
  macroGroup: MacroGroup | null
  allergens: string[]
  dietary: string[]
  basis: { id: string; grams: number }
  /** For the basis. Null where nothing is known, and for calories that follow from the macronutrients. */
  amounts: Partial<Record<AmountField, number | null>>
  /** The fields whose amounts stand as they were typed. */
  typed: AmountField[]
  servings: EditorServing[]
  /** How carbohydrate is typed. Held for as long as the form is open: the settings may load meanwhile. */
  carbBasis: CarbDisplayBasis
}

const NUTRIENT_FIELDS = NUTRIENT_SECTIONS.flatMap((section) => section.fields)

/** What a food stores for a field, for one gram. */
export const storedNutrient = ({ micronutrients, nutrientsPerGram }: NormalizedFood, field: NutrientField) =>
  micronutrients?.[field.key] ??
  micronutrients?.[field.alsoRead ?? ''] ??
  // Composition tables keep alcohol beside the macronutrients.
  (field.key === 'alcoholPerG' ? nutrientsPerGram.alcoholPerG || null : null)

export function foodFormOf(food: NormalizedFood | undefined, carbBasis: CarbDisplayBasis): FoodForm {
  const blank: FoodForm = {
    name: '',
    category: 'protein',
    macroGroup: null,
    allergens: [],
    dietary: [],
    basis: { id: '100g', grams: 100 },
    amounts: {},
    typed: [],
    servings: [HUNDRED_GRAMS],
    carbBasis,
  }
  if (!food) return blank

  const { caloriesPerG, proteinPerG, carbsPerG, fatsPerG, fiberPerG } = food.nutrientsPerGram
  const perGram: [AmountField, number | null][] = [
    ['calories', caloriesPerG],
    ['protein', proteinPerG],
    ['carbs', carbsForDisplay(carbsPerG, fiberPerG, carbBasis)],
    ['fats', fatsPerG],
    ['fiber', fiberPerG],
    ...NUTRIENT_FIELDS.map((field): [string, number | null] => [field.key, storedNutrient(food, field)]),
  ]
  const groups: Partial<Record<string, MacroGroup>> = CATEGORY_TO_MACRO_GROUP
  return {
    ...blank,
    name: food.name,
    category: food.category || 'protein',
    macroGroup: food.macroGroup ?? groups[food.category] ?? 'protein',
    allergens: food.allergens,
    dietary: food.tags.filter((tag) => DIETARY_PREFERENCE_OPTIONS.some(({ value }) => value === tag)),
    amounts: Object.fromEntries(perGram.map(([field, amount]) => [field, amount === null ? null : amount * 100])),
    servings: servingsOf(food),
  }
}

export const typeAmount = (form: FoodForm, field: AmountField, amount: number | null): FoodForm => ({
  ...form,
  amounts: { ...form.amounts, [field]: amount },
  typed: form.typed.includes(field) ? form.typed : [...form.typed, field],
})

/** The same food for another amount: every value is scaled. Without grams on either side the values stay as they are. */
export function changeBasis(form: FoodForm, id: string): FoodForm {
  const preset = BASIS_PRESETS.find((one) => one.id === id)
  const grams = preset?.grams ?? form.servings.find((serving) => serving.id === id)?.gramsPerUnit ?? 100
  const factor = form.basis.grams > 0 && grams > 0 ? grams / form.basis.grams : 1
  if (factor === 1) return { ...form, basis: { id, grams } }
  const scaled = Object.entries(form.amounts).map(([field, amount]) => [field, amount && amount * factor])
  return { ...form, basis: { id, grams }, amounts: Object.fromEntries(scaled), typed: [] }
}

/**
 * Other servings. When the amounts are for one that now weighs something else, those typed from its label stay, and the
 * rest are scaled along. While its weight is being retyped, the last one counts.
 */
export function changeServings(form: FoodForm, servings: EditorServing[]): FoodForm {
  const next = { ...form, servings }
  const weightIn = (rows: EditorServing[]) => rows.find((serving) => serving.id === form.basis.id)?.gramsPerUnit
  const [before, after] = [weightIn(form.servings), weightIn(servings)]
  if (before !== undefined && after === undefined) return changeBasis(next, '100g')
  if (before === after || !after || after < 0) return next
  const scaled = changeBasis(next, form.basis.id)
  const typed = Object.fromEntries(form.typed.map((field) => [field, form.amounts[field]]))
  return { ...scaled, amounts: { ...scaled.amounts, ...typed }, typed: form.typed }
}

/** The typed values are for this weight. */
export const typeBasisGrams = (form: FoodForm, grams: number | null): FoodForm => ({
  ...form,
  basis: { ...form.basis, grams: grams ?? 0 },
})

/** Whether the weight of the basis is asked for. */
export const isBasisWeighed = ({ basis }: FoodForm) =>
  BASIS_PRESETS.some((preset) => preset.id === basis.id && preset.grams === undefined)

/** The amount as the field shows it. */
export function shownAmount({ amounts, typed }: FoodForm, field: AmountField, decimals: number): number | null {
  const amount = amounts[field] ?? null
  if (amount === null || typed.includes(field)) return amount
  // A half goes up, also where binary arithmetic left it a hair below.
  return Math.round(amount * 10 ** decimals + 1e-9) / 10 ** decimals
}
