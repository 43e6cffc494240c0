// @vitest-environment jsdom
import { act, screen, waitFor } from '@testing-library/react'
import { expect, test } from 'vitest'
import { queryClient } from '@/lib/core/cache'
import type { FormField, FormStructure } from '@/lib/forms/structure'
import { network, practice, renderHookWithServer } from '@/testing/renderWithServer'
import { useFormBuilderPage } from './useFormBuilderPage'
import { useFormEditor } from './useFormEditor'

const WEIGHT = { id: 'weight', type: 'number', label: 'Weight' }

/**
 * Stores a form through the API, then renders the editor and waits until it is ready, because
 * `save` before that returns true without sending anything. `stored` asks the server and not the
 * cache. The editor is handed out as the result ref, so tests must read `editor.current` anew
 * after each change.
 */
async function openForm(fields_json: Partial<FormField>[] = [WEIGHT]) {
  const { owner, orgId } = practice()
  const { id } = (await owner.post('/forms', { org_id: orgId, name: 'Weekly', category: 'check_in', fields_json })).data
  const { result } = await renderHookWithServer(owner, () => useFormEditor(id))
  await waitFor(() => expect(result.current.isReady).toBe(true))
  const stored = async () => (await owner.get(`/forms/${id}`)).data as { status: string; fields_json: FormStructure }
  const relabel = (label: string) => act(() => result.current.builder.updateField('weight', { label }))
  return { owner, orgId, id, editor: result, stored, relabel }
}

test('what is typed during a save stays, unsaved, and no refetch takes it away', async () => {
  const { owner, id, editor, stored, relabel } = await openForm()
  relabel('First')
  // Keeps the save's request open, so that the second label is typed after the first has been sent
  // but before the save is done.
  const release = network.hold('PATCH /forms/:id')
  const saving = editor.current.save()
  await waitFor(() => expect(editor.current.isSaving).toBe(true))
  relabel('Second')
  release()
  expect(await saving).toBe(true)
  await screen.findByText('Form saved')
  expect((await stored()).fields_json.fields[0]!.label).toBe('First')

  // Somebody else's write: the server now holds something newer than what the editor builds on.
  // The refetch brings it in, but unsaved edits keep it out of the editor.
  await owner.patch(`/forms/${id}`, { fields_json: [{ ...WEIGHT, label: 'Elsewhere' }] })
  await act(() => queryClient.refetchQueries({ queryKey: ['forms', id] }))
  expect(editor.current.builder).toMatchObject({ isDirty: true, fields: [{ label: 'Second' }] })

  // The other version is replaced only once the coach says so.
  expect(await editor.current.save()).toBe(false)
  // A plain array, as the patch above wrote it; what the editor saves is an object with `fields`.
  expect((await stored()).fields_json).toMatchObject([{ label: 'Elsewhere' }])
  await waitFor(() => expect(editor.current.leaving.prompts.conflict).not.toBeNull())
  editor.current.leaving.prompts.overwrite()
  // Saving again clears the conflict before it sends, and succeeds now that the overwrite has been
  // agreed to.
  expect(await editor.current.save()).toBe(true)
  expect((await stored()).fields_json.fields[0]!.label).toBe('Second')
  await waitFor(() => expect(editor.current.leaving.prompts.conflict).toBeNull())
  await waitFor(() => expect(editor.current.builder).toMatchObject({ isDirty: false, fields: [{ label: 'Second' }] }))
})

test('a template that somebody else deletes while it is edited stays open, and saving brings it back', async () => {
  const { owner, orgId } = practice()
  const form = { org_id: orgId, name: 'Weekly', category: 'check_in', description: 'On Mondays', fields_json: [WEIGHT] }
  const { id } = (await owner.post('/forms', form)).data
  const { result: page } = await renderHookWithServer(owner, () => useFormBuilderPage(id))
  await waitFor(() => expect(page.current.isLoading).toBe(false))
  act(() => page.current.builder.updateField('weight', { label: 'In the morning' }))
  await owner.delete(`/forms/${id}`)
  await act(() => queryClient.refetchQueries({ queryKey: ['forms', id] }))
  await waitFor(() => expect(page.current.query.isError).toBe(true))
  // The failed refetch leaves the last loaded form in the query's data. The page counts as missing
  // only without a form, and shows no load error while it has both the form and its answered
  // fields.
  expect(page.current).toMatchObject({ isMissing: false, loadError: null })

  // The update finds no form, so `write` creates it again under the same id, from the fields last
  // loaded plus the edited questions. That is why the name, category and description are checked
  // too.
  expect(await page.current.save()).toBe(true)
  const { data } = await owner.get(`/forms/${id}`)
  expect(data).toMatchObject({ name: 'Weekly', category: 'check_in', description: 'On Mondays' })
  expect(data.fields_json.fields[0].label).toBe('In the morning')
  // Another edit makes the form dirty again; otherwise this save would return true without a
  // request.
  act(() => page.current.builder.updateField('weight', { label: 'At noon' }))
  expect(await page.current.save()).toBe(true)
})

