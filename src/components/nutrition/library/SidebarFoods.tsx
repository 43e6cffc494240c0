/*
 * Shows the food tab: filters, a virtual list of foods, a search for branded products and a dialog
 * with a food's details. With `onFoodQueryChange` the server searches and pages, and `foods` holds
 * what has been loaded; without it the whole search happens here. The filters run over the loaded
 * foods in both cases. Search and filters belong to the sidebar, so they outlast a switch to the
 * other tab, which unmounts this component.
 */
import { useCallback, useEffect, useMemo } from 'react'
import { FoodDetailDialog } from '@/components/foods/FoodDetailDialog'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { VirtualList } from '@/components/ui/lists/VirtualList'
import { Spinner } from '@/components/ui/Spinner'
import { useTogglePreferredFood } from '@/hooks/foods/useFoodChanges'
import type { BrandedImport } from '@/hooks/nutrition/useBrandedImport'
import { useTouchDragDrop } from '@/hooks/screen/touchDragDrop'
import { useDebounced } from '@/hooks/useDebounced'
import { useDialog } from '@/hooks/useDialog'
import { useLatest } from '@/hooks/useLatest'
import type { NormalizedFood } from '@/lib/foods/records'
import type { BuilderFood } from '@/lib/nutrition/builderFoods'
import {
  countFoodFilters,
  filterLibraryFoods,
  foodQueryOf,
  type LibraryFoodFilters,
  NO_FOOD_FILTERS,
} from '@/lib/nutrition/libraryFilters'
import { BrandedSearchPanel } from './branded/BrandedSearchPanel'
import type { FoodRecipeSidebarProps } from './FoodRecipeSidebar'
import { ClearFilters, LibraryEmpty, LibraryFooter, LoadMore } from './libraryList'
import { SidebarFoodFilters } from './SidebarFoodFilters'
import { SidebarFoodRow } from './SidebarFoodRow'

interface SidebarFoodsProps {
  library: FoodRecipeSidebarProps
  /** The search as it stands in its field, ahead of the list. */
  typed: string
  /**
   * The debounced search, which the list and the server query follow.
   */
  search: string
  filters: LibraryFoodFilters
  /**
   * Takes an updater and not a value, so that each change builds on the latest filters.
   */
  setFilters: (change: (filters: LibraryFoodFilters) => LibraryFoodFilters) => void
  branded: BrandedImport
}

/**
 * The row height given to `VirtualList`; keep it in step with the look of `SidebarFoodRow`.
 */
const ROW_PX = 48
const keyOf = (food: BuilderFood) => food.id

