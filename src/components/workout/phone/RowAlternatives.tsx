/*
 * Lists the alternatives of one row by name and lets the user remove, add or reset them. The list
 * is worked out from the row on each render, and each change goes up as a patch of `swaps` alone,
 * so the parent's new row brings the new list. Adding is left to the parent, which is told through
 * onAdd.
 */
import { Plus, RotateCcw } from 'lucide-react'
import { SheetFieldRow } from '@/components/ui/phone/SheetCard'
import { SheetRow, SheetSectionLabel } from '@/components/ui/phone/SheetRow'
import { useExerciseLibrary } from '@/hooks/exercises/useExerciseLibrary'
import { MAX_SWAPS } from '@/lib/workout/modalityRecipes'
import type { ExerciseRow } from '@/lib/workout/records'
import { removeSwap, resetSwaps, swapsOf } from '@/lib/workout/swaps'

interface RowAlternativesProps {
  row: ExerciseRow
  onUpdate: (patch: Partial<ExerciseRow>) => void
  onAdd: () => void
}

/** The exercises that a client may do in place of the row's own. */
export function RowAlternatives({ row, onUpdate, onAdd }: RowAlternativesProps) {
  const { exercises } = useExerciseLibrary()
  // The effective list is what gets shown and counted; the overrides serve here just to decide
  // whether there is anything to reset.
  const { effectiveList, overrides } = swapsOf(row)
  // "At least" rather than "equal", so a stored list that is longer than the limit also blocks
  // adding.
  const isFull = effectiveList.length >= MAX_SWAPS
  return (
    <>
      <SheetSectionLabel>Alternatives</SheetSectionLabel>
      {effectiveList.length === 0 && (
        <p className="px-2 py-1 text-muted-foreground text-sm">No alternatives. The client sees only this exercise.</p>
      )}
      {effectiveList.map((id) => (
        <SheetFieldRow
          key={id}
          className="px-2"
          label={exercises.find((one) => one.id === id)?.name ?? 'Exercise'}
          removeLabel="Remove alternative"
          onRemove={() => onUpdate({ swaps: removeSwap(row, id) })}
        />
      ))}
      <SheetRow
        icon={<Plus />}
        tone="primary"
        label="Add alternative"
        sublabel={isFull ? `Up to ${MAX_SWAPS} alternatives` : `${effectiveList.length}/${MAX_SWAPS}`}
        disabled={isFull || !row.exerciseId}
        onClick={onAdd}
      />
      {overrides.length > 0 && (
        <SheetRow
          icon={<RotateCcw />}
          label="Reset to library alternatives"
          onClick={() => onUpdate({ swaps: resetSwaps(row) })}
        />
      )}
    </>
  )
}
