/*
 * Shows one client's payment plan in a sheet and lets the coach change its billing, pause,
 * cancellation and notes. The outer component draws the frame and heading, and mounts the form
 * once there is a subscription. The form holds all edits as one set of values, and nothing reaches
 * the store until Save. Saving merges the typed values with the stored record, turns the result
 * into changes, writes them and then closes the sheet. The radio groups and date fields keep no
 * state of their own: they show the form's values and report back to it.
 */
import type { ReactNode } from 'react'
import { Button } from '@/components/ui/Button'
import { UnsavedChangesGuard } from '@/components/ui/editing/UnsavedChangesGuard'
import { Field } from '@/components/ui/Field'
import { Input } from '@/components/ui/Input'
import { Label } from '@/components/ui/Label'
import { RadioGroup, RadioGroupItem } from '@/components/ui/RadioGroup'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { ChoiceSelect } from '@/components/ui/Select'
import { Separator } from '@/components/ui/Separator'
import { Sheet, SheetClose, SheetContent, SheetTitle } from '@/components/ui/Sheet'
import { Textarea } from '@/components/ui/Textarea'
import { storeAndTell } from '@/hooks/business/storeAndTell'
import { toast } from '@/hooks/toast'
import type { DialogProps } from '@/hooks/useDialog'
import { useFormValues } from '@/hooks/useFormValues'
import { cn } from '@/lib/base/classes'
import type { IsoDay } from '@/lib/base/dates'
import { refreshedValues } from '@/lib/base/refreshedValues'
import { demoDataStore } from '@/lib/business/demoDataStore'
import type { DemoClientSubscription } from '@/lib/business/records'
import {
  NOTHING_CHARGED,
  type SubscriptionForm,
  subscriptionChanges,
  subscriptionForm,
  undatedPlan,
} from '@/lib/business/subscriptions'

interface SubscriptionScheduleSheetProps extends DialogProps {
  /**
   * While this is undefined, the sheet can still be rendered, but it has an empty heading and no
   * form.
   */
  subscription: DemoClientSubscription | undefined
  planName: string | undefined
}

/** Nothing else changes the plan's status. */
const onlyNoted = (choice: string) => `A date is only noted: the plan stays active until you choose "${choice}".`

/**
 * The "as const" keeps the values as the literals 'Auto' and 'Manual' instead of plain strings, so
 * that a choice still fits the type of billingType in the form.
 */
const BILLING_TYPES = [
  { value: 'Auto', label: 'Auto-charge' },
  { value: 'Manual', label: 'Manual invoice' },
] as const

/** Billing, pauses and the end of a client's payment plan. */
export const SubscriptionScheduleSheet = resetOnClose(function ScheduleSheet({
  subscription,
  planName,
  ...sheet
}: SubscriptionScheduleSheetProps) {
  // The sheet's own props pass straight through, so the caller decides whether it is open. The
  // form closes it through the same onOpenChange, after a successful save.
  return (
    <Sheet {...sheet}>
      <SheetContent
        aria-describedby={undefined}
        className="w-full sm:max-w-100 phone:pb-[calc(1.25rem+var(--safe-bottom))]"
      >
        <div className="pr-8">
          <SheetTitle className="wrap-anywhere">{subscription?.clientName}</SheetTitle>
          <p className="wrap-anywhere text-dense text-muted-foreground">{planName}</p>
        </div>
        {subscription && <ScheduleFields subscription={subscription} onSaved={() => sheet.onOpenChange(false)} />}
      </SheetContent>
    </Sheet>
  )
})

/**
 * Kept apart from the sheet because its form values are made from a subscription, which the sheet
 * may not have. Here the subscription is always defined.
 */
