/*
 * Gives Radix's dropdown menu the look of the app and a few focus rules, while Radix itself
 * handles opening, keyboard and selection. The root, trigger, radio group and submenu root pass
 * through unchanged, and the styled parts go inside them. A styled part joins the shared class
 * string with the caller's `className` and then spreads the remaining props, so a prop from the
 * caller wins over a preset one. Plain items and submenu triggers also share pointer handlers that
 * let a filled text field keep its focus.
 */
import { Check, ChevronRight } from 'lucide-react'
import * as Primitive from 'radix-ui/dropdown-menu'
import type { ComponentProps, PointerEvent } from 'react'
import { cn } from '@/lib/base/classes'
import { FLOATING_CLASS, MENU_ITEM_CLASS, MENU_LABEL_CLASS, MENU_SEPARATOR_CLASS } from './menuStyle'
import { leaveFocusWhereItWent } from './useReturnFocus'

export const DropdownMenu = Primitive.Root
export const DropdownMenuTrigger = Primitive.Trigger
export const DropdownMenuRadioGroup = Primitive.RadioGroup
export const DropdownMenuSub = Primitive.Sub

/**
 * Radix measures the room left beside the trigger and puts it into the height variable, so a long
 * menu scrolls inside its panel instead of running off the screen.
 */
const PANEL_CLASS =
  'max-h-(--radix-dropdown-menu-content-available-height) min-w-44 max-w-[calc(100vw-1rem)] overflow-y-auto p-1'

export function DropdownMenuContent({
  className,
  sideOffset = 4,
  align = 'start',
  onCloseAutoFocus,
  ...props
}: ComponentProps<typeof Primitive.Content>) {
  return (
    <Primitive.Portal>
      <Primitive.Content
        sideOffset={sideOffset}
        align={align}
        collisionPadding={8}
        onCloseAutoFocus={(event) => {
          // The caller's handler runs first, and the shared one still runs after it.
          // `onCloseAutoFocus` is taken out of `props` because the spread below would otherwise
          // replace this pair.
          onCloseAutoFocus?.(event)
          leaveFocusWhereItWent(event)
        }}
        className={cn(FLOATING_CLASS, PANEL_CLASS, className)}
        {...props}
      />
    </Primitive.Portal>
  )
}

/** A pointer that drifts over the items must not close a submenu in which somebody is typing. */
function keepFocusInField(event: PointerEvent) {
  const focused = document.activeElement
  // Radix moves the focus to the item under the pointer unless the event's default is prevented.
  // An empty field doesn't hold the focus, so hovering works as usual until something is typed.
  if (focused instanceof HTMLInputElement && focused.value !== '') event.preventDefault()
}
const KEEPS_TYPING = { onPointerMove: keepFocusInField, onPointerLeave: keepFocusInField }

const DESTRUCTIVE_CLASS =
  'text-destructive data-highlighted:bg-destructive/10 [&_svg:not([class*=text-])]:text-destructive'

export interface DropdownMenuItemProps extends ComponentProps<typeof Primitive.Item> {
  variant?: 'default' | 'destructive'
}

export function DropdownMenuItem({ variant = 'default', className, ...props }: DropdownMenuItemProps) {
  return (
    <Primitive.Item
      className={cn(MENU_ITEM_CLASS, variant === 'destructive' && DESTRUCTIVE_CLASS, className)}
      {...KEEPS_TYPING}
      {...props}
    />
  )
}

export function DropdownMenuCheckboxItem({
  className,
  children,
  ...props
}: ComponentProps<typeof Primitive.CheckboxItem>) {
  // The left padding keeps room for the check, which is placed absolutely and rendered only while
  // the item is checked. The text therefore doesn't shift when the item is toggled.
  return (
    <Primitive.CheckboxItem className={cn(MENU_ITEM_CLASS, 'pl-8', className)} {...props}>
      <Primitive.ItemIndicator className="absolute left-2 flex">
        <Check className="size-4 text-primary" />
      </Primitive.ItemIndicator>
      {children}
    </Primitive.CheckboxItem>
  )
}

export function DropdownMenuRadioItem({ className, children, ...props }: ComponentProps<typeof Primitive.RadioItem>) {
  return (
    <Primitive.RadioItem className={cn(MENU_ITEM_CLASS, 'pl-8', className)} {...props}>
      <Primitive.ItemIndicator className="absolute left-2 flex">
        <Check className="size-4 text-primary" />
      </Primitive.ItemIndicator>
      {children}
    </Primitive.RadioItem>
  )
}

export function DropdownMenuLabel({ className, ...props }: ComponentProps<typeof Primitive.Label>) {
  return <Primitive.Label className={cn(MENU_LABEL_CLASS, className)} {...props} />
}

export function DropdownMenuSeparator({ className, ...props }: ComponentProps<typeof Primitive.Separator>) {
  return <Primitive.Separator className={cn(MENU_SEPARATOR_CLASS, className)} {...props} />
}

/** The keys that do the same, at the end of the item. */
export function DropdownMenuShortcut({ className, ...props }: ComponentProps<'span'>) {
  return <span className={cn('ml-auto pl-4 text-muted-foreground text-xs phone:hidden', className)} {...props} />
}

export function DropdownMenuSubTrigger({ className, children, ...props }: ComponentProps<typeof Primitive.SubTrigger>) {
  return (
    <Primitive.SubTrigger
      className={cn(MENU_ITEM_CLASS, 'data-[state=open]:bg-accent', className)}
      {...KEEPS_TYPING}
      {...props}
    >
      {children}
      <ChevronRight className="ml-auto size-4" />
    </Primitive.SubTrigger>
  )
}

export function DropdownMenuSubContent({ className, ...props }: ComponentProps<typeof Primitive.SubContent>) {
  // The portal takes the submenu out of the parent panel, whose scrolling overflow would otherwise
  // cut it off.
  return (
    <Primitive.Portal>
      <Primitive.SubContent
        collisionPadding={8}
        className={cn(FLOATING_CLASS, PANEL_CLASS, 'min-w-36', className)}
        {...props}
      />
    </Primitive.Portal>
  )
}
