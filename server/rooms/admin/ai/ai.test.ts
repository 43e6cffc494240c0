/*
 * Runs the AI administration from the operator's requests through to what reaches a test provider.
 * Most tests start with office(), which joins a fresh practice to that provider, change something
 * as the operator, make a call with ask() and then read the last entry of asked for the key and
 * model used. Environment variables are stubbed within a test, so their order against the requests
 * matters: an own key, for example, can be provisioned only once OPENAI_ADMIN_KEY is set.
 */
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, expect, test, vi } from 'vitest'
import { defaultRange } from '@/lib/admin/ai/range'
import { shiftIsoDate } from '@/lib/base/dates'
import { askAi, hasAi } from '../../../ai'
import { modelFor, prepareAi } from '../../../ai/check'
import { accountKeys, deleteKeys, provisionKeys, syncUsage } from '../../../ai/keys'
import { aiCalls } from '../../../ai/log'
import { type ModelRow, servedBy } from '../../../ai/models'
import { practice } from '../../../testing'
import { withAi } from '../../../testing/ai'

/**
 * The models file is written once while the module loads, shared by the tests, and removed after
 * the last one.
 */
const folder = mkdtempSync(join(tmpdir(), 'kalvoro-models-'))
afterAll(() => rmSync(folder, { recursive: true }))
const modelsFile = join(folder, 'models.json')
const able = { supports_image: true, supports_tools: true, input_per_1m: 1 }
// With the usage set in startProvider, one million tokens in and half a million out, a call costs
// 1 + 1 = 2 on small, 1 + 5 = 6 on medium and 1 + 50 = 51 on large. The cost assertions below rest
// on these prices.
writeFileSync(
  modelsFile,
  JSON.stringify([
    { model: 'small', ...able, output_per_1m: 2 },
    { model: 'medium', ...able, output_per_1m: 10, reasoning_efforts: ['low', 'high'] },
    { model: 'large', ...able, output_per_1m: 100 },
  ]),
)

/** A provider with these models, and with its administration. */
async function startProvider() {
  const provider = await withAi({ AI_MODEL: 'small', AI_MODELS_FILE: modelsFile })
  // The model unknown is offered by the provider but absent from the models file, so its abilities
  // and price are not known.
  provider.models = [{ id: 'small' }, { id: 'medium', efforts: ['low', 'high'] }, { id: 'large' }, { id: 'unknown' }]
  provider.usage = { prompt_tokens: 1_000_000, completion_tokens: 500_000, total_tokens: 1_500_000 }
  provider.more = {
    'POST /organization/projects': () => ({ id: 'proj_1' }),
    'POST /organization/projects/proj_1/service_accounts': () => {
      // The list already holds the platform's key, so the first key made here is number 1 and
      // belongs to holder_1. Tests rely on this numbering.
      const number = provider.keys.length
      provider.keys.push(`secret-key-number-000${number}`)
      return { id: `holder_${number}`, api_key: { value: provider.keys.at(-1) } }
    },
    'DELETE /organization/projects/proj_1/service_accounts/holder_1': () => ({}),
    'GET /organization/costs': () => ({ data: [{ results: [{ project_id: 'proj_1', amount: { value: 1.5 } }] }] }),
    'GET /organization/usage/completions': () => ({
      data: [{ results: [{ project_id: 'proj_1', num_model_requests: 3, input_tokens: 70, output_tokens: 9 }] }],
    }),
  }
  return provider
}

async function office() {
  const people = practice()
  const provider = await startProvider()
  const { asked } = provider
  const operator = people.server.operator()
  // Calls askAi directly in the owner's name, not through a route, so a refusal arrives as a
  // rejected promise and not as a status.
  const ask = () =>
    askAi({ store: people.store, user: people.owner.user! }, { feature: 'test', task: '', material: '' })
  // The request only starts a check and answers at once. The list is then polled until the newest
  // check has left 'running', because an assertion that throws makes vi.waitFor try again.
  const check = async () => {
    expect((await operator.post('/admin/ai/models/check')).data).toEqual({ started: true })
    return vi.waitFor(async () => {
      const { data } = await operator.get('/admin/ai/models')
      expect(data.checks[0].status).not.toBe('running')
      return data
    })
  }
  return { ...people, asked, provider, operator, ask, check }
}

