import { Dialog, DialogContent, DialogHeader, DialogTitle } from '@/components/ui/Dialog'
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
      <DialogContent className="max-w-md" aria-describedby={undefined}>
        <DialogHeader>
          <DialogTitle>Start New Conversation</DialogTitle>
        </DialogHeader>
        <ClientPicker
          withoutIds={existingClientIds}
          noneLeft="All clients already have conversations"
          onPick={({ id }) => {
            onOpenChange(false)
            onSelect(id)
          }}
        />
      </DialogContent>
    </Dialog>
  )
}
