/*
 * Builds the operator's page of AI figures for a range of days. The numbers come from daily slices
 * of the log, which are regrouped by model, provider, feature and outcome without reading the
 * calls again. Only the error list reads single calls, and the prices and the task list show the
 * present state, whatever range is asked for.
 */
import { AI_TIERS, DEFAULT_AI_TIER, tierLabel } from '@/lib/admin/ai/models'
import { AI_CALL_OUTCOMES } from '@/lib/admin/ai/records'
import { shiftIsoDate } from '@/lib/base/dates'
import { groupBy } from '@/lib/base/objects'
import { type AiSlice, type AiTotals, addTotals, aiCalls, aiDays } from '../../../ai/log'
import { aiModels, tierState, voiceModel } from '../../../ai/models'
import { aiSettings, hasProvider, LOCAL, providerName } from '../../../ai/settings'
import { type Call, route } from '../../../app'
import type { Store } from '../../../store'
import { daysAsked } from '../lists'
import { dayLabel } from '../money/figures'

function latencies(slices: AiSlice[]) {
  // A Float64Array sorts by number, where a plain array would put 100 before 20.
  const sorted = Float64Array.from(slices.flatMap((slice) => slice.latencies)).sort()
  const total = sorted.reduce((sum, one) => sum + one, 0)
  return {
    avg_latency_ms: sorted.length > 0 ? Math.round(total / sorted.length) : 0,
    p95_latency_ms: sorted[Math.ceil(sorted.length * 0.95) - 1] ?? 0,
  }
}

function measures(slices: AiSlice[]) {
  // Rates are worked out from the summed counts, not averaged over slices, so busy days weigh
  // more. One failure in 4 calls gives 25, and no calls give 0.
  const totals = addTotals(slices)
  return {
    ...totals,
    failure_rate: totals.calls > 0 ? (totals.failures / totals.calls) * 100 : 0,
    prompt_tokens: slices.reduce((sum, one) => sum + one.prompt_tokens, 0),
    completion_tokens: slices.reduce((sum, one) => sum + one.completion_tokens, 0),
    ...latencies(slices),
  }
}

const dearestFirst = (a: AiTotals, b: AiTotals) => b.cost_usd - a.cost_usd || b.calls - a.calls

/** Nobody looks at more, and each is a row of the reply. */
const MOST_DAYS = 1000

/** The days asked for. An open end of the range is the first or last day that has a call. */
function daysOfRange(call: Call) {
  const { from, to } = daysAsked(call)
  const end = (order: 'created_at' | '-created_at') =>
    call.store.list(aiCalls, {}, { order, limit: 1 })[0]?.created_at?.slice(0, 10)
  const first = from || end('created_at')
  // The end of the range may carry a time, so it is cut to its day.
  const last = to?.slice(0, 10) || end('-created_at')
  // With an empty log and an open end there are no days to show.
  if (!first || !last) return new Map<string, never>()
  // The last day counts as well, so going back 999 days makes 1000 in all.
  const earliest = shiftIsoDate(last, 1 - MOST_DAYS)
  // ISO dates sort as text, so the second of the two is the later one. A range that is too long
  // loses its oldest days.
  return aiDays(call.store, [first, earliest].sort()[1]!, last)
}

route('GET', '/admin/ai/insights', 'operator', (call) => {
  const days = daysOfRange(call)
  const slices = [...days.values()].flatMap((day) => [...day.slices.values()])
  // Grouping by model uses the provider in its key too, so a model of the same name at two
  // providers gets two rows.
  const by = <Key>(keyOf: (slice: AiSlice) => Key) => [...groupBy(slices, keyOf)]
  const { total_tokens: tokens, ...totals } = measures(slices)
  return {
    totals: { ...totals, tokens },
    daily: [...days].map(([day, { slices }]) => {
      const { cost_usd, calls, failures } = addTotals(slices.values())
      return { label: dayLabel(day), cost_usd, calls, failures }
    }),
    by_model: by(({ provider, model }) => `${provider}\n${model}`)
      .map(([, own]) => ({ model: own[0]!.model, provider: own[0]!.provider, ...measures(own) }))
      .sort(dearestFirst),
    by_provider: by(({ provider }) => provider)
      .map(([provider, own]) => ({ provider, ...measures(own) }))
      .sort(dearestFirst),
    by_feature: by(({ feature }) => feature)
      .map(([feature, own]) => {
        // The total is given both as tokens and as total_tokens here, while the overall totals
        // carry it as tokens only.
        const figures = measures(own)
        return { feature, tokens: figures.total_tokens, ...figures }
      })
      .sort(dearestFirst),
    by_outcome: by(({ outcome }) => outcome)
      .map(([outcome, own]) => ({ outcome, n: addTotals(own).calls }))
      .sort((a, b) => b.n - a.n),
    top_errors: slices.some(({ outcome }) => outcome !== 'success') ? topErrors(call) : [],
    pricing: priceList(call.store),
    registry: taskRegistry(call.store),
  }
})

const TOP_ERRORS = 20
/** The latest ones tell what goes wrong now. */
const ERRORS_READ = 2000

function topErrors(call: Call) {
  // The failed outcomes are listed one by one so that the store can filter by them and the limit
  // is spent on failures alone.
  const outcome = AI_CALL_OUTCOMES.filter((one) => one !== 'success')
  const where = { created_at: daysAsked(call), outcome }
  const failed = call.store.list(aiCalls, where, { order: '-created_at', limit: ERRORS_READ })
  const alike = groupBy(failed, (one) => JSON.stringify([one.outcome, one.provider, one.error_message]))
  return [...alike.values()]
    .map((own) => {
      // The calls were read newest first, so the first of a group gives the time it was last seen.
      // The count covers only the calls read.
      const { outcome, provider, error_message, created_at } = own[0]!
      return { outcome, provider, error_message: error_message ?? '', n: own.length, last_seen: created_at! }
    })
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
  const provider = hasProvider() ? providerName() : LOCAL
  // Voice and pictures have no plain rules to fall back on, so without a provider or a model they
  // show as 'not set'.
  const needsProvider = (task: string, model: string | null) => ({
    task,
    provider: hasProvider() && model ? provider : 'not set',
    model: hasProvider() ? model : null,
  })
  // Texts always have something to write them: without a provider each tier shows the local plain
  // rules.
  const texts = AI_TIERS.map((tier) => ({
    task: `Texts, ${tierLabel(tier)} tier${tier === DEFAULT_AI_TIER ? ' (default)' : ''}`,
    provider,
    model: hasProvider() ? tierState(store, tier).model : 'plain rules',
  }))
  return [
    ...texts,
    needsProvider('Voice recordings', voiceModel(store)),
    needsProvider('Pictures', aiSettings().pictureModel),
  ]
}
