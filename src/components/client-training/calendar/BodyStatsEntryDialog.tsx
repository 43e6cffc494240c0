/*
 * Loads an organization's metric definitions and a client's entries of one day, shows them as
 * number fields in the client's units and saves the changes. Typed values are held apart from the
 * stored ones and laid over them on each render, so a refetch can update untouched fields without
 * losing input. A save writes the entries first, then completes the scheduled activity if there is
 * one, and refreshes both caches whether or not that worked. Submitting stays off until both
 * queries have data, and for days after the client's today.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { CalendarClock, Ruler } from 'lucide-react'
import { Field } from '@/components/ui/Field'
import { FormDialog } from '@/components/ui/FormDialog'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { NumberField } from '@/components/ui/NumberField'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { Skeleton } from '@/components/ui/Skeleton'
import { useOrgMetrics } from '@/hooks/daily-data/useOrgMetrics'
import { useTypedState } from '@/hooks/editing/keptForm'
import { useClientToday } from '@/hooks/goals/useClientToday'
import { toast } from '@/hooks/toast'
import { useClientUnitSystem } from '@/hooks/training-log/useClientUnitSystem'
import type { DialogProps } from '@/hooks/useDialog'
import type { IsoDay } from '@/lib/base/dates'
import { updateScheduledActivity } from '@/lib/client-training/activities/api'
import { scheduledActivitiesChanged } from '@/lib/client-training/activities/cache'
import {
  type BodyStat,
  type BodyStatField,
  entriesOfStats,
  fieldsOfMetric,
  isBodyMetric,
  shownStat,
  storedStats,
} from '@/lib/client-training/bodyStats'
import { queryClient } from '@/lib/core/cache'
import { displayUnitFor, labelWithUnit } from '@/lib/daily-data/units'
import { upsertClientMetricEntries } from '@/lib/metrics/api'
import { invalidateMetricQueries, metricEntriesQuery } from '@/lib/metrics/cache'
import { BodyMap } from './BodyMap'
import { BODY_MEASUREMENT_SITES } from './bodySites'

export interface BodyStatsEntryDialogProps extends DialogProps {
  clientId: string
  orgId: string
  /** The day that the values belong to. */
  date: IsoDay
  /** The scheduled activity that asked for them; it is done with the first save. */
  activityId?: string | null
  /** The metrics to ask for; weight, body fat and the measuring sites when left out. */
  metricKeys?: readonly string[]
  /**
   * Runs after all writes of a save have succeeded, and not after a failed one.
   */
  onSaved?: () => void
}

/**
 * Only a filter: the fields appear in the order of the organization's definitions, not in the
 * order of this list.
 */
const USUAL_KEYS = ['sys-weight', 'sys-bodyfat', ...Object.keys(BODY_MEASUREMENT_SITES)]
const FUTURE_DAY = 'Measurements can be entered on the day itself or later, not ahead of it.'
/**
 * A metric with a single value has no label of its own here, so the field falls back to the
 * metric's name and hides it, since the legend already shows it. A sided field is announced as the
 * metric's name followed by "Left" or "Right".
 */
const FIELD_LABELS: Record<BodyStatField, string | undefined> = {
  value: undefined,
  left_value: 'Left',
  right_value: 'Right',
}

/** "Body Fat" is "body fat", and "BMI" stays as it is. */
const inSentence = (name: string) => (name === name.toUpperCase() ? name : name.toLowerCase())

