import { readFileSync } from 'node:fs'
import { z } from 'zod'
import {
  AI_TIERS,
  type AiCatalogModel,
  type AiTier,
  DEFAULT_AI_TIER,
  type ReasoningEffort,
  reasoningEffortLevels,
} from '@/lib/admin/ai/models'
import type { AiSettings } from '@/lib/assistant/records'
import { collection, type Row, type Store } from '../store'
import { aiSettings } from './settings'

/** What the operator has set for a tier, under the tier's name. */
interface TierRow extends Row {
  model: string | null
  reasoning_effort: ReasoningEffort | null
  pinned: boolean
  changed_at: string | null
}
export const aiTiers = collection<TierRow>('ai_tiers', { label: 'Tier' })

/** A model of the provider, under its id, as the last check saw it. */
export interface ModelRow extends Row, Omit<AiCatalogModel, 'model'> {
  per_image: number | null
  /** Of recordings, where the provider counts no tokens. */
  per_minute?: number | null
}
export const aiModels = collection<ModelRow>('ai_models', { label: 'Model' })

const isTier = (tier: unknown): tier is AiTier => AI_TIERS.some((one) => one === tier)

const modelOfSettings = (tier: AiTier): string | null =>
  process.env[`AI_MODEL_${tier.toUpperCase()}`] || process.env.AI_MODEL || null

/** What an organisation has chosen for its AI, under its id. The room `assistant` knows the whole record. */
export const aiChoices = collection<Row & Partial<AiSettings>>('ai_settings', {})

export function tierOf(store: Store, orgId: string): AiTier {
  const tier = store.get(aiChoices, orgId)?.tier
  return isTier(tier) ? tier : DEFAULT_AI_TIER
}

/** The model and effort with which a tier's calls go out. */
export function tierState(store: Store, tier: AiTier): Omit<TierRow, 'id'> {
  const { model, reasoning_effort = null, pinned = false, changed_at = null } = store.get(aiTiers, tier) ?? {}
  return { model: model ?? modelOfSettings(tier), reasoning_effort, pinned, changed_at }
}

/** An effort that the model takes; others make the provider refuse every request. */
export const effortFor = (model: Pick<ModelRow, 'reasoning_efforts'>, effort: ReasoningEffort | null) =>
  effort && model.reasoning_efforts.includes(effort) ? effort : null

/**
 * The model and effort that write an organisation's texts: those of its tier, or AI_MODEL while the provider's billing
 * is down. Where only another tier has a model, that one serves. Nothing without any.
 */
export function servedBy(store: Store, orgId: string): { model: string; reasoning_effort: string | null } | null {
  const { model: ofSettings } = aiSettings()
  if (ofSettings && billingDown(store)) return { model: ofSettings, reasoning_effort: null }
  const { model, reasoning_effort } = tierState(store, tierOf(store, orgId))
  if (model) return { model, reasoning_effort }
  const other = AI_TIERS.map((tier) => tierState(store, tier).model).find(Boolean)
  return other ? { model: other, reasoning_effort: null } : null
}

/** The first of these that the provider offers writes down recordings, unless AI_VOICE_MODEL names another. */
const VOICE_MODELS = ['gpt-transcribe', 'whisper-1']

export const voiceModel = (store: Store): string =>
  aiSettings().voiceModel ?? VOICE_MODELS.find((id) => store.get(aiModels, id)?.available) ?? VOICE_MODELS.at(-1)!

export const aiModel = (store: Store, tier: string) => (isTier(tier) ? tierState(store, tier).model : null)

/** Models that the server's settings name can be used whatever is known about them. */
export const namedInSettings = () => new Set(AI_TIERS.flatMap((tier) => modelOfSettings(tier) ?? []))

const price = z.number().min(0).nullish().default(null)
const modelsFile = z.array(
  z.object({
    model: z.string().min(1),
    name: z.string().nullish().default(null),
    featured: z.boolean().default(false),
    supports_image: z.boolean().default(false),
    supports_tools: z.boolean().default(false),
    reasoning_efforts: z.array(z.enum(reasoningEffortLevels)).default([]),
    input_per_1m: price,
    cached_input_per_1m: price,
    output_per_1m: price,
    per_image: price,
    per_minute: price,
  }),
)
export type KnownModel = z.infer<typeof modelsFile>[number]

/** Prices and abilities, in the order of the file. */
export function knownModels(): KnownModel[] {
  const { modelsFile: file } = aiSettings()
  if (!file) return []
  try {
    return modelsFile.parse(JSON.parse(readFileSync(file, 'utf8')))
  } catch {
    throw new Error('The file that AI_MODELS_FILE names cannot be read, or is no list of models.')
  }
}

export interface Usage {
  prompt_tokens: number
  /** Of these, what the provider still knew from an earlier call. */
  cached_tokens: number
  completion_tokens: number
  total_tokens: number
  /** Pictures that were made. */
  pictures: number
  /** The length of a recording, where no tokens are counted. */
  seconds: number
}

/** What a call costs: by the model's own prices, else by AI_PRICE. Nothing when neither is known. */
export function costOf(store: Store, model: string, usage: Usage): number | null {
  const { prompt_tokens, cached_tokens, completion_tokens, total_tokens, pictures, seconds } = usage
  const known = store.get(aiModels, model)
  if (pictures > 0 && known?.per_image != null) return pictures * known.per_image
  if (seconds > 0) return known?.per_minute == null ? null : (seconds / 60) * known.per_minute
  if (known?.input_per_1m != null && known.output_per_1m != null) {
    const input = (prompt_tokens - cached_tokens) * known.input_per_1m
    const repeated = cached_tokens * (known.cached_input_per_1m ?? known.input_per_1m)
    return (input + repeated + completion_tokens * known.output_per_1m) / 1_000_000
  }
  const { price } = aiSettings()
  return price === null ? null : (total_tokens / 1_000_000) * price
}

/** Open while the provider refuses to be paid: calls go to AI_MODEL instead of their tier's model. */
interface Breaker extends Row {
  since: string
  reason: string | null
}
const breakers = collection<Breaker>('ai_breaker', {})
const BREAKER = 'billing'
const BREAKER_MS = 10 * 60_000

export function billingDown(store: Store, now = new Date()): Pick<Breaker, 'since' | 'reason'> | null {
  const breaker = store.get(breakers, BREAKER)
  if (!breaker || now.getTime() - Date.parse(breaker.since) >= BREAKER_MS) return null
  return { since: breaker.since, reason: breaker.reason }
}

export const openBreaker = (store: Store, reason: string | null, now = new Date()) =>
  store.put(breakers, { id: BREAKER, since: now.toISOString(), reason })

export const closeBreaker = (store: Store) => store.remove(breakers, BREAKER)
