import { type RefObject, useEffect, useRef, useState } from 'react'

/** Tells once that an element has scrolled into view; `threshold` is the share of it that must be visible. */
export function useInView<E extends Element = HTMLDivElement>(
  threshold = 0.2,
): { ref: RefObject<E | null>; inView: boolean } {
  const ref = useRef<E>(null)
  const [inView, setInView] = useState(() => typeof IntersectionObserver === 'undefined')

  useEffect(() => {
    if (!ref.current || typeof IntersectionObserver === 'undefined') return
    const observer = new IntersectionObserver(
      (entries) => {
        if (!entries.some((entry) => entry.isIntersecting)) return
        setInView(true)
        observer.disconnect()
      },
      { threshold },
    )
    observer.observe(ref.current)
    return () => observer.disconnect()
  }, [threshold])

  return { ref, inView }
}
