import { normalizeTaxonomyText } from './taxonomy'

/** How well a text answers a search; lower is better in every field, `tier` first. */
export interface SearchRank {
  tier: number
  position: number
  /** How many more words the text has than the query. */
  extraWords: number
  length: number
}

/** Shortest word that may match across blanks: "benchpress" in "Bench Press". */
const MIN_SQUASHED_LENGTH = 4
const NO_MATCH_TIER = 3
const ALIAS_WEIGHT = 1
const EXTRA_TEXT_WEIGHT = 8

/** Goes after every real match. */
export const WORST_SEARCH_RANK: SearchRank = { tier: 15, position: 0, extraWords: 0, length: 0 }

const SEARCH_ABBREVIATIONS = new Map([
  ['db', 'dumbbell'],
  ['bb', 'barbell'],
  ['kb', 'kettlebell'],
  ['fitball', 'stability ball'],
  ['banded', 'band'],
  ['flye', 'fly'],
  ['flyes', 'fly'],
])

interface SearchText {
  text: string
  /** Without blanks. */
  squashed: string
}

interface SearchQuery {
  /** For each word typed the forms that may stand for it. */
  words: string[][]
  phrases: SearchText[]
}

/**
 * The best match of a query among an exercise's name, aliases and extra texts (muscles, equipment), or null when no
 * single text holds every word. A hit in the name outranks the same hit in an alias; both outrank any extra text.
 */
export function rankExerciseMatch(
  query: string,
  name: string,
  aliases: readonly string[] = [],
  extras: readonly string[] = [],
): SearchRank | null {
  const parsed = parseQuery(query)
  if (parsed.words.length === 0) return { tier: 0, position: 0, extraWords: 0, length: name.length }

  let best: SearchRank | null = null
  const consider = (text: string, weight: number) => {
    const rank = rankText(parsed, searchText(text), weight)
    if (rank && (!best || compareSearchRank(rank, best) < 0)) best = rank
  }
  consider(name, 0)
  for (const alias of aliases) consider(alias, ALIAS_WEIGHT)
  for (const extra of extras) consider(extra, EXTRA_TEXT_WEIGHT)
  return best
}

export const matchesExerciseSearch = (query: string, name: string, aliases?: readonly string[]): boolean =>
  rankExerciseMatch(query, name, aliases) !== null

export const compareSearchRank = (a: SearchRank, b: SearchRank): number =>
  a.tier - b.tier || a.extraWords - b.extraWords || a.position - b.position || a.length - b.length

// Comparing through one collator is many times faster than `localeCompare` over a whole library.
const collator = new Intl.Collator()
export const compareNames = (a: { name: string }, b: { name: string }): number => collator.compare(a.name, b.name)

/** The items that a query finds, best first, equal ones by name. A blank query leaves the list as it is. */
export function searchRanked<T extends { name: string }>(
  items: readonly T[],
  query: string,
  rank: (item: T, query: string) => SearchRank | null,
): readonly T[] {
  if (!query.trim()) return items
  return items
    .flatMap((item) => {
      const found = rank(item, query)
      return found ? [{ item, found }] : []
    })
    .sort((a, b) => compareSearchRank(a.found, b.found) || compareNames(a.item, b.item))
    .map(({ item }) => item)
}

function rankText(query: SearchQuery, text: SearchText, weight: number): SearchRank | null {
  if (!text.text || !query.words.every((forms) => forms.some((word) => wordMatches(word, text)))) return null
  let tier = NO_MATCH_TIER
  let position = text.text.length
  for (const phrase of query.phrases) {
    const [phraseTier, phrasePosition] = phraseRank(phrase, text)
    if (phraseTier < tier || (phraseTier === tier && phrasePosition < position)) {
      tier = phraseTier
      position = phrasePosition
    }
  }
  const extraWords = Math.max(0, text.text.split(' ').length - query.words.length)
  return { tier: tier * 2 + weight, position, extraWords, length: text.text.length }
}

/** 0 the whole text, 1 at the start of a word, 2 inside a word, 3 not in one piece; and where. */
function phraseRank(phrase: SearchText, { text, squashed }: SearchText): [tier: number, position: number] {
  const at = text.indexOf(phrase.text)
  if (text === phrase.text) return [0, 0]
  if (at === 0 || text[at - 1] === ' ') return [1, at]
  if (squashed === phrase.squashed) return [0, 0]
  const squashedAt = phrase.squashed.length >= MIN_SQUASHED_LENGTH ? squashed.indexOf(phrase.squashed) : -1
  if (squashedAt === 0) return [1, 0]
  if (at > 0) return [2, at]
  if (squashedAt > 0) return [2, squashedAt]
  return [NO_MATCH_TIER, text.length]
}

function wordMatches(word: string, { text, squashed }: SearchText): boolean {
  const expansion = SEARCH_ABBREVIATIONS.get(word)
  // A short form must stand alone: "db" is no part of "goodbye".
  if (expansion) return text.includes(expansion) || ` ${text} `.includes(` ${word} `)
  return text.includes(word) || (word.length >= MIN_SQUASHED_LENGTH && squashed.includes(word))
}

const pluralForms = (word: string): string[] =>
  word.length >= 4 && word.endsWith('s') && !word.endsWith('ss') ? [word, word.slice(0, -1)] : [word]

/** Greek capitals typed halfway ("ΠΙΕΣ") end in another small letter than the same letters inside a word. */
const normalizeSearchText = (text: string) => normalizeTaxonomyText(text).replaceAll('ς', 'σ')

const withSquashed = (text: string): SearchText => ({ text, squashed: text.replaceAll(' ', '') })

// Each key typed asks the whole library again: its texts are prepared once, and so is the query.
const preparedTexts = new Map<string, SearchText>()
const PREPARED_TEXTS_LIMIT = 50_000

function searchText(raw: string): SearchText {
  let prepared = preparedTexts.get(raw)
  if (!prepared) {
    if (preparedTexts.size >= PREPARED_TEXTS_LIMIT) preparedTexts.clear()
    prepared = withSquashed(normalizeSearchText(raw))
    preparedTexts.set(raw, prepared)
  }
  return prepared
}

let lastQuery: { raw: string; parsed: SearchQuery } | undefined

function parseQuery(raw: string): SearchQuery {
  if (lastQuery?.raw === raw) return lastQuery.parsed
  const words = normalizeSearchText(raw).split(' ').filter(Boolean)
  const forms = words.map(pluralForms)
  const singulars = forms.map((wordForms) => wordForms.at(-1) as string)
  const expand = (list: string[]) => list.map((word) => SEARCH_ABBREVIATIONS.get(word) ?? word)
  const phrases = [words, singulars, expand(words), expand(singulars)].map((list) => list.join(' '))
  const parsed = { words: forms, phrases: [...new Set(phrases)].map(withSquashed) }
  lastQuery = { raw, parsed }
  return parsed
}
