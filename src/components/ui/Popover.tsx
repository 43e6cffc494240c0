import * as Primitive from 'radix-ui/popover'
import type { ComponentProps, SyntheticEvent } from 'react'
import { usePhoneLayout } from '@/hooks/layout'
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

/** Screen readers call a popover by the button that opens it, unless it has a name of its own. */
function nameAfterButton(popover: HTMLElement | null) {
  if (!popover || popover.ariaLabel || popover.hasAttribute('aria-labelledby')) return
  const button = document.querySelector(`[aria-controls="${popover.id}"]`)
  if (!button) return
  button.id ||= `${popover.id}-button`
  popover.setAttribute('aria-labelledby', button.id)
}

interface PopoverContentProps extends ComponentProps<typeof Primitive.Content> {
  /** For long lists: it stands beside its button, where it can be as high as the window. */
  tall?: boolean
}

export function PopoverContent({
  className,
  tall = false,
  side,
  sideOffset = 6,
  align = tall ? 'start' : 'center',
  onOpenAutoFocus = focusWanted,
  onCloseAutoFocus,
  ...props
}: PopoverContentProps) {
  const isPhone = usePhoneLayout()
  return (
    <Primitive.Portal>
      <Primitive.Content
        ref={nameAfterButton}
        side={side ?? (tall && !isPhone ? 'left' : 'bottom')}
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
