/*
 * Shows a client picker in a dialog to start a direct conversation. The open state belongs to the
 * parent: a pick asks it to close and then hands over the client's id. Clients in
 * existingClientIds go to the picker as ids to leave out.
 */
import { Dialog, DialogBar, DialogContent } from '@/components/ui/Dialog'
import { BARRED_DIALOG_CLASS } from '@/components/ui/dialogStyle'
import { cn } from '@/lib/base/classes'
import { ClientPicker } from './ClientPicker'

interface NewDirectChatDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  onSelect: (clientId: string) => void
  /** Clients whose conversation is in the list already. */
  existingClientIds: ReadonlySet<string>
}

export function NewDirectChatDialog({ open, onOpenChange, onSelect, existingClientIds }: NewDirectChatDialogProps) {
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent hideClose className={cn(BARRED_DIALOG_CLASS, 'max-w-md')} aria-describedby={undefined}>
        <DialogBar title="Start New Conversation" />
        <div className="flex min-h-0 flex-col p-5 phone:p-4">
          <ClientPicker
            withoutIds={existingClientIds}
            noneLeft="All active clients already have conversations"
            onPick={({ id }) => {
              // The close is asked for first, so the parent handles the selection with the dialog
              // already told to go.
              onOpenChange(false)
              onSelect(id)
            }}
          />
        </div>
      </DialogContent>
    </Dialog>
  )
}
