/*
 * Shows a lead in a side sheet, where its status, outcome and notes can be edited, a reminder
 * added and the lead marked as won. LeadFields holds the edits and keeps comparing them with the
 * stored lead: to take in changes from elsewhere, to save only what differs and to warn before
 * edits are lost. ReminderFields is placed inside it as children, but its draft belongs to the
 * sheet. Writes run through storeAndTell, whose result tells the handlers whether to go on.
 */
import { Trophy } from 'lucide-react'
import { type ReactNode, type SyntheticEvent, useRef, useState } from 'react'
import { useNavigate } from 'react-router'
import { Button } from '@/components/ui/Button'
import { UnsavedChangesGuard } from '@/components/ui/editing/UnsavedChangesGuard'
import { Field } from '@/components/ui/Field'
import { Input } from '@/components/ui/Input'
import { ChoiceSelect } from '@/components/ui/Select'
import { Separator } from '@/components/ui/Separator'
import { Sheet, SheetContent, SheetTitle } from '@/components/ui/Sheet'
import { Textarea } from '@/components/ui/Textarea'
import { storeAndTell } from '@/hooks/business/storeAndTell'
import { toast } from '@/hooks/toast'
import type { DialogProps } from '@/hooks/useDialog'
import { changedFields } from '@/lib/base/objects'
import { refreshedValues } from '@/lib/base/refreshedValues'
import { isSameValue } from '@/lib/base/sameValue'
import { formatDay, storedDay } from '@/lib/business/dates'
import { demoDataStore } from '@/lib/business/demoDataStore'
import {
  asOptions,
  CALL_OUTCOMES,
  type CallOutcome,
  type DemoLead,
  LEAD_STATUSES,
  REMINDER_CHANNELS,
  REMINDER_TEMPLATES,
  type ReminderChannel,
  type ReminderTemplate,
} from '@/lib/business/records'
import { ownPlanProduct } from '@/lib/business/samples'
import { Facts } from '../Facts'

/**
 * The empty date forces the user to pick one, while channel and template start with usable
 * choices. The casts let the selects switch to the others.
 */
const NEW_REMINDER = {
  dueDate: '',
  channel: 'Call' as ReminderChannel,
  template: 'Quick follow-up' as ReminderTemplate,
}

/** One lead with all its fields. The reminder's fields stay filled in from one lead to the next. */
export function LeadDetailSheet({ lead, ...sheet }: DialogProps & { lead: DemoLead | undefined }) {
  // Held up here because LeadFields has the lead's id as its key and is built anew for another
  // lead, along with everything inside it. State kept in ReminderFields would be lost each time.
  const [reminder, setReminder] = useState(NEW_REMINDER)
  // A lead that disappears while the sheet is open closes it, as both conditions are needed. The
  // key on LeadFields makes another lead start with its own values; without it, the switch would
  // look like an outside change to the same lead, and edits could carry over.
  return (
    <Sheet {...sheet} open={sheet.open && lead !== undefined}>
      <SheetContent
        aria-describedby={undefined}
        className="w-full sm:max-w-100 lg:max-w-135 phone:pb-[calc(1.25rem+var(--safe-bottom))]"
      >
        {lead && (
          <>
            <SheetTitle className="wrap-anywhere pr-8">{lead.name}</SheetTitle>
            <section className="flex flex-col gap-2">
              <SectionTitle>Lead Summary</SectionTitle>
              <Facts
                facts={{
                  Email: lead.email,
                  Phone: lead.phone,
                  Source: lead.source,
                  Created: formatDay(lead.createdAt),
                }}
              />
            </section>
            <Separator />
            <LeadFields key={lead.id} lead={lead} onWon={() => sheet.onOpenChange(false)}>
              <ReminderFields leadId={lead.id} reminder={reminder} onChange={setReminder} />
            </LeadFields>
          </>
        )}
      </SheetContent>
    </Sheet>
  )
}

