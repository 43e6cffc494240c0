import { z } from 'zod'

const [BEGINS, ENDS] = ['<think>', '</think>']

/** What a model thinks aloud is no answer. Some begin without saying so, and one that is cut off may never end. */
export const withoutThoughts = (text: string): string =>
  text
    .split(ENDS)
    .map((part, at, all) => (at < all.length - 1 && !part.includes(BEGINS) ? '' : part.split(BEGINS)[0]))
    .join('')

/** One mends what lies right in one's way; what it hid shows in the next round. */
const MOST_ROUNDS = 12

/**
 * An AI's answer in the form asked for, or nothing when it can't be read. Models keep to a form as people do: they write
 * `null` for what they leave out, "2200" for a number, one text for a list of one, "Urgent" for "urgent", and a sentence
 * around it all. None of that makes an answer useless.
 */
export function readAnswer<T>(text: string, form: z.ZodType<T>): T | undefined {
  const found = objectIn(text)
  return found && fitTo(form, found)
}

/** The same for a part of an answer that was read already. */
export function fitTo<T>(form: z.ZodType<T>, value: unknown): T | undefined {
  const answer = { read: value }
  for (let round = 0; round < MOST_ROUNDS; round++) {
    const { success, data, error } = form.safeParse(answer.read)
    if (success) return data
    const mended = error.issues.map((issue) => mend(answer, ['read', ...issue.path], issue))
    if (!mended.includes(true)) return undefined
  }
  return undefined
}

type Holder = Record<PropertyKey, unknown>

/** Puts one value right, in place. Says whether it could. */
function mend(answer: Holder, path: PropertyKey[], issue: z.core.$ZodIssue): boolean {
  const key = path.at(-1)!
  const holder = path.slice(0, -1).reduce<unknown>((inner, step) => Object(inner)[step], answer) as Holder
  const value = holder[key]
  const put = (next: unknown) => {
    if (next === undefined || next === null) return false
    holder[key] = next
    return true
  }
  if (value === undefined) return false
  if (value === null) return leaveOut(holder, key)
  if (issue.code === 'invalid_type') {
    if (issue.expected === 'array') return put([value])
    if (issue.expected === 'string') return put(textIn(value))
    if (issue.expected === 'number') return put(numberIn(value)) || (!/\d/.test(String(value)) && leaveOut(holder, key))
  }
  // Of a fixed list an unknown word says nothing: what that means is for the form to say.
  if (issue.code === 'invalid_value') return put(wordAmong(issue.values, value)) || leaveOut(holder, key)
  if (issue.code === 'too_big' && typeof value === 'string') return put(value.slice(0, Number(issue.maximum)))
  return false
}

function leaveOut(holder: Holder, key: PropertyKey): boolean {
  if (Array.isArray(holder)) holder.splice(Number(key), 1)
  else delete holder[key]
  return true
}

/** Also of a list or an object: [12, 10, 8] for repetitions, { what: "Knee", since: "Monday" } for a line. */
function textIn(value: unknown): string | undefined {
  const parts = typeof value === 'object' ? Object.values(value!) : [value]
  return parts.every((part) => typeof part === 'string' || typeof part === 'number') ? parts.join(', ') : undefined
}

/** What an answer can't do without: an empty text is none. */
export const filledText = z.string().trim().min(1)

/** A figure that was asked for in this unit, which models write behind it all the same: "11 g", "80%". */
export const measuredIn = <T extends z.ZodType>(unit: string, figure: T) =>
  z.preprocess((said) => {
    const text = String(said).trim()
    return text.endsWith(unit) ? (numberIn(text.slice(0, -unit.length)) ?? said) : said
  }, figure)

/** "0.8", "2200" and "2,200". With a unit that nobody asked for, it could mean anything. */
function numberIn(value: unknown): number | undefined {
  const text = String(value).trim()
  const digits = /^-?\d{1,3}(,\d{3})+(\.\d+)?$/.test(text) ? text.replaceAll(',', '') : text
  return /^-?\d+(\.\d+)?$/.test(digits) ? Number(digits) : undefined
}

const plain = (word: unknown) =>
  String(word)
    .trim()
    .toLowerCase()
    .replace(/[\s-]+/g, '_')
const wordAmong = (words: readonly unknown[], said: unknown) => words.find((word) => plain(word) === plain(said))

/** The longest JSON object of a text, whatever stands around it. */
function objectIn(text: string): object | undefined {
  let longest = { length: 0, value: undefined as object | undefined }
  let from = text.indexOf('{')
  while (from >= 0) {
    const end = endOfObject(text, from)
    const value = parsed(text.slice(from, end))
    if (value && end - from > longest.length) longest = { length: end - from, value }
    from = text.indexOf('{', value ? end : from + 1)
  }
  return longest.value
}

function endOfObject(text: string, from: number): number {
  let depth = 0
  let isQuoted = false
  for (let at = from; at < text.length; at++) {
    const letter = text[at]
    if (isQuoted && letter === '\\') at++
    else if (letter === '"') isQuoted = !isQuoted
    else if (!isQuoted && letter === '{') depth++
    else if (!isQuoted && letter === '}' && --depth === 0) return at + 1
  }
  return from
}

function parsed(text: string): object | undefined {
  try {
    return JSON.parse(text)
  } catch {
    return undefined
  }
}
