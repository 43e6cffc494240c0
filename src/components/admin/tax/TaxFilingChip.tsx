/*
 * Shows a recorded tax return as a small button with its status and opens a dialog to edit, submit
 * or delete it. The stored filing is converted to form values that inputs can hold, and back to
 * storable fields on saving, when just the differences are sent. Submitting goes through its own
 * request and afterwards copies the new status into the open form. The stored filing remains the
 * measure for unsaved changes and for whether deletion is offered.
 */
import { FileText } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import { Field } from '@/components/ui/Field'
import { FormDialog } from '@/components/ui/FormDialog'
import { Input } from '@/components/ui/Input'
import { NumberField } from '@/components/ui/NumberField'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { ChoiceSelect } from '@/components/ui/Select'
import { Textarea } from '@/components/ui/Textarea'
import { useDeleteTaxFiling, useSubmitTaxFiling, useUpdateTaxFiling } from '@/hooks/admin/useTaxChanges'
import { type DialogProps, useDialog } from '@/hooks/useDialog'
import { useFormValues } from '@/hooks/useFormValues'
import { FILING_CHANNELS, FILING_STATUSES, type TaxFiling } from '@/lib/admin/tax/records'
import { changesSince } from '@/lib/base/objects'
import { isSameValue } from '@/lib/base/sameValue'
import { StatusDot } from '../kit/StatusDot'
import { keyOptions } from './options'

/** One recorded return; a click opens it. */
export function TaxFilingChip({ filing }: { filing: TaxFiling }) {
  // The dialog is rendered beside the button for each chip, and its open state lives here, so
  // every filing has its own.
  const dialog = useDialog()
  return (
    <>
      <Button
        variant="outline"
        size="sm"
        className="h-auto min-h-7 shrink flex-wrap gap-y-0 px-2 py-1"
        onClick={() => dialog.show()}
      >
        <FileText />
        {filing.form_type}
        <StatusDot status={filing.status} />
      </Button>
      <TaxFilingDialog {...dialog.props} filing={filing} />
    </>
  )
}

/**
 * Nulls become values that the inputs can show, so text and dates turn into empty strings and a
 * missing channel is shown as the portal. The amounts are typed as nullable although they start as
 * numbers, because a number field can be emptied while editing. The date is cut to its first ten
 * characters, as a date input needs: "2031-02-03T09:15:00Z" becomes "2031-02-03".
 */
const valuesOf = (filing: TaxFiling) => ({
  status: filing.status,
  channel: filing.channel ?? ('iris_portal' as const),
  provider_ref: filing.provider_ref ?? '',
  gross_amount: filing.gross_amount as number | null,
  transactions_count: filing.transactions_count as number | null,
  withheld_amount: (filing.withheld_amount ?? 0) as number | null,
  recipient_copy_sent_at: filing.recipient_copy_sent_at?.slice(0, 10) ?? '',
  note: filing.note ?? '',
})

/** As they are stored: what was emptied is cleared, not kept. */
const fieldsOf = (values: ReturnType<typeof valuesOf>) => ({
  ...values,
  provider_ref: values.provider_ref || null,
  gross_amount: values.gross_amount ?? 0,
  transactions_count: values.transactions_count ?? 0,
  withheld_amount: values.withheld_amount ?? 0,
  recipient_copy_sent_at: values.recipient_copy_sent_at || null,
  note: values.note || null,
})

/**
 * The wrapper ties the form's state to the dialog; everything apart from the filing is passed on
 * to the dialog itself.
 */
