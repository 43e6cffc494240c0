import type { z } from 'zod'
import { formatUsd } from '@/lib/base/formats'
import { type Caller, defaultOrganisation } from '../access'
import { Refusal } from '../errors'
import { refuseIfSuspended } from '../workspaces'
import { keyOf, ownKey } from './keys'
import { type AiCall, type AiOutcome, aiCalls, monthCost } from './log'
import { billingDown, costOf, openBreaker, tierOf, tierState } from './models'
import { aiSettings, isAiConfigured, LOCAL, providerName } from './settings'

export { type AiCall, aiCalls } from './log'
export { aiModel } from './models'
export { isAiConfigured } from './settings'

const PATIENCE_MS = 60_000

export const notConfigured = () =>
  new Refusal(503, 'The AI is not set up on this server.', { extra: { code: 'not_configured' } })

export interface Question {
  feature: string
  /** What the AI is to do, and in which form it is to answer. */
  task: string
  /** The records that it may use. */
  material: string
  /** Pictures and PDF files as data URLs. */
  images?: string[]
  /** Asks for a JSON object instead of text. */
  json?: boolean
  orgId?: string
}

/**
 * Asks the provider, with the model of the organisation's tier. Refuses with the codes that screens word:
 * not_configured, rate_limited, payment_required, upstream.
 */
export async function askAi(
  caller: Caller,
  { feature, task, material, images = [], json, orgId }: Question,
): Promise<string> {
  const about = { feature, orgId: orgId ?? defaultOrganisation(caller) }
  const { model, reasoning_effort } = servedBy(caller, about.orgId)
  const pictures = images.map((url) =>
    url.startsWith('data:application/pdf')
      ? { type: 'file', file: { filename: 'document.pdf', file_data: url } }
      : { type: 'image_url', image_url: { url } },
  )
  const body = {
    model,
    messages: [
      { role: 'system', content: task },
      { role: 'user', content: images.length > 0 ? [{ type: 'text', text: material }, ...pictures] : material },
    ],
    ...(reasoning_effort && { reasoning_effort }),
    ...(json && { response_format: { type: 'json_object' } }),
  }
  const request = { method: 'POST', headers: { 'content-type': 'application/json' }, body: JSON.stringify(body) }
  const reply = await send(caller, { ...about, model }, '/chat/completions', request)
  const text = (reply as { choices?: { message?: { content?: string } }[] }).choices?.[0]?.message?.content
  if (typeof text !== 'string') throw upstream()
  return text
}

/** The words of a voice recording; empty when nobody speaks. */
export async function transcribe(
  caller: Caller,
  audio: { bytes: Uint8Array; name: string; type: string },
  orgId?: string,
) {
  const { voiceModel: model } = aiSettings()
  const form = new FormData()
  form.set('model', model)
  form.set('file', new File([new Uint8Array(audio.bytes)], audio.name, { type: audio.type }))
  const about = { feature: 'voice', model, orgId: orgId ?? defaultOrganisation(caller) }
  const reply = await send(caller, about, '/audio/transcriptions', { method: 'POST', body: form })
  return ((reply as { text?: string }).text ?? '').trim()
}

/** A picture made from a description. */
export async function drawPicture(
  caller: Caller,
  { description, feature, orgId }: { feature: string; description: string; orgId?: string },
): Promise<{ bytes: Uint8Array; type: string }> {
  const { pictureModel: model } = aiSettings()
  const body = JSON.stringify({ model, prompt: description, n: 1, response_format: 'b64_json' })
  const request = { method: 'POST', headers: { 'content-type': 'application/json' }, body }
  const about = { feature, model, orgId: orgId ?? defaultOrganisation(caller) }
  const reply = await send(caller, about, '/images/generations', request)
  const picture = (reply as { data?: { b64_json?: string }[] }).data?.[0]?.b64_json
  if (!picture) throw upstream()
  return { bytes: Buffer.from(picture, 'base64'), type: 'image/png' }
}

/** An answer in the form asked for, or null when it cannot be read. */
export async function askAiFor<T>(caller: Caller, question: Question, form: z.ZodType<T>): Promise<T | null> {
  const text = await askAi(caller, { ...question, json: true })
  try {
    return form.parse(JSON.parse(text))
  } catch {
    return null
  }
}

