import { type RefObject, useEffect, useEffectEvent, useLayoutEffect, useState } from 'react'
import { usePhoneLayout } from '@/hooks/layout'

/** Closer than this to the end counts as being there. */
const NEAR_END_PX = 80

const motion = (): ScrollBehavior =>
  window.matchMedia('(prefers-reduced-motion: reduce)').matches ? 'instant' : 'smooth'

interface ThreadScrollOptions {
  /** The last message; a new one brings the end into view. */
  newestId: string | undefined
  /** The newest was written here a moment ago. */
  isJustWritten: boolean
  isSearching: boolean
  activeHitId: string | null
}

/**
 * Keeps the newest message in view, unless somebody reads further up or searches. The scroller lays out its content
 * from the end (`flex-col-reverse`): its place is counted from there, so pictures that load, older messages that come
 * in above and the keyboard of a phone move nothing.
 */
export function useThreadScroll(
  scroller: RefObject<HTMLElement | null>,
  { newestId, isJustWritten, isSearching, activeHitId }: ThreadScrollOptions,
) {
  const isPhone = usePhoneLayout()
  const [isAtEnd, setIsAtEnd] = useState(true)
  /** The newest message when the end went out of view. */
  const [leftAt, setLeftAt] = useState<string>()

  const toEnd = (behavior = motion()) => scroller.current?.scrollTo({ top: 0, behavior })

  function handleScroll() {
    const isNear = (scroller.current?.scrollTop ?? 0) > -NEAR_END_PX
    if (isNear === isAtEnd) return
    setIsAtEnd(isNear)
    setLeftAt(newestId)
  }

  const followNewest = useEffectEvent(() => {
    if (!isSearching && (isAtEnd || isJustWritten)) toEnd()
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs for each new message
  useLayoutEffect(() => followNewest(), [newestId])

  useLayoutEffect(() => {
    const frame = scroller.current
    const hit = activeHitId && frame && elementOf(frame, activeHitId)
    if (!hit) return
    const below = hit.getBoundingClientRect().top - frame.getBoundingClientRect().top
    frame.scrollBy({ top: below - frame.clientHeight / 3, behavior: motion() })
  }, [activeHitId, scroller])

  const followKeyboard = useEffectEvent(() => {
    if (!isSearching) toEnd('instant')
  })
  useEffect(() => {
    const viewport = window.visualViewport
    if (!isPhone || !viewport) return
    const listener = () => followKeyboard()
    viewport.addEventListener('resize', listener)
    return () => viewport.removeEventListener('resize', listener)
  }, [isPhone])

  return { handleScroll, toEnd, hasNewBelow: !isAtEnd && newestId !== leftAt }
}

const elementOf = (frame: HTMLElement, messageId: string) =>
  [...frame.querySelectorAll<HTMLElement>('[data-message]')].find((one) => one.dataset.message === messageId)
