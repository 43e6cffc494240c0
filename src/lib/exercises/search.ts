import { memoizeTexts } from '@/lib/base/memoize'
import { normalizeSearchText } from '@/lib/base/search'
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

interface Phrase {
  text: string
  /** Without blanks. */
  squashed: string
}

interface SearchText extends Phrase {
  wordCount: number
  rawLength: number
}

interface SearchQuery {
  /** For each word typed the forms that may stand for it. */
  words: WordForm[][]
  phrases: Phrase[]
}

interface WordForm {
  word: string
  /** What a short form means. */
  expansion?: string
}

/**
 * The best match of a query among an exercise's name, aliases and extra texts (muscles, equipment), or null when no
 * single text holds every word. A hit in the name outranks the same hit in an alias; both outrank any extra text.
 */
export const rankExerciseMatch = (
  query: string,
  name: string,
  aliases?: readonly string[],
  extras?: readonly string[],
): SearchRank | null => rankTexts(parseQuery(query), searchTexts(name, aliases, extras))

/** Whether `rankExerciseMatch` finds the exercise by its name or aliases. */
export function matchesExerciseSearch(query: string, name: string, aliases: readonly string[] = []): boolean {
  const { words } = parseQuery(query)
  return (
    words.length === 0 || holdsAll(words, prepared(name)) || aliases.some((alias) => holdsAll(words, prepared(alias)))
  )
}

const singular = (word: string) => word.replace(/(?<=\w[^s])s$/, '')

/** The words of an exercise's name as two names are compared: singular, and with abbreviations written out. */
export const wordsOfName = (name: string): string[] =>
  comparable(name)
    .split(/[^\p{L}\p{N}]+/u)
    .filter(Boolean)
    .flatMap((word) => (SEARCH_ABBREVIATIONS.get(word) ?? SEARCH_ABBREVIATIONS.get(singular(word)) ?? word).split(' '))
    .map(singular)

export const compareSearchRank = (a: SearchRank, b: SearchRank): number =>
  a.tier - b.tier || a.extraWords - b.extraWords || a.position - b.position || a.length - b.length

export const compareNames = (a: { name: string }, b: { name: string }): number => a.name.localeCompare(b.name)

/**
 * Prepares a list for searching at each key typed. The function it returns gives the items that a query finds, best
 * first, equal ones by name; a blank query gives the list as it is.
 */
export function searchableList<T extends { name: string }>(
  items: readonly T[],
  textsOf: (item: T) => { aliases?: readonly string[]; extras?: readonly string[] },
): (query: string) => readonly T[] {
  const entries = [...items].sort(compareNames).map((item) => {
    const { aliases, extras } = textsOf(item)
    const texts = searchTexts(item.name, aliases, extras)
    // Most items are out after one look at all their texts together.
    const together = {
      text: texts.map(({ text }) => text.text).join(' '),
      squashed: texts.map(({ text }) => text.squashed).join(' '),
    }
    return { item, texts, together }
  })
  return (query) => {
    const parsed = parseQuery(query)
    if (parsed.words.length === 0) return items
    const found: { item: T; rank: SearchRank }[] = []
    for (const { item, texts, together } of entries) {
      const rank = holdsAll(parsed.words, together) ? rankTexts(parsed, texts) : null
      if (rank) found.push({ item, rank })
    }
    // Sorting keeps the order of equal ranks, which is by name.
    return found.sort((a, b) => compareSearchRank(a.rank, b.rank)).map(({ item }) => item)
  }
}

/** An exercise's texts, the name first; what is added to the tier of a hit makes the difference between them. */
type WeightedText = { text: SearchText; weight: number }
type SearchTexts = [name: WeightedText, ...others: WeightedText[]]

function searchTexts(name: string, aliases: readonly string[] = [], extras: readonly string[] = []): SearchTexts {
  return [
    { text: prepared(name), weight: 0 },
    ...aliases.map((alias) => ({ text: prepared(alias), weight: ALIAS_WEIGHT })),
    ...extras.map((extra) => ({ text: prepared(extra), weight: EXTRA_TEXT_WEIGHT })),
  ]
}