/** An answer that plain rules write on this server: it is logged like the others, and costs nothing. */
export function answerByOwnRules<T>(caller: Caller, about: { feature: string; orgId: string }, write: () => T): T {
  const started = Date.now()
  const tell = (result: Pick<AiCall, 'outcome'> & Partial<AiCall>) =>
    log(caller, { ...about, model: null }, started, { provider: LOCAL, cost_usd: 0, ...result })
  try {
    const answer = write()
    tell({ outcome: 'success' })
    return answer
  } catch (error) {
    // What exactly went wrong may quote the client's records: that stands in the server's own log.
    tell({ outcome: 'exception', error_message: 'The answer could not be written.' })
    throw error
  }
}

/** The model and effort of the organisation's tier, or AI_MODEL while the provider's billing is down. */
function servedBy({ store }: Caller, orgId: string) {
  const tier = tierState(store, tierOf(store, orgId))
  const isDown = billingDown(store) !== null
  const model = isDown ? null : tier.model
  return { model: model ?? aiSettings().model, reasoning_effort: isDown ? null : tier.reasoning_effort }
}

const upstream = () => new Refusal(502, 'The AI provider returned an error.', { extra: { code: 'upstream' } })
const paymentRequired = (message: string) => new Refusal(402, message, { extra: { code: 'payment_required' } })

interface About {
  feature: string
  model: string | null
  orgId: string
}

/** Sends a request for an organisation, with its own key when it has one, and logs how it went. */
async function send(caller: Caller, about: About, path: string, request: RequestInit): Promise<object> {
  const { store } = caller
  const started = Date.now()
  const failed = (outcome: AiOutcome, error: Error) => {
    log(caller, about, started, { outcome, error_message: error.message })
    return error
  }
  if (!isAiConfigured()) throw failed('not_configured', notConfigured())
  refuseIfSuspended(store, about.orgId)
  const limit = keyOf(store, about.orgId).spend_limit_usd ?? 0
  if (limit > 0 && monthCost(store, about.orgId) >= limit) {
    const message = `The limit of ${formatUsd(limit, 2)} a month for AI is used up.`
    throw failed('payment_required', paymentRequired(message))
  }

  const { url, key: platformKey } = aiSettings()
  const key = ownKey(store, about.orgId) ?? platformKey
  const headers = { ...(request.headers as object), ...(key && { authorization: `Bearer ${key}` }) }
  const signal = AbortSignal.timeout(PATIENCE_MS)
  const reply = await fetch(url + path, { ...request, headers, signal }).catch(() => null)
  const body: unknown = await reply?.json().catch(() => null)
  const refusal = reply && !reply.ok ? Object((Object(body) as { error?: unknown }).error) : {}
  if (reply && isAboutMoney(reply.status, refusal)) {
    openBreaker(store, `Status ${reply.status}${refusal.code ? `: ${String(refusal.code).slice(0, 100)}` : ''}`)
    throw failed('payment_required', paymentRequired('The AI provider refuses because of its billing.'))
  }
  if (reply?.status === 429) {
    throw failed(
      'rate_limited',
      new Refusal(429, 'Too many AI requests just now.', { extra: { code: 'rate_limited' } }),
    )
  }
  if (!reply?.ok || typeof body !== 'object' || body === null) throw failed('provider_error', upstream())

  const { usage = {} } = body as { usage?: Parameters<typeof costOf>[2] }
  const { prompt_tokens = null, completion_tokens = null } = usage
  log(caller, about, started, {
    outcome: 'success',
    prompt_tokens,
    completion_tokens,
    total_tokens: usage.total_tokens ?? (prompt_tokens ?? 0) + (completion_tokens ?? 0),
    cost_usd: costOf(store, about.model ?? '', usage),
  })
  return body
}

/** Providers say "no credit left" with the status of too many requests, too. */
const isAboutMoney = (status: number, { code, type }: { code?: unknown; type?: unknown }) =>
  status === 402 || (status === 429 && [code, type].some((word) => /quota|billing/.test(String(word))))

const log = (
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
