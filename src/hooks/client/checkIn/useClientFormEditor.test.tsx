// @vitest-environment jsdom
import { act, waitFor } from '@testing-library/react'
import { expect, test } from 'vitest'
import type { ClientFormKind } from '@/lib/client/clientForms'
import { normalizeFormStructure } from '@/lib/forms/structure'
import { network, practice, renderHookWithServer } from '@/testing/renderWithServer'
import { scheduledActivities } from '../../../../server/rooms/client-training/records'
import { formAssignments, forms } from '../../../../server/rooms/forms/records'
import { useClientFormEditor } from './useClientFormEditor'

test.each<ClientFormKind>(['intake', 'check_in'])(
  'a form (%s) whose answer was lost, and that was edited on, is the client’s once, with what was written last',
  async (category) => {
    const { owner, store, orgId, anna } = practice()
    const subject = { client: anna, orgId, category, initialChoice: 'blank' as const }
    const { result } = await renderHookWithServer(owner, () => useClientFormEditor(subject))
    await waitFor(() => expect(result.current.isReady).toBe(true))
    const write = (label: string) =>
      act(async () => {
        const structure = normalizeFormStructure([{ id: 'q1', type: 'text', label }])
        result.current.builder.edits.load(structure, { dirty: true })
      })
    const save = () => act(() => result.current.save())

    const heardAgain = network.loseAnswer('POST /clients/:id/forms')
    await write('Injuries?')
    expect(await save()).toBe(false)
    heardAgain()
    await write('Injuries or pain?')
    expect(await save()).toBe(true)
    const texts = store
      .list(forms, { client_id: anna.id, status: 'active' })
      .map((form) => JSON.stringify(form.fields_json))
    expect(texts).toEqual([expect.stringContaining('Injuries or pain?')])
    const [due, another] = store.list(formAssignments, { client_id: anna.id })
    expect(another).toBeUndefined()
    const planned = store.list(scheduledActivities, { client_id: anna.id })
    expect(planned.filter((one) => one.source_assignment_id !== due!.id)).toEqual([])
  },
)

test('a check-in that two coaches make the client’s own is not replaced unseen', async () => {
  const { owner, orgId, anna } = practice()
  const questions = (label: string) => [{ id: 'q1', type: 'text', label }]
  const shared = {
    org_id: orgId,
    name: 'Weekly',
    category: 'check_in',
    status: 'active',
    fields_json: questions('Sleep'),
  }
  const { id: formId } = (await owner.post('/forms', shared)).data
  await owner.post('/form-assignments', { client_id: anna.id, form_id: formId })
  const subject = { client: anna, orgId, category: 'check_in' as const, formId }
  const { result } = await renderHookWithServer(owner, () => useClientFormEditor(subject))
  await waitFor(() => expect(result.current.isReady).toBe(true))
  const theirs = { category: 'check_in', source_form_id: formId, fields_json: questions('Knee pain'), replace: true }
  await owner.post(`/clients/${anna.id}/forms`, theirs)

  const asked = async () => {
    const [held] = (await owner.get(`/form-assignments?client_id=${anna.id}`)).data
    return (await owner.get(`/forms/${held.form_id}`)).data.fields_json
  }
  act(() => result.current.builder.edits.load(normalizeFormStructure(questions('Stress')), { dirty: true }))
  expect(await act(() => result.current.save())).toBe(false)
  expect(JSON.stringify(await asked())).toContain('Knee pain')
  act(() => result.current.leaving.prompts.overwrite())
  expect(await act(() => result.current.save())).toBe(true)
  expect(JSON.stringify(await asked())).toContain('Stress')
})
