/*
 * Stores a custom daily goal in two steps: it makes or finds the organisation's metric, then
 * creates the client's goal with that metric's key. The typed values are held by useKeptInput and
 * reset only after both steps have succeeded. If either step fails, handleSubmit rejects and the
 * values stay. A further try runs both steps again, and metricOf can then pick up a metric that an
 * earlier try left behind.
 */
import { Target } from 'lucide-react'
import { useState } from 'react'
import { Field } from '@/components/ui/Field'
import { FormDialog } from '@/components/ui/FormDialog'
import { Input } from '@/components/ui/Input'
import { NumberField } from '@/components/ui/NumberField'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { ChoiceSelect } from '@/components/ui/Select'
import { useKeptInput } from '@/hooks/editing/useKeptInput'
import { useCreateClientGoal } from '@/hooks/goals/useClientGoals'
import { toast } from '@/hooks/toast'
import type { DialogProps } from '@/hooks/useDialog'
import { isSameValue } from '@/lib/base/sameValue'
import { isRefused } from '@/lib/core/apiError'
import { createOrgMetric, fetchOrgMetrics } from '@/lib/daily-data/api'
import { orgMetricsChanged } from '@/lib/daily-data/cache'
import type { OrgMetric } from '@/lib/daily-data/orgMetrics'
import { CARDIO_NOTE_NAME, customGoalKey, type GoalOperator } from '@/lib/goals/clientGoals'

interface CustomDailyGoalDialogProps extends DialogProps {
  clientId: string
  orgId: string
}

const OPERATORS: { value: GoalOperator; label: string }[] = [
  { value: 'gte', label: 'At least' },
  { value: 'lte', label: 'At most' },
  { value: 'range', label: 'Between' },
]

interface GoalValues {
  name: string
  unit: string
  operator: GoalOperator
  /**
   * The target, or the lower end of a range. Null is an empty field, so 0 remains a value that can
   * be entered.
   */
  value: number | null
  max: number | null
}

/**
 * Serves both as the starting values and as the measure for isDirty. Being a function, it gives a
 * new object each time.
 */
const blank = (): GoalValues => ({ name: '', unit: '', operator: 'gte', value: null, max: null })

/** The metric that holds the goal's values. The organisation may have it from another client, or made it itself. */
async function metricOf({ org_id, name, unit }: Pick<OrgMetric, 'org_id' | 'name'> & { unit: string }) {
  // Made from the name alone, without the client, so that several clients can share one metric.
  const key = customGoalKey(name)
  const wanted = { org_id, key, name, category: 'custom', unit, input_type: 'number', is_system: false }
  return createOrgMetric(wanted).catch(async (error) => {
    if (!isRefused(error)) throw error
    // The goal is a number, so a metric of another input type can't hold its values, and system
    // metrics are left out as well.
    const own = (await fetchOrgMetrics(org_id)).filter((metric) => !metric.is_system && metric.input_type === 'number')
    // The key wins, whatever the unit. Failing that, name and unit must both match: "fruit"
    // without a unit finds "Fruit" under the key metric-7, as a missing unit counts as an empty
    // one, but "fruit" in g doesn't.
    const known =
      own.find((metric) => metric.key === key) ??
      own.find((metric) => metric.name.toLowerCase() === name.toLowerCase() && (metric.unit ?? '') === unit)
    // Passes on the refusal itself, which tells more than a failed search would.
    if (!known) throw error
    return known
  })
}

/** A daily number of the client's own: 2 fruit, 30 minutes of walking. */
export const CustomDailyGoalDialog = resetOnClose(function GoalDialog(props: CustomDailyGoalDialogProps) {
  const { clientId, orgId, ...dialog } = props
  // The client is part of the key, so input kept for one client doesn't turn up in another's
  // dialog.
  const input = useKeptInput(`daily-goal:${clientId}`, blank)
  const { values, change } = input
  // Holds back the messages on range and cardio until the first press of Add Goal, so they don't
  // appear while the form is still being filled in.
  const [isTried, setIsTried] = useState(false)
  const create = useCreateClientGoal()

  const name = values.name.trim()
  const isRange = values.operator === 'range'
  const isCardio = name === CARDIO_NOTE_NAME
  // The upper end must be above the lower: 5 to 5 is wrong, 5 to 6 is right. An empty lower end
  // counts as 0 here, but handleSubmit stops it separately.
  const isWrongRange = isRange && (values.max === null || values.max <= (values.value ?? 0))

  // Add Goal can be pressed with a wrong range or the cardio name, because canSubmit looks only at
  // name and value. That press sets isTried, which brings up the message, and the function returns
  // false before any request.
  async function handleSubmit() {
    setIsTried(true)
    if (isCardio || isWrongRange || values.value === null) return false
    const unit = values.unit.trim()
    // First: without it no value of the goal could ever be recorded.
    const { key } = await metricOf({ org_id: orgId, name, unit })
    // Not awaited, so the goal doesn't wait for it. It comes before the goal is created because
    // the metric exists from here on, even if the next step fails.
    void orgMetricsChanged(orgId)
    // The key is the one metricOf returned, which may differ from the one made from the name. An
    // empty unit is sent as null, and so is an upper end left over from before the type was
    // switched away from Between.
    await create.mutateAsync({
      org_id: orgId,
      client_id: clientId,
      source_type: 'custom',
      source_key: key,
      name,
      unit: unit || null,
      goal_value: values.value,
      goal_operator: values.operator,
      goal_max_value: isRange ? values.max : null,
      emoji: '🎯',
    })
    input.reset()
    toast.success('Goal added')
  }

  return (
    <FormDialog
      right="can_manage_clients"
      {...dialog}
      icon={<Target />}
      title="Add Custom Daily Goal"
      description="Kept in view beside the daily targets. No figure is measured against it, and the daily log doesn't ask for it by itself."
      isDirty={!isSameValue(values, blank())}
      keepsInput={input}
      onlyCancelKeeps
      canSubmit={name !== '' && values.value !== null}
      onSubmit={handleSubmit}
      submitLabel="Add Goal"
    >
      <Field label="Goal Name" error={isTried && isCardio && 'Set cardio in the Cardio row of the daily targets.'}>
        {(field) => (
          <Input
            {...field}
            value={values.name}
            maxLength={200}
            placeholder="e.g. Walk 30 min"
            onChange={(event) => change({ name: event.target.value })}
          />
        )}
      </Field>
      <Field label="Unit (optional)">
        {(field) => (
          <Input
            {...field}
            value={values.unit}
            maxLength={40}
            placeholder="e.g. min, reps, kcal"
            onChange={(event) => change({ unit: event.target.value })}
          />
        )}
      </Field>
      <Field label="Goal Type">
        {(field) => (
          <ChoiceSelect
            {...field}
            value={values.operator}
            options={OPERATORS}
            onChange={(operator) => change({ operator })}
          />
        )}
      </Field>
      <div className="grid grid-cols-2 gap-4">
        <Field label={isRange ? 'Min Value' : 'Target Value'} className={isRange ? undefined : 'col-span-2'}>
          {(field) => <NumberField {...field} decimals value={values.value} onChange={(value) => change({ value })} />}
        </Field>
        {isRange && (
          <Field label="Max Value" error={isTried && isWrongRange && 'Max value must be greater than min'}>
            {(field) => <NumberField {...field} decimals value={values.max} onChange={(max) => change({ max })} />}
          </Field>
        )}
      </div>
    </FormDialog>
  )
})
