// @vitest-environment jsdom
import { act, screen, waitFor } from '@testing-library/react'
import { expect, test } from 'vitest'
import type { ClientFormKind } from '@/lib/client/clientForms'
import { beginSubmission } from '@/lib/core/idempotency'
import { normalizeFormStructure } from '@/lib/forms/structure'
import { network, practice, renderHookWithServer } from '@/testing/renderWithServer'
import { scheduledActivities } from '../../../../server/rooms/client-training/records'
import { formAssignments, forms } from '../../../../server/rooms/forms/records'
import { useClientFormEditor } from './useClientFormEditor'

// Run for both kinds, because a check-in may take the second write in `store` when the answer is a
// replaced one.
test.each<ClientFormKind>(['intake', 'check_in'])(
  'a form (%s) whose answer was lost, and that was edited on, is the client’s once, with what was written last',
  async (category) => {
    const { owner, store, orgId, anna } = practice()
    const subject = { client: anna, orgId, category, initialChoice: 'blank' as const }
    const { result } = await renderHookWithServer(owner, () => useClientFormEditor(subject))
    await waitFor(() => expect(result.current.isReady).toBe(true))
    const write = (label: string) =>
      act(async () => {
        // The id stays `q1` in both writes, so the second text is an edit of the same question and
        // not a new one.
        const structure = normalizeFormStructure([{ id: 'q1', type: 'text', label }])
        result.current.builder.edits.load(structure, { dirty: true })
      })
    const save = () => act(() => result.current.save())

    // From here the create request's answer is lost, until `heardAgain` is called.
    const heardAgain = network.loseAnswer('POST /clients/:id/forms')
    await write('Injuries?')
    // `run` catches the failure, so a lost answer shows as false and not as a thrown error.
    expect(await save()).toBe(false)
    heardAgain()
    await write('Injuries or pain?')
    expect(await save()).toBe(true)
    const texts = store
      .list(forms, { client_id: anna.id, status: 'active' })
      .map((form) => JSON.stringify(form.fields_json))
    // Exactly one active form may be left, and it must hold the second text: two forms, or one
    // with "Injuries?", would fail here.
    expect(texts).toEqual([expect.stringContaining('Injuries or pain?')])
    // The second element must be undefined, which proves that the client has a single assignment.
    const [due, another] = store.list(formAssignments, { client_id: anna.id })
    expect(another).toBeUndefined()
    const planned = store.list(scheduledActivities, { client_id: anna.id })
    // Activities are allowed only if they come from that one assignment; having none passes as
    // well.
    expect(planned.filter((one) => one.source_assignment_id !== due!.id)).toEqual([])
  },
)

// The flag picks the form the editor opens: true for one shared by the organisation, false for one
// that already belongs to the client.
test.each([
  ['make the client’s own', true],
  ['change and replace', false],
])('a check-in that two coaches %s is not replaced unseen', async (_, isShared) => {
  const { owner, orgId, anna } = practice()
  const questions = (label: string) => [{ id: 'q1', type: 'text', label }]
  // Plays the other coach by posting straight to the server, past the editor and its knowledge of
  // revisions.
  const give = async (label: string, source?: string) => {
    const form = { category: 'check_in', source_form_id: source, fields_json: questions(label), replace: true }
    return (await owner.post(`/clients/${anna.id}/forms`, form)).data.form.id
  }
  const share = async () => {
    const shared = { org_id: orgId, name: 'Weekly', category: 'check_in', status: 'active' }
    const { id } = (await owner.post('/forms', { ...shared, fields_json: questions('Sleep') })).data
    await owner.post('/form-assignments', { client_id: anna.id, form_id: id })
    return id
  }
  // This is the form the editor is going to know; whatever is given after it is ready happens
  // behind its back.
  const formId = isShared ? await share() : await give('Sleep')
  const subject = { client: anna, orgId, category: 'check_in' as const, formId }
  const { result } = await renderHookWithServer(owner, () => useClientFormEditor(subject))
  await waitFor(() => expect(result.current.isReady).toBe(true))
  await give('Knee pain', formId)

  // Follows the current assignment to its form, so the check is on what the client is asked now,
  // whichever form id that is.
  const asked = async () => {
    const [held] = (await owner.get(`/form-assignments?client_id=${anna.id}`)).data
    return (await owner.get(`/forms/${held.form_id}`)).data.fields_json
  }
  act(() => result.current.builder.edits.load(normalizeFormStructure(questions('Stress')), { dirty: true }))
  // The first save has to fail and leave the colleague's questions in force.
  expect(await act(() => result.current.save())).toBe(false)
  expect(JSON.stringify(await asked())).toContain('Knee pain')
  // Stands for the coach's answer to the question. It tells the trail to write over, and passes on
  // the conflict if one is held; the save that follows may then replace "Knee pain".
  act(() => result.current.leaving.prompts.overwrite())
  expect(await act(() => result.current.save())).toBe(true)
  expect(JSON.stringify(await asked())).toContain('Stress')
})

