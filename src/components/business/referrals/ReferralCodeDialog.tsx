/*
 * Collects a client name, an offer and an optional code, then stores them as a new referral code
 * with a usage count of zero. The typed code is checked against the codes passed in while the form
 * is filled, and a clash blocks submitting. An empty code field is allowed, as one is generated on
 * saving. The form values live in the dialog, while the offers and codes come from the parent.
 */
import { Field } from '@/components/ui/Field'
import { FormDialog } from '@/components/ui/FormDialog'
import { Input } from '@/components/ui/Input'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { ChoiceSelect } from '@/components/ui/Select'
import { toast } from '@/hooks/toast'
import type { DialogProps } from '@/hooks/useDialog'
import { useFormValues } from '@/hooks/useFormValues'
import { newMarketingId, newReferralCode, type ReferralCode, type ReferralOffer } from '@/lib/business/marketing'
import { saveReferralCode } from '@/lib/business/marketingDataStore'

const blank = () => ({ clientName: '', offerId: '', code: '' })

interface ReferralCodeDialogProps extends DialogProps {
  offers: ReferralOffer[]
  /** Those that exist. */
  codes: ReferralCode[]
}

export const ReferralCodeDialog = resetOnClose(function Dialog({ offers, codes, ...dialog }: ReferralCodeDialogProps) {
  const { values, change, isDirty } = useFormValues(blank)

  // Compares the trimmed text, the same form that is stored, so " AMELIA2026 " clashes with a
  // stored "AMELIA2026". The input has already put the text in upper case by then.
  const isTaken = codes.some(({ code }) => code === values.code.trim())

  function save() {
    // The spread comes first so that the trimmed or generated code replaces the raw text in
    // values. Text of nothing but spaces trims to an empty string and gets a generated code too.
    saveReferralCode({
      ...values,
      id: newMarketingId('rc'),
      code: values.code.trim() || newReferralCode(),
      usageCount: 0,
      createdAt: new Date().toISOString(),
    })
    toast.success('Code saved')
  }

  return (
    <FormDialog
      {...dialog}
      size="sm"
      title="New Referral Code"
      isDirty={isDirty}
      canSubmit={values.clientName !== '' && values.offerId !== '' && !isTaken}
      right={null}
      onSubmit={save}
      submitLabel="Create Code"
    >
      <Field label="Client Name">
        {(field) => (
          <Input
            {...field}
            required
            placeholder="Who will share this code?"
            value={values.clientName}
            onChange={(event) => change({ clientName: event.target.value })}
          />
        )}
      </Field>
      <Field label="Offer">
        {(field) => (
          <ChoiceSelect
            {...field}
            value={values.offerId}
            placeholder="Select offer..."
            options={offers.map(({ id, name }) => ({ value: id, label: name }))}
            onChange={(offerId) => change({ offerId })}
          />
        )}
      </Field>
      <Field label="Code (optional - auto-generated if empty)" error={isTaken && 'Another client has this code.'}>
        {(field) => (
          <Input
            {...field}
            autoCapitalize="characters"
            placeholder="AMELIA2026"
            value={values.code}
            onChange={(event) => change({ code: event.target.value.toUpperCase() })}
          />
        )}
      </Field>
    </FormDialog>
  )
})
