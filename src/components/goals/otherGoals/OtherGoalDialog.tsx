/*
 * Collects a new goal in one form with two faces, a free text or a metric with a target, and
 * creates it on submit. Choosing a metric starts a query for the client's entries, whose latest
 * value is shown as "Current" and saved as the goal's start. Units are converted once, when the
 * metric list is built; the option labels, the current value, the target label and the saved goal
 * all read the unit from there.
 */
import { useQuery } from '@tanstack/react-query'
import { CalendarDays, Flag } from 'lucide-react'
import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Calendar } from '@/components/ui/Calendar'
import { Field } from '@/components/ui/Field'
import { FormDialog } from '@/components/ui/FormDialog'
import { Input } from '@/components/ui/Input'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { NumberField } from '@/components/ui/NumberField'
import { Popover, PopoverContent, PopoverTrigger } from '@/components/ui/Popover'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { ChoiceSelect } from '@/components/ui/Select'
import { Spinner } from '@/components/ui/Spinner'
import { useAuth } from '@/hooks/core/useAuth'
import { useOrgMetrics } from '@/hooks/daily-data/useOrgMetrics'
import { useCreateClientOverviewGoal } from '@/hooks/goals/useClientOverviewGoals'
import { toast } from '@/hooks/toast'
import { useClientUnitSystem } from '@/hooks/training-log/useClientUnitSystem'
import type { DialogProps } from '@/hooks/useDialog'
import { useFormValues } from '@/hooks/useFormValues'
import { fromIsoDate, toIsoDate } from '@/lib/base/dates'
import { formatLongDate } from '@/lib/base/dayLabel'
import type { UnitSystem } from '@/lib/base/units'
import type { OrgMetric } from '@/lib/daily-data/orgMetrics'
import { displayUnitFor } from '@/lib/daily-data/units'
import { latestValueIn } from '@/lib/goals/overviewGoals'
import { fetchClientMetricEntries } from '@/lib/metrics/api'
import { metricEntryKeys } from '@/lib/metrics/cache'
import { isNumeric } from '@/lib/metrics/chart/metricChartModel'
import { isDuration } from '@/lib/metrics/coachEntry'

interface OtherGoalDialogProps extends DialogProps {
  clientId: string
  orgId: string
}

/**
 * Decides only the order of the options; metrics of other categories are still offered, further
 * down.
 */
const BODY_CATEGORIES = ['body_composition', 'body_measurements']

/** Metrics with a number, in the client's units, those of the body first. */
function measurableMetrics(metrics: OrgMetric[], system: UnitSystem): OrgMetric[] {
  // Each metric is copied before its unit is replaced, so the objects held by useOrgMetrics keep
  // their stored unit.
  const numbers = metrics.filter(isNumeric).map((metric) => ({ ...metric, unit: displayUnitFor(metric.unit, system) }))
  const isOfBody = ({ category }: OrgMetric) => BODY_CATEGORIES.includes(category)
  // Two filters keep the given order within both groups: sleep, weight, steps becomes weight,
  // sleep, steps if weight alone is of the body.
  return [...numbers.filter(isOfBody), ...numbers.filter((metric) => !isOfBody(metric))]
}

/**
 * The value is the metric's key, which is also what the form stores and the entries query asks
 * for.
 */
const optionOf = ({ key, name, unit }: OrgMetric) => ({ value: key, label: unit ? `${name} (${unit})` : name })

