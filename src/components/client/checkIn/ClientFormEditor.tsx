/*
 * Holds one client's form in a dialog and picks a phone or a desk layout for it. The hook's editor
 * state is created here and handed down together with the callbacks, so both layouts work on the
 * same questions and neither stores anything by itself. Saving runs through save(), which also
 * decides whether the dialog closes. Preview and template naming are further dialogs inside this
 * one.
 */
import { Suspense, startTransition } from 'react'
import { Dialog, DialogContent } from '@/components/ui/Dialog'
import { BARRED_DIALOG_CLASS, PHONE_SCREEN_DIALOG_CLASS } from '@/components/ui/dialogStyle'
import { RecordEditorDialogs } from '@/components/ui/editing/RecordEditorDialogs'
import { preloadable } from '@/components/ui/preloadable'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { type ClientFormSubject, useClientFormEditor } from '@/hooks/client/checkIn/useClientFormEditor'
import { useHeldLayout, usePhoneLayout } from '@/hooks/layout'
import { type DialogProps, useDialog } from '@/hooks/useDialog'
import { cn } from '@/lib/base/classes'
import { canonicalWeekday } from '@/lib/base/weekdays'
import { clientFormSubtitle } from '@/lib/client/clientForms'
import { DeskFormEditor } from './DeskFormEditor'
import type { ClientFormLayoutProps } from './FormCanvas'
import { PhoneFormEditor } from './PhoneFormEditor'
import { SaveAsTemplateDialog } from './SaveAsTemplateDialog'

const FormPreview = preloadable(async () => (await import('@/components/forms/FormPreview')).FormPreview)

export interface ClientFormEditorProps extends DialogProps, ClientFormSubject {
  /** As stored. */
  checkInDay?: string | null
  /** Above the title: where the coach came from. */
  breadcrumb?: string
  saveLabel?: string
}

/** The near full-screen editor of one client's form. Templates and other clients never change from here. */
export const ClientFormEditor = resetOnClose(function OpenFormEditor({
  open,
  onOpenChange,
  checkInDay,
  breadcrumb,
  saveLabel = 'Save',
  ...subject
}: ClientFormEditorProps) {
  const { client, category, orgId } = subject
  // Kept above the two layouts on purpose: when isPhone flips, one layout unmounts and the other
  // mounts, and edits held here outlive the swap.
  const editor = useClientFormEditor(subject)
  const { builder } = editor
  const isPhone = usePhoneLayout()
  useHeldLayout(open)
  const preview = useDialog()
  const template = useDialog()

  // Closes only after a successful save that left nothing unsaved. isStillDirty() is asked after
  // the await because editor.isDirty in this closure keeps the value of the render in which Save
  // was pressed.
  async function save() {
    // What was edited while saving is not stored yet.
    if ((await editor.save()) && !editor.isStillDirty()) onOpenChange(false)
  }

  const layout: ClientFormLayoutProps = {
    ...subject,
    editor,
    subtitle: clientFormSubtitle(category, client.full_name, canonicalWeekday(checkInDay)),
    saveLabel,
    onSave: () => void save(),
    // The preview's code is imported on demand; as a transition, React can keep the current screen
    // visible while it loads instead of hiding content behind the Suspense boundary.
    onPreview: () => startTransition(() => preview.show()),
    onSaveAsTemplate: () => template.show(),
    onClose: () => onOpenChange(false),
  }

  // Unsaved changes count only while the dialog is open, so a closed editor does not report itself
  // as dirty. A press outside is cancelled and cannot close it.
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent
        hideClose
        data-fills-screen
        aria-describedby={undefined}
        onInteractOutside={(event) => event.preventDefault()}
        className={cn(BARRED_DIALOG_CLASS, 'h-[94dvh] max-h-none w-[96vw] max-w-none', PHONE_SCREEN_DIALOG_CLASS)}
      >
        <RecordEditorDialogs
          editor={{ ...editor.leaving, isDirty: () => open && editor.isDirty }}
          isSaving={editor.isSaving}
        />
        {isPhone ? <PhoneFormEditor {...layout} /> : <DeskFormEditor {...layout} breadcrumb={breadcrumb} />}
        <Suspense>
          {preview.wasOpened && (
            <FormPreview
              {...preview.props}
              {...builder.structure}
              formName={editor.name}
              formDescription={editor.description}
              orgId={orgId}
            />
          )}
        </Suspense>
        <SaveAsTemplateDialog
          {...template.props}
          clientName={client.full_name}
          initialName={editor.name}
          onSave={editor.saveAsTemplate}
        />
      </DialogContent>
    </Dialog>
  )
})
