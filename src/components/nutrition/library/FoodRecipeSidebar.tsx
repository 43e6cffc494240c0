import { memo, useState } from 'react'
import { PanelResizeHandle } from '@/components/ui/PanelResizeHandle'
import { SearchField } from '@/components/ui/SearchField'
import { Tabs, TabsList, TabsTrigger } from '@/components/ui/Tabs'
import { useLaptopLayout, useMediaQuery } from '@/hooks/layout'
import { useBrandedImport } from '@/hooks/nutrition/useBrandedImport'
import { usePanelWidth } from '@/hooks/screen/usePanelWidth'
import { useDebounced } from '@/hooks/useDebounced'
import { cn } from '@/lib/base/classes'
import type { FoodFilters } from '@/lib/foods/api'
import type { BuilderFood, BuilderRecipe, SidebarItem } from '@/lib/nutrition/builderFoods'
import {
  type LibraryFoodFilters,
  type LibraryRecipeFilters,
  NO_FOOD_FILTERS,
  NO_PLAIN_RECIPE_FILTERS,
  NO_RECIPE_FILTERS,
  type PlainRecipeFilters,
} from '@/lib/nutrition/libraryFilters'
import { LabelReviewDialog } from './branded/LabelReviewDialog'
import { SidebarFoods } from './SidebarFoods'
import { SidebarRecipes } from './SidebarRecipes'

export interface FoodRecipeSidebarProps {
  /** With `onFoodQueryChange` those of the pages loaded so far. */
  foods: BuilderFood[]
  /** For a plain list, shown while there are no `sidebarItems`. */
  recipes: BuilderRecipe[]
  sidebarItems?: SidebarItem[]
  availableRecipeTags: string[]
  /** Also called when the import of a packaged product ends, which can be minutes later. */
  onAddFood: (food: BuilderFood) => void
  onAddRecipe: (recipe: BuilderRecipe) => void
  onAddSidebarItem?: (item: SidebarItem) => void
  /** Makes the server search and page the foods. */
  onFoodQueryChange?: (query: FoodFilters) => void
  hasMoreFoods?: boolean
  onLoadMoreFoods?: () => void
  isLoadingFoods?: boolean
  isFetchingMoreFoods?: boolean
  totalFoods?: number
  isLoadingRecipes?: boolean
  /** The list could not be loaded; what tries again. */
  foodsFailed?: (() => unknown) | false
  recipesFailed?: (() => unknown) | false
  className?: string
  /** The left edge can be dragged, and the browser keeps the width. */
  resizable?: boolean
}

type LibraryTab = 'food' | 'recipes'

/**
 * The coach's foods and recipes beside a plan, to search, look at, drag or add. The caller decides where they land.
 * Give it props that stay the same, or each key typed in the plan renders it again.
 */
export const FoodRecipeSidebar = memo(function FoodRecipeSidebar({
  className,
  resizable = false,
  ...library
}: FoodRecipeSidebarProps) {
  const [tab, setTab] = useState<LibraryTab>('food')
  const [search, setSearch] = useState('')
  // The letter typed appears at once, the list follows.
  const searched = useDebounced(search)
  const [foodFilters, setFoodFilters] = useState<LibraryFoodFilters>(NO_FOOD_FILTERS)
  const [recipeFilters, setRecipeFilters] = useState<LibraryRecipeFilters>(NO_RECIPE_FILTERS)
  const [plainFilters, setPlainFilters] = useState<PlainRecipeFilters>(NO_PLAIN_RECIPE_FILTERS)
  const branded = useBrandedImport(library.onAddFood)
  const { width, isResizing, startResize } = useSidebarWidth()

  return (
    <aside
      aria-label="Food library"
      style={resizable ? { width } : undefined}
      className={cn(
        'relative flex h-full w-80 shrink-0 flex-col border-border border-l bg-card max-md:hidden min-[1440px]:w-96 min-[1536px]:w-104',
        className,
      )}
    >
      {resizable && (
        <PanelResizeHandle
          label="Resize food library"
          isResizing={isResizing}
          onPointerDown={startResize}
          data-testid="food-library-resize-handle"
        />
      )}
      <div className="flex flex-col gap-2 px-3 pt-3">
        <Tabs value={tab} onValueChange={(next) => setTab(next as LibraryTab)}>
          <TabsList className="w-full *:flex-1">
            <TabsTrigger value="food">Food</TabsTrigger>
            <TabsTrigger value="recipes">Recipes</TabsTrigger>
          </TabsList>
        </Tabs>
        <SearchField
          value={search}
          onChange={setSearch}
          placeholder={tab === 'food' ? 'Search foods...' : 'Search recipes...'}
        />
      </div>
      {tab === 'food' ? (
        <SidebarFoods
          library={library}
          typed={search}
          search={searched}
          filters={foodFilters}
          setFilters={setFoodFilters}
          branded={branded}
        />
      ) : (
        <SidebarRecipes
          library={library}
          search={searched}
          filters={recipeFilters}
          setFilters={setRecipeFilters}
          plainFilters={plainFilters}
          setPlainFilters={setPlainFilters}
        />
      )}
      {/* A check that was started here may ask while the other tab is open. */}
      <LabelReviewDialog
        check={branded.review}
        picking={branded.picking}
        onPick={branded.pick}
        onClose={branded.closeReview}
      />
    </aside>
  )
})

/** On a laptop the plan needs the room; elsewhere the styles decide until the coach does. */
function useSidebarWidth() {
  const isLaptop = useLaptopLayout()
  const isNarrow = useMediaQuery('(max-width: 1339px)')
  return usePanelWidth({
    storageKey: 'foodLibraryPanelWidth',
    min: 260,
    max: 520,
    defaultWidth: isLaptop ? (isNarrow ? 260 : 300) : undefined,
  })
}
