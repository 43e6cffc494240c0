import { createContext, type ReactNode, useContext, useEffect, useMemo, useState } from 'react'
import { readStored, store } from '@/lib/core/browserStorage'

const PREFERENCE_KEY = 'sidebar-collapsed'

interface Sidebar {
  collapsed: boolean
  /** For a page that needs the room while it is open: nothing is remembered. */
  setCollapsed: (collapsed: boolean) => void
  /** The coach's own choice, stored for the next visit. */
  toggleCollapsed: () => void
  /** An editor on a small screen asks for the rail to fold; the coach's choice stays what it was. */
  focusFold: boolean
  setFocusFold: (fold: boolean) => void
}

const SidebarContext = createContext<Sidebar | null>(null)

export const isNarrowWindow = () => window.innerWidth < 1024

export const readSidebarPreference = () => readStored(PREFERENCE_KEY) === '1'

/** Whether the coach has opened the rail themselves: then editors leave it alone. */
export const keepsRailOpen = () => readStored(PREFERENCE_KEY) === '0'

/** Stands above all routes, so that the rail keeps its state from page to page. */
export function SidebarProvider({ children }: { children: ReactNode }) {
  const [collapsed, setCollapsed] = useState(() => readSidebarPreference() || isNarrowWindow())
  const [focusFold, setFocusFold] = useState(false)

  const sidebar = useMemo(() => {
    const toggleCollapsed = () => {
      // Opening a rail that an editor had folded opens it, whatever the coach's own choice was.
      const next = !(collapsed || focusFold)
      setFocusFold(false)
      setCollapsed(next)
      store(PREFERENCE_KEY, next ? '1' : '0')
    }
    return { collapsed, setCollapsed, toggleCollapsed, focusFold, setFocusFold }
  }, [collapsed, focusFold])

  return <SidebarContext value={sidebar}>{children}</SidebarContext>
}

export function useSidebar(): Sidebar {
  const sidebar = useContext(SidebarContext)
  if (!sidebar) throw new Error('useSidebar must be used within a SidebarProvider')
  return sidebar
}

/** Folds the rail for as long as `active` holds. */
export function useFocusFold(active: boolean) {
  const { setFocusFold } = useSidebar()
  useEffect(() => {
    setFocusFold(active)
    return () => setFocusFold(false)
  }, [active, setFocusFold])
}
