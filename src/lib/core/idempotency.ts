import { newId } from '@/lib/base/ids'

/*
 * A POST that was sent before and never answered may have been carried out. Sent again it has the same key, by which
 * the server knows it and gives the first answer. So has what the second half of a double click sends.
 */

interface Attempt {
  key: string
  begunAt: number
  isAnswered: boolean
}

const attempts = new Map<string, Attempt>()

/** Longer than any double click takes. */
const DOUBLE_CLICK_MS = 1000

let doubleClickBegan = Number.POSITIVE_INFINITY

/** Told of every click: whether it is the second half of a double click, and when that began. */
export function noteClick(isSecond: boolean, began: number) {
  doubleClickBegan = isSecond ? began : Number.POSITIVE_INFINITY
}

/** The attempt that this request belongs to, by where it goes and what it says. */
export function attemptOf(url: string, body: unknown): Attempt {
  const now = Date.now()
  for (const [content, { isAnswered, begunAt }] of attempts)
    if (isAnswered && (begunAt < doubleClickBegan || now - begunAt > DOUBLE_CLICK_MS)) attempts.delete(content)
  const content = JSON.stringify([url, body instanceof FormData ? [...body].map(fieldText) : contentOf(body)])
  const attempt = attempts.get(content) ?? { key: newId(), begunAt: now, isAnswered: false }
  if (!attempt.isAnswered) attempt.begunAt = now
  attempts.set(content, attempt)
  return attempt
}

/** Without what is worked out anew for every try: the place in a list where the first one may stand already. */
function contentOf(json: unknown) {
  if (typeof json !== 'string') return null
  const { order_index: _, revision: __, follows: ___, ...content } = JSON.parse(json)
  return content
}

const fieldText = ([name, value]: [string, FormDataEntryValue]) =>
  typeof value === 'string' ? [name, value] : [name, value.name, value.size, value.lastModified]
