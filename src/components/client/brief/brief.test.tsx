// @vitest-environment jsdom
import { screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test } from 'vitest'
import { network, practice, renderWithServer } from '@/testing/renderWithServer'
import { propose } from '../../../../server/rooms/assistant/suggestions'
import { SuggestedNotes } from './SuggestedNotes'

test('an accepted note is in the file even when the AI can’t be told so; a rejected one is not', async () => {
  const { owner, orgId, anna, store } = practice()
  for (const title of ['Equipment', 'Eats late']) {
    const payload = { title, category: 'general', content: title }
    propose(store, { org_id: orgId, client_id: anna.id, feature: 'client_notes', payload, in_queue: false })
  }
  const notes = async () => (await owner.get(`/clients/${anna.id}/notes`)).data
  const press = async (name: string) => userEvent.click((await screen.findAllByRole('button', { name }))[0]!)

  await renderWithServer(owner, <SuggestedNotes clientId={anna.id} />)
  const end = network.fail('POST /ai/feedback')
  await press('Add to the file')
  await screen.findByText('Added to the client file.')
  await waitFor(() => expect(screen.getAllByRole('button', { name: 'Not useful' })).toHaveLength(1))
  end()
  await press('Not useful')
  await screen.findByText('No suggestions waiting.')
  expect(await notes()).toHaveLength(1)
}, 30_000)
