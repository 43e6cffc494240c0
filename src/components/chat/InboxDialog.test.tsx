// @vitest-environment jsdom
import { QueryClientProvider } from '@tanstack/react-query'
import { cleanup, render, screen, waitFor } from '@testing-library/react'
import { createContext, use } from 'react'
import { createMemoryRouter, RouterProvider } from 'react-router'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { queryClient } from '@/lib/core/cache'
import { InboxDialog } from './InboxDialog'
import { SplitChatPanel } from './SplitChatPanel'

/**
 * Vitest moves vi.mock above the imports, so an object its factory uses must be created in
 * vi.hoisted to exist by then.
 */
const { toast } = vi.hoisted(() => ({ toast: { error: vi.fn() } }))
vi.mock('@/hooks/toast', () => ({ toast }))
// The viewer is on the coach's side in both tests, as isClient is false.
vi.mock('@/hooks/core/useOrg', () => ({ useOrg: () => ({ currentOrg: { id: 'org' }, isClient: false }) }))
vi.mock('@/hooks/core/useAuth', () => ({ useAuth: () => ({ user: { id: 7 } }) }))

/**
 * Records the client id of each attempt to create a conversation, failed ones included.
 */
let created: string[]
/**
 * What the stubbed server lists at the moment; a successful creation adds to it.
 */
let conversations: object[]

/**
 * The id is derived from the client, so 'anna' gives 'of anna', which the second test expects to
 * be reported.
 */
const direct = (client_id: string) => ({
  id: `of ${client_id}`,
  org_id: 'org',
  type: 'direct',
  client_id,
  client: { full_name: `Client ${client_id}` },
})

beforeEach(() => {
  created = []
  conversations = [direct('anna')]
  // Stands in for the server. Reads get the conversations or an empty list, and posts to other
  // addresses get null. A creation is recorded before the 'gone' check, so the tests can count
  // attempts that end in a 404.
  vi.stubGlobal('fetch', async (address: string, { method, body }: RequestInit = {}) => {
    if (method !== 'POST') return Response.json({ data: address.includes('/conversations?') ? conversations : [] })
    if (!address.endsWith('/conversations')) return Response.json({ data: null })
    const { client_id } = JSON.parse(String(body))
    created.push(client_id)
    if (client_id === 'gone') return Response.json({ message: 'Client not found' }, { status: 404 })
    conversations = [...conversations, direct(client_id)]
    return Response.json({ data: direct(client_id) })
  })
})
afterEach(() => {
  cleanup()
  // The query client is shared by the whole module, so conversations cached by one test would
  // otherwise be found by the next.
  queryClient.clear()
  vi.clearAllMocks()
})

/** Through a context, so that the route shows what is rendered again. */
const View = createContext<React.ReactNode>(null)
const Shown = () => use(View)
/**
 * Created once and kept across renders; only the context value changes, so rerender updates the
 * mounted view instead of starting a new one.
 */
const router = createMemoryRouter([{ path: '*', element: <Shown /> }])
const around = (view: React.ReactNode) => (
  <QueryClientProvider client={queryClient}>
    <View value={view}>
      <RouterProvider router={router} />
    </View>
  </QueryClientProvider>
)

test('a client’s conversation is made only when there is none, and tried once when that fails', async () => {
  const onOpenChange = vi.fn()
  const dialog = (clientId: string, open = true) =>
    around(<InboxDialog open={open} onOpenChange={onOpenChange} clientId={clientId} />)
  const { rerender } = render(dialog('boris', false))
  // Waiting until no query is running gives a closed dialog the time to create something by
  // mistake; an immediate check would prove little.
  await waitFor(() => expect(queryClient.isFetching()).toBe(0))
  expect(created).toEqual([])

  // 'anna' is already listed and 'boris' is not, so after both only 'boris' has been created.
  rerender(dialog('anna'))
  await screen.findByText('Client anna')
  rerender(dialog('boris'))
  await screen.findByText('Client boris')
  expect(created).toEqual(['boris'])

  rerender(dialog('gone'))
  await waitFor(() => expect(onOpenChange).toHaveBeenCalledWith(false))
  expect(toast.error).toHaveBeenCalledWith('Could not open conversation — this client was not found.')
  // Closed and opened again for the same client, the dialog shows the failure, and 'gone' still
  // appears only once among the attempts.
  rerender(dialog('gone', false))
  rerender(dialog('gone'))
  await screen.findByText('Chat unavailable')
  expect(created).toEqual(['boris', 'gone'])
})

test('beside a page the chat that cannot be opened says so and can be closed', async () => {
  const onClose = vi.fn()
  const onConversation = vi.fn()
  const panel = (clientId: string) =>
    around(<SplitChatPanel clientId={clientId} onClose={onClose} onConversation={onConversation} />)
  const { rerender } = render(panel('anna'))
  await waitFor(() => expect(onConversation).toHaveBeenCalledWith('of anna'))
  // The same mounted panel moves to another client, so the failure must replace the conversation
  // shown before.
  rerender(panel('gone'))
  await screen.findByText('Chat unavailable')
  expect(toast.error).toHaveBeenCalledWith('Could not open the conversation with this client.')
  screen.getByRole('button', { name: 'Close chat' }).click()
  expect(onClose).toHaveBeenCalled()
})
