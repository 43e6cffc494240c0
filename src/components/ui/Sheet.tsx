/*
 * A dialog that is fixed to one edge of the screen, made of the parts of `Dialog` under names of
 * its own. `SheetContent` brings the portal, the overlay, the closing by Back and the corner
 * button along, so a caller adds only a header and content inside a `Sheet`.
 */
import * as Primitive from 'radix-ui/dialog'
import type { ComponentProps } from 'react'
import { cn } from '@/lib/base/classes'
import { BackCloses } from './BackCloses'
import {
  CornerClose,
  Dialog,
  DialogDescription,
  DialogHeader,
  DialogOverlay,
  DialogTitle,
  focusOnOpen,
  leaveEscapeToField,
} from './Dialog'
import { useReturnFocus } from './useReturnFocus'

export const Sheet = Dialog
export const SheetTrigger = Primitive.Trigger
export const SheetClose = Primitive.Close
export const SheetOverlay = DialogOverlay
export const SheetHeader = DialogHeader
export const SheetTitle = DialogTitle
export const SheetDescription = DialogDescription

/**
 * Each entry pins the sheet to its edge, borders the side facing the page and sets how far away
 * the slide starts: its own full size, negative for top and left. Left and right take three
 * quarters of the width, 270px on a 360px screen.
 */
const SIDES = {
  top: 'inset-x-0 top-0 max-h-dvh border-b [--slide-y:-100%]',
  bottom: 'inset-x-0 bottom-0 max-h-dvh border-t [--slide-y:100%]',
  left: 'inset-y-0 left-0 w-3/4 border-r [--slide-x:-100%] sm:max-w-sm',
  right: 'inset-y-0 right-0 w-3/4 border-l [--slide-x:100%] sm:max-w-sm',
}

/** Keeps the content below the status bar of a phone, also while it scrolls. */
const BELOW_STATUS_BAR = 'max-md:border-t-(length:--safe-top) max-md:border-t-card'

export interface SheetContentProps extends ComponentProps<typeof Primitive.Content> {
  side?: keyof typeof SIDES
  hideClose?: boolean
}

/**
 * A sheet at the bottom doesn't touch the status bar, so it alone goes without the extra top
 * border.
 */
export function SheetContent({
  side = 'right',
  hideClose = false,
  onOpenAutoFocus = focusOnOpen,
  onCloseAutoFocus,
  className,
  children,
  ...props
}: SheetContentProps) {
  // Both focus callbacks are taken out of the props and passed through the hook. Left in `props`,
  // they would replace its handlers in the later spread, as an `onEscapeKeyDown` from the caller
  // does with the default.
  const focusHandlers = useReturnFocus(onOpenAutoFocus, onCloseAutoFocus)
  return (
    <Primitive.Portal>
      <SheetOverlay />
      <Primitive.Content
        className={cn(
          'motion-slide fixed z-50 flex flex-col gap-4 overflow-y-auto overscroll-contain border-border bg-card p-6 text-card-foreground shadow-float outline-none max-md:p-5 max-md:data-[state=open]:animate-none!',
          SIDES[side],
          side !== 'bottom' && BELOW_STATUS_BAR,
          className,
        )}
        onEscapeKeyDown={leaveEscapeToField}
        {...focusHandlers}
        {...props}
      >
        <BackCloses />
        {children}
        {!hideClose && <CornerClose />}
      </Primitive.Content>
    </Primitive.Portal>
  )
}
