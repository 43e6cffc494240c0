import { useCallback, useEffect, useEffectEvent, useMemo, useState } from 'react'
import { toast } from '@/hooks/toast'
import { pluralize } from '@/lib/base/text'
import type { OptionLabel } from '@/lib/nutrition/editorPlan'
import { optionNameOf } from '@/lib/nutrition/mealOptions'
import { type FoodLookup, missingIngredients, type RecipeInput, recipeServingLines } from '@/lib/nutrition/recipeInput'
import type { PlanActions } from './usePlanDayMealActions'

/** An option of a meal of the day shown; a recipe without one becomes a meal of its own. */
export interface RecipeTarget {
  mealId: string
  option: OptionLabel
  position?: number
}

interface RecipeAddition {
  recipe: RecipeInput
  target: RecipeTarget | null
}

interface RecipeAddingOptions {
  actions: PlanActions
  /** Position of the day shown. */
  dayIndex: number
  findFood: FoodLookup
  isLoadingFoods: boolean
  onMealAdded: (mealId: string) => void
  /** The plan is one recipe: what joins it belongs to its lines and its instructions. */
  isRecipe: boolean
}

/**
 * Adds recipes to a plan, one after another: each waits for its foods to load, and then asks whether to fit its macros,
 * until the coach doesn't want to be asked again.
 */
export function useRecipeAdding(options: RecipeAddingOptions) {
  const { actions, dayIndex, findFood, isLoadingFoods } = options
  const [queue, setQueue] = useState<RecipeAddition[]>([])
  const [skipsQuestion, setSkipsQuestion] = useState(false)
  const next = queue[0]
  const lines = useMemo(() => (next ? recipeServingLines(next.recipe, findFood) : []), [next, findFood])
  const isWaiting = Boolean(next) && isLoadingFoods && missingIngredients(next!.recipe, findFood).length > 0
  const isAsking = Boolean(next) && !isWaiting && !skipsQuestion && lines.length > 0

  const addRecipe = useCallback(
    (recipe: RecipeInput, target: RecipeTarget | null = null) =>
      setQueue((waiting) => [...waiting, { recipe, target }]),
    [],
  )
  /** Only once, though the dialog also closes when it has been answered. */
  const drop = () => setQueue((waiting) => (waiting[0] === next ? waiting.slice(1) : waiting))

  const mealIndexOf = ({ mealId }: RecipeTarget) =>
    actions.currentPlan().days[dayIndex]?.mealBlocks.findIndex((meal) => meal.id === mealId) ?? -1

  function wordsFor(target: RecipeTarget | null) {
    const meal = target && actions.currentPlan().days[dayIndex]?.mealBlocks[mealIndexOf(target)]
    if (!target || !meal) return { destinationLabel: 'as a meal', confirmLabel: 'Add meal' }
    return {
      destinationLabel: options.isRecipe
        ? 'to this recipe'
        : `to ${meal.mealName} · ${optionNameOf(meal, target.option)}`,
      confirmLabel: 'Add recipe',
    }
  }

  const instructionsLabel = options.isRecipe ? "this recipe's own" : undefined
  // biome-ignore lint/correctness/useExhaustiveDependencies: the same object for as long as it is asked
  const question = useMemo(
    () => (isAsking ? { recipeName: next!.recipe.name, lines, instructionsLabel, ...wordsFor(next!.target) } : null),
    [isAsking, next, lines],
  )

  function insert({ recipe, target }: RecipeAddition, quantities?: number[]): number {
    const { isRecipe } = options
    const given = isRecipe ? { ...recipe, instructions: null } : recipe
    const count = target
      ? actions.insertRecipe(mealIndexOf(target), target.option, given, findFood, {
          quantities,
          position: target.position,
        })
      : addAsMeal(given, quantities)
    if (isRecipe && count > 0 && recipe.instructions) actions.appendRecipeInstructions(recipe)
    return count
  }

  function addAsMeal(recipe: RecipeInput, quantities?: number[]): number {
    const added = actions.addRecipeAsMeal(recipe, findFood, { quantities })
    if (added) options.onMealAdded(added.meal.id)
    return added?.added ?? 0
  }

  function finish(quantities?: number[]) {
    if (!next) return
    const count = insert(next, quantities)
    drop()
    const { name } = next.recipe
    const missing = missingIngredients(next.recipe, findFood)
    if (count > 0 || !next.target) {
      toast.success(`Added "${name}" (${pluralize(count, 'ingredient')}, ${quantities ? 'adapted' : '1 serving'})`)
    }
    if (missing.length > 0) {
      toast.warning(`Some foods of "${name}" were not found`, { description: `Left out: ${missing.join(', ')}` })
    } else if (count === 0 && next.target) {
      toast.warning(`"${name}" has no ingredients to add`)
    }
  }

  const addUnasked = useEffectEvent(() => finish())
  const needsNoAnswer = Boolean(next) && !isWaiting && !isAsking
  // biome-ignore lint/correctness/useExhaustiveDependencies: each recipe is added once
  useEffect(() => {
    if (needsNoAnswer) addUnasked()
  }, [needsNoAnswer, next])

  return {
    addRecipe,
    isWaiting,
    /** What the question about fitting shows while it is open. */
    question,
    answer(quantities: number[] | undefined, dontAskAgain: boolean) {
      if (dontAskAgain) setSkipsQuestion(true)
      finish(quantities)
    },
    cancel: drop,
  }
}
