/*
 * Takes the section from the dialog's subject and works out, from the form as it stands, how many
 * questions it holds and which section could receive them. That receiver decides the second
 * choice: with one, the section is deleted and its questions move there; without one, the section
 * stays and just its title and description are emptied.
 */
import {
  AlertDialog,
  AlertDialogAction,
  AlertDialogCancel,
  AlertDialogContent,
  AlertDialogDescription,
  AlertDialogFooter,
  AlertDialogHeader,
  AlertDialogTitle,
} from '@/components/ui/AlertDialog'
import type { FormStructureEdits } from '@/hooks/forms/builder/useFormStructureEditor'
import type { DialogState } from '@/hooks/useDialog'
import { pluralize } from '@/lib/base/text'
import { receivingSection, sectionContents } from '@/lib/forms/builder/sectionEdits'
import { type FormSection, formSectionOrder } from '@/lib/forms/structure'
import type { BuilderActions } from './useBuilderActions'

interface DeleteSectionDialogProps {
  dialog: DialogState<FormSection>
  edits: FormStructureEdits
  actions: BuilderActions
}

/** Asks what happens to the questions of a section that is deleted. */
export function DeleteSectionDialog({ dialog, edits, actions }: DeleteSectionDialogProps) {
  const section = dialog.subject
  // Without a subject there is nothing to ask about, so nothing renders, and the lines below can
  // rely on a section.
  if (!section) return null
  const structure = edits.current()
  const fieldIds = new Set(structure.fields.map((field) => field.id))
  // The contents are ids, and those that belong to no field are left out: three ids of which two
  // are fields read as 2 questions.
  const count = sectionContents(structure, section).filter((id) => fieldIds.has(id)).length
  const them = count === 1 ? 'it' : 'them'
  const receiver = receivingSection(structure, section.id)
  // Needed just to name a receiver without a title. The first section has index 0, so its receiver
  // is called the one below; from index 1 on it is the one above.
  const isAbove = formSectionOrder(structure).indexOf(section.id) > 0
  const receiverName = receiver && (receiver.title || (isAbove ? 'the section above' : 'the section below'))

  return (
    <AlertDialog {...dialog.props}>
      <AlertDialogContent>
        <AlertDialogHeader>
          <AlertDialogTitle className="wrap-anywhere">Delete “{section.title || 'this section'}”?</AlertDialogTitle>
          <AlertDialogDescription className="wrap-anywhere">
            This section has {pluralize(count, 'question')}.{' '}
            {receiver
              ? `Move ${them} to “${receiverName}”, or delete ${them} with the section.`
              : `Keep ${them} (only the heading goes), or delete ${them} with the section.`}
          </AlertDialogDescription>
        </AlertDialogHeader>
        <AlertDialogFooter className="sm:flex-wrap">
          <AlertDialogCancel>Cancel</AlertDialogCancel>
          <AlertDialogAction variant="destructive" onClick={() => actions.deleteWithContents(section)}>
            Delete with questions
          </AlertDialogAction>
          {receiver ? (
            <AlertDialogAction
              className="wrap-anywhere h-auto min-h-9 whitespace-normal touch:min-h-11"
              onClick={() => actions.edits.deleteSection(section.id)}
            >
              Move to “{receiverName}”
            </AlertDialogAction>
          ) : (
            <AlertDialogAction
              onClick={() => actions.edits.updateSection(section.id, { title: '', description: undefined })}
            >
              Keep questions
            </AlertDialogAction>
          )}
        </AlertDialogFooter>
      </AlertDialogContent>
    </AlertDialog>
  )
}
