/*
 * Collects the values of a new metric, checks them and sends them to be created. The values belong
 * to the parent: each input merges its change into them and passes the whole set up. The form
 * itself keeps just whether the unit is a custom one. Submitting runs the check against the
 * existing metrics first, then creates the metric, and on success resets the parent's values and
 * closes the form. A failure leaves everything in place for another try.
 */
import { type FormEvent, useMemo, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Card, CardContent, CardHeader, CardTitle } from '@/components/ui/Card'
import { UnsavedChangesGuard } from '@/components/ui/editing/UnsavedChangesGuard'
import { Field } from '@/components/ui/Field'
import { Input } from '@/components/ui/Input'
import { ChoiceSelect } from '@/components/ui/Select'
import { Textarea } from '@/components/ui/Textarea'
import { useCreateOrgMetric } from '@/hooks/daily-data/useOrgMetrics'
import { useComposer } from '@/hooks/editing/useComposer'
import { toast } from '@/hooks/toast'
import { isSameValue } from '@/lib/base/sameValue'
import type { OrgMetric } from '@/lib/daily-data/orgMetrics'
import { chartKindOptions } from '@/lib/metrics/chart/metricChartModel'
import {
  METRIC_CATEGORY_LABELS,
  METRIC_CATEGORY_ORDER,
  METRIC_UNIT_OPTIONS,
  NEW_METRIC,
  NEW_METRIC_INPUT_TYPES,
  type NewMetricValues,
  newMetricBody,
  newMetricFault,
} from '@/lib/settings/metrics'
import { SwitchRow } from '../SettingRow'

const CATEGORIES = METRIC_CATEGORY_ORDER.map((value) => ({ value, label: METRIC_CATEGORY_LABELS[value] }))
/**
 * Marks the last unit option. Choosing it stores an empty unit for the user to fill in, not this
 * word.
 */
const CUSTOM_UNIT = 'custom'
const UNITS = [
  ...METRIC_UNIT_OPTIONS.map((unit) => ({ value: unit, label: unit })),
  { value: CUSTOM_UNIT, label: 'Custom...' },
]

/**
 * Select values are strings while the metric holds a number, so both this form and MetricEditor
 * convert with String on the way in and Number on the way out.
 */
export const DECIMAL_PLACES = [
  { value: '0', label: '0 (whole numbers)' },
  { value: '1', label: '1' },
  { value: '2', label: '2' },
]

interface NewMetricFormProps {
  orgId: string
  /**
   * The existing metrics, which newMetricFault checks the new values against.
   */
  metrics: OrgMetric[]
  /** Kept by the tab: cancelling only hides the form. */
  values: NewMetricValues
  /**
   * Takes the complete set of values, not a patch, because the parent replaces its state with it.
   */
  onChange: (values: NewMetricValues) => void
  onClose: () => void
}

