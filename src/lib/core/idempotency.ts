import { newId } from '@/lib/base/ids'

/*
 * A POST that was sent before and never answered may have been carried out. Sent again it has the same key, by which
 * the server knows it and gives the first answer. So has the second one of a double click.
 */

interface Attempt {
  key: string
  begunAt: number
  isAnswered: boolean
}

const attempts = new Map<string, Attempt>()

/** The two clicks are 60 to 300 ms apart. */
const DOUBLE_CLICK_MS = 500

/** The attempt that this request belongs to, by where it goes and what it says. */
export function attemptOf(url: string, body: unknown): Attempt {
  const now = Date.now()
  for (const [content, { isAnswered, begunAt }] of attempts)
    if (isAnswered && now - begunAt > DOUBLE_CLICK_MS) attempts.delete(content)
  // The place in a list is worked out anew for each try, when the first one may stand there already.
  const text = typeof body === 'string' ? body.replace(/"order_index":\d+/g, '') : body
  const content = JSON.stringify([url, text instanceof FormData ? [...text].map(fieldText) : text])
  const attempt = attempts.get(content) ?? { key: newId(), begunAt: now, isAnswered: false }
  if (!attempt.isAnswered) attempt.begunAt = now
  attempts.set(content, attempt)
  return attempt
}

const fieldText = ([name, value]: [string, FormDataEntryValue]) =>
  typeof value === 'string' ? [name, value] : [name, value.name, value.size, value.lastModified]
