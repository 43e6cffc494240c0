import { useEffect, useState } from 'react'
import { readStored, store } from '@/lib/core/browserStorage'

const STORAGE_KEY = 'programBuilderSidebarCollapsed'
/** Below it there is no room for both the phases and the exercise library. */
const WIDE_ENOUGH = 1600

/** Whether the phases are folded away. Until the coach has chosen once, they make room for the exercise library. */
export function usePhaseSidebar(isLibraryOpen: boolean) {
  const [isCollapsed, setIsCollapsed] = useState(() => readStored(STORAGE_KEY) === '1')

  useEffect(() => {
    const hasChosen = readStored(STORAGE_KEY) !== null
    if (!hasChosen && window.innerWidth < WIDE_ENOUGH) setIsCollapsed(isLibraryOpen)
  }, [isLibraryOpen])

  const toggle = () => {
    store(STORAGE_KEY, isCollapsed ? '0' : '1')
    setIsCollapsed(!isCollapsed)
  }
  return { isCollapsed, toggle }
}
