/** What every breakdown of AI calls tells. */
export interface AiMeasures {
  calls: number
  failures: number
  /** In percent. */
  failure_rate: number
  prompt_tokens: number
  completion_tokens: number
  cost_usd: number
  avg_latency_ms: number
  p95_latency_ms: number
}

export interface AiInsights {
  totals: {
    cost_usd: number
    calls: number
    tokens: number
    failures: number
    failure_rate: number
    avg_latency_ms: number
  }
  daily: { label: string; cost_usd: number; calls: number; failures: number }[]
  /**
   * The model can be null, so a row needs the provider as well to be told apart.
   */
  by_model: (AiMeasures & { model: string | null; provider: string })[]
  by_provider: (AiMeasures & { provider: string })[]
  /**
   * `tokens` is a figure of its own beside the prompt and completion counts; nothing here derives
   * one from the others.
   */
  by_feature: (AiMeasures & { feature: string; tokens: number })[]
  by_outcome: { outcome: string; n: number }[]
  top_errors: { outcome: string; provider: string; n: number; last_seen: string; error_message: string }[]
  pricing: {
    model: string
    input_per_1m: number | null
    output_per_1m: number | null
    per_image: number | null
  }[]
  registry: { task: string; provider: string | null; model: string | null }[]
}

export interface AiAccountUsage {
  org_id: string
  /**
   * Can be null while `org_id` can't, so the id is the one to key rows by.
   */
  org_name: string | null
  calls: number
  failures: number
  total_tokens: number
  cost_usd: number
}

export interface AiOrgUsage {
  by_user: { user_id: string; user_name: string | null; email: string | null; calls: number; cost_usd: number }[]
  by_feature: { feature: string; failures: number; cost_usd: number }[]
}

export interface AiCallRecord {
  id: string
  created_at: string
  org_name: string | null
  user_name: string | null
  feature: string
  model: string | null
  provider: string
  /**
   * Null is no figure at all, which differs from a count of 0.
   */
  total_tokens: number | null
  cost_estimate: number | null
  latency_ms: number | null
  outcome: string
  error_message: string | null
}

/**
 * Call records type their outcome as a plain string, so a value outside this list still has to be
 * displayable.
 */
export const AI_CALL_OUTCOMES = [
  'success',
  'provider_error',
  'rate_limited',
  'payment_required',
  'not_configured',
  'exception',
] as const

export interface AiFeatureHealth {
  id: string
  feature: string
  org_name: string | null
  user_name: string | null
  state: string
  /** Shares from 0 to 1. */
  reject_rate: number | string
  /**
   * May come as text, so convert it before adding: '0.2' + 0.1 would join the two as a string.
   */
  edit_rate: number | string
  sample_size: number
  net_minutes: number
}

/**
 * Without calls the result is 0 instead of the NaN of 0 / 0; a cost of 3 over 12 calls gives 0.25.
 */
export const costPerCall = ({ cost_usd, calls }: { cost_usd: number; calls: number }) =>
  calls > 0 ? cost_usd / calls : 0
