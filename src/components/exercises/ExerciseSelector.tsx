/*
 * Shows the exercise of a table row as a button and opens a searchable list to change it. The
 * outer component gives the memoised inner one a steady callback, so that typing elsewhere in the
 * row needn't render it again. The inner one holds the open state, search and cardio switch, while
 * the list exists just during an opening. A pick is remembered, closes the popover and goes to the
 * parent, which owns `value`.
 */
import { Check, ChevronsUpDown, X } from 'lucide-react'
import { memo, useCallback, useState } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { SearchList } from '@/components/ui/lists/SearchList'
import { PickerPopover } from '@/components/ui/PickerPopover'
import { useExerciseLibrary } from '@/hooks/exercises/useExerciseLibrary'
import { usePickerExercises } from '@/hooks/exercises/usePickerExercises'
import { useLatest } from '@/hooks/useLatest'
import { cardioExercises, searchPickerExercises } from '@/lib/exercises/pickerLists'
import type { LibraryExercise } from '@/lib/exercises/records'
import { ExerciseThumbnail } from './ExerciseThumbnail'
import { exerciseLine } from './exerciseLine'

export interface ExerciseSelectorProps {
  /**
   * The chosen exercise's id; an empty string means none is chosen and shows the placeholder.
   */
  value: string
  /**
   * Gets the whole exercise besides the id, so the row can store a snapshot without looking it up.
   */
  onChange: (exerciseId: string, exercise: LibraryExercise) => void
  placeholder?: string
  /** The row's stored snapshot; its name is shown even when the library no longer has the exercise. */
  currentExercise?: LibraryExercise
  /** Offers to show cardio exercises only, and starts so. */
  cardioDefault?: boolean
}

/** The exercise of a row on the desk, changed by searching the library. */
export function ExerciseSelector({ onChange, ...props }: ExerciseSelectorProps) {
  // Its row is rendered again with every key typed there, and brings a new `onChange` each time.
  const latest = useLatest(onChange)
  // Reads `latest.current` when called, not when created, so the newest `onChange` runs although
  // this function's identity depends on the ref alone.
  const handleChange = useCallback<typeof onChange>((id, exercise) => latest.current(id, exercise), [latest])
  // The other props pass unchanged and must keep their identity too: a `currentExercise` rebuilt
  // at each render would defeat the memo.
  return <Selector {...props} onChange={handleChange} />
}

const Selector = memo(function Selector({
  value,
  onChange,
  placeholder = 'Select exercise...',
  currentExercise,
  cardioDefault = false,
}: ExerciseSelectorProps) {
  const [isOpen, setIsOpen] = useState(false)
  // Kept here and not in the list, which unmounts on closing; search text and cardio switch
  // therefore survive until the next opening.
  const [search, setSearch] = useState('')
  const [cardioOnly, setCardioOnly] = useState(cardioDefault)
  // Bridges the gap when the parent stores the new id but supplies no snapshot: the name is known
  // from the pick without the library.
  const [picked, setPicked] = useState<LibraryExercise>()

  function handlePick(exercise: LibraryExercise) {
    setPicked(exercise)
    setIsOpen(false)
    onChange(exercise.id, exercise)
  }

  // The snapshot's name wins. The remembered pick counts only while its id is still `value`: after
  // picking b the button shows b's name, but if the parent then sets c, the result is empty and
  // `LibraryName` looks c up.
  const knownName = currentExercise?.name || (picked?.id === value ? picked.name : '')
  return (
    <PickerPopover
      open={isOpen}
      onOpenChange={setIsOpen}
      title="Choose exercise"
      contentProps={{ align: 'start', className: 'w-100' }}
      trigger={
        <Button
          variant="ghost"
          role="combobox"
          aria-expanded={isOpen}
          aria-label={knownName ? `Exercise: ${knownName}` : placeholder}
          title={knownName || undefined}
          className="h-auto min-h-9 w-full min-w-0 justify-between gap-1.5 whitespace-normal px-2 py-1 text-left"
        >
          <span className="line-clamp-2 min-w-0 break-words 2xl:line-clamp-1">
            {knownName || <LibraryName exerciseId={value} placeholder={placeholder} />}
          </span>
          <ChevronsUpDown className="size-3.5 text-muted-foreground" />
        </Button>
      }
    >
      <ExerciseChoices
        value={value}
        search={search}
        onSearchChange={setSearch}
        offersCardio={cardioDefault}
        cardioOnly={cardioOnly}
        onCardioOnlyChange={setCardioOnly}
        onPick={handlePick}
      />
    </PickerPopover>
  )
})

