/*
 * Styles the parts of a cmdk list and offers them inline or in a dialog. Typing in the input makes
 * cmdk score the items with `paletteMatch`, and it then hides, orders and highlights them. The
 * parts must stand inside a `Command`, whose state they share. `CommandDialog` brings its own, so
 * its children are the input and the list.
 */
import { Command as Primitive } from 'cmdk'
import { Search } from 'lucide-react'
import type { ComponentProps, ReactNode } from 'react'
import { cn } from '@/lib/base/classes'
import { paletteMatch } from '@/lib/base/search'
import { Dialog, DialogContent, DialogTitle } from './Dialog'
import { leaveFocusWhereItWent } from './useReturnFocus'

/** A list that is searched by typing and walked with the arrow keys. */
export function Command({ className, ...props }: ComponentProps<typeof Primitive>) {
  // The label and the filter come before the spread props, so a caller can replace either.
  return (
    <Primitive
      label="Search"
      filter={paletteMatch}
      className={cn(
        'flex size-full flex-col overflow-hidden rounded-card bg-popover text-popover-foreground',
        className,
      )}
      {...props}
    />
  )
}

export interface CommandDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  children: ReactNode
}

/** Takes the dialog's rule for phones out of force: the primitive then puts the cursor into the first field. */
const leaveFocusAlone = () => {}

export function CommandDialog({ open, onOpenChange, children }: CommandDialogProps) {
  // The handlers must be real functions: `undefined` for `onOpenAutoFocus` would bring back the
  // default of `DialogContent`. The title is hidden from view but still names the dialog for
  // screen readers, and the undefined `aria-describedby` says there is no description.
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent
        className="overflow-hidden p-0 phone:p-0"
        hideClose
        aria-describedby={undefined}
        onOpenAutoFocus={leaveFocusAlone}
        onCloseAutoFocus={leaveFocusWhereItWent}
      >
        <DialogTitle className="sr-only">Command palette</DialogTitle>
        <Command className="[&_[cmdk-input-wrapper]]:h-12 [&_[cmdk-item]]:min-h-11 [&_[cmdk-item]_svg]:size-5">
          {children}
        </Command>
      </DialogContent>
    </Dialog>
  )
}

export function CommandInput({ className, ...props }: ComponentProps<typeof Primitive.Input>) {
  // `CommandDialog` finds this wrapper by its `cmdk-input-wrapper` attribute to make it taller;
  // without the attribute, the field would keep its inline height there.
  return (
    <div cmdk-input-wrapper="" className="flex h-11 shrink-0 items-center gap-2.5 border-border border-b px-3">
      <Search className="size-4 shrink-0 text-muted-foreground" />
      <Primitive.Input
        className={cn(
          'h-full w-full bg-transparent text-sm outline-none placeholder:text-muted-foreground disabled:opacity-50 max-md:text-base',
          className,
        )}
        {...props}
      />
    </div>
  )
}

/**
 * Past its maximum height the list scrolls by itself, and reaching its end doesn't scroll the page
 * behind.
 */
export function CommandList({ className, ...props }: ComponentProps<typeof Primitive.List>) {
  return (
    <Primitive.List
      className={cn('max-h-75 scroll-py-1 overflow-y-auto overflow-x-hidden overscroll-contain p-1', className)}
      {...props}
    />
  )
}

/**
 * cmdk renders this only while no item matches, so it can stand in the list at all times.
 */
export function CommandEmpty({ className, ...props }: ComponentProps<typeof Primitive.Empty>) {
  return <Primitive.Empty className={cn('px-4 py-6 text-center text-muted-foreground text-sm', className)} {...props} />
}

export function CommandGroup({ className, ...props }: ComponentProps<typeof Primitive.Group>) {
  // cmdk creates the heading element itself, so its styles have to reach it from the group,
  // through the attribute selector.
  return (
    <Primitive.Group
      className={cn(
        '[&_[cmdk-group-heading]]:px-2 [&_[cmdk-group-heading]]:py-1.5 [&_[cmdk-group-heading]]:font-medium [&_[cmdk-group-heading]]:text-muted-foreground [&_[cmdk-group-heading]]:text-xs',
        className,
      )}
      {...props}
    />
  )
}

/** Hidden from screen readers: a list box may hold only options. */
export function CommandSeparator({ className, ...props }: ComponentProps<typeof Primitive.Separator>) {
  return <Primitive.Separator aria-hidden className={cn('-mx-1 my-1 h-px bg-border', className)} {...props} />
}

/**
 * `data-selected` marks the item that the arrow keys or the pointer are on, not one that has been
 * chosen. The two icon rules step aside for an icon with a size or text class of its own.
 */
export function CommandItem({ className, ...props }: ComponentProps<typeof Primitive.Item>) {
  return (
    <Primitive.Item
      className={cn(
        'relative flex min-h-8 cursor-default select-none items-center gap-2 rounded-[6px] px-2 py-1 text-dense outline-none touch:min-h-11 phone:text-roomy',
        'data-[disabled=true]:pointer-events-none data-[selected=true]:bg-accent data-[disabled=true]:opacity-50 [&_svg]:shrink-0 [&_svg:not([class*=size-])]:size-4 [&_svg:not([class*=text-])]:text-muted-foreground',
        className,
      )}
      {...props}
    />
  )
}
