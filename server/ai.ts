import type { z } from 'zod'
import { type Caller, defaultOrganisation } from './access'
import { Refusal } from './errors'
import { collection, type Row } from './store'

/**
 * The AI provider: any service that speaks the usual chat and transcription requests.
 * AI_URL (its URL up to the version, such as https://ai.example/v1), AI_KEY, AI_MODEL, AI_VOICE_MODEL,
 * AI_PICTURE_MODEL and AI_PRICE (US dollars for a million tokens).
 */
const settings = () => ({
  url: process.env.AI_URL?.replace(/\/$/, ''),
  key: process.env.AI_KEY,
  model: process.env.AI_MODEL ?? 'default',
  voiceModel: process.env.AI_VOICE_MODEL ?? 'whisper-1',
  pictureModel: process.env.AI_PICTURE_MODEL ?? 'default',
})

const PATIENCE_MS = 60_000

/** One model serves every tier, unless AI_MODEL_FAST, AI_MODEL_BALANCED or AI_MODEL_SMART name others. */
export const aiModel = (tier: string) => process.env[`AI_MODEL_${tier.toUpperCase()}`] ?? process.env.AI_MODEL

export const priceOf = (tokens: number) => (tokens / 1_000_000) * Number(process.env.AI_PRICE ?? 0)

export const isAiConfigured = () => Boolean(settings().url)

/** What the operator's reports count. */
export interface AiCall extends Row {
  org_id: string
  user_id: string | null
  feature: string
  model: string
  outcome: 'success' | 'rate_limited' | 'provider_error'
  total_tokens: number
  latency_ms: number
  error_message: string | null
}
export const aiCalls = collection<AiCall>('ai_calls', { org: 'org_id', day: 'created_at', label: 'AI call' })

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

/** Asks the provider. Refuses with the codes that screens word: not_configured, rate_limited, upstream. */
export async function askAi(
  caller: Caller,
  { feature, task, material, images = [], json, orgId }: Question,
): Promise<string> {
  const { model } = settings()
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
    ...(json && { response_format: { type: 'json_object' } }),
  }
  const request = { method: 'POST', headers: { 'content-type': 'application/json' }, body: JSON.stringify(body) }
  const reply = await logged(caller, { feature, model, orgId }, () => send('/chat/completions', request))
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
  const { voiceModel: model } = settings()
  const form = new FormData()
  form.set('model', model)
  form.set('file', new File([new Uint8Array(audio.bytes)], audio.name, { type: audio.type }))
  const reply = await logged(caller, { feature: 'voice', model, orgId }, () =>
    send('/audio/transcriptions', { method: 'POST', body: form }),
  )
  return ((reply as { text?: string }).text ?? '').trim()
}

/** A picture made from a description. */
export async function drawPicture(
  caller: Caller,
  { description, ...about }: { feature: string; description: string; orgId?: string },
): Promise<{ bytes: Uint8Array; type: string }> {
  const { pictureModel: model } = settings()
  const body = JSON.stringify({ model, prompt: description, n: 1, response_format: 'b64_json' })
  const request = { method: 'POST', headers: { 'content-type': 'application/json' }, body }
  const reply = await logged(caller, { ...about, model }, () => send('/images/generations', request))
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

const upstream = () => new Refusal(502, 'The AI provider returned an error.', { extra: { code: 'upstream' } })

async function send(path: string, request: RequestInit): Promise<object> {
  const { url, key } = settings()
  if (!url) throw notConfigured()
  const headers = { ...(request.headers as object), ...(key && { authorization: `Bearer ${key}` }) }
  const signal = AbortSignal.timeout(PATIENCE_MS)
  const reply = await fetch(url + path, { ...request, headers, signal }).catch(() => null)
  if (reply?.status === 429) {
    throw new Refusal(429, 'Too many AI requests just now.', { extra: { code: 'rate_limited' } })
  }
  const body: unknown = reply?.ok ? await reply.json().catch(() => null) : null
  if (typeof body !== 'object' || body === null) throw upstream()
  return body
}

async function logged(
  caller: Caller,
  { orgId, ...about }: { feature: string; model: string; orgId?: string },
  ask: () => Promise<object>,
): Promise<object> {
  if (!isAiConfigured()) throw notConfigured()
  const started = Date.now()
  const log = (result: Pick<AiCall, 'outcome' | 'total_tokens' | 'error_message'>) =>
    caller.store.insert(aiCalls, {
      ...about,
      ...result,
      org_id: orgId ?? defaultOrganisation(caller),
      user_id: caller.user?.id ?? null,
      latency_ms: Date.now() - started,
    })
  try {
    const reply = await ask()
    const { usage } = reply as { usage?: { total_tokens?: number } }
    log({ outcome: 'success', total_tokens: usage?.total_tokens ?? 0, error_message: null })
    return reply
  } catch (error) {
    const { status, message } = error as Refusal
    log({ outcome: status === 429 ? 'rate_limited' : 'provider_error', total_tokens: 0, error_message: message })
    throw error
  }
}
