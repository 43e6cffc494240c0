import { useMemo, useState } from 'react'
import { useDebounced } from '@/hooks/useDebounced'
import type { ChatMessage } from '@/lib/chat/records'
import { messageMatchesSearch, normalizeSearchQuery } from '@/lib/chat/search'

const SHORTEST_QUERY = 2

/** The search inside one thread: what matches, and the hit it stands at. It begins at the newest. */
export function useThreadSearch(messages: readonly ChatMessage[]) {
  const [isOpen, setIsOpen] = useState(false)
  const [text, setText] = useState('')
  const normalized = useDebounced(normalizeSearchQuery(text))
  const query = isOpen && normalized.length >= SHORTEST_QUERY ? normalized : ''
  const matches = useMemo(
    () => (query ? messages.filter((message) => messageMatchesSearch(message, query)).map(({ id }) => id) : []),
    [messages, query],
  )

  // The hit stays where it is while messages come in, and starts anew with another query.
  const [chosen, setChosen] = useState<{ query: string; id: string | null }>({ query: '', id: null })
  const isStillThere = chosen.query === query && chosen.id !== null && matches.includes(chosen.id)
  const activeId = isStillThere ? chosen.id : (matches.at(-1) ?? null)
  if (chosen.query !== query || chosen.id !== activeId) setChosen({ query, id: activeId })

  const position = activeId === null ? -1 : matches.indexOf(activeId)
  const moveBy = (step: number) => {
    const next = position < 0 ? undefined : matches[position + step]
    if (next) setChosen({ query, id: next })
  }

  const withoutTranscript = messages.filter((one) => one.attachment_type === 'voice' && !one.transcript).length

  return {
    isOpen,
    text,
    setText,
    query,
    activeId,
    count: matches.length,
    /** Voice notes that can't be searched. */
    withoutTranscript,
    /** Place of the active hit among all, from 0; -1 without one. */
    position,
    toOlder: () => moveBy(-1),
    toNewer: () => moveBy(1),
    open: () => setIsOpen(true),
    close: () => {
      setIsOpen(false)
      setText('')
    },
  }
}

export type ThreadSearch = ReturnType<typeof useThreadSearch>
