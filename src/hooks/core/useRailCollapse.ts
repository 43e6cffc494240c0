import { useEffect, useEffectEvent, useRef } from 'react'
import { isNarrowWindow, readSidebarPreference, useSidebar } from './useSidebar'

/**
 * Folds the rail where there is no room for it: in a narrow window, and while a chat stands beside the page. Answers
 * whether it is folded now.
 */
export function useRailCollapse(isSplitOpen: boolean) {
  const { collapsed, setCollapsed, focusFold } = useSidebar()
  /** What the rail was before the chat opened. */
  const before = useRef<boolean | null>(null)
  const wasNarrow = useRef(false)

  const followWindow = useEffectEvent(() => {
    wasNarrow.current = isNarrowWindow()
    setCollapsed(wasNarrow.current || isSplitOpen || readSidebarPreference())
  })

  useEffect(() => {
    wasNarrow.current = isNarrowWindow()
    if (wasNarrow.current) setCollapsed(true)
    const handleResize = () => followWindow()
    window.addEventListener('resize', handleResize)
    return () => window.removeEventListener('resize', handleResize)
  }, [setCollapsed])

  const followSplit = useEffectEvent((isOpen: boolean) => {
    if (isOpen) {
      // In a narrow window the rail was folded for want of room, not because the coach likes it so.
      before.current = wasNarrow.current ? readSidebarPreference() : collapsed
      setCollapsed(true)
    } else if (before.current !== null) {
      setCollapsed(before.current || isNarrowWindow())
      before.current = null
    }
  })
  useEffect(() => followSplit(isSplitOpen), [isSplitOpen])

  return collapsed || focusFold
}