test('a call goes to the model and effort of its account’s tier, and keeps what it cost then', async () => {
  const { owner, operator, ask, asked, check, store, orgId } = await office()
  const { catalog } = await check()
  // The provider's list names it, but nobody knows what it can do.
  expect(catalog.find(({ model }: { model: string }) => model === 'unknown').supports_tools).toBe(false)
  // Model and effort are sent in separate requests, which also shows that the second change keeps
  // what the first one set.
  const setTier = (change: object) => operator.put('/admin/ai/models/tiers/smart', change)
  expect((await setTier({ model: 'unknown' })).status).toBe(422)
  await setTier({ model: 'medium' })
  await setTier({ reasoning_effort: 'high' })
  await owner.put('/ai/settings', { tier: 'smart' })
  await ask()
  // This account has no key of its own yet, so the platform's is used.
  expect(asked.at(-1)).toMatchObject({ key: 'platform-key', body: { model: 'medium', reasoning_effort: 'high' } })
  const { tiers } = (await owner.get('/ai/settings')).data
  expect(tiers.find(({ key }: { key: string }) => key === 'smart').model).toBe('medium')
  const { registry, totals } = (await operator.get('/admin/ai/insights')).data
  expect(registry).toContainEqual(expect.objectContaining({ task: 'Texts, Smartest tier', model: 'medium' }))
  // One million tokens in at 1 and half a million out at 10 per million make 6.
  expect(store.list(aiCalls)).toMatchObject([{ org_id: orgId, model: 'medium', cost_usd: 6, prompt_tokens: 1_000_000 }])
  expect(totals).toMatchObject({ calls: 1, cost_usd: 6 })
})

test('a check moves only what is not pinned, and only when its model is gone or too expensive', async () => {
  const { operator, check, provider } = await office()
  expect((await check()).checks[0]).toMatchObject({ status: 'unchanged', changes: [] })
  // Choosing a model by hand pins the tier, so the next check may report on smart but not move it.
  await operator.put('/admin/ai/models/tiers/smart', { model: 'small' })
  // Small is gone now, which leaves all three tiers without their model.
  provider.models = [{ id: 'medium' }, { id: 'large' }]
  const { tiers, checks } = await check()
  expect(tiers.map(({ model }: { model: string }) => model)).toEqual(['medium', 'medium', 'small'])
  // The pinned tier gets its proposal recorded too, but not applied.
  expect(checks[0].changes.map(({ applied }: { applied: boolean }) => applied)).toEqual([true, true, false])
  // Without an address the provider can't be asked, and the check ends as failed with the missing
  // setting named.
  vi.stubEnv('AI_URL', '')
  expect((await check()).checks[0]).toMatchObject({ status: 'failed', message: expect.stringContaining('AI_URL') })
})

test('the fast tier gets the cheapest usable model, the smart one the dearest within the ceiling', () => {
  const model = (id: string, output_per_1m: number) => ({ id, output_per_1m, available: true, ...able }) as ModelRow
  // The models are out of order on purpose, as the choice must not depend on it. The ceiling of 20
  // rules out d at 50, which leaves a at 1, b at 4 and c at 9 for the three tiers.
  const catalogue = [model('c', 9), model('a', 1), model('d', 50), model('b', 4)]
  const chosen = (['fast', 'balanced', 'smart'] as const).map((tier) => modelFor(tier, catalogue, 20)?.id)
  expect(chosen).toEqual(['a', 'b', 'c'])
})

test('an account’s own key, its rotation, its limit and its end each change the next call', async () => {
  const { operator, ask, asked, store, orgId, owner } = await office()
  const act = (action: string) => operator.post(`/admin/ai/keys/${orgId}/${action}`)
  const limit = (usd: number | null) => operator.put(`/admin/ai/keys/${orgId}/spend-limit`, { usd })
  // Without an administration key no own key can be made, and the route answers with a conflict.
  expect((await act('provision')).status).toBe(409)
  vi.stubEnv('OPENAI_ADMIN_KEY', 'admin-key')
  await act('provision')
  await ask()
  expect(asked.at(-1)?.key).toBe('secret-key-number-0001')
  expect((await owner.get('/ai/settings')).data.key).toEqual({ status: 'active', key_last4: '0001' })

  await act('rotate')
  const administration = asked.filter(({ key }) => key === 'admin-key').map(({ method, path }) => `${method} ${path}`)
  // The new key is made before the old one is deleted. The other way round, a failure in between
  // would leave the account without a working key of its own.
  expect(administration.slice(-2)).toEqual([
    'POST /organization/projects/proj_1/service_accounts',
    'DELETE /organization/projects/proj_1/service_accounts/holder_1',
  ])
  await ask()
  expect(asked.at(-1)?.key).toBe('secret-key-number-0002')

  vi.stubEnv('AI_PRICE', '2')
  await ask()
  // What the account has used by now reaches 3 dollars, so the next call is refused.
  await limit(3)
  await expect(ask()).rejects.toMatchObject({ status: 402, extra: { code: 'payment_required' } })
  // A limit of 0 doesn't block: the call after it goes through.
  await limit(0)
  await ask()

  await syncUsage(store)
  const [row] = (await operator.get('/admin/ai/keys')).data.orgs
  // These figures are the ones that startProvider answers for costs and usage of proj_1.
  expect(row.month).toMatchObject({ openai_usd: 1.5, openai_requests: 3, openai_input_tokens: 70 })
  // Gathers what the operator's pages, the store's texts and the audit log show, to prove that no
  // full key turns up in them. The last four characters may.
  const told = JSON.stringify([row, store.textsLike('*'), (await operator.get('/admin/audit')).data])
  expect(told).not.toContain('secret-key')

  // Revoking has to work without the administration key as well. The account then goes back to the
  // platform's key and its stored secret is emptied.
  vi.stubEnv('OPENAI_ADMIN_KEY', '')
  expect((await act('revoke')).status).toBe(200)
  await ask()
  expect(asked.at(-1)?.key).toBe('platform-key')
  expect(store.get(accountKeys, orgId)?.secret).toBeNull()
})

