// @vitest-environment jsdom
import { screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test } from 'vitest'
import { MilestoneDialog } from '@/components/goals/milestones/MilestoneDialog'
import { practice, renderWithServer } from '@/testing/renderWithServer'

/**
 * What `practice` returns: the test reads the owner, the assistant and their organisation from it.
 */
type People = ReturnType<typeof practice>
/**
 * Posts as the owner, so the record exists before the assistant opens it. `more` is spread last,
 * so it can add to the shared body or replace its name. The id that comes back goes into the
 * address.
 */
const made = async ({ owner, orgId }: People, path: string, more: object) =>
  (await owner.post(path, { org_id: orgId, name: 'Base', ...more })).data.id

const EDITORS = [
  {
    editor: 'a workout',
    url: async (people: People) =>
      `/workout/edit/${await made(people, '/workout-sessions', { workout_type: 'structured' })}`,
    field: 'Workout Name',
  },
  {
    editor: 'a section template',
    url: async (people: People) =>
      `/section-template/edit/${await made(people, '/section-templates', { groups_json: [] })}`,
    field: 'New Section Template',
  },
  { editor: 'a new workout', url: () => '/workout/new/structured', field: 'Workout Name' },
  {
    editor: 'a program',
    url: async (people: People) => {
      // The field looked for belongs to a phase, so the program gets one before its address is
      // handed out.
      const id = await made(people, '/programs', {})
      await people.owner.post(`/programs/${id}/phases`, { name: 'Base', order_index: 0 })
      return `/program/edit/${id}`
    },
    field: 'Phase name',
  },
]

test.each(EDITORS)('a member without the right learns it before the first word: $editor', async ({ url, field }) => {
  const people = practice()
  // `url` is awaited first, as it may still have to create what the page shows.
  await renderWithServer(people.assistant, await url(people))
  const name = await screen.findByRole<HTMLInputElement>('textbox', { name: field })
  expect(screen.getByRole('note').textContent).toMatch(/^View only/)
  // Read from the page, since the editors need not start with the same text.
  const before = name.value
  await userEvent.type(name, 'Words')
  // A large editor refuses a letter once it is painted.
  await waitFor(() => expect(name.value).toBe(before))
  // Nothing was changed, so leaving asks nothing and loses nothing.
  await userEvent.click(screen.getByRole('button', { name: /^Back/ }))
  // `queryByRole` gives null where `getByRole` would throw, so a missing dialog can be expected.
  expect(screen.queryByRole('alertdialog')).toBeNull()
})

const CHOICES = [
  { editor: 'templates of daily logs', url: () => '/forms?category=daily_log&tab=coaching_data', choice: 'Weight' },
  { editor: 'questions after a workout', url: () => '/forms?category=post_workout&tab=coaching_data', choice: /./ },
]

test.each(CHOICES)('and before the first choice: $editor', async ({ url, choice }) => {
  const people = practice()
  await made(people, '/daily-log-templates', { fields_json: [{ key: 'sys-steps', label: 'Steps' }] })
  await renderWithServer(people.assistant, url())
  // `/./` matches a switch with any name at all, so several may be found and the first one is
  // taken.
  const [question] = await screen.findAllByRole('switch', { name: choice })
  expect(screen.getByRole('note').textContent).toMatch(/^View only/)
  // On or off does not matter here: the click must leave the state as it was.
  const before = question!.getAttribute('aria-checked')
  await userEvent.click(question!)
  expect(question!.getAttribute('aria-checked')).toBe(before)
  expect(screen.queryByText('Unsaved changes')).toBeNull()
})

test('and in a dialog, where nothing can be sent either', async () => {
  const { assistant, anna } = practice()
  await renderWithServer(assistant, <MilestoneDialog clientId={anna.id} onClose={() => {}} />)
  const name = await screen.findByRole<HTMLInputElement>('textbox', { name: 'Milestone name' })
  expect(screen.getByRole('note').textContent).toMatch(/^View only/)
  await userEvent.type(name, 'Meet')
  // The field starts empty, so one letter let through would show.
  expect(name.value).toBe('')
  expect(screen.getByRole('button', { name: 'Add milestone' })).toHaveProperty('disabled', true)
})
