import { X } from 'lucide-react'
import * as Primitive from 'radix-ui/dialog'
import type { ComponentProps, ReactNode } from 'react'
import { LeaveScopes, useLeaveScope } from '@/hooks/editing/leavePage'
import { cn } from '@/lib/base/classes'
import { BackCloses } from './BackCloses'
import { CLOSE_CLASS, DIALOG_BOX_CLASS, DIALOG_FOOTER_CLASS, DIALOG_HEADER_CLASS, OVERLAY_CLASS } from './dialogStyle'
import { useReturnFocus } from './useReturnFocus'

/** Before it closes, it asks about every `UnsavedChangesGuard` inside. For a form take `FormDialog`. */
export function Dialog({ onOpenChange, ...props }: ComponentProps<typeof Primitive.Root>) {
  const { scopes, leave } = useLeaveScope()
  const handleOpenChange = (open: boolean) => (open ? onOpenChange?.(true) : leave(() => onOpenChange?.(false)))
  return (
    <LeaveScopes value={scopes}>
      <Primitive.Root onOpenChange={handleOpenChange} {...props} />
    </LeaveScopes>
  )
}

export const DialogTrigger = Primitive.Trigger
export const DialogClose = Primitive.Close

const SEARCH_FIELD =
  'input[type="search"], input[placeholder^="search" i], input[placeholder^="find" i], [data-phone-autofocus]'

const CAN_HAVE_FOCUS = 'a[href], button:not(:disabled), input:not(:disabled), select, textarea, [tabindex="0"]'

/**
 * On phones an opening dialog raises the keyboard only for a search; otherwise the dialog itself takes the focus. So it
 * does on a desk where the first thing to reach is the button that closes it.
 */
export function focusOnOpen(event: Event) {
  const dialog = event.currentTarget as HTMLElement
  const isCloseFirst = dialog.querySelector(CAN_HAVE_FOCUS)?.matches('[data-bar-close]')
  if (window.innerWidth >= 768 && !isCloseFirst) return
  event.preventDefault()
  const field = dialog.querySelector<HTMLElement>(SEARCH_FIELD) ?? dialog
  field.focus({ preventScroll: true })
}

/** A dialog hears Escape before its fields do. One that has a use for the key says so with `data-takes-escape`. */
export function leaveEscapeToField(event: KeyboardEvent) {
  if (event.target instanceof Element && event.target.closest('[data-takes-escape="true"]')) event.preventDefault()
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
  onOpenAutoFocus = focusOnOpen,
  onCloseAutoFocus,
  className,
  children,
  ...props
}: DialogContentProps) {
  const focusHandlers = useReturnFocus(onOpenAutoFocus, onCloseAutoFocus)
  return (
    <Primitive.Portal>
      <DialogOverlay />
      <Primitive.Content
        className={cn(DIALOG_BOX_CLASS, className)}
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

/** The button in the corner of dialogs and side sheets. */
export const CornerClose = () => (
  <Primitive.Close className={CLOSE_CLASS} aria-label="Close">
    <X className="size-4 phone:size-5" />
  </Primitive.Close>
)

export function DialogHeader({ className, ...props }: ComponentProps<'div'>) {
  return <div className={cn(DIALOG_HEADER_CLASS, className)} {...props} />
}

interface DialogBarProps {
  icon?: ReactNode
  title: ReactNode
  description?: ReactNode
  /** Stands between the title and the close button. */
  action?: ReactNode
  /** A second row, of the full width. */
  children?: ReactNode
}

/** The head of a dialog whose body scrolls, with its close button: give the content `BARRED_DIALOG_CLASS` and `hideClose`. */
export function DialogBar({ icon, title, description, action, children }: DialogBarProps) {
  return (
    <div className="shrink-0 border-border border-b px-5 py-2.5 phone:py-1.5">
      <div className="flex items-start gap-3">
        {/* The action goes below the title when there is no room for both. */}
        <div className="flex min-w-0 flex-1 flex-wrap items-start gap-x-3">
          <div className="flex min-w-0 grow basis-36 gap-2.5">
            {icon && (
              <span className="flex h-9 shrink-0 items-center gap-1.5 touch:h-11 [&>svg]:size-4.5 [&>svg]:text-muted-foreground">
                {icon}
              </span>
            )}
            <div className="wrap-anywhere min-w-0 py-1.5 touch:py-2.5">
              <DialogTitle className="max-md:pr-0">{title}</DialogTitle>
              {description && <DialogDescription className="text-dense">{description}</DialogDescription>}
            </div>
          </div>
          {action && <div className="flex min-h-9 items-center gap-2">{action}</div>}
        </div>
        <Primitive.Close
          data-bar-close
          aria-label="Close"
          className="-mr-2.5 flex size-9 shrink-0 items-center justify-center rounded-control text-muted-foreground transition-colors hover:bg-accent touch:-mr-3 touch:size-11"
        >
          <X className="size-4 phone:size-5" />
        </Primitive.Close>
      </div>
      {children}
    </div>
  )
}

/** Buttons, the main one last. */
export function DialogFooter({ className, ...props }: ComponentProps<'div'>) {
  return <div data-pinned className={cn(DIALOG_FOOTER_CLASS, className)} {...props} />
}

export function DialogTitle({ className, ...props }: ComponentProps<typeof Primitive.Title>) {
  return <Primitive.Title className={cn('font-semibold text-base leading-6 max-md:pr-6', className)} {...props} />
}

export function DialogDescription({ className, ...props }: ComponentProps<typeof Primitive.Description>) {
  return <Primitive.Description className={cn('text-muted-foreground text-sm', className)} {...props} />
}
