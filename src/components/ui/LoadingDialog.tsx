import type { ReactNode } from 'react'
import { Dialog, DialogContent, DialogTitle } from './Dialog'
import { PreviewFrameDialog } from './PreviewFrameDialog'
import { Spinner } from './Spinner'

interface LoadingDialogProps {
  /** Names the dialog that is about to show. */
  title?: string
  /** A `LoadFailed`, once the content could not be read. */
  failed?: ReactNode
  onClose: () => void
}

/**
 * Stands in for a dialog until all is known that its fields start from, so that a click is answered at once. A form that
 * opened earlier would keep the start that it had to guess.
 */
export const LoadingDialog = ({ title = 'Loading…', failed, onClose }: LoadingDialogProps) =>
  failed ? (
    <PreviewFrameDialog title={title} onClose={onClose}>
      {failed}
    </PreviewFrameDialog>
  ) : (
    <Dialog open onOpenChange={onClose}>
      <DialogContent aria-describedby={undefined} className="max-w-sm">
        <DialogTitle className="sr-only">{title}</DialogTitle>
        <div className="grid min-h-32 place-items-center">
          <Spinner label="Loading…" className="size-6 text-muted-foreground" />
        </div>
      </DialogContent>
    </Dialog>
  )
