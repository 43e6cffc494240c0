// @vitest-environment jsdom
import { act, screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test } from 'vitest'
import { queryClient } from '@/lib/core/cache'
import { network, practice, renderWithServer } from '@/testing/renderWithServer'
import { propose, proposeWelcome } from '../../../../server/rooms/assistant/suggestions'
import { AssistantApprovalsList } from '../../home/approvals/AssistantApprovalsList'
import { SuggestedNotes } from './SuggestedNotes'

test('an accepted note is in the file even when the AI can’t be told so; a rejected one is not', async () => {
  const { owner, orgId, anna, store } = practice()
  // Two suggestions, so that one can be accepted and the other rejected in the same list.
  for (const title of ['Equipment', 'Eats late']) {
    const payload = { title, category: 'general', content: title }
    propose(store, { org_id: orgId, client_id: anna.id, feature: 'client_notes', payload, in_queue: false })
  }
  const notes = async () => (await owner.get(`/clients/${anna.id}/notes`)).data
  // Each row has a button of the same name, so this presses the one in the first row.
  const press = async (name: string) => userEvent.click((await screen.findAllByRole('button', { name }))[0]!)

  await renderWithServer(owner, <SuggestedNotes clientId={anna.id} />)
  // From here until end() the feedback request fails, while the note itself can still be saved.
  const end = network.fail('POST /ai/feedback')
  await press('Add to the file')
  await screen.findByText('Added to the client file.')
  // Waits for the accepted row to go. Without this, the next press could hit the row that is about
  // to leave.
  await waitFor(() => expect(screen.getAllByRole('button', { name: 'Not useful' })).toHaveLength(1))
  end()
  await press('Not useful')
  await screen.findByText('No suggestions waiting.')
  // Two suggestions, one added and one rejected: one note in the file.
  expect(await notes()).toHaveLength(1)
}, 30_000)

// Runs once for the client's own list and once for the approvals list, which both have to keep a
// row that is being edited.
test.each([
  { in_queue: false, list: (clientId: string) => <SuggestedNotes clientId={clientId} /> },
  { in_queue: true, list: () => <AssistantApprovalsList /> },
])('a suggestion that a colleague decides on stays with what is being written to it ($in_queue)', async (one) => {
  const { owner, server, orgId, anna, store } = practice()
  const about = { org_id: orgId, client_id: anna.id, feature: 'client_notes' as const, in_queue: one.in_queue }
  const suggested = ['Eats late', 'Equipment'].map((title) =>
    propose(store, { ...about, payload: { title, category: 'general', content: title } }),
  )
  await renderWithServer(owner, one.list(anna.id))
  const place = (await screen.findAllByText('Eats late'))[0]!.closest('li')!
  await userEvent.click(within(place).getByRole('button', { name: 'Edit first' }))
  // The last text field in the row is the content, since a title field comes before it. Typing
  // adds to the text already there.
  const field = within(place).getAllByRole('textbox').at(-1)!
  await userEvent.type(field, ', and trains early')

  const colleague = server.member('Tom', orgId, 'coach')
  // Both are rejected, the edited one too, so the next answer from the server has neither.
  for (const one of suggested) await colleague.post('/ai/feedback', { suggestion_id: one!.id, action: 'rejected' })
  await act(() => queryClient.refetchQueries())
  // That "Equipment" is gone proves the new list has arrived. Checking the edited row earlier
  // would prove nothing.
  await waitFor(() => expect(screen.queryByText('Equipment')).toBeNull())
  // The same element has to be still in the page: a row mounted again would have a new field and
  // lose the focus.
  expect(field.isConnected).toBe(true)
  expect(field).toHaveProperty('value', 'Eats late, and trains early')
  // Cancelling ends the hold on the row, and as the server no longer lists it, it disappears.
  await userEvent.click(within(place).getByRole('button', { name: 'Cancel' }))
  expect(screen.queryByText('Eats late')).toBeNull()
})

test('what is sent to the client says so, before and after', async () => {
  const { owner, anna, store } = practice()
  proposeWelcome(store, anna)
  await renderWithServer(owner, <AssistantApprovalsList />)
  await userEvent.click(await screen.findByRole('button', { name: 'Edit first' }))
  // A string name has to match in full, so this rules out a button that says just "Save" for
  // something that goes to the client.
  expect(screen.queryByRole('button', { name: 'Save' })).toBeNull()
  await userEvent.click(screen.getByRole('button', { name: 'Cancel' }))
  await userEvent.click(screen.getByRole('button', { name: 'Send to Anna' }))
  await screen.findByText('Sent to Anna')
})
