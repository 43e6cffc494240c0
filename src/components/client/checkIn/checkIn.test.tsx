// @vitest-environment jsdom
import { screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { useCheckInOverdue } from '@/hooks/client/useCheckInOverdue'
import { useOrg } from '@/hooks/core/useOrg'
import type { Form } from '@/lib/forms/records'
import { network, practice, renderHookWithServer, renderWithServer } from '@/testing/renderWithServer'
import { CheckInAssignmentPanel } from './CheckInAssignmentPanel'
import { ClientFormEditor } from './ClientFormEditor'
import { DailyLogConfigPanel } from './DailyLogConfigPanel'

/**
 * findByRole waits for the button, so a press can follow directly on a step that still loads. A
 * string has to match the whole accessible name; a pattern such as /^First/ also fits rows whose
 * name goes on with a sublabel.
 */
const press = async (name: string | RegExp) => userEvent.click(await screen.findByRole('button', { name }))

/**
 * Common ground for the tests on forms: a practice with its people, a helper that stores check-in
 * templates, and a reader of the forms stored for Anna. Both helpers go through the owner's
 * requests, so assertions see what the server holds and not what the screen claims.
 */
async function studio() {
  const people = practice()
  const { owner, orgId, anna } = people
  const question = (id: string, label: string) => ({ id, type: 'text', label })
  // Question ids come from name and position: template('Second', 'Sleep', 'Stress') stores the ids
  // Second0 and Second1.
  const template = async (name: string, ...labels: string[]) => {
    const fields_json = labels.map((label, at) => question(`${name}${at}`, label))
    const form = { org_id: orgId, name, category: 'check_in', status: 'active', fields_json }
    return (await owner.post('/forms', form)).data
  }
  const formsOfAnna = async () => (await owner.get(`/forms?org_id=${orgId}&client_id=${anna.id}`)).data
  return { ...people, template, formsOfAnna }
}

// Two stale copies are at stake here: the template as listed when the menu opened, and the
// client's form as it was when first assigned. The colleague's edits make both differ from the
// server.
test('a template replaces the check-in at once; undo brings the old questions back, also when their template is gone', async () => {
  const { owner, anna, orgId, template, formsOfAnna } = await studio()
  const first = await template('First', 'Energy')
  const second = await template('Second', 'Sleep', 'Stress')
  await renderWithServer(owner, <CheckInAssignmentPanel client={anna} orgId={orgId} />)
  await press('Assign check-in')
  await press(/^First/)
  await screen.findByText(/^First assigned. Pick the day/)
  await press('Change')
  // Looked up before the edits below and pressed after them, so the choice is made from a list
  // that is already out of date.
  const toSecond = await screen.findByRole('button', { name: /^Second/ })
  // A colleague changes both meanwhile.
  const [{ id }] = await formsOfAnna()
  const questions = (...labels: string[]) => labels.map((label) => ({ id: label, type: 'text', label }))
  await owner.patch(`/forms/${id}`, { fields_json: questions('Energy', 'Mood') })
  await owner.patch(`/forms/${second.id}`, { fields_json: questions('Pain') })
  await userEvent.click(toSecond)
  await screen.findByText(/^Second assigned. Replaces First\./)
  // "Pain" exists only in the edited template, so assigning used its stored questions and not the
  // "Sleep" and "Stress" of the open list.
  expect(JSON.stringify((await formsOfAnna())[0].fields_json)).toContain('Pain')
  // With the template gone, the undo cannot fetch the questions from it again.
  await owner.delete(`/forms/${first.id}`)
  await press('Undo')
  await screen.findByText('First is back')
  // Template First had one question; two are Energy and Mood, so the undo restored the form with
  // the colleague's addition.
  await screen.findByText('2 questions')

  // From here on saving the frequency fails until end() is called, and the field has to fall back
  // from "Monthly" to the stored "Weekly".
  const end = network.fail('PATCH /form-assignments/:id')
  await userEvent.click(screen.getByRole('combobox', { name: 'Frequency' }))
  await userEvent.click(await screen.findByRole('option', { name: 'Monthly' }))
  await screen.findByText('Failed to update frequency')
  expect(screen.getByRole('combobox', { name: 'Frequency' }).textContent).toBe('Weekly')
  end()
}, 30_000)

test('that a check-in is late is told only to those who may see check-ins', async () => {
  const { owner, server, anna, orgId, template } = await studio()
  const { id: form_id } = await template('Weekly', 'Energy')
  await owner.post('/form-assignments', { form_id, client_id: anna.id, one_off: true, due_date: '2026-03-01' })
  // Same practice and same late check-in, but without the right to view check-ins.
  const blind = server.member('Bo', orgId, 'coach', { permissions: { can_view_check_ins: false } })
  for (const person of [owner, blind]) {
    const { result, unmount } = await renderHookWithServer(person, () => ({
      ...useCheckInOverdue(anna.id),
      ...useOrg().permissions,
    }))
    // days is read only after loading has ended and the person's own permission has arrived;
    // before that a null could simply mean "not known yet" and the test would pass for Bo without
    // proving anything.
    await waitFor(() =>
      expect(result.current).toMatchObject({ isLoading: false, can_view_check_ins: person === owner }),
    )
    // The owner has to get a number of days, Bo null.
    expect(result.current.days !== null).toBe(person === owner)
    unmount()
  }
})

// The order makes the conflict: First is assigned, Second replaces it on screen, then "Theirs"
// replaces Second behind the panel's back. Undo now finds a form other than the one it was meant
// to take away.
test('“Undo” puts back the former check-in over one that a colleague has given since only after a question', async () => {
  const { owner, anna, orgId, template, formsOfAnna } = await studio()
  const give = (form: object) =>
    owner.post(`/clients/${anna.id}/forms`, { category: 'check_in', replace: true, ...form })
  await give({ source_form_id: (await template('First', 'Energy')).id })
  await template('Second', 'Sleep')
  await renderWithServer(owner, <CheckInAssignmentPanel client={anna} orgId={orgId} />)
  // The button is disabled until the current form has been read, and a press before that would do
  // nothing.
  await waitFor(() => expect(screen.getByRole('button', { name: 'Change' })).toHaveProperty('disabled', false))
  await press('Change')
  await press(/^Second/)
  await screen.findByText(/^Second assigned. Replaces First\./)
  await give({ name: 'Theirs', fields_json: [{ id: 'q', type: 'text', label: 'Knee pain?' }] })
  // Picks the form by its status, not its position, since replaced forms may still be in the list.
  const active = async () => (await formsOfAnna()).find(({ status }: any) => status === 'active').name
  await press('Undo')
  await screen.findByText('Changed elsewhere')
  // Asking must not write anything: until the coach confirms, the colleague's form stays the
  // active one.
  expect(await active()).toBe('Theirs')
  await press('Replace with mine')
  await screen.findByText('First is back')
  expect(await active()).toBe('First')
})

test('nothing can be assigned while it is not known what would be replaced, and a failed read can be tried again', async () => {
  const { owner, anna, orgId, template } = await studio()
  await owner.post(`/clients/${anna.id}/forms`, {
    category: 'check_in',
    source_form_id: (await template('First', 'a')).id,
  })
  // Only the read of a single form fails; the panel still appears, but it cannot tell what an
  // assignment would replace.
  const end = network.fail('GET /forms/:id')
  await renderWithServer(owner, <CheckInAssignmentPanel client={anna} orgId={orgId} />)
  const change = await screen.findByRole('button', { name: 'Change' })
  expect(change).toHaveProperty('disabled', true)
  // Given more time than the default wait of one second, as the retry button may appear only after
  // repeated attempts.
  const retry = await screen.findByRole('button', { name: 'Try again' }, { timeout: 10_000 })
  end()
  await userEvent.click(retry)
  // The same button element is checked again, so one successful read is enough to enable it
  // without rendering the panel anew.
  await waitFor(() => expect(change).toHaveProperty('disabled', false))
})

// Runs through the editor twice, on the desk for a form that does not exist yet and on the phone
// for the stored one. The second part ends with a conflict against a colleague's save.
test('a template takes the questions on the screen, and the client gets nothing of it; a changed name alone can be saved', async () => {
  const { owner, anna, orgId, template, formsOfAnna } = await studio()
  const weekly = await template('Weekly', 'Energy')
  const onOpenChange = vi.fn()
  // open stays true whatever onOpenChange is called with, so the editor remains on screen after a
  // save and can be used again further down.
  const editor = { open: true, onOpenChange, client: anna, orgId, category: 'check_in' } as const
  const { unmount } = await renderWithServer(owner, <ClientFormEditor {...editor} initialChoice={weekly.id} />)
  await screen.findByText('Loaded Weekly: 1 question. Nothing is saved until you press Save.')
  await press('Save as template...')
  const naming = within(await screen.findByRole('dialog', { name: 'Save as template' }))
  // Typing adds to the suggested name: "Weekly" becomes "Weekly 2", and Enter submits the dialog.
  await userEvent.type(naming.getByRole('textbox'), ' 2{Enter}')
  await screen.findByText('Template "Weekly 2" is in Forms. Anna Berg keeps their own form.')
  // Storing the template must not store the form as well; Anna has none until Save is pressed
  // below.
  expect(await formsOfAnna()).toEqual([])
  const { data: templates } = await owner.get(`/forms?org_id=${orgId}`)
  const made = templates.find((one: Form) => one.name === 'Weekly 2')
  const questions = { fields: [expect.objectContaining({ label: 'Energy' })] }
  expect(made).toMatchObject({ status: 'active', fields_json: questions })
  await press('Save')
  await waitFor(async () => expect(await formsOfAnna()).toMatchObject([{ name: 'Weekly', source_form_id: weekly.id }]))
  unmount()
  // Forgets the calls of the first editor, or the check that "Close" has not closed anything would
  // count them.
  onOpenChange.mockClear()

  const [{ id }] = await formsOfAnna()
  await renderWithServer(owner, <ClientFormEditor {...editor} formId={id} />, { phone: true })
  const name = await screen.findByRole('textbox', { name: 'Form name' })
  // Typing has to wait for the stored name, otherwise " for Anna" would not be added to "Weekly".
  await waitFor(() => expect(name).toHaveProperty('value', 'Weekly'))
  await userEvent.type(name, ' for Anna')
  await press('Close')
  await screen.findByText('Unsaved Changes')
  expect(onOpenChange).not.toHaveBeenCalled()
  await press('Stay')
  await press('Save')
  await waitFor(() => expect(onOpenChange).toHaveBeenCalledWith(false))
  // The id is unchanged, so the save updated the existing form instead of creating a second one.
  expect(await formsOfAnna()).toMatchObject([{ id, name: 'Weekly for Anna' }])

  // What a colleague has saved meanwhile is replaced only once the coach says so.
  await owner.patch(`/forms/${id}`, { fields_json: [{ id: 'mood', type: 'text', label: 'Mood' }] })
  // The editor still builds on its own last save and knows nothing of the "Mood" question, which
  // is what makes the next save a conflict.
  await userEvent.type(name, ' B')
  await press('Save')
  await screen.findByText('Changed elsewhere')
  expect(await formsOfAnna()).toMatchObject([{ name: 'Weekly for Anna', fields_json: [{ id: 'mood' }] }])
  await press('Replace with mine')
  await waitFor(async () => expect(await formsOfAnna()).toMatchObject([{ name: 'Weekly for Anna B' }]))
}, 30_000)

// The stored list starts with one field and an empty columns_json, and the template brings two
// fields. Undo has to restore both parts: one field again, and columns that are still an empty
// list.
test('a daily log is replaced, and undone to a list that had no columns', async () => {
  const { owner, anna, orgId } = practice()
  const field = (key: string, order_index: number) => ({ key, label: key, input_type: 'number', order_index })
  const path = `/clients/${anna.id}/daily-log-config`
  await owner.put(path, { fields_json: [field('sys-weight', 0)], columns_json: [] })
  const long = [field('sys-weight', 0), field('sys-steps', 1)]
  await owner.post('/daily-log-templates', { org_id: orgId, name: 'Long', fields_json: long, habits_json: [] })
  await renderWithServer(owner, <DailyLogConfigPanel clientId={anna.id} orgId={orgId} />)
  await press('Change')
  await press(/^Long/)
  await screen.findByText(/^Long assigned. Replaces the client's list\./)
  // Read from the server before the undo, to show that the template was really stored and the
  // later check is not met by a list that never changed.
  expect((await owner.get(path)).data.fields_json).toHaveLength(2)
  await press('Undo')
  await screen.findByText('The previous daily log is back')
  expect((await owner.get(path)).data).toMatchObject({ fields_json: [{ key: 'sys-weight' }], columns_json: [] })
}, 30_000)
