import { apiErrorMessage } from './apiError'
import { isChangedElsewhere } from './changedElsewhere'
import { mayBeDone } from './request'

/** How a failure is worded. */
export interface FailureWords {
  /** What failed: "Failed to create tag". It is the title, and the server's reason is the text below it. */
  failed: string
  /** Another title, such as "Error": `failed` then opens the text. */
  title?: string
}

export interface FailureMessage {
  title: string
  description?: string
}

/** An error of our own whose message is written for people: it is shown like a reason from the server. */
export class Refusal extends Error {}

const givenReason = (error: unknown) => (error instanceof Refusal ? error.message : apiErrorMessage(error, ''))

/** Whoever takes it for failed does it in another way as well: a client gets the same reply twice. */
const NO_ANSWER = 'No answer came, so it may have worked. Check the connection and try again: nothing is done twice.'

/** Why it failed, as far as that can be said to people. `fetch` rejects with a TypeError when there is no connection. */
export function failureReason(error: unknown): string | undefined {
  const reason = givenReason(error)
  if (reason) return reason
  if (mayBeDone(error)) return NO_ANSWER
  return error instanceof TypeError ? 'Check the connection and try again.' : undefined
}

export function failureMessage(error: unknown, { failed, title }: FailureWords): FailureMessage {
  if (isChangedElsewhere(error)) return { title: 'Changed elsewhere', description: `${failed}: ${givenReason(error)}` }
  if (!title) return { title: failed, description: failureReason(error) }
  const reason = givenReason(error)
  if (reason) return { title, description: `${failed.replace(/\. .*|\.$/, '')}: ${reason}` }
  const hint = failureReason(error)
  return { title, description: hint ? `${failed.replace(/\.( Please try again\.)?$/, '')}. ${hint}` : failed }
}

const reports = new WeakMap<object, { message: FailureMessage; withdraw: () => void }>()

/** The last failure of each kind, by its words. */
const lastFailures = new Map<string, unknown>()

/** For a failure that can still be mended: long enough to see it, also after its editor has closed, and to press its button. */
export const MENDABLE_MS = 30_000

/** Shows a failure as a toast. Mutations don't call it: they bring their words in `meta`. */
export function reportFailure(error: unknown, words: FailureWords, action?: { label: string; onClick: () => void }) {
  const message = failureMessage(error, words)
  const offer = action && { action, duration: MENDABLE_MS }
  // Ten rows that fail for one reason make one toast.
  const id = `failure:${message.title}:${message.description}`
  let withdraw = () => clearTimeout(timer)
  // After the caller's own `catch` has run, which may take the failure over.
  const timer = setTimeout(() => {
    const shown = toasts().then((toast) =>
      toast.error(message.title, { id, description: message.description, ...offer }),
    )
    withdraw = () => void shown.then(toasts).then((toast) => toast.dismiss(id))
  })
  if (error instanceof Object) reports.set(error, { message, withdraw: () => withdraw() })
  lastFailures.set(words.failed, error)
}

/**
 * For a form that shows a failure in its own place: returns the words of the mutation that failed, else `words`, and
 * withdraws the toast, so that nothing is told twice.
 */
export function takeFailure(error: unknown, words: FailureWords): FailureMessage {
  withdrawFailure(error)
  return reports.get(error as object)?.message ?? failureMessage(error, words)
}

export const withdrawFailure = (error: unknown) => reports.get(error as object)?.withdraw()

/** For what is tried again without a mutation: word that it failed must not stand beside word that it has worked since. */
export const withdrawLastFailure = ({ failed }: FailureWords) => withdrawFailure(lastFailures.get(failed))

/** The sign-in page changes nothing, so it needs no toasts: they load with the pages behind it. */
const toasts = async () => (await import('sonner')).toast
