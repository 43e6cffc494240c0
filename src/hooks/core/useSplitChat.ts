import { createContext, useContext } from 'react'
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

export function readSplitChatWidth(userId: string | number | null | undefined, fallback: number) {
  try {
    return parseSplitChatWidth(localStorage.getItem(splitChatWidthKey(userId)), fallback)
  } catch {
    return fallback
  }
}

export function saveSplitChatWidth(userId: string | number | null | undefined, percent: number) {
  try {
    localStorage.setItem(splitChatWidthKey(userId), String(Math.round(percent * 10) / 10))
  } catch {
    // A width that can't be kept is simply not remembered.
  }
}
