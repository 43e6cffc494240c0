// @vitest-environment jsdom
import { QueryClientProvider } from '@tanstack/react-query'
import { cleanup, render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { Dumbbell } from 'lucide-react'
import { afterEach, expect, it, vi } from 'vitest'
import { toast } from '@/hooks/toast'
import { fetchClients } from '@/lib/client/api'
import type { Client } from '@/lib/client/records'
import { queryClient } from '@/lib/core/cache'
import { ActiveFilterChips } from './ActiveFilterChips'
import { AssignToClientsModal } from './AssignToClientsModal'
import { BulkActionBar } from './BulkActionBar'
import { BulkTagDialog } from './BulkTagDialog'
import { TemplateCard } from './TemplateCard'

// Vitest hoists vi.mock above the imports, so the components get this fixed organisation although
// they are imported further up.
vi.mock('@/hooks/core/useOrg', () => ({ useOrg: () => ({ currentOrg: { id: 'o1' } }) }))
// Three spies replace the toasts, and the tests read from their calls what was reported. The names
// must match the kinds in the table of results below.
vi.mock('@/hooks/toast', () => ({
  toast: { success: vi.fn(), warning: vi.fn(), error: vi.fn() },
}))
// Without a factory Vitest mocks the module's functions itself, and they return undefined until a
// test gives them a result, as openAssign does for fetchClients.
vi.mock('@/lib/client/api')

// The query client is shared by the whole module, so without clear() the clients of one test would
// be served to the next. Unmounting comes first, so that no component is still watching the cache.
// Clearing the mocks lets checks like not.toHaveBeenCalled see the calls of their own test alone.
afterEach(() => {
  cleanup()
  queryClient.clear()
  vi.clearAllMocks()
})

/**
 * A string has to match the whole accessible name, so 'Push' doesn't hit 'Actions for Push'. No
 * match or several make it throw.
 */
const press = (name: string | RegExp) => userEvent.click(screen.getByRole('button', { name }))

it('a card opens by a click, but not by its check box, its menu or the question behind "Delete"', async () => {
  const onClick = vi.fn()
  const onDelete = vi.fn()
  const onSelectedChange = vi.fn()
  const tags = ['a', 'b', 'c', 'd', 'e'].map((name) => ({ id: name, name }))
  render(
    <TemplateCard icon={Dumbbell} name="Push" tags={tags} selectable {...{ onClick, onDelete, onSelectedChange }} />,
  )
  expect(screen.getByText('+2')).toBeTruthy()

  await userEvent.click(screen.getByRole('checkbox', { name: 'Select Push' }))
  await press('Actions for Push')
  await userEvent.click(screen.getByRole('menuitem', { name: 'Delete' }))
  // The menu item has only opened the question. The next 'Delete' is looked up by the role button,
  // which tells it from the menu item of the same name.
  expect(onDelete).not.toHaveBeenCalled()
  await press('Delete')
  // In order: deleted once, ticked once, and the card never opened, so none of the clicks so far
  // got through to it.
  expect([onDelete, onSelectedChange, onClick].map((one) => one.mock.calls.length)).toEqual([1, 1, 0])
  await press('Push')
  expect(onClick).toHaveBeenCalledOnce()
})

it('offers everything only while something is left to select, and says what is deleted', async () => {
  // With totalCount 3 a count of 1 leaves something to select, while at 3 the test 3 > 3 fails and
  // the button goes.
  const props = { onClear: vi.fn(), onSelectAll: vi.fn(), onDelete: vi.fn(), entityLabel: 'template', totalCount: 3 }
  const { rerender } = render(<BulkActionBar count={1} {...props} />)
  expect(screen.getByText('1 template selected')).toBeTruthy()
  expect(screen.getByRole('button', { name: 'Select all 3' })).toBeTruthy()
  rerender(<BulkActionBar count={3} {...props} />)
  expect(screen.queryByRole('button', { name: /Select all/ })).toBeNull()
  await press('Delete')
  expect(screen.getByRole('alertdialog', { name: 'Delete 3 templates?' })).toBeTruthy()
  // The bar with count 3 is still mounted, and its toolbar would be in the document beside the
  // second render.
  cleanup()
  render(<BulkActionBar count={0} {...props} />)
  expect(screen.queryByRole('toolbar')).toBeNull()
})

it('a filter whose option is gone can still be taken away', async () => {
  const onToggle = vi.fn()
  // The selected value has no option, so the chip falls back to the raw value for its label, and
  // the button is called 'Remove filter old-tag'.
  render(<ActiveFilterChips sections={[{ id: 'tags', label: 'Tags', options: [], selected: ['old-tag'], onToggle }]} />)
  await press('Remove filter old-tag')
  expect(onToggle).toHaveBeenCalledWith('old-tag')
})

it('keeps the choice of tags when they could not be applied', async () => {
  // Swallows one console.error for the failure provoked here. A second one would still be printed.
  vi.spyOn(console, 'error').mockImplementationOnce(() => {})
  const onOpenChange = vi.fn()
  // The first call fails and later ones succeed, so the same button can be pressed twice with
  // different outcomes.
  const onApply = vi.fn().mockRejectedValueOnce(new Error('offline')).mockResolvedValue(undefined)
  const tags = [{ id: 't1', name: 'Home', color: null }]
  render(<BulkTagDialog open tags={tags} count={2} {...{ onOpenChange, onApply }} />)
  expect(screen.getByRole<HTMLButtonElement>('button', { name: 'Add tags' }).disabled).toBe(true)
  await userEvent.click(screen.getByText('Home'))
  await userEvent.click(screen.getByText('Remove tags'))
  await press('Remove 1 tag')
  expect(toast.error).toHaveBeenCalledWith('Failed to update tags')
  expect(onOpenChange).not.toHaveBeenCalled()
  // Finding the button under the same label proves that both the tick and the switch to removing
  // outlived the failure.
  await press('Remove 1 tag')
  expect(onApply).toHaveBeenLastCalledWith('remove', ['t1'])
  expect(onOpenChange).toHaveBeenCalledWith(false)
})

/**
 * The cast allows records with just the fields needed here. 'Paused' is in the answer to show that
 * such a client isn't offered.
 */
const people = [
  { id: 'c1', full_name: 'Anna', status: 'active' },
  { id: 'c2', full_name: 'Ben', status: 'lead' },
  { id: 'c3', full_name: 'Paused', status: 'paused' },
] as Client[]

/**
 * Ticks Anna, then Ben, submits, and returns the spy for onOpenChange. The outcome may not be
 * reported yet when it returns, so the tests wait for the toast before they check anything else.
 */
async function openAssign(onAssign: () => Promise<{ success: boolean }[] | undefined>) {
  vi.mocked(fetchClients).mockResolvedValue(people)
  const onOpenChange = vi.fn()
  render(
    <QueryClientProvider client={queryClient}>
      <AssignToClientsModal open onOpenChange={onOpenChange} onAssign={onAssign} showDate />
    </QueryClientProvider>,
  )
  await userEvent.click(await screen.findByText('Anna'))
  await userEvent.click(screen.getByText('Ben'))
  // Checked after Anna has been found, so the list has loaded and the absence means something.
  expect(screen.queryByText('Paused')).toBeNull()
  await press('Assign (2 clients)')
  return onOpenChange
}

it.each([
  [[true, true], 'success', 'Assigned to 2 clients'],
  [[true], 'success', 'Assigned to 1 client'],
  [[true, true, false], 'warning', 'Assigned to 2 of 3 clients, 1 failed'],
  [[false, false], 'error', 'Failed to assign to the selected clients'],
  [[], 'error', 'Nothing was assigned'],
] as const)('reports %j as %s', async (results, kind, text) => {
  const onOpenChange = await openAssign(async () => results.map((success) => ({ success })))
  // Compares the first argument alone, as a toast may get a description as its second.
  await waitFor(() => expect(vi.mocked(toast[kind]).mock.lastCall?.[0]).toBe(text))
  expect(onOpenChange).toHaveBeenCalledWith(false)
})

it('says who got only a part', async () => {
  // Results belong to clients by position: the second is Ben's, as he was ticked second. Anna's
  // success adds nothing to the description.
  await openAssign(async () => [{ success: true }, { success: false, error: 'Scheduled 1 of 2 workouts' }])
  const description = 'Ben: Scheduled 1 of 2 workouts'
  await waitFor(() => expect(toast.warning).toHaveBeenLastCalledWith(expect.anything(), { description }))
})

it('stays open with its choices when the request failed', async () => {
  vi.spyOn(console, 'error').mockImplementationOnce(() => {})
  const onOpenChange = await openAssign(() => Promise.reject(new Error('offline')))
  await waitFor(() => expect(toast.error).toHaveBeenCalledWith('Failed to assign to the selected clients'))
  expect(onOpenChange).not.toHaveBeenCalled()
  // The chip is drawn for ticked clients only, so its button shows that the choice is still there.
  expect(screen.getByRole('button', { name: 'Remove Anna' })).toBeTruthy()
})
