/*
 * Lets a phone user pick an exercise from a full-height sheet. The sheet handles title and
 * closing; the choices inside load the library, narrow it by tab, search and exclusions, and
 * report the tapped row. A pick goes first to `onPick` and then, depending on the mode, closes the
 * sheet. Search text and tab live in the inner component and are lost when it unmounts.
 */
import { useQuery } from '@tanstack/react-query'
import { Plus } from 'lucide-react'
import { useMemo, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Chip, ChipRow } from '@/components/ui/Chip'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import { MobileSearchField } from '@/components/ui/phone/MobileSearchField'
import { Spinner } from '@/components/ui/Spinner'
import { useOrgId } from '@/hooks/core/useOrgId'
import { usePickerExercises } from '@/hooks/exercises/usePickerExercises'
import { useDebounced } from '@/hooks/useDebounced'
import { exerciseFavouritesQuery } from '@/lib/exercises/cache'
import { cardioExercises, searchPickerExercises } from '@/lib/exercises/pickerLists'
import type { LibraryExercise } from '@/lib/exercises/records'
import { ExerciseThumbnail } from './ExerciseThumbnail'
import { exerciseLine } from './exerciseLine'

export type PickerMode = 'add' | 'replace' | 'alternative'

const PICKER_MODE_TITLES: Record<PickerMode, string> = {
  add: 'Add exercise',
  replace: 'Replace exercise',
  alternative: 'Add alternative',
}

/** Rows rendered at most; more than that is found by typing. */
const EXERCISE_PICKER_LIMIT = 80
/**
 * Milliseconds without a keystroke before the list is searched again.
 */
const TYPING_PAUSE = 150

/**
 * One shared array for missing lists. A literal `[]` as default would be a new array at each
 * render and make the memoised list below be worked out each time.
 */
const NONE: readonly string[] = []

type Tab = 'all' | 'cardio' | 'favourites' | 'recent'

/**
 * Tabs without an entry fall back to "No exercises match".
 */
const EMPTY_TEXTS: Partial<Record<Tab, string>> = {
  recent: 'No recent exercises',
  favourites: 'No favourite exercises match',
}

/**
 * Shared by the sheet and its inner list, but `onPick` differs: the sheet gets the caller's
 * function and passes the list its own, which also handles closing.
 */
interface ChoicesProps {
  /** Adds the tab "Cardio" and starts on it. */
  cardioDefault?: boolean
  /** The exercises used last, newest first. */
  recentIds?: readonly string[]
  /** Never listed. */
  excludeIds?: readonly string[]
  onPick: (exercise: LibraryExercise) => void
}

export interface ExercisePickerSheetProps extends ChoicesProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  /** Adding goes on until "Done"; the other modes close after a pick. */
  mode: PickerMode
  /**
   * Shown under the title, joined with the group: "Main" and "Superset A" give "→ Main · Superset
   * A". Without a section name the subtitle is dropped, even if there is a group label.
   */
  sectionName?: string
  /** The superset that the exercise goes to. */
  groupLabel?: string
}

/** Chooses an exercise on a phone. */
export function ExercisePickerSheet({
  open,
  onOpenChange,
  mode,
  sectionName,
  groupLabel,
  onPick,
  ...choices
}: ExercisePickerSheetProps) {
  function handlePick(exercise: LibraryExercise) {
    onPick(exercise)
    // In 'add' mode the sheet stays open, so several exercises can be tapped in a row and `onPick`
    // may run many times per opening.
    if (mode !== 'add') onOpenChange(false)
  }

  return (
    <BottomSheet
      open={open}
      onOpenChange={onOpenChange}
      height="full"
      autoFocusSearch
      data-testid="exercise-picker-sheet"
      title={PICKER_MODE_TITLES[mode]}
      subtitle={sectionName && `→ ${[sectionName, groupLabel].filter(Boolean).join(' · ')}`}
      action={
        <Button variant="ghost" className="-mr-2 text-primary dark:text-foreground" onClick={() => onOpenChange(false)}>
          Done
        </Button>
      }
      bodyClassName="flex flex-col overflow-hidden px-4 pt-1 pb-0"
    >
      {/* Lives only while the sheet is open, so that each opening starts afresh. */}
      <ExerciseChoices key={String(choices.cardioDefault)} {...choices} onPick={handlePick} />
    </BottomSheet>
  )
}

/**
 * Narrows in this order: tab, search text, excluded ids, then the cut to the row limit. Spinner,
 * error and rows have separate conditions, so rows already at hand are still drawn beside an
 * error; the empty text waits until neither loading nor error applies.
 */
