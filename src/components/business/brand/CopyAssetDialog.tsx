/*
 * Adds or edits one copy asset in a form dialog. The given asset, or its absence, decides the
 * starting values, the wording and how the record is stored. Edits stay in the form's own values
 * until it is submitted, and empty content blocks that.
 */
import { Field } from '@/components/ui/Field'
import { FormDialog } from '@/components/ui/FormDialog'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { ChoiceSelect } from '@/components/ui/Select'
import { Textarea } from '@/components/ui/Textarea'
import { toast } from '@/hooks/toast'
import type { DialogProps } from '@/hooks/useDialog'
import { useFormValues } from '@/hooks/useFormValues'
import { COPY_TYPES, type CopyAsset, newMarketingId } from '@/lib/business/marketing'
import { saveCopyAsset } from '@/lib/business/marketingDataStore'
import { ListInput } from '../ListInput'

interface CopyAssetDialogProps extends DialogProps {
  /** Edits this one instead of adding one. */
  asset: CopyAsset | undefined
}

/**
 * Has no id or creation time, which `save` relies on to tell new records from edited ones.
 */
const blank = (): Pick<CopyAsset, 'type' | 'content' | 'tags'> => ({ type: 'other', content: '', tags: [] })

export const CopyAssetDialog = resetOnClose(function Dialog({ asset, ...dialog }: CopyAssetDialogProps) {
  // The asset is spread last, so its fields win over the blanks, and its id and creation time come
  // along although no field shows them.
  const { values, change, isDirty } = useFormValues(() => ({ ...blank(), ...asset }))

  function save() {
    // `values` comes last on purpose. For an edited asset its own id and `createdAt` replace the
    // fresh ones, so it keeps its identity and age; for a new one `values` has neither, and the
    // fresh ones stay.
    saveCopyAsset({ id: newMarketingId('ca'), createdAt: new Date().toISOString(), ...values }, asset)
    toast.success(asset ? 'Asset updated' : 'Asset created')
  }

  return (
    <FormDialog
      {...dialog}
      title={asset ? 'Edit Asset' : 'New Copy Asset'}
      isDirty={isDirty}
      canSubmit={values.content !== ''}
      right={null}
      onSubmit={save}
      submitLabel={asset ? 'Update' : 'Create'}
    >
      <Field label="Type">
        {(field) => (
          <ChoiceSelect {...field} value={values.type} options={COPY_TYPES} onChange={(type) => change({ type })} />
        )}
      </Field>
      <Field label="Content">
        {(field) => (
          <Textarea
            {...field}
            required
            rows={4}
            placeholder="Your copy content..."
            value={values.content}
            onChange={(event) => change({ content: event.target.value })}
          />
        )}
      </Field>
      <Field label="Tags (comma separated)">
        {(field) => (
          <ListInput
            {...field}
            placeholder="e.g., action, dms, urgency"
            value={values.tags}
            onChange={(tags) => change({ tags })}
          />
        )}
      </Field>
    </FormDialog>
  )
})
