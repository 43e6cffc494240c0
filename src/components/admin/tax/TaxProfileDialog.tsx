/*
 * Shows and edits the tax profile of one account in a dialog. The query's answer is copied into
 * local form state, each field reports its edits through one shared `change` callback, and saving
 * compares the result with the stored record before sending it. The TIN is held apart from the
 * other values, because the stored record offers only its last four digits. Upload, download and
 * the TIN match work on the saved record, not on what is typed, so a first save has to come before
 * any upload.
 */
import { useQuery } from '@tanstack/react-query'
import { Download } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Checkbox } from '@/components/ui/Checkbox'
import { DialogClose } from '@/components/ui/Dialog'
import { Field } from '@/components/ui/Field'
import { FormDialog } from '@/components/ui/FormDialog'
import { Input } from '@/components/ui/Input'
import { Label } from '@/components/ui/Label'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { NativeSelect } from '@/components/ui/NativeSelect'
import { Spinner } from '@/components/ui/Spinner'
import { Textarea } from '@/components/ui/Textarea'
import { useServerFile } from '@/hooks/admin/useServerFile'
import { useTinMatch, useUpdateTaxProfile, useUploadTaxForm } from '@/hooks/admin/useTaxChanges'
import { taxProfileQuery } from '@/lib/admin/cache'
import { formChosen, profileValues } from '@/lib/admin/tax/profileForm'
import { ENTITY_TYPES, type StoredTaxProfile, type TaxProfile, TIN_MATCH_STATUSES } from '@/lib/admin/tax/records'
import { changesSince } from '@/lib/base/objects'
import { refreshedValues } from '@/lib/base/refreshedValues'
import { isSameValue } from '@/lib/base/sameValue'
import { path } from '@/lib/core/request'
import { keyOptions, labelOptions, PAYEE_FORM_LABELS, TIN_TYPE_LABELS } from './options'
import { UploadButton } from './UploadButton'

interface TaxProfileDialogProps {
  orgId: string
  /**
   * The dialog is drawn with `open` fixed, so it disappears only when the parent stops rendering
   * it in answer to this call.
   */
  onClose: () => void
}

/** What one payee certified on a W-9 or W-8. It stays open after saving. */
export function TaxProfileDialog({ orgId, onClose }: TaxProfileDialogProps) {
  const query = useQuery(taxProfileQuery(orgId))
  const { data } = query
  // `from` is the query answer the form was last built on, `before` the field values read from
  // that answer, and `values` the same fields with the edits on top. `before` is what `isDirty`
  // compares against. The whole state is undefined until the first answer arrives, which also
  // keeps the submit button off.
  const [form, setForm] = useState<{ from: typeof data; before: TaxProfile; values: TaxProfile }>()
  const [tin, setTin] = useState('')
  const update = useUpdateTaxProfile(orgId)

  // After an upload or a match the server's state is read again: what was typed meanwhile stays.
  if (data && form?.from !== data) {
    // Runs during render, and the check on `from` is what ends it: once the state is set, `from`
    // is the current `data` and the next pass skips this block. Without storing `data` here React
    // would render in a loop. On the first answer there are no edits to keep, so the fresh values
    // are taken as they are.
    const fresh = profileValues(data.profile, data.org)
    setForm({ from: data, before: fresh, values: form ? refreshedValues(form.values, form.before, fresh) : fresh })
  }

  // Builds on the latest state rather than the one from this render, so two changes made in a row
  // both survive. Before the form exists it leaves the state undefined.
  const change = (changes: Partial<TaxProfile>) =>
    setForm((last) => last && { ...last, values: { ...last.values, ...changes } })

  async function save() {
    if (!form) return false
    // The TIN joins the values only if something other than spaces was typed: " 12-3456789 " is
    // sent as "12-3456789", while "   " adds no `tin` key at all, so the number on file is left
    // out of the request.
    const values = { ...form.values, ...(tin.trim() && { tin: tin.trim() }) }
    // The comparison is with the stored profile, not with `before`, since `before` comes out of
    // `profileValues` and need not equal what is stored. For an account without a profile there is
    // nothing stored to compare with.
    await update.mutateAsync(changesSince<Partial<typeof values>>(form.from?.profile, values))
    // Reached only after the request succeeded. If it fails, `mutateAsync` throws first and the
    // typed number stays in its field.
    setTin('')
    return false
  }

  return (
    <FormDialog
      open
      onOpenChange={(open) => !open && onClose()}
      size="lg"
      autoFocus={false}
      title={`Tax profile: ${data?.org.name ?? ''}`}
      description="What the payee certified on their W-9 or W-8. The TIN is encrypted and only its last four digits are ever shown again."
      isDirty={tin !== '' || (form !== undefined && !isSameValue(form.values, form.before))}
      canSubmit={form !== undefined}
      right={null}
      onSubmit={save}
      submitLabel="Save profile"
      cancelButton={
        <DialogClose asChild>
          <Button variant="outline">Close</Button>
        </DialogClose>
      }
    >
      {form && data ? (
        <>
          <ProfileFields values={form.values} change={change} tin={tin} onTinChange={setTin} stored={data.profile} />
          <FormAndMatch orgId={orgId} slug={data.org.slug} profile={data.profile} />
        </>
      ) : query.isError ? (
        <LoadFailed what="The tax profile" error={query.error} busy={query.isFetching} onRetry={query.refetch} />
      ) : (
        <p className="flex items-center gap-2 text-muted-foreground text-sm">
          <Spinner />
          Loading
        </p>
      )}
    </FormDialog>
  )
}

