// @vitest-environment jsdom
import { screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test } from 'vitest'
import { useDialog } from '@/hooks/useDialog'
import { network, practice, renderWithServer } from '@/testing/renderWithServer'
import { ClientNoteDialog } from './ClientNoteDialog'
import { CoachNotesList } from './notes/CoachNotesList'

// The dialog holds the note as it was first created and isn't given the colleague's later
// versions. The first round changes different fields on both sides and must merge silently; the
// second changes the same field and must ask.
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

  // The colleague touches only the title, the form only the content. Sending the whole form would
  // put "Knee" back over "Left knee".
  await restricted.patch(`${notes}/${note.id}`, { title: 'Left knee' })
  await user.type(content, ' and slopes')
  await save()
  // The click resolves before the request has finished, so the stored note is polled.
  await waitFor(async () =>
    expect(await stored()).toMatchObject({ title: 'Left knee', content: 'Hurts on stairs and slopes' }),
  )

  // Now the stored content differs from "Hurts on stairs and slopes", which this form saved last.
  await restricted.patch(`${notes}/${note.id}`, { content: 'No squats until March!' })
  await user.type(content, '.')
  await save()
  // Declining must lose neither text: the server keeps the colleague's, and the textarea keeps
  // what was typed.
  await user.click(await screen.findByRole('button', { name: 'Not now' }))
  expect(await stored()).toMatchObject({ content: 'No squats until March!' })
  expect(content).toHaveProperty('value', 'Hurts on stairs and slopes.')
  // The refusal settles nothing, so the same save has to raise the question again before it may
  // replace the text.
  await save()
  await user.click(await screen.findByRole('button', { name: 'Replace with mine' }))
  await waitFor(async () => expect(await stored()).toMatchObject({ content: 'Hurts on stairs and slopes.' }))
})

// First creating, then editing goes through a spell in which answers get lost. The form can't know
// then whether its text was stored, and typing goes on before the next try.
test('a note is there once, with its newest text, when more was typed after a lost answer', async () => {
  const { owner, restricted, anna, orgId } = practice()
  const notes = `/clients/${anna.id}/notes`
  const stored = async () => (await owner.get(notes)).data
  const user = userEvent.setup()
  // Without props the dialog creates a note; with editingNote it changes one.
  const open = (props?: object) => (
    <ClientNoteDialog open onOpenChange={() => {}} clientId={anna.id} orgId={orgId} {...props} />
  )
  const type = async (text: string) => user.type(await screen.findByRole('textbox', { name: /^Content/ }), text)
  const save = (name: string) => user.click(screen.getByRole('button', { name }))

  const { unmount } = await renderWithServer(owner, open())
  let heardAgain = network.loseAnswer('POST /clients/:id/notes')
  await user.type(await screen.findByRole('textbox', { name: /^Title/ }), 'Knee')
  // Each failed try carries another text, first "Hurts", then "Hurts on stairs", so a retry can't
  // be recognised by equal content.
  for (const text of ['Hurts', ' on stairs']) {
    await type(text)
    await save('Create Note')
    await screen.findByRole('alert')
  }
  heardAgain()
  // The title is emptied after tries that sent "Knee", so the last save must also take that away
  // again.
  await user.clear(screen.getByRole('textbox', { name: /^Title/ }))
  await type(' and slopes')
  await save('Create Note')
  // toMatchObject compares the length of arrays too, so a second note would fail here.
  await waitFor(async () =>
    expect(await stored()).toMatchObject([{ title: null, content: 'Hurts on stairs and slopes' }]),
  )
  // Two mounted dialogs would make the queries by role ambiguous.
  unmount()

  const [note] = await stored()
  await renderWithServer(owner, open({ editingNote: note }))
  // The lost answer leaves the form unsure whether ". No squats" was stored. The next save must go
  // through without taking that text for a colleague's.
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
  // The button belongs to the question, so finding it proves that the save didn't simply
  // overwrite.
  await screen.findByRole('button', { name: 'Not now' })
})

/**
 * Puts list and dialog around one useDialog state, so that the form can really close and open
 * again. The tests above render it permanently open.
 */
function Notes(whose: { clientId: string; orgId: string }) {
  const dialog = useDialog()
  return (
    <>
      <button type="button" onClick={() => dialog.show()}>
        New
      </button>
      <CoachNotesList {...whose} />
      <ClientNoteDialog {...dialog.props} {...whose} />
    </>
  )
}

// Covers the other end of a retry: once the form is discarded, its unanswered note has to turn up
// in the list, and an equal text in a new form isn't a repeat of it.
test('after a lost answer the closed form shows what was stored, and the same words in a new one are another note', async () => {
  const { owner, anna, orgId } = practice()
  const press = async (name: string) => userEvent.click(await screen.findByRole('button', { name }))
  const write = async () => {
    await press('New')
    await userEvent.type(await screen.findByRole('textbox', { name: /^Content/ }), 'Called, no answer')
    await press('Create Note')
  }
  await renderWithServer(owner, <Notes clientId={anna.id} orgId={orgId} />)
  const heardAgain = network.loseAnswer('POST /clients/:id/notes')
  await write()
  await screen.findByRole('alert')
  heardAgain()
  await press('Cancel')
  await press('Discard')
  // The form's textarea may hold the same words, so the selector counts only the list.
  await screen.findByText('Called, no answer', { selector: ':not(textarea)' })
  await write()
  await waitFor(() => expect(screen.getAllByText('Called, no answer', { selector: ':not(textarea)' })).toHaveLength(2))
})
