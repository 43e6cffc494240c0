import type { CatalogueSuggestion } from '@/lib/exercises/review/records'
import { wordsOfName } from '@/lib/exercises/search'
import { taxonomyValuesByDimension } from '@/lib/exercises/taxonomy'

type Match = Required<Pick<CatalogueSuggestion, 'id' | 'name' | 'score' | 'confidence'>>

const MOST_SUGGESTIONS = 5
/** Half of the words in common: less than that is rarely the same movement. */
const WEAK = 50
const PROBABLE = 80

/** "Barbell" says less about a movement than "Squat". */
const TOOLS = new Set(taxonomyValuesByDimension.equipment.flatMap(wordsOfName))
const weightOf = (word: string) => (TOOLS.has(word) ? 0.5 : 1)
const weigh = (words: Iterable<string>) => [...words].reduce((sum, word) => sum + weightOf(word), 0)

/**
 * Finds the names of a catalogue that are close to an exercise's own names, by the share of words in common. The
 * results are cached, since every look at the review asks for all exercises.
 */
export function createMatcher(catalogue: readonly { id: string; name: string }[]) {
  const entries = catalogue.map(({ id, name }) => {
    const words = new Set(wordsOfName(name))
    return { id, name, words, weight: weigh(words) }
  })
  const byWord = new Map<string, number[]>()
  entries.forEach(({ words }, at) => {
    for (const word of words) byWord.set(word, [...(byWord.get(word) ?? []), at])
  })

  function scores(name: string): [at: number, score: number][] {
    const words = new Set(wordsOfName(name))
    const weight = weigh(words)
    const inCommon = new Map<number, number>()
    for (const word of words) {
      for (const at of byWord.get(word) ?? []) inCommon.set(at, (inCommon.get(at) ?? 0) + weightOf(word))
    }
    return [...inCommon].map(([at, common]) => [at, Math.round((200 * common) / (weight + entries[at]!.weight))])
  }

  const known = new Map<string, Match[]>()
  return function matchesOf(names: readonly string[]): Match[] {
    const key = names.join('\n')
    const before = known.get(key)
    if (before) return before
    const best = new Map<number, number>()
    for (const name of names) {
      for (const [at, score] of scores(name)) best.set(at, Math.max(score, best.get(at) ?? 0))
    }
    const found = [...best]
      .filter(([, score]) => score >= WEAK)
      .sort(([a, scoreA], [b, scoreB]) => scoreB - scoreA || a - b)
      .slice(0, MOST_SUGGESTIONS)
      .map(([at, score]) => {
        const { id, name } = entries[at]!
        return { id, name, score, confidence: confidenceOf(score) }
      })
    known.set(key, found)
    return found
  }
}

const confidenceOf = (score: number): Match['confidence'] =>
  score === 100 ? 'exact' : score >= PROBABLE ? 'probable' : 'weak'
