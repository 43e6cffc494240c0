/*
 * Renders one exercise of a timed section as a line: grip, checkbox, picture, exercise selector,
 * fields and actions. The protocol decides which fields appear, and the row's own `timed` values
 * fill them. The component holds no state: an edit leaves through `onUpdate` as a patch of the
 * row, and comes back as a new `exercise` prop. Filling down, removing, duplicating and selecting
 * are left to the caller's callbacks.
 */
import { Plus } from 'lucide-react'
import { ExerciseSelector } from '@/components/exercises/ExerciseSelector'
import { Badge } from '@/components/ui/Badge'
import { Checkbox } from '@/components/ui/Checkbox'
import { tellNotesStay } from '@/hooks/workout/tellNotesStay'
import { cn } from '@/lib/base/classes'
import { exerciseDisplayMode } from '@/lib/workout/cardio'
import { DEFAULT_TIMED_ROUNDS } from '@/lib/workout/factories'
import { replaceExerciseOnly } from '@/lib/workout/modalityRecipes'
import type { ExerciseRow, TimedProtocol, TimedSettings } from '@/lib/workout/records'
import { type TimedField, timedFieldVisibility, timedRoundsLabel } from '@/lib/workout/timed/timedSummary'
import { COLUMN_CLASS, EXERCISE_CLASS } from './fieldStyle'
import { ExerciseNotesButton, RowEndButtons, type RowMoves, RowPhoneMenu } from './RowButtons'
import { RowGrip } from './RowGrip'
import { RowPicture } from './RowPicture'
import { TimedRowField } from './TimedRowField'

/**
 * Of the moves, the grip takes just `onMove`, while the phone menu takes all three. In the menu a
 * missing `canMoveUp` or `canMoveDown` disables its item, but the arrow keys on the grip call
 * `onMove` without looking at either, so the caller must cope with a step past the end.
 */
interface TimedExerciseRowProps extends RowMoves {
  exercise: ExerciseRow
  protocol: TimedProtocol
  /** Of the section, with defaults. */
  settings: TimedSettings
  isCardioWorkout: boolean
  /** The row shares its rounds with the others of its group. */
  inGroup: boolean
  /** The interval that the row owns in an EMOM. */
  slotBadge?: string
  isSelected: boolean
  onToggleSelect: () => void
  onUpdate: (patch: Partial<ExerciseRow>) => void
  onRemove: () => void
  onDuplicate: () => void
  onFillDown: (field: TimedField) => void
  sectionId: string
  groupId: string
}

