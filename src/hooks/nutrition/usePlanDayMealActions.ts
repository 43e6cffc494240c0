/*
 * Offers every edit of a plan as a method that takes positions, and sends the outcome to the host.
 * The methods share one path: read the newest plan from a ref, let an operation derive another
 * plan from it, and commit that if it differs. Commit writes the ref first and calls the host
 * second, so edits that follow each other without a render build on one another. Each render puts
 * the host's own plan back into the ref, so a change that the host doesn't adopt is lost by then.
 */
import { useLayoutEffect, useMemo, useRef } from 'react'
import type { BuilderFood } from '@/lib/nutrition/builderFoods'
import type {
  EditorPlan,
  IngredientLine,
  LineAlternative,
  MealBlock,
  OptionLabel,
  PlanMetadata,
} from '@/lib/nutrition/editorPlan'
import * as lineOperations from '@/lib/nutrition/lineOperations'
import * as operations from '@/lib/nutrition/planOperations'
import { appendInstructions, type FoodLookup, type RecipeInput } from '@/lib/nutrition/recipeInput'

interface Editing {
  plan: EditorPlan
  onPlanChange: (plan: EditorPlan) => void
  /** The day that meals, options and lines are those of. */
  day: number
  /**
   * Taken from the newest render: a food created just now is only found through it after the next
   * one.
   */
  findFood: FoodLookup
}

export type PlanActions = ReturnType<typeof planActions>

/**
 * What a coach can do to a plan whose days are shown one at a time, by position. The object stays the same between
 * renders and works on the newest plan, also when it is called long after the render that gave it.
 */
export function usePlanDayMealActions(
  plan: EditorPlan,
  onPlanChange: (plan: EditorPlan) => void,
  day: number,
  findFood: FoodLookup,
): PlanActions {
  const newest = useRef<Editing>({ plan, onPlanChange, day, findFood })
  // Without a dependency list this runs after every render that reaches the page, before the
  // browser paints, so the ref isn't written while rendering.
  useLayoutEffect(() => {
    newest.current = { plan, onPlanChange, day, findFood }
  })
  // The ref is the same object for the life of the component, so the actions need making only
  // once.
  return useMemo(() => planActions(newest), [])
}

