/*
 * Adds a referral offer or edits an existing one, depending on whether an offer is passed in. The
 * form starts from blank values with the offer's own laid over them, and saving stores the result
 * along with the offer it began from. The text inputs and the check that they are filled both run
 * off one list of fields.
 */
import { Field } from '@/components/ui/Field'
import { FormDialog } from '@/components/ui/FormDialog'
import { Input } from '@/components/ui/Input'
import { Label } from '@/components/ui/Label'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { Switch } from '@/components/ui/Switch'
import { toast } from '@/hooks/toast'
import type { DialogProps } from '@/hooks/useDialog'
import { useFormValues } from '@/hooks/useFormValues'
import { newMarketingId, type ReferralOffer } from '@/lib/business/marketing'
import { saveReferralOffer } from '@/lib/business/marketingDataStore'

interface ReferralOfferDialogProps extends DialogProps {
  /** Edits this one instead of adding one. */
  offer: ReferralOffer | undefined
}

/**
 * Leaves out id and createdAt, which save supplies. A new offer starts active.
 */
const blank = (): Omit<ReferralOffer, 'id' | 'createdAt'> => ({
  name: '',
  referrerReward: '',
  refereeReward: '',
  isActive: true,
})

/**
 * Drives the inputs and the submit check together: a text field added here is shown and also
 * becomes required. The const assertion keeps the keys literal, so values[key] is typed as text.
 */
const FIELDS = [
  { key: 'name', label: 'Offer Name', placeholder: 'e.g., Summer Referral Special' },
  { key: 'referrerReward', label: 'Referrer Reward', placeholder: 'e.g., 1 free session, $25 credit' },
  { key: 'refereeReward', label: 'Referee Reward', placeholder: 'e.g., 10% off first month' },
] as const

export const ReferralOfferDialog = resetOnClose(function Dialog({ offer, ...dialog }: ReferralOfferDialogProps) {
  // When editing, the spread brings the offer's id and createdAt into values too, though the type
  // of blank doesn't mention them; save relies on that. Spreading undefined adds nothing, which
  // leaves the blank form.
  const { values, change, isDirty } = useFormValues(() => ({ ...blank(), ...offer }))

  function save() {
    // The order matters. When adding, values has no id or createdAt, so the fresh ones stand. When
    // editing, values comes last and puts the offer's own back, so the record keeps its identity
    // and its age. Spreading values first would turn each edit into a new id.
    saveReferralOffer({ id: newMarketingId('ro'), createdAt: new Date().toISOString(), ...values }, offer)
    toast.success('Offer saved')
  }

  return (
    <FormDialog
      {...dialog}
      size="sm"
      title={offer ? 'Edit Offer' : 'New Offer'}
      isDirty={isDirty}
      canSubmit={FIELDS.every(({ key }) => values[key] !== '')}
      right={null}
      onSubmit={save}
      submitLabel="Save"
    >
      {FIELDS.map(({ key, label, placeholder }) => (
        <Field key={key} label={label}>
          {(field) => (
            <Input
              {...field}
              required
              placeholder={placeholder}
              value={values[key]}
              onChange={(event) => change({ [key]: event.target.value })}
            />
          )}
        </Field>
      ))}
      <Label className="flex items-center justify-between touch:min-h-11">
        Active
        <Switch checked={values.isActive} onCheckedChange={(isActive) => change({ isActive })} />
      </Label>
    </FormDialog>
  )
})
