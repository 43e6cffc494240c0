/*
 * Collects the details of a new lead and adds it to demoDataStore. The input is held by
 * useKeptInput, which FormDialog also receives, and is reset once the lead has been added. Trimmed
 * copies of the texts are used for checking and storing, while the inputs keep showing what was
 * typed. Only the name is required.
 */
import { Field } from '@/components/ui/Field'
import { FormDialog } from '@/components/ui/FormDialog'
import { Input } from '@/components/ui/Input'
import { ChoiceSelect } from '@/components/ui/Select'
import { useKeptInput } from '@/hooks/editing/useKeptInput'
import { toast } from '@/hooks/toast'
import type { DialogProps } from '@/hooks/useDialog'
import { demoDataStore } from '@/lib/business/demoDataStore'
import { asOptions, LEAD_SOURCES, LEAD_STATUSES, type LeadStatus } from '@/lib/business/records'

/**
 * The casts widen "Website" and "New" to their full sets of choices; otherwise the selects could
 * not pass on another one. Both start with a real choice, so a lead gets a source and a status
 * even if neither select is touched.
 */
const blank = () => ({
  name: '',
  email: '',
  phone: '',
  source: 'Website' as (typeof LEAD_SOURCES)[number],
  status: 'New' as LeadStatus,
})

export function AddLeadDialog(dialog: DialogProps) {
  // The key names this dialog's kept input, so another form must not use the same one.
  const input = useKeptInput('add-lead', blank)
  const { values, change, reset } = input
  // Trimmed on the side and not in onChange, where it would remove the space after a first name
  // before the last name could be typed.
  const name = values.name.trim()
  const email = values.email.trim()
  const phone = values.phone.trim()

  function save() {
    // Checked before anything is stored or reset, so a refused save leaves the input as it was.
    if (!name) {
      toast.error('Please enter a name')
      return false
    }
    // The trimmed texts follow the spread so that they win: a name typed as " Jane " is stored as
    // "Jane". Notes and next step have no input in this dialog and start out empty.
    demoDataStore.addLead({ ...values, name, email, phone, notes: '', nextStep: '' })
    toast.success('Lead added')
    reset()
  }

  // Only the three texts count as unsaved input. Another source or status on its own, or nothing
  // but spaces, leaves the dialog unchanged in this sense.
  return (
    <FormDialog
      {...dialog}
      size="sm"
      title="Add Lead"
      isDirty={Boolean(name || email || phone)}
      keepsInput={input}
      right={null}
      onSubmit={save}
      submitLabel="Save"
      cancelDiscards
    >
      <Field label="Name *">
        {(field) => (
          <Input
            {...field}
            placeholder="Jane Cooper"
            value={values.name}
            onChange={(event) => change({ name: event.target.value })}
          />
        )}
      </Field>
      <Field label="Email">
        {(field) => (
          <Input
            {...field}
            type="email"
            placeholder="jane@example.com"
            value={values.email}
            onChange={(event) => change({ email: event.target.value })}
          />
        )}
      </Field>
      <Field label="Phone">
        {(field) => (
          <Input
            {...field}
            type="tel"
            placeholder="+1 555-0000"
            value={values.phone}
            onChange={(event) => change({ phone: event.target.value })}
          />
        )}
      </Field>
      <div className="grid grid-cols-2 gap-3">
        <Field label="Source">
          {(field) => (
            <ChoiceSelect
              {...field}
              value={values.source}
              options={asOptions(LEAD_SOURCES)}
              onChange={(source) => change({ source })}
            />
          )}
        </Field>
        <Field label="Status">
          {(field) => (
            <ChoiceSelect
              {...field}
              value={values.status}
              options={asOptions(LEAD_STATUSES)}
              onChange={(status) => change({ status })}
            />
          )}
        </Field>
      </div>
    </FormDialog>
  )
}
