/*
 * Draws an ExerciseRow as a line of editable fields and keeps no state of its own: values come in
 * as props, and edits leave as partial patches through onUpdate. Which fields show is worked out
 * from the row at each render, so a patch changes the layout only when the caller passes the
 * changed row back. The same fields are placed in one of two layouts, a bare sample row or the
 * full row with its selector, buttons and details.
 */
import { ExerciseSelector } from '@/components/exercises/ExerciseSelector'
import { Checkbox } from '@/components/ui/Checkbox'
import { tellNotesStay } from '@/hooks/workout/tellNotesStay'
import { cn } from '@/lib/base/classes'
import { exerciseDisplayMode } from '@/lib/workout/cardio'
import { isProgressionMetric, setMetricOptions, setMetricTypeOptions, withMetricType } from '@/lib/workout/metrics'
import { type RowContext, replaceRowExercise } from '@/lib/workout/modalityRecipes'
import type { ExerciseRow } from '@/lib/workout/records'
import { type FillDownField, rowFieldVisibility, showsMetric2 } from '@/lib/workout/rows/rowFields'
import { AddMetricButton } from './rows/AddMetricButton'
import { ExerciseRowBadges } from './rows/ExerciseRowBadges'
import { ExerciseRowDetails } from './rows/ExerciseRowDetails'
import { EXERCISE_CLASS, SAMPLE_ROW_CLASS } from './rows/fieldStyle'
import { MetricField } from './rows/MetricField'
import { RestField } from './rows/RestField'
import {
  ExerciseNotesButton,
  ON_HOVER_CLASS,
  RowDetailsButton,
  RowEndButtons,
  type RowMoves,
  RowPhoneMenu,
} from './rows/RowButtons'
import { RowGrip } from './rows/RowGrip'
import { RowPicture } from './rows/RowPicture'
import { RowTable } from './rows/RowTable'
import { SetsField } from './rows/SetsField'

/**
 * The callbacks of RowMoves are gathered in `moves` and go to the phone menu together; the grip
 * gets onMove alone.
 */
export interface CompactExerciseRowProps extends RowMoves {
  exercise: ExerciseRow
  /** Settings of the organisation and whether the workout is a cardio one; the same object between renders. */
  rowContext: RowContext
  /**
   * Gets only the fields that changed, for the caller to merge into the row: a new set count
   * arrives as { setsCount }.
   */
  onUpdate: (patch: Partial<ExerciseRow>) => void
  /** Where the row sits; without both it cannot be dragged. */
  sectionId?: string
  groupId?: string
  isDetailsOpen?: boolean
  /**
   * Without it there is no details button, though isDetailsOpen alone still shows the details.
   */
  onToggleDetails?: () => void
  isSelected?: boolean
  onToggleSelect?: () => void
  onDelete?: () => void
  canDelete?: boolean
  onDuplicate?: () => void
  /**
   * Gets the name of the field, such as "rest", and not its value.
   */
  onFillDown?: (field: FillDownField) => void
  /** The row shares its sets with the others of its superset and has no field of its own for them. */
  inSupersetGroup?: boolean
  /** The starting row of a modality in the settings: only the prescription can be changed. */
  sampleMode?: boolean
  /** Replaces the rule by which the row may show its second metric. */
  orgShowMetric2?: boolean
}

