/*
 * Shows a client's notes in a dialog where the list scrolls beneath a title bar. Away from phones,
 * the bar has a button that closes the dialog and leaves adding a note to the parent.
 */
import { Plus } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import { Dialog, DialogBar, DialogContent } from '@/components/ui/Dialog'
import { BARRED_DIALOG_CLASS } from '@/components/ui/dialogStyle'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { usePhoneLayout } from '@/hooks/layout'
import type { DialogProps } from '@/hooks/useDialog'
import { CoachNotesList } from './CoachNotesList'

/**
 * The two ids aren't read by name below: they travel in the rest object to CoachNotesList, so a
 * prop added here reaches the list as well.
 */
interface ClientNotesDialogProps extends DialogProps {
  clientId: string
  orgId: string
  onAddNote: () => void
}

/** A client's notes, to read beside their figures. */
export const ClientNotesDialog = resetOnClose(function NotesDialog({
  open,
  onOpenChange,
  onAddNote,
  ...person
}: ClientNotesDialogProps) {
  const isPhone = usePhoneLayout()

  // The request to close goes out before onAddNote, so a parent that opens a form there does so
  // after this dialog was told to go.
  function handleAdd() {
    onOpenChange(false)
    onAddNote()
  }

  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent hideClose aria-describedby={undefined} className={`${BARRED_DIALOG_CLASS} max-w-2xl`}>
        <DialogBar
          title="Client Notes"
          // On a phone the list ends in the same button.
          action={
            !isPhone && (
              <Button size="sm" onClick={handleAdd}>
                <Plus />
                Add Note
              </Button>
            )
          }
        />
        <div className="min-h-0 overflow-y-auto p-5 phone:p-4">
          <CoachNotesList {...person} />
        </div>
      </DialogContent>
    </Dialog>
  )
})
