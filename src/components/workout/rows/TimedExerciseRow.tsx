import { Plus } from 'lucide-react'
import { ExerciseSelector } from '@/components/exercises/ExerciseSelector'
import { Badge } from '@/components/ui/Badge'
import { Checkbox } from '@/components/ui/Checkbox'
import { cn } from '@/lib/base/classes'
import { exerciseDisplayMode } from '@/lib/workout/cardio'
import { DEFAULT_TIMED_ROUNDS } from '@/lib/workout/factories'
import { replaceExerciseOnly } from '@/lib/workout/modalityRecipes'
import type { ExerciseRow, TimedProtocol, TimedSettings } from '@/lib/workout/records'
import { type TimedField, timedFieldVisibility, timedRoundsLabel } from '@/lib/workout/timedSummary'
import { EXERCISE_CLASS, ROW_ACTIONS_CLASS, ROW_CLASS, ROW_FIELDS_CLASS } from './fieldStyle'
import { ExerciseNotesButton, RowEndButtons, type RowMoves, RowPhoneMenu } from './RowButtons'
import { RowGrip } from './RowGrip'
import { RowPicture } from './RowPicture'
import { TimedRowField } from './TimedRowField'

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
  const shows = timedFieldVisibility(protocol)
  const isTabata = protocol === 'tabata'
  const timed = row.timed ?? {}
  const change = (patch: ExerciseRow['timed']) => onUpdate({ timed: { ...row.timed, ...patch } })
  const mayHideReps = protocol === 'general'
  const hidesReps = mayHideReps && Boolean(timed.hiddenReps)

  return (
    <div
      data-exercise-row-id={row.id}
      className={cn(
        'group/row bg-card hover:bg-accent/30 data-dragged:opacity-40',
        ROW_CLASS,
        isSelected && 'bg-primary/5 hover:bg-primary/5',
      )}
    >
      <RowGrip row={row} sectionId={sectionId} groupId={groupId} onMove={moves.onMove} />
      <Checkbox aria-label="Select exercise" checked={isSelected} onCheckedChange={onToggleSelect} />
      {slotBadge && <Badge variant="info">{slotBadge}</Badge>}
      <RowPicture exercise={row.exercise} />
      <div className="flex min-w-20 flex-1 @max-[840px]/canvas:min-w-28">
        <div className={EXERCISE_CLASS}>
          <ExerciseSelector
            value={row.exerciseId}
            currentExercise={row.exercise}
            cardioDefault={isCardioWorkout}
            onChange={(_id, exercise) => onUpdate(replaceExerciseOnly(row, exercise))}
          />
        </div>
      </div>
      <div className={ROW_FIELDS_CLASS}>
        {shows.rounds && !inGroup && (
          <TimedRowField
            label={timedRoundsLabel(protocol, cardio)}
            placeholder={String(DEFAULT_TIMED_ROUNDS[protocol])}
            value={timed.rounds}
            onChange={(rounds) => change({ rounds })}
            onFillDown={() => onFillDown('rounds')}
          />
        )}
        {shows.workSec && (
          <TimedRowField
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
            className="flex h-8 w-24 shrink-0 items-center justify-center gap-1 rounded-control border border-border border-dashed text-muted-foreground text-xs hover:bg-accent hover:text-foreground phone:h-11"
          >
            <Plus className="size-3.5" aria-hidden />
            Reps
          </button>
        )}
      </div>
      <div className={ROW_ACTIONS_CLASS}>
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
