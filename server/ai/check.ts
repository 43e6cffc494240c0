/*
 * Keeps the catalogue of AI models in step with the provider's list and sees that the tiers point
 * at models that can be used. A check fetches the list, merges it with what is known and named
 * locally, stores the result as rows, and then judges each tier against those rows, so the
 * catalogue has to be written before a tier is moved. Each check leaves a row that starts as
 * running and ends with its outcome, which the startup warning reads back. Checks run at startup
 * when something is lacking or a models file is set, and from a weekly job.
 */
import { AI_TIERS, type AiModelCheck, type AiTier, isUsable } from '@/lib/admin/ai/models'
import { asyncJob } from '../jobs'
import { collection, type Row, type Store } from '../store'
import {
  aiModels,
  aiTiers,
  effortFor,
  type KnownModel,
  knownModels,
  type ModelRow,
  namedInSettings,
  tierState,
} from './models'
import { aiSettings, hasProvider } from './settings'

type CheckRow = Row & Omit<AiModelCheck, 'id'>
const modelChecks = collection<CheckRow>('ai_model_checks', { day: 'started_at', label: 'Check' })

const PATIENCE_MS = 30_000
/** A check that takes longer was broken off by a restart. */
const LONGEST_MS = 2 * PATIENCE_MS
const KEPT_CHECKS = 20

export const latestChecks = (store: Store, limit = KEPT_CHECKS) =>
  store.list(modelChecks, {}, { order: '-started_at', limit })

/**
 * A running row counts for 60 seconds, twice the patience of the fetch. One that started 61
 * seconds ago reads as not running, though its status still says so until the next check closes
 * it.
 */
export const isCheckRunning = (store: Store, now = new Date()) => {
  const [latest] = latestChecks(store, 1)
  return latest?.status === 'running' && now.getTime() - Date.parse(latest.started_at) < LONGEST_MS
}

/** Reads the provider's list of models, and moves the tiers whose model is gone or too expensive. Never rejects. */
export async function checkModels(store: Store, trigger: string | null): Promise<void> {
  // Rows left running are closed before the new one goes in; done the other way round, the loop
  // would mark the new check as failed too.
  const check = store.transaction(() => {
    for (const { id, status } of latestChecks(store)) {
      if (status === 'running') {
        store.update(modelChecks, id, { status: 'failed', message: 'The server was stopped meanwhile.' })
      }
    }
    const started_at = new Date().toISOString()
    return store.insert(modelChecks, {
      status: 'running',
      message: null,
      trigger,
      started_at,
      finished_at: null,
      changes: [],
    })
  })
  const finish = (result: Partial<CheckRow>) =>
    store.update(modelChecks, check.id, { ...result, finished_at: new Date().toISOString() })
  try {
    // Fetched before the transaction opens, since its callback is synchronous and can't wait for
    // the network.
    const offered = await fetchModelIds()
    const known = knownModels()
    store.transaction(() => {
      keepCatalogue(store, offered, known)
      // Tiers that need nothing return null and drop out here; what remains includes changes that
      // were only reported, not applied.
      const changes = AI_TIERS.flatMap((tier) => moveTier(store, tier) ?? [])
      const moved = changes.filter(({ applied }) => applied).length
      const message = `${offered.length} models read${moved > 0 ? `, ${moved} tiers moved` : ''}.`
      // A pinned tier whose model is gone is listed in the changes, yet the status stays unchanged
      // unless some tier really moved.
      finish({ status: moved > 0 ? 'ok' : 'unchanged', message, changes })
    })
  } catch (error) {
    finish({ status: 'failed', message: (error as Error).message })
  }
  // Runs after failed checks as well. It skips the newest 20 and removes up to 100 older ones.
  for (const { id } of store.list(modelChecks, {}, { order: '-started_at', offset: KEPT_CHECKS, limit: 100 }))
    store.remove(modelChecks, id)
}

async function fetchModelIds(): Promise<string[]> {
  const { url, key } = aiSettings()
  if (!url) throw new Error('No AI provider is set: AI_URL is missing.')
  const headers = { ...(key && { authorization: `Bearer ${key}` }) }
  // A timeout and a network error both become null here, and so share one message.
  const reply = await fetch(`${url}/models`, { headers, signal: AbortSignal.timeout(PATIENCE_MS) }).catch(() => null)
  if (!reply) throw new Error('The AI provider could not be reached.')
  if (!reply.ok) throw new Error(`The AI provider answered with status ${reply.status}.`)
  // Object(null) is an empty object, so a body that isn't JSON reaches the check below instead of
  // failing in the destructuring.
  const { data } = Object(await reply.json().catch(() => null)) as { data?: { id?: unknown }[] }
  if (!Array.isArray(data)) throw new Error('The AI provider sent no list of models.')
  return data.flatMap((one) => (typeof one?.id === 'string' ? one.id : []))
}

/** Whether a model writes texts, as far as its name tells. */
const writes = (id: string) =>
  !/embed|moderation|rerank|whisper|transcribe|tts|audio|realtime|image|dall-e|sora/i.test(id)

