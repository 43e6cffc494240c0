/*
 * Lets the user search foods, recipes and recently used foods and hands the choice to the parent,
 * without changing a plan itself. One search text, trimmed and debounced, feeds whichever of the
 * three tabs is open. Foods and recipes come from hooks, recent foods from a prop, and a food is
 * passed on in the builder's shape. A recipe may have to wait: it is handed over together with a
 * look-up for its foods, so a tap during loading is remembered and carried out once the foods are
 * there.
 */
import { ChefHat, Plus } from 'lucide-react'
import { useEffect, useEffectEvent, useMemo, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Chip } from '@/components/ui/Chip'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import { MobileSearchField } from '@/components/ui/phone/MobileSearchField'
import { releaseKeyboardInput } from '@/components/ui/phone/phoneKeyboard'
import { SheetRow } from '@/components/ui/phone/SheetRow'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { Spinner } from '@/components/ui/Spinner'
import { useFoodPickerSearch, useHydratedFoods } from '@/hooks/foods/useFoods'
import { useRecipes } from '@/hooks/nutrition/useRecipes'
import { useDebounced } from '@/hooks/useDebounced'
import type { DialogProps } from '@/hooks/useDialog'
import { formatInt } from '@/lib/base/formats'
import { matchesSearch } from '@/lib/base/search'
import { type BuilderFood, toBuilderFood } from '@/lib/nutrition/builderFoods'
import { defaultServingFor, defaultServingLabel } from '@/lib/nutrition/defaultServing'
import type { OptionLabel } from '@/lib/nutrition/editorPlan'
import { computeLineMacros } from '@/lib/nutrition/lineMacros'
import { FOOD_PICKER_LIMIT } from '@/lib/nutrition/planLookups'
import { type FoodLookup, normalizeRecipeInput, type RecipeInput } from '@/lib/nutrition/recipeInput'
import type { Recipe } from '@/lib/nutrition/recipes'

export interface FoodPickerSheetProps extends DialogProps {
  /** A swap is one food; otherwise several can be added in a row. */
  mode: 'food' | 'alternative'
  /**
   * Used in the subtitle only, as is optionKey; where a pick ends up is decided by the parent.
   */
  mealName: string
  optionKey: OptionLabel
  recentFoods: BuilderFood[]
  onPickFood: (food: BuilderFood) => void
  /** Recipes are offered only with it. It gets a look-up that knows the recipe's foods. */
  onPickRecipe?: (recipe: RecipeInput, findFood: FoodLookup) => void
}

type PickerTab = 'foods' | 'recipes' | 'recent'

/**
 * The query follows the typing after a pause of 250 ms, so a quickly typed word leads to one
 * search instead of one per letter.
 */
const SEARCH_PAUSE_MS = 250
const SEARCHED_FOODS = 30
/** By then the sheet's own field has taken the keyboard over. */
const KEYBOARD_TAKEN_MS = 300

/** Finds a food or a recipe for a meal. Each opening starts anew. */
export const FoodPickerSheet = resetOnClose(PickerSheet)

function PickerSheet(props: FoodPickerSheetProps) {
  const { open, onOpenChange, mode, mealName, optionKey, recentFoods, onPickRecipe } = props
  const [search, setSearch] = useState('')
  // Trimming comes before the debounce, so a space typed at the end leaves the query as it was.
  const query = useDebounced(search.trim(), SEARCH_PAUSE_MS)
  const [tab, setTab] = useState<PickerTab>('foods')
  // Runs once per mount. The opener calls keepKeyboardOpen just before it shows this sheet, and
  // this is the other half of that pair. The clean-up cancels the timer if the sheet unmounts
  // within the 300 ms.
  useEffect(() => {
    const timer = setTimeout(releaseKeyboardInput, KEYBOARD_TAKEN_MS)
    return () => clearTimeout(timer)
  }, [])

  // An alternative closes the sheet after one pick. In food mode it stays open for the next pick
  // until Done or another way of closing it.
  function pickFood(food: BuilderFood) {
    props.onPickFood(food)
    if (mode === 'alternative') onOpenChange(false)
  }

  // The mode is checked too, because a parent may pass onPickRecipe in both modes, and a recipe
  // can't stand in for a single food.
  const offersRecipes = mode === 'food' && onPickRecipe !== undefined
  // The cast keeps the pair a tuple; inside the conditional spread it would otherwise widen to an
  // array of strings.
  const tabs: [PickerTab, string][] = [
    ['foods', 'Foods'],
    ...(offersRecipes ? [['recipes', 'Recipes'] as [PickerTab, string]] : []),
    ['recent', 'Recent'],
  ]
  // Filtered by the same debounced query as the other tabs. The cut to FOOD_PICKER_LIMIT comes
  // later, at rendering, so it counts matches and not foods that were filtered out.
  const recent = recentFoods.filter((food) => matchesSearch(query, food.name))
  return (
    <BottomSheet
      open={open}
      onOpenChange={onOpenChange}
      height="full"
      autoFocusSearch
      title={mode === 'food' ? 'Add food' : 'Add alternative'}
      subtitle={`→ ${mealName} · Option ${optionKey}`}
      action={
        <Button variant="ghost" onClick={() => onOpenChange(false)}>
          Done
        </Button>
      }
    >
      <div className="sticky top-0 z-10 -mx-3 flex flex-col gap-2 bg-card px-3 pb-2">
        <MobileSearchField value={search} onChange={setSearch} placeholder="Search food..." label="Search food" />
        <div className="flex gap-2">
          {tabs.map(([key, label]) => (
            <Chip
              key={key}
              noChevron
              variant={tab === key ? 'primary' : 'picker'}
              aria-pressed={tab === key}
              onClick={() => setTab(key)}
            >
              {label}
            </Chip>
          ))}
        </div>
      </div>
      {tab === 'foods' && <FoundFoods query={query} onPick={pickFood} />}
      {tab === 'recipes' && onPickRecipe && <FoundRecipes query={query} onPick={onPickRecipe} />}
      {tab === 'recent' &&
        (recent.length > 0 ? (
          recent.slice(0, FOOD_PICKER_LIMIT).map((food) => <FoodPickRow key={food.id} food={food} onPick={pickFood} />)
        ) : (
          <EmptyLine>No recent foods</EmptyLine>
        ))}
    </BottomSheet>
  )
}

