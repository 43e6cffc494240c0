/*
 * Records a payment that was made outside the app as a successful one-off transaction in the demo
 * store. Input is held by useKeptInput and shared with the dialog. Saving checks client and
 * amount, adds the transaction and clears those two fields, leaving the method for the next entry.
 */
import { Field } from '@/components/ui/Field'
import { FormDialog } from '@/components/ui/FormDialog'
import { Input } from '@/components/ui/Input'
import { NumberField } from '@/components/ui/NumberField'
import { ChoiceSelect } from '@/components/ui/Select'
import { useKeptInput } from '@/hooks/editing/useKeptInput'
import { toast } from '@/hooks/toast'
import type { DialogProps } from '@/hooks/useDialog'
import { demoDataStore } from '@/lib/business/demoDataStore'
import { asOptions, PAYMENT_METHODS, type PaymentMethod } from '@/lib/business/records'

interface Values {
  clientName: string
  /**
   * null stands for an empty field, so an amount of 0 counts as entered.
   */
  amount: number | null
  method: PaymentMethod
}

/**
 * Builds a fresh set of starting values, with "Cash" chosen so that the method is never empty.
 */
const blank = (): Values => ({ clientName: '', amount: null, method: 'Cash' })

/** A payment that came in cash or by bank transfer. Keeps what was typed after "Cancel", and the method after "Save". */
export function RecordOfflinePaymentDialog(dialog: DialogProps) {
  const input = useKeptInput('offline-payment', blank)
  const { values, change } = input
  const { clientName, amount, method } = values

  function save() {
    // Ends before anything is stored; the false tells the dialog that the save did not happen.
    if (!clientName || amount === null) {
      toast.error('Client and amount required')
      return false
    }
    // The date is the moment of saving, as the form has no field for it. The type "One-off" is
    // what brings the entry into the one-off payments list, where the note is shown as its product
    // or service.
    demoDataStore.addTransaction({
      date: new Date().toISOString(),
      clientName,
      amount,
      method,
      type: 'One-off',
      status: 'Success',
      note: 'Offline payment',
    })
    toast.success('Payment recorded')
    change({ clientName: '', amount: null })
  }

  // The method is not part of isDirty, because it is kept after a save and would otherwise make a
  // cleared form look changed.
  return (
    <FormDialog
      {...dialog}
      size="sm"
      title="Record Offline Payment"
      isDirty={clientName !== '' || amount !== null}
      keepsInput={input}
      right={null}
      onSubmit={save}
      submitLabel="Save"
    >
      <Field label="Client *">
        {(field) => (
          <Input {...field} value={clientName} onChange={(event) => change({ clientName: event.target.value })} />
        )}
      </Field>
      <Field label="Amount *">
        {(field) => (
          <NumberField {...field} decimals={2} value={amount} onChange={(next) => change({ amount: next })} />
        )}
      </Field>
      <Field label="Method">
        {(field) => (
          <ChoiceSelect
            {...field}
            value={method}
            options={asOptions(PAYMENT_METHODS)}
            onChange={(next) => change({ method: next })}
          />
        )}
      </Field>
    </FormDialog>
  )
}