/** One exercise of a timed section: rounds, work, rest and repetitions, as far as the protocol uses them. */
export function TimedExerciseRow({
  exercise: row,
  protocol,
  settings,
  isCardioWorkout,
  inGroup,
  slotBadge,
  isSelected,
  onToggleSelect,
  onUpdate,
  onRemove,
  onDuplicate,
  onFillDown,
  sectionId,
  groupId,
  ...moves
}: TimedExerciseRowProps) {
  const { cardio } = exerciseDisplayMode(row, isCardioWorkout)
  // Tells for each field whether the protocol uses it. Rounds have a second condition below: in a
  // group they are shared, so the row leaves them out.
  const shows = timedFieldVisibility(protocol)
  // In a Tabata the section's settings give work and rest, so their numbers show as placeholders
  // in empty fields. Other protocols show a dash.
  const isTabata = protocol === 'tabata'
  const timed = row.timed ?? {}
  // Sends the whole `timed` object, with the patch laid over it: `{ rounds: 3 }` on `{ workSec: 40
  // }` gives both. A key that is present but undefined overrides the old value, which is how an
  // emptied number is cleared and how hidden repetitions come back.
  const change = (patch: ExerciseRow['timed']) => onUpdate({ timed: { ...row.timed, ...patch } })
  const mayHideReps = protocol === 'general'
  // The flag counts only under the `general` protocol. A row that carries it into another protocol
  // shows its repetitions there, since that one offers no button to hide or restore them.
  const hidesReps = mayHideReps && Boolean(timed.hiddenReps)

  // `data-exercise-row-id` is what the grip searches for to find the element to mark and to use as
  // drag image. The class `group/row` lets the icons of the end buttons show while the pointer or
  // the focus is in the row.
  return (
    <div
      data-exercise-row-id={row.id}
      data-item="row"
      role="group"
      aria-label={row.exercise?.name}
      className={cn(
        'group/row bg-card hover:bg-accent/30 data-dragged:opacity-40',
        'row-line',
        isSelected && 'bg-primary/5 hover:bg-primary/5',
      )}
    >
      <RowGrip row={row} sectionId={sectionId} groupId={groupId} onMove={moves.onMove} />
      <Checkbox aria-label="Select exercise" checked={isSelected} onCheckedChange={onToggleSelect} />
      {slotBadge && <Badge variant="info">{slotBadge}</Badge>}
      <RowPicture exercise={row.exercise} />
      <div className="flex min-w-0 flex-1">
        <div className={EXERCISE_CLASS}>
          <ExerciseSelector
            value={row.exerciseId}
            currentExercise={row.exercise}
            cardioDefault={isCardioWorkout}
            onChange={(_id, exercise) => {
              // This `change` is a patch of the row and hides the helper of the same name. `row`
              // is still the exercise from before the update, so `tellNotesStay` gets the old row
              // together with the patch.
              const change = replaceExerciseOnly(row, exercise)
              onUpdate(change)
              tellNotesStay(row, change)
            }}
          />
        </div>
      </div>
      <div className="row-fields">
        {shows.rounds && !inGroup && (
          <TimedRowField
            className={COLUMN_CLASS.sets}
            label={timedRoundsLabel(protocol, cardio)}
            placeholder={String(DEFAULT_TIMED_ROUNDS[protocol])}
            value={timed.rounds}
            onChange={(rounds) => change({ rounds })}
            onFillDown={() => onFillDown('rounds')}
          />
        )}
        {shows.workSec && (
          <TimedRowField
            className={COLUMN_CLASS.work}
            label="Work"
            unit="s"
            placeholder={isTabata ? String(settings.tabata.work ?? '–') : '–'}
            value={timed.workSec}
            onChange={(workSec) => change({ workSec })}
            onFillDown={() => onFillDown('workSec')}
          />
        )}
        {shows.restSec && (
          <TimedRowField
            className={COLUMN_CLASS.rest}
            label="Rest"
            unit="s"
            placeholder={isTabata ? String(settings.tabata.rest ?? '–') : '–'}
            value={timed.restSec}
            onChange={(restSec) => change({ restSec })}
            onFillDown={() => onFillDown('restSec')}
          />
        )}
        {shows.reps && !hidesReps && (
          <TimedRowField
            className={COLUMN_CLASS.reps}
            label="Reps"
            placeholder="–"
            text={timed.reps}
            onTextChange={(reps) => change({ reps })}
            onFillDown={() => onFillDown('reps')}
            onHide={mayHideReps ? () => change({ hiddenReps: true }) : undefined}
          />
        )}
        {shows.reps && hidesReps && (
          <button
            type="button"
            title="Restore Reps"
            aria-label="Restore Reps"
            data-testid="restore-reps"
            onClick={() => change({ hiddenReps: undefined })}
            className={cn(
              COLUMN_CLASS.reps,
              'flex h-8 items-center justify-center gap-1 rounded-control border border-border border-dashed text-muted-foreground text-xs hover:bg-accent hover:text-foreground touch:h-11.5',
            )}
          >
            <Plus className="size-3.5" aria-hidden />
            Reps
          </button>
        )}
      </div>
      <div className="row-actions">
        <RowEndButtons onDuplicate={onDuplicate} onDelete={onRemove} />
        <ExerciseNotesButton
          value={row.coachNotesClientVisible}
          onChange={(coachNotesClientVisible) => onUpdate({ coachNotesClientVisible })}
        />
        <RowPhoneMenu {...moves} onDuplicate={onDuplicate} onDelete={onRemove} />
      </div>
    </div>
  )
}
