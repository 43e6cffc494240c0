import { FOOD_KEYWORD_SYNONYMS } from '@/data/foods/vocabulary'
import {
  AROUND_FOODS,
  FOOD_WORDS,
  HOLDING_NAMES,
  type Holding,
  LEAVES_OUT,
  MADE_OF,
  SAME_FOODS,
  UNWANTED_NAMES,
} from '@/data/nutrition/foodWords'
import { normalizeSearchText } from '@/lib/base/search'
import { stemOf } from '@/lib/foods/stem'

/** What the name of a food tells of it, as far as somebody must not eat it. */
export interface ToldByName {
  holds: ReadonlySet<Holding>
  /** What it says that isn't in it, as in "gluten-free". */
  denied: ReadonlySet<Holding>
  /** With what only sounds as if it were in it, such as the milk in almond milk. */
  without: ReadonlySet<Holding>
  /** What the foods that it names are called together, in the form of `stemOf`: "nut", "red meat". */
  kinds: ReadonlySet<string>
}

const listed = (text: string) =>
  text
    .split(',')
    .map((entry) => normalizeSearchText(entry.trim()))
    .filter(Boolean)
const stemsOf = (text: string) => text.split(' ').map(stemOf).join(' ')

interface Entry {
  holds: readonly Holding[]
  without?: readonly Holding[]
  kinds?: readonly string[]
  apart?: boolean
  unless?: ReadonlySet<string>
}

/** By the word as it is listed, and by the stems of one or several words. */
const asListed = new Map<string, Entry>()
const byStems = new Map<string, Entry>()
/** For the stem of a first word, how many words there may be. */
const mostWords = new Map<string, number>()

function list(words: string, entry: Entry) {
  for (const text of listed(words)) {
    const stems = stemsOf(text)
    const first = stems.split(' ')[0]!
    if (!asListed.has(text)) asListed.set(text, entry)
    // Two letters are the stem of too many words: κρέας is meat, κρύο is cold.
    if (!byStems.has(stems) && stems.length > 2) byStems.set(stems, entry)
    mostWords.set(first, Math.max(mostWords.get(first) ?? 1, text.split(' ').length))
  }
}

/** What a longer word holds in which these letters stand. */
const byPart: [part: string, entry: Entry][] = []

for (const { words, holds, called, apart, unless = '', within } of FOOD_WORDS) {
  const others = new Set(listed(unless).map(stemsOf))
  const entry = { holds, apart, unless: others, kinds: called ? listed(called).map(stemsOf) : [] }
  if (within) byPart.push(...listed(words).map((part): [string, Entry] => [part, entry]))
  else list(words, entry)
}
for (const [words, without] of LEAVES_OUT) list(words, { holds: [], without })

const named = new Map(
  HOLDING_NAMES.flatMap(([names, holdings]) => listed(names).map((name) => [stemOf(name), holdings])),
)

/** For each food the words that change what it holds, and how. */
const madeOf = new Map<string, { before: Set<string>; behind: Set<string>; without: Holding[] }[]>()
for (const { of, greek = '', foods, without } of MADE_OF) {
  const rule = { before: new Set(listed(of)), behind: new Set(listed(greek)), without }
  for (const food of listed(foods).map(stemsOf)) madeOf.set(food, [...(madeOf.get(food) ?? []), rule])
}

const WITHOUT = new Set(['without', 'no', 'χωρισ', 'διχωσ'])
const AND = new Set(['and', 'or', 'και', 'η'])
const WITH = new Set([...AND, 'with', 'με'])
/** "Eggs, free range" have eggs in them. */
const RANGE = new Set(['range', 'run', 'roaming'])

interface Word {
  word: string
  stem: string
  /** A comma, a bracket or the like stands before it. */
  isApart: boolean
}

