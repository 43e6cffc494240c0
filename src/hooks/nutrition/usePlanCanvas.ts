/*
 * Brings a plan's foods, folded meals, edits and recipe adding together for the canvas, and keeps
 * what belongs to the screen alone: the day shown, the active meal and the option chosen for each
 * meal. The plan stays with the host. A handler calls an action, the action passes a new plan to
 * the host, and the handler then moves the selection or shows a toast by what the action returned.
 * The handlers read changing values through a ref, so they needn't be made anew when the plan
 * changes.
 */
import { useCallback, useMemo, useState } from 'react'
import { useUndoToast } from '@/hooks/editing/useUndoToast'
import { toast } from '@/hooks/toast'
import { useLatest } from '@/hooks/useLatest'
import type { BuilderFood, BuilderRecipe, SidebarItem } from '@/lib/nutrition/builderFoods'
import {
  type EditorPlan,
  type EditorPlanDay,
  type MealBlock,
  newPlanDay,
  type OptionLabel,
} from '@/lib/nutrition/editorPlan'
import { getActiveOption, isEmptyMeal } from '@/lib/nutrition/mealOptions'
import { type LibraryDrop, sidebarRecipe } from '@/lib/nutrition/planDrag'
import { normalizeRecipeInput, type RecipeInput } from '@/lib/nutrition/recipeInput'
import { useCanvasFoods } from './useCanvasFoods'
import { useCollapsedMeals } from './useCollapsedMeals'
import { usePlanDayMealActions } from './usePlanDayMealActions'
import { useRecipeAdding } from './useRecipeAdding'

interface PlanCanvasOptions {
  plan: EditorPlan
  onPlanChange: (plan: EditorPlan) => void
  /**
   * For a plan with a single meal: a library recipe joins that meal, and a food added while there
   * is none starts it.
   */
  singleItemMode: boolean
  /**
   * Names the stored folds; the plan's id is used without it.
   */
  persistKey?: string
  /**
   * Read at the first render only: a later value doesn't switch the day.
   */
  firstDayId?: string | null
}