export function NewMetricForm({ orgId, metrics, values, onChange, onClose }: NewMetricFormProps) {
  const { mutateAsync: create, isPending } = useCreateOrgMetric()
  const send = useComposer(values.name === '')
  // Worked out from the values because this state is lost when the form closes. If the kept unit
  // isn't one of the options, the form opens again with "Custom..." chosen and the text in its
  // box. After that it is state of its own: typing a unit that happens to be listed must not make
  // the box disappear.
  const [ownUnit, setOwnUnit] = useState(!METRIC_UNIT_OPTIONS.includes(values.unit))
  // Merges into the values of the present render. Two calls in one event would both start from the
  // same values and the second would undo the first, so fields that change together belong in one
  // call.
  const set = (changes: Partial<NewMetricValues>) => onChange({ ...values, ...changes })
  const isNumber = values.input_type === 'number'
  // Its key tells the time: a second try must bring the same one.
  const body = useMemo(() => newMetricBody(orgId, values), [orgId, values])

  // Stops the browser's own form submission, ignores a second submit while a request is running,
  // and shows the first fault as a message instead of sending. The body is memoized, so trying
  // again after a failure with unchanged values sends the same object.
  function submit(event: FormEvent) {
    event.preventDefault()
    if (isPending) return
    const fault = newMetricFault(values, metrics)
    if (fault) return toast.error(fault)
    // The reset is needed because the parent keeps the values: without it the next opening would
    // show the metric just created. The rows don't depend on this step.
    const onSuccess = () => {
      toast.success('Metric created')
      onChange(NEW_METRIC)
      onClose()
    }
    // The create call is passed as a function, so send decides when it starts. The empty catch
    // keeps a failed request from becoming an unhandled rejection, and the form stays open with
    // its values because onSuccess hasn't run.
    send(() => create(body, { onSuccess })).catch(() => {})
  }

  // The guard compares all values with the blank metric, so undoing every change by hand also ends
  // the warning. Decimal places and chart are asked for number metrics, and the chart disappears
  // once Left/Right tracking is on. That switch is offered for body measurements.
  return (
    <Card>
      <CardHeader>
        <CardTitle>Create New Metric</CardTitle>
      </CardHeader>
      <CardContent>
        <UnsavedChangesGuard when={!isSameValue(values, NEW_METRIC)} isSaving={isPending} />
        <form inert={isPending} onSubmit={submit} className="flex flex-col gap-4">
          <div className="grid gap-4 sm:grid-cols-2">
            <Field label="Name *">
              {(field) => (
                <Input
                  {...field}
                  autoComplete="off"
                  maxLength={255}
                  placeholder="e.g., Forearm Circumference"
                  value={values.name}
                  onChange={({ target }) => set({ name: target.value })}
                />
              )}
            </Field>
            <Field label="Category">
              {(field) => (
                <ChoiceSelect
                  {...field}
                  value={values.category}
                  options={CATEGORIES}
                  onChange={(category) => set({ category })}
                />
              )}
            </Field>
            <div className="flex flex-col gap-2">
              <Field label="Unit *">
                {(field) => (
                  <ChoiceSelect
                    {...field}
                    value={ownUnit ? CUSTOM_UNIT : values.unit}
                    options={UNITS}
                    onChange={(unit) => {
                      // Remembered apart from the unit, since an empty unit alone wouldn't tell
                      // the select which option to show.
                      setOwnUnit(unit === CUSTOM_UNIT)
                      // Choosing "Custom..." starts with an empty box instead of the previous
                      // unit, and choosing a listed unit replaces what was typed.
                      set({ unit: unit === CUSTOM_UNIT ? '' : unit })
                    }}
                  />
                )}
              </Field>
              {ownUnit && (
                <Field label="Custom unit" hideLabel>
                  {(field) => (
                    <Input
                      {...field}
                      autoComplete="off"
                      maxLength={40}
                      placeholder="Custom unit"
                      value={values.unit}
                      onChange={({ target }) => set({ unit: target.value })}
                    />
                  )}
                </Field>
              )}
            </div>
            <Field label="Input Type">
              {(field) => (
                <ChoiceSelect
                  {...field}
                  value={values.input_type}
                  options={NEW_METRIC_INPUT_TYPES}
                  onChange={(input_type) => set({ input_type })}
                />
              )}
            </Field>
          </div>
          <Field label="Description (optional)">
            {(field) => (
              <Textarea
                grows
                rows={1}
                {...field}
                autoComplete="off"
                maxLength={2000}
                placeholder="Brief description..."
                value={values.description}
                onChange={({ target }) => set({ description: target.value })}
              />
            )}
          </Field>
          {isNumber && (
            <div className="grid gap-4 sm:grid-cols-2">
              <Field label="Decimal Places">
                {(field) => (
                  <ChoiceSelect
                    {...field}
                    value={String(values.decimal_places)}
                    options={DECIMAL_PLACES}
                    onChange={(places) => set({ decimal_places: Number(places) })}
                  />
                )}
              </Field>
              {!values.is_bilateral && (
                <Field
                  label="Chart"
                  note="How the Progress Metrics card and the Metrics tab draw it, for every client."
                >
                  {(field) => (
                    <ChoiceSelect
                      {...field}
                      value={values.chart_kind}
                      options={chartKindOptions}
                      onChange={(chart_kind) => set({ chart_kind })}
                    />
                  )}
                </Field>
              )}
            </div>
          )}
          {values.category === 'body_measurements' && (
            <SwitchRow
              label="Bilateral (Left/Right)"
              checked={values.is_bilateral}
              onChange={(is_bilateral) => set({ is_bilateral })}
            />
          )}
          <div className="flex gap-2">
            <Button type="submit" busy={isPending}>
              Create Metric
            </Button>
            <Button variant="ghost" onClick={onClose}>
              Cancel
            </Button>
          </div>
        </form>
      </CardContent>
    </Card>
  )
}
