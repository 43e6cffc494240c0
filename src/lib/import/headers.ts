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

/** A number that stands for a thing doesn't name it: "Food Code", "Exercise ID". */
const CODES = /(^| )(code|codes|id|no|nr|number|κωδικος|αριθμος|codigo)( |$)/

/**
 * For each field the column that says it: by its exact words, else the first whose header holds one of them and belongs to
 * no other field. One column may serve several fields.
 */
export function guessColumns<Key extends string>(headers: string[], fields: readonly HeaderAliases<Key>[]) {
  const normalized = headers.map((header) => {
    const whole = normalizeHeader(header)
    return { header, whole, label: whole.replace(/[([][^()[\]]*[)\]]$/, '').trim() }
  })
  const says = ({ whole, label }: (typeof normalized)[number], { aliases }: HeaderAliases) =>
    aliases.includes(whole) || aliases.includes(label)
  const columnOf = (field: HeaderAliases) => {
    // Beside a "Food Name" the "Item" is its number.
    const exact = field.aliases.flatMap((alias) =>
      normalized.filter(({ whole, label }) => whole === alias || label === alias),
    )
    const holding = normalized.filter(
      ({ whole }) => !CODES.test(whole) && field.aliases.some((alias) => whole.includes(alias)),
    )
    // "Food Group" is the group, where another column may be the food.
    const own = holding.filter((one) => !fields.some((other) => other !== field && says(one, other)))
    return (exact[0] ?? own[0] ?? holding[0])?.header ?? null
  }
  return Object.fromEntries(fields.map((field) => [field.key, columnOf(field)])) as Record<Key, string | null>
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