function rankTexts(query: SearchQuery, texts: SearchTexts): SearchRank | null {
  if (query.words.length === 0) return { tier: 0, position: 0, extraWords: 0, length: texts[0].text.rawLength }
  let best: SearchRank | null = null
  for (const { text, weight } of texts) {
    // Most texts end here: the best they could reach would still lose. Only the phrase itself reaches the first tier.
    if (best && best.tier < weight + (isPhrase(query, text) ? 0 : 2)) continue
    if (!holdsAll(query.words, text)) continue
    const rank = rankText(query, text, weight)
    if (!best || compareSearchRank(rank, best) < 0) best = rank
  }
  return best
}

const isPhrase = ({ phrases }: SearchQuery, text: Phrase): boolean =>
  phrases.some((phrase) => phrase.squashed === text.squashed)

const holdsAll = (words: WordForm[][], text: Phrase): boolean =>
  text.text !== '' && words.every((forms) => forms.some((word) => wordMatches(word, text)))

function rankText(query: SearchQuery, text: SearchText, weight: number): SearchRank {
  let tier = NO_MATCH_TIER
  let position = text.text.length
  for (const phrase of query.phrases) {
    const hit = phraseRank(phrase, text)
    if (hit.tier < tier || (hit.tier === tier && hit.position < position)) {
      tier = hit.tier
      position = hit.position
    }
  }
  const extraWords = Math.max(0, text.wordCount - query.words.length)
  return { tier: tier * 2 + weight, position, extraWords, length: text.text.length }
}

/** 0 the whole text, 1 at the start of a word, 2 inside a word, 3 not in one piece; and where. */
function phraseRank(phrase: Phrase, { text, squashed }: SearchText): Pick<SearchRank, 'tier' | 'position'> {
  const at = text.indexOf(phrase.text)
  if (text === phrase.text) return { tier: 0, position: 0 }
  if (at === 0 || text[at - 1] === ' ') return { tier: 1, position: at }
  if (squashed === phrase.squashed) return { tier: 0, position: 0 }
  const squashedAt = phrase.squashed.length >= MIN_SQUASHED_LENGTH ? squashed.indexOf(phrase.squashed) : -1
  if (squashedAt === 0) return { tier: 1, position: 0 }
  if (at > 0) return { tier: 2, position: at }
  if (squashedAt > 0) return { tier: 2, position: squashedAt }
  return { tier: NO_MATCH_TIER, position: text.length }
}

function wordMatches({ word, expansion }: WordForm, { text, squashed }: Phrase): boolean {
  // A short form must stand alone: "db" is no part of "goodbye".
  if (expansion) return text.includes(expansion) || ` ${text} `.includes(` ${word} `)
  return text.includes(word) || (word.length >= MIN_SQUASHED_LENGTH && squashed.includes(word))
}

const pluralForms = (word: string): string[] =>
  word.length >= 4 && word.endsWith('s') && !word.endsWith('ss') ? [word, word.slice(0, -1)] : [word]

/** As every search compares, and with blanks for hyphens and slashes. */
const comparable = (text: string) => normalizeTaxonomyText(normalizeSearchText(text))

const withSquashed = (text: string): Phrase => ({ text, squashed: text.replaceAll(' ', '') })

// Lists ask for the same texts at each key typed, so each is prepared once.
const prepared = memoizeTexts((raw): SearchText => {
  const text = comparable(raw)
  return { ...withSquashed(text), wordCount: text.split(' ').length, rawLength: raw.length }
}, 50_000)

let lastQuery: { raw: string; parsed: SearchQuery } | undefined

function parseQuery(raw: string): SearchQuery {
  if (lastQuery?.raw === raw) return lastQuery.parsed
  const words = comparable(raw).split(' ').filter(Boolean)
  const forms = words.map(pluralForms)
  const singulars = forms.map((wordForms) => wordForms.at(-1) as string)
  const expand = (list: string[]) => list.map((word) => SEARCH_ABBREVIATIONS.get(word) ?? word)
  const phrases = [words, singulars, expand(words), expand(singulars)].map((list) => list.join(' '))
  const parsed = {
    words: forms.map((list) => list.map((word) => ({ word, expansion: SEARCH_ABBREVIATIONS.get(word) }))),
    phrases: [...new Set(phrases)].map(withSquashed),
  }
  lastQuery = { raw, parsed }
  return parsed
}
