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

  const whatItWas = useEffectEvent(() => collapsed)
  useEffect(() => {
    if (!isSplitOpen) return
    const before = whatItWas()
    setCollapsed(true)
    return () => setCollapsed(before || isNarrowWindow())
  }, [isSplitOpen, setCollapsed])

  return collapsed || focusFold
}
