// @vitest-environment jsdom
import { screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test } from 'vitest'
import { network, practice, renderWithServer } from '@/testing/renderWithServer'
import { ClientNoteDialog } from './ClientNoteDialog'

test('a text that a colleague has changed meanwhile is replaced only after a question; other fields keep theirs', async () => {
  const { owner, restricted, anna, orgId } = practice()
  const notes = `/clients/${anna.id}/notes`
  const note = (await restricted.post(notes, { title: 'Knee', content: 'Hurts on stairs' })).data
  const stored = async () => (await owner.get(notes)).data[0]
  const user = userEvent.setup()
  await renderWithServer(
    owner,
    <ClientNoteDialog open onOpenChange={() => {}} clientId={anna.id} orgId={orgId} editingNote={note} />,
  )
  const content = await screen.findByRole('textbox', { name: /^Content/ })
  const save = () => user.click(screen.getByRole('button', { name: 'Save Changes' }))

  await restricted.patch(`${notes}/${note.id}`, { title: 'Left knee' })
  await user.type(content, ' and slopes')
  await save()
  await waitFor(async () =>
    expect(await stored()).toMatchObject({ title: 'Left knee', content: 'Hurts on stairs and slopes' }),
  )

  await restricted.patch(`${notes}/${note.id}`, { content: 'No squats until March!' })
  await user.type(content, '.')
  await save()
  await user.click(await screen.findByRole('button', { name: 'Not now' }))
  expect(await stored()).toMatchObject({ content: 'No squats until March!' })
  expect(content).toHaveProperty('value', 'Hurts on stairs and slopes.')
  await save()
  await user.click(await screen.findByRole('button', { name: 'Replace with mine' }))
  await waitFor(async () => expect(await stored()).toMatchObject({ content: 'Hurts on stairs and slopes.' }))
})

test('a note is there once, with its newest text, when more was typed after a lost answer', async () => {
  const { owner, restricted, anna, orgId } = practice()
  const notes = `/clients/${anna.id}/notes`
  const stored = async () => (await owner.get(notes)).data
  const user = userEvent.setup()
  const open = (props?: object) => (
    <ClientNoteDialog open onOpenChange={() => {}} clientId={anna.id} orgId={orgId} {...props} />
  )
  const type = async (text: string) => user.type(await screen.findByRole('textbox', { name: /^Content/ }), text)
  const save = (name: string) => user.click(screen.getByRole('button', { name }))

  const { unmount } = await renderWithServer(owner, open())
  let heardAgain = network.loseAnswer('POST /clients/:id/notes')
  await user.type(await screen.findByRole('textbox', { name: /^Title/ }), 'Knee')
  for (const text of ['Hurts', ' on stairs']) {
    await type(text)
    await save('Create Note')
    await screen.findByRole('alert')
  }
  heardAgain()
  await user.clear(screen.getByRole('textbox', { name: /^Title/ }))
  await type(' and slopes')
  await save('Create Note')
  await waitFor(async () =>
    expect(await stored()).toMatchObject([{ title: null, content: 'Hurts on stairs and slopes' }]),
  )
  unmount()

  const [note] = await stored()
  await renderWithServer(owner, open({ editingNote: note }))
  heardAgain = network.loseAnswer('PATCH /clients/:id/notes/:noteId')
  await type('. No squats')
  await save('Save Changes')
  await screen.findByRole('alert')
  heardAgain()
  await type(' until March')
  await save('Save Changes')
  await waitFor(async () => expect((await stored())[0].content).toMatch(/No squats until March$/))

  // A colleague's text is still no answer of one's own.
  await restricted.patch(`${notes}/${note.id}`, { content: 'Squats are fine' })
  await type('!')
  await save('Save Changes')
  await screen.findByRole('button', { name: 'Not now' })
})
