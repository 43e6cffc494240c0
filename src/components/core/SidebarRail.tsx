/*
 * Draws the navigation rail with its entries, and beside it the panel of the hub that is open. The
 * caller decides whether the rail is collapsed; the toggle button only asks the sidebar hook to
 * change that, and the new value comes back as a prop to every part. The rail and the panel share
 * one hub state: the hook gets both elements, then hands props to the hub entries and to the
 * panel, so the two must be wired to the same call. The search button opens the command palette
 * through a hook of its own.
 */
import { PanelLeftClose, PanelLeftOpen, Search } from 'lucide-react'
import { useRef } from 'react'
import { useLocation } from 'react-router'
import { Hint } from '@/components/ui/Tooltip'
import { useAuth } from '@/hooks/core/useAuth'
import { useCommandPalette } from '@/hooks/core/useCommandPalette'
import { useHubPanel } from '@/hooks/core/useHubPanel'
import { useNavBadges } from '@/hooks/core/useNavBadges'
import { useSidebar } from '@/hooks/core/useSidebar'
import { cn } from '@/lib/base/classes'
import { navItemsFor, RAIL_GEOMETRY, railWidth } from '@/lib/core/navigation'
import { AccountMenu } from './AccountMenu'
import { BrandMark } from './BrandMark'
import { HubPanel } from './HubPanel'
import { OpenClientList } from './OpenClientList'
import { PALETTE_SHORTCUT } from './platform'
import { QuickAddMenu } from './QuickAddMenu'
import { RailEntry } from './RailEntry'
import { RAIL_BUTTON_CLASS, RAIL_SURFACE_CLASS } from './railStyle'

/** The navigation at the left of desk and tablet screens. */
export function SidebarRail({ collapsed }: { collapsed: boolean }) {
  const { pathname } = useLocation()
  // The user may be absent. The list of entries is then the one for somebody who is no super
  // admin.
  const { user } = useAuth()
  const { toggleCollapsed } = useSidebar()
  const badges = useNavBadges()
  // Both elements go to the hub hook because the panel is rendered as a sibling of the nav, not
  // inside it. The nav clips what overflows it.
  const rail = useRef<HTMLElement>(null)
  const panel = useRef<HTMLElement>(null)
  const hubs = useHubPanel(rail, panel)
  // Names what a click will do, not the present state: a collapsed rail gives "Expand sidebar". It
  // is both title and accessible name, since the collapsed button shows nothing but an icon.
  const toggleLabel = collapsed ? 'Expand sidebar' : 'Collapse sidebar'

  // Only items of the kind 'hub' get hub props. Whether an entry's panel is open is decided by
  // identity, so the open hub has to be the very object that the list of items holds; an equal
  // copy would leave the entry unmarked.
  return (
    <>
      <nav
        ref={rail}
        aria-label="Main"
        className={cn(
          RAIL_SURFACE_CLASS,
          'flex flex-col overflow-hidden transition-[width] duration-200 max-md:hidden',
        )}
        style={{ left: RAIL_GEOMETRY.edgeMargin, width: railWidth(collapsed) }}
      >
        <div className="flex h-14 shrink-0 items-center gap-2.5 px-[18px]">
          <BrandMark />
          {!collapsed && <span className="truncate font-semibold text-roomy text-white tracking-tight">Kalvoro</span>}
        </div>
        <div className="px-3 pb-3 touch:pb-1.5">
          <SearchButton collapsed={collapsed} />
        </div>

        <div className="rail-entries scrollbar-none min-h-0 flex-1 scroll-py-6 overflow-y-auto px-3 pb-2">
          <ul className="grid gap-0.5 touch:gap-0">
            {navItemsFor(Boolean(user?.is_super_admin)).map((item) => (
              <li key={item.label}>
                <RailEntry
                  item={item}
                  currentPath={pathname}
                  collapsed={collapsed}
                  count={badges.countOf(item)}
                  hasNews={badges.hasNews(item)}
                  hubProps={item.kind === 'hub' ? hubs.hubProps(item) : undefined}
                  isPanelOpen={hubs.openHub === item}
                />
              </li>
            ))}
          </ul>
          <OpenClientList collapsed={collapsed} />
        </div>

        {/* The two buttons share a line, which leaves low screens room for the open clients. */}
        <div
          className={cn(
            'grid shrink-0 gap-0.5 border-white/8 border-t p-3 touch:gap-0 touch:py-1.5',
            !collapsed && 'grid-cols-[max-content_minmax(0,1fr)] *:last:col-span-2',
          )}
        >
          <button
            type="button"
            title={toggleLabel}
            aria-label={toggleLabel}
            onClick={toggleCollapsed}
            className={RAIL_BUTTON_CLASS}
          >
            {collapsed ? <PanelLeftOpen aria-hidden /> : <PanelLeftClose aria-hidden />}
            {!collapsed && 'Collapse'}
          </button>
          <QuickAddMenu placement="rail" collapsed={collapsed} />
          <AccountMenu collapsed={collapsed} />
        </div>
      </nav>
      <HubPanel
        ref={panel}
        hub={hubs.openHub}
        collapsed={collapsed}
        currentPath={pathname}
        onChosen={hubs.handleChosen}
        {...hubs.panelProps}
      />
    </>
  )
}

function SearchButton({ collapsed }: { collapsed: boolean }) {
  const { setOpen } = useCommandPalette()
  const button = (
    <button
      type="button"
      aria-label="Open command palette"
      onClick={() => setOpen(true)}
      className={cn(RAIL_BUTTON_CLASS, 'bg-sidebar-accent hover:bg-sidebar-accent hover:text-white')}
    >
      <Search aria-hidden />
      {!collapsed && (
        <>
          Search...
          <kbd className="ml-auto font-sans text-caption opacity-70 max-sm:hidden">{PALETTE_SHORTCUT}</kbd>
        </>
      )}
    </button>
  )
  // Collapsed, the button has no room for its text or the shortcut, so the hint at its side shows
  // them instead. The two branches differ in type, so React mounts the button anew when the rail
  // is toggled; it keeps no state that this could lose.
  return collapsed ? (
    <Hint text={`Search (${PALETTE_SHORTCUT})`} side="right">
      {button}
    </Hint>
  ) : (
    button
  )
}
