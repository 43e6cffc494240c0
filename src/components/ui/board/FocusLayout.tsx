import { ChevronLeft, Maximize2 } from 'lucide-react'
import { type MouseEvent, type ReactNode, useContext, useMemo, useRef, useState } from 'react'
import { cn } from '@/lib/base/classes'
import { Button } from '../Button'
import { isWindow, scrollerOf } from '../scrollFrame'
import { CenterFocusContext, CenterFocusItemContext, type FocusItem } from './centerFocus'

/** Cards of which one at a time can take over the place of all; the way back leads to where the coach was. */
export function FocusLayout({ className, children }: { className?: string; children: ReactNode }) {
  const root = useRef<HTMLDivElement>(null)
  const left = useRef<{ scroller: Element; top: number } | null>(null)
  const [item, setItem] = useState<FocusItem | null>(null)

  const center = useMemo(() => {
    function focus(next: FocusItem | null) {
      if (next?.id !== item?.id) {
        if (!item && next && root.current) {
          const scroller = scrollerAround(root.current)
          left.current = { scroller, top: scroller.scrollTop }
        }
        setItem(next)
      }
      requestAnimationFrame(() => {
        if (left.current) left.current.scroller.scrollTop = next ? 0 : left.current.top
        // The pressed button is gone: the keyboard goes on at the way back, and from there at the card.
        const button = next ? '[data-focus-back]' : `[data-expands="${item?.id}"]`
        root.current?.querySelector<HTMLElement>(button)?.focus({ preventScroll: true })
      })
    }
    return { item, focus }
  }, [item])

  return (
    <CenterFocusContext value={center}>
      <div ref={root} className={className}>
        {item && (
          <div className="col-span-full mb-2 flex items-center gap-2">
            <Button data-focus-back="" variant="outline" size="sm" onClick={() => center.focus(null)}>
              <ChevronLeft />
              Back
            </Button>
            {item.title && <span className="truncate text-muted-foreground text-sm">{item.title}</span>}
          </div>
        )}
        {children}
      </div>
    </CenterFocusContext>
  )
}

/** The scrolling area of the center; on phones, where that grows with its content, the page. */
function scrollerAround(layout: Element): Element {
  const area = layout.closest('[data-center-scroll]')
  if (area && (area.scrollTop > 0 || area.scrollHeight > area.clientHeight)) return area
  const scroller = scrollerOf(layout)
  return isWindow(scroller) ? document.documentElement : scroller
}

export interface FocusCardProps {
  id: string
  title?: string
  className?: string
  /** Puts the button that expands the card into its corner, over its content. */
  floatingExpand?: boolean
  /** As a function it learns whether the card has the layout to itself, to be larger. */
  children: ReactNode | ((isFocused: boolean) => ReactNode)
}

export function FocusCard({ id, title, className, floatingExpand = false, children }: FocusCardProps) {
  const focused = useContext(CenterFocusContext)?.item
  const item = useMemo(() => ({ id, title }), [id, title])
  const isFocused = focused?.id === id
  return (
    <CenterFocusItemContext value={item}>
      <div
        hidden={Boolean(focused) && !isFocused}
        className={cn('relative min-w-0', className, isFocused && 'col-span-full', focused && !isFocused && 'hidden')}
      >
        {typeof children === 'function' ? children(isFocused) : children}
        {floatingExpand && <ExpandButton className="absolute top-2 right-2" />}
      </div>
    </CenterFocusItemContext>
  )
}

/** Gives the layout to the card it stands in. */
export function ExpandButton({ className }: { className?: string }) {
  const center = useContext(CenterFocusContext)
  const item = useContext(CenterFocusItemContext)
  if (!center || !item || center.item?.id === item.id) return null

  function handleClick(event: MouseEvent) {
    event.stopPropagation()
    center?.focus(item)
  }

  return (
    <Button
      variant="ghost"
      size="icon-sm"
      aria-label={item.title ? `Expand ${item.title}` : 'Expand'}
      title="Expand"
      data-expands={item.id}
      onClick={handleClick}
      className={cn(
        'text-muted-foreground opacity-45 transition-opacity hover:opacity-100 focus-visible:opacity-100 phone:opacity-80',
        className,
      )}
    >
      <Maximize2 className="size-3.5 phone:size-4.5" />
    </Button>
  )
}
