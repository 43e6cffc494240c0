import { ConfirmDialog } from '../ConfirmDialog'

/** "This workout was saved …"; without a kind, "This was saved …". */
export const changedElsewhere = (kind?: string) =>
  `This${kind ? ` ${kind}` : ''} was saved in another tab or by somebody else since you opened it. Your changes are still here`

interface ChangedElsewhereDialogProps {
  kind?: string
  onClose: () => void
  /** Saves once more, over the other version. */
  onReplace: () => unknown
}

/** Asks what to do when a save was refused because somebody else has changed the same. Render it only then. */
export const ChangedElsewhereDialog = ({ kind, onClose, onReplace }: ChangedElsewhereDialogProps) => (
  <ConfirmDialog
    open
    onOpenChange={onClose}
    title="Changed elsewhere"
    description={`${changedElsewhere(kind)}. Saving them replaces that version.`}
    confirmLabel="Replace with mine"
    cancelLabel="Not now"
    destructive
    onConfirm={onReplace}
  />
)
