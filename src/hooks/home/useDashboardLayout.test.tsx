// @vitest-environment jsdom
import { QueryClientProvider } from '@tanstack/react-query'
import { act, cleanup, renderHook, waitFor } from '@testing-library/react'
import { toast } from 'sonner'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { queryClient } from '@/lib/core/cache'
import { type DashboardLayout, moveWidget, resizeWidget } from '@/lib/home/layout'
import type { ToastOptions } from '../toast'
import { useDashboardLayout } from './useDashboardLayout'

// Replaces the toast library, so that a test can read what was announced and press Undo through
// the options of the call.
vi.mock('sonner', () => ({ toast: { error: vi.fn(), success: vi.fn() } }))

/** A server with one coach's layout. Requests wait until they are answered. */
const server = {
  stored: null as DashboardLayout | null,
  isDown: false,
  refusesNext: false,
  waiting: [] as (() => void)[],
  // Lets the oldest waiting write go on. It waits for one to arrive first, as a save may be sent
  // only after the one before it is through.
  answerNext: async () => {
    await waitFor(() => expect(server.waiting).not.toHaveLength(0))
    await act(async () => server.waiting.shift()!())
  },
}

/**
 * Writes a layout as short text: a large `who` followed by a medium `day` gives 'whoL dayM'.
 */
const types = (layout: DashboardLayout | null) => layout?.map(({ type, size }) => type + size).join(' ')

// Server and query client are shared by the tests, so both are emptied. Retries without a delay
// let a failing load settle quickly.
beforeEach(() => {
  Object.assign(server, { stored: null, isDown: false, refusesNext: false, waiting: [] })
  queryClient.clear()
  queryClient.setDefaultOptions({ queries: { retryDelay: 0 } })
  vi.stubGlobal('fetch', async (_url: string, { method, body }: RequestInit) => {
    // Writes are held until a test answers them; reads get their response at once.
    if (method === 'PUT') await new Promise<void>((answer) => server.waiting.push(answer))
    // Decided after the wait, so a test can still have a write refused that has already been sent.
    const isRefused = server.isDown || (method === 'PUT' && server.refusesNext)
    if (method === 'PUT') server.refusesNext = false
    if (isRefused) return Response.json({ success: false }, { status: 500 })
    if (method === 'PUT') server.stored = JSON.parse(body as string).widgets
    return Response.json({ success: true, data: { widgets: server.stored } })
  })
})
afterEach(() => {
  cleanup()
  vi.clearAllMocks()
  vi.unstubAllGlobals()
})

async function openDashboard() {
  const { result } = renderHook(useDashboardLayout, {
    wrapper: ({ children }) => <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>,
  })
  // `ready` also turns true after a failed load, so this works with the server down too.
  await waitFor(() => expect(result.current.ready).toBe(true))
  return result
}

type Shown = Awaited<ReturnType<typeof openDashboard>>
const shows = (dashboard: Shown, expected: string) =>
  waitFor(() => expect(types(dashboard.current.layout)).toBe(expected))
const stores = (expected: string) => waitFor(() => expect(types(server.stored)).toBe(expected))

it('shows changes at once and stores them one after the other', async () => {
  const dashboard = await openDashboard()
  // From 'whoL dayM leadsS' the move gives 'whoL leadsS dayM', and the resize, made on that
  // result, 'whoL leadsS dayS'.
  await act(async () => {
    dashboard.current.change((layout) => moveWidget(layout, 'leads', -1))
    dashboard.current.change((layout) => resizeWidget(layout, 'day', 'S'))
  })
  await shows(dashboard, 'whoL leadsS dayS')
  // The second save is held back until the first is answered, so the older layout can't arrive
  // last.
  expect(server.waiting).toHaveLength(1)
  await server.answerNext()
  await stores('whoL leadsS dayM')
  await server.answerNext()
  await stores('whoL leadsS dayS')
})

it('goes on after a failed save, and never falls back to an older layout that a later save replaces', async () => {
  const dashboard = await openDashboard()
  await act(async () => {
    dashboard.current.change((layout) => moveWidget(layout, 'leads', -1))
    dashboard.current.change((layout) => resizeWidget(layout, 'day', 'S'))
  })
  // Set while the first save is waiting, so that is the one to fail.
  server.refusesNext = true
  await server.answerNext()
  await waitFor(() =>
    expect(toast.error).toHaveBeenCalledExactlyOnceWith('Could not save the dashboard layout', expect.anything()),
  )
  await shows(dashboard, 'whoL leadsS dayS')
  // A save carries the whole layout, so the second one also stores the move that was refused with
  // the first.
  await server.answerNext()
  await stores('whoL leadsS dayS')
  await shows(dashboard, 'whoL leadsS dayS')
})

it('does not replace a stored layout that it could not load', async () => {
  server.stored = [{ type: 'tasks', size: 'L' }]
  server.isDown = true
  const dashboard = await openDashboard()
  await shows(dashboard, 'whoL dayM leadsS')

  await act(async () => dashboard.current.removeWidget('leads'))
  // A change needs the stored layout first, and fetching it fails again, so no write is sent.
  expect(server.waiting).toHaveLength(0)
  await waitFor(() =>
    expect(toast.error).toHaveBeenCalledWith('Could not save the dashboard layout', expect.anything()),
  )
  expect(toast.success).not.toHaveBeenCalled()

  server.isDown = false
  // Now the fetch brings 'tasksL', and the edit is made on that instead of the default shown
  // before: 'tasksS' is stored.
  await act(async () => void dashboard.current.change((layout) => resizeWidget(layout, 'tasks', 'S')))
  await server.answerNext()
  await stores('tasksS')
})

it('takes a removal back', async () => {
  const dashboard = await openDashboard()
  await act(async () => dashboard.current.removeWidget('day'))
  await server.answerNext()
  await stores('whoL leadsS')
  // Undo saves the layout from before the removal as a write of its own, which has to be answered
  // too.
  const [text, options] = vi.mocked(toast.success).mock.calls[0]!
  expect(text).toBe('Your day removed')
  await act(async () => (options as ToastOptions).action?.onClick())
  await server.answerNext()
  await stores('whoL dayM leadsS')
})