test('a limit also holds where only the provider knows what the calls cost, and coaches don’t read its amount', async () => {
  const { operator, ask, store, orgId } = await office()
  vi.stubEnv('OPENAI_ADMIN_KEY', 'admin-key')
  await operator.post(`/admin/ai/keys/${orgId}/provision`)
  await operator.put(`/admin/ai/keys/${orgId}/spend-limit`, { usd: 1 })
  await ask()
  // The sync brings in 1.5 dollars from the provider, more than the limit of 1, so the next call
  // is refused. The message names no amount.
  await syncUsage(store)
  await expect(ask()).rejects.toMatchObject({ status: 402, message: 'The monthly limit for AI is used up.' })
})

test('an old key that the provider doesn’t delete is told of until it is gone, and a revoked account gets no new one', async () => {
  const { operator, provider, orgId, server } = await office()
  vi.stubEnv('OPENAI_ADMIN_KEY', 'admin-key')
  const act = async (action: string) => (await operator.post(`/admin/ai/keys/${orgId}/${action}`)).data.warning
  const shown = async () => (await operator.get('/admin/ai/keys')).data.orgs[0].key
  await act('provision')
  // Each deletion fails from here on, so rotating leaves holder_1 behind and revoking adds
  // holder_2.
  provider.refuses = ({ method }) => (method === 'DELETE' ? { status: 500 } : null)
  expect(await act('rotate')).toContain('holder_1')
  expect(await act('revoke')).toContain('holder_1, holder_2')
  // The error output is silenced and counted. Two old keys are left, yet the two jobs together may
  // log one failure only.
  const failures = vi.spyOn(console, 'error').mockImplementation(() => {})
  // This job must pass over a revoked account, which is why the status is still 'revoked' below.
  await provisionKeys(server.jobContext())
  await deleteKeys(server.jobContext())
  expect(failures).toHaveBeenCalledTimes(1)
  failures.mockRestore()
  expect(await shown()).toMatchObject({ status: 'revoked', last_error: expect.stringContaining('still works') })

  // The second one was deleted there by hand meanwhile.
  provider.refuses = ({ path }) => (path.endsWith('holder_2') ? { status: 404 } : null)
  await deleteKeys(server.jobContext())
  expect(await shown()).toMatchObject({ status: 'revoked', last_error: null })
})

test('an account whose own key was deleted at the provider goes on with the platform’s, and “Keys” says so', async () => {
  const { operator, ask, asked, provider, orgId } = await office()
  vi.stubEnv('OPENAI_ADMIN_KEY', 'admin-key')
  await operator.post(`/admin/ai/keys/${orgId}/provision`)
  // Dropping the own key from the provider's list makes it refuse that key, as if somebody had
  // deleted it there.
  provider.keys = ['platform-key']
  await ask()
  // One ask makes two requests: the first with the own key, and after its refusal a second with
  // the platform's.
  expect(asked.slice(-2).map(({ key }) => key)).toEqual(['secret-key-number-0001', 'platform-key'])
  const [row] = (await operator.get('/admin/ai/keys')).data.orgs
  expect(row.key).toMatchObject({ status: 'revoked', last_error: expect.stringContaining('invalid_api_key') })
})

test('another model for a tier drops an effort that it does not take', async () => {
  const { owner, operator, check, ask, asked } = await office()
  await check()
  const setTier = (change: object) => operator.put('/admin/ai/models/tiers/balanced', change)
  await setTier({ model: 'medium' })
  await setTier({ reasoning_effort: 'high' })
  // Small lists no efforts, so the 'high' that was set for medium has to go with the change of
  // model.
  await setTier({ model: 'small' })
  await owner.put('/ai/settings', { tier: 'balanced' })
  await ask()
  expect(asked.at(-1)?.body).not.toHaveProperty('reasoning_effort')
})

