import { createContext, useContext } from 'react'

interface ChatSearch {
  /** Folded as texts are when they are searched; empty for none. */
  query: string
  /** The message that the search stands at. */
  activeId: string | null
}

export const ChatSearchContext = createContext<ChatSearch>({ query: '', activeId: null })

/** What is searched for in the thread around; nothing outside of one. */
export const useChatSearch = () => useContext(ChatSearchContext)
