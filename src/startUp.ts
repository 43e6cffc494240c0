import { hideNativeSplash, hideNativeStatusBar, isNativeShell } from '@/lib/core/native'

/** What the page does once for its surroundings: the phone shell, the on-screen keyboard, notifications. */
export function startUp() {
  if (window.matchMedia?.('(pointer: coarse)').matches) followVisibleArea()
  if (isNativeShell()) {
    hideNativeStatusBar()
    // The second frame is the first that shows the application.
    requestAnimationFrame(() => requestAnimationFrame(hideNativeSplash))
  } else if ('serviceWorker' in navigator) {
    window.addEventListener('load', () => {
      // Without it only notifications are missing.
      navigator.serviceWorker.register('/sw.js', { scope: '/' }).catch(() => {})
    })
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
