/*
 * Draws the panel of links that belongs to one hub of the rail and animates it in and out. What is
 * drawn comes from the swap hook and not directly from the hub passed in, so a hub that is being
 * closed can still be shown while it leaves. During that time the panel is inert and takes neither
 * clicks nor focus.
 */
import type { ComponentProps } from 'react'
import { Link } from 'react-router'
import { useSwap } from '@/hooks/screen/useSwap'
import { cn } from '@/lib/base/classes'
import { activeHubPage, type NavHub, RAIL_GEOMETRY, railWidth } from '@/lib/core/navigation'
import { NavIcon } from './NavIcon'
import { RAIL_ACTIVE_CLASS, RAIL_BUTTON_CLASS, RAIL_SURFACE_CLASS } from './railStyle'

/**
 * In milliseconds, given to the swap hook and to both animations, so that removal and movement
 * keep the same length.
 */
const MOVE_MS = 180

interface HubPanelProps extends ComponentProps<'section'> {
  hub: NavHub | null
  collapsed: boolean
  currentPath: string
  onChosen: () => void
}

/** The pages of one hub, beside the rail. */
export function HubPanel({ hub: openHub, collapsed, currentPath, onChosen, ...props }: HubPanelProps) {
  // The label identifies a hub here, and null stands for a closed panel.
  const { shown, isLeaving } = useSwap({ key: openHub?.label ?? null, hub: openHub }, MOVE_MS)
  const { hub } = shown
  if (!hub) return null
  // Found for the hub being shown, so the marked link stays right during leaving too.
  const activePage = activeHubPage(hub, currentPath)

  return (
    <section
      key={hub.label}
      aria-label={hub.label}
      data-floating={!isLeaving || undefined}
      inert={isLeaving}
      className={cn(RAIL_SURFACE_CLASS, 'overflow-y-auto p-3')}
      style={{
        left: RAIL_GEOMETRY.edgeMargin + railWidth(collapsed) + RAIL_GEOMETRY.railPanelGap,
        width: RAIL_GEOMETRY.panelWidth,
        animation: isLeaving
          ? `hub-panel-leave ${MOVE_MS}ms ease-in forwards`
          : `hub-panel-enter ${MOVE_MS}ms ease-out`,
      }}
      {...props}
    >
      <h2 className="flex h-10 items-center gap-2.5 px-3 font-semibold text-heading text-white [&>svg]:size-4">
        <NavIcon name={hub.icon} />
        {hub.label}
      </h2>
      <ul className="mt-1 grid gap-0.5">
        {hub.items.map((page) => (
          <li key={page.path}>
            <Link
              to={page.path}
              onClick={onChosen}
              aria-current={page === activePage ? 'page' : undefined}
              className={cn(RAIL_BUTTON_CLASS, page === activePage && RAIL_ACTIVE_CLASS)}
            >
              <NavIcon name={page.icon} />
              <span className="min-w-0 truncate">{page.label}</span>
            </Link>
          </li>
        ))}
      </ul>
    </section>
  )
}
