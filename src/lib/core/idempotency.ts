import { newId } from '@/lib/base/ids'

/*
 * A POST that was sent before and never answered may have been carried out. Sent again it has the same key, by which
 * the server knows it and gives the first answer. So has what the second half of a double click sends. What a form sends
 * after more was typed into it names the keys of the tries before: it corrects what they may have made. Where a later
 * step of a form has failed, the next try repeats those before it with their keys, and the server does only what is left.
 * Once a form is closed, the same words in a new one are another record: two "Called, no answer" are two calls. Not so where
 * they name it (`goOnAnew`). What many are given is known until all of it was answered: whoever is told that some may lack it
 * gives it again.
 */

interface Attempt {
  key: string
  url: string
  begunAt: number
  isAnswered: boolean
  submission: Submission | null
}

interface Submission {
  /** Any object that lasts as long as what was typed. */
  form: { isConnected: boolean }
  /** Opened anew, it holds the same words still, or means the same by them. */
  keepsInput: boolean
  /** Other content is another record, and not what the one before was corrected to. */
  isEachItsOwn: boolean
  isForMany?: boolean
  isStep?: boolean
  hasFailed?: boolean
}

const attempts = new Map<string, Attempt>()

/** Longer than any double click takes. */
const DOUBLE_CLICK_MS = 1000

let doubleClickBegan = Number.POSITIVE_INFINITY

/** Told of every click: whether it is the second half of a double click, and when that began. */
export function noteClick(isSecond: boolean, began: number) {
  doubleClickBegan = isSecond ? began : Number.POSITIVE_INFINITY
}

let submission: Submission | null = null

/** Has all requests counted as those of this form while it is being sent. Returns what to call when that has ended. */
export function beginSubmission(
  form: Submission['form'],
  { keepsInput = false, isEachItsOwn = false } = {},
): (hasFailed: boolean) => void {
  const begun: Submission = { form, keepsInput, isEachItsOwn }
  submission = begun
  return (hasFailed) => {
    begun.hasFailed = hasFailed
    if (submission === begun) submission = null
  }
}

/**
 * Does a step of a form that goes on where it stopped when a later step has failed. Where something else is typed before the
 * next try, what this step makes takes the place of what it has made. `step` is the same object each time.
 */
export async function doStep(step: Submission['form'], work: () => Promise<unknown>) {
  const whole = submission
  const begun: Submission = { form: step, keepsInput: false, isEachItsOwn: false, isStep: true }
  submission = begun
  try {
    await work()
  } finally {
    if (submission === begun) submission = whole
  }
}

/** The attempt that this request belongs to, by where it goes and what it says. */
export function attemptOf(url: string, body: unknown): Attempt {
  const now = Date.now()
  for (const [content, one] of attempts) {
    const { form, keepsInput, isForMany } = one.submission ?? { form: { isConnected: true } }
    const isGivenUp = !form.isConnected && !keepsInput && !isForMany
    if (one.isAnswered ? !isWithinClick(one, now) && !isStep(one) : isGivenUp) attempts.delete(content)
  }
  let content = JSON.stringify([url, body instanceof FormData ? [...body].map(fieldText) : contentOf(body)])
  while (isAnother(attempts.get(content), now)) content += '+'
  const attempt = attempts.get(content) ?? { key: newKey(url), url, begunAt: now, isAnswered: false, submission }
  if (!attempt.isAnswered || submission) Object.assign(attempt, { begunAt: now, submission })
  attempts.set(content, attempt)
  return attempt
}

/** A refused correction has corrected nothing: what the unanswered try before it may have made still waits for the next one. */
export function noteAnswer(attempt: Attempt, isAccepted: boolean) {
  attempt.isAnswered = isAccepted || !attempt.key.includes(',')
}

/**
 * For an answered step that the next try of its form takes the place of, should more be typed because a later step has
 * failed: a message that is out already, say.
 */
export function leaveOpen(url: string) {
  for (const one of attempts.values())
    if (submission && one.submission === submission && one.url === url) one.isAnswered = false
}

/** For a form that asks for a name: opened anew, it goes on with the same one, and makes something else of another. */
export function goOnAnew() {
  if (submission) submission.keepsInput = true
}

/** For what many are given by a request each: the next try, in a form that was opened anew, gives nobody a second one. */
export function giveToMany() {
  if (submission) submission.isForMany = true
}

const isWithinClick = ({ begunAt }: Attempt, now: number) =>
  begunAt >= doubleClickBegan && now - begunAt <= DOUBLE_CLICK_MS

/** Of a form that will be sent again when a later step fails, or has. */
const isStep = (one: Attempt) =>
  one.submission !== null &&
  ((one.submission.hasFailed !== false && one.submission.form.isConnected) || isHalfGiven(one))

/** Many were given it, and of some nobody knows whether they have it. */
const isHalfGiven = ({ submission }: Attempt) =>
  submission?.isForMany === true &&
  [...attempts.values()].some((other) => other.submission === submission && !other.isAnswered)

/** Whether the same words are another request: what a form sends twice in one try is two, and the next try repeats both. */
function isAnother(one: Attempt | undefined, now: number) {
  if (!one?.isAnswered) return false
  if (submission && one.submission === submission) return true
  return !isWithinClick(one, now) && one.submission?.form !== submission?.form && !isHalfGiven(one)
}

function newKey(url: string) {
  const isCorrected = (one: Attempt) =>
    one.url === url &&
    (!one.isAnswered || one.submission?.isStep) &&
    one.submission !== submission &&
    one.submission?.form === submission?.form
  const mayCorrect = submission && !submission.isEachItsOwn
  const [content, corrected] = (mayCorrect && [...attempts].find(([, one]) => isCorrected(one))) || []
  if (!corrected) return newId()
  attempts.delete(content!)
  return `${newId()},${corrected.key}`
}

/** Without what is worked out anew for every try, such as the place in a list where the first one may stand already. */
function contentOf(json: unknown) {
  if (typeof json !== 'string') return null
  const { order_index: _, revision: __, follows: ___, client_plan_ids: ____, ...content } = JSON.parse(json)
  return content
}

const fieldText = ([name, value]: [string, FormDataEntryValue]) =>
  typeof value === 'string' ? [name, value] : [name, value.name, value.size, value.lastModified]