test('a form that was paused without an answer is shown as paused, and one saved so is saved again without a conflict', async () => {
  const { editor, stored, relabel } = await openForm()
  // The server carries out the change but its answer never arrives. The editor reports a failure
  // and refetches all the same, and that is how the paused status gets on screen.
  const heardAgain = network.loseAnswer('PATCH /forms/:id')
  await act(() => editor.current.setFormStatus('paused'))
  await waitFor(() => expect(editor.current.form?.status).toBe('paused'))
  relabel('First')
  // False although "First" has reached the server. The next save must then count as following this
  // one, and not as a clash with somebody else's version.
  expect(await editor.current.save()).toBe(false)
  await waitFor(() => expect(queryClient.isFetching()).toBe(0))
  relabel('Second')
  heardAgain()
  expect(await editor.current.save()).toBe(true)
  expect((await stored()).fields_json.fields[0]!.label).toBe('Second')
})

test('a save that fails says so and leaves everything unsaved', async () => {
  const { editor, relabel } = await openForm()
  relabel('First')
  const reconnect = network.offline()
  expect(await editor.current.save()).toBe(false)
  await screen.findByText('Failed to save form')
  // The edits are marked as saved only after the request succeeds, so a failure leaves them dirty
  // and the next save sends them again.
  expect(editor.current.builder.isDirty).toBe(true)
  reconnect()
  expect(await editor.current.save()).toBe(true)
  await waitFor(() => expect(editor.current.builder.isDirty).toBe(false))
  // A later success also withdraws the failure message that is still showing.
  await waitFor(() => expect(screen.queryByText('Failed to save form')).toBeNull())
})

test('publishing tells of a question that no client will see', async () => {
  // Mood's only answer is "good", which can't be greater than 5, so Weight would never be shown.
  // This doesn't block publishing; it is only told along with the success.
  const conditions = {
    show_if: [{ fieldId: 'mood', operator: 'greater_than' as const, value: '5' }],
    logic: 'and' as const,
  }
  const mood = { id: 'mood', type: 'radio', label: 'Mood', options: [{ label: 'Good', value: 'good' }] }
  const { editor } = await openForm([mood, { ...WEIGHT, conditions }])
  await act(() => editor.current.setFormStatus('active'))
  await screen.findByText(/^Form published\. "Weight" waits for an answer/)
})

test('publishing takes unsaved questions along, with one metric for questions that share it', async () => {
  const { owner, orgId, editor, stored, relabel } = await openForm([WEIGHT, { ...WEIGHT, id: 'again' }])
  // A blank label blocks publishing. The check comes before any request, hence the count of 0
  // patches below.
  relabel(' ')
  await act(() => editor.current.setFormStatus('active'))
  await screen.findByText(/^Not published\. Fix this question first\./)
  expect(network.sent('PATCH /forms/:id')).toHaveLength(0)

  // Both questions point to the same metric, which has yet to be created. Publishing must create
  // it once and take `_newMetric` off both questions.
  const pending = { metricId: 'custom-1', _newMetric: { name: 'Mood', unit: '', input_type: 'number' as const } }
  act(() => {
    editor.current.builder.updateField('weight', { label: 'Mood', ...pending })
    editor.current.builder.updateField('again', pending)
  })
  await act(() => editor.current.setFormStatus('active'))
  // Status and questions travel in one request, so the form can't end up published without its
  // latest questions.
  expect(network.sent('PATCH /forms/:id')).toHaveLength(1)
  const { status, fields_json } = await stored()
  expect(status).toBe('active')
  expect(fields_json.fields.map((field) => [field.metricId, '_newMetric' in field])).toEqual([
    ['custom-1', false],
    ['custom-1', false],
  ])
  const metrics = (await owner.get(`/org-metrics?org_id=${orgId}`)).data
  expect(metrics.filter((metric: { key: string }) => metric.key === 'custom-1')).toHaveLength(1)
  await waitFor(() => expect(editor.current.builder.isDirty).toBe(false))
})

test('a broken template in use is saved with a warning; a form that a client is asked is not saved broken', async () => {
  const { owner, anna } = practice()
  const content = { category: 'check_in', fields_json: [WEIGHT], status: 'active' }
  const template = (await owner.post('/forms', { ...content, name: 'Weekly' })).data
  // Gives the client a copy of the template. Having a `client_id` is what makes `save` refuse it
  // below, where the template itself is only warned about.
  const { data } = await owner.post(`/clients/${anna.id}/forms`, { category: 'check_in', source_form_id: template.id })
  const breakAndSave = async (id: string) => {
    const { result } = await renderHookWithServer(owner, () => useFormEditor(id))
    await waitFor(() => expect(result.current.isReady).toBe(true))
    act(() => result.current.builder.updateField('weight', { label: '' }))
    return result.current.save()
  }
  // An empty label blocks publishing, but a template may still be stored that way: the save
  // succeeds and the warning replaces the usual message.
  expect(await breakAndSave(template.id)).toBe(true)
  await screen.findByText('Form saved. No client can be given it yet.')
  expect(await breakAndSave(data.form.id)).toBe(false)
  await screen.findByText('Not saved: this form is with the client')
})
