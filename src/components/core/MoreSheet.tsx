/*
 * Fills a sheet from the bottom of the screen with search, the pages that have no tab, settings,
 * the organizations to switch to, and logging out. The entries come from the same navigation list
 * as the tabs, with the tabs themselves filtered out. Each row is a plain button that does not
 * close the sheet by itself, so each handler first reports that it is done and then acts. The open
 * state belongs to the caller.
 */
import { Building2, LogOut, Search } from 'lucide-react'
import type { ReactNode } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { Sheet, SheetContent, SheetTitle } from '@/components/ui/Sheet'
import { useAuth } from '@/hooks/core/useAuth'
import { useCommandPalette } from '@/hooks/core/useCommandPalette'
import { useLogOut } from '@/hooks/core/useLogOut'
import { useOrgSwitch } from '@/hooks/core/useOrgSwitch'
import { cn } from '@/lib/base/classes'
import { isNavItemLit, isNavLinkActive, type NavPage, navItemsFor, TAB_BAR_ITEMS } from '@/lib/core/navigation'
import { NavIcon } from './NavIcon'

/**
 * Controlled from outside: the sheet only asks for a change through onOpenChange and keeps no
 * state of its own.
 */
interface MoreSheetProps {
  open: boolean
  onOpenChange: (open: boolean) => void
}

/** Everything that has no tab of its own on a phone. */
export function MoreSheet({ open, onOpenChange }: MoreSheetProps) {
  return (
    <Sheet open={open} onOpenChange={onOpenChange}>
      <SheetContent
        side="bottom"
        aria-describedby={undefined}
        className="max-h-[85dvh] gap-0 rounded-t-2xl px-3 pt-4 pb-[calc(1rem+var(--safe-bottom))]"
      >
        <SheetTitle className="px-3 pb-2">More</SheetTitle>
        <MoreEntries onDone={() => onOpenChange(false)} />
      </SheetContent>
    </Sheet>
  )
}

/**
 * These two pages are added by hand below the filtered entries, after the dividing line.
 */
const SETTINGS: NavPage = { label: 'Settings', icon: 'settings', path: '/settings' }
const SETUP_WIZARD: NavPage = { label: 'Setup Wizard', icon: 'wizard', path: '/setup-wizard' }

/**
 * Lives inside the sheet's content and knows nothing of the sheet except onDone, which asks for it
 * to be closed.
 */
function MoreEntries({ onDone }: { onDone: () => void }) {
  const { pathname } = useLocation()
  const navigate = useNavigate()
  const { user } = useAuth()
  const logOut = useLogOut()
  const { setOpen: setPaletteOpen } = useCommandPalette()
  const { practices, currentId, open } = useOrgSwitch()

  // Closing comes first because changing the route does not close the sheet here. Without it the
  // new page would open behind the sheet.
  const go = (path: string) => {
    onDone()
    navigate(path)
  }
  // The sheet makes way for the command palette, so the two are not left open on top of each
  // other.
  const handleSearch = () => {
    onDone()
    setPaletteOpen(true)
  }
  // Choosing the current organization is not treated differently: the sheet closes and open is
  // called with its id.
  const handleSwitch = (orgId: string) => {
    onDone()
    open(orgId)
  }
  const handleLogOut = () => {
    onDone()
    logOut()
  }
  // Hubs are kept whole, while a plain link is dropped if the tab bar has it. The check compares
  // objects, not paths, so navItemsFor has to hand out the very objects that stand in
  // TAB_BAR_ITEMS; a copy would appear both as a tab and here. Until a user is known, the list is
  // that of somebody who is not a super admin.
  const entries = navItemsFor(Boolean(user?.is_super_admin)).filter(
    (item) => item.kind === 'hub' || !TAB_BAR_ITEMS.includes(item),
  )
  // The caller decides whether the row is lit, since the rules differ: links use the shared test,
  // hub pages have an exception for "/admin", and the two fixed pages match by prefix, so
  // "/settings/team" lights Settings.
  const pageRow = (page: NavPage, isActive: boolean) => (
    <SheetRow key={page.path} icon={<NavIcon name={page.icon} />} isActive={isActive} onPress={() => go(page.path)}>
      {page.label}
    </SheetRow>
  )

  return (
    <>
      <SheetRow icon={<Search aria-hidden />} onPress={handleSearch}>
        Search
      </SheetRow>
      {entries.map((item) =>
        item.kind === 'link' ? (
          pageRow(item, isNavLinkActive(item, pathname))
        ) : (
          <Section key={item.label} label={item.label} isActive={isNavItemLit(item, pathname)}>
            {item.items.map((page) => pageRow(page, isPageActive(page, pathname)))}
          </Section>
        ),
      )}
      <hr className="mx-3 my-2 border-border" />
      {pageRow(SETTINGS, pathname.startsWith(SETTINGS.path))}
      {pageRow(SETUP_WIZARD, pathname.startsWith(SETUP_WIZARD.path))}
      {practices.length > 0 && (
        <Section label="Switch Organization">
          {practices.map(({ id, name }) => (
            <SheetRow
              key={id}
              icon={<Building2 aria-hidden />}
              isActive={id === currentId}
              onPress={() => handleSwitch(id)}
            >
              {name}
            </SheetRow>
          ))}
        </Section>
      )}
      <SheetRow icon={<LogOut aria-hidden />} onPress={handleLogOut}>
        Log out
      </SheetRow>
    </>
  )
}

/** "/admin" is the operator's overview; the pages below it have rows of their own. */
const isPageActive = (page: NavPage, pathname: string) =>
  page.path === '/admin' ? pathname === '/admin' : isNavLinkActive(page, pathname)

/**
 * A heading over a group of rows, which also names the group for screen readers. When lit, only
 * the heading changes colour; the rows decide for themselves.
 */
function Section({ label, isActive = false, children }: { label: string; isActive?: boolean; children: ReactNode }) {
  return (
    <section aria-label={label}>
      <h3
        className={cn(
          'px-3 pt-4 pb-1 font-medium text-muted-foreground text-xs',
          isActive && 'text-primary dark:text-foreground',
        )}
      >
        {label}
      </h3>
      {children}
    </section>
  )
}

/**
 * A row is not lit unless told so, which suits actions such as Search and Log out that are never
 * the current page.
 */
interface SheetRowProps {
  icon: ReactNode
  isActive?: boolean
  onPress: () => void
  children: ReactNode
}

/**
 * Size and colour of the icon are set from here through the svg selectors, so callers pass a bare
 * icon. The minimum height keeps a row easy to hit with a finger, and a long name wraps and makes
 * it taller.
 */
function SheetRow({ icon, isActive = false, onPress, children }: SheetRowProps) {
  return (
    <button
      type="button"
      aria-current={isActive ? 'page' : undefined}
      onClick={onPress}
      className={cn(
        'flex min-h-11 w-full shrink-0 items-center gap-3 rounded-control px-3 wrap-anywhere py-1.5 text-left text-roomy active:bg-accent [&_svg]:size-5 [&_svg]:shrink-0 [&_svg]:text-muted-foreground',
        isActive && 'bg-primary/5 font-medium [&_svg]:text-primary',
      )}
    >
      {icon}
      {children}
    </button>
  )
}
