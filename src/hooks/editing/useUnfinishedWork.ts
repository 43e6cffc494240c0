import { useEffect, useState } from 'react'
import type { Storable } from '@/lib/core/browserStorage'
import { toast } from '../toast'
import { useLatest } from '../useLatest'
import { discardExpiredWork, discardLeftWork, type LeftWork, type UnfinishedWork } from './unfinishedWork'

interface UnfinishedWorkSettings<Work> {
  /** Whether the editor shows what is stored. Until then left work stays where it is: loading may fail. */
  isReady: boolean
  /** Whether the editor shows this already, because a save got through after all. */
  isShown: (work: Work) => boolean
  restore: (work: Work) => void
}

export interface WorkOffer {
  key: string
  name?: string
  keptAt: number
  restore: () => void
  discard: () => void
}

const NONE: WorkOffer[] = []

/** A phone may drop a page in the second in which it saves: what comes back may be stored, and would be there twice. */
export const tellWorkIsBack = () =>
  void toast.info('Your unsaved changes are back', {
    description: 'This page was closed before they were saved, or while they were. Look first whether they are there.',
  })

/** A part of `useRecordEditor`. A reloaded tab gets its own work back by itself; work of closed tabs is offered. */
export function useUnfinishedWork<Work extends { name?: string } & Storable<Work>>(
  unfinished: UnfinishedWork<Work>,
  { isReady, ...handlers }: UnfinishedWorkSettings<Work>,
) {
  const editor = useLatest(handlers)
  const [offers, setOffers] = useState(NONE)

  useEffect(() => {
    // Phones drop a page in the background without any further event.
    document.addEventListener('visibilitychange', unfinished.write)
    window.addEventListener('pagehide', unfinished.write)
    return () => {
      document.removeEventListener('visibilitychange', unfinished.write)
      window.removeEventListener('pagehide', unfinished.write)
      unfinished.close()
    }
  }, [unfinished])

  useEffect(() => {
    if (!isReady) return
    let isWanted = true
    const isMissing = (left: LeftWork<Work>) => {
      const isShown = editor.current.isShown(left.work)
      if (isShown) discardLeftWork(left)
      return !isShown
    }
    const restore = (left: LeftWork<Work>) => {
      unfinished.takeOver(left)
      editor.current.restore(left.work)
      setOffers(NONE)
    }
    const offerOf = (left: LeftWork<Work>): WorkOffer => ({
      key: left.key,
      name: left.work.name,
      keptAt: left.keptAt,
      restore: () => restore(left),
      discard: () => {
        discardLeftWork(left)
        setOffers((all) => all.filter(({ key }) => key !== left.key))
      },
    })

    discardExpiredWork()
    // An editor that opened with content of its own, such as a plan just built, keeps it and offers the older work.
    const own = unfinished.current() === undefined ? unfinished.leftByThisTab() : undefined
    if (own && isMissing(own)) {
      restore(own)
      tellWorkIsBack()
    } else {
      void unfinished.leftByAnyTab().then((all) => {
        if (isWanted && all.length > 0) setOffers(all.filter(isMissing).map(offerOf))
      })
    }
    return () => {
      isWanted = false
      setOffers(NONE)
    }
  }, [unfinished, isReady, editor])

  /** `postponeOffers` leaves the work where it is: it is offered again the next time. */
  return { offers, postponeOffers: () => setOffers(NONE) }
}
