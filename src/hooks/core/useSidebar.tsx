import { createContext, type ReactNode, useContext, useEffect, useMemo, useState } from 'react'
import { useLocation } from 'react-router'
import { useLaptopLayout, useMediaQuery, usePhoneLayout } from '@/hooks/layout'
import { readStored, store } from '@/lib/core/browserStorage'
import { isFormBuilderRoute, isRoomyClientTab, isTrainingBuilderRoute } from '@/lib/core/navigation'

const PREFERENCE_KEY = 'sidebar-collapsed'

interface Sidebar {
  collapsed: boolean
  /** For a page that needs the room while it is open: nothing is remembered. */
  setCollapsed: (collapsed: boolean) => void
  /** The coach's own choice, stored for the next visit. */
  toggleCollapsed: () => void
  /** An editor on a small screen asks for the rail to fold; the coach's choice stays what it was. */
  focusFold: boolean
  setFocusFold: (asked: AskedFold | null) => void
}

interface AskedFold {
  pathname: string
  fold: boolean
}

const SidebarContext = createContext<Sidebar | null>(null)

export const isNarrowWindow = () => window.innerWidth < 1024

export const readSidebarPreference = () => readStored(PREFERENCE_KEY) === '1'

/** Whether the coach has opened the rail themselves: then editors leave it alone. */
const keepsRailOpen = () => readStored(PREFERENCE_KEY) === '0'

/** Whether the rail folds for what this URL opens: known at once, so that no page slides aside while it loads. */
function useRoomyRoute() {
  const { pathname, search } = useLocation()
  const isHuge = !useMediaQuery('(max-width: 2199px)')
  const isLaptop = useLaptopLayout()
  const isPhone = usePhoneLayout()
  if (isFormBuilderRoute(pathname)) return !keepsRailOpen()
  if (isTrainingBuilderRoute(pathname)) return !isHuge && !keepsRailOpen()
  return isLaptop && !isPhone && isRoomyClientTab(pathname, search)
}

/** Stands above all routes, so that the rail keeps its state from page to page. */
export function SidebarProvider({ children }: { children: ReactNode }) {
  const { pathname } = useLocation()
  const isRoomyRoute = useRoomyRoute()
  const [collapsed, setCollapsed] = useState(() => readSidebarPreference() || isNarrowWindow())
  const [asked, setFocusFold] = useState<AskedFold | null>(null)
  const focusFold = asked?.pathname === pathname ? asked.fold : isRoomyRoute

  const sidebar = useMemo(() => {
    const toggleCollapsed = () => {
      // Opening a rail that an editor had folded opens it, whatever the coach's own choice was.
      const next = !(collapsed || focusFold)
      setFocusFold({ pathname, fold: false })
      setCollapsed(next)
      store(PREFERENCE_KEY, next ? '1' : '0')
    }
    return { collapsed, setCollapsed, toggleCollapsed, focusFold, setFocusFold }
  }, [pathname, collapsed, focusFold])

  return <SidebarContext value={sidebar}>{children}</SidebarContext>
}

export function useSidebar(): Sidebar {
  const sidebar = useContext(SidebarContext)
  if (!sidebar) throw new Error('useSidebar must be used within a SidebarProvider')
  return sidebar
}

/** Folds the rail for as long as `active` holds, for a page that changes without its URL. */
export function useFocusFold(active: boolean) {
  const { pathname } = useLocation()
  const { setFocusFold } = useSidebar()
  useEffect(() => {
    setFocusFold({ pathname, fold: active })
    return () => setFocusFold(null)
  }, [pathname, active, setFocusFold])
}
