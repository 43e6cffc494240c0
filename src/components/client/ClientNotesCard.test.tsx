// @vitest-environment jsdom
import { screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { practice, renderWithServer } from '@/testing/renderWithServer'
import { ClientNotesCard } from './ClientNotesCard'

// Both notes belong to the same client and differ in their author. A note that can be opened is a
// button, so the role tells the two apart.
test('a member who doesn’t manage clients reads a colleague’s note, and opens only their own', async () => {
  const { owner, assistant, anna, orgId } = practice()
  await owner.post(`/clients/${anna.id}/notes`, { content: 'Sleeps badly' })
  await assistant.post(`/clients/${anna.id}/notes`, { content: 'Called on Monday' })
  await renderWithServer(assistant, <ClientNotesCard clientId={anna.id} orgId={orgId} />)

  // Waits for the loaded list first; on an empty card the check for a missing button would pass
  // without proving anything.
  await screen.findByText('Sleeps badly')
  expect(screen.queryByRole('button', { name: /Sleeps badly/ })).toBeNull()
  expect(screen.getByRole('button', { name: /Called on Monday/ })).toBeTruthy()
})
