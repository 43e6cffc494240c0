import { X } from 'lucide-react'
import * as Primitive from 'radix-ui/dialog'
import type { ComponentProps, PointerEvent, ReactNode } from 'react'
import { LeaveScopes, useLeaveScope } from '@/hooks/editing/leavePage'
import { cn } from '@/lib/base/classes'
import { BackCloses } from '../BackCloses'
import { leaveEscapeToField } from '../Dialog'
import { keepInSheet } from './phoneKeyboard'

const SEARCH_FIELD = 'input[type="search"], input[placeholder^="search" i], [data-autofocus]'

/** Pixels a finger must pull the header down to close the sheet. */
const CLOSING_PULL = 60

/** Start-up keeps --vvt and --vvh at the top and the height of what the on-screen keyboard leaves visible. */
const HEIGHTS = {
  auto: 'bottom-[calc(100dvh-var(--vvt,0px)-var(--vvh,100dvh))] max-h-[calc(var(--vvh,100dvh)*0.88)] rounded-t-2xl border-t border-border',
  full: 'top-[var(--vvt,0px)] h-[var(--vvh,100dvh)] pt-(--safe-top)',
}

export interface BottomSheetProps extends Omit<ComponentProps<typeof Primitive.Content>, 'title'> {
  open: boolean
  onOpenChange: (open: boolean) => void
  title?: ReactNode
  subtitle?: ReactNode
  /** Stands right of the title. */
  action?: ReactNode
  /** Stays below the scrolling body. */
  footer?: ReactNode
  height?: 'auto' | 'full'
  /** Opens with the cursor in the first search field, and so with the keyboard up. */
  autoFocusSearch?: boolean
  showClose?: boolean
  bodyClassName?: string
}

/** The phone's panel for menus, pickers and small forms: slides up, closes by a pull on its header or a tap outside. */
export function BottomSheet({
  open,
  onOpenChange,
  title,
  subtitle,
  action,
  footer,
  height = 'auto',
  autoFocusSearch = false,
  showClose = false,
  className,
  bodyClassName,
  children,
  ...props
}: BottomSheetProps) {
  const hasTitleRow = Boolean(title || action || showClose)

  const { scopes, leave } = useLeaveScope()

  function close() {
    // A field that takes over its text when it is left must hear of that before it is gone.
    if (document.activeElement instanceof HTMLElement) document.activeElement.blur()
    leave(() => onOpenChange(false))
  }

  // The finger may leave the header before it lets go, so the whole window is listened to.
  function handlePress(press: PointerEvent) {
    const pull = new AbortController()
    const { signal } = pull
    window.addEventListener('pointercancel', () => pull.abort(), { signal })
    window.addEventListener(
      'pointerup',
      (release) => {
        pull.abort()
        if (release.clientY - press.clientY > CLOSING_PULL) close()
      },
      { signal },
    )
  }

  function handleOpenFocus(event: Event) {
    event.preventDefault()
    const panel = event.currentTarget as HTMLElement
    const field = autoFocusSearch ? panel.querySelector<HTMLElement>(SEARCH_FIELD) : null
    ;(field ?? panel).focus({ preventScroll: true })
  }

  return (
    <Primitive.Root open={open} onOpenChange={close}>
      <Primitive.Portal>
        <Primitive.Overlay className="motion-fade fixed inset-0 z-50 bg-black/40" />
        <Primitive.Content
          data-bottom-sheet=""
          aria-describedby={undefined}
          onOpenAutoFocus={handleOpenFocus}
          onCloseAutoFocus={(event) => event.preventDefault()}
          onEscapeKeyDown={leaveEscapeToField}
          onFocus={(event) => keepInSheet(event.target)}
          className={cn(
            // Where hardly anything is left between title and footer, all of it scrolls.
            'motion-slide fixed inset-x-0 z-50 flex flex-col low:overflow-y-auto bg-card text-card-foreground shadow-float outline-none [--slide-out-time:150ms] [--slide-time:200ms] [--slide-y:100%]',
            HEIGHTS[height],
            className,
          )}
          {...props}
        >
          <BackCloses />
          <div className="shrink-0 touch-none select-none" onPointerDown={handlePress}>
            {height === 'auto' && <div className="mx-auto mt-2 mb-1 h-1.5 w-10 rounded-full bg-input" />}
            {hasTitleRow ? (
              <div className={cn('flex min-h-12 items-center gap-2 px-5 pb-2', height === 'auto' ? 'pt-2' : 'pt-1')}>
                <div className="min-w-0 flex-1">
                  <Primitive.Title className="wrap-anywhere line-clamp-2 font-semibold text-base leading-6">
                    {title || 'Sheet'}
                  </Primitive.Title>
                  {subtitle && (
                    <p className="wrap-anywhere line-clamp-2 text-dense text-muted-foreground leading-5">{subtitle}</p>
                  )}
                </div>
                {action}
                {showClose && (
                  <Primitive.Close
                    aria-label="Close"
                    className="finger-margin relative -mr-2 flex size-10 shrink-0 items-center justify-center rounded-full text-muted-foreground"
                  >
                    <X className="size-5" />
                  </Primitive.Close>
                )}
              </div>
            ) : (
              <Primitive.Title className="sr-only">Sheet</Primitive.Title>
            )}
          </div>
          <div
            className={cn(
              'min-h-0 flex-1 overflow-y-auto overscroll-contain px-3 pb-3 low:flex-none low:overflow-visible',
              bodyClassName,
            )}
          >
            <LeaveScopes value={scopes}>{children}</LeaveScopes>
          </div>
          {footer ? (
            <div
              data-pinned
              className="shrink-0 border-border border-t px-4 pt-3 pb-[calc(0.75rem+var(--safe-bottom))]"
            >
              {footer}
            </div>
          ) : (
            <div className="h-(--safe-bottom) shrink-0" />
          )}
        </Primitive.Content>
      </Primitive.Portal>
    </Primitive.Root>
  )
}
