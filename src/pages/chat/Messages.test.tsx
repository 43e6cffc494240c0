// @vitest-environment jsdom
import { screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test } from 'vitest'
import { conversationsChanged } from '@/lib/chat/shell/cache'
import { practice, renderWithServer } from '@/testing/renderWithServer'

// A draft is worth keeping only if access goes while somebody is typing, so the order matters:
// open the chat, type, take the client away, then look at the field.
test('a chat whose client gets another coach stays open with what is being written, and says so', async () => {
  const { owner, restricted, orgId, anna } = practice()
  const { id } = (await owner.post('/conversations', { org_id: orgId, type: 'direct', client_id: anna.id })).data
  await renderWithServer(restricted, `/messages?c=${id}`)
  const field = await screen.findByRole<HTMLTextAreaElement>('textbox', { name: 'Message' })
  await userEvent.type(field, 'Rest your knee')

  const team_user_id = restricted.user!.id
  await owner.put('/team/client-assignments', { org_id: orgId, team_user_id, client_ids: [] })
  // Awaited before the notice is looked for, since the assignment was changed by the owner's
  // request and not by anything done on the page.
  await conversationsChanged(orgId)
  await screen.findByText('This chat is closed to you')
  // The field is queried anew, so a thread mounted afresh with an empty field would fail here.
  expect(screen.getByRole<HTMLTextAreaElement>('textbox', { name: 'Message' }).value).toBe('Rest your knee')
})