function ScheduleFields({ subscription, onSaved }: { subscription: DemoClientSubscription; onSaved: () => void }) {
  // "initial" is what the form started from and "values" is what it holds now. Saving needs both,
  // to tell the user's own edits from differences that arose in the store.
  const { values, initial, change, isDirty } = useFormValues(() => subscriptionForm(subscription))

  // The order matters: merge, work out the changes, store them, warn, close. Closing comes last,
  // so a failed write leaves the sheet open with the typed values still in it.
  function save() {
    // What another tab has changed since stays.
    const newest = refreshedValues(values, initial, subscriptionForm(subscription))
    // The changes are worked out against the current subscription prop, the same record that the
    // merge above used. Comparing with the older "initial" values would mix two states of the
    // plan.
    const changes = subscriptionChanges(newest, subscription)
    // A falsy result ends the save here: no warning about missing dates appears and onSaved is not
    // called. The message is the one for a successful update.
    if (!storeAndTell(() => demoDataStore.updateSubscription(subscription.id, changes), 'Subscription updated')) return
    const undated = undatedPlan(values)
    if (undated) toast.warning(`No ${undated} was planned`, { description: 'It needs its dates.' })
    onSaved()
  }

  return (
    <>
      <UnsavedChangesGuard when={isDirty} />
      <Field label="Billing Type" note={NOTHING_CHARGED}>
        {(field) => (
          <ChoiceSelect
            {...field}
            value={values.billingType}
            options={BILLING_TYPES}
            onChange={(billingType) => change({ billingType })}
          />
        )}
      </Field>
      <DayField label="Next Billing Date" value={values.nextBilling} onChange={(day) => change({ nextBilling: day })} />
      <Separator />
      <Choices<SubscriptionForm['pause']>
        title="Pause Subscription"
        note={onlyNoted('Pause now')}
        value={values.pause}
        onChange={(pause) => change({ pause })}
        choices={[
          { value: 'none', label: 'No pause' },
          { value: 'now', label: 'Pause now' },
          {
            value: 'on-date',
            label: 'Pause on date',
            details: (
              <DayField
                label="Pause date"
                value={values.pauseDate}
                onChange={(pauseDate) => change({ pauseDate })}
                hideLabel
              />
            ),
          },
          {
            value: 'between-dates',
            label: 'Pause between',
            details: (
              <div className="grid grid-cols-2 gap-2">
                <DayField label="Start" value={values.pauseStart} onChange={(pauseStart) => change({ pauseStart })} />
                <DayField label="End" value={values.pauseEnd} onChange={(pauseEnd) => change({ pauseEnd })} />
              </div>
            ),
          },
        ]}
      />
      <Separator />
      <Choices<SubscriptionForm['cancel']>
        title="Cancel Subscription"
        note={onlyNoted('Cancel now')}
        titleClass="text-destructive"
        value={values.cancel}
        onChange={(cancel) => change({ cancel })}
        choices={[
          { value: 'none', label: 'No cancel' },
          { value: 'now', label: <span className="text-destructive">Cancel now</span> },
          {
            value: 'on-date',
            label: 'Cancel on date',
            details: (
              <DayField
                label="Cancellation date"
                value={values.cancelDate}
                onChange={(cancelDate) => change({ cancelDate })}
                hideLabel
              />
            ),
          },
          { value: 'at-period-end', label: 'Cancel at period end' },
        ]}
      />
      <Separator />
      <Field label="Notes">
        {(field) => (
          <Textarea
            {...field}
            rows={3}
            value={values.notes}
            onChange={(event) => change({ notes: event.target.value })}
          />
        )}
      </Field>
      <div data-pinned className="flex gap-2 *:grow">
        <SheetClose asChild>
          <Button variant="outline">Cancel</Button>
        </SheetClose>
        <Button onClick={save}>Save</Button>
      </div>
    </>
  )
}

interface DayFieldProps {
  label: string
  /**
   * An empty string stands for no date, which is also what a browser's date input reports when it
   * is cleared.
   */
  value: IsoDay | ''
  onChange: (day: IsoDay) => void
  /**
   * For a date below a radio choice that already names it, such as "Pause on date", where a
   * visible label would say the same thing twice.
   */
  hideLabel?: boolean
}

/**
 * A controlled date input. Label and hideLabel go on to Field, which hands back the props that tie
 * the input to its label. Clearing the input calls onChange with '', so callers must accept an
 * empty day.
 */
const DayField = ({ value, onChange, ...props }: DayFieldProps) => (
  <Field {...props}>
    {(field) => <Input {...field} type="date" value={value} onChange={(event) => onChange(event.target.value)} />}
  </Field>
)

/**
 * Value is the union of allowed choices, such as the form's pause options. It ties the current
 * value, the callback and the list together, so a misspelt choice fails to compile.
 */
interface ChoicesProps<Value extends string> {
  title: string
  note: string
  titleClass?: string
  value: Value
  onChange: (value: Value) => void
  /** The details show below a choice while it is chosen. */
  choices: { value: Value; label: ReactNode; details?: ReactNode }[]
}

/**
 * The radio group reports a plain string, hence the cast to Value. It holds because the items are
 * built from "choices" alone. Details are unmounted when another choice is picked, but their dates
 * live in the form: pick "Pause on date", enter a day, switch to "No pause" and back, and the day
 * is still there. The choice values serve as keys, so they must differ within a group.
 */
const Choices = <Value extends string>({ title, note, titleClass, value, onChange, choices }: ChoicesProps<Value>) => (
  <section className="flex flex-col gap-2.5">
    <div>
      <h3 className={cn('font-semibold text-heading', titleClass)}>{title}</h3>
      <p className="text-muted-foreground text-xs">{note}</p>
    </div>
    <RadioGroup aria-label={title} value={value} onValueChange={(next) => onChange(next as Value)}>
      {choices.map((choice) => (
        <div key={choice.value} className="flex flex-col gap-2">
          <Label className="flex items-center gap-2.5 touch:min-h-9">
            <RadioGroupItem value={choice.value} />
            {choice.label}
          </Label>
          {choice.value === value && choice.details && <div className="pl-7">{choice.details}</div>}
        </div>
      ))}
    </RadioGroup>
  </section>
)