/** Adds a goal that fits no daily target: a line to tick off, or a metric's value to reach. */
export const OtherGoalDialog = resetOnClose(function GoalDialog({ clientId, orgId, ...dialog }: OtherGoalDialogProps) {
  const { user } = useAuth()
  // Both faces share these values, so switching between text and metric loses nothing already
  // typed. handleSubmit picks the fields that belong to the chosen face.
  const { values, change, isDirty } = useFormValues({
    isMetric: false,
    title: '',
    metricKey: '',
    target: null as number | null,
    deadline: null as string | null,
  })
  const system = useClientUnitSystem(clientId, orgId)
  // An organisation list that has not loaded counts as empty, which leaves the select without
  // options instead of failing.
  const metrics = measurableMetrics(useOrgMetrics(orgId).data ?? [], system)
  // Looked up in the converted list, so metric.unit is the client's display unit from here on. It
  // is undefined until a metric is chosen, and the current value and target fields stay hidden
  // until then.
  const metric = metrics.find(({ key }) => key === values.metricKey)
  const create = useCreateClientOverviewGoal()

  // The key includes the metric, so choosing another one reads its own cached entries and never
  // shows the previous metric's value. The query is off for text goals and while no metric is
  // chosen, when the key would be empty.
  const entries = useQuery({
    queryKey: metricEntryKeys.ofClient(clientId, values.metricKey),
    queryFn: () => fetchClientMetricEntries(clientId, { metric_key: values.metricKey }),
    enabled: values.isMetric && values.metricKey !== '',
  })
  // Expressed in the display unit, like the target the coach types: a weight stored as 92.31 kg
  // comes out as 203.5 for a client who counts in pounds. Start and target can therefore be saved
  // under one unit.
  const current = metric ? latestValueIn(metric.unit, entries.data ?? []) : null
  // A goal without its start would stay at 0 % for good.
  const isReady = values.isMetric
    ? Boolean(metric) && values.target !== null && entries.data !== undefined
    : values.title.trim() !== ''

  async function handleSubmit() {
    // The goal records who created it, so without a user nothing is sent and no success is
    // reported.
    if (!user) return false
    // For a text goal the spread at the end adds nothing, so the metric fields are absent instead
    // of null. For a metric goal the title is the metric's name, and unit, start_value and
    // target_value all refer to the same display unit.
    await create.mutateAsync({
      org_id: orgId,
      client_id: clientId,
      goal_type: values.isMetric ? 'metric' : 'text',
      title: values.isMetric ? (metric?.name ?? '') : values.title,
      created_by: String(user.id),
      deadline: values.deadline,
      ...(values.isMetric &&
        metric && {
          metric_key: metric.key,
          metric_name: metric.name,
          unit: metric.unit,
          start_value: current,
          target_value: values.target,
        }),
    })
    // Reached only when the server accepted the goal; a failed save rejects at the await above and
    // is passed on to FormDialog.
    toast.success('Goal added')
  }

  return (
    <FormDialog
      right="can_manage_clients"
      {...dialog}
      icon={<Flag />}
      title="Add Goal"
      isDirty={isDirty}
      canSubmit={isReady}
      onSubmit={handleSubmit}
      submitLabel="Add Goal"
    >
      <div className="grid grid-cols-2 gap-2">
        {[false, true].map((isMetric) => (
          <Button
            key={String(isMetric)}
            variant={values.isMetric === isMetric ? 'default' : 'outline'}
            aria-pressed={values.isMetric === isMetric}
            onClick={() => change({ isMetric })}
          >
            {isMetric ? 'Metric Goal' : 'Text Goal'}
          </Button>
        ))}
      </div>
      {!values.isMetric && (
        <Field label="Goal Description">
          {(field) => (
            <Input
              {...field}
              maxLength={500}
              value={values.title}
              placeholder="e.g. Lose 10kg by summer"
              onChange={(event) => change({ title: event.target.value })}
            />
          )}
        </Field>
      )}
      {values.isMetric && (
        <Field label="Metric">
          {(field) => (
            <ChoiceSelect
              {...field}
              value={values.metricKey}
              options={metrics.map(optionOf)}
              placeholder="Select metric"
              onChange={(metricKey) => change({ metricKey })}
            />
          )}
        </Field>
      )}
      {values.isMetric && metric && entries.isError && !entries.data && (
        <LoadFailed inline what="The current value" onRetry={entries.refetch} />
      )}
      {values.isMetric && metric && (
        <div className="grid grid-cols-2 gap-4">
          <div className="flex flex-col gap-1.5">
            <span className="font-medium text-dense">Current</span>
            <output className="flex h-9 items-center rounded-control bg-muted px-3 text-sm touch:h-11">
              {entries.isLoading && <Spinner label="Loading" />}
              {!entries.isLoading && (current === null ? 'No data' : `${current} ${metric.unit ?? ''}`)}
            </output>
          </div>
          <Field label={metric.unit ? `Target (${metric.unit})` : 'Target'}>
            {(field) => (
              <NumberField
                {...field}
                decimals
                hours={isDuration(metric)}
                value={values.target}
                placeholder="Target"
                onChange={(target) => change({ target })}
              />
            )}
          </Field>
        </div>
      )}
      <DeadlineField deadline={values.deadline} onChange={(deadline) => change({ deadline })} />
    </FormDialog>
  )
})

/**
 * Keeps the deadline as an ISO day string, as the form and the server call use it, and converts to
 * a Date only for the calendar.
 */
function DeadlineField({ deadline, onChange }: { deadline: string | null; onChange: (day: string | null) => void }) {
  // The popover is controlled so that picking a day can close it; left to itself it would know
  // only its trigger and clicks outside.
  const [isOpen, setIsOpen] = useState(false)
  return (
    <Field label="Deadline (optional)">
      {(field) => (
        <Popover open={isOpen} onOpenChange={setIsOpen}>
          <PopoverTrigger asChild>
            <Button {...field} variant="outline" className="justify-start font-normal">
              <CalendarDays />
              {deadline ? formatLongDate(deadline) : 'Pick a date'}
            </Button>
          </PopoverTrigger>
          <PopoverContent align="start" className="w-auto p-0">
            <Calendar
              autoFocus
              mode="single"
              selected={deadline ? fromIsoDate(deadline) : undefined}
              onSelect={(day) => {
                // When the calendar reports no day, the deadline goes back to null, which shows
                // "Pick a date" again.
                onChange(day ? toIsoDate(day) : null)
                setIsOpen(false)
              }}
            />
          </PopoverContent>
        </Popover>
      )}
    </Field>
  )
}
