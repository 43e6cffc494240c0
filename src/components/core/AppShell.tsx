/*
 * Lays out the frame around a page and starts the presence, messaging and push hooks that run
 * beside it. Device layout and the current address decide which of rail, tab bar and assistant
 * launcher appear. The same decisions feed the space kept free at the page's foot, so a change to
 * one of these parts usually needs a matching change in the spacing. Sizes travel downwards as CSS
 * variables: banner height on the outer frame, left inset on the content row, and page chrome on
 * the page area.
 */
import { type CSSProperties, type ReactNode, Suspense, useState } from 'react'
import { useLocation, useSearchParams } from 'react-router'
import { preloadable } from '@/components/ui/preloadable'
import { TooltipProvider } from '@/components/ui/Tooltip'
import { useMessagingSync } from '@/hooks/chat/useMessagingSync'
import { railContentInset } from '@/hooks/core/contentOffset'
import { useAuth } from '@/hooks/core/useAuth'
import { usePresenceHeartbeat } from '@/hooks/core/usePresenceHeartbeat'
import { usePushRegistration } from '@/hooks/core/usePush'
import { useRailCollapse } from '@/hooks/core/useRailCollapse'
import { SplitChatContext } from '@/hooks/core/useSplitChat'
import { useSplitChatFrame } from '@/hooks/core/useSplitChatFrame'
import { readViewingAsReturn } from '@/hooks/core/viewingAs'
import { useIsWideScreen, usePhoneFrame, usePhoneLayout } from '@/hooks/layout'
import { isMessageThreadOpen, isTabBarHiddenRoute } from '@/lib/core/navigation'
import { CommandPaletteProvider } from './CommandPaletteProvider'
import { ImpersonationBanner } from './ImpersonationBanner'
import { MobileTabBar } from './MobileTabBar'
import { PageArea } from './PageArea'
import { SidebarRail } from './SidebarRail'
import { SkipLink } from './SkipLink'
import { SplitChatFrame } from './SplitChatFrame'
import { UnderWayGuard } from './UnderWayGuard'
import './shell.css'

/**
 * Loaded as a separate chunk; the Suspense around its use has no fallback, so nothing stands in
 * its place until it has come.
 */
const AssistantLauncher = preloadable(
  async () => (await import('@/components/assistant/AssistantLauncher')).AssistantLauncher,
)

/** What stands around every coach page: navigation, the chat beside a client's page, and what runs in the background. */
export function AppShell({ children }: { children: ReactNode }) {
  const { pathname, search } = useLocation()
  const [query] = useSearchParams()
  const isPhoneLayout = usePhoneLayout()
  // Either hook is enough to count as a phone for the spacing, the tab bar and the banner height.
  // The rail looks at the layout alone, so it can stay mounted while the frame is already a
  // phone's.
  const isPhone = usePhoneFrame() || isPhoneLayout
  const isWide = useIsWideScreen()
  const { splitChat, noteConversation } = useSplitChatFrame()
  // The rail is told whether a chat stands beside the page, since both take width from it.
  const isRailCollapsed = useRailCollapse(splitChat !== null)
  // Read once when the shell mounts; a later change of the record shows only after a new mount.
  const [viewingAs] = useState(readViewingAsReturn)

  // The hook is called on each render, as hooks must be, and the flag tells it whether someone is
  // signed in.
  usePresenceHeartbeat(useAuth().user !== null)
  useMessagingSync()
  usePushRegistration()

  const isThreadOpen = isMessageThreadOpen(pathname, search)
  const showsTabBar = isPhone && !isTabBarHiddenRoute(pathname, search)
  // On a phone the launcher comes and goes with the tab bar; elsewhere it is always rendered,
  // though an open thread hides it by class below the large breakpoint.
  const showsLauncher = !isPhone || showsTabBar
  // True for middle widths only. With a thread open the launcher is hidden there, so no room has
  // to be kept for it.
  const keepsLauncherClear = !isPhone && !isWide && !isThreadOpen

  return (
    <CommandPaletteProvider>
      <TooltipProvider>
        <div
          className="flex h-dvh flex-col overflow-hidden phone:pt-(--safe-top)"
          style={{ '--banner-height': viewingAs ? (isPhone ? '4.5rem' : '2.5rem') : '0px' } as CSSProperties}
        >
          <SkipLink />
          {viewingAs && <ImpersonationBanner record={viewingAs} />}
          {/* Out of sight on a phone, it stays for as long as a form is open that was called from it. */}
          {!isPhoneLayout && <SidebarRail collapsed={isRailCollapsed} />}
          <div
            className="ml-(--page-left) flex min-h-0 flex-1 transition-[margin] duration-200"
            style={{ '--page-left': `${railContentInset(isRailCollapsed)}px` } as CSSProperties}
          >
            <SplitChatContext value={splitChat}>
              {splitChat && (
                <SplitChatFrame
                  clientId={splitChat.clientId}
                  replyTo={query.get('replyTo') ?? undefined}
                  onClose={splitChat.closeChat}
                  onConversation={noteConversation}
                />
              )}
              <PageArea style={pageSpace({ isPhone, isWide, showsTabBar, keepsLauncherClear })}>{children}</PageArea>
            </SplitChatContext>
          </div>
          {showsLauncher && (
            <Suspense>
              <AssistantLauncher aboveTabBar={showsTabBar} className={isThreadOpen ? 'max-lg:hidden' : undefined} />
            </Suspense>
          )}
          {showsTabBar && <MobileTabBar />}
        </div>
        <UnderWayGuard />
      </TooltipProvider>
    </CommandPaletteProvider>
  )
}

interface Surroundings {
  isPhone: boolean
  isWide: boolean
  showsTabBar: boolean
  keepsLauncherClear: boolean
}

/** What the page leaves free at its foot. Pages as high as the window subtract `--page-chrome` from it. */
function pageSpace({ isPhone, isWide, showsTabBar, keepsLauncherClear }: Surroundings): CSSProperties {
  // What stands over the page: the banner, whose height is 0px when absent, and on a phone also
  // the safe area at the top.
  const above = isPhone ? 'var(--banner-height) + var(--safe-top)' : 'var(--banner-height)'
  // Builds both values together. With the tab bar, no safe areas and a 4.5rem phone banner, the
  // chrome is 8.5rem + 4.5rem = 13rem. Without a second argument no bottom padding is set.
  const space = (chrome: string, paddingBottom?: string) =>
    ({ paddingBottom, '--page-chrome': `calc(${chrome} + ${above})` }) as CSSProperties
  if (showsTabBar) {
    const foot = 'calc(8rem + var(--safe-bottom) + var(--add-button-space, 0px))'
    // What gets the focus comes to stand above the tab bar, not behind it.
    return { ...space('8.5rem + var(--safe-bottom)', foot), scrollPaddingBottom: 'calc(4.5rem + var(--safe-bottom))' }
  }
  // Here the launcher's room is also part of the chrome, 5rem instead of 1.5rem, so pages as high
  // as the window end above it.
  if (keepsLauncherClear) return space('5rem', '4.5rem')
  // The last button of a page that scrolls can be brought clear of the launcher; the high pages keep their height.
  if (isWide && !isPhone) return space('1.5rem', '4.5rem')
  // Left for phones without a tab bar and for middle widths with an open thread; neither shows a
  // launcher to keep clear of.
  return space('1.5rem')
}
