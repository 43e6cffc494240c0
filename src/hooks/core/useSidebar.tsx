import { createContext, type ReactNode, useContext, useEffect, useMemo, useState } from 'react'

const PREFERENCE_KEY = 'sidebar-collapsed'

interface Sidebar {
  collapsed: boolean
  /** For a page that needs the room while it is open: nothing is remembered. */
  setCollapsed: (collapsed: boolean) => void
  /** The coach's own choice, kept for the next visit. */
  toggleCollapsed: () => void
  /** An editor on a small screen asks for the rail to fold; the coach's choice stays what it was. */
  focusFold: boolean
  setFocusFold: (fold: boolean) => void
}

const SidebarContext = createContext<Sidebar | null>(null)

export const isNarrowWindow = () => window.innerWidth < 1024

export function readSidebarPreference() {
  try {
    return localStorage.getItem(PREFERENCE_KEY) === '1'
  } catch {
    return false
  }
}

/** Whether the coach has opened the rail themselves: then editors leave it alone. */
export function keepsRailOpen() {
  try {
    return localStorage.getItem(PREFERENCE_KEY) === '0'
  } catch {
    return false
  }
}

function storeSidebarPreference(collapsed: boolean) {
  try {
    localStorage.setItem(PREFERENCE_KEY, collapsed ? '1' : '0')
  } catch {
    // Private modes refuse; the rail still folds.
  }
}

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
      storeSidebarPreference(next)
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
