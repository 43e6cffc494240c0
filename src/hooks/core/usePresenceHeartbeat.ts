/*
 * Input events only move a timestamp; the start of the effect, a timer and a return to the page
 * run the check that may send a ping. The times of the last input and the last ping live inside
 * the effect, so switching `enabled` off and on begins afresh.
 */
import { useEffect } from 'react'
import { isNativeShell } from '@/lib/core/native'
import { sendWorkPing } from '@/lib/core/push/api'
import { WORK_PING_ACTIVE_WINDOW_MS, WORK_PING_INTERVAL_MS, WORK_PING_MIN_GAP_MS } from '@/lib/core/push/records'

const ACTIVITY = ['pointerdown', 'pointermove', 'keydown', 'wheel', 'touchstart', 'scroll']

/** Tells the server about once a minute that the coach is at work: page in sight, and used within the last minutes. */
export function usePresenceHeartbeat(enabled: boolean) {
  useEffect(() => {
    if (!enabled) return
    let lastInput = Date.now()
    // Zero lets the check at the start send at once, whatever the gap.
    let lastPing = 0

    const check = () => {
      const now = Date.now()
      const isAtWork = document.visibilityState === 'visible' && now - lastInput <= WORK_PING_ACTIVE_WINDOW_MS
      if (!isAtWork || now - lastPing < WORK_PING_MIN_GAP_MS) return
      // Noted before the request is answered, so a failed ping waits out the gap too and a later
      // check sends the next one.
      lastPing = now
      sendWorkPing(isNativeShell() ? 'app' : 'web').catch(() => {})
    }
    const noteInput = () => {
      lastInput = Date.now()
    }
    const noteVisibility = () => {
      if (document.visibilityState !== 'visible') return
      noteInput()
      check()
    }

    // Captured, since scrolling inside an element doesn't bubble.
    for (const name of ACTIVITY) window.addEventListener(name, noteInput, { capture: true, passive: true })
    document.addEventListener('visibilitychange', noteVisibility)
    const timer = setInterval(check, WORK_PING_INTERVAL_MS)
    check()
    return () => {
      for (const name of ACTIVITY) window.removeEventListener(name, noteInput, { capture: true })
      document.removeEventListener('visibilitychange', noteVisibility)
      clearInterval(timer)
    }
  }, [enabled])
}
