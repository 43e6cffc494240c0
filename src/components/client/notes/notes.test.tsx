// @vitest-environment jsdom
import { screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test } from 'vitest'
import { practice, renderWithServer } from '@/testing/renderWithServer'
import { CoachNotesList } from './CoachNotesList'
import { LimitationsList } from './LimitationsList'

/**
 * Waits for the button to appear, so a press may directly follow a render or a request. A string
 * must equal the whole accessible name. A row's name also holds the author and the day, which is
 * why rows are pressed by a pattern such as /^Sleep/.
 */
const press = async (name: string | RegExp) => userEvent.click(await screen.findByRole('button', { name }))

test('with a pinned note all others wait behind "Load more", and another filter starts again', async () => {
  const { owner, anna, orgId } = practice()
  const add = (content: string, more = {}) =>
    owner.post(`/clients/${anna.id}/notes`, { title: content, content, ...more })
  // Posted one after another, so their order of creation is certain; the checks below expect the
  // newest first.
  for (let count = 1; count <= 6; count++) await add(`Session ${count}`, { category: 'session' })
  await add('Knee', { pinned: true, category: 'medical' })
  await renderWithServer(owner, <CoachNotesList clientId={anna.id} orgId={orgId} />)
  // Reads the first element with the class font-medium in each row, which is the title in NoteRow.
  // Changing that class there breaks these checks.
  const titles = () => screen.getAllByRole('listitem').map((row) => row.querySelector('.font-medium')?.textContent)
  await screen.findByText('Knee')
  expect(titles()).toEqual(['Knee'])
  await press('Load more · 6')
  // Five more joined the pinned one, so one of the seven notes is still held back.
  expect(titles()).toHaveLength(6)
  await press('Session')
  // None of the session notes is pinned, so the first three of six are shown, and the notes
  // revealed under 'All' don't carry over.
  expect(titles()).toEqual(['Session 6', 'Session 5', 'Session 4'])
  await press('Nutrition')
  await screen.findByText('No matching notes')
  await press('All')
  // The pin sign has a label of its own, which puts 'Pinned' in front of the title in the row's
  // name.
  await press(/^Pinned Knee/)
  await press('Unpin')
  await screen.findByText('Note unpinned')
  // Knee was written last, so it still leads without its pin, and now three notes are shown
  // instead of one. The wait allows for a list that changes later than the toast.
  await waitFor(() => expect(titles()).toEqual(['Knee', 'Session 6', 'Session 5']))
})

test('a member who doesn’t manage clients reads a colleague’s note, and changes only their own', async () => {
  const { owner, assistant, anna, orgId } = practice()
  await owner.post(`/clients/${anna.id}/notes`, { title: 'Sleep', content: 'Sleeps badly' })
  await assistant.post(`/clients/${anna.id}/notes`, { title: 'Call', content: 'Called on Monday' })
  const { unmount } = await renderWithServer(assistant, <CoachNotesList clientId={anna.id} orgId={orgId} />)
  await press(/^Sleep/)
  await screen.findByText('Sleeps badly')
  // The text is already unfolded here, so the button is missing because of the note and not
  // because the row is closed.
  expect(screen.queryByRole('button', { name: 'Edit' })).toBeNull()
  await press(/^Call/)
  // Both rows are open now. The search fails on more than one match, so this also proves that
  // Sleep still has no such button.
  await screen.findByRole('button', { name: 'Edit' })
  // Takes the desk list away first, or each row would be found twice once the phone list is drawn.
  unmount()

  // A phone opens the form; a note that can't be changed unfolds in place.
  await renderWithServer(assistant, <CoachNotesList clientId={anna.id} orgId={orgId} />, { phone: true })
  await press(/^Sleep/)
  expect(screen.queryByRole('dialog')).toBeNull()
  await press(/^Call/)
  await screen.findByRole('dialog', { name: 'Edit Note' })
})

test('emptied details of a limitation are gone', async () => {
  const { owner, anna, orgId } = practice()
  const path = `/clients/${anna.id}/limitations`
  await owner.post(path, { title: 'Left knee', content: 'No jumping', pinned: true })
  await renderWithServer(owner, <LimitationsList clientId={anna.id} orgId={orgId} />)
  await press(/Left knee/)
  await press('Edit')
  await userEvent.clear(await screen.findByLabelText('Details (optional)'))
  await press('Save')
  await screen.findByText('Updated')
  // Asks the server instead of the screen: the details must be stored as null, while the title and
  // the pin come through the change untouched.
  expect((await owner.get(path)).data).toMatchObject([{ title: 'Left knee', content: null, pinned: true }])
})
