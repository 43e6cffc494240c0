/*
 * Shows operators which model serves each AI tier, and lets them change a tier, start a check of
 * the models and reset the breaker. Both the page and the changes answer with modelsState, which
 * is computed from the store after the change, so the caller gets the new state without asking
 * again. The check is the exception: it runs later, and its answer says only whether it was
 * started.
 */
import { z } from 'zod'
import { AI_TIERS, type AiModelsState, DEFAULT_AI_TIER, isUsable, reasoningEffortLevels } from '@/lib/admin/ai/models'
import { checkModels, isCheckRunning, latestChecks } from '../../../ai/check'
import { aiModels, aiTiers, billingDown, closeBreaker, effortFor, tierState } from '../../../ai/models'
import { aiSettings, hasProvider } from '../../../ai/settings'
import { route } from '../../../app'
import { invalid, notFound } from '../../../errors'
import type { Store } from '../../../store'

function modelsState(store: Store, now: Date): AiModelsState {
  const { key, adminKey, maxOutputPrice } = aiSettings()
  return {
    enabled: hasProvider(),
    default_tier: DEFAULT_AI_TIER,
    platform_key_configured: Boolean(key),
    admin_key_configured: Boolean(adminKey),
    max_output_per_1m: maxOutputPrice,
    billing_down: billingDown(store, now),
    tiers: AI_TIERS.map((tier) => {
      const state = tierState(store, tier)
      const model = state.model ? store.get(aiModels, state.model) : undefined
      // A tier without a model, or whose model is no longer in the catalogue, still gets a row:
      // the defaults turn its missing prices into null.
      const { input_per_1m = null, cached_input_per_1m = null, output_per_1m = null } = model ?? {}
      return { tier, ...state, input_per_1m, cached_input_per_1m, output_per_1m }
    }),
    catalog: store
      .list(aiModels, {}, { order: 'id' })
      .map(({ id, created_at: _, updated_at: __, ...facts }) => ({ model: id, ...facts }))
      .sort((a, b) => Number(b.featured) - Number(a.featured)),
    checks: latestChecks(store),
  }
}

route('GET', '/admin/ai/models', 'operator', ({ store, now }) => modelsState(store, now))

route('POST', '/admin/ai/models/check', 'operator', (call) => {
  const { store } = call
  // While a check is running, a second request starts nothing and leaves no event.
  if (isCheckRunning(store)) return { started: false }
  call.event = { action: 'admin.ai-models.check', entity_type: 'ai models' }
  // Its own transaction follows this one; the page asks for the result.
  store.afterCommit(() => void checkModels(store, 'operator'))
  return { started: true }
})

/**
 * Every field may be missing, which means unchanged. For reasoning_effort that differs from null,
 * which is stored as a value.
 */
const tierForm = z
  .object({
    model: z.string().max(200),
    reasoning_effort: z.enum(reasoningEffortLevels).nullable(),
    pinned: z.boolean(),
  })
  .partial()

route('PUT', '/admin/ai/models/tiers/:tier', 'operator', (call) => {
  const { store, params, now } = call
  const tier = AI_TIERS.find((one) => one === params.tier)
  if (!tier) throw notFound('Tier')
  const changes = tierForm.parse(call.body)
  const before = tierState(store, tier)
  // The effort starts from the stored one and is fitted to a newly chosen model. In the merge
  // below later parts win: a model sent alone gives pinned true, a model sent with pinned false
  // stays unpinned, and an effort that was sent replaces the fitted one.
  let { reasoning_effort } = before
  if (changes.model !== undefined) {
    const model = store.get(aiModels, changes.model)
    if (!model || !isUsable(model)) throw invalid('model', 'This model cannot be used.')
    reasoning_effort = effortFor(model, reasoning_effort)
  } else if (!before.model) {
    // Effort or pinning alone cannot be stored for a tier that has no model yet.
    throw invalid('model', 'Choose a model for this tier first.')
  }
  // A chosen model is meant to stay.
  const after = { ...before, reasoning_effort, ...(changes.model !== undefined && { pinned: true }), ...changes }
  store.put(aiTiers, { ...after, id: tier, changed_at: now.toISOString() })
  const told = ({ model, reasoning_effort, pinned }: typeof before) => ({ model, reasoning_effort, pinned })
  call.event = {
    action: 'admin.ai-tier.update',
    entity_type: 'ai tier',
    entity_id: tier,
    before: told(before),
    after: told(after),
  }
  return modelsState(store, now)
})

route('POST', '/admin/ai/models/breaker/reset', 'operator', (call) => {
  closeBreaker(call.store)
  call.event = { action: 'admin.ai-breaker.reset', entity_type: 'ai models' }
  return modelsState(call.store, call.now)
})
