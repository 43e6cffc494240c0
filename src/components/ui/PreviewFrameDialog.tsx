/*
 * Puts any content to read into a dialog with a title bar that stays in place while the body
 * scrolls.
 */
import type { ReactNode } from 'react'
import { Dialog, DialogBar, DialogContent } from './Dialog'
import { BARRED_DIALOG_CLASS } from './dialogStyle'

interface PreviewFrameDialogProps {
  title: string
  subtitle?: string
  icon?: ReactNode
  /**
   * The dialog is rendered as open without condition, so the owner has to stop rendering it here,
   * or it stays.
   */
  onClose: () => void
  children: ReactNode
}

/** A small dialog to read: a short text, or word that something is gone. */
export const PreviewFrameDialog = ({ title, subtitle, icon, onClose, children }: PreviewFrameDialogProps) => (
  <Dialog open onOpenChange={onClose}>
    <DialogContent
      hideClose
      {...(!subtitle && { 'aria-describedby': undefined })}
      className={`${BARRED_DIALOG_CLASS} max-w-md`}
    >
      <DialogBar icon={icon} title={title} description={subtitle} />
      <div className="min-h-0 overflow-y-auto overscroll-contain p-5 text-sm">{children}</div>
    </DialogContent>
  </Dialog>
)
