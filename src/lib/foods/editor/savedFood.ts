import { NUTRIENT_SECTIONS } from '@/data/foods/editorFields'
import { DIETARY_TAGS, NUTRITION_TAGS } from '@/data/foods/tags'
import { computeFullNutritionTags, suggestMacroGroup, valuesPer100g } from '../autoTags'
import { areCaloriesOff, caloriesOfMacros } from '../calories'
import { netCarbsFromTotal } from '../carbDisplay'
import type { FoodMicronutrients, FoodNutrientsPerGram, NormalizedFood } from '../records'
import { type FoodForm, MACRO_FIELDS, storedNutrient } from './foodForm'
import { servingUnitsOf } from './servings'

/** Everything that follows from what is typed: the macronutrients for the basis, and what the editor says about them. */
export function foodFigures({ amounts, basis, carbBasis, macroGroup }: FoodForm) {
  const [protein, fats, fiber] = [amounts.protein ?? 0, amounts.fats ?? 0, amounts.fiber ?? 0]
  const carbs = netCarbsFromTotal(amounts.carbs, fiber, carbBasis)
  const macros = { protein, carbs, fats, fiber }
  const isAutomatic = amounts.calories == null
  const calories = amounts.calories ?? caloriesOfMacros(macros)
  const withAlcohol = { ...macros, alcohol: amounts.alcoholPerG ?? 0 }
  const weight = protein + carbs + fats + fiber + withAlcohol.alcohol
  const isNegative = MACRO_FIELDS.some((field) => (amounts[field] ?? 0) < 0)
  const { suggested, percentages } = suggestMacroGroup(protein, carbs, fats)
  return {
    calories,
    ...macros,
    isAutomatic,
    isNegative,
    /** What the macronutrients add up to, when the typed calories are far from it. */
    expectedCalories:
      !isNegative && !isAutomatic && areCaloriesOff(calories, withAlcohol) ? caloriesOfMacros(withAlcohol) : null,
    suggested,
    percentages,
    macroGroup: macroGroup ?? suggested,
    isOverridden: macroGroup !== null && macroGroup !== suggested,
    hasNoWeight: !(basis.grams > 0),
    /** More than the food itself, rounded labels aside: the values of a whole pack, mostly. */
    isTooHeavy: basis.grams > 0 && weight > basis.grams * 1.05,
    /** The label counts fibre beside carbohydrate, as in Europe: none would be left, and opened again it would be the fibre. */
    isFiberApart: carbBasis === 'us' && amounts.carbs != null && fiber > amounts.carbs,
  }
}

export type FoodFigures = ReturnType<typeof foodFigures>

/** A stored value that only went through the form comes back exactly, without the crumbs of binary arithmetic. */
const unlessSame = (stored: number | null | undefined, perGram: number) =>
  stored != null && Math.abs(stored - perGram) <= 1e-9 * Math.max(Math.abs(stored), Math.abs(perGram))
    ? stored
    : perGram

function nutrientsOf(form: FoodForm, food: NormalizedFood | undefined): FoodNutrientsPerGram {
  const { calories, protein, carbs, fats, fiber } = foodFigures(form)
  const stored = food?.nutrientsPerGram
  const perGram = (key: keyof FoodNutrientsPerGram, amount: number) =>
    unlessSame(stored?.[key], form.basis.grams > 0 ? amount / form.basis.grams : 0)
  return {
    caloriesPerG: perGram('caloriesPerG', calories),
    proteinPerG: perGram('proteinPerG', protein),
    carbsPerG: perGram('carbsPerG', carbs),
    fatsPerG: perGram('fatsPerG', fats),
    fiberPerG: perGram('fiberPerG', fiber),
    ...(stored?.alcoholPerG && { alcoholPerG: perGram('alcoholPerG', form.amounts.alcoholPerG ?? 0) }),
  }
}

/** Fields that were left alone keep what is stored, under its own spelling, and so do nutrients without a field. */
function micronutrientsOf({ amounts, basis }: FoodForm, food: NormalizedFood | undefined): FoodMicronutrients {
  const saved = { ...food?.micronutrients }
  for (const field of NUTRIENT_SECTIONS.flatMap((section) => section.fields)) {
    const stored = food ? storedNutrient(food, field) : null
    const amount = amounts[field.key] ?? null
    const perGram = amount === null || !(basis.grams > 0) ? null : unlessSame(stored, amount / basis.grams)
    if (perGram === stored) continue
    delete saved[field.key]
    if (field.alsoRead) delete saved[field.alsoRead]
    if (perGram !== null && perGram >= 0) saved[field.key] = perGram
  }
  return saved
}

const AUTOMATIC_TAGS: string[] = [...NUTRITION_TAGS, ...DIETARY_TAGS]

/** What a save sends of the form. `food` is the one that is edited. */
export function savedFoodOf(form: FoodForm, food: NormalizedFood | undefined) {
  const name = form.name.trim()
  const nutrientsPerGram = nutrientsOf(form, food)
  const micronutrients = micronutrientsOf(form, food)
  const { units, defaultServingUnitId } = servingUnitsOf(form.servings, food)
  const values = valuesPer100g(nutrientsPerGram, micronutrients)
  const ownTags = food?.tags.filter((tag) => !AUTOMATIC_TAGS.includes(tag)) ?? []
  return {
    name,
    category: form.category,
    macroGroup: foodFigures(form).macroGroup,
    nutrientsPerGram,
    micronutrients,
    servingUnits: units,
    defaultServingUnitId,
    tags: [...ownTags, ...computeFullNutritionTags(values, name, form.category), ...form.dietary],
    allergens: form.allergens,
  }
}
