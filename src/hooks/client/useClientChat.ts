import { startTransition, useState } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { useSplitChat } from '@/hooks/core/useSplitChat'
import { useIsWideScreen } from '@/hooks/layout'
import { type PageLocation, SPLIT_CHAT_PARAM, urlWithChat, urlWithoutChat } from '@/lib/core/splitChat'
import { REPLY_TO_PARAM } from '@/lib/forms/replyLinks'

/** The chat of the client whose page is open: beside it where there is room, which the shell sees to, else in a dialog. */
export function useClientChat() {
  const location = useLocation()
  const navigate = useNavigate()
  const isWide = useIsWideScreen()
  const beside = useSplitChat()
  const params = new URLSearchParams(location.search)
  const isOpen = !isWide && params.get(SPLIT_CHAT_PARAM) === '1'
  const [wasOpen, setWasOpen] = useState(isOpen)
  if (isOpen && !wasOpen) setWasOpen(true)

  const goTo = ({ pathname, search, state }: PageLocation) =>
    startTransition(() => navigate({ pathname, search }, { replace: true, state }))
  return {
    isBeside: beside !== null,
    toggle: beside?.closeChat ?? (() => goTo(urlWithChat(location, 'profile'))),
    /** Leaves the chat alone on the screen; only where it stands beside the page. */
    closeProfile: beside?.closeProfile,
    /** Nothing until it was open once: then its code is there, and it can leave as it came. */
    dialog: wasOpen && {
      open: isOpen,
      onOpenChange: () => goTo(urlWithoutChat(location)),
      replyTo: params.get(REPLY_TO_PARAM) ?? undefined,
    },
  }
}
