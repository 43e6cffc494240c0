// @vitest-environment jsdom
import { act } from '@testing-library/react'
import { expect, test } from 'vitest'
import { newClientDraft } from '@/lib/client/draft'
import type { FormStatus } from '@/lib/forms/records'
import { practice, renderHookWithServer } from '@/testing/renderWithServer'
import { useCreateClients } from './useCreateClients'

test.each<[FormStatus, string, string[]]>([
  ['active', 'finished', ['Weekly']],
  ['active', 'unfinished', []],
  ['paused', 'finished', []],
])('with an %s, %s check-in form as the usual one, a new client gets %j', async (status, state, expected) => {
  const { owner, orgId } = practice()
  const fields_json = [{ id: 'q1', type: 'short_text', label: 'How are you?', order: 0 }]
  const form = (
    await owner.post('/forms', { org_id: orgId, name: 'Weekly', category: 'check_in', status, fields_json })
  ).data
  // Stays active while it is edited.
  if (state === 'unfinished')
    await owner.patch(`/forms/${form.id}`, { fields_json: [{ ...fields_json[0], type: 'select', options: [] }] })
  await owner.put('/org-settings', { org_id: orgId, settings_json: { defaultCheckInFormId: form.id } })
  const { result } = await renderHookWithServer(owner, () => useCreateClients(orgId))
  const drafts = [{ ...newClientDraft(), fullName: 'Dora' }]
  const [dora] = await act(() => result.current.create({ drafts, mode: 'single' }))
  const given = (await owner.get(`/form-assignments?client_id=${dora!.id}&org_id=${orgId}`)).data
  expect(given.map((one: { form: { name: string } }) => one.form.name)).toEqual(expected)
})
