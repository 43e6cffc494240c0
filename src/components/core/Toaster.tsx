import { useEffect } from 'react'
import { Toaster as Toasts, toast } from 'sonner'
import { usePhoneLayout } from '@/hooks/layout'

/** Above the field of a chat that fills the page. */
const DESK_BOTTOM = 'calc(20px + var(--composer-height, 0px))'
/** Clear of the tab bar and of round buttons, and above the keyboard while it is up. */
const PHONE_BOTTOM =
  'max(5rem + var(--safe-bottom), 100dvh - var(--vvt, 0px) - var(--vvh, 100dvh) + 0.75rem + var(--composer-height, 0px))'

/** Where short messages appear. */
export function Toaster() {
  const isPhone = usePhoneLayout()
  // Who signs in next must not find the last one's messages, and their "Undo".
  useEffect(() => () => void toast.dismiss(), [])
  const toasts = (
    <Toasts
      position="bottom-right"
      offset={{ bottom: isPhone ? PHONE_BOTTOM : DESK_BOTTOM, right: 20 }}
      mobileOffset={{ bottom: PHONE_BOTTOM }}
      gap={8}
      // One below the other: a failure must not hide behind the next message.
      expand
      style={{ fontFamily: 'inherit' }}
      toastOptions={{
        unstyled: true,
        classNames: {
          toast:
            'flex w-(--width) items-center gap-2.5 rounded-card border bg-popover px-3.5 py-3 text-dense text-popover-foreground leading-[18px] shadow-float max-[600px]:w-full',
          content: 'min-w-0 flex-1',
          title: 'font-medium',
          description: 'mt-0.5 text-muted-foreground',
          icon: 'grid size-4 shrink-0 place-items-center [&_svg]:size-4',
          // An open dialog takes the pointer away from everything else. A message may cover the dialog's buttons, so only
          // its own button has the pointer then.
          actionButton:
            'pointer-events-auto -my-1 shrink-0 rounded-control border border-border bg-card px-2.5 py-1 font-medium text-xs hover:bg-accent phone:min-h-11 phone:px-3.5',
          success: '[&_[data-icon]]:text-success',
          error: '[&_[data-icon]]:text-destructive',
          warning: '[&_[data-icon]]:text-warning',
          info: '[&_[data-icon]]:text-info',
        },
      }}
    />
  )
  // "Undo" pressed beside a dialog must not count as a click outside, which would close it.
  return (
    <div className="contents" onPointerDown={(event) => event.stopPropagation()}>
      {toasts}
    </div>
  )
}
