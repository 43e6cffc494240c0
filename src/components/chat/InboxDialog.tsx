import { Dialog, DialogContent, DialogDescription, DialogTitle } from '@/components/ui/Dialog'

export interface InboxDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  /** Empty while nobody is chosen. */
  clientId: string
  /** The check-in that a message answers. */
  replyTo?: string
}

/** Stands where a client's conversation will open over the page. */
export function InboxDialog({ open, onOpenChange }: InboxDialogProps) {
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent>
        <DialogTitle>Messages</DialogTitle>
        <DialogDescription>This conversation is being prepared.</DialogDescription>
      </DialogContent>
    </Dialog>
  )
}
