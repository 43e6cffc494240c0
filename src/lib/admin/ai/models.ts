/**
 * Works out what can be chosen for an AI tier from the tiers and the catalog in `AiModelsState`.
 * Models pass one shared usability test, and efforts are narrowed to the levels known here. Both
 * lists keep the tier's current setting when it would otherwise drop out, so that a select can
 * still show what is stored.
 */
export const AI_TIERS = ['fast', 'balanced', 'smart'] as const
export type AiTier = (typeof AI_TIERS)[number]

export const DEFAULT_AI_TIER: AiTier = 'balanced'

const tierLabels: Record<string, string> = { fast: 'Fast', balanced: 'Balanced', smart: 'Smartest', same: 'same' }

/** Another key is shown as it comes. */
export const tierLabel = (tier: string) => tierLabels[tier] ?? tier

export const reasoningEffortLevels = ['none', 'low', 'medium', 'high', 'xhigh', 'max'] as const
export type ReasoningEffort = (typeof reasoningEffortLevels)[number]

export interface AiModelTier {
  tier: string
  model: string | null
  /** Nothing means the model's default. */
  reasoning_effort: string | null
  input_per_1m: number | null
  cached_input_per_1m: number | null
  output_per_1m: number | null
  /** A pinned tier never moves with the weekly check. */
  pinned: boolean
  changed_at: string | null
}

export interface AiCatalogModel {
  model: string
  name: string | null
  featured: boolean
  available: boolean
  supports_image: boolean
  supports_tools: boolean
  reasoning_efforts: string[]
  input_per_1m: number | null
  cached_input_per_1m: number | null
  output_per_1m: number | null
  last_seen_at: string
}

export interface AiModelCheck {
  id: string
  status: 'running' | 'ok' | 'unchanged' | 'failed'
  message: string | null
  trigger: string | null
  started_at: string
  finished_at: string | null
  changes: {
    tier: string
    from: string | null
    to: string | null
    effort: string | null
    applied: boolean
    reason: string | null
  }[]
}

export interface AiModelsState {
  enabled: boolean
  default_tier: string
  platform_key_configured: boolean
  admin_key_configured: boolean
  max_output_per_1m: number
  billing_down?: { since: string; reason: string | null } | null
  tiers: AiModelTier[]
  catalog: AiCatalogModel[]
  checks: AiModelCheck[]
}

/**
 * All three are required: an available model that can't take images or call tools is not offered
 * either.
 */
export const isUsable = (model: Pick<AiCatalogModel, 'available' | 'supports_image' | 'supports_tools'>) =>
  model.available && model.supports_image && model.supports_tools

export interface Choice {
  value: string
  label: string
  disabled?: boolean
}

/** What a tier can run on. Its own model stays in the list when it can't be used any more. */
export function modelChoices(tier: AiModelTier, catalog: AiCatalogModel[]): Choice[] {
  const usable = catalog
    .filter(isUsable)
    .map(({ model, name }) => ({ value: model, label: name ? `${name} (${model})` : model }))
  // A tier without a model, or with a usable one, needs no extra entry.
  if (!tier.model || usable.some(({ value }) => value === tier.model)) return usable
  // Covers both a model that has left the catalog and one listed without a name: the id stands in.
  const name = catalog.find(({ model }) => model === tier.model)?.name ?? tier.model
  return [{ value: tier.model, label: `${name} (current, not usable)`, disabled: true }, ...usable]
}

export const DEFAULT_EFFORT = 'default'

export function effortChoices(tier: AiModelTier, catalog: AiCatalogModel[]): string[] {
  const known: readonly string[] = reasoningEffortLevels
  // Catalog efforts are plain strings, so unknown ones are dropped while the model's own order
  // stays. Undefined when the tier's model is not in the catalog.
  const own = catalog.find(({ model }) => model === tier.model)?.reasoning_efforts.filter((one) => known.includes(one))
  // An empty list is treated like a missing one, so the choice never shrinks to the default alone.
  const levels = own?.length ? own : known
  const current = tier.reasoning_effort
  // A stored effort that the levels lack goes last: high and low with a current max give default,
  // high, low, max.
  return [DEFAULT_EFFORT, ...levels, ...(current && !levels.includes(current) ? [current] : [])]
}