/** The state of the structured canvas: what is shown of the plan, and everything that can be done from there. */
export function usePlanCanvas({ plan, onPlanChange, singleItemMode, persistKey, firstDayId }: PlanCanvasOptions) {
  // The actions below get this plan too, so a day filled in for an empty plan is part of the first
  // change that the host receives.
  const workingPlan = useWorkingPlan(plan)
  const { days } = workingPlan
  const foods = useCanvasFoods(workingPlan)
  const { findFood, library } = foods

  // This is -1 when no day has that id, which the limits below turn into the first day.
  const [dayPosition, setDayPosition] = useState(() => days.findIndex(({ id }) => id === firstDayId))
  // The position may point past the days after a deletion: of three days, 5 gives index 2 and -1
  // gives 0. The working plan has at least one day, so there is always an active one.
  const dayIndex = Math.max(0, Math.min(dayPosition, days.length - 1))
  const activeDay = days[dayIndex]!
  const [activeMealId, setActiveMealId] = useState<string | null>(null)
  const [selectedOptions, setSelectedOptions] = useState<Record<string, OptionLabel>>({})
  const { collapsedMealIds, setMealsCollapsed } = useCollapsedMeals(persistKey ?? workingPlan.id)

  // The letter comes from the option that is found, not from the stored choice. A meal without a
  // choice is asked for "A".
  const optionOfMeal = useCallback(
    (meal: MealBlock): OptionLabel => getActiveOption(meal, selectedOptions[meal.id] ?? 'A')?.optionKey ?? 'A',
    [selectedOptions],
  )

  const actions = usePlanDayMealActions(workingPlan, onPlanChange, dayIndex, findFood)
  const recipes = useRecipeAdding({
    actions,
    dayIndex,
    findFood,
    isLoadingFoods: library.isHydratingFoods,
    onMealAdded: setActiveMealId,
    isRecipe: singleItemMode,
  })
  const { addRecipe } = recipes

  const target = addTargetOf(activeDay, activeMealId, optionOfMeal)
  const latest = useLatest({ dayIndex, optionOfMeal, target, setMealsCollapsed, singleItemMode })
  const offerUndo = useUndoToast()

  // The same functions throughout: what a key typed in one line doesn't concern isn't rendered again.
  const canvas = useMemo(() => {
    // Reads the actions' plan instead of the rendered one, so it also sees an edit made a moment
    // before in the same handler.
    const mealAt = (index: number) => actions.currentPlan().days[latest.current.dayIndex]?.mealBlocks[index]

    function selectOption(mealId: string, key: OptionLabel) {
      setActiveMealId(mealId)
      setSelectedOptions((selected) => ({ ...selected, [mealId]: key }))
    }

    const collapse = (mealIds: string[], isCollapsed: boolean) =>
      latest.current.setMealsCollapsed(actions.currentPlan(), mealIds, isCollapsed)

    function addMeal() {
      const meal = actions.addMeal()
      if (meal) setActiveMealId(meal.id)
      return meal
    }

    function startMealWith(food: BuilderFood) {
      // Only reached when the day has no meals, so the new meal is at index 0. The food can join
      // it at once because the actions already work on the plan with that meal.
      if (addMeal() && actions.addFood(0, 'A', food)) toast.success(`Created meal with "${food.name}"`)
    }

    /** A recipe of the library becomes a meal. Where there is only one meal, it joins that. */
    function addLibraryRecipe(recipe: RecipeInput) {
      const meal = latest.current.singleItemMode ? mealAt(0) : undefined
      addRecipe(recipe, meal ? { mealId: meal.id, option: latest.current.optionOfMeal(meal) } : null)
    }

    return {
      selectOption,
      activateMeal: setActiveMealId,
      collapse,

      addDay: () => setDayPosition(actions.addDay()),
      // Null means that nothing was duplicated, and the shown day stays.
      duplicateDay: (index: number) => setDayPosition(actions.duplicateDay(index) ?? latest.current.dayIndex),
      deleteDay(index: number) {
        const active = latest.current.dayIndex
        // Deleting a day before the shown one moves that one down: with index 2 shown, deleting 0
        // makes it 1. If the shown day itself goes, the position stays and the next day takes its
        // place, or the last one if there is no next.
        if (actions.deleteDay(index) && index < active) setDayPosition(active - 1)
      },

      addMeal,
      /** At once, however full it is: a slip of the hand is taken back. */
      deleteMeal(mealIndex: number) {
        // Meal and day are read before the deletion, as the undo needs both.
        const meal = mealAt(mealIndex)
        const day = actions.currentPlan().days[latest.current.dayIndex]
        // An empty meal goes without an offer of undo.
        if (!meal || !day || !actions.deleteMeal(mealIndex) || isEmptyMeal(meal)) return
        // The day is named by its id because another one may be shown, or the days may have moved,
        // by the time of the undo.
        offerUndo(`Deleted ${meal.mealName || 'the meal'}`, () => actions.restoreMeal(day.id, meal, mealIndex))
      },
      addOption(mealIndex: number) {
        const key = actions.addOption(mealIndex)
        const meal = mealAt(mealIndex)
        if (key && meal) selectOption(meal.id, key)
      },
      deleteOption(mealIndex: number, key: OptionLabel) {
        const meal = mealAt(mealIndex)
        // The action is told which option is shown now and answers with the letter to show
        // afterwards, since the one shown may be the one that goes.
        const removal = meal && actions.deleteOption(mealIndex, key, latest.current.optionOfMeal(meal))
        if (!removal) return
        selectOption(meal.id, removal.activeKey)
        toast.success(`${removal.cleared ? 'Cleared' : 'Deleted'} ${removal.removedName}`)
      },
      moveOption(mealIndex: number, key: OptionLabel, slot: number) {
        const meal = mealAt(mealIndex)
        // Letters follow the order of the options, so the option that was shown may have another
        // letter after the move. Selecting the returned one keeps it in view.
        const activeKey = meal && actions.moveOption(mealIndex, key, slot, latest.current.optionOfMeal(meal))
        if (activeKey) selectOption(meal.id, activeKey)
      },

      addRecipe,
      addRecipeAsMeal: addLibraryRecipe,

      /** Something of the library was dropped on the option of a meal that is shown. */
      dropOnMeal(mealIndex: number, drop: LibraryDrop, position?: number) {
        const meal = mealAt(mealIndex)
        if (!meal) return
        // The drop goes to the option in view; a meal's other options stay as they are.
        const option = latest.current.optionOfMeal(meal)
        if ('recipe' in drop) addRecipe(drop.recipe, { mealId: meal.id, option, position })
        else if (actions.addFood(mealIndex, option, drop.food, position)) {
          toast.success(`Added "${drop.food.name}" to ${meal.mealName}`)
        }
      },
      dropOnEmptyDay: (drop: LibraryDrop) =>
        'recipe' in drop ? addLibraryRecipe(drop.recipe) : startMealWith(drop.food),

      /** May come minutes later, when a product has been checked: it joins the plan as it is then. */
      onAddFood(food: BuilderFood) {
        const { target } = latest.current
        // A recipe has one meal, and no other way to go on.
        if (!target && latest.current.singleItemMode) return startMealWith(food)
        if (!target) return toast.error('Add a meal first')
        const { meal, mealIndex, option } = target
        actions.addFood(mealIndex, option, food)
        // A folded meal is opened, so that the new food can be seen.
        collapse([meal.id], false)
        toast.success(`Added "${food.name}" to ${targetLabel(target)}`)
      },
      onAddRecipe: (recipe: BuilderRecipe) => addLibraryRecipe(normalizeRecipeInput(recipe)),
      onAddSidebarItem: (item: SidebarItem) => addLibraryRecipe(sidebarRecipe(item)),
    }
  }, [actions, addRecipe, latest, offerUndo])

  return {
    plan: workingPlan,
    ...foods,
    dayIndex,
    activeDay,
    setActiveDay: setDayPosition,
    activeMealId,
    optionOfMeal,
    collapsedMealIds,
    target,
    actions,
    canvas,
    recipes,
  }
}

