/*
 * Collects a due date, a channel and an optional memo, and stores them as a reminder for one lead.
 * Input lives in useFormValues, whose isDirty flag drives the guard against losing unsaved
 * changes. Saving checks the date, stores the reminder, resets the values and then calls onDone,
 * in that order. The phone layout offers the channels as chips and the wide one as a select, both
 * writing the same value.
 */
import { Button } from '@/components/ui/Button'
import { Chip, ChipRow } from '@/components/ui/Chip'
import { UnsavedChangesGuard } from '@/components/ui/editing/UnsavedChangesGuard'
import { Field } from '@/components/ui/Field'
import { Input } from '@/components/ui/Input'
import { ChoiceSelect } from '@/components/ui/Select'
import { Textarea } from '@/components/ui/Textarea'
import { storeAndTell } from '@/hooks/business/storeAndTell'
import { usePhoneLayout } from '@/hooks/layout'
import { toast } from '@/hooks/toast'
import { useFormValues } from '@/hooks/useFormValues'
import { demoDataStore } from '@/lib/business/demoDataStore'
import { asOptions, REMINDER_CHANNELS, type ReminderChannel } from '@/lib/business/records'

/**
 * A function rather than a constant: it supplies the starting values and is called again after a
 * save to reset them.
 */
const blank = () => ({ dueDate: '', channel: 'Call' as ReminderChannel, note: '' })

export function QuickReminderForm({ leadId, onDone }: { leadId: string; onDone: () => void }) {
  const isPhone = usePhoneLayout()
  const { values, change, isDirty } = useFormValues(blank)
  const { dueDate, channel, note } = values

  function save() {
    // The date is the one field that can be missing, as the channel starts at "Call" and the memo
    // is optional.
    if (!dueDate) return toast.error('Please select a date')
    // An empty memo is stored as undefined, not as an empty text. The const assertion keeps the
    // template as its literal type.
    const reminder = { leadId, dueDate, channel, template: 'Quick follow-up', note: note || undefined } as const
    // The lead is checked first, so no reminder is added for one that was deleted while the form
    // was open. On a falsy result the function stops here, and the input stays for another try.
    if (!storeAndTell(() => demoDataStore.hasLead(leadId) && demoDataStore.addReminder(reminder), 'Reminder added'))
      return
    // It fades out for a moment, in which nothing may ask about a reminder that is saved.
    change(blank())
    // Comes last, after the reset, so the parent is told only once the reminder is stored.
    onDone()
  }

  return (
    <>
      <UnsavedChangesGuard when={isDirty} />
      <Field label="Due date">
        {(field) => (
          <Input
            {...field}
            data-autofocus
            type="date"
            value={dueDate}
            onChange={(event) => change({ dueDate: event.target.value })}
          />
        )}
      </Field>
      {isPhone ? (
        <fieldset>
          <legend className="mb-1.5 font-medium text-sm">Channel</legend>
          <ChipRow>
            {REMINDER_CHANNELS.map((one) => (
              <Chip
                key={one}
                noChevron
                variant={one === channel ? 'primary' : 'picker'}
                aria-pressed={one === channel}
                onClick={() => change({ channel: one })}
              >
                {one}
              </Chip>
            ))}
          </ChipRow>
        </fieldset>
      ) : (
        <Field label="Channel">
          {(field) => (
            <ChoiceSelect
              {...field}
              value={channel}
              options={asOptions(REMINDER_CHANNELS)}
              onChange={(next) => change({ channel: next })}
            />
          )}
        </Field>
      )}
      <Field label="Memo (optional)">
        {(field) => (
          <Textarea
            {...field}
            rows={2}
            placeholder="What to remember..."
            value={note}
            onChange={(event) => change({ note: event.target.value })}
          />
        )}
      </Field>
      <Button onClick={save}>Add reminder</Button>
    </>
  )
}
