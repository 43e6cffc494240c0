import { Dialog, DialogContent, DialogTitle } from './Dialog'
import { Spinner } from './Spinner'

interface LoadingDialogProps {
  /** Names the dialog that is about to show. */
  title?: string
  onClose: () => void
}

/** Stands in for a dialog whose content is on its way, so that a click is answered at once. */
export const LoadingDialog = ({ title = 'Loading…', onClose }: LoadingDialogProps) => (
  <Dialog open onOpenChange={onClose}>
    <DialogContent aria-describedby={undefined} className="max-w-sm">
      <DialogTitle className="sr-only">{title}</DialogTitle>
      <div className="grid min-h-32 place-items-center">
        <Spinner label="Loading…" className="size-6 text-muted-foreground" />
      </div>
    </DialogContent>
  </Dialog>
)
