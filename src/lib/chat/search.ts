import { normalizedPlaces, normalizeSearchText } from '@/lib/base/search'
import type { ChatMessage } from './records'

export const normalizeSearchQuery = (typed: string) => normalizeSearchText(typed.trim().replace(/\s+/g, ' '))

/** Where a normalized query stands in a text, as [start, end) places that don't overlap. */
export function findSearchHits(text: string, query: string): [start: number, end: number][] {
  const hits: [number, number][] = []
  if (!textMatchesSearch(text, query)) return hits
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
  Boolean(text && query && normalizeSearchText(text).includes(query))

/** Voice notes are found by what was said in them. */
export const messageMatchesSearch = ({ body, transcript }: Pick<ChatMessage, 'body' | 'transcript'>, query: string) =>
  textMatchesSearch(body, query) || textMatchesSearch(transcript, query)
