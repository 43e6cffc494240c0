import { RAIL_GEOMETRY } from '@/lib/core/navigation'

/** The dark surface that floats at the window's left edge: the rail, and the panel beside it. */
export const RAIL_SURFACE_CLASS =
  'fixed top-[calc(12px+var(--banner-height))] bottom-3 z-40 rounded-panel bg-sidebar text-sidebar-foreground shadow-float ring-1 ring-white/6'

/** One line of the rail. Folded it is as wide as its icon needs, since the rail is. */
export const RAIL_BUTTON_CLASS =
  'relative flex h-8 touch:h-11 w-full items-center gap-2.5 overflow-hidden whitespace-nowrap rounded-control px-3 text-left font-medium text-dense transition-colors duration-150 hover:bg-sidebar-accent hover:text-white focus-visible:outline-offset-0 [&>svg]:size-4 [&>svg]:shrink-0'

export const RAIL_ACTIVE_CLASS = 'bg-sidebar-accent text-white [&>svg]:text-sidebar-primary'

/** Menus that open from the rail's foot stand as far from the rail as the hub panel does. */
export const railMenuOffset = (collapsed: boolean) => RAIL_GEOMETRY.railPanelGap + (collapsed ? 12 : 9)

/** The ref of the line that is current: low windows cut the list, and open clients stand at its end. */
export const scrollIntoRail = (line: HTMLElement | null) => line?.scrollIntoView({ block: 'nearest' })