export type PlanCanvas = ReturnType<typeof usePlanCanvas>
export type CanvasHandlers = PlanCanvas['canvas']

/** A plan without days is shown with one, which the host gets with the first change. */
function useWorkingPlan(plan: EditorPlan): EditorPlan {
  // Made once and kept: a new day in each render would have a new identity every time, and the
  // actions would lose track of it before the first change.
  const [firstDay] = useState(() => newPlanDay(plan.id, 0))
  return useMemo(() => (plan.days.length > 0 ? plan : { ...plan, days: [firstDay] }), [plan, firstDay])
}

/** Where the library's "+" puts a food: the active meal, else the first of the day. */
function addTargetOf(day: EditorPlanDay, activeMealId: string | null, optionOfMeal: (meal: MealBlock) => OptionLabel) {
  // No active meal, or one of another day, gives -1 and so index 0. On a day without meals nothing
  // is there either, and the target is null.
  const mealIndex = Math.max(
    0,
    day.mealBlocks.findIndex((meal) => meal.id === activeMealId),
  )
  const meal = day.mealBlocks[mealIndex]
  return meal ? { meal, mealIndex, option: optionOfMeal(meal) } : null
}

/** "Lunch", "Lunch (Option B)" */
export const targetLabel = ({ meal, option }: { meal: MealBlock; option: OptionLabel }) =>
  `${meal.mealName || 'this meal'}${option === 'A' ? '' : ` (Option ${option})`}`
