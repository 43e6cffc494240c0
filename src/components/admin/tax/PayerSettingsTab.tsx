/*
 * Edits the platform's own tax settings and shows beside them a readiness checklist and a
 * comparison of filing channels. The overview from the server feeds all three, but the form works
 * on a copy of its settings, which is compared with a saved baseline to detect unsaved edits.
 * Saving sends the form together with the values it started from, then takes the reply as the new
 * form and the new baseline. When a newer overview arrives, typed changes are merged into it
 * during rendering. The checklist and the channel cards are read-only and follow the overview, not
 * what is being typed.
 */
import { Circle, CircleCheck, Download } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Card, CardTitle } from '@/components/ui/Card'
import { Checkbox } from '@/components/ui/Checkbox'
import { UnsavedChangesGuard } from '@/components/ui/editing/UnsavedChangesGuard'
import { Field } from '@/components/ui/Field'
import { Input } from '@/components/ui/Input'
import { Label } from '@/components/ui/Label'
import { ChoiceSelect } from '@/components/ui/Select'
import { Textarea } from '@/components/ui/Textarea'
import { useServerFile } from '@/hooks/admin/useServerFile'
import { useUpdateTaxSettings, useUploadOwnForm } from '@/hooks/admin/useTaxChanges'
import { showTheirs } from '@/hooks/editing/showTheirs'
import type { TaxChecklistItem, TaxFilingProvider, TaxOverview, TaxPayerSettings } from '@/lib/admin/tax/records'
import { cn } from '@/lib/base/classes'
import { refreshedValues } from '@/lib/base/refreshedValues'
import { isSameValue } from '@/lib/base/sameValue'
import { UploadButton } from './UploadButton'

/** The platform's own side of the returns: who files them, and through which channel. */
export const PayerSettingsTab = ({ overview }: { overview: TaxOverview }) => (
  <div className="grid items-start gap-4 lg:grid-cols-3">
    <PayerSettingsForm overview={overview} />
    <div className="flex min-w-0 flex-col gap-4">
      <Card className="flex flex-col gap-3 p-4">
        <CardTitle>Readiness checklist</CardTitle>
        <ul className="flex flex-col gap-2">
          {overview.checklist.map((item) => (
            <ChecklistItem key={item.key} item={item} />
          ))}
        </ul>
      </Card>
      <Card className="flex flex-col gap-3 p-4">
        <CardTitle>Channels compared</CardTitle>
        {overview.providers.map((provider) => (
          <Channel key={provider.key} provider={provider} />
        ))}
      </Card>
    </div>
  </div>
)

/**
 * The values are what gets saved, while the labels are display text. The first value is also the
 * fallback in formOf, so renaming it here means renaming it there too.
 */
const ENTITIES = [
  { value: 'foreign_entity', label: 'Foreign company (e.g. Greek P.C.)' },
  { value: 'us_llc', label: 'US LLC' },
  { value: 'us_corp', label: 'US corporation' },
  { value: 'us_partnership', label: 'US partnership' },
]
const ROLES = [
  { value: 'saas_vendor', label: 'SaaS vendor only (we are paid by coaches)' },
  { value: 'payment_settlement_entity', label: 'Payment settlement entity (we move client money)' },
  { value: 'both', label: 'Both' },
]
/**
 * As the hint in the form says, this choice is a note, like the role above; the report goes by the
 * type of each account.
 */
const CONNECTED_TYPES = [
  { value: 'express', label: 'Express (we file 1099-K)' },
  { value: 'custom', label: 'Custom (we file 1099-K)' },
  { value: 'standard', label: 'Standard (Stripe files)' },
]
const OWN_FORMS = [
  { value: 'w8bene', label: 'W-8BEN-E (foreign company)' },
  { value: 'w9', label: 'W-9 (US entity)' },
]

