/*
 * Asks for a product's name, type and price and adds it to the demo store. The input is held by
 * useKeptInput and handed on to the dialog, so it can outlast a closing. Saving checks the
 * required fields, builds the record, then clears only the fields that differ from product to
 * product.
 */
import { Field } from '@/components/ui/Field'
import { FormDialog } from '@/components/ui/FormDialog'
import { Input } from '@/components/ui/Input'
import { NumberField } from '@/components/ui/NumberField'
import { ChoiceSelect } from '@/components/ui/Select'
import { Switch } from '@/components/ui/Switch'
import { useKeptInput } from '@/hooks/editing/useKeptInput'
import { toast } from '@/hooks/toast'
import type { DialogProps } from '@/hooks/useDialog'
import { demoDataStore } from '@/lib/business/demoDataStore'
import type { DemoProduct } from '@/lib/business/records'
import { NOTHING_CHARGED } from '@/lib/business/subscriptions'

interface Values {
  name: string
  type: DemoProduct['type']
  /**
   * null means nothing was entered; 0 is a price like any other and passes the check in save.
   */
  price: number | null
  autoCharge: boolean
}

const blank = (): Values => ({ name: '', type: 'subscription', price: null, autoCharge: true })

const TYPES = [
  { value: 'one-off', label: 'One-off' },
  { value: 'subscription', label: 'Subscription' },
] as const

/** Keeps what was typed after "Cancel", and type and switch after "Create". */
export function CreateProductDialog(dialog: DialogProps) {
  // The key names this form's kept input; blank supplies the values when nothing is kept.
  const input = useKeptInput('create-product', blank)
  const { values, change } = input
  const { name, type, price, autoCharge } = values
  const isSubscription = type === 'subscription'

  function save() {
    // Returning false tells the dialog that nothing was saved. The successful path returns
    // nothing.
    if (!name || price === null) {
      toast.error('Name and price required')
      return false
    }
    // A one-off product gets neither billing field, even if the switch was on before the type was
    // changed. A subscription is stored as monthly, with the switch's value.
    const billing = isSubscription ? { billingInterval: 'monthly', autoCharge } : {}
    demoDataStore.addProduct({ name, type, price, ...billing, description: '', active: true })
    toast.success('Product created')
    // Type and switch are left out on purpose of the reset, so several products of one kind can be
    // entered in a row.
    change({ name: '', price: null })
  }

  // isDirty looks at name and price alone. Type and switch survive a save, so counting them would
  // mark an otherwise empty form as changed.
  return (
    <FormDialog
      {...dialog}
      size="sm"
      title="Create Product/Package"
      isDirty={name !== '' || price !== null}
      keepsInput={input}
      right={null}
      onSubmit={save}
      submitLabel="Create"
    >
      <Field label="Name *">
        {(field) => <Input {...field} value={name} onChange={(event) => change({ name: event.target.value })} />}
      </Field>
      <Field label="Type">
        {(field) => (
          <ChoiceSelect {...field} value={type} options={TYPES} onChange={(next) => change({ type: next })} />
        )}
      </Field>
      <Field label="Price *">
        {(field) => <NumberField {...field} decimals={2} value={price} onChange={(next) => change({ price: next })} />}
      </Field>
      {isSubscription && (
        <Field label="Auto-charge" note={NOTHING_CHARGED} className="grid grid-cols-[1fr_auto]">
          {(field) => (
            <Switch {...field} checked={autoCharge} onCheckedChange={(next) => change({ autoCharge: next })} />
          )}
        </Field>
      )}
    </FormDialog>
  )
}
