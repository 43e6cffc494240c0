import { shiftIsoDate } from '@/lib/base/dates'
import { forEachStore } from '../cache'
import { collection, type Row, type Store } from '../store'

export const AI_OUTCOMES = [
  'success',
  'provider_error',
  'rate_limited',
  'payment_required',
  'not_configured',
  'exception',
] as const
export type AiOutcome = (typeof AI_OUTCOMES)[number]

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

type Counted = Pick<AiCall, 'outcome' | 'total_tokens' | 'cost_usd'>

export function totalsOf(calls: Counted[]): AiTotals {
  const totals = { calls: 0, failures: 0, total_tokens: 0, cost_usd: 0 }
  for (const call of calls) {
    totals.calls += 1
    if (call.outcome !== 'success') totals.failures += 1
    totals.total_tokens += call.total_tokens ?? 0
    totals.cost_usd += call.cost_usd ?? 0
  }
  return totals
}

export const addTotals = (all: Iterable<AiTotals>): AiTotals => {
  const sum = totalsOf([])
  for (const one of all) {
    sum.calls += one.calls
    sum.failures += one.failures
    sum.total_tokens += one.total_tokens
    sum.cost_usd += one.cost_usd
  }
  return sum
}

type OfDay = Map<string, AiTotals>

/** Days that are over, by their date in UTC: reading a hundred thousand calls for each report would take half a second. */
const pastDays = forEachStore((store) => {
  const days = new Map<string, OfDay>()
  store.changes.listen(aiCalls.name, ([id = '']) => {
    const call = store.get(aiCalls, id)
    if (call) days.delete(dayOf(call))
    else days.clear()
  })
  return days
})

const dayOf = ({ created_at }: Pick<AiCall, 'created_at'>) => created_at!.slice(0, 10)

/** Each day's totals by organisation, from one day to another. */
export function aiDays(store: Store, from: string, to: string): Map<string, OfDay> {
  const known = pastDays(store)
  const days: string[] = []
  for (let day = from; day <= to; day = shiftIsoDate(day, 1)) days.push(day)
  const missing = days.filter((day) => !known.has(day))
  if (missing.length > 0) {
    const read = new Map(missing.map((day) => [day, new Map<string, Counted[]>()]))
    const created_at = { from: missing[0], to: `${missing.at(-1)}~` }
    for (const call of store.pick(aiCalls, { created_at }, [
      'created_at',
      'org_id',
      'outcome',
      'total_tokens',
      'cost_usd',
    ])) {
      const ofDay = read.get(dayOf(call))
      const own = ofDay?.get(call.org_id)
      if (own) own.push(call)
      else ofDay?.set(call.org_id, [call])
    }
    for (const [day, ofDay] of read) {
      known.set(day, new Map([...ofDay].map(([org, calls]) => [org, totalsOf(calls)])))
    }
  }
  return new Map(days.map((day) => [day, known.get(day)!]))
}

/** Each organisation's totals over these days. */
export function aiByAccount(store: Store, from: string, to: string): Map<string, AiTotals> {
  const found = new Map<string, AiTotals>()
  for (const ofDay of aiDays(store, from, to).values()) {
    for (const [org, totals] of ofDay) {
      const before = found.get(org)
      found.set(org, before ? addTotals([before, totals]) : totals)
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
