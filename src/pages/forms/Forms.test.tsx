// @vitest-environment jsdom
import { act, screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test } from 'vitest'
import { AssignFormModal } from '@/components/forms/AssignFormModal'
import { queryClient } from '@/lib/core/cache'
import { network, practice, renderWithServer } from '@/testing/renderWithServer'
import Forms from './Forms'

/**
 * The conditional question in a later test refers to the id q1, so the two must stay in step.
 */
const QUESTIONS = [{ id: 'q1', type: 'scale', label: 'Energy' }]

/**
 * Extends the people of practice() with two helpers that talk to the server as the owner. In
 * template, `more` is spread last, so a test can override a default, as with an empty fields_json.
 * names reads pairs such as ['Weekly', 'draft'] from the server, which lets a test check what is
 * stored and not just what the screen says.
 */
function studio() {
  const people = practice()
  const template = async (name: string, more = {}) =>
    (
      await people.owner.post('/forms', {
        org_id: people.orgId,
        name,
        category: 'check_in',
        fields_json: QUESTIONS,
        ...more,
      })
    ).data
  const names = async () => (await people.owner.get('/forms')).data.map((form: any) => [form.name, form.status])
  return { ...people, template, names }
}

test('a template is renamed in its place, and set active only when clients could answer it', async () => {
  const { owner, template, names } = studio()
  await template('Weekly', { fields_json: [] })
  const user = userEvent.setup()
  await renderWithServer(owner, <Forms />)
  // The pattern fits the menu button of whichever template is listed, and findByRole rejects
  // several matches, so this helper needs a list with exactly one.
  const choose = async (action: string) => {
    await user.click(await screen.findByRole('button', { name: /^Actions for/ }))
    await user.click(await screen.findByRole('menuitem', { name: action }))
  }
  await choose('Rename')
  await user.clear(await screen.findByRole('textbox', { name: 'Form name' }))
  await user.keyboard('Monday{Enter}')
  await screen.findByRole('button', { name: 'Monday' })
  await choose('Set Active')
  await screen.findByText('Not set active. The form has no questions yet.')
  // The two actions end differently: the new name is stored, while the refused activation leaves
  // the status at draft.
  expect(await names()).toEqual([['Monday', 'draft']])
})

test('a name that a colleague has changed meanwhile is replaced only when the coach says so', async () => {
  const { owner, template, names } = studio()
  const { id } = await template('Weekly')
  const user = userEvent.setup()
  await renderWithServer(owner, <Forms />)
  await user.click(await screen.findByRole('button', { name: /^Actions for/ }))
  await user.click(await screen.findByRole('menuitem', { name: 'Rename' }))
  const field = await screen.findByRole('textbox', { name: 'Form name' })
  // This write goes past the page while the name field is already open, so the page began its edit
  // from 'Weekly' while the server now holds 'Sunday'.
  await owner.patch(`/forms/${id}`, { name: 'Sunday' })
  await user.clear(field)
  await user.keyboard('Monday{Enter}')

  await screen.findByText('Changed elsewhere')
  await screen.findByRole('button', { name: 'Sunday' })
  // Enter alone has not overwritten the colleague's name. The server gets 'Monday' after the
  // button below is pressed.
  expect(await names()).toEqual([['Sunday', 'draft']])
  await user.click(screen.getByRole('button', { name: 'Replace with mine' }))
  await screen.findByRole('button', { name: 'Monday' })
  expect(await names()).toEqual([['Monday', 'draft']])
})

