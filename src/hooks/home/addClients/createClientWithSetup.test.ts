import { afterEach, expect, test, vi } from 'vitest'
import { newClientDraft } from '@/lib/client/draft'
import { fetchClientPlans } from '@/lib/client-training/api'
import { queryClient } from '@/lib/core/cache'
import { practice } from '../../../../server/testing'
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
    vi.stubGlobal('fetch', async (url: string, { method, body, headers: sent }: RequestInit) => {
      const headers = new Headers(sent)
      headers.set('authorization', `Bearer ${owner.token}`)
      const response = await owner.fetch(new Request(`http://test.local${url}`, { method, body, headers }))
      if (isLosing && method === 'POST' && url.endsWith(lost)) throw new TypeError('Failed to fetch')
      return response
    })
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
