import * as Primitive from 'radix-ui/popover'
import type { ComponentProps, SyntheticEvent } from 'react'
import { cn } from '@/lib/base/classes'
import { FLOATING_CLASS } from './menuStyle'
import { leaveFocusWhereItWent } from './useReturnFocus'

export const Popover = Primitive.Root
export const PopoverTrigger = Primitive.Trigger
export const PopoverAnchor = Primitive.Anchor
export const PopoverClose = Primitive.Close

/** An open dialog blocks scrolling everywhere outside itself, and a popover stands outside: keep its scrolling to it. */
const keepScrolling = (event: SyntheticEvent) => event.stopPropagation()

/** Gives the focus to what asks for it. Taken any earlier, a dialog behind the popover would take it back. */
function focusWanted(event: Event) {
  const wanted = (event.currentTarget as HTMLElement).querySelector<HTMLElement>('[data-autofocus]')
  if (!wanted) return
  event.preventDefault()
  wanted.focus()
}

export function PopoverContent({
  className,
  sideOffset = 6,
  align = 'center',
  onOpenAutoFocus = focusWanted,
  onCloseAutoFocus,
  ...props
}: ComponentProps<typeof Primitive.Content>) {
  return (
    <Primitive.Portal>
      <Primitive.Content
        sideOffset={sideOffset}
        align={align}
        collisionPadding={8}
        onOpenAutoFocus={onOpenAutoFocus}
        onCloseAutoFocus={(event) => {
          leaveFocusWhereItWent(event)
          onCloseAutoFocus?.(event)
        }}
        onWheel={keepScrolling}
        onTouchMove={keepScrolling}
        className={cn(
          FLOATING_CLASS,
          'max-h-(--radix-popover-content-available-height) w-72 max-w-[calc(100vw-1rem)] overflow-y-auto p-4',
          className,
        )}
        {...props}
      />
    </Primitive.Portal>
  )
}