const SectionTitle = ({ children }: { children: ReactNode }) => (
  <h3 className="font-semibold text-heading">{children}</h3>
)

/**
 * Picks the fields that can be edited here. Comparisons and saves are limited to these, so a
 * change to the lead's email, for instance, doesn't count as an edit. A new input in LeadFields
 * needs its field added here.
 */
const fieldsOf = ({ status, callOutcome, notes, nextStep }: DemoLead) => ({ status, callOutcome, notes, nextStep })

interface LeadFieldsProps {
  lead: DemoLead
  /**
   * Called once the win has been stored and before leaving for the payments page; the sheet uses
   * it to close itself.
   */
  onWon: () => void
  /** Between the fields and the quick actions. */
  children: ReactNode
}

function LeadFields({ lead, onWon, children }: LeadFieldsProps) {
  const navigate = useNavigate()
  const stored = fieldsOf(lead)
  // "before" is the stored version the edits are based on, "fields" what the inputs show. If the
  // stored lead moves on, both are set during rendering, and React renders again at once with
  // "before" equal to the stored version, which ends the loop. Having all three versions makes it
  // possible to tell a note typed here from a status changed elsewhere.
  const [{ before, fields }, setForm] = useState({ before: stored, fields: stored })
  // Another tab has changed the lead: saving a note here must not undo that.
  if (!isSameValue(before, stored)) setForm({ before: stored, fields: refreshedValues(fields, before, stored) })
  // Leaves "before" alone, as it may only move when the stored lead does.
  const change = (changes: Partial<typeof fields>) => setForm({ before, fields: { ...fields, ...changes } })
  // A ref, because the guard has to see the new value within the same click. A state would change
  // only with the next render, after navigate has been called.
  const isWon = useRef(false)
  const { hasLead, updateLead, markLeadAsWon, getProducts, updateSubscription } = demoDataStore

  // Sends only the fields that differ from the stored lead. If just the notes were edited, the
  // status isn't written again.
  const save = () => storeAndTell(() => updateLead(lead.id, changedFields(stored, fields)), 'Lead updated')

  function handleWon() {
    // What was typed above would be lost on the way to the payments.
    const markAsWon = () => {
      // The lead may be gone from the store by now. Checking first means no subscription is made
      // for it, and the false ends handleWon below.
      if (!hasLead(lead.id)) return false
      const plan = markLeadAsWon(lead.id, changedFields(stored, fields))
      // The store takes the first subscription on sale, which is a sample.
      const product = ownPlanProduct(getProducts())
      // Without a product of the user's own, the subscription stays as the store made it and the
      // step counts as done. Otherwise the result of the update decides.
      return !product || updateSubscription(plan.id, { productId: product.id })
    }
    // On failure the sheet stays open with the edits still in it.
    if (!storeAndTell(markAsWon, 'Lead marked as Won! Subscription created.')) return
    // Must come before closing and navigating, since the guard would otherwise still find edited
    // fields and ask whether to discard them.
    isWon.current = true
    onWon()
    navigate('/business/payments?tab=subscriptions')
  }

  // The guard gets a function, so it checks the ref when asked and not when rendered. The select
  // can't show undefined, so a missing call outcome becomes an empty string and is turned back on
  // change, which keeps a cleared outcome equal to one never set. The win button looks at the
  // stored status: choosing "Won" in the select disables it only after saving.
  return (
    <>
      <UnsavedChangesGuard
        when={() => !isWon.current && !isSameValue(stored, fields)}
        discardWords={{ title: 'Discard your changes?', description: 'Your changes to this lead are not saved.' }}
      />
      <div className="grid grid-cols-2 gap-3">
        <Field label="Status">
          {(field) => (
            <ChoiceSelect
              {...field}
              value={fields.status}
              options={asOptions(LEAD_STATUSES)}
              onChange={(status) => change({ status })}
            />
          )}
        </Field>
        <Field label="Call Outcome">
          {(field) => (
            <ChoiceSelect<CallOutcome | ''>
              {...field}
              value={fields.callOutcome ?? ''}
              placeholder="Select..."
              options={asOptions(CALL_OUTCOMES)}
              onChange={(outcome) => change({ callOutcome: outcome || undefined })}
            />
          )}
        </Field>
      </div>
      <Field label="Notes">
        {(field) => (
          <Textarea
            {...field}
            rows={3}
            placeholder="Add notes about this lead..."
            value={fields.notes}
            onChange={(event) => change({ notes: event.target.value })}
          />
        )}
      </Field>
      <Field label="Next Step">
        {(field) => (
          <Input
            {...field}
            placeholder="e.g., Schedule follow-up call"
            value={fields.nextStep}
            onChange={(event) => change({ nextStep: event.target.value })}
          />
        )}
      </Field>
      <Button onClick={save}>Save Changes</Button>
      <Separator />
      {children}
      <Separator />
      <section className="flex flex-col gap-3">
        <SectionTitle>Quick Actions</SectionTitle>
        <Button
          className="h-auto min-h-9 whitespace-normal bg-success py-2 text-background hover:bg-success/90 active:bg-success/85"
          disabled={lead.status === 'Won'}
          onClick={handleWon}
        >
          <Trophy />
          Mark as Won (create payment profile)
        </Button>
      </section>
    </>
  )
}