function ExerciseChoices({ cardioDefault = false, recentIds = NONE, excludeIds = NONE, onPick }: ChoicesProps) {
  const [search, setSearch] = useState('')
  // The field shows `search` at once, while the list follows this delayed copy, so fast typing
  // doesn't search and draw up to 80 rows per key.
  const searchInEffect = useDebounced(search, TYPING_PAUSE)
  // `cardioDefault` is read on mount only. That is why the sheet puts it in the `key`: a change
  // then mounts the choices anew on the right tab.
  const [tab, setTab] = useState<Tab>(cardioDefault ? 'cardio' : 'all')
  const { exercises, isLoading, isError, refetch } = usePickerExercises()
  const orgId = useOrgId()
  // For a minute after loading, opening the sheet again uses the cached favourites without asking
  // the server. Until they arrive the list is empty, and so the tab is hidden.
  const { data: favouriteIds = NONE } = useQuery({ ...exerciseFavouritesQuery(orgId), staleTime: 60_000 })

  const tabs: { key: Tab; label: string; isShown: boolean }[] = [
    { key: 'all', label: 'All', isShown: true },
    { key: 'cardio', label: 'Cardio', isShown: cardioDefault },
    { key: 'favourites', label: 'Favourites', isShown: favouriteIds.length > 0 },
    { key: 'recent', label: 'Recent', isShown: recentIds.length > 0 },
  ]

  // Favourites keep the library's order, whereas recent ones keep the order of `recentIds`. Ids
  // that the library doesn't have turn into `[]` and drop out: with recent ids c, x, a and no x,
  // the list is c, a.
  const listed = useMemo(() => {
    if (tab === 'cardio') return cardioExercises(exercises)
    if (tab === 'favourites') return exercises.filter((exercise) => favouriteIds.includes(exercise.id))
    if (tab !== 'recent') return exercises
    return recentIds.flatMap((id) => exercises.find((exercise) => exercise.id === id) ?? [])
  }, [tab, exercises, favouriteIds, recentIds])
  // Exclusions are taken out before counting, so the number above the list matches what can be
  // picked.
  const found = searchPickerExercises(listed, searchInEffect).filter((exercise) => !excludeIds.includes(exercise.id))
  // With 200 matches the counter reads "80 of 200"; with exactly 80 nothing is cut and it reads
  // "80 shown".
  const isCut = found.length > EXERCISE_PICKER_LIMIT

  return (
    <>
      <MobileSearchField
        value={search}
        onChange={setSearch}
        placeholder="Search exercises..."
        label="Search exercises"
        testId="exercise-picker-search"
        className="shrink-0"
      />
      <ChipRow
        className="shrink-0 py-2"
        trailing={
          <span className="text-muted-foreground text-xs tabular-nums">
            {isCut ? `${EXERCISE_PICKER_LIMIT} of ${found.length}` : `${found.length} shown`}
          </span>
        }
      >
        {tabs
          .filter(({ isShown }) => isShown)
          .map(({ key, label }) => (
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
      </ChipRow>
      <div
        // A new search starts from the top.
        key={`${tab} ${searchInEffect}`}
        data-testid="exercise-picker-list"
        className="-mx-4 min-h-0 flex-1 overflow-y-auto overscroll-contain px-2 pb-3"
      >
        {isLoading && <Spinner label="Loading exercises" className="mx-auto my-8 block size-5 text-muted-foreground" />}
        {isError && <LoadFailed what="Exercises" onRetry={refetch} />}
        {!isLoading && !isError && found.length === 0 && (
          <p className="px-4 py-10 text-center text-muted-foreground text-sm">
            {EMPTY_TEXTS[tab] ?? 'No exercises match'}
          </p>
        )}
        {found.slice(0, EXERCISE_PICKER_LIMIT).map((exercise) => (
          <button
            key={exercise.id}
            type="button"
            data-testid="exercise-picker-row"
            onClick={() => onPick(exercise)}
            className="flex min-h-14 w-full items-center gap-3 rounded-control px-2 py-1.5 text-left active:bg-accent"
          >
            <span className="flex size-7 shrink-0 items-center justify-center rounded-full bg-primary/8 text-primary">
              <Plus className="size-4" />
            </span>
            <ExerciseThumbnail exercise={exercise} />
            <span className="min-w-0 flex-1">
              <span className="line-clamp-2 font-medium text-roomy leading-5">{exercise.name}</span>
              <span className="block truncate text-dense text-muted-foreground leading-5">
                {exerciseLine(exercise, ' · ')}
              </span>
            </span>
          </button>
        ))}
      </div>
    </>
  )
}