/** A client's weight and measurements of one day, in the client's units. */
export const BodyStatsEntryDialog = resetOnClose(function BodyStatsEntryDialog({
  clientId,
  orgId,
  date,
  activityId = null,
  metricKeys,
  onSaved,
  ...dialog
}: BodyStatsEntryDialogProps) {
  const definitions = useOrgMetrics(orgId)
  // Both ends are the same day, so values of other days can neither fill a field nor count as
  // stored.
  const entries = useQuery(metricEntriesQuery(clientId, { from: date, to: date }))
  const system = useClientUnitSystem(clientId, orgId)
  /** Only what the coach has changed: values that arrive later fill the rest. */
  const [typed, setTyped] = useTypedState<Record<string, BodyStat>>('typed', {})

  // An empty list is treated like a missing one and asks for the usual metrics.
  const keys = metricKeys?.length ? metricKeys : USUAL_KEYS
  // Keys that the organization has not defined, or that are not body metrics, drop out silently.
  // If none remain, the dialog says so instead of showing an empty form.
  const metrics = (definitions.data ?? []).filter((metric) => isBodyMetric(metric) && keys.includes(metric.key))
  const sites = metrics.filter(({ key }) => key in BODY_MEASUREMENT_SITES)
  const stored = storedStats(entries.data ?? [])
  const isLoaded = Boolean(definitions.data && entries.data)
  // A query counts as failed only while it has no data at all. When a later refetch fails, the
  // form stays usable with what was loaded before.
  const failed = [definitions, entries].find((query) => query.isError && !query.data)
  // ISO days sort as text in calendar order, so a plain comparison is enough. The client's own
  // today is still allowed.
  const isFuture = date > useClientToday(clientId)

  const numberOf = (metric: (typeof metrics)[number], field: BodyStatField) => {
    const own = typed[metric.key]?.[field]
    // Only undefined means untouched. With 82 stored, an untouched field shows 82, while a typed
    // null stays empty; a `??` here would bring the 82 back as soon as the coach cleared the
    // field.
    return own === undefined ? shownStat(metric, stored.get(metric.key), field, system) : own
  }
  // One side is enough for a metric that is measured left and right.
  const hasNumber = (metric: (typeof metrics)[number]) =>
    fieldsOfMetric(metric).some((field) => numberOf(metric, field) !== null)
  // Merges into the metric's earlier changes, so typing 31 on the right after 30 on the left keeps
  // both. The updater form builds on the latest state when changes follow each other quickly.
  const change = (key: string, changes: BodyStat) =>
    setTyped((last) => ({ ...last, [key]: { ...last[key], ...changes } }))

  const save = useMutation({
    meta: { title: 'Error', failed: 'Failed to save body stats' },
    mutationFn: async () => {
      // Spread last onto each entry, so the organization, day and source set here win over fields
      // of the same name.
      const day = { org_id: orgId, recorded_date: date, source_type: 'manual', source_id: activityId }
      const stats = entriesOfStats(metrics, stored, typed, system)
      // The entries go along as this dialog last read them. The dialog's test expects a question,
      // not a silent overwrite, when a typed value was changed in the meantime.
      await upsertClientMetricEntries(
        clientId,
        stats.map((stat) => ({ ...stat, ...day })),
        entries.data,
      )
      // Comes after the values on purpose: if storing them throws, the activity is not marked as
      // completed.
      if (activityId) await updateScheduledActivity(activityId, { status: 'completed' })
    },
    // The values may be stored although the activity could not be marked as done.
    onSettled: () => Promise.all([invalidateMetricQueries(queryClient, clientId), scheduledActivitiesChanged()]),
  })

  async function handleSubmit() {
    // Looks at the shown numbers, stored ones included, so a day that already has a weight passes
    // even if nothing was typed.
    if (!metrics.some(hasNumber)) {
      toast.info('No data', { description: 'Enter at least one measurement' })
      return false
    }
    // Rejects when a write fails, which skips the success message and the callback below.
    await save.mutateAsync()
    toast.success('Body stats saved')
    onSaved?.()
  }

  // Exactly one of four bodies shows: the failure, the skeleton, the note that no metric fits, or
  // the fields. A failed query has no data, so it rules out the loaded states. The notice about a
  // future day comes on top of any of them. Single values step by the metric's decimal places, so
  // 2 places give 0.01 and none give 1; sided values step by 0.1.
  return (
    <FormDialog
      {...dialog}
      size="wide"
      icon={<Ruler />}
      title={`Body Stats, ${date}`}
      isDirty={Object.keys(typed).length > 0}
      canSubmit={isLoaded && !isFuture}
      right="can_manage_clients"
      onSubmit={handleSubmit}
      submitLabel="Save"
    >
      {isFuture && (
        <p
          data-testid="body-stats-future"
          className="flex gap-2 rounded-control bg-warning/11 px-3 py-2 text-dense text-warning"
        >
          <CalendarClock className="mt-0.5 size-4 shrink-0" aria-hidden />
          This activity is on a future day. {FUTURE_DAY}
        </p>
      )}
      {failed && (
        <LoadFailed
          what="Measurements"
          error={failed.error}
          busy={failed.isFetching}
          onRetry={() => Promise.all([definitions.refetch(), entries.refetch()])}
        />
      )}
      {!failed && !isLoaded && <Skeleton className="h-72" />}
      {isLoaded && metrics.length === 0 && (
        <p className="py-6 text-center text-muted-foreground text-sm">
          None of these measurements is among your organization's metrics.
        </p>
      )}
      {isLoaded && metrics.length > 0 && (
        <div className="flex gap-6">
          {sites.length > 0 && (
            <BodyMap
              className="w-64 shrink-0 max-md:hidden"
              sites={sites.map((metric) => ({
                key: metric.key,
                isFilled: hasNumber(metric),
              }))}
            />
          )}
          <div className="grid min-w-0 flex-1 content-start gap-x-4 gap-y-3 sm:grid-cols-2">
            {metrics.map((metric) => (
              <fieldset key={metric.key} className="min-w-0">
                <legend className="mb-1.5 font-medium text-dense">
                  {labelWithUnit(metric.name, displayUnitFor(metric.unit, system))}
                </legend>
                <div className="flex gap-2">
                  {fieldsOfMetric(metric).map((field) => (
                    <Field
                      key={field}
                      className="flex-1"
                      hideLabel={field === 'value'}
                      label={FIELD_LABELS[field] ?? metric.name}
                    >
                      {(control) => (
                        <NumberField
                          {...control}
                          aria-label={[metric.name, FIELD_LABELS[field]].filter(Boolean).join(', ')}
                          min={0}
                          decimals
                          step={field === 'value' ? 10 ** -(metric.decimal_places ?? 0) : 0.1}
                          placeholder={field === 'value' ? `Enter ${inSentence(metric.name)}` : undefined}
                          value={numberOf(metric, field)}
                          onChange={(value) => change(metric.key, { [field]: value })}
                        />
                      )}
                    </Field>
                  ))}
                </div>
              </fieldset>
            ))}
          </div>
        </div>
      )}
    </FormDialog>
  )
})
