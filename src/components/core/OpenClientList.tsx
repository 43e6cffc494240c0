/*
 * Lists the clients that are open as links in the navigation rail, each with a button that takes
 * it off the list. The list itself lives in a hook, and this component only reads it and asks for
 * removals. In the collapsed rail there is room for the avatar alone, so the name moves into a
 * hint and the close button is left out.
 */
import { X } from 'lucide-react'
import { Link, useLocation } from 'react-router'
import { Avatar } from '@/components/ui/Avatar'
import { Hint } from '@/components/ui/Tooltip'
import { useOpenClientTabs } from '@/hooks/core/useOpenClientTabs'
import { cn } from '@/lib/base/classes'
import { initialsOf } from '@/lib/base/names'
import { clientPath } from '@/lib/client/links'
import { isNavLinkActive } from '@/lib/core/navigation'
import { RAIL_BUTTON_CLASS, scrollIntoRail } from './railStyle'

/** The clients at hand: one click back to whoever the coach was just working on. */
export function OpenClientList({ collapsed }: { collapsed: boolean }) {
  const { pathname } = useLocation()
  const { openClients, removeClient } = useOpenClientTabs()
  // Without open clients the heading and the dividing line go too. This stands after the hooks,
  // which must run on every render.
  if (openClients.length === 0) return null

  return (
    <section aria-label="Open clients" className="mt-3 border-white/8 border-t pt-3 touch:mt-1 touch:pt-2">
      {!collapsed && <h2 className="px-3 pb-1.5 font-medium text-caption opacity-70 touch:pb-0">Open clients</h2>}
      <ul className="grid grid-cols-1 gap-0.5">
        {openClients.map(({ id, name }) => {
          const path = clientPath(id)
          // The same test as for the navigation entries, given just a path, so a client is lit by
          // the rules that light a page.
          const isActive = isNavLinkActive({ path }, pathname)
          // Built once for both layouts. The ref is set only while the link is active, so React
          // calls scrollIntoRail when the client becomes the current one. The label is given
          // explicitly because the collapsed link shows no name, and the padding on the right
          // leaves exactly the width of the close button.
          const link = (
            <Link
              ref={isActive ? scrollIntoRail : undefined}
              to={path}
              aria-label={name}
              aria-current={isActive ? 'page' : undefined}
              className={cn(
                RAIL_BUTTON_CLASS,
                collapsed ? 'px-2' : 'h-auto min-h-8 gap-1.5 py-1 pr-6 pl-2 touch:h-auto touch:min-h-11',
                isActive && 'bg-sidebar-accent text-white',
              )}
            >
              <Avatar initials={initialsOf(name, '?')} name={name} className="size-6 text-micro" />
              {!collapsed && (
                <span className="wrap-anywhere min-w-0 whitespace-normal text-xs leading-4 tracking-tight">{name}</span>
              )}
            </Link>
          )
          if (collapsed) {
            return (
              <li key={id}>
                <Hint text={name} side="right">
                  {link}
                </Hint>
              </li>
            )
          }
          // The close button lies beside the link and not within it, so closing a client does not
          // also navigate to them. It is invisible until hover or keyboard focus, but stays
          // visible on touch screens, where there is no hover.
          return (
            <li key={id} className="group relative">
              {link}
              <button
                type="button"
                aria-label={`Close ${name}`}
                onClick={() => removeClient(id)}
                className="finger-margin absolute inset-y-0 right-0 my-auto grid size-6 place-items-center rounded-[6px] opacity-0 hover:bg-white/10 hover:text-white focus-visible:opacity-100 group-hover:opacity-100 touch:opacity-100"
              >
                <X className="size-3.5" aria-hidden />
              </button>
            </li>
          )
        })}
      </ul>
    </section>
  )
}
