// @vitest-environment jsdom
import { act, screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test } from 'vitest'
import { queryClient } from '@/lib/core/cache'
import { network, practice, renderWithServer } from '@/testing/renderWithServer'

/**
 * A practice with an empty folder "Guides" and a function that adds files to the library. Without
 * a folder's id a file lies at the top level.
 */
async function library() {
  const people = practice()
  const { owner, orgId, server, store } = people
  const folder = (await owner.post('/content-folders', { org_id: orgId, name: 'Guides' })).data
  const add = async (name: string, folder_id: string | null = null) => {
    const owned = { org_id: orgId, folder: 'content', uploaded_by: owner.user?.id }
    // The bytes are stored first, because the library's record points to them through
    // storage_path.
    const { id } = server.files.save(store, { name, type: 'text/csv', bytes: new Uint8Array(7) }, owned)
    return (await owner.post('/content-files', { org_id: orgId, name, folder_id, storage_path: id })).data
  }
  return { ...people, folder, add }
}

// Anna holds the file from the start. The dialog must wait for that fact, then give and take in a
// single save.
test('clients get and lose a file once it is known who has it', async () => {
  const { owner, orgId, anna, add } = await library()
  const menu = await add('Menu.csv')
  const give = { org_id: orgId, adds: [{ content_file_id: menu.id, target_id: anna.id }] }
  await owner.post('/content-assignments/bulk', give)
  await renderWithServer(owner, '/content')

  // Held before the dialog opens, so that its request for the holders is caught and the state
  // without an answer can be looked at.
  const release = network.hold('GET /content-assignments/recipients')
  await userEvent.click(await screen.findByRole('button', { name: 'Actions for Menu.csv' }))
  await userEvent.click(await screen.findByRole('menuitem', { name: 'Assign' }))
  const dialog = await screen.findByRole('dialog', { name: 'Assign Content' })
  // A tick made now would take the file from everybody who has it.
  await waitFor(() => expect(within(dialog).queryAllByRole('checkbox')).toEqual([]))
  release()

  // The first checkbox is skipped. The next two belong to the clients: Anna's is ticked because
  // she has the file, Boris's is not.
  const [, first, second] = await within(dialog).findAllByRole('checkbox')
  expect([first, second].map((box) => box!.getAttribute('aria-checked'))).toEqual(['true', 'false'])
  await userEvent.click(second!)
  // getByRole throws when nothing matches, so this line is a check in itself: the button counts
  // the one new client and not Anna, who has the file already. Once she is unticked the button
  // reads "Save".
  within(dialog).getByRole('button', { name: 'Give to 1' })
  await userEvent.click(first!)
  await userEvent.click(within(dialog).getByRole('button', { name: 'Save' }))
  await screen.findByText('Material updated')
  const holders = (await owner.get(`/content-assignments/recipients?content_file_id=${menu.id}`)).data
  expect(holders).toMatchObject([{ full_name: 'Boris Dahl' }])
})

test('who is taken off the list after a lost answer does not keep the file, also when the list was read again meanwhile', async () => {
  const { owner, add } = await library()
  const menu = await add('Menu.csv')
  await renderWithServer(owner, '/content')
  await userEvent.click(await screen.findByRole('button', { name: 'Actions for Menu.csv' }))
  await userEvent.click(await screen.findByRole('menuitem', { name: 'Assign' }))
  const dialog = await screen.findByRole('dialog', { name: 'Assign Content' })
  const [, anna, boris] = await within(dialog).findAllByRole('checkbox')
  await userEvent.click(anna!)
  await userEvent.click(boris!)
  // Set up before the click, so that the first attempt ends in an alert and leaves the dialog open
  // for a second one.
  const answerAgain = network.loseAnswer('POST /content-assignments/bulk')
  await userEvent.click(within(dialog).getByRole('button', { name: 'Give to 2' }))
  await within(dialog).findByRole('alert')
  answerAgain()
  // Has the queries read again between the two attempts, the case that could make the dialog
  // forget what it tried to give.
  await act(() => queryClient.invalidateQueries())
  // One click brings the button from "Give to 2" to "Give to 1", which shows that both ticks
  // outlasted the failure and the new read.
  await userEvent.click(boris!)
  await userEvent.click(within(dialog).getByRole('button', { name: 'Give to 1' }))
  await screen.findByText('1 item given')
  // Asked of the server and not of the screen: Boris must not be left with the file from the first
  // attempt.
  const holders = (await owner.get(`/content-assignments/recipients?content_file_id=${menu.id}`)).data
  expect(holders).toMatchObject([{ full_name: 'Anna Berg' }])
})

test('a folder that somebody has filled meanwhile is deleted only once the question counts what is in it', async () => {
  const { owner, folder, add } = await library()
  await renderWithServer(owner, '/content')
  await userEvent.click(await screen.findByRole('button', { name: 'Actions for Guides' }))
  await userEvent.click(await screen.findByRole('menuitem', { name: 'Delete' }))
  const question = await screen.findByRole('alertdialog', { name: 'Delete folder?' })
  // The count has to be in the cache while the folder is still empty. If the file came first, the
  // question could count it from the start and nothing would be out of date.
  await waitFor(() => expect(queryClient.getQueryData(['content-folder-usage', folder.id])).toBeDefined())
  const menu = await add('Menu.csv', folder.id)
  // Confirmed on a count of none, this click deletes nothing: the question now names one file, and
  // the 200 below shows that it is still there. The second click confirms the new count and takes
  // the file along with the folder.
  await userEvent.click(within(question).getByRole('button', { name: 'Delete' }))
  await within(question).findByText(/1 file inside will be deleted/)
  expect((await owner.get(`/content-files/${menu.id}`)).status).toBe(200)
  await userEvent.click(within(question).getByRole('button', { name: 'Delete' }))
  await screen.findByText('Deleted')
  expect((await owner.get(`/content-files/${menu.id}`)).status).toBe(404)
})

test('a search leaves out folders and finds files in all of them; a type without files is no empty library', async () => {
  const { owner, folder, add } = await library()
  await add('Menu.csv', folder.id)
  await renderWithServer(owner, '/content')
  await screen.findByRole('button', { name: 'Guides' })
  // Typed at the top level and in lower case, while the file is "Menu.csv" inside "Guides", so the
  // search must reach into folders and ignore case.
  await userEvent.type(screen.getByPlaceholderText('Search files...'), 'menu')
  await screen.findByRole('button', { name: 'Menu.csv' })
  expect(screen.queryByRole('button', { name: 'Guides' })).toBeNull()

  await userEvent.clear(screen.getByPlaceholderText('Search files...'))
  await userEvent.click(await screen.findByRole('button', { name: 'Guides' }))
  await screen.findByRole('button', { name: 'Menu.csv' })
  // The folder holds a CSV file and no PDF. The list becomes empty through the filter, so the page
  // must speak of no match and not of an empty library.
  await userEvent.click(screen.getByRole('button', { name: 'PDFs' }))
  await waitFor(() => expect(screen.queryByRole('button', { name: 'Menu.csv' })).toBeNull())
  expect(screen.queryByText('No files yet')).toBeNull()
  screen.getByText('No files match')
})
