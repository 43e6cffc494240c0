/*
 * Adds a new hook or edits an existing one in a single form, depending on whether `hook` is given.
 * The form starts from blank defaults overlaid with that hook, each field writes its change back
 * into the form values, and saving hands the store a full record together with the original hook.
 */
import { Field } from '@/components/ui/Field'
import { FormDialog } from '@/components/ui/FormDialog'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { ChoiceSelect } from '@/components/ui/Select'
import { Textarea } from '@/components/ui/Textarea'
import { toast } from '@/hooks/toast'
import type { DialogProps } from '@/hooks/useDialog'
import { useFormValues } from '@/hooks/useFormValues'
import { HOOK_CATEGORIES, type MarketingHook, newMarketingId } from '@/lib/business/marketing'
import { saveHook } from '@/lib/business/marketingDataStore'
import { asOptions } from '@/lib/business/records'

interface HookDialogProps extends DialogProps {
  /** Edits this one instead of adding one. */
  hook: MarketingHook | undefined
}

const blank = (): Pick<MarketingHook, 'text' | 'category'> => ({ text: '', category: 'Other' })

export const HookDialog = resetOnClose(function Dialog({ hook, ...dialog }: HookDialogProps) {
  // The hook's own fields win over the blanks because they are spread last. Spreading an undefined
  // hook adds nothing, so a new one starts as `{ text: '', category: 'Other' }`.
  const { values, change, isDirty } = useFormValues(() => ({ ...blank(), ...hook }))

  function save() {
    // The fresh id and date come before `values` on purpose: in an edit, `values` also carry the
    // hook's own id and `createdAt`, which replace them. Spread the other way round, each edit
    // would get a new identity.
    saveHook({ id: newMarketingId('h'), createdAt: new Date().toISOString(), ...values }, hook)
    toast.success(hook ? 'Hook updated' : 'Hook created')
  }

  return (
    <FormDialog
      {...dialog}
      title={hook ? 'Edit Hook' : 'New Hook'}
      isDirty={isDirty}
      canSubmit={values.text !== ''}
      right={null}
      onSubmit={save}
      submitLabel={hook ? 'Update' : 'Create'}
    >
      <Field label="Hook Text">
        {(field) => (
          <Textarea
            {...field}
            required
            rows={3}
            placeholder="Your attention-grabbing hook..."
            value={values.text}
            onChange={(event) => change({ text: event.target.value })}
          />
        )}
      </Field>
      <Field label="Category">
        {(field) => (
          <ChoiceSelect
            {...field}
            value={values.category}
            options={asOptions(HOOK_CATEGORIES)}
            onChange={(category) => change({ category })}
          />
        )}
      </Field>
    </FormDialog>
  )
})
