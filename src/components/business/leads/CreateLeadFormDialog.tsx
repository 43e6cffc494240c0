/*
 * Sets up a new lead form: its name, which questions it asks, the label of its button and the
 * message shown after sending. The choices are held by useKeptInput, stored through demoDataStore
 * as an active form and then reset. Since the dialog starts with defaults already filled in, it
 * finds out whether the user has entered something by comparing with those defaults.
 */
import { Field } from '@/components/ui/Field'
import { FormDialog } from '@/components/ui/FormDialog'
import { Input } from '@/components/ui/Input'
import { Label } from '@/components/ui/Label'
import { Switch } from '@/components/ui/Switch'
import { Textarea } from '@/components/ui/Textarea'
import { useKeptInput } from '@/hooks/editing/useKeptInput'
import { toast } from '@/hooks/toast'
import type { DialogProps } from '@/hooks/useDialog'
import { isSameValue } from '@/lib/base/sameValue'
import { demoDataStore } from '@/lib/business/demoDataStore'
import { LEAD_FORM_FIELDS } from '@/lib/business/leadForms'

/**
 * Serves both as the starting text and as the placeholder, so the same example remains visible
 * when the user empties the field.
 */
const SUCCESS_MESSAGE = "Thanks! We'll be in touch soon."

/**
 * The switches look up their state by the keys of LEAD_FORM_FIELDS, so a key added there needs a
 * starting value under fields here. Each call builds new objects, nested one included, so no two
 * uses share them.
 */
const blank = () => ({
  name: '',
  fields: { phone: true, goal: true, experience: false, availability: false, source: false },
  ctaLabel: 'Apply',
  successMessage: SUCCESS_MESSAGE,
})

export function CreateLeadFormDialog(dialog: DialogProps) {
  const input = useKeptInput('create-lead-form', blank)
  const { values, change, reset } = input

  function save() {
    // Only the name is trimmed and required; the other texts are stored as typed.
    const name = values.name.trim()
    if (!name) {
      toast.error('Please enter a form name')
      return false
    }
    // The name comes after the spread so that the trimmed one replaces the typed one.
    demoDataStore.addLeadForm({ ...values, name, status: 'active' })
    toast.success('Form created')
    // Comes last, so the input is cleared only after the form has been handed to the store.
    reset()
  }

  // isDirty has to compare contents, since blank() returns a new object on each render. Turning
  // the phone switch off makes the dialog dirty, and turning it on again makes it clean. A switch
  // passes on a copy of all the field choices with its own key replaced, because they sit together
  // in one nested object.
  return (
    <FormDialog
      {...dialog}
      title="Create Lead Form"
      isDirty={!isSameValue(values, blank())}
      keepsInput={input}
      right={null}
      onSubmit={save}
      submitLabel="Create"
      cancelDiscards
    >
      <Field label="Form Name *">
        {(field) => (
          <Input
            {...field}
            placeholder="e.g., Main Website Form"
            value={values.name}
            onChange={(event) => change({ name: event.target.value })}
          />
        )}
      </Field>
      <fieldset>
        <legend className="mb-1.5 font-medium text-sm">Form Fields</legend>
        <div className="divide-y divide-border rounded-card border border-border">
          {LEAD_FORM_FIELDS.map(({ key, label }) => (
            <Label key={key} className="flex min-h-10 items-center justify-between px-3 touch:min-h-11">
              {label}
              <Switch
                checked={values.fields[key]}
                onCheckedChange={(asked) => change({ fields: { ...values.fields, [key]: asked } })}
              />
            </Label>
          ))}
        </div>
      </fieldset>
      <Field label="CTA Button Label">
        {(field) => (
          <Input
            {...field}
            placeholder="Apply"
            value={values.ctaLabel}
            onChange={(event) => change({ ctaLabel: event.target.value })}
          />
        )}
      </Field>
      <Field label="Success Message">
        {(field) => (
          <Textarea
            {...field}
            rows={2}
            className="min-h-0"
            placeholder={SUCCESS_MESSAGE}
            value={values.successMessage}
            onChange={(event) => change({ successMessage: event.target.value })}
          />
        )}
      </Field>
    </FormDialog>
  )
}
