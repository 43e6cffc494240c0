// @vitest-environment jsdom
import { QueryClientProvider } from '@tanstack/react-query'
import { cleanup, render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { queryClient } from '@/lib/core/cache'
import type { LibraryRecord } from '@/lib/exercises/records'
import CreateExerciseModal, { type CreateExerciseModalProps } from './CreateExerciseModal'

vi.mock('@/hooks/core/useOrg', () => ({ useOrg: () => ({ currentOrg: { id: 'org' } }) }))

const own = {
  id: 'row',
  name: 'Garage Row',
  org_id: 'org',
  is_platform: false,
  exercise_type: 'Strength',
} as LibraryRecord

/** What the server answers by "METHOD /path", and what was sent to it. */
let answers: Record<string, () => unknown>
let sent: [request: string, body: unknown][]

beforeEach(() => {
  sent = []
  answers = {
    'GET /exercises': () => ({ exercises: [own], overrides: [] }),
    'GET /exercises/row/tags': () => [{ exercise_id: 'row', tag_id: 't1' }],
    'GET /exercise-aliases': () => [{ id: 'a1', alias_text: 'Old name' }],
    'POST /exercises': () => ({ id: 'new' }),
  }
  vi.stubGlobal('fetch', async (address: string, { method = 'GET', body }: RequestInit) => {
    const request = `${method} ${address.replace('/api', '').replace(/\?.*/, '')}`
    if (method !== 'GET') sent.push([request, body && JSON.parse(String(body))])
    const data = (await answers[request]?.()) ?? []
    return data instanceof Error
      ? Response.json({ success: false, message: data.message }, { status: 500 })
      : Response.json({ success: true, data })
  })
})
afterEach(() => {
  cleanup()
  queryClient.clear()
})

function open(props: Partial<CreateExerciseModalProps> = {}) {
  const onOpenChange = vi.fn()
  const onSuccess = vi.fn()
  render(
    <QueryClientProvider client={queryClient}>
      <CreateExerciseModal open onOpenChange={onOpenChange} onSuccess={onSuccess} {...props} />
    </QueryClientProvider>,
  )
  return { onOpenChange, onSuccess }
}

const press = (name: string | RegExp) => userEvent.click(screen.getByRole('button', { name }))
const requests = () => sent.map(([request]) => request)

it('a new exercise whose alias failed is not made a second time', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const { onSuccess } = open({ initialName: 'Ring Row' })
  await press('Create Exercise')
  expect(sent).toEqual([])

  // The refusal unfolds the place of what is missing.
  await userEvent.click(screen.getByRole('checkbox', { name: 'Strength' }))
  await userEvent.type(screen.getByLabelText('Also Known As (Aliases)'), 'Rings{Enter}RINGS{Enter}')
  answers['POST /exercise-aliases'] = () => new Error('No')
  await press('Create Exercise')
  await waitFor(() => expect(requests()).toEqual(['POST /exercises', 'POST /exercise-aliases']))
  expect(onSuccess).not.toHaveBeenCalled()

  answers['POST /exercise-aliases'] = () => ({ id: 'a2' })
  await waitFor(() =>
    expect(screen.getByRole<HTMLButtonElement>('button', { name: 'Create Exercise' }).disabled).toBe(false),
  )
  await press('Create Exercise')
  await waitFor(() => expect(onSuccess).toHaveBeenCalledWith({ id: 'new', name: 'Ring Row' }))
  expect(requests().filter((request) => request === 'POST /exercises')).toHaveLength(1)
  expect(requests()).toContain('PATCH /exercises/new')
})

it('an alias that was typed and never entered is saved too', async () => {
  const { onSuccess } = open({ editExercise: own })
  await screen.findByText('Old name')
  await userEvent.type(screen.getByLabelText('Also Known As (Aliases)'), 'Towel pull ')
  await press('Update Exercise')
  await waitFor(() => expect(onSuccess).toHaveBeenCalled())
  expect(sent).toContainEqual([
    'POST /exercise-aliases',
    { org_id: 'org', exercise_id: 'row', alias_text: 'Towel pull' },
  ])
})

it('an editor left while it saves does not close the next one', async () => {
  let answer = () => {}
  answers['PATCH /exercises/row'] = () => new Promise((resolve) => (answer = () => resolve(own)))
  const handlers = { onOpenChange: vi.fn(), onSuccess: vi.fn() }
  const dialog = (exercise: LibraryRecord) => (
    <QueryClientProvider client={queryClient}>
      <CreateExerciseModal open editExercise={exercise} {...handlers} />
    </QueryClientProvider>
  )
  const { rerender } = render(dialog(own))
  await press('Update Exercise')
  await waitFor(() => expect(requests()).toContain('PATCH /exercises/row'))
  rerender(dialog({ ...own, id: 'other', name: 'Other' }))
  answer()
  await waitFor(() => expect(queryClient.isMutating()).toBe(0))
  expect(handlers.onOpenChange).not.toHaveBeenCalled()
})

it('tags that could not be read are left alone, and unchanged aliases send nothing', async () => {
  answers['GET /exercises/row/tags'] = () => new Error('No')
  const { onSuccess } = open({ editExercise: own })
  await screen.findByText('Old name')
  await press('Update Exercise')
  await waitFor(() => expect(onSuccess).toHaveBeenCalledWith())
  expect(requests()).toEqual(['PATCH /exercises/row'])
})

it('removed aliases are deleted and known tags are sent whole', async () => {
  open({ editExercise: own })
  await userEvent.click(await screen.findByRole('button', { name: 'Remove Old name' }))
  await screen.findByPlaceholderText(/Add/)
  await press('Update Exercise')
  await waitFor(() => expect(requests()).toContain('DELETE /exercise-aliases/a1'))
  expect(sent).toContainEqual(['PUT /exercises/row/tags', { tag_ids: ['t1'] }])
})

it('customising saves an override and never asks for a name or tags', async () => {
  open({ editExercise: { ...own, is_platform: true } })
  await press('Save Customizations')
  await waitFor(() => expect(requests()).toEqual(['PUT /exercises/row/override']))
  expect(sent[0]![1]).toMatchObject({ org_id: 'org', platform_exercise_id: 'row', equipment_json: null })
  expect(sent[0]![1]).not.toHaveProperty('name')
})

it('swaps are picked by keyboard, and Escape closes their list before the dialog', async () => {
  const names = ['Lunge', 'Row Machine', 'Rower']
  answers['GET /exercises'] = () => ({
    exercises: [own, ...names.map((name) => ({ ...own, id: name, name }))],
    overrides: [],
  })
  const { onOpenChange } = open({ editExercise: own })
  const search = screen.getByRole('combobox')
  await userEvent.click(search)
  await userEvent.paste('row')
  await waitFor(() => expect(screen.getAllByRole('option')).toHaveLength(2))
  await userEvent.keyboard('{ArrowUp}{Enter}{Enter}')
  expect(screen.getAllByRole('button', { name: /^Remove / }).map((chip) => chip.getAttribute('aria-label'))).toContain(
    'Remove Rower',
  )
  expect(screen.getByText('2/3')).toBeDefined()
  await userEvent.keyboard('{Escape}')
  expect(screen.queryAllByRole('option')).toEqual([])
  expect(onOpenChange).not.toHaveBeenCalled()
  await userEvent.keyboard('{Escape}')
  expect(onOpenChange).toHaveBeenCalledWith(false)
})
