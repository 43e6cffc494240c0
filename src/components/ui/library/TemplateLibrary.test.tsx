// @vitest-environment jsdom
import { QueryClientProvider } from '@tanstack/react-query'
import { cleanup, render, screen, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { Dumbbell } from 'lucide-react'
import { createMemoryRouter, RouterProvider } from 'react-router'
import { toast } from 'sonner'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { AuthProvider } from '@/hooks/core/useAuth'
import { queryClient } from '@/lib/core/cache'
import { listTags } from '@/lib/tags/api'
import { createdColumn, tagsColumn, tagsFilter } from './columns'
import type { AssignProps, LibrarySettings } from './settings'
import { TemplateLibrary } from './TemplateLibrary'

// Grants the very right that SETTINGS.right names, so copying, deleting and tagging are not
// refused in these tests.
vi.mock('@/hooks/core/useOrg', () => ({
  useOrg: () => ({ currentOrg: { id: 'o1' }, permissions: { can_edit_training: true } }),
}))
vi.mock('sonner', () => ({ toast: { success: vi.fn(), warning: vi.fn(), error: vi.fn() } }))
vi.mock('@/lib/tags/api')

const HEAVY = { id: 't1', name: 'Heavy', color: '#b91c1c' }
const HOME = { id: 't2', name: 'Home', color: null }
/**
 * The day is put behind a literal 0, so it must be a single digit: 3 gives 2026-01-03.
 */
const plan = (id: string, name: string, day: number, tags: (typeof HOME | typeof HEAVY)[] = []) => ({
  id,
  name,
  tags,
  created_at: `2026-01-0${day}T10:00:00.000Z`,
})
type Plan = ReturnType<typeof plan>
/**
 * The days 1, 3 and 2 make the newest-first order b, c, a, which differs from the array's own
 * order and so shows that sorting took place.
 */
const PLANS = [plan('a', 'Push day', 1, [HEAVY]), plan('b', 'Pull day', 3, [HEAVY, HOME]), plan('c', 'Legs', 2)]

const calls = {
  duplicate: vi.fn(async (_id: string): Promise<unknown> => null),
  remove: vi.fn(async () => null),
  removeMany: vi.fn(async (ids: string[]) => ({ deleted: ids.length })),
  tagMany: vi.fn(async (): Promise<unknown> => null),
  changed: vi.fn(),
}
const tagsOf = (item: Plan) => item.tags
const SETTINGS: LibrarySettings<Plan> = {
  title: 'Plans',
  subtitle: '',
  right: 'can_edit_training',
  viewKey: 'plans-view',
  newPath: '/new',
  editPath: (id) => `/edit/${id}`,
  words: {
    item: 'plan',
    Item: 'Plan',
    newItem: 'New Plan',
    nameTitle: 'Plan Name',
    search: 'Search plans...',
    selectAll: 'Select all plans',
    tagged: (mode, tagCount, itemCount) => `${mode} ${tagCount} on ${itemCount}`,
    noMatch: { title: 'No plans match', description: '' },
    empty: { title: 'No plans yet', description: '' },
  },
  icon: Dumbbell,
  card: ({ tags }) => ({ tags }),
  columns: [tagsColumn(tagsOf), createdColumn],
  filters: [tagsFilter(tagsOf, 'No tags')],
  calls,
  tagCategory: 'workout',
  Preview: ({ item, open }) => (open ? <p>Preview of {item.name}</p> : null),
  // Stands in for a real dialog: its button names the items in the order they were handed over,
  // and a click reports them as assigned.
  Assign: ({ items, open, onAssigned }: AssignProps<Plan>) =>
    open ? (
      <button type="button" onClick={onAssigned}>
        Give {items.map((item) => item.name).join(', ')}
      </button>
    ) : null,
}

/**
 * The given props are spread last, so a test that passes no items shows the page as it is before
 * they are loaded.
 */
function show(props: { items?: Plan[]; error?: unknown }) {
  const element = <TemplateLibrary settings={SETTINGS} items={undefined} onRetry={() => {}} {...props} />
  render(
    <QueryClientProvider client={queryClient}>
      <AuthProvider>
        <RouterProvider router={createMemoryRouter([{ path: '*', element }])} />
      </AuthProvider>
    </QueryClientProvider>,
  )
}

const press = (name: string | RegExp) => userEvent.click(screen.getByRole('button', { name }))
const select = (name: string) => userEvent.click(screen.getByRole('checkbox', { name: `Select ${name}` }))
/**
 * Reads the names in the order of the rows. A row without such a button, like the header, yields
 * an empty array, which flatMap drops.
 */
const names = () =>
  screen
    .getAllByRole('row')
    .flatMap((row) => within(row).queryByRole('button', { name: /^(Push day|Pull day|Legs)$/ })?.textContent ?? [])
const selectedCount = () => screen.queryByText(/selected$/)?.textContent

// The view is stored as JSON, hence the inner quotes. It has to be the list, since names() looks
// for table rows and the page would otherwise start with cards.
beforeEach(() => {
  localStorage.setItem('plans-view', '"list"')
  vi.mocked(listTags).mockResolvedValue([])
})
// The query client is shared by the whole module, so tags cached by one test would reach the next.
// Clearing the mocks forgets their calls but keeps implementations set with mockImplementation.
afterEach(() => {
  cleanup()
  queryClient.clear()
  vi.clearAllMocks()
})

it('a list that could not be loaded does not read as empty', () => {
  show({ error: new Error('offline') })
  expect(screen.getByRole('alert').textContent).toContain('Plans could not be loaded')
  expect(screen.queryByText('No plans yet')).toBeNull()
})

it('starts with the newest, and searching or filtering drops the selection', async () => {
  show({ items: PLANS })
  expect(names()).toEqual(['Pull day', 'Legs', 'Push day'])
  await press('Created')
  expect(names()).toEqual(['Push day', 'Pull day', 'Legs'])

  await select('Push day')
  expect(selectedCount()).toBe('1 plan selected')
  // Matching ignores case and accents and takes each word by itself: "day p" is no part of "Push
  // day", yet both "day" and "p" occur in it and in "Pull day", but not in "Legs".
  await userEvent.type(screen.getByRole('searchbox'), 'DÁY p')
  await expect.poll(names).toEqual(['Push day', 'Pull day'])
  expect(selectedCount()).toBeUndefined()

  await press('Filters')
  await userEvent.click(screen.getByRole('checkbox', { name: 'Home' }))
  expect(names()).toEqual(['Pull day'])
  await userEvent.keyboard('{Escape}')
  // The x is added to the text already there, making "DÁY px". No name contains "px", so the list
  // runs empty and offers to clear the filters.
  await userEvent.type(screen.getByRole('searchbox'), 'x')
  await expect.poll(() => screen.queryByText('Clear all filters')).not.toBeNull()
  await press('Clear all filters')
  await expect.poll(names).toHaveLength(3)
})

it('says how many of several copies were made', async () => {
  show({ items: PLANS })
  // Only the copy of c fails, in the middle of the run, so the calls below also prove that a is
  // still tried after it: 3 tried, 1 failed, 2 made.
  calls.duplicate.mockImplementation(async (id) => {
    if (id === 'c') throw new Error('full')
  })
  await userEvent.click(screen.getByRole('checkbox', { name: 'Select all plans' }))
  await press('Duplicate')
  expect(calls.duplicate.mock.calls).toEqual([['b'], ['c'], ['a']])
  expect(toast.warning).toHaveBeenCalledWith('Duplicated 2 of 3 plans, 1 failed', {})
  expect(calls.changed).toHaveBeenCalledOnce()
  expect(selectedCount()).toBeUndefined()
})

it('keeps the selection when deleting or tagging fails, to try again', async () => {
  show({ items: PLANS })
  // Setting this after the page is rendered is early enough, because the tags are not fetched
  // until the tag dialog opens.
  vi.mocked(listTags).mockResolvedValue([{ ...HOME, org_id: 'o1', category: 'workout', is_system: false }])
  // Each rejection holds for one call. The second attempt at tagging falls back to the mock's
  // default, which resolves.
  calls.removeMany.mockRejectedValueOnce(new Error('offline'))
  calls.tagMany.mockRejectedValueOnce(new Error('offline'))
  await select('Legs')
  await press('Delete')
  // The bar has a button named Delete too, so the search is confined to the confirmation.
  await userEvent.click(within(screen.getByRole('alertdialog')).getByRole('button', { name: 'Delete' }))
  await vi.waitFor(() => expect(toast.error).toHaveBeenLastCalledWith('Failed to delete plans', expect.anything()))

  await press('Edit tags')
  await userEvent.click(await screen.findByRole('checkbox', { name: 'Home' }))
  await press('Add 1 tag')
  await within(screen.getByRole('dialog')).findByText('Failed to update tags')
  expect(selectedCount()).toBe('1 plan selected')

  // The dialog stayed open with Home still ticked, so pressing the same button again is enough to
  // retry.
  await press('Add 1 tag')
  expect(calls.tagMany).toHaveBeenLastCalledWith(['c'], { addTagIds: ['t2'] })
  expect(toast.success).toHaveBeenLastCalledWith('add 1 on 1', {})
  expect(selectedCount()).toBeUndefined()
})

it('gives several to clients in the order on the page, whatever the order of ticking', async () => {
  show({ items: PLANS })
  // Ticked in the opposite order to the page, where Pull day from day 3 stands before Push day
  // from day 1.
  await select('Push day')
  await select('Pull day')
  await press('Assign')
  await press('Give Pull day, Push day')
  expect(selectedCount()).toBeUndefined()
})