const TaxFilingDialog = resetOnClose(function TaxFilingDialog({
  filing,
  ...dialog
}: DialogProps & { filing: TaxFiling }) {
  // The starting values are kept as well as the current ones, since saving needs both to find out
  // what was changed.
  const { values, initial, change } = useFormValues(() => valuesOf(filing))
  const update = useUpdateTaxFiling(filing.id)
  const remove = useDeleteTaxFiling(filing)
  const submit = useSubmitTaxFiling(filing.id)
  // Looks at the stored status, not at the one picked in the form, so choosing another status in
  // the list doesn't bring the delete button back before it is saved.
  const canDelete = filing.status !== 'submitted' && filing.status !== 'accepted'

  // Both sides go through the same conversion before they are compared, so defaults filled in for
  // display don't count as changes. A missing channel shown as the portal is on both sides and is
  // not sent. An amount of 120 that was emptied becomes 0 against 120 and is sent as 0; a receipt
  // id that was emptied is sent as null.
  const save = () => update.mutateAsync(changesSince(fieldsOf(initial), fieldsOf(values)))

  /** The form takes the new status: saved with the old one, it would undo this. */
  const handleSubmit = () => submit.mutate(undefined, { onSuccess: ({ filing }) => change({ status: filing.status }) })

  // The submit button takes the place of the cancel button and is independent of Save: it passes
  // none of the typed values along. Other edits therefore remain in the form as unsaved after
  // submitting. Deleting closes the dialog, but not before the request has succeeded, so a failed
  // deletion leaves it open.
  return (
    <FormDialog
      {...dialog}
      size="wide"
      title={`${filing.form_type} for tax year ${filing.tax_year}`}
      description="Record what was filed, where, and the receipt id. A submitted filing is corrected, never deleted."
      // Compared with what is stored by now: submitting changes the status on both sides.
      isDirty={!isSameValue(values, valuesOf(filing))}
      right={null}
      onSubmit={save}
      submitLabel="Save"
      footerAction={
        canDelete && (
          <Button
            variant="destructive"
            busy={remove.isPending}
            onClick={() => remove.mutate(undefined, { onSuccess: () => dialog.onOpenChange(false) })}
          >
            Delete
          </Button>
        )
      }
      cancelButton={
        <Button variant="outline" busy={submit.isPending} onClick={handleSubmit}>
          Submit via channel
        </Button>
      }
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <Field label="Status">
          {(field) => (
            <ChoiceSelect
              {...field}
              value={values.status}
              options={keyOptions(FILING_STATUSES)}
              onChange={(status) => change({ status })}
            />
          )}
        </Field>
        <Field label="Channel">
          {(field) => (
            <ChoiceSelect
              {...field}
              value={values.channel}
              options={keyOptions(FILING_CHANNELS)}
              onChange={(channel) => change({ channel })}
            />
          )}
        </Field>
        <Field label="Gross amount">
          {(field) => (
            <NumberField
              {...field}
              min={0}
              step={0.01}
              decimals={2}
              value={values.gross_amount}
              onChange={(gross_amount) => change({ gross_amount })}
            />
          )}
        </Field>
        <Field label="Transactions">
          {(field) => (
            <NumberField
              {...field}
              min={0}
              value={values.transactions_count}
              onChange={(transactions_count) => change({ transactions_count })}
            />
          )}
        </Field>
        <Field label="Withheld (backup withholding)">
          {(field) => (
            <NumberField
              {...field}
              min={0}
              step={0.01}
              decimals={2}
              value={values.withheld_amount}
              onChange={(withheld_amount) => change({ withheld_amount })}
            />
          )}
        </Field>
        <Field label="Receipt / submission id">
          {(field) => (
            <Input
              {...field}
              maxLength={200}
              value={values.provider_ref}
              onChange={(event) => change({ provider_ref: event.target.value })}
            />
          )}
        </Field>
        <Field label="Recipient copy sent">
          {(field) => (
            <Input
              {...field}
              type="date"
              value={values.recipient_copy_sent_at}
              onChange={(event) => change({ recipient_copy_sent_at: event.target.value })}
            />
          )}
        </Field>
        <Field label="Note" className="sm:col-span-2">
          {(field) => (
            <Textarea
              {...field}
              rows={2}
              value={values.note}
              onChange={(event) => change({ note: event.target.value })}
            />
          )}
        </Field>
      </div>
    </FormDialog>
  )
})
