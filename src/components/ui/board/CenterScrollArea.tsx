/*
 * Tells whether a scrolling element has more content below, and offers a button that scrolls
 * there. The hook hands out two callback refs; once the elements are attached, its effect measures
 * them again on scrolling and resizing. `CenterScrollArea` wires both refs and shows a fade and
 * the button while `more` is true.
 */
import { ChevronDown } from 'lucide-react'
import { type ReactNode, useEffect, useState } from 'react'
import { cn } from '@/lib/base/classes'
import { Button } from '../Button'

/** So little below the edge is not worth a hint. */
const SLACK = 4

/** Whether more lies below the visible part of a scrolling element, and a way to get there. */
export function useScrollHint() {
  // State and not a ref, so that attaching the element renders again and starts the effect.
  const [scroller, setScroller] = useState<HTMLElement | null>(null)
  const [content, setContent] = useState<HTMLElement | null>(null)
  const [more, setMore] = useState(false)

  useEffect(() => {
    if (!scroller) return
    // With 500 of 1000 pixels visible, this is true up to a `scrollTop` of 495 and false from 496.
    const look = () => setMore(scroller.scrollTop + scroller.clientHeight < scroller.scrollHeight - SLACK)
    look()
    scroller.addEventListener('scroll', look, { passive: true })
    const sizes = typeof ResizeObserver === 'undefined' ? null : new ResizeObserver(look)
    sizes?.observe(scroller)
    // Content that grows fires no scroll event and leaves the scroller's own box as it was, so it
    // is observed too.
    if (content) sizes?.observe(content)
    return () => {
      scroller.removeEventListener('scroll', look)
      sizes?.disconnect()
    }
  }, [scroller, content])

  // In an area 600 high this moves 510, so the last 90 pixels stay in view.
  const scrollDown = () => scroller?.scrollBy({ top: scroller.clientHeight * 0.85, behavior: 'smooth' })

  return { scrollRef: setScroller, contentRef: setContent, more, scrollDown }
}

/** The scrolling content of a center's tab; says when there is more below. */
export function CenterScrollArea({ className, children }: { className?: string; children: ReactNode }) {
  const { scrollRef, contentRef, more, scrollDown } = useScrollHint()
  return (
    <div className={cn('relative min-h-0 flex-1', className)}>
      <div ref={scrollRef} data-center-scroll="" className="h-full overflow-y-auto overscroll-contain">
        <div ref={contentRef}>{children}</div>
      </div>
      {more && (
        <>
          <div
            aria-hidden="true"
            className="pointer-events-none absolute inset-x-0 bottom-0 h-12 bg-linear-to-t from-background to-transparent"
          />
          <Button
            variant="outline"
            size="sm"
            onClick={scrollDown}
            className="absolute bottom-2 left-1/2 -translate-x-1/2 rounded-full"
          >
            More
            <ChevronDown />
          </Button>
        </>
      )}
    </div>
  )
}
