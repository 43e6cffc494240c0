/*
 * Lets the user search the exercises and pick swaps for one row, with the swaps chosen so far as
 * removable chips above the list. The typed text goes through `find` to `swapCandidates`, which
 * gets the row's own exercise and its stored swaps along with it. A pick or a removal is only
 * reported to the caller, and the chips and the count in the title follow when new `swaps` come
 * in.
 */
import { useCallback, useState } from 'react'
import { Dialog, DialogContent, DialogHeader, DialogTitle } from '@/components/ui/Dialog'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { SearchList } from '@/components/ui/lists/SearchList'
import { RemovableChip } from '@/components/ui/RemovableChip'
import { usePickerExercises } from '@/hooks/exercises/usePickerExercises'
import { MAX_SWAPS } from '@/lib/workout/modalityRecipes'
import type { ExerciseRow } from '@/lib/workout/records'
import { swapCandidates } from '@/lib/workout/swaps'

export function AddSwapDialog({
  row,
  swaps,
  onAdd,
  onRemove,
  onClose,
  onClosed,
}: {
  row: ExerciseRow
  /**
   * These carry names for the chips, while `row.swaps` is what the search works with; the caller
   * has to keep the two in step.
   */
  swaps: { id: string; name: string }[]
  onAdd: (exerciseId: string) => void
  onRemove: (exerciseId: string) => void
  onClose: () => void
  /** The dialog is gone; the caller takes the keyboard. */
  onClosed: () => void
}) {
  const [search, setSearch] = useState('')
  const { exercises, isLoading, isError, refetch } = usePickerExercises()
  // Taken out of the row so that `find` depends on these two values alone. An edit to another
  // field of the row then leaves `find` the same function.
  const { exerciseId, swaps: stored } = row
  const find = useCallback(
    (text: string) => swapCandidates(exercises, { exerciseId, swaps: stored }, text),
    [exercises, exerciseId, stored],
  )

  // The search text is emptied so that the next search starts afresh. The dialog isn't closed from
  // here, so several swaps can be picked in a row.
  function handlePick(exerciseId: string) {
    setSearch('')
    onAdd(exerciseId)
  }

  // `open` is fixed, so the dialog goes away only when the caller stops rendering it after
  // `onClose`.
  return (
    <Dialog open onOpenChange={onClose}>
      <DialogContent
        className="max-w-md"
        aria-describedby={undefined}
        onCloseAutoFocus={(event) => {
          event.preventDefault()
          onClosed()
        }}
        onOpenAutoFocus={(event) => {
          // The default focus is replaced by the first input in the content, so that typing
          // searches at once.
          event.preventDefault()
          ;(event.currentTarget as HTMLElement).querySelector('input')?.focus()
        }}
      >
        <DialogHeader>
          <DialogTitle>{`Add swap (${swaps.length}/${MAX_SWAPS})`}</DialogTitle>
        </DialogHeader>
        {swaps.length > 0 && (
          <div className="flex flex-wrap gap-1.5">
            {swaps.map(({ id, name }) => (
              <RemovableChip key={id} label={name} onRemove={() => onRemove(id)} />
            ))}
          </div>
        )}
        <SearchList
          label="Search exercises"
          placeholder="Search exercises..."
          search={search}
          onSearchChange={setSearch}
          find={find}
          getKey={(exercise) => exercise.id}
          onPick={(exercise) => handlePick(exercise.id)}
          rowHeight={36}
          busy={isLoading}
          empty={isError ? <LoadFailed what="Exercises" onRetry={refetch} inline /> : 'No exercises found'}
          className="h-80 overflow-hidden rounded-control border border-border"
          renderItem={(exercise) => <span className="truncate text-dense leading-6">{exercise.name}</span>}
        />
      </DialogContent>
    </Dialog>
  )
}
