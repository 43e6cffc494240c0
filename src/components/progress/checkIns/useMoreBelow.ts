import { type RefObject, useEffect, useState } from 'react'

/**
 * How many of the rows in a scrolling element lie below what is visible of it; null when there is nothing more below.
 * Rows are marked `data-row`. It is counted again whenever `content` changes.
 */
export function useMoreBelow(scroller: RefObject<HTMLElement | null>, content: unknown): number | null {
  const [below, setBelow] = useState<number | null>(null)

  // biome-ignore lint/correctness/useExhaustiveDependencies: other content has other rows
  useEffect(() => {
    const element = scroller.current
    if (!element) return
    const measure = () => {
      const hasMore = element.scrollTop + element.clientHeight < element.scrollHeight - 2
      const edge = element.getBoundingClientRect().bottom - 4
      const rows = [...element.querySelectorAll('[data-row]')]
      setBelow(hasMore ? rows.filter((row) => row.getBoundingClientRect().bottom > edge).length : null)
    }
    measure()
    element.addEventListener('scroll', measure, { passive: true })
    const sizes = new ResizeObserver(measure)
    // With what stands in it: a reply that loads or opens makes it longer.
    for (const one of [element, ...element.children]) sizes.observe(one)
    return () => {
      element.removeEventListener('scroll', measure)
      sizes.disconnect()
    }
  }, [scroller, content])

  return below
}
