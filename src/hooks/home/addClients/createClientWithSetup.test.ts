import { afterEach, expect, test, vi } from 'vitest'
import { newClientDraft } from '@/lib/client/draft'
import { fetchClientPlans } from '@/lib/client-training/api'
import { queryClient } from '@/lib/core/cache'
import { type Person, practice } from '../../../../server/testing'
import { createClientWithSetup, newProgress } from './createClientWithSetup'

vi.stubGlobal('localStorage', { getItem: () => 'token' })

interface Sent {
  method: string
  path: string
  body: Record<string, unknown>
}

/** A server that knows what is given and fails where told to. */
function server(answers: Record<string, unknown> = {}) {
  const sent: Sent[] = []
  const failing = new Set<string>()
  vi.stubGlobal('fetch', async (url: string, { method = 'GET', body }: RequestInit) => {
    const path = new URL(url, 'http://test').pathname.replace('/api', '')
    if (method !== 'GET') sent.push({ method, path, body: JSON.parse(String(body ?? '{}')) })
    if (failing.has(path)) return Response.json({ success: false, message: 'Down' }, { status: 500 })
    const data = answers[path] ?? { id: 'c1', timezone: null }
    return Response.json({ success: true, data, results: answers[path] })
  })
  return { sent, failing, calls: () => sent.map(({ method, path }) => `${method} ${path}`) }
}

/** The real one, with answers that get lost. */
function connect(person: Person, isLost = (_request: string) => false) {
  vi.stubGlobal('fetch', async (url: string, { method, body, headers: sent }: RequestInit) => {
    const headers = new Headers(sent)
    headers.set('authorization', `Bearer ${person.token}`)
    const response = await person.fetch(new Request(`http://test.local${url}`, { method, body, headers }))
    if (isLost(`${method} ${url}`)) throw new TypeError('Failed to fetch')
    return response
  })
}

afterEach(() => queryClient.clear())

const context = { orgId: 'o1', userId: 'u1', checkInDayOnClient: true }
const log = { id: 'log', org_id: 'o1', fields_json: [{ key: 'sys-weight' }, { key: 'old' }], sections_json: [] }

test('after a failure the next try goes on where the last one stopped, with what was changed meanwhile', async () => {
  const { failing, calls, sent } = server({
    '/daily-log-templates': [log],
    '/coach-library': { mine: [], shared: [], others: [] },
  })
  const draft = {
    ...newClientDraft(),
    fullName: ' Cleo Fox ',
    notes: 'Knee',
    checkInFormId: 'f1',
    dailyLogTemplateId: 'log',
    selectedGroupIds: new Set(['g1', 'g2']),
  }
  const progress = newProgress()
  failing.add('/clients/c1/daily-log-config')
  await expect(createClientWithSetup(draft, context, progress)).rejects.toThrow('Down')
  expect(calls()).toEqual([
    'POST /clients',
    'POST /clients/c1/notes',
    'POST /form-assignments',
    'PUT /clients/c1/daily-log-config',
  ])
  expect(sent[0]!.body).toMatchObject({ full_name: 'Cleo Fox', email: null, notes: 'Knee', check_in_day: 'Monday' })
  expect(sent[3]!.body).toMatchObject({ template_id: 'log', fields_json: [{ key: 'sys-weight' }] })

  failing.clear()
  sent.length = 0
  await createClientWithSetup({ ...draft, fullName: 'Cleo Fuchs' }, context, progress)
  expect(calls()).toEqual(['PATCH /clients/c1', 'PUT /clients/c1/daily-log-config', 'POST /group-members'])
  expect((sent[2]!.body.members as unknown[]).length).toBe(2)
  expect(progress.isComplete).toBe(true)
})

test.each(['/notes', '/nutrition-plans', '/assign', '/group-members'])(
  'a retry repeats nothing whose response was lost, and gives what is chosen by then: %s',
  async (lost) => {
    const { owner, orgId } = practice()
    const makeChoice = async (name: string) => {
      const plan = (await owner.post('/nutrition-plans', { org_id: orgId, name, plan_type: 'macros' })).data
      const program = (await owner.post('/programs', { org_id: orgId, name })).data
      return { selectedNutritionPlanId: plan.id, selectedProgramId: program.id }
    }
    const group = (await owner.post('/groups', { org_id: orgId, name: 'Runners' })).data
    let isLosing = true
    connect(owner, (request) => isLosing && request.endsWith(lost))
    const selectedGroupIds = new Set([group.id])
    const draft = {
      ...newClientDraft(),
      fullName: 'Dora',
      notes: 'Knee',
      selectedGroupIds,
      ...(await makeChoice('Lean')),
    }
    const progress = newProgress()
    await expect(createClientWithSetup(draft, { ...context, orgId }, progress)).rejects.toThrow('Failed to fetch')

    isLosing = false
    await createClientWithSetup({ ...draft, notes: 'Left knee' }, { ...context, orgId }, progress)
    expect((await owner.get(`/clients/${draft.id}/notes`)).data).toMatchObject([{ content: 'Left knee' }])
    const given = async () => [
      ...(await owner.get(`/clients/${draft.id}/nutrition-plans`)).data.map(({ name }: { name: string }) => name),
      ...(await fetchClientPlans(draft.id, orgId)).map((plan) => plan.template_name),
    ]
    expect(await given()).toEqual(['Lean', 'Lean'])

    await createClientWithSetup({ ...draft, ...(await makeChoice('Strong')) }, { ...context, orgId }, progress)
    expect(await given()).toEqual(['Strong', 'Strong'])
    const none = { selectedNutritionPlanId: null, selectedProgramId: null }
    await createClientWithSetup({ ...draft, ...none }, { ...context, orgId }, progress)
    expect(await given()).toEqual([])
  },
)

