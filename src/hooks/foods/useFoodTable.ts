import { useEffect, useMemo, useState } from 'react'
import { useDebounced } from '@/hooks/useDebounced'
import { FOOD_SEARCH_LIMIT } from '@/lib/foods/cache'
import { countFoodFilters, type FoodTableFilters, foodsToShow, NO_FOOD_FILTERS } from '@/lib/foods/foodTable'
import { prepareFoodSearch } from '@/lib/foods/smartFoodSearch'
import { useFoodWithOverrides } from './useFoods'

const PAGE_SIZE = 100

/** The foods of the food database, as far as search, filters and page let them through. */
export function useFoodTable() {
  const [search, setSearch] = useState('')
  const [filters, setFilters] = useState<FoodTableFilters>(NO_FOOD_FILTERS)
  const [chosenPage, setPage] = useState(1)

  // The server is asked once typing pauses; until it answers, what is loaded is searched in the same way.
  const typed = useDebounced(search)
  const paused = useDebounced(search, 300).trim()
  const asked = paused.length > 1 ? paused : ''
  const library = useFoodWithOverrides()
  const answer = useFoodWithOverrides(asked)
  // The server sends its best matches alone. Those that the filters want may be among the others, which are loaded too.
  const isCutOff = answer.foods.length >= FOOD_SEARCH_LIMIT
  const hasAll = !isCutOff || countFoodFilters(filters) === 0 || library.foods.length === 0
  const isAnswered = asked !== '' && asked === typed.trim() && !answer.isLoading && !answer.isError && hasAll
  const { foods } = isAnswered ? answer : library

  useEffect(() => prepareFoodSearch(library.foods), [library.foods])
  const found = useMemo(() => foodsToShow(foods, filters, { typed, isAnswered }), [foods, filters, typed, isAnswered])
  const counts = useMemo(
    () => ({
      all: foods.length,
      platform: foods.filter((food) => food.isPlatform).length,
      raw: foods.filter((food) => food.preparationState === 'raw').length,
      cooked: foods.filter((food) => food.preparationState === 'cooked').length,
      preferred: foods.filter((food) => food.isPreferred).length,
    }),
    [foods],
  )

  /** Another list starts from its first page. */
  const change = useMemo(() => {
    const startingOver =
      <T>(set: (value: T) => void) =>
      (value: T) => {
        set(value)
        setPage(1)
      }
    return { setSearch: startingOver(setSearch), setFilters: startingOver(setFilters) }
  }, [])

  const pageCount = Math.max(1, Math.ceil(found.length / PAGE_SIZE))
  const page = Math.min(chosenPage, pageCount)
  const start = (page - 1) * PAGE_SIZE
  return {
    ...change,
    search,
    filters,
    counts,
    shown: useMemo(() => found.slice(start, start + PAGE_SIZE), [found, start]),
    total: found.length,
    page,
    pageCount,
    setPage,
    /** "101-200", counted from 1. */
    range: `${start + 1}-${Math.min(start + PAGE_SIZE, found.length)}`,
    /** The server knows more matches than it sends. */
    isCutOff: isAnswered && isCutOff,
    isLoading: library.isLoading && !isAnswered,
    /** A refetch that fails takes no food from the table. */
    isError: library.isError && library.foods.length === 0 && !isAnswered,
    refetch: library.refetch,
  }
}
