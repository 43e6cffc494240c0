import { AI_TIERS, DEFAULT_AI_TIER, tierLabel } from '@/lib/admin/ai/models'
import { shiftIsoDate } from '@/lib/base/dates'
import { groupBy } from '@/lib/base/objects'
import { type AiCall, type AiTotals, aiCalls, totalsOf } from '../../../ai/log'
import { aiModels, tierState } from '../../../ai/models'
import { aiSettings, isAiConfigured, LOCAL, providerName } from '../../../ai/settings'
import { route } from '../../../app'
import type { Store } from '../../../store'
import { daysAsked } from '../lists'
import { dayLabel } from '../money/figures'
import { isFailure } from './calls'

const FIELDS = [
  'created_at',
  'feature',
  'provider',
  'model',
  'outcome',
  'prompt_tokens',
  'completion_tokens',
  'total_tokens',
  'cost_usd',
  'latency_ms',
] as const
type Counted = Pick<AiCall, (typeof FIELDS)[number]>

function latencies(calls: Counted[]) {
  const sorted = Float64Array.from(calls, ({ latency_ms }) => latency_ms ?? 0).sort()
  const total = sorted.reduce((sum, one) => sum + one, 0)
  return {
    avg_latency_ms: sorted.length > 0 ? Math.round(total / sorted.length) : 0,
    p95_latency_ms: sorted[Math.ceil(sorted.length * 0.95) - 1] ?? 0,
  }
}

const measures = (calls: Counted[]) => ({
  ...withRate(totalsOf(calls)),
  prompt_tokens: calls.reduce((sum, one) => sum + (one.prompt_tokens ?? 0), 0),
  completion_tokens: calls.reduce((sum, one) => sum + (one.completion_tokens ?? 0), 0),
  ...latencies(calls),
})

const withRate = (totals: AiTotals) => ({
  ...totals,
  failure_rate: totals.calls > 0 ? (totals.failures / totals.calls) * 100 : 0,
})

const dearestFirst = (a: { cost_usd: number; calls: number }, b: typeof a) =>
  b.cost_usd - a.cost_usd || b.calls - a.calls

/** A row for every day, those without a call too. Without both ends, the days that have calls set them. */
export function dailyFigures(
  calls: Pick<AiCall, 'created_at' | 'outcome' | 'cost_usd' | 'total_tokens'>[],
  from = '',
  to = '',
) {
  const byDay = groupBy(calls, ({ created_at }) => created_at!.slice(0, 10))
  const days = [...byDay.keys()].sort()
  const first = from || days[0]
  const last = to || days.at(-1)
  const found = []
  for (let day = first; day && last && day <= last && found.length < MOST_DAYS; day = shiftIsoDate(day, 1)) {
    const { cost_usd, calls, failures } = totalsOf(byDay.get(day) ?? [])
    found.push({ label: dayLabel(day), cost_usd, calls, failures })
  }
  return found
}
const MOST_DAYS = 1000

route('GET', '/admin/ai/insights', 'operator', ({ store, ...call }) => {
  const range = daysAsked({ store, ...call })
  const calls: Counted[] = store.pick(aiCalls, { created_at: range }, [...FIELDS])
  const byModel = groupBy(calls, ({ provider, model }) => JSON.stringify([provider, model]))
  const byOutcome = [...groupBy(calls, ({ outcome }) => outcome)]
  const { total_tokens: tokens, ...totals } = measures(calls)
  return {
    totals: { ...totals, tokens },
    daily: dailyFigures(calls, range.from, range.to?.slice(0, 10)),
    by_model: [...byModel.values()]
      .map((own) => ({ model: own[0]!.model, provider: own[0]!.provider, ...measures(own) }))
      .sort(dearestFirst),
    by_provider: [...groupBy(calls, ({ provider }) => provider)]
      .map(([provider, own]) => ({ provider, ...measures(own) }))
      .sort(dearestFirst),
    by_feature: [...groupBy(calls, ({ feature }) => feature)]
      .map(([feature, own]) => {
        const { total_tokens: tokens, ...figures } = measures(own)
        return { feature, tokens, ...figures }
      })
      .sort(dearestFirst),
    by_outcome: byOutcome.map(([outcome, own]) => ({ outcome, n: own.length })).sort((a, b) => b.n - a.n),
    top_errors: topErrors(store, range),
    pricing: priceList(store),
    registry: taskRegistry(store),
  }
})

const TOP_ERRORS = 20

function topErrors(store: Store, created_at: ReturnType<typeof daysAsked>) {
  const failed = store
    .pick(aiCalls, { created_at }, ['created_at', 'provider', 'outcome', 'error_message'])
    .filter(isFailure)
  const alike = groupBy(failed, ({ outcome, provider, error_message }) =>
    JSON.stringify([outcome, provider, error_message]),
  )
  return [...alike.values()]
    .map((own) => ({
      outcome: own[0]!.outcome,
      provider: own[0]!.provider,
      error_message: own[0]!.error_message ?? '',
      n: own.length,
      last_seen: own
        .map(({ created_at }) => created_at!)
        .sort()
        .at(-1)!,
    }))
    .sort((a, b) => b.n - a.n)
    .slice(0, TOP_ERRORS)
}

function priceList(store: Store) {
  const models = store.list(aiModels, {}, { order: 'id' })
  return models.map(({ id, input_per_1m, output_per_1m, per_image }) => ({
    model: id,
    input_per_1m,
    output_per_1m,
    per_image,
  }))
}

/** Which model each task uses today. */
function taskRegistry(store: Store) {
  const provider = isAiConfigured() ? providerName() : LOCAL
  const { voiceModel, pictureModel } = aiSettings()
  const needsProvider = (task: string, model: string) => ({
    task,
    provider: isAiConfigured() ? provider : 'not set',
    model: isAiConfigured() ? model : null,
  })
  const texts = AI_TIERS.map((tier) => ({
    task: `Texts, ${tierLabel(tier)} tier${tier === DEFAULT_AI_TIER ? ' (default)' : ''}`,
    provider,
    model: isAiConfigured() ? tierState(store, tier).model : 'plain rules',
  }))
  return [...texts, needsProvider('Voice recordings', voiceModel), needsProvider('Pictures', pictureModel)]
}
