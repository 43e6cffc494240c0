// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { createMemoryRouter, Outlet, RouterProvider } from 'react-router'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { useRailCollapse } from './useRailCollapse'
import { SidebarProvider, useFocusFold, useSidebar } from './useSidebar'
import { useSplitChatFrame } from './useSplitChatFrame'

/**
 * The listeners of all media queries made by the stub below, since jsdom has no matchMedia of its
 * own.
 */
const listeners = new Set<() => void>()

/** Resizes the window. The page may be drawn in its new width, by whatever else happens, before it hears of it. */
function resizeTo(width: number, drawnBefore = false) {
  window.innerWidth = width
  const tellMediaQueries = () => {
    for (const listener of listeners) listener()
  }
  // Its own act, so that React draws the new width before the resize event is sent.
  if (drawnBefore) act(tellMediaQueries)
  act(() => {
    window.dispatchEvent(new Event('resize'))
    tellMediaQueries()
  })
}

beforeEach(() => {
  localStorage.clear()
  listeners.clear()
  window.innerWidth = 1440
  vi.stubGlobal('matchMedia', (query: string) => ({
    // A getter, so that a query object made earlier follows the window: "(min-width: 1000px)"
    // matches at 1440 and no longer at 900. Queries of another form never match.
    get matches() {
      const [, side, width] = query.match(/^\((min|max)-width: (\d+)px\)$/) ?? []
      if (!width) return false
      return side === 'min' ? window.innerWidth >= Number(width) : window.innerWidth <= Number(width)
    },
    addEventListener: (_: string, listener: () => void) => listeners.add(listener),
    removeEventListener: (_: string, listener: () => void) => listeners.delete(listener),
  }))
})
afterEach(cleanup)

/**
 * Shows the state of the hooks as text: the rail as the button's label, the chat as its client and
 * where it was opened from.
 */
function Shell() {
  const { splitChat, noteConversation } = useSplitChatFrame()
  const isFolded = useRailCollapse(splitChat !== null)
  const { toggleCollapsed } = useSidebar()
  return (
    <>
      <button type="button" onClick={toggleCollapsed}>
        {isFolded ? 'folded' : 'open'}
      </button>
      <p data-testid="chat">{splitChat ? `${splitChat.clientId} from ${splitChat.from}` : 'none'}</p>
      <button type="button" onClick={() => noteConversation('c9')}>
        Note
      </button>
      <Outlet />
    </>
  )
}

function Editor() {
  useFocusFold(true)
  return <input aria-label="Notes" />
}

/**
 * The shell is the layout route, so it stays mounted and keeps its state while the pages inside it
 * change. Of several entries the last one is open, and the others lie behind it in the history.
 */
function openShell(...entries: string[]) {
  const router = createMemoryRouter(
    [
      {
        element: (
          <SidebarProvider>
            <Shell />
          </SidebarProvider>
        ),
        children: [
          { path: '/editor', element: <Editor /> },
          { path: '*', element: <input aria-label="Notes" /> },
        ],
      },
    ],
    { initialEntries: entries },
  )
  render(<RouterProvider router={router} />)
  const url = () => router.state.location.pathname + router.state.location.search
  // A number moves through the history, a string opens a path.
  return { go: (to: string | number) => act(() => router.navigate(to as string)), url, router }
}

const rail = () => screen.getByRole('button', { name: /folded|open/ })
const chat = () => screen.getByTestId('chat').textContent

it('remembers how the coach left the rail, and not what a small window made of it', () => {
  openShell('/')
  resizeTo(900)
  expect(rail().textContent).toBe('folded')
  resizeTo(1440)
  expect(rail().textContent).toBe('open')
  fireEvent.click(rail())
  // Mounting the shell anew stands for a reload: only what was stored survives.
  cleanup()
  openShell('/')
  expect(rail().textContent).toBe('folded')
})

it('folds the rail for an editor only while it is open', async () => {
  const { go } = openShell('/editor')
  expect(rail().textContent).toBe('folded')
  await go('/')
  expect(rail().textContent).toBe('open')
  // The fold belongs to the editor's page and is not stored as the coach's choice.
  expect(localStorage.getItem('sidebar-collapsed')).toBeNull()
})

it('folds the rail from the URL on, before the editor has loaded, unless the coach keeps it open', async () => {
  // This path shows the plain input, not the Editor, so nothing calls useFocusFold and the fold
  // can only come from the path.
  const { go } = openShell('/workout/edit/a')
  expect(rail().textContent).toBe('folded')
  await go('/')
  expect(rail().textContent).toBe('open')
  await go('/program/new')
  fireEvent.click(rail())
  expect(rail().textContent).toBe('open')
  // The coach's click outlasts the move from one editor to another.
  await go('/forms/a/builder')
  expect(rail().textContent).toBe('open')
})

it.each([false, true])('gives the rail back when the chat closes (drawn before a resize: %s)', async (drawnBefore) => {
  openShell('/clients/a?chat=1')
  expect(rail().textContent).toBe('folded')
  resizeTo(900)
  // Too narrow for the chat beside the page, but it is only hidden: at 1440 it is back without
  // being opened again.
  expect(chat()).toBe('none')
  resizeTo(1440, drawnBefore)
  expect([chat(), rail().textContent]).toEqual(['a from profile', 'folded'])
  fireEvent.keyDown(document.body, { key: 'Escape' })
  await vi.waitFor(() => expect(chat()).toBe('none'))
  expect(rail().textContent).toBe('open')
})

it('takes the chat along to the next client in the same history entry, but not through another page', async () => {
  const { go, url } = openShell('/', '/clients/a?chat=1')
  await go('/clients/b')
  expect([chat(), url()]).toEqual(['b from profile', '/clients/b?chat=1'])
  // Going back lands on the first client, so the chat was added to the entry of /clients/b by
  // replacing it. A second entry would have led to /clients/b without the chat.
  await go(-1)
  expect(url()).toBe('/clients/a?chat=1')
  await go('/clients')
  await go('/clients/b')
  expect(chat()).toBe('none')
})

it('leaves Escape to fields and open menus, and leads back to the thread the coach came from', async () => {
  const { router, url } = openShell('/')
  await act(() => router.navigate('/clients/a?chat=1', { state: { splitFrom: 'messages' } }))
  // Escape in a field belongs to the field, and the open menu below claims it in the same way, so
  // the chat survives both.
  fireEvent.keyDown(screen.getByLabelText('Notes'), { key: 'Escape' })
  const menu = document.body.appendChild(document.createElement('div'))
  menu.setAttribute('role', 'menu')
  fireEvent.keyDown(document.body, { key: 'Escape' })
  expect(chat()).toBe('a from messages')

  // A closed menu that is still in the document no longer holds Escape back.
  menu.dataset.state = 'closed'
  fireEvent.click(screen.getByRole('button', { name: 'Note' }))
  fireEvent.keyDown(document.body, { key: 'Escape' })
  await vi.waitFor(() => expect(url()).toBe('/messages'))
  // The conversation noted last travels along as state, so that the messages page can open the
  // same thread.
  expect(router.state.location.state).toEqual({ conversationId: 'c9' })
  // Added to the body by hand, so the cleanup would leave it there.
  menu.remove()
})
