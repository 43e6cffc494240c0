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
