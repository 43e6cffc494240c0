import { formatUsd } from '@/lib/base/formats'
import type { Caller } from '../access'
import type { Store } from '../store'
import { refuseIfSuspended } from '../workspaces'
import { AiFailure, refusalOf } from './failures'
import { keyOf, keyRefused, ownKey } from './keys'
import { type AiCall, type AiOutcome, aiCalls, monthCost, monthStart } from './log'
import { costOf, openBreaker, type Usage } from './models'
import { endPause, pause } from './pauses'
import { aiSettings, hasProvider, providerName } from './settings'

const PATIENCE_MS = 60_000
/** How long somebody who watches is let wait before the one repetition. */
const LONGEST_PAUSE_MS = 10_000
const USUAL_PAUSE_MS = 1000
/** What is too long is shortened by a quarter until it fits, or nothing worth reading is left. */
const NEXT_SHARE = 0.75
const LEAST_SHARE = 0.05

export interface About {
  feature: string
  /** Nothing when the settings name none for this. */
  model: string | null
  orgId: string
}

interface Errand<T> {
  path: string
  /** Makes the request with this share of its material, from 1 down. */
  request: (share: number) => RequestInit
  canBeShortened?: boolean
  patienceMs?: number
  /** The number of pictures that the provider is to make. */
  pictures?: number
  /** Takes from the reply what is wanted. It throws when that is missing: the reply has been paid for all the same. */
  read: (reply: object, share: number) => T
}

/** There is no provider, or none of its models is set for what is wanted. */
export const notConfigured = () =>
  new AiFailure('not_configured', hasProvider() ? { message: 'No AI model is set for this on this server.' } : {})

/** Sends a request for an organisation, with its own key when it has one, and logs how it went. */
export async function send<T>(caller: Caller, about: About, errand: Errand<T>): Promise<T> {
  const { store } = caller
  const { model } = about
  const started = Date.now()
  let paid: Partial<AiCall> = {}
  try {
    if (!hasProvider() || !model) throw notConfigured()
    refuseIfSuspended(store, about.orgId)
    refuseIfSpent(store, about.orgId)
    const { reply, share } = await reach(store, about.orgId, model, errand)
    paid = spentOn(store, model, reply, errand.pictures)
    const answer = errand.read(reply, share)
    log(caller, about, started, { outcome: 'success', ...paid })
    return answer
  } catch (error) {
    if (error instanceof AiFailure) {
      log(caller, about, started, { outcome: outcomeOf(error), error_message: error.detail, ...paid })
      console.warn(`AI, ${about.feature} with ${model ?? 'no model'}: ${error.detail}`)
    }
    throw error
  }
}

function refuseIfSpent(store: Store, orgId: string) {
  const { spend_limit_usd, usage } = keyOf(store, orgId)
  const limit = spend_limit_usd ?? 0
  if (limit <= 0) return
  // Of a model without a known price only the provider tells what it cost.
  const charged = usage?.month === monthStart(new Date()).slice(0, 7) ? usage.usd : 0
  if (Math.max(monthCost(store, orgId), charged) >= limit) {
    throw new AiFailure('spent', { detail: `The limit of ${formatUsd(limit, 2)} a month is used up.` })
  }
}

/** Tries until the provider answers, or says something that no other try would change. */
async function reach<T>(store: Store, orgId: string, model: string, errand: Errand<T>) {
  let share = 1
  let isRepeated = false
  for (;;) {
    const own = ownKey(store, orgId)
    try {
      const reply = await ask(errand, share, own ?? aiSettings().key)
      endPause(store, model)
      return { reply, share }
    } catch (error) {
      if (!(error instanceof AiFailure)) throw error
      const { kind, detail, retryAfterMs = USUAL_PAUSE_MS } = error
      if (kind === 'billing') openBreaker(store, detail)
      if (kind === 'rate_limited') pause(store, model, error.retryAfterMs)
      if (kind === 'too_long' && errand.canBeShortened && share * NEXT_SHARE >= LEAST_SHARE) {
        share *= NEXT_SHARE
      } else if (kind === 'key' && own) {
        // From here on the account runs on the platform's key, until it gets another of its own.
        keyRefused(store, orgId, detail)
      } else if (PASSING.has(kind) && !isRepeated && retryAfterMs <= LONGEST_PAUSE_MS) {
        isRepeated = true
        await new Promise((later) => setTimeout(later, retryAfterMs))
      } else throw error
    }
  }
}

/** What may be over in a moment. A provider that hangs isn't tried again: somebody waits. */
const PASSING = new Set<AiFailure['kind']>(['rate_limited', 'outage', 'unreachable'])

async function ask<T>({ path, request, patienceMs = PATIENCE_MS }: Errand<T>, share: number, key?: string) {
  const { headers, ...rest } = request(share)
  const signal = AbortSignal.timeout(patienceMs)
  const failed = (error: Error) => {
    throw new AiFailure(error.name === 'TimeoutError' ? 'too_slow' : 'unreachable')
  }
  const withKey = { ...(headers as object), ...(key && { authorization: `Bearer ${key}` }) }
  const reply = await fetch(aiSettings().url + path, { ...rest, headers: withKey, signal }).catch(failed)
  const text = await reply.text().catch(failed)
  const body = parsed(text)
  if (!reply.ok) throw refusalOf(reply, body)
  if (typeof body !== 'object' || body === null) throw new AiFailure('unreadable', { detail: 'The reply was no JSON.' })
  return body
}

function parsed(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return null
  }
}

interface SaidUsage {
  prompt_tokens?: number
  input_tokens?: number
  completion_tokens?: number
  output_tokens?: number
  total_tokens?: number
  seconds?: number
  prompt_tokens_details?: { cached_tokens?: number }
  input_tokens_details?: { cached_tokens?: number }
}

/** Chats count in `prompt_tokens`, pictures and recordings in `input_tokens`, or a recording in `seconds`. */
function spentOn(store: Store, model: string, reply: object, pictures = 0): Partial<AiCall> {
  const said = (reply as { usage?: SaidUsage }).usage ?? {}
  const prompt_tokens = said.prompt_tokens ?? said.input_tokens ?? null
  const completion_tokens = said.completion_tokens ?? said.output_tokens ?? null
  const usage: Usage = {
    prompt_tokens: prompt_tokens ?? 0,
    completion_tokens: completion_tokens ?? 0,
    total_tokens: said.total_tokens ?? (prompt_tokens ?? 0) + (completion_tokens ?? 0),
    cached_tokens: (said.prompt_tokens_details ?? said.input_tokens_details)?.cached_tokens ?? 0,
    pictures,
    seconds: said.seconds ?? 0,
  }
  return { prompt_tokens, completion_tokens, total_tokens: usage.total_tokens, cost_usd: costOf(store, model, usage) }
}

const OUTCOMES: Partial<Record<AiFailure['kind'], AiOutcome>> = {
  not_configured: 'not_configured',
  rate_limited: 'rate_limited',
  billing: 'payment_required',
  spent: 'payment_required',
}
const outcomeOf = ({ kind }: AiFailure) => OUTCOMES[kind] ?? 'provider_error'

export const log = (
  { store, user }: Caller,
  { feature, model, orgId }: About,
  started: number,
  result: Pick<AiCall, 'outcome'> & Partial<AiCall>,
) =>
  store.insert(aiCalls, {
    org_id: orgId,
    user_id: user?.id ?? null,
    feature,
    provider: providerName(),
    model,
    prompt_tokens: null,
    completion_tokens: null,
    total_tokens: 0,
    cost_usd: null,
    latency_ms: Date.now() - started,
    error_message: null,
    ...result,
  })
