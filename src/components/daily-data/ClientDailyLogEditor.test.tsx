// @vitest-environment jsdom
import { screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { expect, test } from 'vitest'
import { type DailyLogField, metricFieldFromCatalog } from '@/lib/daily-data/dailyLog'
import { network, practice, renderWithServer } from '@/testing/renderWithServer'
import { AssignDailyLogTemplateDialog } from './AssignDailyLogTemplateDialog'
import { ClientDailyLogEditor } from './ClientDailyLogEditor'

/**
 * Takes the questions from the catalogue in the order given, each with its index. The keys must
 * exist there: the `!` silences the type check but does not catch a wrong one.
 */
const questions = (...keys: string[]) => keys.map((key, index) => metricFieldFromCatalog(key, index)!)
const keysOf = (log: { fields_json: DailyLogField[] }) => log.fields_json.map((field) => field.key)

/**
 * Holds the open state as a page would. The word "Closed" lets a test wait until the editor has
 * closed itself, which here follows a successful save.
 */
function Host(client: { clientId: string; orgId: string }) {
  const [open, setOpen] = useState(true)
  return (
    <>
      <p>{open ? 'Editing' : 'Closed'}</p>
      <ClientDailyLogEditor open={open} onOpenChange={setOpen} {...client} />
    </>
  )
}

/**
 * `prepare` runs after the log is stored and before the editor is drawn, so whatever it adds is
 * there when the editor first loads.
 */
async function openEditor(prepare: (people: ReturnType<typeof practice>) => unknown = () => {}) {
  const people = practice()
  const { owner, anna, orgId } = people
  const config = `/clients/${anna.id}/daily-log-config`
  // Besides two catalogue questions the log has one with a key and label of its own and a section,
  // to show that a save keeps what the coach did not touch.
  await owner.put(config, {
    fields_json: [
      ...questions('sys-steps', 'sys-energy'),
      { key: 'old-mood', label: 'Mood then', input_type: 'scale' },
    ],
    sections_json: [{ key: 'night' }],
  })
  await prepare(people)

  const { router } = await renderWithServer(owner, <Host clientId={anna.id} orgId={orgId} />)
  // `stored` asks the server anew at each call, so it tells what was saved and not what the editor
  // shows.
  return { ...people, router, user: userEvent.setup(), stored: async () => (await owner.get(config)).data }
}

const save = () => screen.getByRole('button', { name: 'Save' })

test('a coach adds a question, changes the order, and finds the older question still there', async () => {
  const { user, stored } = await openEditor()
  const preview = within(await screen.findByRole('region', { name: 'What the client sees' }))
  expect(preview.getByText('3 questions')).toBeTruthy()
  await user.click(screen.getByRole('switch', { name: 'Weight' }))
  const card = preview.getByRole('button', { name: /^Weight\. Alt/ })
  card.focus()
  // The new question joins at the end as the fourth of four, so three moves up make it the first.
  await user.keyboard('{Alt>}{ArrowUp}{ArrowUp}{ArrowUp}{/Alt}')
  await user.click(save())
  await screen.findByText('Closed')
  expect(await stored()).toMatchObject({ is_customized: true, sections_json: [{ key: 'night' }] })
  expect(keysOf(await stored())).toEqual(['sys-weight', 'sys-steps', 'sys-energy', 'old-mood'])
})

test('a question that a colleague has added meanwhile stays: the coach sees both lists as one, and saves once more', async () => {
  const { user, owner, restricted, anna, stored } = await openEditor()
  // Waiting for the switch makes sure that the editor has read the log before the colleague
  // changes it. Otherwise there would be no conflict.
  await user.click(await screen.findByRole('switch', { name: 'Weight' }))
  await restricted.put(`/clients/${anna.id}/daily-log-config`, {
    fields_json: [...(await stored()).fields_json, ...questions('sys-mood')],
  })
  await user.click(save())
  await screen.findByText('Changed elsewhere')
  // The first save wrote nothing: the colleague's question is there, but Weight is not.
  expect(keysOf(await stored())).toEqual(['sys-steps', 'sys-energy', 'old-mood', 'sys-mood'])
  await user.click(save())
  await screen.findByText('Closed')
  const { data } = await owner.get(`/clients/${anna.id}/daily-log-config`)
  // Sorted on both sides, because this test is about no question getting lost, not about their
  // order.
  expect(keysOf(data).sort()).toEqual(['old-mood', 'sys-energy', 'sys-mood', 'sys-steps', 'sys-weight'])
})

test('nothing can be saved while the log could not be read', async () => {
  const people = practice()
  const config = `/clients/${people.anna.id}/daily-log-config`
  await people.owner.put(config, { fields_json: questions('sys-steps') })
  // Requests to this route fail until the returned function is called. It has to be set up before
  // the editor is drawn, so that the first read fails.
  const mend = network.fail('GET /clients/:id/daily-log-config')
  await renderWithServer(
    people.owner,
    <ClientDailyLogEditor open onOpenChange={() => {}} clientId={people.anna.id} orgId={people.orgId} />,
  )
  const user = userEvent.setup()
  await screen.findByText('The daily log could not be loaded')
  expect(save()).toHaveProperty('disabled', true)
  mend()
  await user.click(screen.getByRole('button', { name: 'Try again' }))
  expect(await screen.findByText(/· 1 question$/)).toBeTruthy()
})

test('a template replaces the list until that is undone; leaving for the templates asks first', async () => {
  // The template has one question and the client's log three, so the counts below tell which of
  // the two lists is on show.
  const { user, router, stored } = await openEditor(({ owner, orgId }) =>
    owner.post('/daily-log-templates', { org_id: orgId, name: 'Short', fields_json: questions('sys-sleep') }),
  )
  await user.click(await screen.findByRole('button', { name: /choose a template/ }))
  await user.click(screen.getByRole('button', { name: /^Short/ }))
  expect(screen.getByText(/^Loaded Short: 1 question\./)).toBeTruthy()
  expect(screen.getByText('Same as Short · 1 question')).toBeTruthy()
  await user.click(screen.getByRole('button', { name: 'Undo' }))
  expect(screen.getByText('Custom for this client · 3 questions')).toBeTruthy()
  // After the undo the list is as it was stored, so there is nothing to save. The switch below
  // makes a change again, without which leaving would have nothing to ask about.
  expect(save()).toHaveProperty('disabled', true)

  await user.click(screen.getByRole('switch', { name: 'Weight' }))
  await user.click(screen.getByRole('button', { name: /Manage templates/ }))
  const question = within(await screen.findByRole('alertdialog', { name: 'Leave without saving?' }))
  // The route must not change before the question is answered. Saving from the question then does
  // both: it stores the log and goes on to the templates.
  expect(router.state.location.pathname).toBe('/')
  await user.click(question.getByRole('button', { name: 'Save' }))
  await waitFor(() => expect(router.state.location.pathname).toBe('/forms'))
  expect(keysOf(await stored())).toContain('sys-weight')
})

test('a new metric of the coach’s own is kept in its form until the library has it', async () => {
  const { user } = await openEditor()
  await user.click(await screen.findByRole('button', { name: 'Add Custom Metric' }))
  await user.type(screen.getByPlaceholderText('e.g. Caffeine Intake'), 'Tea')
  const mend = network.fail('POST /coach-library')
  await user.click(screen.getByRole('button', { name: 'Add metric' }))
  await screen.findByText('Could not add it to your library')
  // The failed request must not empty the form: the same name is sent again without being typed
  // anew.
  expect(screen.getByPlaceholderText('e.g. Caffeine Intake')).toHaveProperty('value', 'Tea')
  mend()
  await user.click(screen.getByRole('button', { name: 'Add metric' }))
  expect(await screen.findByText('"Tea" is in your library')).toBeTruthy()
  // The new metric may have more than one switch on the page, so the first is taken. It is on, so
  // adding a metric to the library also puts it in this client's log.
  expect(screen.getAllByRole('switch', { name: 'Tea' })[0]?.getAttribute('aria-checked')).toBe('true')
})

test('a template goes to several clients after the coach has agreed to replace a log', async () => {
  const { owner, anna, boris, orgId } = practice()
  // Anna starts with a hidden column for a question that the template has too, which shows further
  // down whether her choice outlasts the assignment.
  const before = { fields_json: questions('sys-steps', 'sys-energy'), columns_json: [column('sys-energy', false)] }
  await owner.put(`/clients/${anna.id}/daily-log-config`, before)
  const template = { org_id: orgId, name: 'Short', fields_json: questions('sys-energy', 'sys-sleep') }
  const { id } = (await owner.post('/daily-log-templates', template)).data
  await renderWithServer(
    owner,
    <AssignDailyLogTemplateDialog open onOpenChange={() => {}} orgId={orgId} templateId={id} />,
  )
  const user = userEvent.setup()
  await user.click(await screen.findByRole('checkbox', { name: /Anna/ }))
  await user.click(screen.getByRole('checkbox', { name: /Boris/ }))
  await user.click(await screen.findByRole('button', { name: 'Assign (2)' }))
  // Two clients are ticked but only Anna has a log, so the warning counts one.
  expect((await screen.findByRole('alert')).textContent).toContain('1 client(s) already have a daily log')
  // The first press only asks. Not even Boris, who has no log to lose, has been given one yet.
  expect((await owner.get(`/clients/${boris.id}/daily-log-config`)).data).toBeNull()
  await user.click(screen.getByRole('button', { name: 'Confirm & Replace' }))
  await screen.findByText('Assigned "Short" to 2 client(s).')
  const log = (await owner.get(`/clients/${anna.id}/daily-log-config`)).data
  expect(log).toMatchObject({ template_id: id, is_customized: false })
  // The energy column is still hidden, as Anna's log had it. Sleep is new with the template and
  // starts visible, steps had no column before and gets none, and the daily note has a column
  // though it is not among the template's questions.
  expect(log.columns_json.map((one: { key: string; visible: boolean }) => [one.key, one.visible])).toEqual([
    ['sys-energy', false],
    ['sys-sleep', true],
    ['sys-daily-note', true],
  ])
})

/**
 * Can stand below the test that uses it, because the test bodies run only after the whole module
 * has been read.
 */
const column = (key: string, visible: boolean) => ({ key, label: key, source: 'metric', order_index: 0, visible })