test('a provider that is new is asked for its models; what nobody can choose for the operator is said', async () => {
  const { store, provider } = await office()
  vi.stubEnv('AI_MODEL', '')
  vi.stubEnv('AI_MODELS_FILE', '')
  vi.stubEnv('AI_PICTURE_MODEL', '')
  await prepareAi(store)
  // Several models would do and no prices are known, so none is picked and AI stays off. The
  // warning names the candidates instead.
  expect(hasAi(store)).toBe(false)
  // Reading mock.calls needs console.warn to be a mock already, as vi.mocked only changes its
  // type.
  expect(vi.mocked(console.warn).mock.calls.flat()).toEqual([
    expect.stringMatching(/AI_MODEL is missing.* small, unknown/),
    expect.stringContaining('AI_PICTURE_MODEL is missing'),
  ])
  // Of these two only own can write texts, so it is taken without being configured.
  provider.models = [{ id: 'own' }, { id: 'own-embeddings' }]
  await prepareAi(store)
  expect(servedBy(store, '')).toMatchObject({ model: 'own' })
})

test('a file of prices that is added later counts from the next start', async () => {
  const { store, ask } = await office()
  vi.stubEnv('AI_MODELS_FILE', '')
  // Two calls of prepareAi play two starts of the server, the first without prices and the second
  // with them. The cost of 2 is that of small.
  await prepareAi(store)
  vi.stubEnv('AI_MODELS_FILE', modelsFile)
  await prepareAi(store)
  await ask()
  expect(store.list(aiCalls)).toMatchObject([{ cost_usd: 2 }])
})

test('a refusal for money sends the next calls to AI_MODEL until the breaker is cleared', async () => {
  const { operator, ask, asked, check, provider } = await office()
  await check()
  await operator.put('/admin/ai/models/tiers/balanced', { model: 'medium' })
  // The provider's 429 with this code means that the money is used up, and the caller gets a 402
  // for it.
  provider.refuses = () => ({ status: 429, code: 'insufficient_quota' })
  await expect(ask()).rejects.toMatchObject({ status: 402 })
  // The provider answers again, but the breaker stays open, so the call goes to small and not to
  // the tier's medium.
  provider.refuses = () => null
  await ask()
  expect(asked.at(-1)?.body.model).toBe('small')
  expect((await operator.get('/admin/ai/models')).data.billing_down.reason).toContain('insufficient_quota')
  await operator.post('/admin/ai/models/breaker/reset')
  await ask()
  expect(asked.at(-1)?.body.model).toBe('medium')
  // Part of a name is enough for the filter: 'tes' finds 'test'. Only the one refused call has
  // this outcome.
  const { data } = await operator.get('/admin/ai/calls?outcome=payment_required&feature=tes')
  expect(data).toHaveLength(1)
})

// Here practice() runs without withAi, so the brief is written by rules and still gets its row in
// the log.
test('without a provider, what plain rules write is logged as local and free', async () => {
  const { server, owner, anna, orgId } = practice()
  await owner.post(`/ai/clients/${anna.id}/brief`)
  const { data } = await server.operator().get(`/admin/ai/calls?org_id=${orgId}`)
  expect(data).toMatchObject([
    { feature: 'brief', provider: 'local', model: null, cost_estimate: 0, user_name: 'Olga' },
  ])
})

test('thirty days are the same on the page of an account and on that of all AI calls', async () => {
  const { server, orgId } = practice()
  const operator = server.operator()
  const call = {
    org_id: orgId,
    user_id: null,
    feature: 'brief',
    provider: 'test',
    model: null,
    outcome: 'success' as const,
    prompt_tokens: null,
    completion_tokens: null,
    total_tokens: 0,
    cost_usd: 1,
    latency_ms: 1,
    error_message: null,
  }
  const { from, to } = defaultRange()
  // Both ends of the range count, and the day before it doesn't. Three calls at 1 dollar each are
  // stored, so both pages must show 2 calls, and the account's page 2 dollars.
  for (const day of [to, from, shiftIsoDate(from, -1)]) {
    server.store.insert(aiCalls, { ...call, created_at: `${day}T00:00:00.000Z` })
  }
  const { orgs } = (await operator.get(`/admin/ai/usage?from=${from}&to=${to}`)).data
  expect(orgs).toMatchObject([{ org_id: orgId, calls: 2 }])
  expect((await operator.get(`/admin/accounts/${orgId}`)).data.ai.last_30d).toMatchObject({ calls: 2, cost_usd: 2 })
})
