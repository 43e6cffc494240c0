/*
 * Renders one entry of the navigation rail, either a link to a page or a hub that stands for
 * several. Everything it shows is derived from its props, and it holds no state. The collapsed
 * rail has room for the icon only, so the label becomes an accessible name, and count and news
 * shrink to a single dot.
 */
import type { ComponentProps } from 'react'
import { Link } from 'react-router'
import { Hint } from '@/components/ui/Tooltip'
import { cn } from '@/lib/base/classes'
import { isNavItemLit, type NavItem } from '@/lib/core/navigation'
import { NavIcon } from './NavIcon'
import { RAIL_ACTIVE_CLASS, RAIL_BUTTON_CLASS, scrollIntoRail } from './railStyle'

/**
 * count and hasNews are separate signals, and the count takes precedence. hubProps are spread last
 * onto the link, so they override what is set here.
 */
interface RailEntryProps {
  item: NavItem
  currentPath: string
  collapsed: boolean
  count: number
  hasNews: boolean
  hubProps?: Partial<ComponentProps<typeof Link>>
  isPanelOpen: boolean
}

export function RailEntry({ item, currentPath, collapsed, count, hasNews, hubProps, isPanelOpen }: RailEntryProps) {
  const isHub = item.kind === 'hub'
  const isActive = isNavItemLit(item, currentPath)
  // A hub leads to its first page. One without pages gets "#", so the link still has a target.
  const target = isHub ? (item.items[0]?.path ?? '#') : item.path
  // Used in the collapsed rail only. With a count of 3 the wide rail shows a pill with "3" and no
  // dot, even if there is news; the collapsed one shows just the dot.
  const hasMark = count > 0 || hasNews

  const entry = (
    <Link
      ref={isActive ? scrollIntoRail : undefined}
      to={target}
      aria-label={collapsed ? item.label : undefined}
      aria-current={isActive && !isHub ? 'page' : undefined}
      aria-expanded={isHub ? isPanelOpen : undefined}
      className={cn(RAIL_BUTTON_CLASS, isPanelOpen && 'bg-sidebar-accent text-white', isActive && RAIL_ACTIVE_CLASS)}
      {...hubProps}
    >
      <NavIcon name={item.icon} />
      {!collapsed && <span className="min-w-0 truncate">{item.label}</span>}
      {!collapsed && count > 0 && <CountPill count={count} />}
      {!collapsed && count === 0 && hasNews && <NewsDot className="ml-auto" />}
      {collapsed && hasMark && <NewsDot className="absolute top-1.5 right-2" />}
    </Link>
  )
  // A collapsed link gets a hint with its label, and with the count if there is one, since the dot
  // cannot tell the number. A hub goes without the hint.
  if (!collapsed || isHub) return entry
  return (
    <Hint text={count > 0 ? `${item.label} (${count})` : item.label} side="right">
      {entry}
    </Hint>
  )
}

const CountPill = ({ count }: { count: number }) => (
  <span className="ml-auto grid h-[18px] min-w-[18px] place-items-center rounded-full bg-sidebar-primary px-1 font-semibold text-caption text-primary-foreground tabular-nums">
    {count}
  </span>
)

/**
 * The dot is mere colour, so it carries a hidden "New" for screen readers.
 */
const NewsDot = ({ className }: { className: string }) => (
  <span className={cn('size-1.5 rounded-full bg-sidebar-primary', className)}>
    <span className="sr-only">New</span>
  </span>
)
