/*
 * Shows the settings of one exercise row in a bottom sheet: video, prescription, technique, notes,
 * alternatives and the actions on the row. The outer component decides whether the sheet is open
 * and what its header says, and the body lays out the fields. Edits go out through onUpdate as
 * patches and come back in through place, so the sheet keeps no draft that would have to be saved.
 * Sections marked as timed get another prescription form than the rest.
 */
import { ArrowDown, ArrowUp, Copy, Play, Replace, Trash2 } from 'lucide-react'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import { SheetRow, SheetSectionLabel } from '@/components/ui/phone/SheetRow'
import { Textarea } from '@/components/ui/Textarea'
import { useTaxonomyLabels } from '@/hooks/exercises/useTaxonomyLabels'
import { useLastGiven } from '@/hooks/useLastGiven'
import { videoPageUrl } from '@/lib/exercises/videoLinks'
import type { RowContext } from '@/lib/workout/modalityRecipes'
import type { ExerciseRow } from '@/lib/workout/records'
import type { RowPlace } from './phoneEditor'
import { RowAlternatives } from './RowAlternatives'
import { RowPrescription } from './RowPrescription'
import { RowTechnique } from './RowTechnique'
import { RowThumbnail } from './RowThumbnail'
import { TimedRowPrescription } from './TimedRowPrescription'

interface MobileExerciseSheetProps {
  /** The open row and where it stands; null while the sheet is closed. */
  place: RowPlace | null
  context: RowContext
  /**
   * These two just disable the move buttons; the limits of the list are worked out by the caller.
   */
  canMoveUp: boolean
  canMoveDown: boolean
  onClose: () => void
  /**
   * Gets only the fields that changed, such as the notes alone, to be merged into the row.
   */
  onUpdate: (patch: Partial<ExerciseRow>) => void
  onReplace: () => void
  onAddAlternative: () => void
  /**
   * -1 moves the row up, 1 moves it down.
   */
  onMove: (step: -1 | 1) => void
  onDuplicate: () => void
  onDelete: () => void
}

/** Everything about one exercise of a workout. Each change is in the workout at once. */
export function MobileExerciseSheet(props: MobileExerciseSheetProps) {
  // Still holds the row when place has become null, so that the sheet has contents while it
  // closes.
  const shown = useLastGiven(props.place)
  // Must stay above the early return, since React needs the same hooks in the same order on every
  // render.
  const describe = useExerciseDescription()
  if (!shown) return null
  const { row } = shown
  // The key builds the body anew for another row, so that state inside its fields doesn't pass
  // from one exercise to the next. place comes after the spread props on purpose: it replaces the
  // one that may be null.
  return (
    <BottomSheet
      open={props.place !== null}
      onOpenChange={props.onClose}
      data-testid="exercise-sheet"
      title={row.exercise?.name || 'Exercise'}
      subtitle={describe(row)}
      action={<RowThumbnail exercise={row.exercise} />}
    >
      <SheetBody key={row.id} {...props} place={shown} />
    </BottomSheet>
  )
}

function SheetBody({
  place,
  context,
  canMoveUp,
  canMoveDown,
  onUpdate,
  onReplace,
  onAddAlternative,
  onMove,
  onDuplicate,
  onDelete,
}: MobileExerciseSheetProps & { place: RowPlace }) {
  const { row, section } = place
  // Links come from records that others wrote: only web addresses are opened.
  const videoUrl = videoPageUrl(row.exercise?.videoUrl)
  // Both prescription forms take the same props: everything in place, plus the context and the
  // update callback.
  const fields = { ...place, context, onUpdate }
  // The video row appears only when videoPageUrl returned an address, and noopener keeps the
  // opened page from reaching this window. Notes that are missing show as empty text, and clearing
  // them stores an empty string.
  return (
    <>
      {videoUrl && (
        <SheetRow
          icon={<Play />}
          tone="danger"
          label="Watch video"
          sublabel="Opens the exercise video"
          onClick={() => window.open(videoUrl, '_blank', 'noopener')}
        />
      )}
      <SheetSectionLabel>{section.isTimed ? 'Timed prescription' : 'Prescription'}</SheetSectionLabel>
      {section.isTimed ? <TimedRowPrescription {...fields} /> : <RowPrescription {...fields} />}
      <RowTechnique row={row} context={context} onUpdate={onUpdate} />
      <SheetSectionLabel>Notes to client</SheetSectionLabel>
      <div className="px-2">
        <Textarea
          aria-label="Notes to client"
          placeholder="Cues, setup, what to watch for..."
          rows={2}
          grows
          className="min-h-16"
          value={row.coachNotesClientVisible ?? ''}
          onChange={(event) => onUpdate({ coachNotesClientVisible: event.target.value })}
        />
      </div>
      <RowAlternatives row={row} onUpdate={onUpdate} onAdd={onAddAlternative} />
      <SheetSectionLabel>Row</SheetSectionLabel>
      <SheetRow
        icon={<Replace />}
        label={row.exerciseId ? 'Replace exercise' : 'Choose exercise'}
        sublabel={
          row.exerciseId
            ? 'Keeps sets and metrics. With another type of exercise these and the rest start anew'
            : undefined
        }
        onClick={onReplace}
      />
      <SheetRow icon={<ArrowUp />} label="Move up" disabled={!canMoveUp} onClick={() => onMove(-1)} />
      <SheetRow icon={<ArrowDown />} label="Move down" disabled={!canMoveDown} onClick={() => onMove(1)} />
      <SheetRow icon={<Copy />} label="Duplicate" onClick={onDuplicate} />
      <SheetRow icon={<Trash2 />} label="Delete exercise" destructive onClick={onDelete} />
    </>
  )
}

/** "Chest, Triceps · Barbell", as far as the row's copy of the exercise knows it. */
function useExerciseDescription() {
  // The hook runs once per render and returns a plain function, which can then be called after the
  // early return in the sheet.
  const { taxonomyLabel } = useTaxonomyLabels()
  return ({ exercise, exerciseId }: ExerciseRow) => {
    // The list of muscles wins. The single primaryMuscle is used only when the list is missing or
    // empty, and an empty one is filtered out.
    const listed = exercise?.primaryMuscles ?? []
    const muscles = listed.length > 0 ? listed : [exercise?.primaryMuscle ?? ''].filter(Boolean)
    // Empty halves are removed before joining, so muscles without equipment give "Chest, Triceps"
    // with no dot at the end.
    const text = [
      muscles.map((muscle) => taxonomyLabel('muscle', muscle)).join(', '),
      (exercise?.equipment ?? []).map((tool) => taxonomyLabel('equipment', tool)).join(', '),
    ]
      .filter(Boolean)
      .join(' · ')
    // No text but a chosen exercise means that its copy has no details, so the subtitle is left
    // out instead of claiming that nothing is chosen.
    return text || (exerciseId ? undefined : 'No exercise chosen yet')
  }
}
