import { AS_A_RULE, FOOD_NAMES, SAYS_NOTHING, SMALL_WORDS, STATES } from '@/data/foods/names'
import { normalizeSearchText } from '@/lib/base/search'
import { stemOf } from './stem'

/*
 * Whether two names mean the same food, for places where nobody chooses it. A search finds what is like the text; here
 * every word has to be accounted for, because cheese is no cheese pie, and uncooked rice is no cooked one.
 */

/** Letters and digits; the fat of "2 % fat" is a word of its own. */
const wordsOf = (text: string): string[] =>
  normalizeSearchText(text)
    .replace(/['’]s(?!\p{L})/gu, '')
    // In tables: "Milk, chocolate"
    .replace(/(?<!\p{L})(\p{L}+), (chocolate|frozen)(?!\p{L})/gu, '$2 $1')
    .replace(/(?<=\d)\s?%(?:\s?(?:fat|λιπαρα)(?!\p{L}))?/gu, '% ')
    .replace(/(?<=\d),(?=\d+%)/g, '.')
    // Mince of 90/10 or "90% lean" has 10 % fat.
    .replace(/(?<!\d)([789]\d)(?:\/[123]?\d(?!\d)|% {1,3}lean(?!\p{L}))/gu, (_, lean) => `${100 - lean}% `)
    .match(/\d{1,3}(?:\.\d{1,2})?%|[\p{L}\p{N}]+/gu) ?? []

const stemsOf = (text: string) => wordsOf(text).map(stemOf)
const linesOf = (text: string) => text.match(/.+/g)!.map((line) => line.split(': ') as [name: string, others: string])

/** What the names of the table mean, as they are written and by their stems. Where two share a stem, the first has it. */
const written = new Map<string, string[]>()
const stemmed = new Map<string, string[]>()
const known = new Set<string>()
/** How many words the longest name has that begins with a stem. */
const longest = new Map<string, number>()
for (const [name, others] of linesOf(FOOD_NAMES)) {
  for (const one of [name, ...others.split(', ')]) {
    const [words, stems] = [wordsOf(one), stemsOf(one)]
    written.set(words.join(' '), stemsOf(name))
    for (const stem of stems) known.add(stem)
    if (!stemmed.has(stems.join(' '))) stemmed.set(stems.join(' '), stemsOf(name))
    longest.set(stems[0]!, Math.max(longest.get(stems[0]!) ?? 1, stems.length))
  }
}

/** Whether a word stands in names of foods: "almond" and "skimmed", but not "daily". */
export const isFoodWord = (word: string) => stemsOf(word).every((stem) => known.has(stem))

/** The words of a food's name, each as it is compared: "Extra virgin olive oil" and "ελαιόλαδο" are "olive" and "oil". */
export function foodWords(text: string): Set<string> {
  const words = wordsOf(text)
  const stems = words.map(stemOf)
  const found = new Set<string>()
  for (let at = 0, length = 0; at < words.length; at += length) {
    const meaningOf = () =>
      written.get(words.slice(at, at + length).join(' ')) ?? stemmed.get(stems.slice(at, at + length).join(' '))
    length = longest.get(stems[at]!) ?? 1
    while (length > 1 && !meaningOf()) length--
    for (const word of meaningOf() ?? [stems[at]!]) found.add(word)
  }
  return found
}

const nothing = foodWords(`${SAYS_NOTHING}, ${SMALL_WORDS}`)
const tableOf = (text: string) => linesOf(text).map((line) => line.map(foodWords) as [Set<string>, Set<string>])
const rules = tableOf(AS_A_RULE)
const states = new Map(tableOf(STATES).map(([[state], others]) => [state, others] as const))

const said = new Set([...states.keys(), ...foodWords(`${SAYS_NOTHING}, canned, skinless`)])
/** Whether a text only says in which state a food is: "dry", "μαγειρεμένο", "canned, drained". */
export const isFoodState = (text: string) => [...foodWords(text)].every((word) => said.has(word))

/**
 * Compares foods with a text: 0 for one of the same name, more for one whose name differs in words that change nothing,
 * null for another food. A text may also say how a food is served: "salmon fillet". The state may be left open where
 * something else tells it, and so may other words.
 */
export function foodMatcher(
  text: string,
  { anyState = false, besides = '' } = {},
): (name: Set<string>, servings: Set<string>[]) => number | null {
  const wanted = foodWords(text)
  const usual = rules.flatMap(([food, words]) => ([...food].every((word) => wanted.has(word)) ? [...words] : []))
  const meant = [...wanted].flatMap((word) => [...(states.get(word) ?? [])])
  const free = new Set([
    ...wanted,
    ...nothing,
    ...usual,
    ...meant,
    ...(anyState ? states.keys() : []),
    ...foodWords(besides),
  ])
  return (name, servings) => {
    for (const word of name) if (!free.has(word)) return null
    const isSaid = (word: string) =>
      nothing.has(word) ||
      usual.includes(word) ||
      servings.some((words) => words.has(word)) ||
      [...(states.get(word) ?? [])].some((other) => name.has(other))
    const lost = [...wanted].filter((word) => !name.has(word))
    const shared = wanted.size - lost.length
    return shared > 0 && lost.every(isSaid) ? lost.length + name.size - shared : null
  }
}
