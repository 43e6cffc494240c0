/*
 * Shows the sets, up to three metrics and the rest of one row, and sends each change up as a patch
 * of that row. Which fields appear is worked out from the row's own hidden flags and the workout's
 * settings, so hiding a field is an ordinary edit and leaves its value in place. The row itself is
 * held by the parent; the one piece of local state is the rest field's last known time unit. In a
 * superset the number of sets is read-only and comes from the first exercise of the group.
 */
import { Timer } from 'lucide-react'
import { useState } from 'react'
import { Chip } from '@/components/ui/Chip'
import { Input } from '@/components/ui/Input'
import { NativeSelect } from '@/components/ui/NativeSelect'
import { NumberStepper } from '@/components/ui/NumberStepper'
import { SheetFieldRow } from '@/components/ui/phone/SheetCard'
import { SheetRow } from '@/components/ui/phone/SheetRow'
import { exerciseDisplayMode } from '@/lib/workout/cardio'
import { DEFAULT_SETS } from '@/lib/workout/counts'
import { setMetricOptions, setMetricTypeOptions, withAddedMetric, withMetricType } from '@/lib/workout/metrics'
import type { RowContext } from '@/lib/workout/modalityRecipes'
import type { ExerciseRow } from '@/lib/workout/records'
import { durationUnitOf, normalizeRestInput, unitOfTypedRest } from '@/lib/workout/restText'
import { rowFieldVisibility, showsMetric2 } from '@/lib/workout/rows/rowFields'
import { MobileMetricField } from './MobileMetricField'
import type { GroupPlace } from './phoneEditor'

export interface RowFieldsProps extends GroupPlace {
  row: ExerciseRow
  context: RowContext
  /**
   * Takes the changed fields alone; a field left out of the patch is meant to stay as it is.
   */
  onUpdate: (patch: Partial<ExerciseRow>) => void
}

/** Sets, metrics and rest of a row in a section without a clock. */
export function RowPrescription({ row, group, context, onUpdate }: RowFieldsProps) {
  // The cardio flag from here also feeds the test for the second metric, so the display mode has
  // to be worked out before the visibility.
  const { cardio, setsLabel } = exerciseDisplayMode(row, context.isCardioWorkout)
  const shows = rowFieldVisibility(row, showsMetric2(row, context.settings, cardio))
  // Rest has its own "Add rest" row, so it is skipped here. With ['rest', 'metric3'] the result is
  // 'metric3', and the picker below opens for slot 3; with ['rest'] alone there is no picker. One
  // slot is offered at a time, the first in the list.
  const addableMetric = shows.addable.find((field) => field !== 'rest')
  return (
    <div className="px-2">
      {group.type === 'superset' ? (
        <SheetFieldRow label={setsLabel} hint="Shared by the superset, set on its header">
          <SharedValue>{group.exercises[0]?.setsCount ?? DEFAULT_SETS}</SharedValue>
        </SheetFieldRow>
      ) : (
        <SheetFieldRow label={setsLabel}>
          <NumberStepper
            label={setsLabel.toLowerCase()}
            value={row.setsCount ?? DEFAULT_SETS}
            min={1}
            max={20}
            onChange={(setsCount) => onUpdate({ setsCount })}
          />
        </SheetFieldRow>
      )}
      <MobileMetricField
        slot={1}
        type={row.metric1Type}
        value={row.metric1Value}
        options={setMetricTypeOptions(1)}
        onTypeChange={(type) => onUpdate(withMetricType(row, 1, type))}
        onValueChange={(metric1Value) => onUpdate({ metric1Value })}
      />
      {shows.showMetric2 && (
        <MobileMetricField
          slot={2}
          type={row.metric2Type}
          value={row.metric2Value}
          options={setMetricOptions(row, 2)}
          onTypeChange={(type) => onUpdate(withMetricType(row, 2, type))}
          onValueChange={(metric2Value) => onUpdate({ metric2Value })}
          onHide={() => onUpdate({ hiddenMetric2: true })}
        />
      )}
      {shows.showMetric3 && (
        <MobileMetricField
          slot={3}
          type={row.metric3Type}
          value={row.metric3Value}
          options={setMetricOptions(row, 3)}
          onTypeChange={(type) => onUpdate(withMetricType(row, 3, type))}
          onValueChange={(metric3Value) => onUpdate({ metric3Value })}
          onHide={() => onUpdate({ hiddenMetric3: true })}
        />
      )}
      {shows.showRest ? (
        <RestFields row={row} onUpdate={onUpdate} />
      ) : (
        <SheetRow
          icon={<Timer />}
          label="Add rest"
          sublabel="The stored value comes back"
          className="-mx-2 w-[calc(100%+1rem)]"
          onClick={() => onUpdate({ hiddenRest: false })}
        />
      )}
      {addableMetric && <AddMetric slot={addableMetric === 'metric2' ? 2 : 3} row={row} onUpdate={onUpdate} />}
    </div>
  )
}

