import { type ComponentType, useEffect, useState } from 'react'

/** A little longer than a dialog takes to fade out. */
const FADE_OUT_MS = 300

/** Mounts a dialog anew for each opening, so that its state starts from its props, and only while it is on screen. */
export function resetOnClose<Props extends { open: boolean }>(Dialog: ComponentType<Props>) {
  return function ResetOnClose(props: Props) {
    const { open } = props
    const [opening, setOpening] = useState({ count: 0, open, isMounted: open })
    if (open !== opening.open) setOpening({ count: opening.count + Number(open), open, isMounted: true })

    const isFading = !open && opening.isMounted
    useEffect(() => {
      if (!isFading) return
      const timer = setTimeout(() => setOpening((last) => ({ ...last, isMounted: false })), FADE_OUT_MS)
      return () => clearTimeout(timer)
    }, [isFading])

    return opening.isMounted ? <Dialog key={opening.count} {...props} /> : null
  }
}
