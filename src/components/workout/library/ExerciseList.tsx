import { ListFilter, Plus } from 'lucide-react'
import {
  type KeyboardEvent,
  type ReactNode,
  type RefObject,
  Suspense,
  useEffect,
  useMemo,
  useRef,
  useState,
} from 'react'
import { ExerciseFilterChips } from '@/components/exercises/ExerciseFilterChips'
import { ExerciseFilterPanel } from '@/components/exercises/ExerciseFilterPanel'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Popover, PopoverContent, PopoverTrigger } from '@/components/ui/Popover'
import { preloadable } from '@/components/ui/preloadable'
import { SearchField } from '@/components/ui/SearchField'
import { CHOSEN_CLASS } from '@/components/ui/tones'
import { useTags } from '@/hooks/tags/useTags'
import { useDebounced } from '@/hooks/useDebounced'
import { useDialog } from '@/hooks/useDialog'
import { useBuilderLibrary } from '@/hooks/workout/useBuilderLibrary'
import { cn } from '@/lib/base/classes'
import { countActiveFilters, EMPTY_EXERCISE_FILTERS, type ExerciseFilters } from '@/lib/exercises/filters'
import { CARDIO_MODALITIES, type LibraryExercise, toLibraryExercise } from '@/lib/exercises/records'
import { LIBRARY_PANEL_LIMIT, type LibraryQuestion, type QuickFilter } from '@/lib/workout/libraryOrder'
import { LibraryExerciseRow } from './LibraryExerciseRow'

const CreateExerciseModal = preloadable(
  async () => (await import('@/components/exercises/CreateExerciseModal')).default,
)

interface ExerciseListProps {
  onAddExercise: (exercise: LibraryExercise) => void
  searchInputRef?: RefObject<HTMLInputElement | null>
  cardioDefault: boolean
  /** Stands beside the search where the panel has no header of its own. */
  trailing?: ReactNode
}

