/*
 * Edits a copy of one metric's fields and hands the differences to the caller. The inputs patch
 * the form values through change, and save compares them with the initial ones and waits for
 * onSave. Which fields appear depends on the metric's key and category and on the values as they
 * stand, before anything is saved. ValueClassification keeps no state and works on the same
 * values, so its ranges are saved together with the rest. The editor doesn't close itself after a
 * save: that is left to the caller.
 */
import { useState } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { UnsavedChangesGuard } from '@/components/ui/editing/UnsavedChangesGuard'
import { Field } from '@/components/ui/Field'
import { Input } from '@/components/ui/Input'
import { NumberField } from '@/components/ui/NumberField'
import { ChoiceSelect } from '@/components/ui/Select'
import { Textarea } from '@/components/ui/Textarea'
import { useFormValues } from '@/hooks/useFormValues'
import { type ChangeSince, changesSince } from '@/lib/base/objects'
import { type OrgMetric, RATING_INPUT_TYPES, SUBJECTIVE_METRIC_KEYS } from '@/lib/daily-data/orgMetrics'
import { inUnit } from '@/lib/daily-data/units'
import { canPickChartKind, chartKindOptions, pickedChartKind } from '@/lib/metrics/chart/metricChartModel'
import { type MetricEdit, metricEditOf, metricInputTypeLabel } from '@/lib/settings/metrics'
import { SwitchRow } from '../SettingRow'
import { DECIMAL_PLACES } from './NewMetricForm'

interface MetricEditorProps {
  /**
   * Besides filling the form, it supplies the key, the category and is_system, for which the
   * editor has no fields.
   */
  metric: OrgMetric
  /**
   * Called straight from the Cancel button. The editor doesn't reset its values, so the caller has
   * to take it off the screen.
   */
  onCancel: () => void
  /** Gets only what was changed. */
  onSave: (edit: ChangeSince<MetricEdit>) => Promise<unknown>
}

/** The fields of one metric, inside its row. */
export function MetricEditor({ metric, onCancel, onSave }: MetricEditorProps) {
  // Two things are measured against initial: the changes to send, and the unit note, which
  // compares the old unit with the one being typed.
  const { values, initial, change, isDirty } = useFormValues(() => metricEditOf(metric))
  const [isSaving, setIsSaving] = useState(false)
  // Taken from the form and not from the metric, so Unit and Decimal Places come and go as soon as
  // another input type is picked. Hiding them doesn't clear what they hold.
  const isNumber = values.input_type === 'number'
  // The check gets the unsaved values together with the metric's own is_system, so the Chart field
  // follows the edit and not the stored metric.
  const canPickChart = canPickChartKind({ ...values, is_system: metric.is_system })
  // These two categories get no color ranges. A sleep metric shows Value Classification, a
  // body_measurements metric shows Tracking Mode in its place, and a body_composition metric shows
  // neither.
  const isMeasured = ['body_composition', 'body_measurements'].includes(metric.category)

  // Sends the differences and waits. If only the name went from "Weight" to "Body weight", the
  // edit holds the name alone. On success the caller closes the editor, and on failure the caught
  // rejection lets the last line unlock the fields for another try.
  async function save() {
    // This makes the whole panel inert. Otherwise words typed after the comparison would be
    // missing from the request and would vanish when the editor closes.
    setIsSaving(true)
    // The failure has been reported, and what was typed stays.
    await onSave(changesSince(initial, values)).catch(() => {})
    // Reached after a failure as well, because the rejection is caught above. Without it the
    // editor would stay locked after a failed save.
    setIsSaving(false)
  }

  return (
    <div inert={isSaving} className="flex flex-col gap-4 border-border border-t bg-background/50 p-4">
      <UnsavedChangesGuard when={isDirty} isSaving={isSaving} />
      <div className="grid gap-4 sm:grid-cols-2">
        <Field label="Name">
          {(field) => (
            <Input
              {...field}
              autoFocus
              maxLength={255}
              placeholder="Metric name"
              value={values.name}
              onChange={({ target }) => change({ name: target.value })}
            />
          )}
        </Field>
        <Field label="Description">
          {(field) => (
            <Textarea
              grows
              rows={1}
              {...field}
              maxLength={2000}
              placeholder="Brief description"
              value={values.description ?? ''}
              onChange={({ target }) => change({ description: target.value })}
            />
          )}
        </Field>
        {isNumber && (
          <Field
            label="Unit"
            note={
              inUnit(1, initial.unit, values.unit) === null &&
              `Values and targets in ${initial.unit} stay so, and aren't compared with those in ${values.unit}.`
            }
          >
            {(field) => (
              <Input
                {...field}
                maxLength={40}
                placeholder="Unit"
                value={values.unit ?? ''}
                onChange={({ target }) => change({ unit: target.value })}
              />
            )}
          </Field>
        )}
        <Field
          label="Input Type"
          note={
            SUBJECTIVE_METRIC_KEYS.includes(metric.key) &&
            !['scale', 'scale_10'].includes(values.input_type) &&
            'The daily log still asks for 1 to 10, and its values stay out of 10.'
          }
        >
          {(field) =>
            SUBJECTIVE_METRIC_KEYS.includes(metric.key) ? (
              <ChoiceSelect
                {...field}
                // The built-in ratings call it "scale" until another type has been chosen.
                value={values.input_type === 'scale' ? 'scale_10' : values.input_type}
                options={RATING_INPUT_TYPES}
                onChange={(input_type) => change({ input_type })}
              />
            ) : (
              <span id={field.id} className="flex h-9 items-center">
                <Badge variant="outline">{metricInputTypeLabel(values.input_type)}</Badge>
              </span>
            )
          }
        </Field>
        {isNumber && (
          <Field label="Decimal Places">
            {(field) => (
              <ChoiceSelect
                {...field}
                value={String(values.decimal_places ?? 1)}
                options={DECIMAL_PLACES}
                onChange={(places) => change({ decimal_places: Number(places) })}
              />
            )}
          </Field>
        )}
        {canPickChart && (
          <Field label="Chart">
            {(field) => (
              <ChoiceSelect
                {...field}
                value={pickedChartKind(values)}
                options={chartKindOptions}
                onChange={(chart_kind) => change({ chart_kind })}
              />
            )}
          </Field>
        )}
      </div>
      {metric.category === 'body_measurements' && (
        <section aria-label="Tracking Mode" className="flex flex-col gap-1">
          <h4 className="font-medium text-dense">Tracking Mode</h4>
          <SwitchRow
            label="Bilateral (Left/Right)"
            checked={Boolean(values.is_bilateral)}
            onChange={(is_bilateral) => change({ is_bilateral })}
          />
        </section>
      )}
      {!isMeasured && <ValueClassification values={values} onChange={change} />}
      <div className="flex gap-2">
        <Button busy={isSaving} onClick={save}>
          Save
        </Button>
        <Button variant="ghost" onClick={onCancel}>
          Cancel
        </Button>
      </div>
    </div>
  )
}