function planActions(newest: { current: Editing }) {
  /** Whether anything changed. */
  function commit(plan: EditorPlan | null | undefined): boolean {
    const { current } = newest
    // Identity decides: null or the very same plan counts as no change and the host isn't called.
    // A new object with equal contents does count, so renaming a plan to the title it has still
    // reaches the host.
    if (!plan || plan === current.plan) return false
    // A second edit may come before the host has rendered the first.
    newest.current = { ...current, plan }
    // The ref is already up to date here: if the host reads currentPlan during this call, it gets
    // the new plan.
    current.onPlanChange(plan)
    return true
  }

  /** What came of it besides the plan; null when nothing changed. */
  const commitWith = <Result extends { plan: EditorPlan }>(result: Result | null): Result | null =>
    result && commit(result.plan) ? result : null

  // The day is looked up when an action is called, so a late call applies to the day shown by
  // then. An action that must stick to one day needs its id, as restoreMeal does.
  const mealAt = (meal: number) => ({ day: newest.current.day, meal })
  const optionAt = (meal: number, option: OptionLabel) => ({ ...mealAt(meal), option })
  const lineAt = (meal: number, option: OptionLabel, line: number) => ({ ...optionAt(meal, option), line })
  // A function, not a value, because a commit replaces the plan in the ref.
  const plan = () => newest.current.plan

  return {
    currentPlan: plan,

    renamePlan: (title: string) => commit({ ...plan(), title, updatedAt: new Date() }),
    // Fields that aren't given keep their values; one given as undefined overwrites.
    updateMetadata: (fields: Partial<PlanMetadata>) =>
      commit({ ...plan(), metadata: { ...plan().metadata, ...fields } }),
    /** For a plan that is itself a recipe. */
    appendRecipeInstructions: (recipe: RecipeInput) => {
      const { metadata } = plan()
      // The recipe's instructions join those of the plan, and the flag says whether there are any
      // yet.
      const instructions = appendInstructions(metadata?.instructions, recipe, Boolean(metadata?.instructions))
      return commit({ ...plan(), metadata: { ...metadata, instructions } })
    },

    // Counts on a new plan with every call: there is no answer for a day that couldn't be added,
    // and a null would throw here.
    addDay: () => commitWith(operations.addPlanDay(plan()))!.dayIndex,
    duplicateDay: (day: number) => commitWith(operations.duplicateDay(plan(), day))?.dayIndex ?? null,
    deleteDay: (day: number) => commit(operations.deleteDay(plan(), day)),
    renameDay: (day: number, name: string) => commit(operations.renameDay(plan(), day, name)),

    addMeal: () => commitWith(operations.addPlanMeal(plan(), newest.current.day))?.meal ?? null,
    updateMeal: (meal: number, fields: Partial<MealBlock>) =>
      commit(operations.updateMeal(plan(), mealAt(meal), fields)),
    deleteMeal: (meal: number) => commit(operations.deleteMeal(plan(), mealAt(meal))),
    // Finds the day by id, not by the day shown, since an undo can come after the coach has moved
    // on.
    restoreMeal: (dayId: string, meal: MealBlock, position: number) =>
      commit(operations.restoreMeal(plan(), dayId, meal, position)),
    // Both positions are within the shown day: a meal can't change days this way.
    moveMeal: (from: number, to: number) => commit(operations.moveMeal(plan(), mealAt(from), to)),
    duplicateMeal: (meal: number) => commitWith(operations.duplicateMeal(plan(), mealAt(meal)))?.meal ?? null,

    addOption: (meal: number) => commitWith(operations.addOption(plan(), mealAt(meal)))?.key ?? null,
    // Gives the whole result, as the caller needs the letter to show next, the removed name and
    // whether the option was only cleared. Null means that nothing changed.
    deleteOption: (meal: number, key: OptionLabel, activeKey: OptionLabel) =>
      commitWith(operations.deleteOption(plan(), optionAt(meal, key), activeKey)),
    /** The letter under which the option shown before is found now. */
    moveOption: (meal: number, key: OptionLabel, slot: number, activeKey: OptionLabel) =>
      commitWith(operations.moveOption(plan(), optionAt(meal, key), slot, activeKey))?.activeKey ?? null,
    renameOption: (meal: number, key: OptionLabel, name: string) =>
      commit(operations.renameOption(plan(), optionAt(meal, key), name)),
    setOptionNotes: (meal: number, key: OptionLabel, notes: string) =>
      commit(operations.setOptionNotes(plan(), optionAt(meal, key), notes)),

    // Null when nothing was added, which callers use to hold back their message of success.
    addFood: (meal: number, key: OptionLabel, food: BuilderFood, position?: number) =>
      commitWith(lineOperations.addFood(plan(), optionAt(meal, key), food, position))?.line ?? null,
    addIngredient: (meal: number, key: OptionLabel) =>
      commit(lineOperations.addIngredient(plan(), optionAt(meal, key))),
    // The operation gets the lookup along with the change, so that it can find foods by id.
    updateIngredient: (meal: number, key: OptionLabel, line: number, change: Partial<IngredientLine>) =>
      commit(lineOperations.updateIngredient(plan(), lineAt(meal, key, line), change, newest.current.findFood)),
    deleteIngredient: (meal: number, key: OptionLabel, line: number) =>
      commit(lineOperations.deleteIngredient(plan(), lineAt(meal, key, line))),
    // Takes a food's id instead of a position, so it isn't tied to the shown day.
    replaceFood: (foodId: string, food: BuilderFood) => commit(lineOperations.replaceFood(plan(), foodId, food)),
    // The start is a full line position, the end only an index within the same option.
    reorderIngredients: (meal: number, key: OptionLabel, from: number, to: number) =>
      commit(lineOperations.reorderIngredients(plan(), lineAt(meal, key, from), to)),

    /** How many foods the recipe brought. */
    insertRecipe: (
      meal: number,
      key: OptionLabel,
      recipe: RecipeInput,
      findFood: FoodLookup = newest.current.findFood,
      more: { quantities?: number[]; position?: number } = {},
    ) =>
      commitWith(lineOperations.insertRecipe(plan(), optionAt(meal, key), recipe, { findFood, ...more }))?.added ?? 0,
    // The default lookup is read at each call. A caller with foods that the newest render doesn't
    // know yet can pass its own. The meal goes into the shown day, and the whole result comes
    // back, or null.
    addRecipeAsMeal: (
      recipe: RecipeInput,
      findFood: FoodLookup = newest.current.findFood,
      more: { quantities?: number[] } = {},
    ) => commitWith(lineOperations.addRecipeAsMeal(plan(), newest.current.day, recipe, { findFood, ...more })),

    addAlternative: (meal: number, key: OptionLabel, line: number, food: BuilderFood) =>
      commit(lineOperations.addAlternative(plan(), lineAt(meal, key, line), food)),
    updateAlternative: (
      meal: number,
      key: OptionLabel,
      line: number,
      alternative: number,
      change: Partial<LineAlternative>,
    ) =>
      commit(
        lineOperations.updateAlternative(
          plan(),
          { ...lineAt(meal, key, line), alternative },
          change,
          newest.current.findFood,
        ),
      ),
    deleteAlternative: (meal: number, key: OptionLabel, line: number, alternative: number) =>
      commit(lineOperations.deleteAlternative(plan(), { ...lineAt(meal, key, line), alternative })),
  }
}
