/*
 * Records that a new person came through a referral code. The typed input is kept under a fixed
 * key, apart from the dialog's open state, and is cleared only after a referral has been saved. A
 * name and a known code are needed before submitting, while the optional email is checked at the
 * moment of submitting.
 */
import { useState } from 'react'
import { Field } from '@/components/ui/Field'
import { FormDialog } from '@/components/ui/FormDialog'
import { Input } from '@/components/ui/Input'
import { ChoiceSelect } from '@/components/ui/Select'
import { useKeptInput } from '@/hooks/editing/useKeptInput'
import { toast } from '@/hooks/toast'
import type { DialogProps } from '@/hooks/useDialog'
import { newMarketingId, type ReferralCode } from '@/lib/business/marketing'
import { saveReferralLog } from '@/lib/business/marketingDataStore'

/**
 * Every field must start as an empty string: the dialog counts as dirty as soon as any value is
 * non-empty, so a filled default would make an untouched form dirty.
 */
const blank = () => ({ referredName: '', referredEmail: '', codeId: '' })

/**
 * A loose check: exactly one @ with something on both sides and no spaces. "a@b" passes, while
 * "a@" and "a@b@c" do not.
 */
const EMAIL = /^[^\s@]+@[^\s@]+$/

/** Keeps what was typed after "Cancel". */
export function LogReferralDialog({ codes, ...dialog }: DialogProps & { codes: ReferralCode[] }) {
  const input = useKeptInput('log-referral', blank)
  const { values, change, reset } = input
  // Set on submitting, so the error does not show while an address is first being typed. It
  // disappears once the address is right.
  const [wasEmailRefused, setWasEmailRefused] = useState(false)
  const email = values.referredEmail.trim()
  // The trimmed text is tested, so a field with nothing but spaces counts as empty, and that is
  // allowed.
  const isEmailWrong = email !== '' && !EMAIL.test(email)
  // Kept input can outlive the code it names. The select then shows its placeholder and submitting
  // is blocked until a listed code is chosen.
  const isCodeKnown = codes.some(({ id }) => id === values.codeId)

  function save() {
    setWasEmailRefused(isEmailWrong)
    // Returns false before anything is stored or reset, so the typed input survives a refused
    // address.
    if (isEmailWrong) return false
    saveReferralLog({
      id: newMarketingId('rl'),
      codeId: values.codeId,
      referredName: values.referredName,
      referredEmail: email || undefined,
      status: 'pending',
      createdAt: new Date().toISOString(),
    })
    toast.success('Referral logged')
    // Without this the kept input would fill the next referral with the details of the one just
    // saved.
    reset()
  }

  return (
    <FormDialog
      {...dialog}
      size="sm"
      title="Log New Referral"
      isDirty={Object.values(values).some(Boolean)}
      keepsInput={input}
      canSubmit={values.referredName !== '' && isCodeKnown}
      right={null}
      onSubmit={save}
      submitLabel="Log Referral"
    >
      <Field label="Referred Person Name">
        {(field) => (
          <Input
            {...field}
            required
            placeholder="Name of the new person"
            value={values.referredName}
            onChange={(event) => change({ referredName: event.target.value })}
          />
        )}
      </Field>
      <Field label="Email (optional)" error={wasEmailRefused && isEmailWrong && 'Enter a full email address'}>
        {(field) => (
          <Input
            {...field}
            type="email"
            placeholder="Their email address"
            value={values.referredEmail}
            onChange={(event) => change({ referredEmail: event.target.value })}
          />
        )}
      </Field>
      <Field label="Code Used">
        {(field) => (
          <ChoiceSelect
            {...field}
            value={isCodeKnown ? values.codeId : ''}
            placeholder="Which code did they use?"
            options={codes.map(({ id, code, clientName }) => ({ value: id, label: `${code} (${clientName})` }))}
            onChange={(codeId) => change({ codeId })}
          />
        )}
      </Field>
    </FormDialog>
  )
}
