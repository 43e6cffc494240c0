import { useMemo, useRef, useState } from 'react'
import { useLatest } from '@/hooks/useLatest'

/** The library beside the canvas: whether it is open, and the way into its search. Its functions stay the same. */
export function useLibraryPanel() {
  const [isOpen, setIsOpen] = useState(() => window.matchMedia('(min-width: 1024px)').matches)
  /** Only where the coach opens it: with the page it is simply there. */
  const [slidesIn, setSlidesIn] = useState(false)
  const search = useRef<HTMLInputElement>(null)
  const latest = useLatest(isOpen)

  const controls = useMemo(() => {
    const focusSearch = () => search.current?.focus()
    const close = () => setIsOpen(false)
    const open = () => {
      setIsOpen(true)
      setSlidesIn(true)
      // Under a finger the keyboard would cover the exercises.
      if (!window.matchMedia('(hover: none)').matches) setTimeout(focusSearch, 100)
    }
    return { focusSearch, open, close, toggle: () => (latest.current ? close() : open()) }
  }, [latest])

  return { isOpen, slidesIn, search, ...controls }
}
