/*
 * Lists a row's swaps as removable chips, with buttons to add one and to reset the list. What is
 * shown is derived from `row` on each render, and changes leave as a `swaps` patch through
 * `onUpdate`; the state kept here is just whether the dialog is open. Chips and dialog share
 * `handleRemove`, and when the dialog has closed, focus returns to this block.
 */
import { Plus } from 'lucide-react'
import { useRef, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { RemovableChip } from '@/components/ui/RemovableChip'
import { useExerciseLibrary } from '@/hooks/exercises/useExerciseLibrary'
import { MAX_SWAPS } from '@/lib/workout/modalityRecipes'
import type { ExerciseRow } from '@/lib/workout/records'
import { addSwap, removeSwap, resetSwaps, swapsOf } from '@/lib/workout/swaps'
import { AddSwapDialog } from './AddSwapDialog'
import { DetailsBlock } from './DetailsBlock'

/** Exercises that may take the place of the row's own. */
export function RowSwaps({ row, onUpdate }: { row: ExerciseRow; onUpdate: (patch: Partial<ExerciseRow>) => void }) {
  const [isAdding, setIsAdding] = useState(false)
  const buttons = useRef<HTMLDivElement>(null)
  const { exercises } = useExerciseLibrary()
  const { effectiveList, overrides } = swapsOf(row)
  // While the library holds no exercise with this id, the id itself stands in as the name.
  const swaps = effectiveList.map((id) => ({ id, name: exercises.find((one) => one.id === id)?.name ?? id }))
  const handleRemove = (id: string) => onUpdate({ swaps: removeSwap(row, id) })

  /** The button that was pressed may be gone: with three swaps there is none to add. */
  function keepFocus() {
    // Looked up by its `aria-label`, so the two texts must change together. Without that button,
    // the first one in the block gets the focus.
    const next = buttons.current?.querySelector<HTMLElement>('[aria-label="Add swap"]')
    ;(next ?? buttons.current?.querySelector('button'))?.focus()
  }

  function handleAdd(id: string) {
    const added = addSwap(row, id)
    // A refused swap changes nothing and leaves the dialog open.
    if (!added) return
    onUpdate({ swaps: added })
    // Counts the new list, since `row` still holds the old one here. The swap that fills the last
    // place closes the dialog; before that it stays open for more.
    if (added.effectiveList.length >= MAX_SWAPS) setIsAdding(false)
  }

  return (
    <DetailsBlock label="Swaps">
      <div ref={buttons} className="flex min-h-8 flex-wrap items-center gap-1.5">
        {swaps.map(({ id, name }) => (
          <RemovableChip key={id} label={name} onRemove={() => handleRemove(id)} />
        ))}
        {swaps.length === 0 && <span className="text-dense text-muted-foreground">No swaps</span>}
        {swaps.length < MAX_SWAPS && (
          <Button
            variant="outline"
            size="icon-sm"
            data-item
            aria-label="Add swap"
            title="Add swap"
            onClick={() => setIsAdding(true)}
          >
            <Plus />
          </Button>
        )}
        {overrides.length > 0 && (
          <Button variant="ghost" size="sm" className="h-7 px-2" onClick={() => onUpdate({ swaps: resetSwaps(row) })}>
            Reset
          </Button>
        )}
      </div>
      {isAdding && (
        <AddSwapDialog
          row={row}
          swaps={swaps}
          onAdd={handleAdd}
          onRemove={handleRemove}
          onClose={() => setIsAdding(false)}
          onClosed={keepFocus}
        />
      )}
    </DetailsBlock>
  )
}
