import { Dialog, DialogContent, DialogDescription, DialogTitle } from '@/components/ui/Dialog'

export interface CoachTaskDialogProps {
  open: boolean
  onClose: () => void
}

/** Stands where a coach's own task will be written. */
export function CoachTaskDialog({ open, onClose }: CoachTaskDialogProps) {
  return (
    <Dialog open={open} onOpenChange={(next) => !next && onClose()}>
      <DialogContent>
        <DialogTitle>Add Task</DialogTitle>
        <DialogDescription>This dialog is being prepared.</DialogDescription>
      </DialogContent>
    </Dialog>
  )
}
