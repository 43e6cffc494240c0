import { moveWithin } from '@/lib/base/lists'
import {
  type EditorPlan,
  type MealBlock,
  newMealBlock,
  newMealOption,
  newPlanDay,
  type OptionLabel,
} from './editorPlan'
import { getEnabledOptions, moveOption as moveOptionOf, nextOptionKey, optionNameOf, removeOption } from './mealOptions'
import { cloneDay, copyMealBlock } from './planConverters'
import {
  changeDay,
  changeMeal,
  changeMeals,
  changeOption,
  type MealPlace,
  type OptionPlace,
  renumberDays,
  withDays,
} from './planPlaces'

/*
 * What a coach can do to the days, meals and options of a structured plan, on the canvas and on a phone alike; for their
 * foods see `lineOperations.ts`. An edit that doesn't apply gives null.
 */

// Days

export function addPlanDay(plan: EditorPlan): { plan: EditorPlan; dayIndex: number } {
  const dayIndex = plan.days.length
  return { plan: withDays(plan, [...plan.days, newPlanDay(plan.id, dayIndex)]), dayIndex }
}

/** The copy stands right after its day. */
export function duplicateDay(plan: EditorPlan, index: number): { plan: EditorPlan; dayIndex: number } | null {
  const day = plan.days[index]
  if (!day) return null
  const copy = cloneDay(day, index + 1, `${day.dayName} (Copy)`)
  return { plan: withDays(plan, renumberDays(plan.days.toSpliced(index + 1, 0, copy))), dayIndex: index + 1 }
}

/** A plan keeps its last day. */
export const deleteDay = (plan: EditorPlan, index: number): EditorPlan | null =>
  plan.days.length > 1 && plan.days[index] ? withDays(plan, renumberDays(plan.days.toSpliced(index, 1))) : null

export const renameDay = (plan: EditorPlan, index: number, dayName: string): EditorPlan | null =>
  changeDay(plan, index, (day) => (day.dayName === dayName ? null : { ...day, dayName }))

// Meals

export function addPlanMeal(
  plan: EditorPlan,
  dayIndex: number,
  fields: Partial<MealBlock> = {},
): { plan: EditorPlan; meal: MealBlock } | null {
  const day = plan.days[dayIndex]
  if (!day) return null
  const meal = { ...newMealBlock(day.id, day.mealBlocks.length), ...fields }
  return { plan: changeMeals(plan, dayIndex, (meals) => [...meals, meal])!, meal }
}

export const updateMeal = (plan: EditorPlan, place: MealPlace, fields: Partial<MealBlock>): EditorPlan | null =>
  changeMeal(plan, place, (meal) => ({ ...meal, ...fields }))

export const deleteMeal = (plan: EditorPlan, { day, meal }: MealPlace): EditorPlan | null =>
  changeMeals(plan, day, (meals) => (meals[meal] ? meals.toSpliced(meal, 1) : null))

/** Where it was; null when its day is gone. */
export const restoreMeal = (plan: EditorPlan, dayId: string, meal: MealBlock, position: number): EditorPlan | null =>
  changeMeals(
    plan,
    plan.days.findIndex(({ id }) => id === dayId),
    (meals) => meals.toSpliced(position, 0, meal),
  )

export const moveMeal = (plan: EditorPlan, { day, meal: from }: MealPlace, to: number): EditorPlan | null =>
  changeMeals(plan, day, (meals) => moveWithin(meals, from, to))

/** The copy stands right after its meal. */
export function duplicateMeal(plan: EditorPlan, place: MealPlace): { plan: EditorPlan; meal: MealBlock } | null {
  const day = plan.days[place.day]
  const source = day?.mealBlocks[place.meal]
  if (!day || !source) return null
  const meal = copyMealBlock(source, day.id, place.meal + 1, `${source.mealName} (Copy)`)
  return { plan: changeMeals(plan, place.day, (meals) => meals.toSpliced(place.meal + 1, 0, meal))!, meal }
}

// Options

export function addOption(plan: EditorPlan, place: MealPlace): { plan: EditorPlan; key: OptionLabel } | null {
  const meal = plan.days[place.day]?.mealBlocks[place.meal]
  const key = meal && nextOptionKey(meal)
  if (!key) return null
  const changed = changeMeal(plan, place, (old) => ({
    ...old,
    optionsEnabled: { ...old.optionsEnabled, [key]: true },
    // An option that was switched off may still be there under this letter.
    options: [...old.options.filter((option) => option.optionKey !== key), newMealOption(old.id, key)],
  }))
  return changed && { plan: changed, key }
}

export interface OptionRemoval {
  plan: EditorPlan
  /** The letter that the option shown before has now. */
  activeKey: OptionLabel
  /** The meal's last option stays, empty. */
  cleared: boolean
  removedName: string
}

export function deleteOption(plan: EditorPlan, place: OptionPlace, activeKey: OptionLabel): OptionRemoval | null {
  const meal = plan.days[place.day]?.mealBlocks[place.meal]
  if (!meal) return null
  const removedName = optionNameOf(meal, place.option)
  if (getEnabledOptions(meal).length <= 1) {
    const cleared = clearOption(plan, place)
    return cleared && { plan: cleared, activeKey: place.option, cleared: true, removedName }
  }
  const rest = removeOption(meal, place.option)
  const changed = rest && updateMeal(plan, place, rest)
  return changed && { plan: changed, activeKey: keyAfter(meal, activeKey, rest), cleared: false, removedName }
}

const clearOption = (plan: EditorPlan, place: OptionPlace) =>
  changeMeal(plan, place, (meal) => {
    if (!meal.options.some((option) => option.optionKey === place.option)) return null
    const { [place.option]: _, ...optionNames } = meal.optionNames ?? {}
    const options = meal.options.map((option) =>
      option.optionKey === place.option ? { ...option, ingredients: [], notesToClient: undefined } : option,
    )
    return { ...meal, options, optionNames }
  })

/** The new letter of the option that had this one; A when it is gone. */
function keyAfter(before: MealBlock, key: OptionLabel, { options }: Pick<MealBlock, 'options'>): OptionLabel {
  const id = before.options.find((option) => option.optionKey === key)?.id
  return options.find((option) => option.id === id)?.optionKey ?? 'A'
}

/** Moves an option to a slot between the others. The one shown before stays shown, under its new letter. */
export function moveOption(
  plan: EditorPlan,
  place: OptionPlace,
  slot: number,
  activeKey: OptionLabel,
): { plan: EditorPlan; activeKey: OptionLabel } | null {
  const meal = plan.days[place.day]?.mealBlocks[place.meal]
  const moved = meal && moveOptionOf(meal, place.option, slot)
  const changed = moved && updateMeal(plan, place, moved)
  return changed ? { plan: changed, activeKey: keyAfter(meal, activeKey, moved) } : null
}

export const setOptionNotes = (plan: EditorPlan, place: OptionPlace, notes: string): EditorPlan | null =>
  changeOption(plan, place, (option) => ({ ...option, notesToClient: notes || undefined }))

/** Without a name of its own the option goes by its letter. */
export const renameOption = (plan: EditorPlan, place: OptionPlace, name: string): EditorPlan | null =>
  changeMeal(plan, place, (meal) => {
    const { [place.option]: _, ...others } = meal.optionNames ?? {}
    const newName = name.trim()
    const isOwn = newName !== '' && newName !== `Option ${place.option}`
    return { ...meal, optionNames: isOwn ? { ...others, [place.option]: newName } : others }
  })