/** One exercise of a workout in one line, edited in place. It stands in a `RowTable`; a sample row brings its own. */
export function CompactExerciseRow({
  exercise: row,
  rowContext,
  onUpdate,
  sectionId,
  groupId,
  isDetailsOpen = false,
  onToggleDetails,
  isSelected = false,
  onToggleSelect,
  onDelete,
  canDelete = true,
  onDuplicate,
  onFillDown,
  inSupersetGroup = false,
  sampleMode = false,
  orgShowMetric2,
  ...moves
}: CompactExerciseRowProps) {
  const { settings, isCardioWorkout } = rowContext
  // The cardio flag found here feeds the rule for the second metric, the badges and the selector's
  // default, so that they agree about the row.
  const mode = exerciseDisplayMode(row, isCardioWorkout)
  // An orgShowMetric2 of false wins too, since `??` passes on only null and undefined;
  // showsMetric2 is asked only when the prop is missing.
  const visible = rowFieldVisibility(row, orgShowMetric2 ?? showsMetric2(row, settings, mode.cardio))
  // Binds onFillDown to one field. A sample row, or a caller without onFillDown, gets undefined in
  // place of a handler.
  const fillDown = (field: FillDownField) => (onFillDown && !sampleMode ? () => onFillDown(field) : undefined)
  // A tempo of nothing but spaces doesn't count, nor does an empty list of overrides. This only
  // informs the details button; whether the details are open is up to isDetailsOpen.
  const hasDetails = Boolean(row.tempo?.trim() || row.intensifier || row.swaps?.overrides?.length)

  // Built before the layout is chosen, as both use it. Hiding a metric or the rest sends just its
  // hidden flag, so the patch leaves type and value alone. A progression metric in slot 2 or 3
  // gets no fill down, even where the other fields have it.
  const fields = (
    <div className="row-fields">
      {!inSupersetGroup && (
        <SetsField
          label={mode.setsLabel}
          value={row.setsCount}
          onChange={(setsCount) => onUpdate({ setsCount })}
          onFillDown={fillDown('sets')}
          navField="sets"
        />
      )}
      <MetricField
        slot={1}
        type={row.metric1Type}
        value={row.metric1Value}
        options={setMetricTypeOptions(1)}
        onTypeChange={(type) => onUpdate(withMetricType(row, 1, type))}
        onValueChange={(metric1Value) => onUpdate({ metric1Value })}
        onFillDown={fillDown('metric1')}
      />
      {visible.showMetric2 && (
        <MetricField
          slot={2}
          type={row.metric2Type}
          value={row.metric2Value}
          options={setMetricOptions(row, 2, sampleMode)}
          onTypeChange={(type) => onUpdate(withMetricType(row, 2, type))}
          onValueChange={(metric2Value) => onUpdate({ metric2Value })}
          onHide={() => onUpdate({ hiddenMetric2: true })}
          onFillDown={isProgressionMetric(row.metric2Type) ? undefined : fillDown('metric2')}
        />
      )}
      {visible.showMetric3 && (
        <MetricField
          slot={3}
          type={row.metric3Type}
          value={row.metric3Value}
          options={setMetricOptions(row, 3, sampleMode)}
          onTypeChange={(type) => onUpdate(withMetricType(row, 3, type))}
          onValueChange={(metric3Value) => onUpdate({ metric3Value })}
          onHide={() => onUpdate({ hiddenMetric3: true })}
          onFillDown={isProgressionMetric(row.metric3Type) ? undefined : fillDown('metric3')}
        />
      )}
      {visible.showRest && (
        <RestField
          value={row.restTime}
          onChange={(restTime) => onUpdate({ restTime })}
          onHide={() => onUpdate({ hiddenRest: true })}
          onFillDown={fillDown('rest')}
        />
      )}
      {visible.addTarget && (
        <AddMetricButton
          row={row}
          addable={visible.addable}
          addTarget={visible.addTarget}
          sampleMode={sampleMode}
          onUpdate={onUpdate}
          className={cn(visible.addTarget === 'metric3' && !sampleMode && ON_HOVER_CLASS)}
        />
      )}
    </div>
  )

  // Returns before the grip, checkbox, selector and row buttons, so the exercise is plain text
  // here and callbacks such as onDelete and onToggleSelect are never used.
  if (sampleMode) {
    return (
      <RowTable rows={[row]} rowContext={rowContext}>
        <div data-exercise-row-id={row.id} className={cn('group/row row-line', SAMPLE_ROW_CLASS)}>
          <span className="min-w-32 flex-1 truncate pl-2 font-medium text-dense">
            {row.exercise?.name || 'Example exercise'}
          </span>
          <ExerciseRowBadges row={row} isCardio={mode.cardio} />
          {fields}
        </div>
      </RowTable>
    )
  }

  // The group role with the exercise's name tells a screen reader which row the many like-named
  // controls belong to. A selected row repeats its tint for hover, so that pointing at it doesn't
  // ask for the accent colour instead.
  return (
    <div
      data-exercise-row-id={row.id}
      data-item="row"
      role="group"
      aria-label={row.exercise?.name}
      className={cn(
        'group/row bg-card hover:bg-accent/30 data-dragged:opacity-40',
        isSelected && 'bg-primary/5 hover:bg-primary/5',
      )}
    >
      <div className="row-line">
        <RowGrip row={row} sectionId={sectionId} groupId={groupId} onMove={moves.onMove} />
        <Checkbox aria-label="Select exercise" checked={isSelected} onCheckedChange={onToggleSelect} />
        <RowPicture exercise={row.exercise} />
        <div className="flex min-w-0 flex-1 flex-wrap items-center">
          <div className={EXERCISE_CLASS}>
            <ExerciseSelector
              value={row.exerciseId}
              currentExercise={row.exercise}
              cardioDefault={mode.cardio}
              onChange={(_id, exercise) => {
                // Worked out from the row as it was before the swap. The same change goes to
                // onUpdate and to tellNotesStay, so that the notice rests on what was sent.
                // inSuperset is added because rowContext describes the workout, not this row's
                // place in it.
                const change = replaceRowExercise(row, exercise, { ...rowContext, inSuperset: inSupersetGroup })
                onUpdate(change)
                tellNotesStay(row, change)
              }}
            />
          </div>
          <span className="flex flex-wrap gap-1 pl-2 empty:hidden">
            <ExerciseRowBadges row={row} isCardio={mode.cardio} />
          </span>
        </div>
        {fields}
        <div className="row-actions">
          <RowEndButtons onDuplicate={onDuplicate} onDelete={onDelete} canDelete={canDelete} />
          <ExerciseNotesButton
            value={row.coachNotesClientVisible}
            onChange={(coachNotesClientVisible) => onUpdate({ coachNotesClientVisible })}
          />
          {onToggleDetails && (
            <RowDetailsButton isOpen={isDetailsOpen} hasDetails={hasDetails} onClick={onToggleDetails} />
          )}
          <RowPhoneMenu {...moves} onDuplicate={onDuplicate} onDelete={onDelete} canDelete={canDelete} />
        </div>
      </div>
      {isDetailsOpen && (
        <ExerciseRowDetails row={row} rowContext={rowContext} onUpdate={onUpdate} onFillDownTempo={fillDown('tempo')} />
      )}
    </div>
  )
}
