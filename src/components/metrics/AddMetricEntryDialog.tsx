/*
 * Lets a coach type a value of their own for one metric and one day, and saves it as that day's
 * manual entry. The metric and the date decide which day is queried; the manual row found there is
 * laid under what was typed, and the fields show the two together. Saving waits for that query,
 * since the entry is built from typed and stored values. handleSubmit then checks readability,
 * emptiness, range and date in that order, and only sends what passes all four.
 */
import { useRef } from 'react'
import { Field } from '@/components/ui/Field'
import { FormDialog } from '@/components/ui/FormDialog'
import { Input } from '@/components/ui/Input'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { NumberField } from '@/components/ui/NumberField'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { useTypedState } from '@/hooks/editing/keptForm'
import { useClientToday } from '@/hooks/goals/useClientToday'
import { useSaveMetricEntries } from '@/hooks/metrics/useMetricEntries'
import { toast } from '@/hooks/toast'
import type { DialogProps } from '@/hooks/useDialog'
import { useFreshQuery } from '@/hooks/useFreshQuery'
import type { IsoDay } from '@/lib/base/dates'
import { formatDayLabel } from '@/lib/base/dayLabel'
import { parseHoursInput } from '@/lib/base/numbers'
import type { UnitSystem } from '@/lib/base/units'
import type { OrgMetric } from '@/lib/daily-data/orgMetrics'
import { labelWithUnit } from '@/lib/daily-data/units'
import { clockOfMinutes } from '@/lib/daily-data/valueTexts'
import { metricDayQuery } from '@/lib/metrics/cache'
import {
  alsoRecorded,
  canBeEntered,
  clockToMinutes,
  type EntryField,
  entryDecimals,
  entryFieldsOf,
  entryToStore,
  entryUnit,
  isClockMetric,
  isCount,
  isDuration,
  outOfRange,
  type TypedValues,
  valueInForce,
} from '@/lib/metrics/coachEntry'
import { bySides } from '@/lib/metrics/entries'
import { MetricSelect } from './MetricSelect'

export interface AddMetricEntryDialogProps extends DialogProps {
  clientId: string
  orgId: string
  metrics: OrgMetric[]
  /**
   * Counts only until the coach chooses, and only if canBeEntered lets it through; after it come
   * weight and then the first allowed metric.
   */
  defaultMetricKey?: string
  /** Today when left out. */
  defaultDate?: IsoDay | null
  unitSystem: UnitSystem
}

/**
 * An empty side makes the field take the metric's own name as its label and go without an
 * aria-label.
 */
const SIDES: Record<EntryField, string> = { value: '', left_value: 'Left', right_value: 'Right' }

/** Letters in a number, or half a time: what is typed but says nothing. */
const isUnreadable = (input: HTMLInputElement) =>
  input.validity.badInput ||
  (input.type !== 'time' && input.value.trim() !== '' && parseHoursInput(input.value) === null)

