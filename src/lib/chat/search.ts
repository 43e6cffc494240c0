import { normalizedPlaces, normalizeSearchText } from '@/lib/base/search'
import type { ChatMessage } from './records'

/** Small letters without accents. Each character stays one, so that a place in the result is that place in the text. */
export const foldSearchText = (text: string): string => text.split('').map(foldCharacter).join('')

function foldCharacter(character: string): string {
  const folded = character
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
    .toLowerCase()
  return folded.length === 1 ? folded.replace('ς', 'σ') : character
}

export const normalizeSearchQuery = (typed: string) => foldSearchText(typed.trim().replace(/\s+/g, ' '))

/**
 * Where a folded query stands in a text, as [start, end) places that don't overlap. "Lodz" and "Łódź" find each other, as
 * everywhere.
 */
export function findSearchHits(text: string, folded: string): [start: number, end: number][] {
  const hits: [number, number][] = []
  if (!textMatchesSearch(text, folded)) return hits
  const query = normalizeSearchText(folded)
  const { normalized, places } = normalizedPlaces(text)
  const startOf = (at: number) => places[at] ?? text.length
  for (let at = normalized.indexOf(query); at >= 0; ) {
    let end = at + query.length
    // Half of a letter that is typed as two is marked whole.
    while (startOf(end) === startOf(end - 1)) end += 1
    hits.push([startOf(at), startOf(end)])
    at = normalized.indexOf(query, end)
  }
  return hits
}

export const textMatchesSearch = (text: string | null | undefined, query: string): boolean =>
  Boolean(text && query && normalizeSearchText(text).includes(normalizeSearchText(query)))

/** Voice notes are found by what was said in them. */
export const messageMatchesSearch = ({ body, transcript }: Pick<ChatMessage, 'body' | 'transcript'>, query: string) =>
  textMatchesSearch(body, query) || textMatchesSearch(transcript, query)
