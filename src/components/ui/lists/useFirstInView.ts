import { useEffect, useEffectEvent, useRef } from 'react'
import type { VirtualListHandle } from './VirtualList'

interface FirstInViewOptions {
  align?: 'auto' | 'center'
  /** False while the rows are still on their way. */
  ready?: boolean
}

/** Brings a row into view once, when its list appears. What it returns is the `handle` of the list. */
export function useFirstInView(findRow: () => number, { align = 'center', ready = true }: FirstInViewOptions = {}) {
  const list = useRef<VirtualListHandle>(null)
  const show = useEffectEvent(() => {
    const row = findRow()
    if (row > 0) list.current?.scrollToRow(row, align)
  })
  useEffect(() => {
    if (!ready) return
    // A long list knows what scrolls it only once it has been rendered.
    const frame = requestAnimationFrame(show)
    return () => cancelAnimationFrame(frame)
  }, [ready])
  return list
}