/** What is shown is what is saved, also where nothing was chosen yet. */
const formOf = ({ payer, filing, documents }: TaxPayerSettings) => ({
  payer: { ...payer, entity_type: payer.entity_type || 'foreign_entity' },
  filing,
  documents: { own_form_type: documents.own_form_type, own_form_signed_at: documents.own_form_signed_at },
})
/**
 * Derived from formOf, so a field added there becomes part of the form type, the change helpers
 * and the saved payload together.
 */
type Form = ReturnType<typeof formOf>

/**
 * Three copies of the settings are kept apart: the server's last overview, the form shape made
 * from it as the baseline, and the form as typed. The first tells when new data has come and
 * supplies the old values for a save, the second tells whether anything is unsaved, the third is
 * what the inputs show.
 */
function PayerSettingsForm({ overview }: { overview: TaxOverview }) {
  const [settings, setSettings] = useState(overview.settings)
  // Form and baseline start as the same object, so a freshly opened form has nothing unsaved, even
  // where formOf filled in a default entity type.
  const [saved, setSaved] = useState(() => formOf(settings))
  const [form, setForm] = useState(saved)
  // State is set during rendering, which React allows for a component's own state: it renders
  // again at once, before the old values reach the screen. Storing the new settings makes this
  // condition false on the next pass; without that it would loop.
  if (settings !== overview.settings) {
    // The merge needs three inputs per group: what is typed, the old baseline and the fresh
    // values. The form and baseline read below are still those of the current render, because the
    // setters take effect on the next one, so the order of the calls does not disturb the merge.
    const fresh = formOf(overview.settings)
    setSettings(overview.settings)
    setSaved(fresh)
    // What was typed goes over what another tab has saved.
    setForm({
      payer: refreshedValues(form.payer, saved.payer, fresh.payer),
      filing: refreshedValues(form.filing, saved.filing, fresh.filing),
      documents: refreshedValues(form.documents, saved.documents, fresh.documents),
    })
  }
  const update = useUpdateTaxSettings()
  // Uploading is separate from saving: it sends the picked file with the signing date as it stands
  // in the form, even if that date hasn't been saved yet.
  const upload = useUploadOwnForm()
  // The download button depends on the file path in the overview, not on the form, so it appears
  // once the server reports a stored file.
  const file = useServerFile()

  // Merges into the latest state instead of the one from this render, so two changes in the same
  // tick both survive. The spread on both levels keeps the other groups and the other payer
  // fields.
  const changePayer = (changes: Partial<Form['payer']>) =>
    setForm((last) => ({ ...last, payer: { ...last.payer, ...changes } }))
  const changeFiling = (changes: Partial<Form['filing']>) =>
    setForm((last) => ({ ...last, filing: { ...last.filing, ...changes } }))
  // The signing date is null when empty, since the date input gives an empty string for a cleared
  // field and its handler converts that. In the other direction null is shown as an empty string
  // to keep the input controlled.
  const changeDocuments = (changes: Partial<Form['documents']>) =>
    setForm((last) => ({ ...last, documents: { ...last.documents, ...changes } }))

  // Sends the whole form plus the values it was based on, and stops without touching the form if
  // nothing was stored, so what was typed remains there to try again.
  async function save() {
    // The old values come from the last server settings and not from the baseline, because formOf
    // may have filled in an entity type that the server doesn't have. Someone saving that default
    // for the first time thus sends an empty old value and a new one.
    const { payer, filing, documents } = settings
    // The EIN from the server is masked, so it can't serve as an old value to compare with and is
    // left out. The rest of the payer fields go along.
    const { ein: _masked, ...identity } = payer
    // The path of the uploaded file is not part of the form, so it is taken out here to give both
    // sides the same document fields.
    const { own_form_path: _file, ...about } = documents
    const was = { payer: identity, filing, documents: about }
    // A rejected save is passed to showTheirs, and its result takes the place of the reply. This
    // keeps the rejection from escaping the click handler, and the check below then covers the
    // case in which there is nothing to show.
    const stored = await update.mutateAsync({ ...form, was }).catch(showTheirs)
    if (!stored) return
    // The EIN comes back masked; the one that was typed is kept nowhere.
    const now = formOf(stored)
    // Baseline and form get the same object, so the comparison for unsaved changes comes out equal
    // right after saving.
    setSaved(now)
    setForm(now)
  }

  // A function that returns markup, not a component. As a component defined in here it would be a
  // new type on every render, and React would remount the input and lose the focus at each
  // keystroke. The extra props are spread after the default length, so the country field's limit
  // of 2 replaces 300. The entity type is excluded because it is picked from a list.
  const text = (
    name: Exclude<keyof Form['payer'], 'entity_type'>,
    label: string,
    more: { maxLength?: number; placeholder?: string } = {},
  ) => (
    <Field label={label}>
      {(field) => (
        <Input
          {...field}
          autoComplete="off"
          maxLength={300}
          {...more}
          value={form.payer[name]}
          onChange={(event) => changePayer({ [name]: event.target.value })}
        />
      )}
    </Field>
  )
  // The same pattern for the two codes in the filing group; the narrow name type keeps it to
  // fields that hold text.
  const code = (name: 'iris_portal_tcc' | 'iris_a2a_tcc', label: string) => (
    <Field label={label}>
      {(field) => (
        <Input
          {...field}
          maxLength={300}
          value={form.filing[name]}
          onChange={(event) => changeFiling({ [name]: event.target.value })}
        />
      )}
    </Field>
  )
  // The callback receives just the chosen value, so the caller decides which group and field it
  // goes to. That lets one helper serve payer, filing and document choices.
  const choice = (
    label: string,
    value: string,
    options: { value: string; label: string }[],
    onChange: (value: string) => void,
  ) => (
    // Their words are long.
    <Field label={label} className="sm:col-span-2">
      {(field) => <ChoiceSelect {...field} value={value} options={options} onChange={onChange} />}
    </Field>
  )

  // The save button stays outside the inert block, so it can show its busy state while the fields
  // are locked. The channel options are built from the overview's providers, so the list and the
  // comparison cards offer the same channels.
  return (
    <Card className="flex min-w-0 flex-col gap-6 p-4 lg:col-span-2">
      <UnsavedChangesGuard when={!isSameValue(form, saved)} isSaving={update.isPending} />
      {/* What is typed while saving would be replaced by the reply. */}
      <div inert={update.isPending} className="flex flex-col gap-6">
        <Section title="Payer identity (who files)">
          {text('legal_name', 'Legal name')}
          {text('dba_name', 'Trade name')}
          {text('ein', 'EIN (xx-xxxxxxx)', { placeholder: '98-1234567' })}
          {choice('Entity', form.payer.entity_type, ENTITIES, (entity_type) => changePayer({ entity_type }))}
          {text('address_line1', 'Address line 1')}
          {text('address_line2', 'Address line 2')}
          {text('city', 'City')}
          {text('state', 'State / region')}
          {text('postal_code', 'Postal code')}
          {text('country', 'Country (ISO 2)', { maxLength: 2 })}
          {text('contact_name', 'Contact name')}
          {text('contact_email', 'Contact email')}
          {text('contact_phone', 'Contact phone')}
        </Section>
        <Section title="Filing channel">
          <p className="text-muted-foreground text-xs sm:col-span-2 xl:col-span-3">
            Our role and the connected account type are only noted here. The report goes by each account's own type.
          </p>
          {choice('Our role', form.filing.platform_role, ROLES, (platform_role) => changeFiling({ platform_role }))}
          {choice(
            'Channel',
            form.filing.provider_choice,
            overview.providers.map(({ key, label }) => ({ value: key, label })),
            (provider_choice) => changeFiling({ provider_choice }),
          )}
          {choice(
            'Connected account type (Stripe)',
            form.filing.connected_account_type,
            CONNECTED_TYPES,
            (connected_account_type) => changeFiling({ connected_account_type }),
          )}
          {code('iris_portal_tcc', 'IRIS Taxpayer Portal TCC')}
          {code('iris_a2a_tcc', 'IRIS A2A TCC')}
          <Label className="flex items-center gap-2 sm:self-end sm:pb-2">
            <Checkbox
              checked={form.filing.eservices_enrolled}
              onCheckedChange={(checked) => changeFiling({ eservices_enrolled: checked === true })}
            />
            Enrolled in e-Services TIN Matching
          </Label>
          <Field label="Notes" className="sm:col-span-2 xl:col-span-3">
            {(field) => (
              <Textarea
                {...field}
                rows={2}
                maxLength={5000}
                value={form.filing.notes}
                onChange={(event) => changeFiling({ notes: event.target.value })}
              />
            )}
          </Field>
        </Section>
        <Section title="Our own form for US customers">
          {choice('Form type', form.documents.own_form_type, OWN_FORMS, (own_form_type) =>
            changeDocuments({ own_form_type }),
          )}
          <Field label="Signed on">
            {(field) => (
              <Input
                {...field}
                type="date"
                value={form.documents.own_form_signed_at ?? ''}
                onChange={(event) => changeDocuments({ own_form_signed_at: event.target.value || null })}
              />
            )}
          </Field>
          <div className="flex flex-wrap items-end gap-2">
            <UploadButton
              label="Upload PDF"
              accept="application/pdf"
              busy={upload.isPending}
              onPick={(picked) => upload.mutate({ file: picked, signedAt: form.documents.own_form_signed_at })}
            />
            {overview.settings.documents.own_form_path && (
              <Button
                variant="outline"
                size="sm"
                busy={file.isPending}
                onClick={() => file.mutate({ url: '/admin/tax/settings/document', name: 'kalvoro-own-tax-form.pdf' })}
              >
                <Download />
                Download
              </Button>
            )}
          </div>
        </Section>
      </div>
      <Button className="self-start" busy={update.isPending} onClick={save}>
        Save settings
      </Button>
    </Card>
  )
}

