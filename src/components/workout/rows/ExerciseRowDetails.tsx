/*
 * Lays out the panel of secondary settings under an exercise row. What appears depends on two
 * things together: the display mode of the exercise and the organisation of `settings` in the row
 * context. Each edit goes straight up as a patch through `onUpdate`, and the fields show whatever
 * the row then holds, since there is no local state. Swaps are there in every case.
 */
import { Input } from '@/components/ui/Input'
import { Textarea } from '@/components/ui/Textarea'
import { exerciseDisplayMode } from '@/lib/workout/cardio'
import type { RowContext } from '@/lib/workout/modalityRecipes'
import type { ExerciseRow } from '@/lib/workout/records'
import { DetailsBlock } from './DetailsBlock'
import { FieldTools } from './FieldBox'
import { IntensifierFields } from './IntensifierFields'
import { RowSwaps } from './RowSwaps'

/** Under a row: tempo, intensifier and swaps. */
export function ExerciseRowDetails({
  row,
  rowContext,
  onUpdate,
  onFillDownTempo,
}: {
  row: ExerciseRow
  rowContext: RowContext
  onUpdate: (patch: Partial<ExerciseRow>) => void
  onFillDownTempo?: () => void
}) {
  const { settings, isCardioWorkout } = rowContext
  const mode = exerciseDisplayMode(row, isCardioWorkout)
  // Both the exercise's mode and the setting must allow the field. A missing setting counts as on:
  // with `settings` undefined and `mode.showTempo` true the tempo is shown, and only an explicit
  // false hides it.
  const showTempo = mode.showTempo && (settings?.workoutShowTempo ?? true)
  const showIntensifier = mode.showIntensifier && (settings?.workoutShowIntensifiers ?? true)
  // The instructions are part of this object, so their field exists only once an intensifier is
  // chosen. An edit copies the whole object and replaces the one text; a patch with the
  // instructions alone would drop the type and the protocol fields.
  const { intensifier } = row
  return (
    <div className="mr-2 mb-2 ml-7 flex flex-col gap-3 rounded-card bg-muted/60 p-3">
      <div className="flex flex-wrap items-start gap-x-6 gap-y-3">
        {showTempo && (
          <DetailsBlock label="Tempo" hint="Ecc-Pau-Con-Pau">
            <span className="group/field relative">
              <Input
                aria-label="Tempo"
                placeholder="3-1-2-0"
                value={row.tempo ?? ''}
                onChange={(event) => onUpdate({ tempo: event.target.value })}
                className="h-8 w-28 text-center text-dense"
              />
              <FieldTools name="tempo" onFillDown={onFillDownTempo} />
            </span>
          </DetailsBlock>
        )}
        {showIntensifier && <IntensifierFields row={row} settings={settings} onUpdate={onUpdate} />}
        <RowSwaps row={row} onUpdate={onUpdate} />
      </div>
      {showIntensifier && intensifier && (
        <Textarea
          aria-label="Instructions for the intensifier"
          placeholder="Instructions..."
          value={intensifier.instructions ?? ''}
          onChange={(event) => onUpdate({ intensifier: { ...intensifier, instructions: event.target.value } })}
          grows
          className="min-h-9 py-1.5 text-dense"
        />
      )}
    </div>
  )
}
