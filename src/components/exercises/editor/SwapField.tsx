/*
 * Lets a coach search the exercises and pick a limited number as swaps, kept by the parent as a
 * list of ids. Typed text passes through a delay before the candidates are worked out, and these
 * depend on the list being open. Mouse and keyboard move the same mark and add through the same
 * function. Once the limit is reached the search field disappears, and removing a chip brings it
 * back.
 */
import { type KeyboardEvent, useCallback, useMemo, useState } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Input } from '@/components/ui/Input'
import { Label } from '@/components/ui/Label'
import { RemovableChip } from '@/components/ui/RemovableChip'
import { isWindow, scrollerOf } from '@/components/ui/scrollFrame'
import { usePickerExercises } from '@/hooks/exercises/usePickerExercises'
import { useDebounced } from '@/hooks/useDebounced'
import { cn } from '@/lib/base/classes'
import { MAX_SUGGESTED_SWAPS } from '@/lib/exercises/exerciseForm'
import { searchPickerExercises } from '@/lib/exercises/pickerLists'
import type { LibraryRecord } from '@/lib/exercises/records'

/**
 * Longest list of candidates shown at once.
 */
const LISTED = 8

/** A list that opens below the visible part of the form takes its field to the top, so that both are seen. */
function bringIntoView(list: HTMLElement | null) {
  // React also calls a ref with null when the list goes away. Since this function is defined
  // outside the component it stays the same between renders, so it runs when the list appears and
  // not on each keystroke.
  const form = list && scrollerOf(list)
  // Acts only where a part of the page scrolls by itself; if the window is the scroller nothing is
  // moved.
  if (!form || isWindow(form)) return
  const isCut = list.getBoundingClientRect().bottom > form.getBoundingClientRect().bottom
  // The parent holds both the field and the list. Scrolling to the list alone could push the field
  // out of sight.
  if (isCut) list.parentElement?.scrollIntoView({ block: 'start' })
}