/**
 * Shows a number that belongs to the whole group and can't be edited on the row. It is as wide as
 * its content but at least 11 units, and tabular figures keep digits equally wide.
 */
export const SharedValue = ({ children }: { children: number }) => (
  <output className="min-w-11 text-center font-medium text-roomy text-muted-foreground tabular-nums">{children}</output>
)

/**
 * The value is the text stored in the row and compared with the field; the label is for the chip
 * alone. Changing a value here means that rows holding the old text no longer light up their chip.
 */
const REST_TIME_PRESETS = [
  { label: '30s', value: '30 sec' },
  { label: '60s', value: '60 sec' },
  { label: '90s', value: '90 sec' },
  { label: '2 min', value: '2 min' },
]

/**
 * Edits the rest as free text. Each keystroke is stored as typed and tidied when the field loses
 * focus, so half-typed text is not rewritten under the user's fingers.
 */
function RestFields({ row, onUpdate }: Pick<RowFieldsProps, 'row' | 'onUpdate'>) {
  const rest = row.restTime ?? ''
  const unit = durationUnitOf(rest)
  const [lastUnit, setLastUnit] = useState(unit)
  // Setting state while rendering makes React render again at once, and the comparison ends that
  // after one extra round. Text without a unit leaves the last one standing: when "2 min" gives
  // way to a bare number, the unit seen before is still at hand for the blur.
  if (unit && unit !== lastUnit) setLastUnit(unit)

  function handleBlur() {
    const normalized = normalizeRestInput(rest, unitOfTypedRest(rest, lastUnit))
    // Skips the update when the text is already in its normal form, so merely passing through the
    // field makes no edit.
    if (normalized !== rest) onUpdate({ restTime: normalized })
  }

  return (
    <>
      <SheetFieldRow label="Rest" removeLabel="Hide rest on this row" onRemove={() => onUpdate({ hiddenRest: true })}>
        <Input
          aria-label="Rest"
          placeholder="90 sec"
          autoComplete="off"
          className="w-40 text-center"
          value={rest}
          onChange={(event) => onUpdate({ restTime: event.target.value })}
          onBlur={handleBlur}
        />
      </SheetFieldRow>
      <div className="flex flex-wrap justify-end gap-2 pt-1 pb-2">
        {REST_TIME_PRESETS.map(({ label, value }) => (
          <Chip
            key={value}
            noChevron
            variant={rest.trim() === value ? 'primary' : 'picker'}
            aria-pressed={rest.trim() === value}
            onClick={() => onUpdate({ restTime: value })}
          >
            {label}
          </Chip>
        ))}
      </div>
    </>
  )
}

/**
 * The select is held at the empty value, so it goes back to "Choose..." after each pick. Picking
 * that empty option is ignored; any other type fills the given slot through withAddedMetric.
 */
function AddMetric({ slot, row, onUpdate }: { slot: 2 | 3 } & Pick<RowFieldsProps, 'row' | 'onUpdate'>) {
  return (
    <SheetFieldRow label="Add a metric" hint={`${slot === 2 ? '2nd' : '3rd'} metric: RIR, RPE, load, time...`}>
      <NativeSelect
        aria-label="Add a metric"
        className="w-36"
        value=""
        options={[{ value: '', label: 'Choose...' }, ...setMetricOptions(row, slot)]}
        onChange={(type) => type && onUpdate(withAddedMetric(row, slot, type))}
      />
    </SheetFieldRow>
  )
}