test('whoever may not give a nutrition plan can go on without it', async () => {
  const { server, owner, orgId } = practice()
  const plan = (await owner.post('/nutrition-plans', { org_id: orgId, name: 'Lean', plan_type: 'macros' })).data
  connect(server.member('Zoe', orgId, 'assistant', { permissions: { can_manage_clients: true } }))
  const draft = { ...newClientDraft(), fullName: 'Dora' }
  const progress = newProgress()
  const add = (selectedNutritionPlanId: string | null) =>
    createClientWithSetup({ ...draft, selectedNutritionPlanId }, { ...context, orgId }, progress)
  await expect(add(plan.id)).rejects.toThrow('Edit Nutrition')
  await add(null)
  expect(progress.isComplete).toBe(true)
})

test('a name that is typed back after a lost answer is the client’s again', async () => {
  const { owner, orgId } = practice()
  let lost = '/notes'
  connect(owner, (request) => request.endsWith(lost))
  const progress = newProgress()
  const draft = { ...newClientDraft(), notes: 'Knee' }
  const add = (fullName: string) => createClientWithSetup({ ...draft, fullName }, { ...context, orgId }, progress)
  await expect(add('Dora')).rejects.toThrow('Failed to fetch')
  lost = draft.id
  await expect(add('Nora')).rejects.toThrow('Failed to fetch')
  lost = 'nothing'
  await add('Dora')
  expect((await owner.get(`/clients/${draft.id}`)).data.full_name).toBe('Dora')
})

test('a page that comes back gives nobody twice what the lost one had given', async () => {
  const { owner, orgId: org_id } = practice()
  connect(owner)
  const make = async (path: string, body: object) => (await owner.post(path, { org_id, ...body })).data.id as string
  const fields_json = [{ id: 'q1', type: 'short_text', label: 'How are you?', order: 0 }]
  const draft = {
    ...newClientDraft(),
    fullName: 'Dora',
    notes: 'Knee',
    checkInFormId: await make('/forms', { name: 'Weekly', category: 'check_in', status: 'active', fields_json }),
    dailyLogTemplateId: await make('/daily-log-templates', { name: 'Days', fields_json: [], sections_json: [] }),
    selectedNutritionPlanId: await make('/nutrition-plans', { name: 'Lean', plan_type: 'macros' }),
    selectedProgramId: await make('/programs', { name: 'Strong' }),
  }
  const given = async () => {
    const lists = ['notes', 'nutrition-plans'].map((list) => `/clients/${draft.id}/${list}`)
    const ofClient = ['/client-plans', '/form-assignments', '/forms'].map((list) => `${list}?client_id=${draft.id}`)
    const found = await Promise.all([...lists, ...ofClient].map((list) => owner.get(list)))
    return found.map(({ data }) => data.map(({ id }: { id: string }) => id))
  }
  await createClientWithSetup(draft, { ...context, orgId: org_id })
  const before = await given()
  expect(before.map((list) => list.length)).toEqual([1, 1, 1, 1, 1])
  await createClientWithSetup(draft, { ...context, orgId: org_id })
  expect(await given()).toEqual(before)
})

test('nothing chosen is nothing sent, and a template that is gone is passed over', async () => {
  const { calls, sent } = server({ '/daily-log-templates': [] })
  const draft = { ...newClientDraft(), fullName: 'Dora', notes: '  ', dailyLogTemplateId: 'gone' }
  await createClientWithSetup(draft, { ...context, checkInDayOnClient: false })
  expect(calls()).toEqual(['POST /clients'])
  expect(sent[0]!.body).toMatchObject({ notes: null })
  expect(sent[0]!.body).not.toHaveProperty('check_in_day')
})

test('a program that the client did not get is a failure with its reason', async () => {
  const results = [{ success: false, error: 'The program has no phases' }]
  const { calls } = server({ '/programs/p1/assign': results })
  const draft = { ...newClientDraft(), fullName: 'Dora', selectedProgramId: 'p1', selectedGroupIds: new Set(['g']) }
  await expect(createClientWithSetup(draft, context)).rejects.toThrow('The program has no phases')
  expect(calls()).not.toContain('POST /group-members')
})
