// @vitest-environment jsdom
import { QueryClientProvider } from '@tanstack/react-query'
import { cleanup, render, screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { queryClient } from '@/lib/core/cache'
import type { Exercise } from '@/lib/exercises/records'
import ExerciseLibrary from './ExerciseLibrary'

const account = vi.hoisted(() => ({ is_super_admin: false }))
vi.mock('@/hooks/core/useOrg', () => ({ useOrg: () => ({ currentOrg: { id: 'org' } }) }))
vi.mock('@/hooks/core/useAuth', () => ({ useAuth: () => ({ user: account }) }))

const exercise = (name: string, more: Partial<Exercise> = {}) =>
  ({ id: name, name, is_platform: true, is_archived: false, ...more }) as Exercise

let library: { exercises: Exercise[]; overrides: object[] }
let deleted: unknown[]

beforeEach(() => {
  account.is_super_admin = false
  deleted = []
  vi.stubGlobal('fetch', async (address: string, { method, body }: RequestInit) => {
    if (address.endsWith('platform-videos')) return Response.json({})
    if (address.endsWith('bulk-delete')) {
      deleted.push(JSON.parse(String(body)).ids)
      return Response.json({ success: true, data: null, archived: 1 })
    }
    if (method === 'DELETE') deleted.push(address)
    return Response.json({ success: true, data: address.startsWith('/api/exercises?') ? library : [] })
  })
})
afterEach(() => {
  cleanup()
  queryClient.clear()
})

async function open(exercises: Exercise[], overrides: object[] = []) {
  library = { exercises, overrides }
  render(
    <QueryClientProvider client={queryClient}>
      <ExerciseLibrary />
    </QueryClientProvider>,
  )
  await screen.findByRole('heading', { name: exercises[0].name })
}

const cards = () => screen.getAllByRole('heading', { level: 3 })
const search = () => screen.getByPlaceholderText('Search exercises or aliases...')
const actionsOf = async (name: string) => {
  await userEvent.click(screen.getByRole('button', { name: `Actions for ${name}` }))
  return screen.getAllByRole('menuitem').map((item) => item.textContent)
}

it('shows 60 exercises, more on request, and starts over with another search', async () => {
  const many = Array.from({ length: 61 }, (_, at) => exercise(`Press ${at}`))
  await open([...many, exercise('Press gone', { is_archived: true })])
  expect(cards()).toHaveLength(60)
  expect(screen.getByText(/Showing 60 of 61/)).toBeDefined()
  await userEvent.click(screen.getByRole('button', { name: 'Load more' }))
  expect(cards()).toHaveLength(61)
  expect(screen.queryByText(/Showing/)).toBeNull()
  await userEvent.type(search(), 'p')
  await waitFor(() => expect(cards()).toHaveLength(60))
  await userEvent.type(search(), 'ress 33')
  await waitFor(() => expect(screen.getByTestId('exercise-result-count').textContent).toBe('1'))
  expect(screen.getByTestId('exercise-result-count').parentElement?.textContent).toBe(
    '1 exercise (including platform exercises)',
  )
})

it('a search puts what was meant first, and the library returns to its own order without one', async () => {
  const names = ['Arnold Dumbbell Press', 'Bench Dip', 'Dumbbell Bench Press']
  await open(names.map((name, at) => exercise(name, { aliases_json: at === 2 ? ['DB press'] : null })))
  const shown = () => cards().map((card) => card.textContent)
  await userEvent.type(search(), 'db press')
  await waitFor(() => expect(shown()).toEqual(['Dumbbell Bench Press', 'Arnold Dumbbell Press']))
  await userEvent.clear(search())
  await waitFor(() => expect(shown()).toEqual(names))
})

it('coaches customise and reset platform exercises and delete only their own', async () => {
  const override = { id: 'o', org_id: 'org', platform_exercise_id: 'Squat' }
  await open([exercise('Squat'), exercise('Lunge'), exercise('Mine', { is_platform: false })], [override])
  expect(screen.queryByRole('checkbox')).toBeNull()
  expect(await actionsOf('Squat')).toEqual(['Customize', 'Reset to Platform'])
  await userEvent.keyboard('{Escape}')
  expect(await actionsOf('Lunge')).toEqual(['Customize'])
  await userEvent.keyboard('{Escape}')
  expect(await actionsOf('Mine')).toEqual(['Edit', 'Delete'])
  await userEvent.click(screen.getByRole('menuitem', { name: 'Delete' }))
  const question = await screen.findByRole('alertdialog')
  expect(question.textContent).toContain('Are you sure you want to delete "Mine"?')
  await userEvent.click(within(question).getByRole('button', { name: 'Delete' }))
  await waitFor(() => expect(deleted).toEqual(['/api/exercises/Mine']))
})

it('the operator deletes what is ticked, also what a search hides', async () => {
  account.is_super_admin = true
  await open([exercise('Squat'), exercise('Lunge')])
  await userEvent.click(screen.getByRole('checkbox', { name: 'Select Lunge' }))
  await userEvent.type(search(), 'squat')
  await waitFor(() => expect(cards()).toHaveLength(1))
  await userEvent.click(screen.getByRole('button', { name: /Delete Selected/ }))
  const question = await screen.findByRole('alertdialog', { name: 'Delete 1 Exercise' })
  await userEvent.click(within(question).getByRole('button', { name: 'Delete' }))
  await waitFor(() => expect(deleted).toEqual([['Lunge']]))
  await waitFor(() => expect(screen.queryByRole('button', { name: /Delete Selected/ })).toBeNull())
})
