import { useEffect } from 'react'

/** Has the browser ask before the page is closed or reloaded while `wouldLoseWork` returns true. */
export function useUnloadPrompt(wouldLoseWork: () => boolean) {
  useEffect(() => {
    const askFirst = (event: BeforeUnloadEvent) => {
      if (!wouldLoseWork()) return
      event.preventDefault()
      event.returnValue = ''
    }
    window.addEventListener('beforeunload', askFirst)
    return () => window.removeEventListener('beforeunload', askFirst)
  }, [wouldLoseWork])
}
