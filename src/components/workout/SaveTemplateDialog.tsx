/*
 * Asks for a name, a text and tags, and hands them to the caller's onSave. The three values live
 * in one form state that starts from the defaults. FormDialog does the submitting and is told
 * whether something was changed and whether the name is filled in. The words object carries the
 * labels, so the same form can serve different parts of a program.
 */
import type { ReactNode } from 'react'
import { Field } from '@/components/ui/Field'
import { FormDialog } from '@/components/ui/FormDialog'
import { Input } from '@/components/ui/Input'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { Textarea } from '@/components/ui/Textarea'
import { SmartTagsInput } from '@/components/ui/tags/SmartTagsInput'
import { useFormValues } from '@/hooks/useFormValues'
import type { TagCategory } from '@/lib/tags/records'

/**
 * Props not picked out by name below, such as open and onOpenChange, are passed on to FormDialog
 * as they are.
 */
export interface SaveTemplateDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  /** Rejects when it failed; then the dialog stays as it is. */
  onSave: (name: string, text: string, tagIds: string[]) => Promise<unknown>
  /**
   * The three defaults only fill the form at the start; a missing one counts as an empty text or
   * an empty list.
   */
  defaultName?: string
  defaultText?: string
  defaultTagIds?: string[]
  words: {
    icon: ReactNode
    title: string
    description?: string
    nameExample: string
    text: string
    textExample: string
    tags: string
    addTags: string
    tagCategory: TagCategory
    failed?: string
  }
}

/** Keeps a part of a program under a name, with a text and tags: `words` says which part. */
export const SaveTemplateDialog = resetOnClose(function SaveTemplateDialog({
  onSave,
  defaultName = '',
  defaultText = '',
  defaultTagIds = [],
  words,
  ...dialog
}: SaveTemplateDialogProps) {
  // The tags are part of the same state as the texts, so changing only the tags is meant to count
  // as a change too.
  const { values, change, isDirty } = useFormValues({ name: defaultName, text: defaultText, tagIds: defaultTagIds })
  const { name, text, tagIds } = values
  return (
    <FormDialog
      {...dialog}
      size="sm"
      icon={words.icon}
      title={words.title}
      description={words.description}
      isDirty={isDirty}
      canSubmit={name.trim() !== ''}
      right="can_edit_training"
      // It closes whatever comes back: an answer of `false` is no refusal.
      onSubmit={async () => {
        // Awaited but not returned, so the handler gives undefined even when onSave resolves to
        // false, while a rejection still reaches FormDialog. Name and text are trimmed here: '
        // Push ' is passed on as 'Push'. A name of blanks does not get this far, because canSubmit
        // tests the trimmed name.
        await onSave(name.trim(), text.trim(), tagIds)
      }}
      submitLabel="Save Template"
      failed={words.failed}
    >
      <Field label="Template Name">
        {(field) => (
          <Input
            {...field}
            data-phone-autofocus
            autoComplete="off"
            maxLength={255}
            placeholder={words.nameExample}
            value={name}
            onChange={(event) => change({ name: event.target.value })}
          />
        )}
      </Field>
      <Field label={words.text}>
        {(field) => (
          <Textarea
            {...field}
            rows={2}
            placeholder={words.textExample}
            value={text}
            onChange={(event) => change({ text: event.target.value })}
            className="min-h-0"
          />
        )}
      </Field>
      <Field label={words.tags}>
        {(field) => (
          <SmartTagsInput
            {...field}
            selectedTagIds={tagIds}
            onChange={(ids) => change({ tagIds: ids })}
            category={words.tagCategory}
            placeholder={words.addTags}
          />
        )}
      </Field>
    </FormDialog>
  )
})