function keepCatalogue(store: Store, offered: string[], known: KnownModel[]) {
  const now = new Date().toISOString()
  const named = namedInSettings()
  // A server of one's own often has a single model, which nobody has to name.
  const writers = offered.filter(writes)
  // Has to come before the loop, where being named also grants image and tool support. With "m"
  // and "m-embed" on offer, only "m" writes texts, so it is named.
  if (named.size === 0 && known.length === 0 && writers.length === 1) named.add(writers[0]!)
  const ids = new Set([...known.map(({ model }) => model), ...named, ...offered])
  for (const id of ids) {
    const { model: _, ...facts } = known.find(({ model }) => model === id) ?? unknownModel(named.has(id))
    const available = offered.includes(id)
    // A model that is known or named but was never offered has no such date and gets no row. One
    // that was offered earlier keeps its old date and is stored as unavailable.
    const last_seen_at = available ? now : store.get(aiModels, id)?.last_seen_at
    if (last_seen_at) store.put(aiModels, { id, ...facts, available, last_seen_at })
  }
  // Catches rows of earlier checks whose model is in none of the three sources any more. They are
  // kept, only marked unavailable.
  for (const { id, available } of store.list(aiModels)) {
    if (available && !offered.includes(id)) store.update(aiModels, id, { available: false })
  }
}

/** The provider's list tells only the names. What the settings name is meant to be used. */
const unknownModel = (isNamed: boolean): KnownModel => ({
  model: '',
  name: null,
  featured: false,
  supports_image: isNamed,
  supports_tools: isNamed,
  reasoning_efforts: [],
  input_per_1m: null,
  cached_input_per_1m: null,
  output_per_1m: null,
  per_image: null,
  per_minute: null,
})

function moveTier(store: Store, tier: AiTier): AiModelCheck['changes'][number] | null {
  const { model: from, pinned, reasoning_effort } = tierState(store, tier)
  const ceiling = aiSettings().maxOutputPrice
  const catalogue = store.list(aiModels)
  const current = catalogue.find(({ id }) => id === from)
  // The first reason that applies wins. A model without a known output price counts as costing 0
  // here, as it does when a new one is chosen.
  const reason = !from
    ? 'had no model'
    : !current?.available
      ? `${from} is gone`
      : (current.output_per_1m ?? 0) > ceiling
        ? `${from} is above the price ceiling`
        : null
  if (!reason) return null
  const next = modelFor(tier, catalogue, ceiling)
  const change = { tier, from, to: next?.id ?? null, effort: null, applied: false }
  // A pinned tier is reported with its old model as the target and nothing is stored.
  if (pinned) return { ...change, to: from, reason: `${reason}, but the tier is pinned` }
  if (!next) return { ...change, reason: `${reason}, and no usable model is within the ceiling` }
  const effort = effortFor(next, reasoning_effort)
  const changed_at = new Date().toISOString()
  store.put(aiTiers, { id: tier, model: next.id, reasoning_effort: effort, pinned: false, changed_at })
  return { ...change, effort, applied: true, reason }
}

/** The cheapest model for the fast tier, the dearest within the ceiling for the smart one, and one between them. */
export function modelFor(tier: AiTier, catalogue: ModelRow[], ceiling: number): ModelRow | undefined {
  const usable = catalogue.filter((one) => isUsable(one) && (one.output_per_1m ?? 0) <= ceiling)
  const featured = usable.filter((one) => one.featured)
  // Featured models push out all others as soon as one of them is usable. Equal prices are ordered
  // by id, so the choice doesn't depend on the order of the catalogue.
  const byPrice = (featured.length > 0 ? featured : usable).toSorted(
    (a, b) => (a.output_per_1m ?? 0) - (b.output_per_1m ?? 0) || a.id.localeCompare(b.id),
  )
  // Four models give the places 0, 1 and 3, five give 0, 2 and 4, and a single one serves every
  // tier. With none, each place misses the list and the result is undefined.
  const place = { fast: 0, balanced: Math.floor((byPrice.length - 1) / 2), smart: byPrice.length - 1 }
  return byPrice[place[tier]]
}

/**
 * Asks a provider that is new which models it has, and says what the settings still lack. A file of prices is read at
 * every start: it may be new, or another.
 */
export async function prepareAi(store: Store): Promise<void> {
  if (!hasProvider()) return
  // A function rather than a value, because the check in between may have given a tier its model.
  const hasModel = () => AI_TIERS.some((tier) => tierState(store, tier).model)
  if (!hasModel() || store.count(aiModels) === 0 || aiSettings().modelsFile) await checkModels(store, 'start')
  if (!hasModel()) {
    const offered = store.list(aiModels, {}, { order: 'id' }).filter(({ id, available }) => available && writes(id))
    // When no text model is on offer, the latest check's message takes the place of the list, such
    // as why the fetch failed.
    const found =
      offered.length > 0 ? `It offers ${offered.map(({ id }) => id).join(', ')}.` : latestChecks(store, 1)[0]?.message
    console.warn(`AI_MODEL is missing: until it names a model of the provider, texts are written by rules. ${found}`)
  }
  if (!aiSettings().pictureModel) console.warn('AI_PICTURE_MODEL is missing: no photos of recipes can be generated.')
}

asyncJob({
  name: 'AI model check',
  everySeconds: 7 * 24 * 3600,
  // Without a provider nothing is due, so no failed checks pile up.
  due: () => (hasProvider() ? [{ id: 'all' }] : []),
  each: ({ store }) => checkModels(store, null),
})
