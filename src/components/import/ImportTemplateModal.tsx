import { InPreparation } from '@/components/core/InPreparation'
import { Dialog, DialogContent } from '@/components/ui/Dialog'

export interface ImportTemplateModalProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  /** The kind of data that the wizard starts with. */
  preselectedType?: string
}

export default function ImportTemplateModal({ open, onOpenChange }: ImportTemplateModalProps) {
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent aria-describedby={undefined}>
        <InPreparation title="Import" />
      </DialogContent>
    </Dialog>
  )
}
