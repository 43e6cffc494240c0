import { useMemo } from 'react'
import { useFoodPickerSearch } from '@/hooks/foods/useFoods'
import { useDebounced } from '@/hooks/useDebounced'
import { smartFoodSearch, withFoodTyped } from '@/lib/foods/smartFoodSearch'
import { type BuilderFood, toBuilderFood } from '@/lib/nutrition/builderFoods'

const PAUSE_MS = 250

interface FoodSuggestionsOptions {
  text: string
  isOpen: boolean
  /** How many the server is asked for. */
  limit: number
  /** The foods that this page knows already. */
  knownFoods: () => BuilderFood[]
}

/**
 * The foods for a typed text: those that the page knows at once, and soon the server's. Never those of an older text,
 * or a fast Enter would take the wrong food.
 */
export function useFoodSuggestions({ text, isOpen, limit, knownFoods }: FoodSuggestionsOptions) {
  const asked = useDebounced(text, PAUSE_MS)
  const { foods, ...answer } = useFoodPickerSearch(asked, { limit, enabled: isOpen })
  const isSearching = isOpen && (answer.isSearching || asked.trim() !== text.trim())
  const found = useMemo(() => withFoodTyped(foods, asked).map(toBuilderFood), [foods, asked])
  const isAnswered = !isSearching && found.length > 0
  const known = useMemo(() => {
    if (!isOpen || isAnswered) return []
    const offered = knownFoods().filter((food) => !food.isArchived)
    return withFoodTyped(smartFoodSearch(offered, text, { limit }), text)
  }, [isOpen, isAnswered, knownFoods, text, limit])
  return { foods: isAnswered ? found : known, isSearching }
}
