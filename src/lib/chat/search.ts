import { normalizeSearchText } from '@/lib/base/search'
import type { ChatMessage } from './records'

const BEYOND_ASCII = /[\u0080-\uffff]/

/**
 * Small letters without accents. Each character stays one character, so a place found in the folded text is the same
 * place in the text itself.
 */
export function foldSearchText(text: string): string {
  if (!BEYOND_ASCII.test(text)) return text.toLowerCase()
  let folded = ''
  for (let at = 0; at < text.length; at += 1) folded += foldCharacter(text.charAt(at))
  return folded
}

function foldCharacter(character: string): string {
  const folded = normalizeSearchText(character)
  return folded.length === 1 ? folded : character
}

export const normalizeSearchQuery = (typed: string) => foldSearchText(typed.trim().replace(/\s+/g, ' '))

/** Where a folded query stands in a text, as [start, end) places that don't overlap. */
export function findSearchHits(text: string, query: string): [start: number, end: number][] {
  const hits: [number, number][] = []
  if (!text || !query) return hits
  const folded = foldSearchText(text)
  for (let at = folded.indexOf(query); at >= 0; at = folded.indexOf(query, at + query.length)) {
    hits.push([at, at + query.length])
  }
  return hits
}

export const textMatchesSearch = (text: string | null | undefined, query: string): boolean =>
  Boolean(text && query && foldSearchText(text).includes(query))

/** Voice notes are found by what was said in them. */
export const messageMatchesSearch = ({ body, transcript }: Pick<ChatMessage, 'body' | 'transcript'>, query: string) =>
  textMatchesSearch(body, query) || textMatchesSearch(transcript, query)