/** The exercise library beside a workout: searched by typing, added by Enter, a click or a drag. */
export function ExerciseList({ onAddExercise, searchInputRef, cardioDefault, trailing }: ExerciseListProps) {
  const ownInput = useRef<HTMLInputElement>(null)
  const input = searchInputRef ?? ownInput
  const list = useRef<HTMLDivElement>(null)
  const [search, setSearch] = useState('')
  const [filters, setFilters] = useState<ExerciseFilters>(() => ({
    ...EMPTY_EXERCISE_FILTERS,
    modalities: cardioDefault ? [...CARDIO_MODALITIES] : [],
  }))
  const [quickFilter, setQuickFilter] = useState<QuickFilter | null>(null)
  const [markedRow, setMarkedRow] = useState(0)
  const creation = useDialog()

  const { exercises, aliases, isLoading, isError, refetch, favourites, toggleFavourite, find } = useBuilderLibrary({
    readsTags: filters.tagIds.length > 0,
  })
  const { data: tags = [] } = useTags('exercise')

  // The letter typed appears at once, the list follows.
  const question = useMemo<LibraryQuestion>(() => ({ search, filters, quickFilter }), [search, filters, quickFilter])
  const answered = useDebounced(question)
  const found = useMemo(() => find(answered), [find, answered])
  // Whoever types a name and presses Enter needn't wait for the list.
  const shown = isLoading ? [] : found.slice(0, LIBRARY_PANEL_LIMIT)
  const isSearching = search.trim() !== ''

  useSlashToSearch(input)

  function changeSearch(text: string) {
    setSearch(text)
    setMarkedRow(0)
  }

  function changeFilters(next: ExerciseFilters) {
    setFilters(next)
    setMarkedRow(0)
  }

  function handleKeyDown(event: KeyboardEvent) {
    if (event.nativeEvent.isComposing) return
    if (event.key === 'ArrowDown' || event.key === 'ArrowUp') {
      event.preventDefault()
      const next = Math.max(0, Math.min(shown.length - 1, markedRow + (event.key === 'ArrowDown' ? 1 : -1)))
      setMarkedRow(next)
      requestAnimationFrame(() => {
        list.current?.querySelector(`[data-lib-index="${next}"]`)?.scrollIntoView({ block: 'nearest' })
      })
    }
    if (event.key === 'Enter') {
      event.preventDefault()
      // Somebody who types fast is ahead of the list: what counts is what was typed.
      const rows = question === answered ? found : find(question)
      const entry = rows[markedRow] ?? rows[0]
      if (!entry) return
      onAddExercise(entry.exercise)
      changeSearch('')
      input.current?.focus()
    }
  }

  async function handleCreated(created?: { id: string }) {
    if (!created) return
    const record = (await refetch()).find((exercise) => exercise.id === created.id)
    if (!record) return
    onAddExercise(toLibraryExercise(record, aliases))
    changeSearch('')
  }

  const quickChip = (key: QuickFilter, label: string) => (
    <button
      type="button"
      data-testid={`chip-${key}`}
      aria-pressed={quickFilter === key}
      onClick={() => {
        setQuickFilter(quickFilter === key ? null : key)
        setMarkedRow(0)
      }}
      className={cn(
        'h-6.5 rounded-full border border-border px-3 font-medium text-xs transition-colors duration-150 hover:bg-accent/60 touch:h-11 phone:text-sm',
        quickFilter === key && cn(CHOSEN_CLASS, 'hover:bg-primary/12'),
      )}
    >
      {label}
    </button>
  )

  return (
    <>
      <div className="flex items-center gap-1.5 px-3 pb-2.5">
        <SearchField
          ref={input}
          value={search}
          onChange={changeSearch}
          onKeyDown={handleKeyDown}
          placeholder="Search exercises...  ( / )"
          className="flex-1 [&_input]:pr-2 [&_input]:pl-8 [&_input]:text-dense"
        />
        <FilterButton exercises={exercises} filters={filters} onChange={changeFilters} tags={tags} />
        {trailing}
      </div>
      <div className="flex flex-wrap gap-1.5 px-3 pb-2.5">
        {quickChip('favorites', favourites.size > 0 ? `Favorites · ${favourites.size}` : 'Favorites')}
        {quickChip('recents', 'Recents')}
      </div>
      <ExerciseFilterChips filters={filters} onChange={changeFilters} tags={tags} className="px-3 pb-2.5" />
      {/* The room at its end is for the assistant's button. */}
      <div ref={list} className="min-h-0 flex-1 overflow-y-auto overscroll-contain bg-card px-2 pb-20">
        {isLoading && <p className="py-8 text-center text-muted-foreground text-sm">Loading...</p>}
        {isError && <LoadFailed what="Exercises" onRetry={refetch} />}
        {!isLoading && !isError && found.length === 0 && (
          <div className="flex flex-col items-center gap-3 px-4 py-8 text-center">
            <p className="text-muted-foreground text-sm">No exercises found</p>
            <Button variant="outline" size="sm" className="max-w-full" onClick={() => creation.show()}>
              <Plus />
              <span className="truncate">{isSearching ? `Create "${search.trim()}"` : 'Add custom exercise'}</span>
            </Button>
            <p className="text-muted-foreground text-xs">Saved to your library for every workout</p>
          </div>
        )}
        {shown.map((entry, index) => (
          <LibraryExerciseRow
            key={entry.record.id}
            entry={entry}
            index={index}
            isFavourite={favourites.has(entry.record.id)}
            isMarked={isSearching && index === markedRow}
            onAdd={onAddExercise}
            onToggleFavourite={toggleFavourite}
          />
        ))}
        {!isLoading && found.length > shown.length && (
          <p className="px-2 py-3 text-center text-muted-foreground text-xs">
            Showing {shown.length} of {found.length}. Refine your search to see more
          </p>
        )}
      </div>
      {creation.wasOpened && (
        <Suspense>
          <CreateExerciseModal
            {...creation.props}
            initialName={search.trim()}
            onSuccess={(created) => void handleCreated(created)}
          />
        </Suspense>
      )}
    </>
  )
}

function FilterButton(props: Parameters<typeof ExerciseFilterPanel>[0]) {
  const count = countActiveFilters(props.filters)
  return (
    <Popover>
      <PopoverTrigger asChild>
        <Button variant="outline" size="icon" aria-label="Filters" title="Filters" className="relative">
          <ListFilter />
          {count > 0 && (
            <Badge variant="default" className="absolute -top-1.5 -right-1.5 h-4.5 px-1.5 text-micro">
              {count}
            </Badge>
          )}
        </Button>
      </PopoverTrigger>
      <PopoverContent tall className="max-h-[80dvh] w-105 max-w-[90vw]">
        <ExerciseFilterPanel {...props} />
      </PopoverContent>
    </Popover>
  )
}

/** "/" goes to the search from anywhere, except where it is being typed. */
function useSlashToSearch(input: RefObject<HTMLInputElement | null>) {
  useEffect(() => {
    const handleKeyDown = (event: globalThis.KeyboardEvent) => {
      if (event.key !== '/' || event.ctrlKey || event.metaKey || event.altKey) return
      const target = event.target as HTMLElement
      const isHidden = !input.current?.checkVisibility?.()
      if (isHidden || target.isContentEditable || target.closest?.('input, textarea, select')) return
      event.preventDefault()
      input.current?.focus()
    }
    window.addEventListener('keydown', handleKeyDown)
    return () => window.removeEventListener('keydown', handleKeyDown)
  }, [input])
}
