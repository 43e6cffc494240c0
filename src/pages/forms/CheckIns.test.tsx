// @vitest-environment jsdom
import { screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test } from 'vitest'
import { practice, renderWithServer } from '@/testing/renderWithServer'
import { formSubmissions } from '../../../server/rooms/forms/records'
import CheckIns from './CheckIns'

test('"Mark all reviewed" closes all, and leads to the replies that are written and not sent', async () => {
  const { owner, store, orgId, anna, boris } = practice()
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
  send(boris)
  const { id: form_submission_id } = send(anna)
  const chat = (await owner.post('/conversations', { org_id: orgId, type: 'direct', client_id: anna.id })).data
  await owner.post('/chat-messages', { conversation_id: chat.id, body: 'Well done!', form_submission_id })

  await renderWithServer(owner, <CheckIns />, { path: '/check-ins', url: '/check-ins' })
  await userEvent.click(await screen.findByRole('button', { name: 'Mark all reviewed' }))
  const notice = await screen.findByRole('alert')
  expect(notice.textContent).toBe('1 reply is written and not sentAnna Berg')
  await userEvent.click(within(notice).getByRole('button', { name: 'Anna Berg' }))
  await screen.findByText(/A reply is written and not sent\.$/)
  await screen.findByRole('link', { name: 'Reply' })
  expect((await screen.findAllByTestId('checkin-row')).map((row) => row.textContent).sort()).toEqual([
    expect.stringMatching(/^.*Anna BergDraft · 1/),
    expect.not.stringContaining('Draft'),
  ])
  await waitFor(() => expect(screen.queryByRole('alert')).toBeNull())
})
