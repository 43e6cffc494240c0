// @vitest-environment jsdom
import { screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { network, practice, renderWithServer } from '@/testing/renderWithServer'
import { ClientNoteDialog } from './ClientNoteDialog'

const press = async (name: string | RegExp) => userEvent.click(await screen.findByRole('button', { name }))

test('a note that could not be saved stays as typed, and is not thrown away without asking', async () => {
  const { owner, anna, orgId } = practice()
  const onOpenChange = vi.fn()
  await renderWithServer(owner, <ClientNoteDialog open onOpenChange={onOpenChange} clientId={anna.id} orgId={orgId} />)
  await userEvent.type(screen.getByLabelText(/^Content/), ' Sleeps badly ')
  const reconnect = network.offline()
  await press('Create Note')
  await screen.findByText('Failed to save note. Check the connection and try again.')
  await userEvent.keyboard('{Escape}')
  await screen.findByText('Discard this note?')
  expect(onOpenChange).not.toHaveBeenCalled()
  await press('Keep editing')
  reconnect()
  await press('Create Note')
  await waitFor(() => expect(onOpenChange).toHaveBeenCalledWith(false))
  expect((await owner.get(`/clients/${anna.id}/notes`)).data).toMatchObject([{ content: 'Sleeps badly' }])
})

test('an untouched note closes at once; a title taken away is gone, and what another tab wrote stays', async () => {
  const { owner, anna, orgId } = practice()
  const notes = `/clients/${anna.id}/notes`
  const { data: note } = await owner.post(notes, { org_id: orgId, title: 'Old', content: 'Knee', category: 'medical' })
  const onOpenChange = vi.fn()
  await renderWithServer(
    owner,
    <ClientNoteDialog open onOpenChange={onOpenChange} clientId={anna.id} orgId={orgId} editingNote={note} />,
  )
  await press('Cancel')
  expect(onOpenChange).toHaveBeenCalledWith(false)

  await owner.patch(`${notes}/${note.id}`, { content: 'Left knee' })
  await userEvent.clear(screen.getByLabelText('Title (optional)'))
  await press('Save Changes')
  await screen.findByText('Note updated')
  expect((await owner.get(notes)).data).toMatchObject([{ title: null, content: 'Left knee', category: 'medical' }])
})
