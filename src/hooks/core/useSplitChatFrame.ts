import { useEffect, useEffectEvent, useMemo, useRef, useState } from 'react'
import { type Location, useLocation, useNavigate } from 'react-router'
import { useIsWideScreen } from '@/hooks/layout'
import {
  messagesStateFrom,
  type OpenSplitChat,
  type PageLocation,
  splitChatAt,
  urlWithChat,
  urlWithoutChat,
} from '@/lib/core/splitChat'

/** Which client's chat stands beside the page, and the ways to close it. For the shell; pages use `useSplitChat`. */
export function useSplitChatFrame() {
  const location = useLocation()
  const navigate = useNavigate()
  const split = useSplitAt(location)
  const shownConversation = useRef<string | null>(null)

  const splitChat = useMemo(() => {
    if (!split) return null
    const replaceUrl = ({ pathname, search, state }: PageLocation) =>
      navigate({ pathname, search, hash: location.hash }, { replace: true, state })
    return {
      clientId: split.clientId,
      from: split.from,
      closeChat: () => replaceUrl(urlWithoutChat(location)),
      closeProfile: () => navigate('/messages', { state: messagesStateFrom(location, shownConversation.current) }),
      /** Writes a chat that came along from another client's page into the URL. */
      keepInUrl: () => replaceUrl(urlWithChat(location, split.from)),
    }
  }, [split, location, navigate])

  const isCarriedOver = split?.carriedOver ?? false
  const keepInUrl = useEffectEvent(() => splitChat?.keepInUrl())
  useEffect(() => {
    if (isCarriedOver) keepInUrl()
  }, [isCarriedOver])

  useEscape(splitChat && (splitChat.from === 'messages' ? splitChat.closeProfile : splitChat.closeChat))

  const noteConversation = (conversationId: string) => {
    shownConversation.current = conversationId
  }
  return { splitChat, noteConversation }
}

/** The split of this URL. Which one was open at the URL before decides too, so it is kept with the URL. */
function useSplitAt(location: Location): OpenSplitChat | null {
  const isWide = useIsWideScreen()
  const [seen, setSeen] = useState(() => ({ location, isWide, split: splitChatAt(location, isWide, null) }))
  if (seen.location === location && seen.isWide === isWide) return seen.split
  const split = splitChatAt(location, isWide, seen.split)
  setSeen({ location, isWide, split })
  return split
}

const TEXT_FIELD = 'input, textarea, select, [contenteditable]:not([contenteditable="false"])'
const FLOATING = '[role="dialog"], [role="alertdialog"], [role="menu"], [role="listbox"], [data-floating]'

/** Runs on Escape unless the key belongs to a field or to something that floats above the page. */
function useEscape(onEscape: (() => void) | null) {
  const handleKeyDown = useEffectEvent((event: KeyboardEvent) => {
    if (event.key !== 'Escape' || event.defaultPrevented) return
    if (event.target instanceof Element && event.target.closest(TEXT_FIELD)) return
    if (isAnythingFloating()) return
    event.preventDefault()
    event.stopPropagation()
    onEscape?.()
  })
  const isListening = onEscape !== null
  useEffect(() => {
    if (!isListening) return
    const listener = (event: KeyboardEvent) => handleKeyDown(event)
    window.addEventListener('keydown', listener, { capture: true })
    return () => window.removeEventListener('keydown', listener, { capture: true })
  }, [isListening])
}

/** What is merely mounted, waiting to be opened, doesn't count. */
const isAnythingFloating = () =>
  [...document.querySelectorAll(FLOATING)].some(
    (element) => element.getAttribute('data-state') !== 'closed' && (element.checkVisibility?.() ?? true),
  )
