import { keepFocusInLists } from '@/hooks/screen/neighbourFocus'
import { printAsOnScreen } from '@/hooks/screen/printing'
import { ignoreStrayPresses } from '@/hooks/screen/strayPresses'
import { hideNativeSplash, hideNativeStatusBar, isNativeShell } from '@/lib/core/native'
import { getAuthToken } from '@/lib/core/session'
import { preloadPage } from '@/routes'

/** What the page does once for its surroundings: the phone shell, the on-screen keyboard, notifications, links. */
export function startUp() {
  preloadPages()
  keepFocusInLists()
  ignoreStrayPresses()
  printAsOnScreen()
  // Nobody types a date before the first page stands.
  void import('@/hooks/screen/typedYears').then(({ completeTypedYears }) => completeTypedYears())
  if (window.matchMedia?.('(pointer: coarse)').matches) followVisibleArea()
  if (isNativeShell()) {
    hideNativeStatusBar()
    // The second frame is the first that shows the application.
    requestAnimationFrame(() => requestAnimationFrame(hideNativeSplash))
  } else if ('serviceWorker' in navigator) {
    // Without it only notifications are missing.
    const register = () => navigator.serviceWorker.register('/sw.js', { scope: '/' }).catch(() => {})
    window.addEventListener('load', register, { once: true })
  }
}

/** Keeps dialogs and sheets inside the part of the screen that the keyboard leaves free. */
function followVisibleArea() {
  const area = window.visualViewport
  if (!area) return
  const follow = () => {
    const { style } = document.documentElement
    style.setProperty('--vvh', `${area.height}px`)
    style.setProperty('--vvt', `${area.offsetTop}px`)
    style.setProperty('--dlg-vh', `${area.height}px`)
    style.setProperty('--dlg-top', `${area.offsetTop + area.height / 2}px`)
  }
  follow()
  area.addEventListener('resize', follow)
  area.addEventListener('scroll', follow)
}

/** The first page loads while the session is being checked, every other one while the pointer is on its way to a click. */
function preloadPages() {
  if (getAuthToken()) preloadPage(window.location.pathname)
  // The first form that someone signed out sends is the one that signs in, and that leads to the dashboard.
  else window.addEventListener('submit', () => preloadPage('/'), { once: true })
  const preloadLinked = ({ target }: Event) => {
    const link = target instanceof Element && target.closest('a')
    if (link && link.origin === window.location.origin) preloadPage(link.pathname)
  }
  for (const event of ['pointerover', 'pointerdown', 'focusin']) {
    window.addEventListener(event, preloadLinked, { passive: true })
  }
}