/** For rows without a snapshot: the name, if the library happens to be loaded. */
function LibraryName({ exerciseId, placeholder }: { exerciseId: string; placeholder: string }) {
  // `enabled: false` keeps a table of rows from fetching the whole library just to show names.
  // This component is mounted only when no name is known, so other rows don't read the library
  // here.
  const { exercises } = useExerciseLibrary({ enabled: false })
  // An empty id skips the search, and an unknown one finds nothing; both end in the placeholder.
  const name = exerciseId && exercises.find((exercise) => exercise.id === exerciseId)?.name
  return name || <span className="text-muted-foreground">{placeholder}</span>
}

/** Mounted while the picker is open, so that the library loads on the first opening. */
function ExerciseChoices({
  value,
  search,
  onSearchChange,
  offersCardio,
  cardioOnly,
  onCardioOnlyChange,
  onPick,
}: {
  /**
   * Marks the current choice with a tick and doesn't affect which rows are listed.
   */
  value: string
  search: string
  onSearchChange: (text: string) => void
  offersCardio: boolean
  cardioOnly: boolean
  onCardioOnlyChange: (cardioOnly: boolean) => void
  onPick: (exercise: LibraryExercise) => void
}) {
  const { exercises, isLoading, isError, refetch } = usePickerExercises()
  // Worked out even while the whole library is shown, because the bar names the number of cardio
  // exercises in both positions of the switch.
  const cardio = cardioExercises(exercises)
  const offered = cardioOnly ? cardio : exercises
  // Renewed when the offered list changes, so switching between cardio and the whole library gives
  // the search list a function over the right exercises.
  const find = useCallback((text: string) => searchPickerExercises(offered, text), [offered])
  // Waits for a loaded library, as the count in the bar would mean nothing before that or after a
  // failure.
  const showsCardioBar = offersCardio && !isLoading && !isError

  return (
    <SearchList
      label="Search exercises or aliases"
      placeholder="Search exercises or aliases..."
      search={search}
      onSearchChange={onSearchChange}
      find={find}
      getKey={(exercise) => exercise.id}
      onPick={onPick}
      rowHeight={48}
      busy={isLoading}
      empty={isError ? <LoadFailed what="Exercises" onRetry={refetch} inline /> : 'No exercise found.'}
      header={(shownCount) =>
        showsCardioBar && (
          <div className="flex min-h-10 items-center justify-between gap-2 border-border border-b px-3 text-xs">
            {cardioOnly ? (
              <button type="button" title="Show the whole library" onClick={() => onCardioOnlyChange(false)}>
                <Badge variant="info">
                  Cardio & Conditioning · {cardio.length}
                  <X />
                </Badge>
              </button>
            ) : (
              <Button variant="link" size="sm" className="px-0 text-xs" onClick={() => onCardioOnlyChange(true)}>
                Filter to Cardio & Conditioning ({cardio.length})
              </Button>
            )}
            <span className="text-muted-foreground tabular-nums">{shownCount} shown</span>
          </div>
        )
      }
      renderItem={(exercise) => (
        <>
          <ExerciseThumbnail exercise={exercise} />
          <span className="min-w-0 flex-1">
            <span className="block truncate font-medium text-dense leading-5 phone:text-roomy">{exercise.name}</span>
            <span className="block truncate text-muted-foreground text-xs">{exerciseLine(exercise, ' • ')}</span>
          </span>
          {exercise.id === value && <Check aria-label="Chosen" className="size-4 shrink-0 text-primary" />}
        </>
      )}
    />
  )
}
