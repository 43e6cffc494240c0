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
  const content = JSON.stringify([url, body instanceof FormData ? [...body].map(fieldText) : body])
  const attempt = attempts.get(content) ?? { key: newId(), begunAt: now, isAnswered: false }
  if (!attempt.isAnswered) attempt.begunAt = now
  attempts.set(content, attempt)
  return attempt
}

const fieldText = ([name, value]: [string, FormDataEntryValue]) =>
  typeof value === 'string' ? [name, value] : [name, value.name, value.size, value.lastModified]
