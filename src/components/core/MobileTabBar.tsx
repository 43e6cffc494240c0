/*
 * Draws the fixed bar of tabs on a phone, with counts on the icons, and a last button that opens a
 * sheet with the remaining entries. The current path decides which tab is lit, and if none
 * matches, the button for the sheet is lit instead. The bar goes away while the on-screen keyboard
 * is open. The sheet's code is loaded apart from the bar and fetched ahead of the first tap.
 */
import { Ellipsis } from 'lucide-react'
import { type ReactNode, Suspense, useEffect } from 'react'
import { Link, useLocation } from 'react-router'
import { preloadable } from '@/components/ui/preloadable'
import { useKeyboardOpen } from '@/hooks/core/useKeyboardOpen'
import { useNavBadges } from '@/hooks/core/useNavBadges'
import { useDialog } from '@/hooks/useDialog'
import { cn } from '@/lib/base/classes'
import { isNavLinkActive, TAB_BAR_ITEMS } from '@/lib/core/navigation'
import { NavIcon } from './NavIcon'
import { whenPageStands } from './whenPageStands'

/**
 * The import runs on preload or on first render, which keeps the sheet's code out of the bar's own
 * bundle.
 */
const MoreSheet = preloadable(async () => (await import('./MoreSheet')).MoreSheet)

const TAB_CLASS =
  'relative flex min-w-0 flex-col items-center justify-center gap-1 font-medium text-caption text-muted-foreground [&_svg]:size-[22px]'
/** In the dark theme the strong colour is too dark for small text. */
const ACTIVE_CLASS = 'text-primary dark:text-foreground dark:[&_svg]:text-primary'

/** The navigation at the foot of the phone layout. */
export function MobileTabBar() {
  const { pathname } = useLocation()
  const badges = useNavBadges()
  const isKeyboardOpen = useKeyboardOpen()
  // The sheet is rendered beside the bar and not inside it, so a keyboard that opens while
  // somebody is in the sheet hides the bar alone.
  const more = useDialog()
  // The first match wins, so no two tabs are lit at once. It is undefined on a page without a tab,
  // and that is what lights the More button.
  const activeTab = TAB_BAR_ITEMS.find((item) => isNavLinkActive(item, pathname))
  // Runs once after mounting. A failed preload is swallowed because nobody has asked for the sheet
  // yet. What whenPageStands returns serves as the effect's cleanup.
  useEffect(() => whenPageStands(() => void MoreSheet.preload().catch(() => {})), [])

  return (
    <>
      {!isKeyboardOpen && (
        <nav
          aria-label="Main"
          data-pinned
          className="fixed inset-x-0 bottom-0 z-40 border-border border-t bg-card pr-(--safe-right) pb-(--safe-bottom) pl-(--safe-left)"
        >
          <div className="grid h-16 grid-cols-5">
            {TAB_BAR_ITEMS.map((item) => {
              // Compared by identity with the one match found above, so a later item that also
              // fits the path stays unlit.
              const isActive = item === activeTab
              return (
                <Link
                  key={item.path}
                  to={item.path}
                  aria-current={isActive ? 'page' : undefined}
                  className={cn(TAB_CLASS, isActive && ACTIVE_CLASS)}
                >
                  <TabBadge count={badges.countOf(item)}>
                    <NavIcon name={item.icon} strokeWidth={isActive ? 2.2 : 1.8} />
                  </TabBadge>
                  {item.label}
                </Link>
              )
            })}
            <button
              type="button"
              aria-haspopup="dialog"
              onClick={() => more.show()}
              className={cn(TAB_CLASS, !activeTab && ACTIVE_CLASS)}
            >
              <Ellipsis strokeWidth={activeTab ? 1.8 : 2.2} aria-hidden />
              More
            </button>
          </div>
        </nav>
      )}
      {more.wasOpened && (
        <Suspense>
          <MoreSheet {...more.props} />
        </Suspense>
      )}
    </>
  )
}

/**
 * Lays the count over the corner of the icon. With 0 there is no badge, 99 is shown as it is, and
 * 100 becomes "99+" so the badge stays narrow.
 */
function TabBadge({ count, children }: { count: number; children: ReactNode }) {
  return (
    <span className="relative">
      {children}
      {count > 0 && (
        <span className="absolute -top-1.5 left-3 grid h-[17px] min-w-[17px] place-items-center rounded-full bg-primary px-1 font-semibold text-micro text-primary-foreground tabular-nums leading-none ring-2 ring-card">
          {count > 99 ? '99+' : count}
        </span>
      )}
    </span>
  )
}
