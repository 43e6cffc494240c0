import { parseNumberInput } from '@/lib/base/numbers'

export type AiKeyStatus = 'platform' | 'pending' | 'active' | 'failed' | 'revoked'

export type AiKeyAction = 'provision' | 'rotate' | 'revoke'

/** One account's key, with what it used this month. */
export interface AiProviderKey {
  org_id: string
  name: string
  is_internal: boolean
  suspended: boolean
  ai_enabled: boolean
  tier: string
  /** `same` means the coaches' tier. */
  client_tier: string
  key: {
    status: AiKeyStatus
    key_last4: string | null
    project_id: string | null
    project_name: string | null
    last_error: string | null
    spend_limit_usd: number | null
  }
  month: {
    calls: number
    estimated_usd: number
    /** As the provider reports them; nothing before the first sync. */
    openai_usd: number | null
    openai_requests: number | null
    openai_input_tokens: number | null
    openai_output_tokens: number | null
  }
}

export interface AiKeysState {
  admin_key_configured: boolean
  default_spend_limit_usd: number | null
  last_usage_sync: string | null
  orgs: AiProviderKey[]
}

/** What can be done with a key in this state. Provision and rotate also need the provider's admin key. */
export const keyActionsFor = (status: string): Record<AiKeyAction, boolean> => ({
  provision: status !== 'active',
  rotate: status === 'active',
  revoke: status === 'active' || status === 'failed',
})

export const MAX_SPEND_LIMIT = 100_000

/** Nothing typed is no limit; undefined is no amount. */
export function readSpendLimit(text: string): number | null | undefined {
  if (text.trim() === '') return null
  const amount = parseNumberInput(text)
  return amount !== null && amount >= 0 && amount <= MAX_SPEND_LIMIT ? amount : undefined
}
