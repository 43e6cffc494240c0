import { createContext, useContext } from 'react'
import { toTenth } from '@/lib/base/numbers'
import { readStored, store } from '@/lib/core/browserStorage'
import { parseSplitChatWidth, type SplitChatOrigin } from '@/lib/core/splitChat'

interface SplitChat {
  clientId: string
  from: SplitChatOrigin
  closeChat: () => void
  closeProfile: () => void
}

/** Null while no chat stands beside the page. */
export const SplitChatContext = createContext<SplitChat | null>(null)

/** How a page knows that its client's chat is already open beside it. */
export const useSplitChat = () => useContext(SplitChatContext)

export const splitChatWidthKey = (userId?: string | number | null) => `client-split-pct:${userId ?? 'anon'}`

type UserId = string | number | null | undefined

export const readSplitChatWidth = (userId: UserId, fallback: number) =>
  parseSplitChatWidth(readStored(splitChatWidthKey(userId)), fallback)

export const saveSplitChatWidth = (userId: UserId, percent: number) => {
  store(splitChatWidthKey(userId), String(toTenth(percent)))
}
