// @vitest-environment jsdom
import { screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test } from 'vitest'
import { losePage } from '@/testing/losePage'
import { practice, renderWithServer } from '@/testing/renderWithServer'
import { BulkMessageDialog } from './BulkMessageDialog'

// Draws the same dialog twice with a lost page in between, so the words in the second one can come
// only from the stored draft.
test('a message to many that comes back after a reload says that it may have been sent', async () => {
  const { owner, orgId, anna } = practice()
  const clients = [{ ...anna, status: 'active' as const }]
  const dialog = <BulkMessageDialog open onOpenChange={() => {}} orgId={orgId} clients={clients} onSent={() => {}} />
  await renderWithServer(owner, dialog)
  await userEvent.type(await screen.findByLabelText('Message'), 'Closed on Friday')
  // The notice belongs to a draft found on opening; words typed just now must not bring it up.
  expect(screen.queryByText('Your unsaved changes are back')).toBeNull()
  losePage()
  await renderWithServer(owner, dialog)
  expect(await screen.findByLabelText('Message')).toHaveProperty('value', 'Closed on Friday')
  // The notice has to ask for a look at the conversations first, since sending again could double
  // the message.
  await screen.findByText(/or while they were\. Look first whether they are there/)
})
