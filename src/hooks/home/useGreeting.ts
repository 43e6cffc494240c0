import { useSyncExternalStore } from 'react'
import { greetingAt } from '@/lib/home/greeting'

const MINUTE_MS = 60_000

/** Browsers hold the timers of a hidden page back: it is also right when somebody looks at it again. */
function subscribe(onChange: () => void) {
  const timer = setInterval(onChange, MINUTE_MS)
  document.addEventListener('visibilitychange', onChange)
  return () => {
    clearInterval(timer)
    document.removeEventListener('visibilitychange', onChange)
  }
}

/** "Good morning": it follows the time of day, as the page may stay open for days. */
export const useGreeting = () => useSyncExternalStore(subscribe, () => greetingAt(new Date().getHours()))
