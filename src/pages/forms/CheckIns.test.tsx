// @vitest-environment jsdom
import { act, screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test } from 'vitest'
import { queryClient } from '@/lib/core/cache'
import { practice, renderWithServer } from '@/testing/renderWithServer'
import { formSubmissions } from '../../../server/rooms/forms/records'
import CheckIns from './CheckIns'

/**
 * `send` writes an unreviewed check-in straight into the store and returns the record, so that a
 * test can let one arrive at any moment and follow it by its id.
 */
async function inbox() {
  const people = practice()
  const { owner, store, orgId } = people
  const form = (await owner.post('/forms', { org_id: orgId, name: 'Weekly', category: 'check_in' })).data
  const send = ({ id: client_id }: { id: string }) =>
    store.insert(formSubmissions, {
      org_id: orgId,
      client_id,
      form_id: form.id,
      form_name: 'Weekly',
      form_category: 'check_in',
      submitted_at: new Date().toISOString(),
      reviewed_at: null,
      responses_json: {},
      form_fields_json: [],
    } as never)
  return { ...people, send }
}

test('"Mark all reviewed" closes all, and leads to the replies that are written and not sent', async () => {
  const { owner, store, orgId, anna, boris, send } = await inbox()
  send(boris)
  const { id: form_submission_id } = send(anna)
  const chat = (await owner.post('/conversations', { org_id: orgId, type: 'direct', client_id: anna.id })).data
  // The message is linked to Anna's check-in and never sent, which makes it the draft that the
  // notice has to name.
  await owner.post('/chat-messages', { conversation_id: chat.id, body: 'Well done!', form_submission_id })

  await renderWithServer(owner, <CheckIns />, { path: '/check-ins', url: '/check-ins' })
  await userEvent.click(await screen.findByRole('button', { name: 'Mark all reviewed' }))
  // Two, one from each client: the number is fixed when the question opens.
  const question = within(await screen.findByRole('alertdialog', { name: 'Close 2 check-ins without a reply?' }))
  // It came in while the question was open, and nobody has read it.
  const { id: newId } = send(boris)
  // Makes the page learn of the third check-in before the answer is given; otherwise the test
  // would not show that it is left out.
  await act(() => queryClient.refetchQueries())
  await userEvent.click(question.getByRole('button', { name: 'Mark reviewed' }))
  const notice = await screen.findByRole('alert')
  // The sentence and the name are separate elements, so their texts join without a space.
  expect(notice.textContent).toBe('1 reply is written and not sentAnna Berg')
  await userEvent.click(within(notice).getByRole('button', { name: 'Anna Berg' }))
  await screen.findByText(/A reply is written and not sent\.$/)
  await screen.findByRole('link', { name: 'Reply' })
  // Sorted, so that the order in the list doesn't matter.
  expect((await screen.findAllByTestId('checkin-row')).map((row) => row.textContent).sort()).toEqual([
    expect.stringMatching(/^.*Anna BergDraft · 1/),
    expect.not.stringContaining('Draft'),
  ])
  await waitFor(() => expect(screen.queryByRole('alert')).toBeNull())
  // Confirming closes those the question was asked about, and the newcomer stays unreviewed.
  expect(store.must(formSubmissions, newId).reviewed_at).toBeNull()
})

test('a check-in that somebody else deletes stays open with the note that is being written on it', async () => {
  const { owner, anna, boris, send } = await inbox()
  const { id } = send(anna)
  send(boris)
  // The address opens Anna's check-in directly, without a click in the list.
  await renderWithServer(owner, <CheckIns />, { path: '/check-ins', url: `/check-ins?submission=${id}` })
  await userEvent.click(await screen.findByTestId('action-checkin-note'))
  const note = within(await screen.findByTestId('submission-detail')).getByRole('textbox')
  await userEvent.type(note, 'Sleeps badly')

  await owner.delete(`/form-submissions/${id}`)
  await act(() => queryClient.refetchQueries())
  // One row left proves that the page knows of the deletion before the note is saved.
  await waitFor(() => expect(screen.getAllByTestId('checkin-row')).toHaveLength(1))
  await userEvent.click(screen.getByRole('button', { name: /Save/ }))
  await screen.findByText(/^The note could not be saved/)
  // Saving fails because the record is gone, and the text must still be there for its writer to
  // copy.
  expect(within(screen.getByTestId('submission-detail')).getByRole('textbox')).toHaveProperty('value', 'Sleeps badly')
})
