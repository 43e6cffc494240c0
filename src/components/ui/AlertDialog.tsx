/*
 * Wraps the Radix alert dialog in the app's own styles, with the parts meant to be nested inside
 * the root. The content adds the portal, the overlay, the focus handling and closing by the back
 * gesture, so callers supply just the header, text and buttons.
 */
import * as Primitive from 'radix-ui/alert-dialog'
import type { ComponentProps } from 'react'
import { cn } from '@/lib/base/classes'
import { BackCloses } from './BackCloses'
import { type ButtonVariant, buttonClass } from './Button'
import { DIALOG_BOX_CLASS, DIALOG_FOOTER_CLASS, DIALOG_HEADER_CLASS, OVERLAY_CLASS } from './dialogStyle'
import { useReturnFocus } from './useReturnFocus'

/**
 * Holds the open state, which the parts below read through context, so they work only inside it.
 */
export const AlertDialog = Primitive.Root

export function AlertDialogContent({
  onOpenAutoFocus,
  onCloseAutoFocus,
  className,
  children,
  ...props
}: ComponentProps<typeof Primitive.Content>) {
  // The caller's two focus handlers are taken out of props and go through the hook. Left in props,
  // they would replace the hook's handlers, because props are spread after them.
  const focusHandlers = useReturnFocus(onOpenAutoFocus, onCloseAutoFocus)
  return (
    <Primitive.Portal>
      <Primitive.Overlay className={OVERLAY_CLASS} />
      <Primitive.Content className={cn(DIALOG_BOX_CLASS, className)} {...focusHandlers} {...props}>
        <BackCloses />
        {children}
      </Primitive.Content>
    </Primitive.Portal>
  )
}

export function AlertDialogHeader({ className, ...props }: ComponentProps<'div'>) {
  return <div className={cn(DIALOG_HEADER_CLASS, 'gap-2', className)} {...props} />
}

/** Cancel first, confirm last: phones show the last one on top. */
export function AlertDialogFooter({ className, ...props }: ComponentProps<'div'>) {
  return <div data-pinned className={cn(DIALOG_FOOTER_CLASS, className)} {...props} />
}

/**
 * Radix names the dialog for screen readers by this title, so a dialog needs one even if it looks
 * clear without.
 */
export function AlertDialogTitle({ className, ...props }: ComponentProps<typeof Primitive.Title>) {
  return <Primitive.Title className={cn('font-semibold text-lg leading-6', className)} {...props} />
}

export function AlertDialogDescription({ className, ...props }: ComponentProps<typeof Primitive.Description>) {
  return <Primitive.Description className={cn('text-muted-foreground text-sm', className)} {...props} />
}

/** Confirms and closes. To keep the dialog open, prevent the click's default. */
export function AlertDialogAction({
  variant = 'default',
  className,
  ...props
}: ComponentProps<typeof Primitive.Action> & { variant?: ButtonVariant }) {
  return <Primitive.Action className={cn(buttonClass(variant), className)} {...props} />
}

/**
 * Radix moves the focus here on opening, unless a handler prevents that, so a hasty Enter cancels
 * instead of confirming.
 */
export function AlertDialogCancel({ className, ...props }: ComponentProps<typeof Primitive.Cancel>) {
  return <Primitive.Cancel className={cn(buttonClass('outline'), 'max-sm:mt-2', className)} {...props} />
}