/**
 * The min and max entries are field names of MetricEdit, and "as const" keeps them as literals so
 * that values[min] can be type-checked. A range added here must also be added to Clear Ranges,
 * which lists its four fields by hand.
 */
const RANGES = [
  { label: 'Good Range', min: 'range_good_min', max: 'range_good_max' },
  { label: 'Bad Range', min: 'range_bad_min', max: 'range_bad_max' },
] as const

interface ValueClassificationProps {
  values: MetricEdit
  /**
   * Takes a patch with just the fields that changed. The editor passes its own change function, so
   * a patch counts as an unsaved edit until Save.
   */
  onChange: (changes: Partial<MetricEdit>) => void
}

/**
 * Each bound is edited by itself, so a range may have one end while the user is typing, though
 * colors need both. With good from 60 to 80 and bad from 100 to 150, a value of 90 is in neither
 * and counts as moderate. Clear Ranges empties all four bounds in one patch and leaves the
 * inverted switch as it is.
 */
const ValueClassification = ({ values, onChange }: ValueClassificationProps) => (
  <section aria-label="Value Classification" className="flex flex-col gap-3">
    <h4 className="font-medium text-dense">Value Classification (Color Coding)</h4>
    <div className="flex flex-wrap gap-x-8 gap-y-3">
      {RANGES.map(({ label, min, max }) => (
        <fieldset key={label}>
          <legend className="pb-1 text-muted-foreground text-xs">{label}</legend>
          <div className="flex items-center gap-2 text-muted-foreground text-dense">
            <NumberField
              aria-label={`${label}: Min`}
              placeholder="Min"
              decimals
              value={values[min]}
              onChange={(bound) => onChange({ [min]: bound })}
              className="w-20"
            />
            —
            <NumberField
              aria-label={`${label}: Max`}
              placeholder="Max"
              decimals
              value={values[max]}
              onChange={(bound) => onChange({ [max]: bound })}
              className="w-20"
            />
            {values.unit}
          </div>
        </fieldset>
      ))}
    </div>
    <SwitchRow
      label="Inverted (lower = better)"
      checked={Boolean(values.is_inverted)}
      onChange={(is_inverted) => onChange({ is_inverted })}
    />
    <div className="flex flex-wrap items-center gap-3">
      <Button
        variant="outline"
        size="sm"
        onClick={() =>
          onChange({ range_good_min: null, range_good_max: null, range_bad_min: null, range_bad_max: null })
        }
      >
        Clear Ranges
      </Button>
      <p className="text-muted-foreground text-xs">
        Values outside both ranges = moderate (amber). The colors show in clients' Daily Data, for ranges with both
        ends.
      </p>
    </div>
  </section>
)
