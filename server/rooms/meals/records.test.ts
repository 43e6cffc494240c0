/*
 * Runs the shared record checks over templates, client plans and the library, then follows one
 * template through copying and deletion.
 */
import { expect, test } from 'vitest'
import { practice } from '../../testing'
import { ofOrg, testRecords } from '../../testing/records'

testRecords({
  'supplement template': ofOrg('/supplement-plans'),
  "client's supplement plan": {
    list: '/clients/$client/supplement-plans',
    create: '/supplement-plans',
    one: '/supplement-plans/$id',
    body: { org_id: '$org', client_id: '$client', name: 'Basics' },
    change: { name: 'Second' },
    wrong: { name: ' ' },
    ofClient: true,
  },
  'saved supplement': ofOrg('/supplement-library'),
})

test('templates and the copies of clients are listed apart, and a copy outlives its template', async () => {
  const { owner, assistant, orgId, anna } = practice()
  const add = async (name: string, more = {}) =>
    (await owner.post('/supplement-plans', { org_id: orgId, name, ...more })).data
  const names = async (path: string) => (await owner.get(path)).data.map((plan: { name: string }) => plan.name)
  const template = await add('Sleep', { description: 'Before bed' })
  await add('Basics')
  const copy = await add('Sleep', { client_id: anna.id, source_template_id: template.id })
  expect(copy).toMatchObject({ client_id: anna.id, is_active: true })
  // The copy still names this template in source_template_id, so the delete must neither be
  // refused nor take the copy with it.
  await owner.delete(`/supplement-plans/${template.id}`)
  // Basics stands alone: the template is gone, and its copy, though it has the same name, belongs
  // to a client and stays off this list.
  expect(await names(`/supplement-plans?org_id=${orgId}`)).toEqual(['Basics'])
  expect(await names(`/clients/${anna.id}/supplement-plans`)).toEqual(['Sleep'])

  // An explicit null empties the description, which a copy can do without its template.
  expect((await owner.patch(`/supplement-plans/${copy.id}`, { description: null })).data.description).toBeNull()
  // Assistants edit neither, unlike members with the right.
  expect((await assistant.post('/supplement-library', { org_id: orgId, name: 'Zinc' })).status).toBe(403)
})
