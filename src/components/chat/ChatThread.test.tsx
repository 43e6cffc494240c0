// @vitest-environment jsdom
import { QueryClientProvider } from '@tanstack/react-query'
import { cleanup, render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { createMemoryRouter, RouterProvider } from 'react-router'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { ChatMessage, ConversationRow } from '@/lib/chat/records'
import { queryClient } from '@/lib/core/cache'
import { ChatThread } from './ChatThread'

/**
 * vi.mock calls are moved above the imports, so their factories can use only what vi.hoisted has
 * created before. Both objects stay reachable here: tests read the toast calls and switch the
 * viewer's role.
 */
const { toast, viewer } = vi.hoisted(() => ({
  toast: { error: vi.fn(), info: vi.fn(), success: vi.fn() },
  viewer: { isClient: false },
}))
vi.mock('@/hooks/toast', () => ({ toast }))
// The viewer is spread on each call, so setting viewer.isClient before rendering is enough to
// change the role.
vi.mock('@/hooks/core/useOrg', () => ({ useOrg: () => ({ currentOrg: { id: 'org' }, ...viewer }) }))
vi.mock('@/hooks/core/useAuth', () => ({ useAuth: () => ({ user: { id: 7 } }) }))

const conversation = {
  id: 'c1',
  org_id: 'org',
  type: 'direct',
  client_id: 'anna',
  client: { full_name: 'Anna Berg', avatar_url: null, email: null },
  last_message: null,
} satisfies ConversationRow

/** What the server holds, and every message that it was sent, also those whose response got lost. */
let stored: Partial<ChatMessage>[]
/**
 * Repeated sends are all kept here, whereas stored holds a message once per id. Comparing the two
 * tells a retry from a duplicate.
 */
let posts: Partial<ChatMessage>[]
/**
 * While 'hanging', each request waits and can only end in failure. With 'answers get lost' the
 * server keeps the message, but the sender sees a network error.
 */
let connection: 'up' | 'hanging' | 'answers get lost'
/**
 * Set by the fake fetch when a request hangs, so it can't be called earlier; each further hanging
 * request replaces it.
 */
let cutConnection: () => void
/**
 * Exists only once the reaction request has arrived; calling it releases the answer with status
 * 500.
 */
let refuseReaction: () => void
let listFails: boolean
let isReplySent: boolean
let sentDrafts: string[]

beforeEach(() => {
  stored = []
  posts = []
  connection = 'up'
  listFails = false
  isReplySent = false
  sentDrafts = []
  viewer.isClient = false
  // jsdom has no object URLs, so both functions are replaced for the photo preview.
  URL.createObjectURL = () => 'blob:photo'
  URL.revokeObjectURL = () => {}
  // Plays the server. The branches are tried from top to bottom, and a request that none of them
  // knows is answered with null data.
  vi.stubGlobal('fetch', async (address: string, { method, body }: RequestInit = {}) => {
    if (connection === 'hanging') {
      // This promise has no way to resolve, so nothing below it runs for a hanging request.
      await new Promise((_, reject) => {
        cutConnection = () => reject(new TypeError('Failed to fetch'))
      })
    }
    const answer = (data: unknown) => Response.json({ success: true, data })
    if (address.includes('/media/upload')) {
      return answer({ path: 'p', url: '/files/p', original_name: 'a.png', mime_type: 'image/png', size: 5 })
    }
    if (method === 'POST' && address.endsWith('/chat-messages')) {
      const message = JSON.parse(String(body))
      posts.push(message)
      // The id comes from the sender, so a second post of the same message adds nothing and is
      // answered with the row from the first.
      if (!stored.some(({ id }) => id === message.id)) {
        stored = [...stored, { ...message, created_at: new Date().toISOString() }]
      }
      // Comes after storing on purpose: the message has arrived although its sender must take it
      // for failed.
      if (connection === 'answers get lost') throw new TypeError('Failed to fetch')
      return answer(stored.find(({ id }) => id === message.id))
    }
    if (address.endsWith('/check-ins/check-in/done')) {
      isReplySent = true
      sentDrafts = JSON.parse(String(body)).draft_ids
    }
    if (address.endsWith('/reactions')) {
      // Holds the answer back, so that a test can let other things happen while the reaction is
      // still under way.
      await new Promise<void>((resolve) => {
        refuseReaction = resolve
      })
      return new Response('', { status: 500 })
    }
    if (address.includes('/clients/anna')) return answer({ id: 'anna', messaging_mode: 'one_way' })
    if (address.includes('/messages')) return listFails ? new Response('', { status: 500 }) : answer(stored)
    return answer(null)
  })
})
// Unmounts first, then empties what outlives a component: the shared query cache and local
// storage, where unsent messages are kept. Otherwise one test's leftovers would show up in the
// next.
afterEach(() => {
  cleanup()
  queryClient.clear()
  localStorage.clear()
  vi.clearAllMocks()
})

/**
 * Can be called again within a test to reopen the chat. The query cache is shared between the
 * calls, so a test that wants a fresh load has to clear it itself.
 */
function open(replyTo?: string) {
  const element = <ChatThread conversation={conversation} replyTo={replyTo} />
  return render(
    <QueryClientProvider client={queryClient}>
      <RouterProvider router={createMemoryRouter([{ path: '*', element }])} />
    </QueryClientProvider>,
  )
}
/**
 * Waits for the field to appear, and looks it up anew each time because reopening creates another
 * element.
 */
const field = () => screen.findByRole<HTMLTextAreaElement>('textbox', { name: 'Message' })
const bodies = () => stored.map(({ body }) => body)

test('a message that could not be sent survives closing the chat, and goes out once', async () => {
  const { unmount } = open()
  await screen.findByText(/No messages yet/)
  connection = 'answers get lost'
  // Enter sends 'First'; 'half' stays in the field as a draft. Both have to survive the unmount.
  await userEvent.type(await field(), 'First{Enter}half')
  await screen.findByText('Not sent')
  unmount()

  connection = 'up'
  queryClient.clear()
  // Forgets the message on the server too. If the list still held it, the reopened chat would
  // recognise it and there would be nothing left to try again.
  stored = []
  open()
  expect((await field()).value).toBe('half')
  await waitFor(() => expect(screen.queryByText('Loading messages...')).toBeNull())
  await userEvent.click(await screen.findByRole('button', { name: 'Try again' }))
  await waitFor(() => expect(screen.queryByText('Not sent')).toBeNull())
  expect(screen.getAllByText('First')).toHaveLength(1)
  // Two posts with one id: the retry reuses the id of the first attempt, which is what lets the
  // server tell that it is the same message.
  expect(posts.map(({ id }) => id)).toEqual([posts[0]!.id, posts[0]!.id])
  expect(Object.keys(localStorage).filter((key) => key.startsWith('chat-unsent'))).toEqual([])
})

test('a message whose answer got lost is known by the next list, and shown once', async () => {
  open()
  await screen.findByText(/No messages yet/)
  connection = 'answers get lost'
  await userEvent.type(await field(), 'Only once{Enter}')
  await screen.findByText('Not sent')
  connection = 'up'
  // Only loads the list again. The failed mark has to go because the message turns up there,
  // without a second post.
  await queryClient.invalidateQueries()
  await waitFor(() => expect(screen.queryByText('Not sent')).toBeNull())
  expect(screen.getAllByText('Only once')).toHaveLength(1)
})

test('a failure is told elsewhere when the chat has been closed meanwhile', async () => {
  const { unmount } = open()
  await screen.findByText(/No messages yet/)
  connection = 'hanging'
  await userEvent.type(await field(), 'Bye{Enter}')
  await screen.findByText('Sending…')
  // Must come before the connection is cut, so that the failure meets a chat that is no longer on
  // screen.
  unmount()
  cutConnection()
  await waitFor(() => expect(toast.error).toHaveBeenCalled())
  connection = 'up'
  // The toast's second argument carries the action; its click has to send the message even though
  // the chat is gone.
  toast.error.mock.lastCall![1].action.onClick()
  await waitFor(() => expect(bodies()).toEqual(['Bye']))
})

test('texts leave in order, each once, and a photo leaves what was typed alone', async () => {
  const { container } = open()
  // The blank text before the first Enter sends nothing, Shift+Enter breaks the line, and both
  // Enter and Control+Enter send. That leaves two messages, with 'rest' still in the field.
  await userEvent.type(
    await field(),
    '  {Enter}One{Shift>}{Enter}{/Shift}line{Enter}Two{Control>}{Enter}{/Control}rest',
  )
  await waitFor(() => expect(bodies()).toEqual(['One\nline', 'Two']))
  await userEvent.upload(
    container.querySelector<HTMLInputElement>('[data-type="image"]')!,
    new File(['GIF89a'], 'a.png', { type: 'image/png' }),
  )
  // The third post is the photo: it has no body, and its size of 5 comes from the upload's answer.
  await waitFor(() => expect(posts[2]).toMatchObject({ body: null, attachment_type: 'image', attachment_size: 5 }))
  expect(posts[0]).not.toHaveProperty('attachment_size')
  expect((await field()).value).toBe('rest')
})

test('a reply does not go out without what is still being written', async () => {
  const draft = { id: '1', body: 'Good week', sender_type: 'coach', created_at: '2026-01-01T10:00:00Z' }
  stored = [{ ...draft, form_submission_id: 'check-in', delivery_status: 'draft' }] as never
  open('check-in')
  await screen.findByText('Good week')
  await userEvent.type(await field(), 'And one more thing')
  await userEvent.click(screen.getByRole('button', { name: 'Done' }))
  // With text still in the field, 'Done' only brings up a notice.
  expect(toast.info).toHaveBeenCalled()
  await userEvent.clear(await field())
  // Emptying the field doesn't send the reply by itself; it takes the second click.
  expect(isReplySent).toBe(false)
  await userEvent.click(screen.getByRole('button', { name: 'Done' }))
  await waitFor(() => expect(isReplySent).toBe(true))
})

test("a colleague's half of a reply goes along only when it is ticked", async () => {
  const draft = { sender_type: 'coach', form_submission_id: 'check-in', delivery_status: 'draft' }
  stored = [
    { ...draft, id: '1', body: 'Good week', created_at: '2026-01-01T10:00:00Z' },
    { ...draft, id: '2', body: 'About your kn', created_at: '2026-01-01T10:01:00Z', drafted_by: 'Tom' },
  ] as never
  // The fake server leaves the drafts untouched when a reply is done, so both rounds start alike.
  // The unticked one goes first: its ['1'] can't satisfy the second expectation by accident.
  for (const [withTheirs, sent] of [
    [false, ['1']],
    [true, ['1', '2']],
  ] as const) {
    const { unmount } = open('check-in')
    await screen.findByText('Good week')
    await userEvent.click(screen.getByRole('button', { name: 'Done' }))
    if (withTheirs) await userEvent.click(await screen.findByRole('checkbox'))
    await userEvent.click(await screen.findByRole('button', { name: 'Send' }))
    await waitFor(() => expect(sentDrafts).toEqual(sent))
    unmount()
  }
})

test('"/" leads to the message field, but stays a character where somebody types', async () => {
  open()
  const message = await field()
  // Nothing has the focus yet, so the key moves it to the field without leaving a slash there.
  await userEvent.keyboard('/')
  expect(document.activeElement).toBe(message)
  expect(message.value).toBe('')
  await userEvent.click(screen.getByRole('button', { name: 'Search this chat' }))
  const search = screen.getByRole<HTMLInputElement>('textbox', { name: 'Search messages and voice notes' })
  await userEvent.type(search, 'a/b')
  expect(search.value).toBe('a/b')
})

test('the search starts at the newest hit and stays at its hit while messages come in', async () => {
  // The id doubles as the day of the month, which puts the messages in the order of their ids.
  const at = (id: string, body: string) => ({ id, body, sender_type: 'client', created_at: `2026-01-0${id}T10:00:00Z` })
  // 'squat' occurs in the first, third and fourth message whatever the case, and not in 'Rest',
  // hence the three hits expected below.
  stored = [at('1', 'Squat'), at('2', 'Rest'), at('3', 'squats'), at('4', 'Σquat squat')] as never
  open()
  await screen.findByText('Rest')
  await userEvent.click(screen.getByRole('button', { name: 'Search this chat' }))
  const search = screen.getByRole('textbox', { name: 'Search messages and voice notes' })
  await userEvent.type(search, 's')
  // A single letter brings up neither a count nor the text about no matches.
  expect(screen.queryByText(/ of |No matches/)).toBeNull()
  await userEvent.type(search, 'quat')
  expect(await screen.findByText('3 of 3')).toBeTruthy()
  stored = [...stored, at('5', 'squat again')] as never
  await queryClient.invalidateQueries()
  // The new message is a fourth hit, but the position stays at 3 instead of jumping to the newest.
  expect(await screen.findByText('3 of 4')).toBeTruthy()
  await userEvent.type(search, '{Enter}')
  expect(screen.getByText('2 of 4')).toBeTruthy()
  // Enter went to an older hit, from 3 to 2; Shift+Enter goes the other way. Three presses lead
  // from 2 to 3 to 4 and then stay at 4, so the search doesn't wrap round.
  await userEvent.type(search, '{Shift>}{Enter}{Enter}{Enter}{/Shift}')
  expect(screen.getByText('4 of 4')).toBeTruthy()
  await userEvent.type(search, '{Escape}')
  expect(screen.queryByText('4 of 4')).toBeNull()
})

test('a thread that could not be loaded does not read as empty', async () => {
  connection = 'hanging'
  open()
  expect(await screen.findByText('Loading messages...')).toBeTruthy()
  // Sent while the list is still loading, and shown all the same.
  await userEvent.type(await field(), 'Written offline{Enter}')
  expect(await screen.findByText('Written offline')).toBeTruthy()
  cutConnection()
  // Removes the failed message, so that the second half starts with a chat that is really empty.
  await userEvent.click(await screen.findByRole('button', { name: 'Delete' }))
  cleanup()
  connection = 'up'

  listFails = true
  // By default a failed query is repeated with growing pauses, and the button for trying again
  // would come too late for findByRole.
  queryClient.setDefaultOptions({ queries: { retry: false } })
  open()
  const retry = await screen.findByRole('button', { name: 'Try again' })
  // The point of the test: a failed load must not claim that there are no messages. That text may
  // come only after the retry has succeeded.
  expect(screen.queryByText(/No messages yet/)).toBeNull()
  listFails = false
  await userEvent.click(retry)
  expect(await screen.findByText(/No messages yet/)).toBeTruthy()
})

test('a reaction that fails goes back alone: what came in meanwhile stays', async () => {
  const at = (id: string, body: string) => ({ id, body, sender_type: 'client', created_at: `2026-01-0${id}T10:00:00Z` })
  stored = [at('1', 'I did it')] as never
  open()
  await userEvent.click(await screen.findByRole('button', { name: 'React with an emoji' }))
  await userEvent.click(await screen.findByRole('button', { name: '🔥' }))
  await screen.findByRole('button', { name: '🔥 by You' })
  // The second message arrives while the reaction is still unanswered. Putting back the whole list
  // as it was before the reaction would lose that message again.
  stored = [...stored, at('2', 'And again')] as never
  await queryClient.invalidateQueries()
  await screen.findByText('And again')
  // Only now does the server refuse; the reaction has to vanish while the newer message remains.
  refuseReaction()
  await waitFor(() => expect(screen.queryByRole('button', { name: '🔥 by You' })).toBeNull())
  expect(screen.getByText('And again')).toBeTruthy()
})

test('a client sees none of the coach’s tools, and only reads where the coach wants no answers', async () => {
  viewer.isClient = true
  // Marked as seen, so that the missing 'Seen' below is due to the viewer being the client.
  // Read-only comes from the messaging_mode 'one_way' that the fake server gives for this client.
  stored = [{ id: '1', body: 'Well done', sender_type: 'coach', created_at: '2026-01-01T10:00:00Z', seen: true }]
  open()
  expect(await screen.findByText('Messages are read-only')).toBeTruthy()
  expect(await screen.findByText('Well done')).toBeTruthy()
  for (const name of ['Agent', 'Add note', 'Open Profile', 'Summarize this chat']) {
    expect(screen.queryByRole('button', { name })).toBeNull()
  }
  // It is the other side's message here.
  expect(screen.queryByText('Seen')).toBeNull()
})
