import { retryAfterMs } from '../edge/outside'
import { Refusal } from '../errors'

const UPSTREAM = { status: 502, code: 'upstream' }
/** What only whoever runs the server can mend. The status says that: screens don't offer to try again later. */
const SETUP = { status: 424, code: 'provider_setup' }

/** Why the AI didn't answer, as coaches read it. */
const KINDS = {
  not_configured: { status: 503, code: 'not_configured', message: 'The AI is not set up on this server.' },
  key: { ...SETUP, message: 'The AI provider does not accept the key of this server. Its operator has to renew it.' },
  model: {
    ...SETUP,
    message: 'The AI provider does not have the model that is set. The operator has to choose another.',
  },
  refused: {
    ...SETUP,
    message: 'The AI provider refuses this kind of request. The operator finds its reason in the call log.',
  },
  too_long: { status: 422, code: 'too_long', message: 'This is more than the AI can read at once.' },
  billing: { status: 402, code: 'payment_required', message: 'The AI provider refuses because of its billing.' },
  spent: { status: 402, code: 'payment_required', message: 'The monthly limit for AI is used up.' },
  rate_limited: { status: 429, code: 'rate_limited', message: 'Too many AI requests just now.' },
  outage: { ...UPSTREAM, message: 'The AI provider has an outage.' },
  unreachable: { ...UPSTREAM, message: 'The AI provider could not be reached.' },
  too_slow: { ...UPSTREAM, message: 'The AI provider took too long to answer.' },
  no_answer: { ...UPSTREAM, message: 'The AI gave no answer.' },
  unreadable: { ...UPSTREAM, message: "The AI's answer could not be read." },
} as const
type FailureKind = keyof typeof KINDS

interface Details {
  /** In place of the usual message. */
  message?: string
  /** For the operator: the provider's status and error code. Never its text, which may quote a client's records. */
  detail?: string
  /** How long the provider asks to be left alone. */
  retryAfterMs?: number
}

/** Until somebody mends these, every other request fails alike. */
const LASTING = new Set<FailureKind>(['not_configured', 'key', 'model', 'billing', 'spent'])

export class AiFailure extends Refusal {
  readonly kind: FailureKind
  readonly isLasting: boolean
  readonly detail: string
  readonly retryAfterMs?: number

  constructor(kind: FailureKind, { message = KINDS[kind].message, detail = message, retryAfterMs }: Details = {}) {
    const { status, code } = KINDS[kind]
    super(status, message, { extra: { code } })
    this.kind = kind
    this.isLasting = LASTING.has(kind)
    this.detail = detail
    this.retryAfterMs = retryAfterMs
  }
}

/** What a provider's refusal means. */
export function refusalOf({ status, headers }: Response, body: unknown): AiFailure {
  const { code, type, param, message } = Object(Object(body).error) as Record<string, unknown>
  const words = [code, type].filter((word) => typeof word === 'string').join(' ')
  const told = [code ?? type, param && `(${param})`].filter(Boolean).join(' ').slice(0, 100)
  const details = {
    detail: `Status ${status}${told && `: ${told}`}`,
    retryAfterMs: retryAfterMs(headers.get('retry-after')),
  }
  return new AiFailure(kindOf(status, words, String(message ?? '')), details)
}

function kindOf(status: number, words: string, message: string): FailureKind {
  // A request above the tokens of a minute is refused like one too many, and waiting never lets it through.
  const isTooLong =
    /context_length|too_large|string_above_max/.test(words) || /too large for|maximum context/i.test(message)
  if (status === 413 || ((status === 400 || status === 429) && isTooLong)) return 'too_long'
  // "No credit left" comes with the status of too many requests, too.
  if (status === 402 || (status === 429 && /quota|billing/.test(words))) return 'billing'
  if (status === 429) return 'rate_limited'
  if (status === 401) return 'key'
  // Also of a model that exists, where the key's project may not use it.
  if (status === 404 || /model_not_found/.test(words)) return 'model'
  return status >= 500 ? 'outage' : 'refused'
}