interface ProfileFieldsProps {
  values: TaxProfile
  change: (changes: Partial<TaxProfile>) => void
  tin: string
  onTinChange: (tin: string) => void
  /**
   * The record on the server, null until the first save. It is needed beside `values` to tell
   * whether a TIN is on file and how it ends.
   */
  stored: StoredTaxProfile | null
}

/**
 * Names of the fields whose type is exactly `string`. A nullable field such as `country` drops out
 * because null is not a string, and a field limited to certain literals drops out because not
 * every string fits it. This lets `text` write the raw input back without a cast.
 */
type TextName = {
  [Name in keyof TaxProfile]: TaxProfile[Name] extends string ? (string extends TaxProfile[Name] ? Name : never) : never
}[keyof TaxProfile]

/**
 * An empty value stands for "no choice" in a select; `choice` turns it into null before it reaches
 * the form.
 */
const NOT_SET = { value: '', label: '-' }

/**
 * The helpers below are called as plain functions and not used as components. Components defined
 * in here would be new ones on each render, so React would rebuild the inputs and typing would
 * lose its focus.
 */
function ProfileFields({ values, change, tin, onTinChange, stored }: ProfileFieldsProps) {
  const text = (name: TextName, label: string, className?: string) => (
    <Field label={label} className={className}>
      {(field) => (
        <Input
          {...field}
          maxLength={300}
          value={values[name]}
          onChange={(event) => change({ [name]: event.target.value })}
        />
      )}
    </Field>
  )
  // Typing "de" stores "DE", and clearing the field stores null instead of an empty string.
  const countryCode = (name: 'country' | 'treaty_country', label: string) => (
    <Field label={label}>
      {(field) => (
        <Input
          {...field}
          maxLength={2}
          value={values[name] ?? ''}
          onChange={(event) => change({ [name]: event.target.value.toUpperCase() || null })}
        />
      )}
    </Field>
  )
  // `take` decides what a choice changes. By default that is the field's own key; the form type
  // passes `formChosen` instead, which can return changes to further fields. The empty option has
  // already become null by the time `take` sees it.
  const choice = <Name extends 'form_type' | 'entity_type' | 'tin_type'>(
    name: Name,
    label: string,
    options: { value: string; label: string }[],
    take = (value: TaxProfile[Name]): Partial<TaxProfile> => ({ [name]: value }),
  ) => (
    <Field label={label}>
      {(field) => (
        <NativeSelect
          {...field}
          value={values[name] ?? ''}
          options={options}
          onChange={(value) => change(take((value || null) as TaxProfile[Name]))}
        />
      )}
    </Field>
  )
  // Comparing with true in both directions means a null value shows as unticked, and any state
  // other than true is stored as false.
  const tick = (name: 'is_us_person' | 'backup_withholding' | 'treaty_claimed', label: string) => (
    <Label className="flex items-center gap-2">
      <Checkbox checked={values[name] === true} onCheckedChange={(checked) => change({ [name]: checked === true })} />
      {label}
    </Label>
  )
  return (
    <div className="grid gap-4 sm:grid-cols-2 lg:grid-cols-3">
      {choice(
        'form_type',
        'Form held',
        [{ value: '', label: 'None yet' }, ...labelOptions(PAYEE_FORM_LABELS)],
        formChosen,
      )}
      <Field label="Form signed / received">
        {(field) => (
          <Input
            {...field}
            type="date"
            value={values.form_received_at ?? ''}
            onChange={(event) => change({ form_received_at: event.target.value || null })}
          />
        )}
      </Field>
      {choice('entity_type', 'Entity type', [NOT_SET, ...keyOptions(ENTITY_TYPES)])}
      {text('legal_name', 'Legal name (as on the form)', 'sm:col-span-2')}
      {text('dba_name', 'DBA / business name')}
      {text('address_line1', 'Address line 1', 'sm:col-span-2')}
      {text('address_line2', 'Address line 2')}
      {text('city', 'City')}
      {text('state', 'State')}
      {text('postal_code', 'Postal code')}
      {countryCode('country', 'Country (ISO 2)')}
      {choice('tin_type', 'TIN type', [NOT_SET, ...labelOptions(TIN_TYPE_LABELS)])}
      <Field label={stored?.has_tin ? `TIN (on file ···${stored.tin_last4}; type to replace)` : 'TIN'}>
        {(field) => (
          <Input
            {...field}
            autoComplete="off"
            maxLength={50}
            placeholder="12-3456789"
            value={tin}
            onChange={(event) => onTinChange(event.target.value)}
          />
        )}
      </Field>
      <Field label="TIN match result">
        {(field) => (
          <NativeSelect
            {...field}
            value={values.tin_match_status}
            options={TIN_MATCH_STATUSES.map((value) => ({ value, label: value }))}
            onChange={(value) => change({ tin_match_status: value as TaxProfile['tin_match_status'] })}
          />
        )}
      </Field>
      {text('exempt_payee_code', 'Exempt payee code')}
      {text('fatca_code', 'FATCA code')}
      {countryCode('treaty_country', 'Treaty country (W-8)')}
      <Full className="flex flex-col gap-3">
        {tick('is_us_person', 'US person (citizen, resident, US entity)')}
        {tick('backup_withholding', 'Backup withholding applies (no TIN or IRS notice)')}
        {tick('treaty_claimed', 'Treaty benefit claimed')}
      </Full>
      <Full>
        <Field label="Notes">
          {(field) => (
            <Textarea
              {...field}
              rows={2}
              value={values.notes}
              onChange={(event) => change({ notes: event.target.value })}
            />
          )}
        </Field>
      </Full>
    </div>
  )
}

