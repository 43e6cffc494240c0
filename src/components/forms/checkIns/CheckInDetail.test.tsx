// @vitest-environment jsdom
import { screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { expect, test } from 'vitest'
import type { FormSubmission } from '@/lib/forms/records'
import { network, practice, renderWithServer } from '@/testing/renderWithServer'
import { formSubmissions } from '../../../../server/rooms/forms/records'
import { CheckInDetail } from './CheckInDetail'

/**
 * A small inbox of two check-ins. The key makes React mount CheckInDetail afresh on each switch,
 * so a test can see what outlives the component and what does not.
 */
function Inbox({ submissions }: { submissions: FormSubmission[] }) {
  const [index, setIndex] = useState(0)
  const shown = submissions[index]!
  return (
    <>
      <button type="button" onClick={() => setIndex(1 - index)}>
        Other
      </button>
      <CheckInDetail key={shown.id} submission={shown} onMarkReviewed={() => {}} />
    </>
  )
}

/**
 * Creates a form with two questions and two check-ins by the same client, shows them to the owner,
 * and returns the people along with helpers for the first check-in.
 */
async function openCheckIn() {
  const people = practice()
  const { owner, store, orgId, anna } = people
  const form = (await owner.post('/forms', { org_id: orgId, name: 'Weekly', category: 'check_in' })).data
  // The label doubles as the id, so the keys in responses_json below match the questions.
  const questions = ['Sleep', 'Energy'].map((label) => ({ id: label, type: 'short_text', label }))
  // Each check-in gives its own month as the answer to both questions, so a text in a note shows
  // which check-in it came from.
  const [id, other] = ['May', 'June'].map(
    (responses) =>
      store.insert(formSubmissions, {
        org_id: orgId,
        client_id: anna.id,
        form_id: form.id,
        form_name: 'Weekly',
        form_category: 'check_in',
        submitted_at: '2026-05-30T10:00:00.000Z',
        reviewed_at: null,
        responses_json: { Sleep: responses, Energy: responses },
        form_fields_json: questions,
      } as never).id,
  ) as [string, string]
  // Both have the same submission time, so they are picked by id below and not by their place in
  // the list.
  const submissions = (await owner.get(`/form-submissions?org_id=${orgId}`)).data
  await renderWithServer(
    owner,
    <Inbox submissions={[id, other].map((wanted) => submissions.find((one: FormSubmission) => one.id === wanted))} />,
  )
  return {
    ...people,
    user: userEvent.setup(),
    note: `/check-ins/${id}/note`,
    // Waits for the button to appear, so callers need no waiting of their own after a switch or a
    // request.
    press: async (name: string | RegExp) => userEvent.click(await screen.findByRole('button', { name })),
    // A function, because the text box is a new element after each remount.
    field: () => screen.findByRole<HTMLTextAreaElement>('textbox', { name: 'Check-in note' }),
  }
}

test('a note opens as it is by now, and what a colleague has written to it meanwhile is not replaced unasked', async () => {
  const { owner, restricted, note, user, press, field } = await openCheckIn()
  // The check-in is on screen before the colleague writes, so opening the editor has to bring in
  // text that came later.
  await screen.findByRole('button', { name: 'Take a note' })
  await restricted.put(note, { content: 'Knee hurts.' })
  await press('Take a note')
  expect((await field()).value).toBe('Knee hurts.')

  // An editor in which nothing was changed is not kept.
  await press('Other')
  // Written while the other check-in is shown; the untouched editor must not bring back the older
  // text on return.
  await restricted.put(note, { content: 'Knee hurts. No squats!' })
  await press('Other')
  await press(/Take a note|Edit/)
  await waitFor(async () => expect((await field()).value).toBe('Knee hurts. No squats!'))

  // From here there is a draft of one's own, and the colleague's next write conflicts with it.
  await user.type(await field(), ' Slept well.')
  await restricted.put(note, { content: 'Knee is fine again.' })
  await press('Save note')
  // Declining keeps both sides: the draft stays in the editor and the colleague's text stays on
  // the server.
  await press('Not now')
  expect((await field()).value).toBe('Knee hurts. No squats! Slept well.')
  expect((await owner.get(note)).data.content).toBe('Knee is fine again.')
  // Saving again asks again, and only the explicit choice overwrites.
  await press('Save note')
  await press('Replace with mine')
  await screen.findByText('Check-in note saved')
  expect((await owner.get(note)).data.content).toBe('Knee hurts. No squats! Slept well.')
})

test('answers on their way into a note arrive once each, also when another check-in is on screen by then', async () => {
  const { press, field } = await openCheckIn()
  // Holds the requests back until release is called, so both answers are under way at the same
  // time.
  const release = network.hold('POST /check-ins/:id/note-line')
  await press('Note the answer to Sleep')
  await press('Note the answer to Energy')
  expect(screen.getByRole('button', { name: 'Note the answer to Sleep' })).toHaveProperty('disabled', true)
  // The first check-in is unmounted before its requests are let go, so the lines have to arrive
  // without it.
  await press('Other')
  release()
  await press('Other')
  // The exact text checks three things: no line is doubled, the order is that of the clicks, and
  // the answers are those of May.
  await waitFor(async () => expect((await field()).value).toBe('Sleep: May\nEnergy: May'))
})
