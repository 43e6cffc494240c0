/*
 * Adds or edits a swipe item, depending on whether `item` is given. Besides collecting the fields
 * it checks the source: the text is turned into a link on each render, and saving is refused while
 * there is text that gives no link. The stored record gets that link rather than the text as
 * typed.
 */
import { useState } from 'react'
import { Field } from '@/components/ui/Field'
import { FormDialog } from '@/components/ui/FormDialog'
import { Input } from '@/components/ui/Input'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { ChoiceSelect } from '@/components/ui/Select'
import { Textarea } from '@/components/ui/Textarea'
import { toast } from '@/hooks/toast'
import type { DialogProps } from '@/hooks/useDialog'
import { useFormValues } from '@/hooks/useFormValues'
import { newMarketingId, SWIPE_CATEGORIES, type SwipeItem } from '@/lib/business/marketing'
import { saveSwipeItem } from '@/lib/business/marketingDataStore'
import { asOptions } from '@/lib/business/records'
import { sourceLink } from '@/lib/business/texts'

interface SwipeItemDialogProps extends DialogProps {
  /** Edits this one instead of adding one. */
  item: SwipeItem | undefined
}

const blank = (): Omit<SwipeItem, 'id' | 'createdAt'> => ({ title: '', source: '', notes: '', category: 'Other' })

export const SwipeItemDialog = resetOnClose(function Dialog({ item, ...dialog }: SwipeItemDialogProps) {
  // Later spreads win, so an edited item overrides the blanks, and its id and `createdAt` come
  // along in `values` for use in `save`.
  const { values, change, isDirty } = useFormValues(() => ({ ...blank(), ...item }))
  // Set by a try at saving, so that no error appears while an address is still being typed for the
  // first time. Afterwards the message also needs `isSourceWrong`, so it goes away as soon as the
  // text becomes valid.
  const [wasSourceRefused, setWasSourceRefused] = useState(false)
  const source = sourceLink(values.source)
  // The source is optional: an empty or blank text is fine although it may give no link. Only
  // other text with a null link is wrong.
  const isSourceWrong = values.source.trim() !== '' && source === null

  function save() {
    // The flag is set before leaving, or the refusal would have no message. A source that passes
    // sets it back to false. Returning false ends the save with nothing stored and no toast.
    setWasSourceRefused(isSourceWrong)
    if (isSourceWrong) return false
    // The order matters twice. `values` follow the fresh id and date, so an edited item keeps its
    // own; `source` follows `values`, so the link replaces the typed text. A blank source, whose
    // link is null, is stored as ''.
    const record = { id: newMarketingId('sf'), createdAt: new Date().toISOString(), ...values, source: source ?? '' }
    saveSwipeItem(record, item)
    toast.success(item ? 'Item updated' : 'Item saved')
  }

  return (
    <FormDialog
      {...dialog}
      title={item ? 'Edit Item' : 'Add to Swipe File'}
      isDirty={isDirty}
      canSubmit={values.title !== ''}
      right={null}
      onSubmit={save}
      submitLabel={item ? 'Update' : 'Save'}
    >
      <Field label="Title">
        {(field) => (
          <Input
            {...field}
            required
            placeholder="What is this inspiration?"
            value={values.title}
            onChange={(event) => change({ title: event.target.value })}
          />
        )}
      </Field>
      <Field
        label="Source URL (optional)"
        error={wasSourceRefused && isSourceWrong && 'Enter a web address that begins with https://'}
      >
        {(field) => (
          <Input
            {...field}
            type="url"
            placeholder="https://..."
            value={values.source}
            onChange={(event) => change({ source: event.target.value })}
          />
        )}
      </Field>
      <Field label="Category">
        {(field) => (
          <ChoiceSelect
            {...field}
            value={values.category}
            options={asOptions(SWIPE_CATEGORIES)}
            onChange={(category) => change({ category })}
          />
        )}
      </Field>
      <Field label="Notes">
        {(field) => (
          <Textarea
            {...field}
            rows={4}
            placeholder="Why did you save this? What can you learn from it?"
            value={values.notes}
            onChange={(event) => change({ notes: event.target.value })}
          />
        )}
      </Field>
    </FormDialog>
  )
})
