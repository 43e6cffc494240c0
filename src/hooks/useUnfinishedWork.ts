import { useEffect } from 'react'
import { readStored, readStoredJson, store, storedKeys } from '@/lib/core/browserStorage'
import { useAuth } from './core/useAuth'
import { toast } from './toast'
import { useLatest } from './useLatest'

const PREFIX = 'unfinished:'
const OFFER_MS = 30_000
/** Work that nobody has come back for must not fill the browser's storage. */
const KEPT_FOR_MS = 14 * 24 * 60 * 60 * 1000

interface UnfinishedWork<T> {
  /** Names the work among everything that this person may have open. */
  name: string
  /** Whether the editor shows what is stored. Until then, what was kept stays kept: loading may fail. */
  isReady: boolean
  /** What would be lost if the page were gone now; null when all is saved. */
  unsaved: () => T | null
  /** Whether the editor shows this already, because a save got through after all. */
  isShown: (work: T) => boolean
  /** Puts it into the editor as an edit, so that an undo takes it back. */
  restore: (work: T) => void
}

interface Kept<T> {
  keptAt: number
  work: T
}

/**
 * Keeps unsaved work through the end of a page: phones drop pages from memory and close tabs without a question, and
 * sessions run out. The same tab gets it back by itself. Any other is offered it, since the first may still be open.
 */
export function useUnfinishedWork<T>({ name, isReady, ...handlers }: UnfinishedWork<T>) {
  const key = `${PREFIX}${useAuth().user?.id}:${name}`
  const editor = useLatest(handlers)

  useEffect(() => {
    if (!isReady) return
    const own = readStoredJson<Kept<T>>(key, 'sessionStorage')
    keep(key, null)
    forgetOldWork()
    const work = (own ?? readStoredJson<Kept<T>>(key))?.work
    if (!work || editor.current.isShown(work)) return
    if (!own) return offer(key, () => editor.current.restore(work))
    editor.current.restore(work)
    toast.success('Your unsaved changes are back', { description: 'This page was closed before they were saved.' })
  }, [key, isReady, editor])

  useEffect(() => {
    if (!isReady) return
    const keepIfGoing = ({ type }: Event) => {
      const isGoing = type === 'pagehide' || document.visibilityState === 'hidden'
      keep(key, isGoing ? editor.current.unsaved() : null)
    }
    document.addEventListener('visibilitychange', keepIfGoing)
    window.addEventListener('pagehide', keepIfGoing)
    return () => {
      document.removeEventListener('visibilitychange', keepIfGoing)
      window.removeEventListener('pagehide', keepIfGoing)
      // Left within the application, where people are asked first.
      keep(key, null)
    }
  }, [key, isReady, editor])

  // A save may end while the page is in the background: what it stored is no longer unfinished.
  useEffect(() => {
    if (isReady && document.visibilityState === 'hidden') keep(key, handlers.unsaved())
  })
}

/** One copy stays with the tab and one outlives it. The second is this tab's to remove only while both are the same. */
function keep(key: string, work: unknown) {
  const text = work === null ? null : JSON.stringify({ keptAt: Date.now(), work })
  if (text || readStored(key) === readStored(key, 'sessionStorage')) store(key, text)
  store(key, text, 'sessionStorage')
}

/** Work that was taken, or passed over for as long as the offer stood, is not offered again. Answers how to withdraw. */
function offer(key: string, restore: () => void) {
  const offered = readStored(key)
  const forget = () => readStored(key) === offered && store(key, null)
  // In a tab in the background nobody has seen the offer.
  const passedOver = setTimeout(() => document.visibilityState === 'visible' && forget(), OFFER_MS)
  const message = toast.info('Unsaved changes found', {
    description: 'They were left in another tab, or in one that was closed.',
    duration: OFFER_MS,
    action: {
      label: 'Bring back',
      onClick: () => {
        restore()
        forget()
      },
    },
  })
  return () => {
    clearTimeout(passedOver)
    toast.dismiss(message)
  }
}

function forgetOldWork() {
  for (const key of storedKeys().filter((one) => one.startsWith(PREFIX))) {
    if (Date.now() - (readStoredJson<Kept<unknown>>(key)?.keptAt ?? 0) > KEPT_FOR_MS) store(key, null)
  }
}
