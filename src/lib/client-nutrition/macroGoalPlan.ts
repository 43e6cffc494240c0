/*
 * Reads the content of a macro goal plan in its stored shapes and edits it as a list of days, each
 * with daily targets or meals. The edits return new objects and leave their input as it was, so a
 * caller can keep an earlier state. Those on meals take and return one day and are meant to be
 * passed through the function that changes a day within the content. Days and meals are found by
 * id, while restoring needs the position they had.
 */
import { newId } from '@/lib/base/ids'
import { moveOnto } from '@/lib/base/lists'
import type {
  MacroGoalDay,
  MacroGoalMeal,
  Macros,
  NutritionPlanContent,
  PlanAttachment,
} from '@/lib/nutrition/planContent'
import type { CarbDisplayBasis } from '@/lib/settings/orgSettings'
import type { TrackingLevel } from './energy'
import { kcalFromMacros, setMacroValue } from './macroTargets'

/** Numbers for the client to reach, with notes and files. Carbohydrate is without fibre. */
export interface MacroGoalContent {
  trackingLevel: TrackingLevel
  days: MacroGoalDay[]
  notes: string
  attachments: PlanAttachment[]
}

/** The oldest plans held one day, at the top level. */
type StoredMacroGoal = Partial<MacroGoalContent & Omit<MacroGoalDay, 'id' | 'name'>>

const newMacroGoalDay = (position: number): MacroGoalDay => ({
  id: newId(),
  name: `Day ${position}`,
  mode: 'daily',
  dailyTargets: { calories: 0 },
  meals: [],
})

const newMacroGoalMeal = (position: number): MacroGoalMeal => ({
  id: newId(),
  name: `Meal ${position}`,
  calories: 0,
  notes: '',
})

/**
 * Accepts three shapes: a list of days, a single day at the top level, or neither, which gives a
 * blank plan with one day.
 */
export function macroGoalContentOf(content: NutritionPlanContent | null | undefined): MacroGoalContent {
  const {
    trackingLevel = 'full_macros',
    days,
    mode,
    dailyTargets,
    meals,
    notes = '',
    attachments = [],
  } = (content ?? {}) as StoredMacroGoal
  // An empty list is also returned as it is; no day is added to it.
  if (Array.isArray(days)) return { trackingLevel, days, notes, attachments }
  const day = newMacroGoalDay(1)
  if (!mode) return { trackingLevel: 'full_macros', days: [day], notes: '', attachments: [] }
  // The single day has no id or name of its own, so it takes those of a fresh day. They are made
  // on each call: keep the result while editing, as a second reading gives the day another id.
  const stored = { ...day, mode, dailyTargets: dailyTargets ?? day.dailyTargets, meals: meals ?? [] }
  return { trackingLevel, days: [stored], notes, attachments }
}

/** A value as it was typed. With full macros the calories follow from the grams. */
export function changeTarget<Row extends Partial<Macros>>(
  row: Row,
  macro: keyof Macros,
  typed: number,
  level: TrackingLevel,
  basis: CarbDisplayBasis,
): Row {
  // Has to come before the calories are counted, because it takes the fibre out of typed carbs.
  // With 10 g of fibre on the 'us' basis, 50 typed grams are stored as 40 and count 160 kcal.
  const changed = setMacroValue(row, macro, typed, basis)
  // Typed calories are kept even with full macros, until the next change of a gram value replaces
  // them.
  if (level !== 'full_macros' || macro === 'calories') return changed
  const { protein = 0, carbs = 0, fats = 0 } = changed
  return { ...changed, calories: kcalFromMacros(protein, carbs, fats) }
}

/**
 * Days with another id stay the same objects; an id that isn't found changes none.
 */
export const changeMacroGoalDay = (
  content: MacroGoalContent,
  dayId: string,
  change: (day: MacroGoalDay) => MacroGoalDay,
): MacroGoalContent => ({ ...content, days: content.days.map((day) => (day.id === dayId ? change(day) : day)) })

/**
 * The id comes back with the content because it is made here, and the caller needs it to address
 * the new day.
 */
export function addMacroGoalDay(content: MacroGoalContent) {
  const day = newMacroGoalDay(content.days.length + 1)
  return { content: { ...content, days: [...content.days, day] }, dayId: day.id }
}

/** The copy stands right after its day. */
export function duplicateMacroGoalDay(content: MacroGoalContent, dayId: string) {
  // The id must belong to a day of this content; otherwise there is no day to copy and reading its
  // name throws.
  const at = content.days.findIndex((day) => day.id === dayId)
  const day = content.days[at]!
  // The deep clone keeps edits of the copy's targets and meals away from the source. Its meals
  // keep their ids, which works because a meal is looked up within one day.
  const copy = { ...structuredClone(day), id: newId(), name: `${day.name} (Copy)` }
  return { content: { ...content, days: content.days.toSpliced(at + 1, 0, copy) }, dayId: copy.id }
}

/** The only day stays. */
export const removeMacroGoalDay = (content: MacroGoalContent, dayId: string): MacroGoalContent =>
  content.days.length > 1 ? { ...content, days: content.days.filter((day) => day.id !== dayId) } : content

/**
 * Undoes a removal: the position is the index the day had before it. One beyond the end appends
 * the day.
 */
export const restoreMacroGoalDay = (content: MacroGoalContent, day: MacroGoalDay, position: number) => ({
  ...content,
  days: content.days.toSpliced(position, 0, day),
})

/** A day that is to count by its meals gets a first one. */
export const setDayMode = (day: MacroGoalDay, mode: MacroGoalDay['mode']): MacroGoalDay => ({
  ...day,
  mode,
  meals: mode === 'per_meal' && day.meals.length === 0 ? [newMacroGoalMeal(1)] : day.meals,
})

export const addMacroGoalMeal = (day: MacroGoalDay): MacroGoalDay => ({
  ...day,
  meals: [...day.meals, newMacroGoalMeal(day.meals.length + 1)],
})

/**
 * Unlike days, the last meal can go too, which leaves the day with an empty list.
 */
export const removeMacroGoalMeal = (day: MacroGoalDay, mealId: string): MacroGoalDay => ({
  ...day,
  meals: day.meals.filter(({ id }) => id !== mealId),
})

export const restoreMacroGoalMeal = (day: MacroGoalDay, meal: MacroGoalMeal, position: number): MacroGoalDay => ({
  ...day,
  meals: day.meals.toSpliced(position, 0, meal),
})

/** The meal takes the place of the other one. */
export const moveMacroGoalMeal = (day: MacroGoalDay, mealId: string, overId: string): MacroGoalDay => ({
  ...day,
  meals: moveOnto(day.meals, mealId, overId),
})

export const changeMacroGoalMeal = (
  day: MacroGoalDay,
  mealId: string,
  change: (meal: MacroGoalMeal) => MacroGoalMeal,
): MacroGoalDay => ({ ...day, meals: day.meals.map((meal) => (meal.id === mealId ? change(meal) : meal)) })

/** What the meals of the day add up to. */
export function mealTotals({ meals }: MacroGoalDay): Macros {
  // Carbs are added as stored, without fibre, so the total still has to be put on the display
  // basis before it is shown.
  const sum = (macro: keyof Macros) => meals.reduce((total, meal) => total + (meal[macro] ?? 0), 0)
  return {
    calories: sum('calories'),
    protein: sum('protein'),
    carbs: sum('carbs'),
    fats: sum('fats'),
    fiber: sum('fiber'),
  }
}