interface ReminderFieldsProps {
  leadId: string
  reminder: typeof NEW_REMINDER
  /**
   * Expects the complete draft, so callers spread the current one and replace a single field.
   */
  onChange: (reminder: typeof NEW_REMINDER) => void
}

function ReminderFields({ leadId, reminder, onChange }: ReminderFieldsProps) {
  const { dueDate, channel, template } = reminder

  // Without preventDefault the browser would submit the form itself and reload the page.
  function handleSubmit(event: SyntheticEvent) {
    event.preventDefault()
    if (!dueDate) return toast.error('Please select a due date')
    // A date input yields text such as "2030-05-01", or an empty string if no date is set, which
    // the check above has ruled out. storedDay turns it into the form the store keeps.
    const added = { leadId, dueDate: storedDay(dueDate), channel, template }
    // The && stops at a missing lead, so no reminder is added for one that is gone. After a
    // success only the date is cleared, which leaves channel and template ready for the next
    // reminder; after a failure the whole draft stays.
    if (storeAndTell(() => demoDataStore.hasLead(leadId) && demoDataStore.addReminder(added), 'Reminder saved'))
      onChange({ ...reminder, dueDate: '' })
  }

  // A form of its own, so Enter in the date field saves the reminder and not the lead. The lead's
  // fields around it are not in a form, which matters because HTML doesn't allow nested ones.
  return (
    <form onSubmit={handleSubmit} className="flex flex-col gap-3">
      <SectionTitle>Add Reminder</SectionTitle>
      <Field label="Due Date">
        {(field) => (
          <Input
            {...field}
            type="date"
            value={dueDate}
            onChange={(event) => onChange({ ...reminder, dueDate: event.target.value })}
          />
        )}
      </Field>
      <div className="grid grid-cols-[2fr_3fr] gap-3">
        <Field label="Channel">
          {(field) => (
            <ChoiceSelect
              {...field}
              value={channel}
              options={asOptions(REMINDER_CHANNELS)}
              onChange={(next) => onChange({ ...reminder, channel: next })}
            />
          )}
        </Field>
        <Field label="Template">
          {(field) => (
            <ChoiceSelect
              {...field}
              value={template}
              options={asOptions(REMINDER_TEMPLATES)}
              onChange={(next) => onChange({ ...reminder, template: next })}
            />
          )}
        </Field>
      </div>
      <Button type="submit" variant="outline">
        Save Reminder
      </Button>
    </form>
  )
}
