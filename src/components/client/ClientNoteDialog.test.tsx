// @vitest-environment jsdom
import { screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test } from 'vitest'
import { practice, renderWithServer } from '@/testing/renderWithServer'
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
