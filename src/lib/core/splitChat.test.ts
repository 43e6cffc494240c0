/*
 * Pins down the rules of the split chat as pure functions: locations, the previous split and
 * pointer positions go in, and plain values are compared, without a router or a rendered page.
 * Where a rule depends on what came before, the result of one `splitChatAt` call is handed to the
 * next as `previous`, so the order of those calls is part of the test.
 */
import { describe, expect, it } from 'vitest'
import {
  messagesStateFrom,
  parseSplitChatWidth,
  splitChatAt,
  splitChatWidthAt,
  urlWithChat,
  urlWithoutChat,
} from './splitChat'

/**
 * The host only lets `URL` parse a relative path; it is dropped again.
 */
const at = (url: string, state: unknown = null) => {
  const { pathname, search } = new URL(url, 'http://site')
  return { pathname, search, state }
}

describe('the chat beside a client', () => {
  const beside = (clientId: string) => ({ clientId, from: 'messages' as const, carriedOver: false })

  it('opens where the URL asks for it, on a wide screen', () => {
    expect(splitChatAt(at('/clients/a?chat=1'), true, null)).toEqual({
      clientId: 'a',
      from: 'profile',
      carriedOver: false,
    })
    expect(splitChatAt(at('/clients/a?chat=1'), false, null)).toBeNull()
    expect(splitChatAt(at('/clients?chat=1'), true, null)).toBeNull()
  })

  it('follows the coach from one client to the next, but not past another page or after closing it', () => {
    const toNext = splitChatAt(at('/clients/b'), true, beside('a'))
    expect(toNext).toEqual({ clientId: 'b', from: 'messages', carriedOver: true })
    // Same client as `previous` and no `chat=1` reads as closed. So a carried-over split lasts
    // only if the URL is given the parameter before the next evaluation.
    const closedOnB = splitChatAt(at('/clients/b'), true, toNext)
    expect(closedOnB).toBeNull()
    expect(splitChatAt(at('/clients/c'), true, closedOnB)).toBeNull()
    // The list has no client id, so this gives null and nothing is left to carry on to b.
    const atList = splitChatAt(at('/clients'), true, beside('a'))
    expect(splitChatAt(at('/clients/b'), true, atList)).toBeNull()
  })

  it('keeps the rest of the URL and of the history entry when it opens and closes', () => {
    const state = { backTo: { type: 'messages', conversationId: 'c7' } }
    const open = urlWithChat(at('/clients/a?tab=training', state), 'messages')
    expect(open).toEqual(at('/clients/a?tab=training&chat=1', { ...state, splitFrom: 'messages' }))
    expect(urlWithoutChat(open)).toEqual(at('/clients/a?tab=training', state))
    // Only `search` is compared, since a null state comes back as an empty object.
    expect(urlWithoutChat(at('/clients/a?chat=1')).search).toBe('')
  })

  it('returns to the thread that was shown, else to the one the coach came from', () => {
    const from = at('/clients/a', { backTo: { conversationId: 'c7' } })
    expect(messagesStateFrom(from, 'c9')).toEqual({ conversationId: 'c9' })
    expect(messagesStateFrom(from, null)).toEqual({ conversationId: 'c7' })
    expect(messagesStateFrom(at('/clients/a'), null)).toBeUndefined()
  })
})

it('takes only sensible stored widths', () => {
  // Both bounds count as valid; `Infinity` parses as a number but fails the upper one.
  const widths = ['15', '50', '33.3', '14.9', '50.1', '60', '', ' ', 'wide', 'Infinity', null]
  expect(widths.map((text) => parseSplitChatWidth(text, 25))).toEqual([15, 50, 33.3, 25, 25, 25, 25, 25, 25, 25, 25])
})

it('keeps a dragged width between 15 and 50 percent of the row', () => {
  const row = { left: 100, width: 1000 }
  // For 450: (450 - 100) / 1000 is 35 percent. 50 lies left of the row, giving -5, which is raised
  // to 15; 900 gives 80, cut to 50.
  expect([50, 250, 450, 900].map((x) => splitChatWidthAt(x, row))).toEqual([15, 15, 35, 50])
})
