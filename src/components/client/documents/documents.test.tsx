// @vitest-environment jsdom
import { screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { network, practice, renderWithServer } from '@/testing/renderWithServer'
import { AddFromLibraryDialog } from './AddFromLibraryDialog'
import { ClientDocuments } from './ClientDocuments'

/**
 * Waits for the button to appear, so a test can press right after a step that still loads. A
 * string has to match the whole accessible name: 'Health' doesn't hit "Delete Health".
 */
const press = async (name: string | RegExp) => userEvent.click(await screen.findByRole('button', { name }))

test('after an upload that broke off, the files that arrived are listed; a refused deletion keeps the file', async () => {
  const { owner, anna, orgId } = practice()
  await renderWithServer(owner, <ClientDocuments clientId={anna.id} orgId={orgId} />)
  await screen.findByText('No files yet')
  // The content is a single "x", which the last check reads back from storage.
  const file = (name: string) => new File(['x'], name, { type: 'text/plain' })
  const picker = screen.getByLabelText('Files to upload')
  await userEvent.upload(picker, [file('One.txt')])
  await screen.findByText('One.txt')
  // Makes the request that records a file for the client fail until the returned function is
  // called. That happens before the deletion part, so the two failures don't mix.
  const fail = network.fail('POST /clients/:id/files')
  await userEvent.upload(picker, [file('Two.txt'), file('Three.txt')])
  await screen.findByText('Upload failed')
  expect(network.sent('POST /media/upload')).toHaveLength(2)
  fail()

  // The deletion is refused first. The record must still be there, and its storage path must still
  // give a URL.
  const refuse = network.fail('DELETE /client-files/:id')
  await press('Delete One.txt')
  await screen.findByText('Error')
  // Taken from the server, since the path isn't on the screen. It is kept for the check after the
  // undo, when the same path has to give the content again.
  const [stored] = (await owner.get(`/clients/${anna.id}/files?folder_id=`)).data
  expect((await owner.get(`/media/url/${stored.storage_path}`)).status).toBe(200)
  refuse()
  // With the refusal lifted the deletion goes through, and Undo brings the file back. Reading the
  // raw content shows that the stored bytes are there too, not just the row in the list.
  await press('Delete One.txt')
  await screen.findByText('No files yet')
  await press('Undo')
  await screen.findByText('One.txt')
  expect((await owner.get(`/media/raw/${stored.storage_path}`)).data).toBe('x')
})

test('a file that was stored while the answer got lost is listed, and opens', async () => {
  const { owner, anna, orgId } = practice()
  await renderWithServer(owner, <ClientDocuments clientId={anna.id} orgId={orgId} />)
  await screen.findByText('No files yet')
  // The server handles this request but the page never hears of it. So the page reports a failure
  // and must still list the file, which takes a fresh look at the server.
  network.loseAnswer('POST /clients/:id/files')
  await userEvent.upload(screen.getByLabelText('Files to upload'), [new File(['x'], 'Blood.txt')])
  await screen.findByText('Upload failed')
  await screen.findByText('Blood.txt')
  const [stored] = (await owner.get(`/clients/${anna.id}/files?folder_id=`)).data
  expect((await owner.get(`/media/raw/${stored.storage_path}`)).data).toBe('x')
})

test('a folder that holds something stays, and says why', async () => {
  const { owner, anna, orgId } = practice()
  // Health holds Blood before the page renders, so the first attempt to delete it meets a folder
  // that isn't empty.
  const folder = (await owner.post(`/clients/${anna.id}/folders`, { name: 'Health' })).data
  await owner.post(`/clients/${anna.id}/folders`, { name: 'Blood', parent_folder_id: folder.id })
  await renderWithServer(owner, <ClientDocuments clientId={anna.id} orgId={orgId} />)
  await press('Delete Health')
  await screen.findByText(/Only an empty folder can be deleted/)
  // Goes down two levels to the empty Blood and back to the top, where Health must still be
  // offered for deletion.
  await press('Health')
  await press('Blood')
  await screen.findByText('No files yet')
  await press('All files')
  await screen.findByRole('button', { name: 'Delete Health' })
})

test('what was chosen in several library folders is given at once; a chosen folder ticks all that is in it', async () => {
  const { owner, anna, orgId } = practice()
  // Without a parent the folder stands at the top of the library.
  const folder = async (name: string, parent_folder_id: string | null = null) =>
    (await owner.post('/content-folders', { org_id: orgId, name, parent_folder_id })).data
  const food = await folder('Food')
  await folder('Recipes', food.id)
  await folder('Start')
  await renderWithServer(owner, <AddFromLibraryDialog open onOpenChange={() => {}} clientId={anna.id} />)
  // The choices are made on different levels, Start at the top and Recipes inside Food, so they
  // have to outlast moving between folders.
  await userEvent.click(await screen.findByRole('checkbox', { name: 'Give Start' }))
  await press('Food')
  await userEvent.click(await screen.findByRole('checkbox', { name: 'Give Recipes' }))
  await press('Library')
  await userEvent.click(await screen.findByRole('checkbox', { name: 'Give Food' }))
  await press('Food')
  // Food is chosen as a whole by now, so Recipes inside it shows a mark in place of a checkbox.
  await screen.findByRole('img', { name: 'Given' })
  expect(screen.queryByRole('checkbox')).toBeNull()
  // The three are Start, Recipes and Food: Recipes still counts, though Food covers it. The server
  // must end up with as many assignments.
  await press('Give 3')
  await waitFor(async () => {
    const given = (await owner.get(`/content-assignments?org_id=${orgId}&target_id=${anna.id}`)).data
    expect(given).toHaveLength(3)
  })
})

test('a link to the forms goes there again when cards above them have loaded', async () => {
  const { owner, anna } = practice()
  const scroll = vi.spyOn(Element.prototype, 'scrollIntoView')
  // Holds back the answer for the notes until `load()` is called, so the forms are shown while a
  // card above them is still waiting.
  const load = network.hold('GET /clients/:id/notes')
  await renderWithServer(owner, `/clients/${anna.id}?tab=forms`)
  await screen.findByText('No form submissions yet', {}, { timeout: 20_000 })
  // Forgets the scrolling of the first arrival. Without this the last check could pass on that
  // call and prove nothing about the time after the notes came.
  scroll.mockClear()
  load()
  await screen.findByText('No notes yet')
  await waitFor(() => expect(scroll).toHaveBeenCalledWith(expect.objectContaining({ block: 'center' })))
  scroll.mockRestore()
}, 30_000)
