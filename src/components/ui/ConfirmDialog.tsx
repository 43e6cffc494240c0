import { type MouseEvent, type ReactNode, useState } from 'react'
import {
  AlertDialog,
  AlertDialogAction,
  AlertDialogCancel,
  AlertDialogContent,
  AlertDialogDescription,
  AlertDialogFooter,
  AlertDialogHeader,
  AlertDialogTitle,
} from './AlertDialog'
import { Spinner } from './Spinner'

export interface ConfirmDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  title: ReactNode
  description?: ReactNode
  confirmLabel?: ReactNode
  cancelLabel?: string
  destructive?: boolean
  /** When it gives a promise, the dialog waits for it: it closes on success and stays open on failure. */
  onConfirm: () => unknown
  /** More to see or to choose, below the description. */
  children?: ReactNode
  'data-testid'?: string
}

/** Asks before something that can't be taken back. */
export function ConfirmDialog({
  open,
  onOpenChange,
  title,
  description,
  confirmLabel = 'Confirm',
  cancelLabel = 'Cancel',
  destructive = false,
  onConfirm,
  children,
  ...props
}: ConfirmDialogProps) {
  const [busy, setBusy] = useState(false)

  async function handleConfirm(event: MouseEvent) {
    const outcome = onConfirm()
    if (!(outcome instanceof Promise)) return
    event.preventDefault()
    setBusy(true)
    try {
      await outcome
      onOpenChange(false)
    } catch {
      // Whoever failed has already said so; the question stays for another try.
    } finally {
      setBusy(false)
    }
  }

  return (
    <AlertDialog open={open} onOpenChange={(next) => !busy && onOpenChange(next)}>
      <AlertDialogContent {...(description ? {} : { 'aria-describedby': undefined })} {...props}>
        <AlertDialogHeader>
          <AlertDialogTitle>{title}</AlertDialogTitle>
          {description && <AlertDialogDescription>{description}</AlertDialogDescription>}
        </AlertDialogHeader>
        {children}
        <AlertDialogFooter>
          <AlertDialogCancel disabled={busy}>{cancelLabel}</AlertDialogCancel>
          <AlertDialogAction variant={destructive ? 'destructive' : 'default'} disabled={busy} onClick={handleConfirm}>
            {busy && <Spinner />}
            {confirmLabel}
          </AlertDialogAction>
        </AlertDialogFooter>
      </AlertDialogContent>
    </AlertDialog>
  )
}
