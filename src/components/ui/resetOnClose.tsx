import { type ComponentType, useCallback, useEffect, useState } from 'react'
import { OpenForm, OpenFormContext } from '@/hooks/editing/keptForm'
import { useLatest } from '@/hooks/useLatest'
import { isRecord } from '@/lib/base/objects'

/** A little longer than a dialog takes to fade out. */
const FADE_OUT_MS = 300

/**
 * What the dialog was opened for: the ids and texts among its props, and the ids of its records. The day that it is takes no
 * part: what was typed in the evening comes back in the morning.
 */
const subjectOf = ({ today: _, defaultStart: __, ...props }: { today?: unknown; defaultStart?: unknown }) =>
  [window.location.pathname, ...Object.values(props).map((value) => (isRecord(value) ? value.id : value))]
    .filter((value) => typeof value === 'string' || typeof value === 'number')
    .join(':')

/**
 * Mounts a dialog anew for each opening, so that its state starts from its props, and only while it is on screen. One
 * without `open` is open as long as it is rendered.
 */
export function resetOnClose<Props extends object>(Dialog: ComponentType<Props>) {
  return function ResetOnClose(props: Props) {
    const { open = true, onOpenChange }: { open?: boolean; onOpenChange?: (open: boolean) => void } = props
    const begin = (count: number) => ({ count, open, isMounted: open, form: new OpenForm(subjectOf(props)) })
    const [opening, setOpening] = useState(() => begin(0))
    if (open !== opening.open) setOpening(open ? begin(opening.count + 1) : { ...opening, open })

    // What was sent before it was closed and opened anew may be answered only now: that must not close what is typed since.
    const newest = useLatest(opening.count)
    const changeOwn = useCallback(
      (next: boolean) => {
        if (newest.current === opening.count) onOpenChange?.(next)
      },
      [newest, opening.count, onOpenChange],
    )

    const isFading = !open && opening.isMounted
    useEffect(() => {
      if (!isFading) return
      const timer = setTimeout(() => setOpening((last) => ({ ...last, isMounted: false })), FADE_OUT_MS)
      return () => clearTimeout(timer)
    }, [isFading])

    return opening.isMounted ? (
      <OpenFormContext key={opening.count} value={opening.form}>
        <Dialog {...props} {...(onOpenChange && { onOpenChange: changeOwn })} />
      </OpenFormContext>
    ) : null
  }
}
