// @vitest-environment jsdom
import { QueryClientProvider } from '@tanstack/react-query'
import { cleanup, render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { queryClient } from '@/lib/core/cache'
import { CoachTaskDialog } from './CoachTaskDialog'

const { toast } = vi.hoisted(() => ({ toast: { error: vi.fn(), success: vi.fn() } }))
vi.mock('@/hooks/toast', () => ({ toast }))
vi.mock('@/hooks/core/useOrg', () => ({ useOrg: () => ({ currentOrg: { id: 'org' } }) }))
vi.mock('@/hooks/core/useAuth', () => ({ useAuth: () => ({ user: { id: 7 } }) }))

let created: string[]
let answer: (status: number) => void

beforeEach(() => {
  created = []
  queryClient.clear()
  vi.stubGlobal('fetch', async (_url: string, { method, body }: RequestInit = {}) => {
    if (method !== 'POST') return Response.json({ success: true, data: [] })
    const status = await new Promise<number>((resolve) => {
      answer = resolve
    })
    if (status === 200) created.push(JSON.parse(body as string).title)
    return Response.json({ success: status === 200, data: {} }, { status })
  })
})
afterEach(() => {
  cleanup()
  vi.clearAllMocks()
  vi.unstubAllGlobals()
})

function AddTask() {
  const [isOpen, setIsOpen] = useState(false)
  return (
    <>
      <button type="button" onClick={() => setIsOpen(true)}>
        New
      </button>
      <CoachTaskDialog open={isOpen} onClose={() => setIsOpen(false)} />
    </>
  )
}

it('keeps what is typed through a failure, a closing and a slow answer', async () => {
  const user = userEvent.setup()
  render(<AddTask />, {
    wrapper: ({ children }) => <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>,
  })
  const open = () => user.click(screen.getByText('New'))
  const title = () => screen.getByLabelText<HTMLInputElement>('Title')
  await open()
  await user.type(title(), '  {Enter}')
  expect(toast.error).toHaveBeenLastCalledWith('Please enter a task title')

  await user.type(title(), 'Order bands{Enter}')
  answer(500)
  await waitFor(() => expect(toast.error).toHaveBeenLastCalledWith('Failed to create task'))
  await user.keyboard('{Escape}')
  await open()
  expect(title().value.trim()).toBe('Order bands')

  // While it is on its way, the coach thinks of the next task.
  await user.type(title(), '{Enter}')
  await user.keyboard('{Escape}')
  await open()
  await user.clear(title())
  await user.type(title(), 'Clean the rack')
  answer(200)
  await waitFor(() => expect(toast.success).toHaveBeenCalledWith('Task created'))
  expect(title().value).toBe('Clean the rack')

  await waitFor(() => expect(screen.getByRole<HTMLButtonElement>('button', { name: 'Add Task' }).disabled).toBe(false))
  await user.type(title(), '{Enter}')
  answer(200)
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull())
  expect(created).toEqual(['Order bands', 'Clean the rack'])
  await open()
  expect(title().value).toBe('')
})