/** A value of the coach's own for one day, over whatever the client recorded. */
export const AddMetricEntryDialog = resetOnClose(function AddMetricEntryDialog({
  clientId,
  orgId,
  metrics,
  defaultMetricKey,
  defaultDate,
  unitSystem,
  ...dialog
}: AddMetricEntryDialogProps) {
  const today = useClientToday(clientId)
  const allowed = metrics.filter(canBeEntered)
  const [chosenKey, setMetricKey] = useTypedState<string | null>('metricKey', null)
  // Not an initial state: a new practice gets its metrics while the dialog may be open.
  const metricKey =
    [chosenKey, defaultMetricKey, 'sys-weight'].find((key) => allowed.some((one) => one.key === key)) ?? allowed[0]?.key
  // A later day than today is replaced by today. ISO days sort as text in order of time, so <= is
  // enough: '2024-05-09' <= '2024-05-10'.
  const [date, setDate] = useTypedState('date', () => (defaultDate && defaultDate <= today ? defaultDate : today))
  // Keeps the day the values were typed for, because the date can change after typing and the two
  // are compared below.
  const [typed, setTyped] = useTypedState<{ date: IsoDay; values: TypedValues }>('typed', { date, values: {} })
  // handleSubmit needs the elements themselves: badInput and the raw text aren't part of the
  // numbers in typed.
  const inputs = useRef(new Map<EntryField, HTMLInputElement>())
  const save = useSaveMetricEntries()

  const metric = allowed.find(({ key }) => key === metricKey)
  const day = useFreshQuery(metricDayQuery(clientId, metricKey ?? '', date))
  const manual = day.fresh?.find(({ source_type }) => source_type === 'manual')
  const stored = manual && bySides(manual, metric?.is_bilateral ?? false)
  // What was typed for another day moves along, but never over what the coach entered for this one.
  const values = typed.date !== date && stored ? {} : typed.values
  const others = metric && day.fresh ? alsoRecorded(metric, day.fresh, unitSystem) : ''

  // Starts from values, not typed.values, so anything dropped for this day stays dropped, and
  // stamps the day shown. With 80 typed for the 5th and 81 typed after moving to the 4th, the 81
  // belongs to the 4th.
  const type = (field: EntryField, value: number | null) => setTyped({ date, values: { ...values, [field]: value } })

  // Every refusal returns false before anything is sent. A failed save rejects instead and leaves
  // through mutateAsync, so the success message is not reached and the typed values are kept.
  async function handleSubmit() {
    if (!metric) return false
    const refuse = (title: string, description: string) => {
      toast.error(title, { description })
      return false
    }
    if ([...inputs.current.values()].some(isUnreadable)) {
      return refuse('Not a number', isClockMetric(metric) ? 'Use a time like 23:30.' : 'Type a number.')
    }
    const entry = entryToStore(metric, values, stored, unitSystem)
    // Compares with null, so a 0 in the entry counts as a value. One filled side of a bilateral
    // metric is enough to go on.
    if (entryFieldsOf(metric).every((field) => entry[field] === null)) {
      toast.info('Nothing to save', { description: 'Type a value first.' })
      return false
    }
    const range = outOfRange(metric, entry, unitSystem)
    if (range) return refuse('Out of range', range)
    // The max on the date field marks a later day as invalid but doesn't stop it from being typed,
    // so the day is compared again here.
    if (date > today) return refuse('Date in the future', 'Pick today or an earlier day.')

    const place = { org_id: orgId, metric_key: metric.key, recorded_date: date, source_type: 'manual' }
    await save.mutateAsync({ clientId, entries: [{ ...place, ...entry }], seen: day.fresh })
    toast.success('Entry saved', { description: `${metric.name} on ${formatDayLabel(date)}` })
  }

  return (
    <FormDialog
      {...dialog}
      size="sm"
      title="Add Entry"
      description="This entry counts over the daily log and check-in values of the same day."
      isDirty={Object.keys(values).length > 0}
      // Without what is stored, saving one side of a measurement would wipe the other.
      canSubmit={metric !== undefined && day.fresh !== undefined}
      right="can_manage_clients"
      onSubmit={handleSubmit}
      submitLabel="Save"
    >
      <Field label="Metric">
        {(field) => (
          <MetricSelect
            {...field}
            metrics={allowed}
            value={metricKey ?? ''}
            onChange={(key) => {
              setMetricKey(key)
              // A number typed for one metric means nothing for the next: 80 kg must not turn into
              // 80 steps.
              setTyped({ date, values: {} })
            }}
            unitSystem={unitSystem}
            placeholder="Choose a metric"
          />
        )}
      </Field>
      <Field label="Date">
        {(field) => (
          <Input {...field} type="date" max={today} value={date} onChange={(event) => setDate(event.target.value)} />
        )}
      </Field>
      {metric && (
        <div className="flex gap-3">
          {entryFieldsOf(metric).map((name, index) => {
            // Worked out on each render from typed and stored values. Stored ones are never copied
            // into typed, so opening a day that has an entry doesn't make the form dirty.
            const value = valueInForce(metric, name, values, stored, unitSystem)
            const side = SIDES[name]
            const control = {
              // React calls this with null when the input goes away. Its entry has to go too, or
              // unreadable text in a field no longer shown would still block saving.
              ref: (input: HTMLInputElement | null) => {
                if (input) inputs.current.set(name, input)
                else inputs.current.delete(name)
              },
              'data-autofocus': index === 0 || undefined,
              'data-phone-autofocus': index === 0 || undefined,
              'aria-label': side ? `${metric.name} ${side}` : undefined,
            }
            return (
              <Field
                key={`${metric.key} ${name}`}
                className="flex-1"
                label={labelWithUnit(side || metric.name, entryUnit(metric, unitSystem))}
              >
                {(field) =>
                  isClockMetric(metric) ? (
                    <Input
                      {...field}
                      {...control}
                      type="time"
                      value={value === null ? '' : clockOfMinutes(value)}
                      onChange={(event) => type(name, clockToMinutes(event.target.value))}
                    />
                  ) : (
                    <NumberField
                      {...field}
                      {...control}
                      step={10 ** -entryDecimals(metric)}
                      decimals={!isCount(metric)}
                      hours={isDuration(metric)}
                      value={value}
                      onChange={(number) => type(name, number)}
                    />
                  )
                }
              </Field>
            )
          })}
        </div>
      )}
      {others && <p className="text-muted-foreground text-xs">Also recorded that day: {others}.</p>}
      {day.isError && !day.fresh && (
        <LoadFailed inline what="What is recorded for this day" busy={day.isFetching} onRetry={day.refetch} />
      )}
    </FormDialog>
  )
})
