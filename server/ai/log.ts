import type { AI_CALL_OUTCOMES } from '@/lib/admin/ai/records'
import { shiftIsoDate } from '@/lib/base/dates'
import { forEachStore } from '../cache'
import { collection, type Row, type Store } from '../store'

export type AiOutcome = (typeof AI_CALL_OUTCOMES)[number]

/** What the operator's reports count. */
export interface AiCall extends Row {
  org_id: string
  user_id: string | null
  feature: string
  provider: string
  model: string | null
  outcome: AiOutcome
  prompt_tokens: number | null
  completion_tokens: number | null
  total_tokens: number
  /** In US dollars, at the prices of that moment. Nothing when no price is known. */
  cost_usd: number | null
  latency_ms: number
  error_message: string | null
}
export const aiCalls = collection<AiCall>('ai_calls', {
  org: 'org_id',
  day: 'created_at',
  key: 'feature',
  label: 'AI call',
})

export interface AiTotals {
  calls: number
  failures: number
  total_tokens: number
  cost_usd: number
}

/** Calls of one day that have everything in common but their account. */
export interface AiSlice extends AiTotals, Pick<AiCall, 'provider' | 'model' | 'feature' | 'outcome'> {
  prompt_tokens: number
  completion_tokens: number
  latencies: number[]
}

interface DayOfCalls {
  byAccount: Map<string, AiTotals>
  slices: Map<string, AiSlice>
}

const nothing = (): AiTotals => ({ calls: 0, failures: 0, total_tokens: 0, cost_usd: 0 })

function add(sum: AiTotals, more: AiTotals) {
  sum.calls += more.calls
  sum.failures += more.failures
  sum.total_tokens += more.total_tokens
  sum.cost_usd += more.cost_usd
}

export function addTotals(all: Iterable<AiTotals>): AiTotals {
  const sum = nothing()
  for (const one of all) add(sum, one)
  return sum
}

export const totalsOf = (calls: Pick<AiCall, 'outcome' | 'total_tokens' | 'cost_usd'>[]) =>
  addTotals(calls.map(ofOneCall))

const ofOneCall = ({ outcome, total_tokens, cost_usd }: Pick<AiCall, 'outcome' | 'total_tokens' | 'cost_usd'>) => ({
  calls: 1,
  failures: Number(outcome !== 'success'),
  total_tokens: total_tokens ?? 0,
  cost_usd: cost_usd ?? 0,
})

const dayOf = ({ created_at }: Pick<AiCall, 'created_at'>) => created_at!.slice(0, 10)

/**
 * Each day's calls, counted, by its date in UTC. A new call drops the count of its day only: going through a hundred
 * thousand of them for every report would take half a second.
 */
const countedDays = forEachStore((store) => {
  const days = new Map<string, DayOfCalls>()
  store.changes.listen(aiCalls.name, ([id = '']) => {
    const call = store.get(aiCalls, id)
    if (call) days.delete(dayOf(call))
    else days.clear()
  })
  return days
})

const COUNTED = [
  'created_at',
  'org_id',
  'provider',
  'model',
  'feature',
  'outcome',
  'prompt_tokens',
  'completion_tokens',
  'total_tokens',
  'cost_usd',
  'latency_ms',
] as const

function countCall(day: DayOfCalls, call: Pick<AiCall, (typeof COUNTED)[number]>) {
  const { org_id, provider, model, feature, outcome, prompt_tokens, completion_tokens, latency_ms } = call
  const totals = ofOneCall(call)
  const ofAccount = day.byAccount.get(org_id)
  if (ofAccount) add(ofAccount, totals)
  else day.byAccount.set(org_id, { ...totals })

  const kind = `${provider}\n${model ?? ''}\n${feature}\n${outcome}`
  let slice = day.slices.get(kind)
  if (!slice) {
    const about = { provider, model, feature, outcome }
    slice = { ...about, ...nothing(), prompt_tokens: 0, completion_tokens: 0, latencies: [] }
    day.slices.set(kind, slice)
  }
  add(slice, totals)
  slice.prompt_tokens += prompt_tokens ?? 0
  slice.completion_tokens += completion_tokens ?? 0
  slice.latencies.push(latency_ms ?? 0)
}

/** The days from one to another, those without a call too. */
export function aiDays(store: Store, from: string, to: string): Map<string, DayOfCalls> {
  const known = countedDays(store)
  const days: string[] = []
  for (let day = from; day <= to; day = shiftIsoDate(day, 1)) days.push(day)
  const missing = days.filter((day) => !known.has(day))
  if (missing.length > 0) {
    const read = new Map(missing.map((day) => [day, { byAccount: new Map(), slices: new Map() } as DayOfCalls]))
    const created_at = { from: missing[0], to: `${missing.at(-1)}~` }
    for (const call of store.pick(aiCalls, { created_at }, [...COUNTED])) {
      const day = read.get(dayOf(call))
      if (day) countCall(day, call)
    }
    for (const [day, counted] of read) known.set(day, counted)
  }
  return new Map(days.map((day) => [day, known.get(day)!]))
}

/** Each organisation's totals over these days. */
export function aiByAccount(store: Store, from: string, to: string): Map<string, AiTotals> {
  const found = new Map<string, AiTotals>()
  for (const { byAccount } of aiDays(store, from, to).values()) {
    for (const [org, totals] of byAccount) {
      const sum = found.get(org)
      if (sum) add(sum, totals)
      else found.set(org, { ...totals })
    }
  }
  return found
}

export const today = (now: Date) => now.toISOString().slice(0, 10)
export const monthStart = (now: Date) => `${now.toISOString().slice(0, 7)}-01`

/** Since the first of the month, by organisation. */
export const aiOfMonth = (store: Store, now: Date) => aiByAccount(store, monthStart(now), today(now))

/** What an organisation's calls have cost since the first of the month. */
export const monthCost = (store: Store, orgId: string, now = new Date()) =>
  aiOfMonth(store, now).get(orgId)?.cost_usd ?? 0
