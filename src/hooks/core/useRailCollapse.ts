import { useEffect, useEffectEvent } from 'react'
import { isNarrowWindow, readSidebarPreference, useSidebar } from './useSidebar'

/**
 * Folds the rail where there is no room for it: in a narrow window, and while a chat stands beside the page. Returns
 * whether it is folded now.
 */
export function useRailCollapse(isSplitOpen: boolean) {
  const { collapsed, setCollapsed, focusFold } = useSidebar()

  const followWindow = useEffectEvent(() => {
    setCollapsed(isNarrowWindow() || isSplitOpen || readSidebarPreference())
  })

  useEffect(() => {
    if (isNarrowWindow()) setCollapsed(true)
    const handleResize = () => followWindow()
    window.addEventListener('resize', handleResize)
    return () => window.removeEventListener('resize', handleResize)
  }, [setCollapsed])

  useEffect(() => {
    if (!isSplitOpen) return
    setCollapsed(true)
    // Not what the rail was before: a window that has just been widened opens the chat beside a rail still folded.
    return () => setCollapsed(readSidebarPreference() || isNarrowWindow())
  }, [isSplitOpen, setCollapsed])

  return collapsed || focusFold
}