// Each row pairs a kind with the way its form goes out of use: a new one given in its place, or
// the assignment deleted.
test.each<[string, ClientFormKind]>([
  ['is given anew', 'intake'],
  ['is taken back', 'check_in'],
])('whoever edits a form that %s meanwhile reads that the client is no longer asked it', async (change, category) => {
  const { owner, orgId, anna } = practice()
  const asking = (label: string) => [{ id: 'q1', type: 'text', label }]
  const shared = { org_id: orgId, name: 'Start', category, fields_json: asking('Injuries?') }
  const template = (await owner.post('/forms', shared)).data
  const give = () => owner.post(`/clients/${anna.id}/forms`, { category, source_form_id: template.id })
  const { form, assignment } = (await give()).data
  const subject = { client: anna, orgId, category, formId: form.id }
  const { result } = await renderHookWithServer(owner, () => useClientFormEditor(subject))
  await waitFor(() => expect(result.current.isReady).toBe(true))
  const save = async (label: string) => {
    act(() => result.current.builder.edits.load(normalizeFormStructure(asking(label)), { dirty: true }))
    // Must be true both times: the questions are stored even when the client is no longer asked
    // them. Only the message differs.
    expect(await act(() => result.current.save())).toBe(true)
  }
  await save('Injuries or pain?')
  await screen.findByText(/^Saved\. Past/)

  // `save` compares the stored form's id with the form of each assignment. After the delete no
  // assignment is left to match, and `every` on an empty list is true; after a new give, the
  // assignment points to another form.
  if (change === 'is taken back') await owner.delete(`/form-assignments/${assignment.id}`)
  else await give()
  await save('Injuries, pain or surgery?')
  await screen.findByText('The client is no longer asked this form.')
})

test('a template made of edited questions leaves the client’s form and the edits as they are', async () => {
  const { owner, orgId, anna, store } = practice()
  const asking = (label: string) => [{ id: 'q1', type: 'text', label }]
  const given = { category: 'check_in', name: 'Hers', fields_json: asking('Sleep') }
  const { form } = (await owner.post(`/clients/${anna.id}/forms`, given)).data
  const subject = { client: anna, orgId, category: 'check_in' as const, formId: form.id }
  const { result } = await renderHookWithServer(owner, () => useClientFormEditor(subject))
  await waitFor(() => expect(result.current.isReady).toBe(true))
  // The edit makes the editor dirty, which sends `saveAsTemplate` down the path that creates a
  // form from the questions on screen instead of copying the stored one.
  act(() => result.current.builder.edits.load(normalizeFormStructure(asking('Sleep and stress')), { dirty: true }))
  expect(await act(() => result.current.saveAsTemplate(' For all '))).toBe(true)
  // Forms without a client are the templates, and the name must have lost the spaces around it.
  const [template] = store.list(forms, { client_id: null })
  expect([template!.name, JSON.stringify(template!.fields_json)]).toEqual(['For all', expect.stringMatching('stress')])
  // Still one form for the client, with "Sleep" as its question: the edit went into the template
  // only.
  expect(store.list(forms, { client_id: anna.id })).toEqual([expect.objectContaining(given)])
  // `finished` doesn't mark anything as saved, unlike `store`, so the edit still waits for a save.
  expect(result.current.isDirty).toBe(true)
})

// The columns are the name asked for the second time, whether that happens in a new dialog, and
// the templates expected in the end. "Weekly" is always the first name, so "Monthly" from a new
// dialog leaves two, while "Every week" in the open one leaves one.
test.each([
  ['is corrected in the open dialog', 'Every week', false, ['Every week']],
  ['is there once when the same one is asked for in a dialog opened anew', 'Weekly', true, ['Weekly']],
  ['stays when another one is asked for there', 'Monthly', true, ['Monthly', 'Weekly']],
])('a template whose answer was lost %s', async (_, name, isOpenedAnew, names) => {
  const { owner, orgId, anna, store } = practice()
  const subject = { client: anna, orgId, category: 'check_in' as const }
  const { result } = await renderHookWithServer(owner, () => useClientFormEditor(subject))
  await waitFor(() => expect(result.current.isReady).toBe(true))
  const questions = normalizeFormStructure([{ id: 'q1', type: 'text', label: 'Sleep' }])
  act(() => result.current.builder.edits.load(questions, { dirty: true }))
  // The result isn't checked here, because the first submission loses its answer; what counts is
  // the list of templates at the end.
  const submit = async (dialog: { isConnected: boolean }, name: string) => {
    const end = beginSubmission(dialog)
    await act(() => result.current.saveAsTemplate(name))
    end(false)
  }
  const dialog = { isConnected: true }
  const heardAgain = network.loseAnswer('POST /forms')
  await submit(dialog, 'Weekly')
  heardAgain()
  // For a dialog opened anew, the old one counts as gone from the page and another object takes
  // its place; otherwise the same object submits twice.
  dialog.isConnected = !isOpenedAnew
  await submit(isOpenedAnew ? { isConnected: true } : dialog, name)
  const made = store.list(forms, { client_id: null }).map((template) => template.name)
  // Sorted before comparing, so the order in which the store lists them doesn't matter; the
  // expected names are in alphabetical order for that reason.
  expect(made.toSorted()).toEqual(names)
})