/** Up to three exercises that a client may do instead. */
export function SwapField({
  exercises,
  ownId,
  swaps,
  onChange,
}: {
  /** The whole library, archived exercises included: chosen ones keep their names. */
  exercises: LibraryRecord[]
  /**
   * Keeps an exercise from being offered as its own swap. Undefined leaves nothing out.
   */
  ownId?: string
  /**
   * Ids in the order they were added, each once: ids already here are not offered again.
   */
  swaps: string[]
  onChange: (swaps: string[]) => void
}) {
  const { exercises: offered } = usePickerExercises()
  // Searches the whole library rather than `offered`, so a swap that can no longer be picked still
  // shows its name. An id found nowhere gets the label "Unknown".
  const recordOf = (id: string) => exercises.find((exercise) => exercise.id === id)
  const [search, setSearch] = useState('')
  const [isOpen, setIsOpen] = useState(false)
  const isFull = swaps.length >= MAX_SUGGESTED_SWAPS
  // Filters before cutting to length. The other way round, chosen exercises among the first hits
  // would use up places and shorten the list.
  const find = useCallback(
    (text: string) =>
      searchPickerExercises(offered, text)
        .filter(({ id }) => id !== ownId && !swaps.includes(id))
        .slice(0, LISTED),
    [offered, ownId, swaps],
  )
  // The letter typed appears at once, the list follows.
  const answered = useDebounced(search)
  // A closed list is simply an empty one. The markup and the key handler therefore test only the
  // number of candidates, never `isOpen`.
  const candidates = useMemo(() => (isOpen ? find(answered) : []), [isOpen, find, answered])
  // The mark is stored with the length of the list it was made for.
  const [marked, setMarked] = useState({ count: 0, at: 0 })
  // If the length has changed since, the mark falls back to the first entry without an effect to
  // reset it. Marking index 6 of 8 and then narrowing to 3 gives 0, so the mark can't point past
  // the end.
  const markedAt = marked.count === candidates.length ? marked.at : 0
  const mark = (at: number) => setMarked({ count: candidates.length, at })

  // Leaves the list open, so that keyboard users can go on to the next swap; the click handler
  // closes it itself.
  function add(id: string) {
    onChange([...swaps, id])
    setSearch('')
  }

  function handleKeyDown(event: KeyboardEvent) {
    // With nothing listed, keys keep their usual meaning, and Escape can reach whatever surrounds
    // the field. During composition, Enter and the arrows belong to the input method.
    if (candidates.length === 0 || event.nativeEvent.isComposing) return
    const count = candidates.length
    // The mark wraps around. With 8 candidates, down from 7 gives 8 % 8 = 0, and up from 0 gives
    // (0 + 8 - 1) % 8 = 7; adding the count first avoids a negative remainder.
    if (event.key === 'ArrowDown') mark((markedAt + 1) % count)
    else if (event.key === 'ArrowUp') mark((markedAt + count - 1) % count)
    else if (event.key === 'Enter') {
      // Enter may come before the delayed list has caught up. If "squ" is typed while the list
      // still answers "sq", the mark belongs to the older list, so the current text is searched at
      // once and its first hit is taken.
      const picked = search === answered ? candidates[markedAt] : find(search)[0]
      // That fresh search may find nothing, and then Enter adds nothing.
      if (picked) add(picked.id)
    } else if (event.key === 'Escape') setIsOpen(false)
    else return
    // Reached only by the four keys handled above. Other keys return earlier, or typing in the
    // field would be blocked.
    event.preventDefault()
  }

  return (
    <div className="flex flex-col gap-1.5">
      <Label htmlFor="swap-search">
        Coach Suggested Swaps (up to {MAX_SUGGESTED_SWAPS})
        <span className="font-normal text-muted-foreground text-xs tabular-nums">
          {swaps.length}/{MAX_SUGGESTED_SWAPS}
        </span>
      </Label>
      {!isFull && (
        <div className="relative scroll-mt-2">
          <Input
            id="swap-search"
            role="combobox"
            aria-expanded={candidates.length > 0}
            data-takes-escape={candidates.length > 0}
            aria-controls="swap-candidates"
            autoComplete="off"
            value={search}
            placeholder="Search exercises to suggest as alternatives..."
            onChange={(event) => {
              setSearch(event.target.value)
              setIsOpen(true)
            }}
            onFocus={() => setIsOpen(true)}
            onClick={() => setIsOpen(true)}
            onBlur={() => setIsOpen(false)}
            onKeyDown={handleKeyDown}
          />
          {candidates.length > 0 && (
            <div
              ref={bringIntoView}
              id="swap-candidates"
              role="listbox"
              aria-label="Exercises to suggest"
              // Pressing must not take the focus from the field: the list would be gone before the click.
              onMouseDown={(event) => event.preventDefault()}
              className="absolute inset-x-0 top-full z-10 mt-1 rounded-card border border-border bg-popover p-1 shadow-float"
            >
              {candidates.map((exercise, at) => (
                // biome-ignore lint/a11y/useKeyWithClickEvents: the field above has the keyboard
                <div
                  key={exercise.id}
                  role="option"
                  tabIndex={-1}
                  aria-selected={at === markedAt}
                  onPointerMove={() => at !== markedAt && mark(at)}
                  onClick={() => {
                    add(exercise.id)
                    // Out of the way of what stands below. Those who type go on to the next one.
                    setIsOpen(false)
                  }}
                  className={cn(
                    'flex min-h-8 cursor-default items-center justify-between gap-2 rounded-[6px] px-2 text-dense touch:min-h-11 phone:text-roomy',
                    at === markedAt && 'bg-accent',
                  )}
                >
                  <span className="truncate">{exercise.name}</span>
                  {recordOf(exercise.id)?.is_platform && <Badge variant="info">Platform</Badge>}
                </div>
              ))}
            </div>
          )}
        </div>
      )}
      {swaps.length > 0 && (
        <div className="flex flex-wrap gap-1.5 pt-1">
          {swaps.map((id) => (
            <RemovableChip
              key={id}
              label={recordOf(id)?.name ?? 'Unknown'}
              onRemove={() => onChange(swaps.filter((other) => other !== id))}
            />
          ))}
        </div>
      )}
    </div>
  )
}
