// @vitest-environment jsdom
import { screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, it, vi } from 'vitest'
import { toast } from '@/hooks/toast'
import { practice, renderWithServer } from '@/testing/renderWithServer'
import { BulkTagDialog } from '../tags/BulkTagDialog'
import { AssignToClientsModal } from './AssignToClientsModal'

const press = (name: string) => userEvent.click(screen.getByRole('button', { name }))

it('keeps the choice of tags when they could not be applied', async () => {
  const onOpenChange = vi.fn()
  // Only the first call rejects. The same press therefore fails once and works the second time.
  const onApply = vi.fn().mockRejectedValueOnce(new Error('offline')).mockResolvedValue(undefined)
  const tags = [{ id: 't1', name: 'Home', color: null }]
  await renderWithServer(
    practice().owner,
    <BulkTagDialog open right={null} tags={tags} count={2} onOpenChange={onOpenChange} onApply={onApply} />,
  )
  expect(screen.getByRole<HTMLButtonElement>('button', { name: 'Add tags' }).disabled).toBe(true)
  await userEvent.click(screen.getByText('Home'))
  // The mode is switched after the tag was chosen, and the button then reads "Remove 1 tag":
  // switching keeps the choice.
  await userEvent.click(screen.getByText('Remove tags'))
  await press('Remove 1 tag')
  // Waiting for the message makes sure that the rejection was handled before the next line checks
  // that nothing closed.
  await screen.findByText('Failed to update tags')
  expect(onOpenChange).not.toHaveBeenCalled()
  // Finding this button again shows that the tag is still chosen, and the retry sends the same
  // `t1`.
  await press('Remove 1 tag')
  expect(onApply).toHaveBeenLastCalledWith('remove', ['t1'])
  expect(onOpenChange).toHaveBeenCalledWith(false)
})

/**
 * Opens the modal, picks two clients, presses the button and hands back the `onOpenChange` spy, so
 * each test decides by its `onAssign` alone how the assignment ends.
 */
async function assignToTwo(onAssign: () => Promise<{ success: boolean; created?: number; error?: string }[]>) {
  const { owner, orgId } = practice()
  await owner.post('/clients', { org_id: orgId, full_name: 'Paula Paused', status: 'paused' })
  const onOpenChange = vi.fn()
  await renderWithServer(
    owner,
    <AssignToClientsModal open right={null} onOpenChange={onOpenChange} onAssign={onAssign} showDate />,
  )
  // Waits until the clients are loaded. Without that, the check below that the paused client is
  // absent would also pass on an empty list.
  await userEvent.click(await screen.findByText('Anna Berg'))
  await userEvent.click(screen.getByText('Boris Dahl'))
  expect(screen.queryByText('Paula Paused')).toBeNull()
  await press('Assign (2 clients)')
  return onOpenChange
}

// The totals in the messages come from the results, not from the two clients picked: one result
// gives "1 client", three with one failure give "2 of 3", and none at all counts as an error.
it.each([
  [[true, true], 'success', 'Assigned to 2 clients'],
  [[true], 'success', 'Assigned to 1 client'],
  [[true, true, false], 'warning', 'Assigned to 2 of 3 clients, 1 failed'],
  [[], 'error', 'Nothing was assigned'],
] as const)('reports %j as %s', async (results, kind, text) => {
  // `lastCall` looks at the newest message only, so earlier calls on the same spy do not matter.
  const show = vi.spyOn(toast, kind)
  const onOpenChange = await assignToTwo(async () => results.map((success) => ({ success })))
  await waitFor(() => expect(show.mock.lastCall?.[0]).toBe(text))
  expect(onOpenChange).toHaveBeenCalledWith(false)
})

it('says who got only a part', async () => {
  // Results belong to the clients in the order of picking: the second one is told under the name
  // of Boris Dahl.
  await assignToTwo(async () => [{ success: true }, { success: false, error: 'Scheduled 1 of 2 workouts' }])
  await screen.findByText('Boris Dahl: Scheduled 1 of 2 workouts')
})

it('closes when everybody got a part, which a second try would give twice', async () => {
  // `created: 1` is what tells a partial result from a plain refusal, although `success` is false
  // in both.
  const part = { success: false, created: 1, error: 'Scheduled 1 of 2 workouts' }
  const onOpenChange = await assignToTwo(async () => [part, part])
  await screen.findByText('Failed to assign to the selected clients')
  expect(onOpenChange).toHaveBeenCalledWith(false)
})

/**
 * Without `created` nobody received anything, so trying again cannot give something twice and the
 * modal may stay open.
 */
const refused = { success: false, error: 'Out of order' }
// The last column is the text that directly follows the message in the alert. A rejected request
// adds nothing, so "offline" is not shown; two equal refusals give their reason once.
it.each([
  ['the request failed', () => Promise.reject(new Error('offline')), ''],
  ['nobody got anything', async () => [refused, refused], 'Out of order'],
])('stays open with its choices when %s', async (_, onAssign, reason) => {
  const onOpenChange = await assignToTwo(onAssign)
  expect((await screen.findByRole('alert')).textContent).toBe(`Failed to assign to the selected clients${reason}`)
  expect(onOpenChange).not.toHaveBeenCalled()
  // The remove button of a picked client is still there, so the choice outlived the failure.
  expect(screen.getByRole('button', { name: 'Remove Anna Berg' })).toBeTruthy()
})
