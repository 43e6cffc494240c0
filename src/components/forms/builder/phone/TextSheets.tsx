/*
 * Two phone sheets for editing text: a general one for a single text and one for a section's title
 * and description. Each copies its props into local state, edits the copy and hands trimmed text
 * to onSave. The copy is made once, at mount, which is why both are wrapped in resetOnClose. They
 * differ in how they finish: the first waits for the save and can show a failure or a conflict,
 * the second hands over its changes and closes at once.
 */
import { useState } from 'react'
import { AlertBox } from '@/components/ui/AlertBox'
import { Button } from '@/components/ui/Button'
import { ChangedElsewhereDialog } from '@/components/ui/editing/ChangedElsewhereDialog'
import { UnsavedChangesGuard } from '@/components/ui/editing/UnsavedChangesGuard'
import { Field } from '@/components/ui/Field'
import { Input } from '@/components/ui/Input'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { Textarea } from '@/components/ui/Textarea'
import { useSubmit } from '@/components/ui/useSubmit'
import type { DialogProps } from '@/hooks/useDialog'
import type { FormSection } from '@/lib/forms/structure'

/**
 * What DialogProps brings, along with the test id, is passed on to the BottomSheet unchanged.
 */
interface TextFieldSheetProps extends DialogProps {
  title: string
  subtitle?: string
  label: string
  placeholder: string
  value: string
  multiline?: boolean
  saveLabel: string
  /** Not to be saved empty. */
  requireText?: boolean
  /** Closes once what it returns resolves; a text that could not be saved stays. */
  onSave: (text: string, seen: string) => unknown
  'data-testid': string
}

/** A phone's sheet with one text to change. */
export const TextFieldSheet = resetOnClose(function TextFieldSheet({
  title,
  subtitle,
  label,
  placeholder,
  value,
  multiline = false,
  saveLabel,
  requireText = false,
  onSave,
  ...sheet
}: TextFieldSheetProps) {
  // The text as it was when editing began, kept even if value changes meanwhile. Opened on "A",
  // changed to "B" elsewhere and typed over with "C", the sheet calls onSave with "C" and "A",
  // from which the caller can tell that the stored text has moved on.
  const [seen] = useState(value)
  const [text, setText] = useState(value)
  // Spaces alone count as empty: three spaces are refused when requireText is set, and are
  // otherwise saved as an empty text.
  const canSubmit = !requireText || text.trim() !== ''
  // Runs the save and reports its state: isBusy locks the form, failure fills the alert box and
  // conflict brings up the dialog about a change made elsewhere.
  const { isBusy, failure, conflict, formProps } = useSubmit({
    onSubmit: () => onSave(text.trim(), seen),
    canSubmit,
    // Reached after a successful save, so a failed one leaves the sheet open with the typed text
    // still in it.
    onSaved: () => sheet.onOpenChange(false),
    failed: 'Failed to save',
  })

  // The guard is mounted while the sheet is open and compares the untrimmed text with the current
  // value, so even one added space counts as an unsaved change.
  return (
    <BottomSheet {...sheet} title={title} subtitle={subtitle} bodyClassName="px-5">
      {sheet.open && <UnsavedChangesGuard when={text !== value} />}
      {conflict && <ChangedElsewhereDialog {...conflict} />}
      <form {...formProps} inert={isBusy} className="space-y-4">
        <Field label={label}>
          {(control) =>
            multiline ? (
              <Textarea
                {...control}
                rows={4}
                value={text}
                placeholder={placeholder}
                onChange={(event) => setText(event.target.value)}
              />
            ) : (
              <Input
                {...control}
                value={text}
                placeholder={placeholder}
                enterKeyHint="done"
                onChange={(event) => setText(event.target.value)}
              />
            )
          }
        </Field>
        {failure && (
          <AlertBox tone="destructive" title={failure.title}>
            {failure.description && <p>{failure.description}</p>}
          </AlertBox>
        )}
        <Button type="submit" className="w-full" disabled={!canSubmit} busy={isBusy}>
          {saveLabel}
        </Button>
      </form>
    </BottomSheet>
  )
})

/**
 * Without a section the sheet stays closed, whatever open says. The result of onSave is not waited
 * for.
 */
interface SectionEditSheetProps extends DialogProps {
  section: FormSection | undefined
  onSave: (sectionId: string, changes: Pick<FormSection, 'title' | 'description'>) => void
}

/** The heading of a section and the words below it. */
export const SectionEditSheet = resetOnClose(function SectionEditSheet({
  section,
  onSave,
  ...sheet
}: SectionEditSheetProps) {
  // Worked out on each render from the current section, while the two states below keep what they
  // had at mount. A missing title or description becomes an empty text, so an untouched sheet does
  // not count as changed.
  const initial = { title: section?.title ?? '', description: section?.description ?? '' }
  const [title, setTitle] = useState(initial.title)
  const [description, setDescription] = useState(initial.description)

  return (
    <BottomSheet
      {...sheet}
      open={sheet.open && section !== undefined}
      data-testid="mobile-form-section-edit-sheet"
      title="Section"
      subtitle="The heading the client reads above its questions"
      bodyClassName="px-5"
    >
      {sheet.open && <UnsavedChangesGuard when={title !== initial.title || description !== initial.description} />}
      <form
        className="space-y-4"
        onSubmit={(event) => {
          // The browser would otherwise submit the form itself and reload the page.
          event.preventDefault()
          // An emptied title is stored as an empty text, but an emptied description as undefined.
          // Typing " Sleep " and a blank description gives "Sleep" and undefined.
          if (section) onSave(section.id, { title: title.trim(), description: description.trim() || undefined })
          sheet.onOpenChange(false)
        }}
      >
        <Field label="Title">
          {(control) => (
            <Input
              {...control}
              value={title}
              placeholder="Section title (optional)"
              onChange={(event) => setTitle(event.target.value)}
            />
          )}
        </Field>
        <Field label="Description">
          {(control) => (
            <Textarea
              {...control}
              rows={3}
              value={description}
              placeholder="Describe this section"
              onChange={(event) => setDescription(event.target.value)}
            />
          )}
        </Field>
        <Button type="submit" className="w-full">
          Save
        </Button>
      </form>
    </BottomSheet>
  )
})
