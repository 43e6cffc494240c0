import { X } from 'lucide-react'
import * as Primitive from 'radix-ui/dialog'
import type { ComponentProps } from 'react'
import { cn } from '@/lib/base/classes'
import { BackCloses } from './BackCloses'
import { CLOSE_CLASS, DIALOG_BOX_CLASS, DIALOG_FOOTER_CLASS, DIALOG_HEADER_CLASS, OVERLAY_CLASS } from './dialogStyle'
import { useReturnFocus } from './useReturnFocus'

export const Dialog = Primitive.Root
export const DialogTrigger = Primitive.Trigger
export const DialogClose = Primitive.Close

const SEARCH_FIELD =
  'input[type="search"], input[placeholder^="search" i], input[placeholder^="find" i], [data-phone-autofocus]'

/** On phones an opening dialog raises the keyboard only for a search; otherwise the dialog itself takes the focus. */
export function focusSearchOnPhoneOpen(event: Event) {
  if (window.innerWidth >= 768) return
  event.preventDefault()
  const dialog = event.currentTarget as HTMLElement
  const field = dialog.querySelector<HTMLElement>(SEARCH_FIELD) ?? dialog
  field.focus({ preventScroll: true })
}

export function DialogOverlay({ className, ...props }: ComponentProps<typeof Primitive.Overlay>) {
  return <Primitive.Overlay className={cn(OVERLAY_CLASS, className)} {...props} />
}

export interface DialogContentProps extends ComponentProps<typeof Primitive.Content> {
  /** Leaves out the close button in the corner. */
  hideClose?: boolean
}

export function DialogContent({
  hideClose = false,
  onOpenAutoFocus = focusSearchOnPhoneOpen,
  onCloseAutoFocus,
  className,
  children,
  ...props
}: DialogContentProps) {
  const focusHandlers = useReturnFocus(onOpenAutoFocus, onCloseAutoFocus)
  return (
    <Primitive.Portal>
      <DialogOverlay />
      <Primitive.Content className={cn(DIALOG_BOX_CLASS, className)} {...focusHandlers} {...props}>
        <BackCloses />
        {children}
        {!hideClose && <CornerClose />}
      </Primitive.Content>
    </Primitive.Portal>
  )
}

/** The button in the corner of dialogs and side sheets. */
export const CornerClose = () => (
  <Primitive.Close className={CLOSE_CLASS} aria-label="Close">
    <X className="size-4 phone:size-5" />
  </Primitive.Close>
)

export function DialogHeader({ className, ...props }: ComponentProps<'div'>) {
  return <div className={cn(DIALOG_HEADER_CLASS, className)} {...props} />
}

/** Buttons, the main one last. */
export function DialogFooter({ className, ...props }: ComponentProps<'div'>) {
  return <div className={cn(DIALOG_FOOTER_CLASS, className)} {...props} />
}

export function DialogTitle({ className, ...props }: ComponentProps<typeof Primitive.Title>) {
  return <Primitive.Title className={cn('font-semibold text-base leading-6 max-md:pr-6', className)} {...props} />
}

export function DialogDescription({ className, ...props }: ComponentProps<typeof Primitive.Description>) {
  return <Primitive.Description className={cn('text-muted-foreground text-sm', className)} {...props} />
}