const EmptyLine = ({ children }: { children: string }) => (
  <p className="py-8 text-center text-muted-foreground text-sm">{children}</p>
)

const LoadingLine = () => (
  <p role="status" className="flex items-center justify-center gap-2 py-8 text-muted-foreground text-sm">
    <Spinner />
    Loading
  </p>
)

function FoundFoods({ query, onPick }: { query: string; onPick: (food: BuilderFood) => void }) {
  const { foods, isLoading, isError } = useFoodPickerSearch(query, { limit: SEARCHED_FOODS })
  // Foods that are at hand are shown first, whatever the loading and error flags say. The spinner,
  // the failure and the empty text are reached only with an empty list, in that order.
  if (foods.length > 0) {
    return foods.map(toBuilderFood).map((food) => <FoodPickRow key={food.id} food={food} onPick={onPick} />)
  }
  if (isLoading) return <LoadingLine />
  return isError ? <LoadFailed what="Foods" /> : <EmptyLine>No foods match</EmptyLine>
}

function FoodPickRow({ food, onPick }: { food: BuilderFood; onPick: (food: BuilderFood) => void }) {
  // The label and the calories both rest on the default serving, so the figure belongs to the
  // amount written next to it and not to a fixed 100 g.
  const { unitId, quantity } = defaultServingFor(food)
  const { calories } = computeLineMacros(food, unitId, quantity)
  return (
    <SheetRow
      icon={<Plus />}
      tone="primary"
      label={food.name}
      sublabel={`${defaultServingLabel(food)} · ${formatInt(calories)} kcal`}
      onClick={() => onPick(food)}
    />
  )
}

interface FoundRecipesProps {
  query: string
  onPick: (recipe: RecipeInput, findFood: FoodLookup) => void
}

/**
 * Limits the rows and with them the foods that have to be loaded, since only the recipes found are
 * hydrated.
 */
const SHOWN_RECIPES = 40

function FoundRecipes({ query, onPick }: FoundRecipesProps) {
  const { data: recipes, isError, refetch } = useRecipes()
  // The memo keeps the same array between renders while recipes and query are unchanged. The list
  // of food ids below depends on it and would otherwise be rebuilt on every render.
  const found = useMemo(
    () => (recipes ?? []).filter((recipe) => matchesSearch(query, recipe.name)).slice(0, SHOWN_RECIPES),
    [recipes, query],
  )
  // Two recipes that share a food put its id in here twice; nothing is deduplicated at this point.
  const foodIds = useMemo(
    () => found.flatMap((recipe) => (recipe.ingredients_json ?? []).map((line) => line.foodId)),
    [found],
  )
  const { foods, isHydrating } = useHydratedFoods(foodIds)
  // The recipe that was tapped before its foods were loaded. There is one slot, so tapping a
  // second recipe meanwhile replaces the first.
  const [pending, setPending] = useState<Recipe | null>(null)

  // Knows the foods hydrated for the recipes shown, and returns undefined for an id that is not
  // loaded. It is passed along with the recipe, as the parent's own look-up need not know these
  // foods.
  const findFood: FoodLookup = (id) => {
    const food = foods.find((one) => one.id === id)
    return food && toBuilderFood(food)
  }
  // Also true for a recipe without ingredients, as every() on an empty list is true; such a recipe
  // never waits.
  const isComplete = (recipe: Recipe) => (recipe.ingredients_json ?? []).every((line) => findFood(line.foodId))

  function pick(recipe: Recipe) {
    // Without its foods it would bring no lines.
    if (isHydrating && !isComplete(recipe)) setPending(recipe)
    else onPick(normalizeRecipeInput(recipe), findFood)
  }
  // As an effect event it sees the latest pending recipe and look-up without making the effect
  // depend on them. Pending is cleared before the recipe is handed over, so one tap adds it once.
  // If some foods are still absent after loading, the recipe is passed on all the same, and the
  // parent can compare it with the look-up.
  const pickPending = useEffectEvent(() => {
    if (!pending) return
    setPending(null)
    onPick(normalizeRecipeInput(pending), findFood)
  })
  // Fires when loading ends, and also on a mount where nothing is loading; then nothing is pending
  // and the event returns at once.
  useEffect(() => {
    if (!isHydrating) pickPending()
  }, [isHydrating])

  // An error counts only while there is no data. If a later fetch fails, the recipes already
  // loaded stay usable.
  if (isError && !recipes) return <LoadFailed what="Recipes" onRetry={refetch} />
  if (!recipes) return <LoadingLine />
  if (found.length === 0) return <EmptyLine>{query ? 'No recipes match' : 'No recipes yet'}</EmptyLine>
  // The spinner takes the place of the icon on the one recipe that waits for its foods.
  return found.map((recipe) => (
    <SheetRow
      key={recipe.id}
      icon={pending?.id === recipe.id ? <Spinner label="Loading" /> : <ChefHat />}
      label={recipe.name}
      sublabel={`${recipe.ingredients_json?.length ?? 0} items · ${formatInt(recipe.calories ?? 0)} kcal`}
      onClick={() => pick(recipe)}
    />
  ))
}
