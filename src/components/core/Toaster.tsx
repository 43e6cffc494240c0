import { type RefObject, useEffect, useLayoutEffect, useRef } from 'react'
import { Toaster as Toasts, toast, useSonner } from 'sonner'
import { measureSurroundings, placeToasts } from './toastPlace'

const GAP = 8
const BOTTOM = 'max(var(--toast-bottom, 16px), var(--safe-bottom))'
/** Bars, dialogs and the keyboard come and go while a toast is up, and nothing reports all of them. */
const FOLLOW_MS = 150

/** Where short messages appear. */
export function Toaster() {
  const frame = useRef<HTMLDivElement>(null)
  useToastPlace(frame)
  // Who signs in next must not find the last one's messages, and their "Undo".
  useEffect(() => () => void toast.dismiss(), [])
  const toasts = (
    <Toasts
      position="bottom-left"
      offset={{ bottom: BOTTOM, left: 'var(--toast-left, 16px)' }}
      mobileOffset={{ bottom: BOTTOM }}
      gap={GAP}
      // One below the other: a failure must not hide behind the next message.
      expand
      style={{ fontFamily: 'inherit' }}
      toastOptions={{
        unstyled: true,
        classNames: {
          toast:
            'flex w-(--width) flex-wrap items-center gap-2.5 rounded-card border bg-popover px-3.5 py-3 text-dense text-popover-foreground leading-[18px] shadow-float max-[600px]:w-full',
          // Room for a short button beside it; a long one stands below.
          content: 'min-w-0 flex-1 basis-36',
          title: 'font-medium',
          description: 'mt-0.5 text-muted-foreground',
          icon: 'grid size-4 shrink-0 place-items-center [&_svg]:size-4',
          // An open dialog takes the pointer away from everything else; this button gets it back.
          actionButton:
            'pointer-events-auto wrap-anywhere -my-1 ml-auto rounded-control border border-border bg-card px-2.5 py-1 font-medium text-xs hover:bg-accent touch:min-h-11 touch:px-3.5',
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
    <div ref={frame} className="contents" onPointerDown={(event) => event.stopPropagation()}>
      {toasts}
    </div>
  )
}

/** Keeps the toasts clear of bars, buttons and dialogs for as long as any is shown. */
function useToastPlace(frame: RefObject<HTMLElement | null>) {
  const { toasts } = useSonner()
  useLayoutEffect(() => {
    const element = frame.current
    if (!element || toasts.length === 0) return
    const place = () => {
      const shown = [...element.querySelectorAll<HTMLElement>('[data-sonner-toast][data-visible="true"]')]
      const width = shown[0]?.offsetWidth
      if (!width) return
      const height = shown.reduce((sum, one) => sum + GAP + one.offsetHeight, -GAP)
      const { left, bottom } = placeToasts({ width, height }, measureSurroundings())
      element.style.setProperty('--toast-left', `${left}px`)
      element.style.setProperty('--toast-bottom', `${window.innerHeight - bottom}px`)
    }
    const firstFrame = requestAnimationFrame(place)
    const timer = setInterval(place, FOLLOW_MS)
    return () => {
      cancelAnimationFrame(firstFrame)
      clearInterval(timer)
    }
  }, [frame, toasts])
}