test('a template that is set active or assigned tells of a question that no client will see', async () => {
  const { owner, template } = studio()
  // q2 shows when q1 is greater than 10. The page counts that as an answer the scale question
  // can't give, so q2 would stay hidden for good.
  const conditions = { show_if: [{ fieldId: 'q1', operator: 'greater_than', value: '10' }], logic: 'and' }
  await template('Weekly', { fields_json: [...QUESTIONS, { id: 'q2', type: 'text', label: 'Why?', conditions }] })
  const user = userEvent.setup()
  await renderWithServer(owner, <Forms />)
  await user.click(await screen.findByRole('button', { name: /^Actions for/ }))
  await user.click(await screen.findByRole('menuitem', { name: 'Set Active' }))
  await screen.findByText(/^Form updated\. "Why\?" waits for an answer that can't be given/)
  await user.click(screen.getByRole('button', { name: /^Actions for/ }))
  await user.click(await screen.findByRole('menuitem', { name: 'Assign to clients' }))
  // The caret keeps this apart from the notice above, which begins with "Form updated." and
  // therefore can't satisfy this search.
  await screen.findByText(/^"Why\?" waits for an answer that can't be given/)
})

test('several templates are archived at once; what a search hides is left alone, and a failure is counted', async () => {
  const { owner, template, names } = studio()
  for (const name of ['Spring', 'Summer', 'Autumn']) await template(name)
  const user = userEvent.setup()
  await renderWithServer(owner, <Forms />)
  for (const name of ['Spring', 'Summer', 'Autumn']) {
    await user.click(await screen.findByRole('checkbox', { name: `Select ${name}` }))
  }
  // All three are ticked by now, but 'mm' occurs only in 'Summer'. The selection must shrink from
  // three forms to one before the archive button is pressed.
  await user.type(screen.getByRole('searchbox'), 'mm')
  const bar = await screen.findByRole('toolbar', { name: 'Selection' })
  await waitFor(() => expect(bar.textContent).toContain('1 form selected'))
  await user.click(within(bar).getByRole('button', { name: 'Archive' }))
  await screen.findByText('Archived 1 form')
  // One archived and two drafts prove that the hidden templates were not touched. Sorting the
  // statuses keeps the check independent of the order in the list.
  expect((await names()).map(([, status]: string[]) => status).sort()).toEqual(['archived', 'draft', 'draft'])

  await user.clear(screen.getByRole('searchbox'))
  await user.click(await screen.findByRole('checkbox', { name: 'Select Spring' }))
  // Set up after the first archiving, so that one could succeed and this one fails. The final
  // message then has to count 0 of 1.
  network.fail('PATCH /forms/:id')
  await user.click(within(await screen.findByRole('toolbar')).getByRole('button', { name: 'Archive' }))
  await screen.findByText('Archived 0 of 1 form, 1 failed')
})

test('copies whose answer was lost are not told as missing: made again, they would be there twice', async () => {
  const { owner, template, names } = studio()
  await template('Spring')
  const user = userEvent.setup()
  let isLost = false
  // Passes the first POST for forms on to the server and then throws what fetch throws when the
  // connection breaks. The copy exists, yet the page hears of a failure. Once isLost is set, later
  // requests get their answers as usual.
  const loseFirst = async (request: Request) => {
    const response = await owner.fetch(request)
    if (isLost || request.method !== 'POST' || !request.url.includes('/forms')) return response
    isLost = true
    throw new TypeError('Failed to fetch')
  }
  // The page alone gets the losing fetch; template and names keep using the plain owner.
  await renderWithServer({ ...owner, fetch: loseFirst }, <Forms />)
  await user.click(await screen.findByRole('checkbox', { name: 'Select Spring' }))
  await user.click(within(await screen.findByRole('toolbar')).getByRole('button', { name: 'Duplicate' }))
  await screen.findByText('Duplicated 1 form')
  // Proves that an answer really was lost, without which the test would show nothing. The two
  // names are the original and one copy; a blind second try would have made three.
  expect(isLost).toBe(true)
  expect(await names()).toHaveLength(2)
})

test('a check-in that would replace another one is asked about, and keeps the choice of clients', async () => {
  const { owner, template, anna, boris } = studio()
  const [first, second] = [await template('First'), await template('Second')]
  // Gives Anna both a check-in form and a day. Boris has neither from this test, which is why the
  // hint about a missing day appears for him and not for her.
  await owner.post(`/forms/${first.id}/assign`, { client_ids: [anna.id], check_in_day: 'Monday' })
  const user = userEvent.setup()
  await renderWithServer(owner, <AssignFormModal open onOpenChange={() => {}} formId={second.id} />)
  await screen.findByText('Assign "Second" to clients')
  await user.click(await screen.findByRole('checkbox', { name: /Boris/ }))
  screen.getByText(/^Boris .* has no check-in day yet/)
  await owner.patch(`/clients/${boris.id}`, { check_in_mode: 'none' })
  // Reads the clients again inside act, so the page has rendered the changed check-in mode before
  // the next search begins.
  await act(() => queryClient.refetchQueries({ queryKey: ['clients'] }))
  await screen.findByText(/^Boris .* is set to "No check-in"/)
  await user.click(screen.getByRole('checkbox', { name: /Boris/ }))
  await user.click(screen.getByRole('checkbox', { name: /Anna Berg/ }))
  expect(screen.queryByText(/no check-in day yet/)).toBeNull()
  await user.click(screen.getByRole('button', { name: 'Assign (1)' }))

  await screen.findByText('Replace the check-in form?')
  screen.getByText('now: First')
  await user.click(screen.getByRole('button', { name: 'Back' }))
  // The button still counts 1 after going back, so the tick survived the question.
  await user.click(await screen.findByRole('button', { name: 'Assign (1)' }))
  // Gives strings such as 'First archived', sorted, so the expected lists run by form name and not
  // by date.
  const owned = async () =>
    (await owner.get(`/forms?client_id=${anna.id}`)).data.map((form: any) => `${form.name} ${form.status}`).sort()
  // A colleague gives her another one while the question is open.
  await owner.post(`/forms/${(await template('Third')).id}/assign`, { client_ids: [anna.id], replace: true })
  await user.click(await screen.findByRole('button', { name: 'Replace' }))
  const replace = await screen.findByRole('button', { name: 'Replace with mine' })
  // The question named First, but Third has taken its place since. The first press therefore
  // changes nothing: Second is absent here and Third is still active. After the second
  // confirmation Third is archived and Second is active.
  expect(await owned()).toEqual(['First archived', 'Third active'])
  await user.click(replace)
  await screen.findByText('Assigned to 1 client.')
  expect(await owned()).toEqual(['First archived', 'Second active', 'Third archived'])
})

test('unsaved changes of a daily log are asked about when it is left, not when its own tab is pressed', async () => {
  const { owner, orgId } = practice()
  await owner.post('/daily-log-templates', { org_id: orgId, name: 'Essentials', fields_json: [], habits_json: [] })
  const user = userEvent.setup()
  await renderWithServer(owner, <Forms />, { url: '/forms?tab=coaching_data' })
  await user.click((await screen.findAllByRole('switch'))[0]!)
  await screen.findByText('Unsaved changes')
  // This tab is open already, so no question may appear. The press on 'Forms' that follows is the
  // one that has to bring up the dialog.
  await user.click(screen.getByRole('tab', { name: 'Coaching Data' }))
  await user.click(screen.getByRole('tab', { name: 'Forms' }))
  await user.click(within(await screen.findByRole('alertdialog')).getByRole('button', { name: 'Stay' }))
  screen.getByText('Unsaved changes')
})

test('deleting or archiving the form that new clients get says that they get none from then on', async () => {
  const { owner, orgId, template } = studio()
  const { id } = await template('Weekly', { status: 'active' })
  // Makes this template the one for new clients, the condition for both notices below.
  await owner.put('/org-settings', { org_id: orgId, settings_json: { defaultCheckInFormId: id } })
  const user = userEvent.setup()
  await renderWithServer(owner, <Forms />)
  await user.click(await screen.findByRole('button', { name: /^Actions for/ }))
  await user.click(await screen.findByRole('menuitem', { name: 'Delete' }))
  await screen.findByText(/New clients get "Weekly" now, and then none: choose another one in the settings\.$/)
  // Cancelling keeps the template, which the archiving part of the test still needs.
  await user.click(screen.getByRole('button', { name: 'Cancel' }))
  await user.click(await screen.findByRole('button', { name: /^Actions for/ }))
  await user.click(await screen.findByRole('menuitem', { name: 'Archive' }))
  await screen.findByText('New clients no longer get "Weekly": choose another one in the settings.')
})
