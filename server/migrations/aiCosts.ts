import { aiCalls } from '../ai/log'
import { aiSettings, providerName } from '../ai/settings'
import type { Store } from '../store'

/** Calls used to be priced whenever somebody looked. From now on each keeps what it cost, and who answered it. */
export function keepAiCosts(store: Store) {
  const { price } = aiSettings()
  for (const call of store.list(aiCalls)) {
    if (call.provider) continue
    store.update(aiCalls, call.id, {
      provider: providerName(),
      prompt_tokens: null,
      completion_tokens: null,
      cost_usd: price === null ? null : (call.total_tokens / 1_000_000) * price,
    })
  }
}
