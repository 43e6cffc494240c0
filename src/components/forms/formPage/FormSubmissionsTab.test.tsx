// @vitest-environment jsdom
import { screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test } from 'vitest'
import { practice, renderWithServer } from '@/testing/renderWithServer'
import { directConversation, postMessage } from '../../../../server/rooms/chat/deliver'
import { recordSubmission } from '../../../../server/rooms/forms/answerValues'
import { formSubmissions } from '../../../../server/rooms/forms/records'

// Rendered page and server share one store here, so the test can seed records directly and check
// the deletion at its source.
test('the question before a submission is deleted names the values and the unsent reply that go along', async () => {
  const { owner, store, orgId, anna } = practice()
  const fields_json = [{ id: 'w', type: 'number', label: 'Weight', metricId: 'sys-weight', unit: 'kg' }]
  const { data: form } = await owner.post('/forms', {
    org_id: orgId,
    name: 'Weekly',
    category: 'check_in',
    fields_json,
  })
  // The cast to `never` switches off type checking of this record, so a field missing here shows
  // up only when the test runs.
  const submit = (responses_json: object) =>
    recordSubmission(store, {
      ...{ org_id: orgId, client_id: anna.id, form_id: form.id, form_name: 'Weekly', form_category: 'check_in' },
      ...{ form_fields_json: fields_json, responses_json, submitted_at: new Date().toISOString(), reviewed_at: null },
    } as never)
  const { id } = submit({ w: 70 })
  // `form_submission_id` ties the reply to the submission, and the draft status makes it count as
  // not sent.
  const more = { form_submission_id: id, delivery_status: 'draft' as const }
  postMessage(store, directConversation(store, anna), owner.user!, { body: 'Well done, and', more })

  await renderWithServer(owner, `/forms/${form.id}/builder?submission=${id}`)
  await screen.findByText('Submission Details', {}, { timeout: 10_000 })
  // The address opened the details sheet, which has to be closed before the row's menu is used.
  await userEvent.keyboard('{Escape}')
  await userEvent.click(await screen.findByRole('button', { name: /^Actions for/ }))
  await userEvent.click(await screen.findByRole('menuitem', { name: 'Delete' }))
  const question = await screen.findByRole('alertdialog')
  // What goes along is asked for only once the question is open, so this line has to be awaited.
  // The values come with the same answer and can be read at once.
  await within(question).findByText(/reply by Olga that has not been sent/)
  within(question).getByText(/values recorded from it: .*[Ww]eight/)
  await userEvent.click(within(question).getByRole('button', { name: 'Delete' }))
  await waitFor(() => expect(store.count(formSubmissions)).toBe(0))
}, 40_000)
