import { useEffect, useMemo } from 'react'
import { useAuth } from './core/useAuth'
import { toast } from './toast'
import { useLatest } from './useLatest'

interface UnfinishedWork<T> {
  /** Names the work among everything that this person may have open in the tab. */
  name: string
  /** Whether `unsaved` can tell. Until then, what was found stays kept: loading may fail. */
  isReady: boolean
  /** What would be lost if the page were gone now; null when all is saved. */
  unsaved: () => T | null
}

/**
 * Keeps unsaved work through the end of a page that nobody could be asked about: phones drop pages in the background
 * from memory, and sessions run out. It is kept with the tab. Answers what was found when the page opened.
 */
export function useUnfinishedWork<T>({ name, isReady, unsaved }: UnfinishedWork<T>): T | null {
  const key = `unfinished:${useAuth().user?.id}:${name}`
  const found = useMemo(() => read<T>(key), [key])
  const work = useLatest(unsaved)

  useEffect(() => {
    if (!isReady) return
    const keep = ({ type }: Event) => {
      const isGoing = type === 'pagehide' || document.visibilityState === 'hidden'
      write(key, isGoing ? work.current() : null)
    }
    const forget = () => write(key, null)
    forget()
    document.addEventListener('visibilitychange', keep)
    window.addEventListener('pagehide', keep)
    return () => {
      document.removeEventListener('visibilitychange', keep)
      window.removeEventListener('pagehide', keep)
      // Left within the application, where people are asked first.
      forget()
    }
  }, [key, isReady, work])

  // A save may end while the page is in the background: what it stored is no longer unfinished.
  useEffect(() => {
    if (isReady && document.visibilityState === 'hidden') write(key, unsaved())
  })

  return found
}

export const reportRestored = () =>
  toast({ title: 'Your unsaved changes are back', description: 'This page was closed before they were saved.' })

function read<T>(key: string): T | null {
  try {
    return JSON.parse(sessionStorage.getItem(key) ?? 'null')
  } catch {
    return null
  }
}

function write(key: string, work: unknown) {
  try {
    if (work === null) sessionStorage.removeItem(key)
    else sessionStorage.setItem(key, JSON.stringify(work))
  } catch {
    // Storage is full or switched off: the work lasts as long as the page.
  }
}
