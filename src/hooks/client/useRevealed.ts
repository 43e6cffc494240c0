import { useState } from 'react'
import { MORE_NOTES, pinnedFirst } from '@/lib/client/pinnedFirst'

/** A list of which the first part is shown, and more on request. */
export function useRevealed<T extends { pinned?: boolean }>(items: T[]) {
  const [revealed, setRevealed] = useState(0)
  const { shown, left } = pinnedFirst(items, revealed)
  return {
    shown,
    /** For `LoadMoreDivider`. */
    divider: {
      left,
      isExtended: revealed > 0,
      onMore: () => setRevealed(revealed + MORE_NOTES),
      onLess: () => setRevealed(0),
    },
  }
}