/**
 * Fields flow into up to three columns here. Wider children set their own span, as the selects do
 * with two columns and the notes with the full row.
 */
const Section = ({ title, children }: { title: string; children: ReactNode }) => (
  <section>
    <h2 className="mb-3 font-semibold text-heading">{title}</h2>
    <div className="grid gap-4 sm:grid-cols-2 xl:grid-cols-3">{children}</div>
  </section>
)

/**
 * The state is told by shape, colour and the icon's label, so a screen reader hears "Done" or
 * "Open" as well.
 */
const ChecklistItem = ({ item: { label, hint, done } }: { item: TaxChecklistItem }) => {
  const Icon = done ? CircleCheck : Circle
  return (
    <li className="flex gap-2 text-dense">
      <Icon
        className={cn('mt-0.5 size-4 shrink-0', done ? 'text-success' : 'text-muted-foreground')}
        aria-label={done ? 'Done' : 'Open'}
      />
      <div>
        <p>{label}</p>
        <p className="text-muted-foreground text-xs">{hint}</p>
      </div>
    </li>
  )
}

/**
 * The highlight follows the provider's own selected flag from the overview, so picking another
 * channel in the form does not move it until the overview changes.
 */
const Channel = ({ provider }: { provider: TaxFilingProvider }) => {
  const { label, selected, api, adapter, cost, requires, does, notes } = provider
  return (
    <div
      className={cn('rounded-control border p-3 text-xs', selected ? 'border-primary bg-primary/8' : 'border-border')}
    >
      <p className="flex flex-wrap justify-between gap-x-3 text-dense">
        <span className="font-medium">{label}</span>
        <span className="text-muted-foreground text-xs">
          {api ? 'API' : 'no API'} · {adapter ? 'wired' : 'not wired'}
        </span>
      </p>
      <p className="text-muted-foreground">{cost}</p>
      <p>Needs: {requires.join('; ')}</p>
      <p>Does: {does.join('; ')}</p>
      <p className="text-muted-foreground">{notes}</p>
    </div>
  )
}
