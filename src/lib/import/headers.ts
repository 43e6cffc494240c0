import { DATE_KEYWORDS, HABIT_HEADER_ALIASES, METRIC_HEADER_ALIASES } from '@/data/import/headerWords'
import { normalizeSearchText } from '@/lib/base/search'

export interface HeaderAliases<Key extends string = string> {
  key: Key
  aliases: string[]
}

/** Without accents, which capitals leave out. */
export const normalizeHeader = (text: string) =>
  normalizeSearchText(text)
    .replace(/[_\-\s]+/g, ' ')
    .trim()

/** For each field the first column whose header holds one of its words. One column may serve several fields. */
export function guessColumns<Key extends string>(headers: string[], fields: readonly HeaderAliases<Key>[]) {
  const normalized = headers.map(normalizeHeader)
  const columnOf = (aliases: string[]) =>
    headers[normalized.findIndex((header) => aliases.some((alias) => header.includes(alias)))] ?? null
  return Object.fromEntries(fields.map(({ key, aliases }) => [key, columnOf(aliases)])) as Record<Key, string | null>
}

/** How many of these words occur in the headers: "Fats" holds both "fats" and "fat". */
export function countKeywordHits(headers: string[], keywords: string[]): number {
  const normalized = headers.map(normalizeHeader)
  return keywords.filter((keyword) => normalized.some((header) => header.includes(keyword))).length
}

/**
 * The metric that a column's label names: by its exact words, else by the longest of them that it holds ("Body fat %" is
 * no fat), else by a part of them.
 */
export function metricKeyForLabel(label: string): string | null {
  if (label === '') return null
  const exact = METRIC_HEADER_ALIASES.find(({ aliases }) => aliases.includes(label))
  if (exact) return exact.key
  const [longest] = METRIC_HEADER_ALIASES.flatMap(({ key, aliases }) =>
    aliases.filter((alias) => label.includes(alias)).map((alias) => ({ key, length: alias.length })),
  ).sort((a, b) => b.length - a.length)
  const part = METRIC_HEADER_ALIASES.find(({ aliases }) => aliases.some((alias) => alias.includes(label)))
  return longest?.key ?? part?.key ?? null
}

export const habitKeyForLabel = (label: string): string | null =>
  HABIT_HEADER_ALIASES.find(({ aliases }) => aliases.some((alias) => label.includes(alias)))?.key ?? null

/** "Day" is a date, "Steps per day" and "BP dia" are not. */
export function isDateHeader(header: string): boolean {
  const label = normalizeHeader(header)
  if (DATE_KEYWORDS.includes(label)) return true
  const words = [...label.split(' '), ...label.split(/[^\p{L}\p{N}]+/u)]
  return (
    DATE_KEYWORDS.some((keyword) => words.includes(keyword)) && !metricKeyForLabel(label) && !habitKeyForLabel(label)
  )
}
