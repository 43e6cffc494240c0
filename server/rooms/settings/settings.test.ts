/*
 * Checks the organisation settings through their routes: who may read and write them, which values
 * are refused, and what they bring about elsewhere. Each test builds its own practice, so the
 * settings start as null each time. The last test follows saved defaults into the forms a new
 * client gets and the frequency of a new assignment.
 */
import { expect, test } from 'vitest'
import { DEFAULT_CLIENT_SETTINGS } from '@/lib/settings/orgSettings'
import { PLATFORM_ORG_ID } from '../../accounts'
import { practice } from '../../testing'

const body = (org_id: string, settings_json: unknown) => ({ org_id, settings_json })

test('settings start empty, any member may save the defaults first, and only coaches change them', async () => {
  const { owner, assistant, restricted, orgId } = practice()
  const address = `/org-settings?org_id=${orgId}`
  expect((await owner.get(address)).body).toMatchObject({ success: true, data: null })

  // One different value or one extra key makes it more than the defaults, and the assistant is
  // refused; the exact copy below passes.
  for (const other of [{ unitSystem: 'imperial' }, { own: 1 }]) {
    expect((await assistant.put('/org-settings', body(orgId, { ...DEFAULT_CLIENT_SETTINGS, ...other }))).status).toBe(
      403,
    )
  }
  expect((await assistant.put('/org-settings', body(orgId, DEFAULT_CLIENT_SETTINGS))).status).toBe(200)
  // A row exists by now, so an empty object counts as a change to it.
  expect((await assistant.put('/org-settings', body(orgId, {}))).status).toBe(403)
  expect((await restricted.put('/org-settings', body(orgId, { unitSystem: 'imperial', own: 2 }))).status).toBe(200)
  // A save replaces the whole object: toEqual would fail if a default from the first save were
  // still in it.
  expect((await assistant.get(address)).data.settings_json).toEqual({ unitSystem: 'imperial', own: 2 })
})

test('settings are refused to strangers and when the server could not work with them', async () => {
  const { owner, stranger, clientRole, nobody, orgId } = practice()
  const address = `/org-settings?org_id=${orgId}`
  for (const [person, status] of [
    [stranger, 403],
    [clientRole, 403],
    [nobody, 401],
  ] as const) {
    expect((await person.get(address)).status).toBe(status)
    expect((await person.put('/org-settings', body(orgId, {}))).status).toBe(status)
  }
  expect((await owner.get(`/org-settings?org_id=${PLATFORM_ORG_ID}`)).status).toBe(403)
  // The last two are objects with one bad field each: a threshold of 0, and a string where enabled
  // has to be a list.
  for (const wrong of [null, [], { nutritionDeviationThreshold: 0 }, { coreVitals: { enabled: 'all' } }]) {
    expect((await owner.put('/org-settings', body(orgId, wrong))).status).toBe(422)
  }
  // Still null, so no refused save left a row behind.
  expect((await owner.get(address)).data).toBeNull()
})

test('a new client gets the usual forms, a lead the one for leads, and check-ins their usual rhythm', async () => {
  const { owner, orgId, anna } = practice()
  const questions = [{ id: 'q1', type: 'short_text', label: 'How are you?', order: 0 }]
  const form = async (name: string, category: string, status = 'active') =>
    (await owner.post('/forms', { org_id: orgId, name, category, status, fields_json: questions })).data.id
  await owner.put(
    '/org-settings',
    body(orgId, {
      defaultIntakeFormId: await form('Start', 'intake'),
      defaultLeadFormId: await form('Hello', 'lead'),
      defaultFeedbackFormId: await form('Old', 'feedback', 'paused'),
      checkInFrequency: 'biweekly',
    }),
  )
  // Creates a client, takes it through the later statuses one by one and returns the names of its
  // forms. A form assigned twice would show as a repeated name.
  const given = async (fields: object, ...later: string[]) => {
    const { id } = (await owner.post('/clients', { org_id: orgId, ...fields })).data
    for (const status of later) await owner.patch(`/clients/${id}`, { status })
    const assigned = (await owner.get(`/form-assignments?client_id=${id}&org_id=${orgId}`)).data
    return assigned.map((one: { form: { name: string } }) => one.form.name).sort()
  }
  expect(await given({ full_name: 'Nora' })).toEqual(['Start'])
  expect(await given({ full_name: 'Lea', status: 'lead' })).toEqual(['Hello'])
  expect(await given({ full_name: 'Gone', status: 'archived' })).toEqual([])
  // Who isn't coached yet begins later, and once.
  expect(await given({ full_name: 'Lev', status: 'lead' }, 'archived', 'active')).toEqual(['Hello', 'Start'])
  expect(await given({ full_name: 'Back', status: 'paused' }, 'archived', 'active')).toEqual(['Start'])
  // Active from the start, so Start is assigned on creation; the detour through lead adds neither
  // Hello nor a second Start.
  expect(await given({ full_name: 'Twice' }, 'lead', 'active')).toEqual(['Start'])
  // Anna comes ready-made from practice(); pausing and resuming her assigns nothing after the
  // fact.
  for (const status of ['paused', 'active']) await owner.patch(`/clients/${anna.id}`, { status })
  expect((await owner.get(`/form-assignments?client_id=${anna.id}&org_id=${orgId}`)).data).toEqual([])

  const weekly = await form('Weekly', 'check_in')
  const assignment = { org_id: orgId, client_id: anna.id, form_id: weekly, check_in_day: 'Monday' }
  // The request names a day but no frequency, so biweekly is taken from the settings saved above.
  expect((await owner.post('/form-assignments', assignment)).data.check_in_frequency).toBe('biweekly')
})
