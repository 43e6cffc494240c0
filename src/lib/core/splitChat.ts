import { clientPath } from '@/lib/client/links'

/** The chat that stands beside a client's page on a wide screen: when it is open, and for whom. */

export const SPLIT_CHAT_PARAM = 'chat'

export const profileChatLink = (clientId: string) => `${clientPath(clientId)}?${SPLIT_CHAT_PARAM}=1`

/** Where the split was opened, which is where closing it leads back to. */
export type SplitChatOrigin = 'profile' | 'messages'

export interface OpenSplitChat {
  clientId: string
  from: SplitChatOrigin
  /** Taken along from another client's page: the URL doesn't ask for it yet. */
  carriedOver: boolean
}

export interface PageLocation {
  pathname: string
  search: string
  state: unknown
}

/** `previous` is the split that was open until this URL came: it follows the coach to the next client's page. */
export function splitChatAt(
  location: PageLocation,
  isWideScreen: boolean,
  previous: OpenSplitChat | null,
): OpenSplitChat | null {
  const clientId = clientIdIn(location.pathname)
  if (!isWideScreen || !clientId) return null
  const isRequested = new URLSearchParams(location.search).get(SPLIT_CHAT_PARAM) === '1'
  const carriedOver = !isRequested && previous !== null && previous.clientId !== clientId
  if (!isRequested && !carriedOver) return null
  const from = navigationState(location).splitFrom
  const carriedFrom = carriedOver ? previous?.from : undefined
  return { clientId, from: isOrigin(from) ? from : (carriedFrom ?? 'profile'), carriedOver }
}

function clientIdIn(pathname: string) {
  const id = /^\/clients\/([^/]+)\/?$/.exec(pathname)?.[1]
  if (!id) return null
  try {
    return decodeURIComponent(id)
  } catch {
    return null
  }
}

const isOrigin = (value: unknown): value is SplitChatOrigin => value === 'profile' || value === 'messages'

/** What pages put into the history entry besides the URL. */
interface NavigationState {
  splitFrom?: unknown
  backTo?: { conversationId?: string }
}

const navigationState = ({ state }: Pick<PageLocation, 'state'>): NavigationState =>
  typeof state === 'object' && state !== null ? state : {}

/** The same URL, now asking for the chat, as the carried-over split does. */
export function urlWithChat(location: PageLocation, from: SplitChatOrigin): PageLocation {
  const query = new URLSearchParams(location.search)
  query.set(SPLIT_CHAT_PARAM, '1')
  return { ...location, search: searchText(query), state: { ...navigationState(location), splitFrom: from } }
}

export function urlWithoutChat(location: PageLocation): PageLocation {
  const query = new URLSearchParams(location.search)
  query.delete(SPLIT_CHAT_PARAM)
  const { splitFrom: _, ...state } = navigationState(location)
  return { ...location, search: searchText(query), state }
}

const searchText = (query: URLSearchParams) => (query.size > 0 ? `?${query}` : '')

/** The way back from a client's page: to the thread beside it, else to the one it was opened from. */
export function messagesStateFrom(location: Pick<PageLocation, 'state'>, shownConversationId: string | null = null) {
  const conversationId = shownConversationId ?? navigationState(location).backTo?.conversationId
  return conversationId ? { conversationId } : undefined
}

/** The chat's share of the row, in percent. */
export const SPLIT_CHAT_RANGE = { min: 15, max: 50 }
export const DEFAULT_SPLIT_CHAT_PCT = 25

export const splitChatWidthAt = (pointerX: number, row: { left: number; width: number }) =>
  Math.min(SPLIT_CHAT_RANGE.max, Math.max(SPLIT_CHAT_RANGE.min, ((pointerX - row.left) / row.width) * 100))

/** A stored width; anything that isn't one gives the fallback. */
export function parseSplitChatWidth(text: string | null, fallback: number) {
  const percent = text?.trim() ? Number(text) : Number.NaN
  return percent >= SPLIT_CHAT_RANGE.min && percent <= SPLIT_CHAT_RANGE.max ? percent : fallback
}