/**
 * Takes a whole row of the grid above: two columns from `sm`, three from `lg`. It has to change
 * along with that grid's column counts.
 */
const Full = ({ className = '', children }: { className?: string; children: ReactNode }) => (
  <div className={`sm:col-span-2 lg:col-span-3 ${className}`}>{children}</div>
)

interface FormAndMatchProps {
  orgId: string
  slug: string
  profile: StoredTaxProfile | null
}

/** The signed form itself, and the check of its number. */
function FormAndMatch({ orgId, slug, profile }: FormAndMatchProps) {
  const upload = useUploadTaxForm(orgId)
  // Depends on the number on file: the button waits for `has_tin`, so a TIN that is typed but not
  // saved does not enable it.
  const match = useTinMatch(orgId)
  const file = useServerFile()
  // For the slug "acme" with a stored W-9 and no known extension this gives "acme-w9.pdf".
  const name = `${slug}-${profile?.form_type ?? 'form'}.${profile?.file_extension ?? 'pdf'}`
  return (
    <div className="flex flex-wrap items-center gap-2 border-border border-t pt-4">
      <UploadButton
        label="Upload signed form (PDF)"
        accept="application/pdf,image/*"
        disabled={!profile}
        busy={upload.isPending}
        onPick={upload.mutate}
      />
      {!profile && <span className="text-muted-foreground text-xs">Save once before uploading a file.</span>}
      {profile?.has_file && (
        <Button
          variant="outline"
          size="sm"
          busy={file.isPending}
          onClick={() => file.mutate({ url: path`/admin/tax/profiles/${orgId}/form`, name })}
        >
          <Download />
          Download form
        </Button>
      )}
      <Button
        variant="outline"
        size="sm"
        className="ml-auto"
        disabled={!profile?.has_tin}
        busy={match.isPending}
        onClick={() => match.mutate()}
      >
        Run TIN match
      </Button>
    </div>
  )
}
