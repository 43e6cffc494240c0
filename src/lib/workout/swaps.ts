import { searchPickerExercises } from '@/lib/exercises/pickerLists'
import type { LibraryExercise } from '@/lib/exercises/records'
import { MAX_SWAPS } from './modalityRecipes'
import type { ExerciseRow } from './records'

/* The exercises that may take the place of a row's own. Each change gives the row's new list, or null without one. */

type Swaps = ExerciseRow['swaps']
type Swappable = Pick<ExerciseRow, 'exerciseId' | 'swaps'>

const NO_SWAPS: Swaps = { libraryDefaults: [], overrides: [], effectiveList: [] }

/** Older and imported rows may lack the record or some of its lists. */
export const swapsOf = (row: Pick<Partial<ExerciseRow>, 'swaps'>): Swaps => ({ ...NO_SWAPS, ...row.swaps })

export function addSwap(row: Swappable, exerciseId: string): Swaps | null {
  const swaps = swapsOf(row)
  const { effectiveList } = swaps
  const isRefused =
    effectiveList.length >= MAX_SWAPS || effectiveList.includes(exerciseId) || exerciseId === row.exerciseId
  if (isRefused) return null
  const list = [...effectiveList, exerciseId]
  return { ...swaps, overrides: list, effectiveList: [...list] }
}

export function removeSwap(row: Pick<ExerciseRow, 'swaps'>, exerciseId: string): Swaps {
  const swaps = swapsOf(row)
  const others = (ids: string[]) => ids.filter((id) => id !== exerciseId)
  return { ...swaps, overrides: others(swaps.overrides), effectiveList: others(swaps.effectiveList) }
}

/** Back to what the library suggests. */
export function resetSwaps(row: Pick<ExerciseRow, 'swaps'>): Swaps {
  const { libraryDefaults } = swapsOf(row)
  return { libraryDefaults, overrides: [], effectiveList: [...libraryDefaults] }
}

const SHOWN_CANDIDATES = 50

/** What the search in the swap dialog lists: the first 50, best first. */
export function swapCandidates(library: readonly LibraryExercise[], row: Swappable, search: string): LibraryExercise[] {
  const taken = new Set([row.exerciseId, ...swapsOf(row).effectiveList])
  return searchPickerExercises(library, search)
    .filter((exercise) => !taken.has(exercise.id))
    .slice(0, SHOWN_CANDIDATES)
}
