import { Dialog, DialogContent, DialogDescription, DialogTitle } from '@/components/ui/Dialog'

export interface AddClientsDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  /** Empty while no organisation is known. */
  orgId: string
}

/** Stands where new clients will be entered. */
export function AddClientsDialog({ open, onOpenChange }: AddClientsDialogProps) {
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent>
        <DialogTitle>Add Clients</DialogTitle>
        <DialogDescription>This dialog is being prepared.</DialogDescription>
      </DialogContent>
    </Dialog>
  )
}
