// @vitest-environment jsdom
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { cleanup, render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { createMemoryRouter, RouterProvider } from 'react-router'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { ClientNote } from '@/lib/client/notes'
import { ClientNoteDialog, type ClientNoteDialogProps } from './ClientNoteDialog'

const { toast } = vi.hoisted(() => ({ toast: { error: vi.fn(), success: vi.fn() } }))
vi.mock('@/hooks/toast', () => ({ toast }))

const sent: { method?: string; body: object }[] = []
let isOffline = false

beforeEach(() => {
  sent.length = 0
  isOffline = false
  vi.stubGlobal('fetch', async (_address: string, { method, body }: RequestInit = {}) => {
    if (isOffline) throw new TypeError('Failed to fetch')
    sent.push({ method, body: body ? JSON.parse(String(body)) : null })
    return Response.json({ data: {} })
  })
})
afterEach(cleanup)

function open(props: Partial<ClientNoteDialogProps> = {}) {
  const onOpenChange = vi.fn()
  const element = <ClientNoteDialog open onOpenChange={onOpenChange} clientId="anna" orgId="org" {...props} />
  render(
    <QueryClientProvider client={new QueryClient()}>
      <RouterProvider router={createMemoryRouter([{ path: '/', element }])} />
    </QueryClientProvider>,
  )
  return onOpenChange
}
const press = (name: string) => userEvent.click(screen.getByRole('button', { name }))
const stored = { id: 'n', client_id: 'anna', title: 'Old', content: 'Knee', category: 'medical', pinned: true }

test('a note that could not be saved stays as typed, and is not thrown away without asking', async () => {
  const onOpenChange = open()
  await userEvent.type(screen.getByLabelText(/^Content/), ' Sleeps badly ')
  isOffline = true
  await press('Create Note')
  await waitFor(() => expect(toast.error).toHaveBeenCalled())
  await userEvent.keyboard('{Escape}')
  await screen.findByText('Discard this note?')
  expect(onOpenChange).not.toHaveBeenCalled()
  await press('Keep editing')
  isOffline = false
  await press('Create Note')
  await waitFor(() => expect(onOpenChange).toHaveBeenCalledWith(false))
  expect(sent).toEqual([
    { method: 'POST', body: expect.objectContaining({ org_id: 'org', content: 'Sleeps badly', category: 'general' }) },
  ])
  expect(sent[0]!.body).not.toHaveProperty('title')
})

test('a title that was taken away is gone; an untouched note closes at once', async () => {
  const onOpenChange = open({ editingNote: stored as ClientNote })
  await press('Cancel')
  expect(onOpenChange).toHaveBeenCalledWith(false)
  await userEvent.clear(screen.getByLabelText('Title (optional)'))
  await press('Save Changes')
  await waitFor(() => expect(sent).toHaveLength(1))
  expect(sent[0]!.body).toEqual({ title: null, content: 'Knee', category: 'medical', pinned: true })
})