function wordsOf(name: string): Word[] {
  const words: Word[] = []
  let isApart = false
  for (const part of normalizeSearchText(name).match(/[\p{L}\d]+|[^\p{L}\d\s'-]/gu) ?? []) {
    const isWord = /[\p{L}\d]/u.test(part)
    if (isWord) words.push({ word: part, stem: stemOf(part), isApart })
    isApart = !isWord
  }
  return words
}

/** "Γαριδομακαρονάδα" is prawns and pasta, and "κεκάκια" are small cakes. */
function joinedOf({ word, stem }: Word): Entry | undefined {
  const small = stem.endsWith('ακ') && byStems.get(stem.slice(0, -2))
  if (small) return small
  const parts = byPart.filter(([part]) => word.includes(part)).map(([, entry]) => entry)
  if (parts.length === 0) return undefined
  return { holds: parts.flatMap(({ holds }) => holds), kinds: parts.flatMap(({ kinds = [] }) => kinds) }
}

/** The longest entry that begins at a word. */
function entryAt(words: Word[], at: number): { entry: Entry; stems: string; length: number } | undefined {
  const { word, stem } = words[at]!
  for (let length = Math.min(mostWords.get(stem) ?? 0, words.length - at); length > 1; length -= 1) {
    const together = words.slice(at, at + length)
    const stems = together.map((one) => one.stem).join(' ')
    const entry = byStems.get(stems)
    if (entry && (entry.apart || !together.some((one, index) => index > 0 && one.isApart)))
      return { entry, stems, length }
  }
  const entry = asListed.get(word) ?? byStems.get(stem) ?? joinedOf(words[at]!)
  return entry && { entry, stems: stem, length: 1 }
}

/** "gluten", "egg and dairy": what the names say from a word on, and how many words that are. */
function deniedFrom(words: Word[], from: number) {
  const holdings: Holding[] = []
  let end = from
  for (let at = from; named.has(words[at]?.stem ?? ''); at += 2) {
    holdings.push(...named.get(words[at]!.stem)!)
    end = at + 1
    if (!AND.has(words[end]?.word ?? '')) break
  }
  return { holdings, end }
}

/** "gluten-free", "free from egg and dairy", "without nuts": what isn't in the food, and where the name goes on. */
function denialAt(words: Word[], at: number): { holdings: Holding[]; end: number } | undefined {
  const isFreeFrom = words[at]!.word === 'free' && words[at + 1]?.word === 'from'
  if (isFreeFrom) return deniedFrom(words, at + 2)
  if (WITHOUT.has(words[at]!.word) && at + 1 < words.length) {
    const { holdings, end } = deniedFrom(words, at + 1)
    return { holdings, end: holdings.length > 0 ? end : at + 1 + (entryAt(words, at + 1)?.length ?? 1) }
  }
  const { holdings, end } = deniedFrom(words, at)
  const isFree = holdings.length > 0 && words[end]?.word === 'free' && !RANGE.has(words[end + 1]?.word ?? '')
  return isFree ? { holdings, end: end + 1 } : undefined
}

/** What a food doesn't hold because of the word beside it. */
function leftOutAt(words: Word[], at: number, { stems, length }: { stems: string; length: number }): Holding[] {
  const before = words[at]!.isApart ? undefined : words[at - 1]?.word
  const next = words[at + length]
  const behind = next?.isApart ? undefined : next?.word
  const rules = madeOf.get(stems)?.filter((rule) => rule.before.has(before ?? '') || rule.behind.has(behind ?? ''))
  return rules?.flatMap((rule) => rule.without) ?? []
}

interface Part {
  holds: Holding[]
  denied: Holding[]
  /** It says more than what isn't in the food. */
  isFood: boolean
}
const newPart = (): Part => ({ holds: [], denied: [], isFood: false })

export function toldByName(name: string): ToldByName {
  const words = wordsOf(name)
  const kinds = new Set<string>()
  /** What only sounds as if it were in the food itself, and not in something beside it. */
  const without = new Set<Holding>()
  // "Gluten-free bread with barley" says it of the bread alone.
  const parts: Part[] = [newPart()]
  for (let at = 0; at < words.length; ) {
    const { word, isApart } = words[at]!
    const isJoining = WITH.has(word)
    if (isApart || isJoining) parts.push(newPart())
    const part = parts.at(-1)!
    const denial = denialAt(words, at)
    const found = denial ? undefined : entryAt(words, at)
    if (denial) part.denied.push(...denial.holdings)
    else if (!isJoining && !found?.entry.without && !/\d/.test(word)) part.isFood = true
    if (found) {
      const { without: leavesOut = [], kinds: called = [], unless } = found.entry
      const holds = words.some(({ stem }) => unless?.has(stem)) ? [] : found.entry.holds
      const leftOut = leftOutAt(words, at, found)
      part.holds.push(...holds.filter((holding) => !leftOut.includes(holding)))
      part.denied.push(...leavesOut)
      if (parts.length === 1) for (const holding of leftOut) without.add(holding)
      if (leftOut.length === 0) for (const kind of called) kinds.add(kind)
    }
    at = denial?.end ?? at + (found?.length ?? 1)
  }

  // What stands by itself is said of the whole food: "Spaghetti, gluten-free".
  const deniedOfAll = parts.flatMap((part) => (part.isFood ? [] : part.denied))
  const holds = new Set(
    parts.flatMap((part) => part.holds.filter((one) => !part.denied.includes(one) && !deniedOfAll.includes(one))),
  )
  const notHeld = (holdings: Iterable<Holding>) => new Set([...holdings].filter((holding) => !holds.has(holding)))
  const denied = notHeld([...parts[0]!.denied, ...deniedOfAll])
  return { holds, denied, without: notHeld([...without, ...denied]), kinds }
}

/** For other names of a food the usual one, by their stems. */
const usualName = new Map<string, string>()
for (const [usual, ...others] of SAME_FOODS.map((names) => listed(names).map(stemsOf))) {
  for (const other of others) usualName.set(other, usual!)
}
for (const { key, aliases } of FOOD_KEYWORD_SYNONYMS) {
  const usual = stemsOf(normalizeSearchText(key))
  for (const alias of aliases.map(normalizeSearchText)) {
    if (alias >= 'α' && !usualName.has(stemsOf(alias))) usualName.set(stemsOf(alias), usualName.get(usual) ?? usual)
  }
}

/** The stems of a name's words, each food by its usual name: "Zucchini, raw" and "courgettes" have one. */
export function usualStems(name: string): string[] {
  let stems = ` ${wordsOf(name)
    .map((word) => word.stem)
    .join(' ')} `
  for (const [other, usual] of usualName) stems = stems.replace(` ${other} `, ` ${usual} `)
  return stems.trim().split(' ')
}

const unwanted = new Map(
  [...HOLDING_NAMES, ...UNWANTED_NAMES].flatMap(([names, holdings]) =>
    listed(names).map((name) => [usualStems(name).join(' '), holdings]),
  ),
)

/** What a text names that is no food: "nuts" are tree nuts and peanuts. */
export const holdingsNamed = (text: string): Holding[] => unwanted.get(usualStems(text).join(' ')) ?? []

const aroundFoods = new Set(listed(AROUND_FOODS))

/** The foods that a wish names, as people write it: "no onions and garlic" are two. */
export const foodsNamed = (wish: string): string[] =>
  normalizeSearchText(wish)
    .split(/[;/&+]|\s(?:and|or|και|η)\s/)
    .map((food) => (food.match(/\S+/g) ?? []).filter((word) => !aroundFoods.has(word)).join(' '))
    .filter(Boolean)
