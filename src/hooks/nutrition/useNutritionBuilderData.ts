import { useMemo, useState } from 'react'
import { useHydratedFoods, usePagedFoods } from '@/hooks/foods/useFoods'
import type { FoodFilters } from '@/lib/foods/api'
import type { NormalizedFood } from '@/lib/foods/records'
import {
  distinctTags,
  recipeFoodIds,
  toBuilderFood,
  toBuilderRecipe,
  toSidebarItem,
} from '@/lib/nutrition/builderFoods'
import type { Recipe } from '@/lib/nutrition/recipes'
import { useRecipes } from './useRecipes'

const NO_IDS: string[] = []
const NO_RECIPES: Recipe[] = []

/**
 * What the plan builders choose from: foods in pages, the recipes, and every food that these recipes or the required
 * ids name, whether or not it is on a loaded page.
 */
export function useNutritionBuilderData({ requiredFoodIds = NO_IDS }: { requiredFoodIds?: string[] } = {}) {
  const [foodFilters, setFoodFilters] = useState<FoodFilters>({})
  const paged = usePagedFoods(foodFilters)
  const { data: dbRecipes = NO_RECIPES, ...recipesQuery } = useRecipes()
  // A new list with the same ids starts nothing: a plan gives one with every key typed in it.
  const required = [...requiredFoodIds].sort().join(',')
  const wantedIds = useMemo(() => [...required.split(','), ...recipeFoodIds(dbRecipes)], [required, dbRecipes])
  const hydrated = useHydratedFoods(wantedIds)

  const known = useKnownFoods(hydrated.foods, paged.foods)
  const foods = useMemo(() => [...known.values()].map(toBuilderFood), [known])
  const sidebarFoods = useMemo(() => paged.foods.map(toBuilderFood), [paged.foods])
  const recipes = useMemo(() => dbRecipes.map(toBuilderRecipe), [dbRecipes])
  const sidebarItems = useMemo(() => dbRecipes.map(toSidebarItem), [dbRecipes])
  const foodTags = useMemo(() => distinctTags(foods), [foods])
  const recipeTags = useMemo(() => distinctTags(sidebarItems), [sidebarItems])

  return {
    foods,
    sidebarFoods,
    recipes,
    sidebarItems,
    dbRecipes,
    foodTags,
    recipeTags,
    sidebarItemTags: recipeTags,
    foodFilters,
    setFoodFilters,
    loadMoreFoods: paged.loadMore,
    hasMoreFoods: paged.hasMore,
    isFetchingMoreFoods: paged.isFetchingMore,
    totalFoods: paged.total,
    isHydratingFoods: hydrated.isHydrating,
    isLoading: paged.isLoading || recipesQuery.isLoading,
    foodsLoading: paged.isLoading,
    recipesLoading: recipesQuery.isLoading,
    isError: paged.isError || recipesQuery.isError,
    foodsError: paged.isError,
    recipesError: recipesQuery.isError,
    refetchFoods: paged.refetch,
    refetchRecipes: recipesQuery.refetch,
  }
}

/** Every food seen so far by its id: one that another filter hides can still be looked up. */
function useKnownFoods(hydrated: NormalizedFood[], paged: NormalizedFood[]): ReadonlyMap<string, NormalizedFood> {
  const latest = useMemo(() => [...hydrated, ...paged], [hydrated, paged])
  const [known, setKnown] = useState(() => ({ latest, foods: new Map(latest.map((food) => [food.id, food])) }))
  // A plan's editor asks with every key.
  if (known.latest === latest) return known.foods
  const isNew = latest.some((food) => known.foods.get(food.id) !== food)
  const foods = isNew ? new Map([...known.foods, ...latest.map((food) => [food.id, food] as const)]) : known.foods
  setKnown({ latest, foods })
  return foods
}