/** The food tab of the library. */
export function SidebarFoods({ library, typed, search, filters, setFilters, branded }: SidebarFoodsProps) {
  const { foods, onAddFood, onFoodQueryChange, foodsFailed } = library
  // Paging counts only when the server does the search; a plain list is already complete.
  const hasMore = Boolean(onFoodQueryChange && library.hasMoreFoods)
  const isFetchingMore = Boolean(library.isFetchingMoreFoods)
  // With a server search the text is not matched a second time here. The filters still are,
  // because the server doesn't know all of them.
  const listed = useMemo(
    () => filterLibraryFoods(foods, filters, onFoodQueryChange ? '' : search),
    [foods, filters, onFoodQueryChange, search],
  )
  // Merges into the filters as they are at that moment, so two quick changes both survive. Its
  // steady identity lets the memoised filter panel skip renders.
  const change = useCallback(
    (changes: Partial<LibraryFoodFilters>) => setFilters((before) => ({ ...before, ...changes })),
    [setFilters],
  )
  useFoodQuery(search, filters, onFoodQueryChange)

  const profile = useDialog<BuilderFood>()
  const { mutate: togglePreferred } = useTogglePreferredFood()
  // Read through a ref at the moment of the click, so a new `onAddFood` from the caller doesn't
  // build a new `renderRow` and draw all visible rows again.
  const addFood = useLatest(onAddFood)
  const showProfile = profile.show
  const renderRow = useCallback(
    (food: BuilderFood) => (
      <SidebarFoodRow
        food={food}
        onOpen={showProfile}
        onAdd={(added) => addFood.current(added)}
        onTogglePreferred={({ id, isPreferred }) => togglePreferred({ id, isPreferred: !isPreferred })}
      />
    ),
    [showProfile, addFood, togglePreferred],
  )

  // Looks at the typed text, so the panel answers before the list does. Spaces at the ends don't
  // count: "a " has one letter and is too short, "ab" is enough.
  const canSearchBranded = typed.trim().length >= 2
  const filterCount = countFoodFilters(filters)
  // Tags such as "vegan" are unknown to the server, so the foods that have them may be on any page.
  const mayFindMore = hasMore && (listed.length > 0 || filters.dietary.length > 0) && canListFoods(filters)
  // With a dietary tag set and no match on the first page, `listed` is empty but `mayFindMore`
  // holds, so the spinner stays and `LoadMore` can fetch the next page. "No foods found" has to
  // wait until the pages run out. Without such a tag an empty list ends the search at once, unless
  // a page is still on its way.
  const isLoading = Boolean(library.isLoadingFoods) || (listed.length === 0 && (isFetchingMore || mayFindMore))

  return (
    <>
      <div className="flex flex-col gap-2 px-3 py-2">
        <SidebarFoodFilters filters={filters} onChange={change} />
        <ClearFilters count={filterCount} onClear={() => setFilters(() => NO_FOOD_FILTERS)} />
      </div>
      <div ref={useTouchDragDrop()} className="min-h-14 flex-1 overflow-y-auto overscroll-contain px-2">
        {foodsFailed ? (
          <LoadFailed what="Foods" onRetry={foodsFailed} />
        ) : (
          <>
            {listed.length === 0 && isLoading && <Spinner label="Loading foods" className="mx-auto my-8 size-5" />}
            {listed.length === 0 && !isLoading && (
              <LibraryEmpty title="No foods found">
                {filterCount > 0 || search
                  ? 'Try adjusting your search or filters'
                  : 'Add foods to your library to get started'}
              </LibraryEmpty>
            )}
            <VirtualList items={listed} rowHeight={ROW_PX} getKey={keyOf} renderItem={renderRow} label="Foods" />
            {mayFindMore && (
              <LoadMore busy={isFetchingMore} loaded={foods.length} onReach={() => library.onLoadMoreFoods?.()} />
            )}
            {!canSearchBranded && (
              <p className="px-1 py-3 text-center text-caption text-muted-foreground">
                Type a product or brand name to search branded foods
              </p>
            )}
          </>
        )}
      </div>
      {/* Below the foods, however many they are: what the library lacks is looked for next. */}
      {canSearchBranded && <BrandedSearchPanel search={typed.trim()} branded={branded} />}
      <LibraryFooter>
        {listed.length} of {library.totalFoods ?? foods.length} foods{hasMore && ' (scroll for more)'}
      </LibraryFooter>
      <FoodDetailDialog {...profile.props} food={profile.subject && profileOf(profile.subject)} />
    </>
  )
}

/**
 * With both sources switched off there is nothing left to list, so no further pages are asked for.
 */
const canListFoods = ({ showCoach, showPlatform }: LibraryFoodFilters) => showCoach || showPlatform

/**
 * Comes on top of the pause the sidebar already puts on the search, and also gathers quick clicks
 * on filters into one query.
 */
const QUERY_PAUSE_MS = 300

/** Tells the caller what the server should look for, once the coach has paused. */
function useFoodQuery(
  search: string,
  filters: LibraryFoodFilters,
  onChange: FoodRecipeSidebarProps['onFoodQueryChange'],
) {
  // As text it stays the same while nothing changes that the server knows.
  const query = useDebounced(JSON.stringify(foodQueryOf(search, filters)), QUERY_PAUSE_MS)
  // Held in a ref so that a caller passing a new function on each render doesn't cause the same
  // query to be sent again.
  const tell = useLatest(onChange)
  // Also runs on mount, so the caller learns the query each time the tab opens. Without a callback
  // nothing happens.
  useEffect(() => tell.current?.(JSON.parse(query)), [query, tell])
}

/** A builder's food as the profile reads it. What a builder doesn't know of it is not shown there. */
const profileOf = (food: BuilderFood): NormalizedFood => ({
  ...food,
  nutrientsPerGram: { ...food.nutrientsPerGram, alcoholPerG: 0 },
  macroGroup: 'other',
  isPlatform: food.source === 'SYSTEM',
  isArchived: false,
  isPreferred: food.isPreferred ?? false,
  orgId: '',
  allergens: food.allergens ?? [],
  sourceJson: null,
  overrideId: null,
})
