import { type DayRange, daysBetween, shiftIsoDate } from '@/lib/base/dates'
import type { ClientTargets } from './statistics'

/** 156 weeks: the longest range that one request for targets or weekly figures may cover. */
const MAX_CHUNK_DAYS = 1092

/** A range in consecutive pieces that the server answers; a short range stays as it is. */
export function rangeChunks({ from, to }: DayRange): DayRange[] {
  const days = daysBetween(from, to)
  const chunks: DayRange[] = []
  for (let first = 0; first <= days; first += MAX_CHUNK_DAYS) {
    const last = Math.min(first + MAX_CHUNK_DAYS - 1, days)
    chunks.push({ from: shiftIsoDate(from, first), to: shiftIsoDate(from, last) })
  }
  return chunks.length > 1 ? chunks : [{ from, to }]
}

/** The replies of consecutive pieces as one. A day or week that two of them hold is taken from the first. */
export function mergeTargetChunks(chunks: ClientTargets[]): ClientTargets {
  const [first] = chunks
  if (first && chunks.length === 1) return first
  return {
    ...first,
    days: firstOfEach(
      chunks.flatMap((chunk) => chunk.days),
      (day) => day.date,
    ),
    weeks: mergeWeeks(chunks.map((chunk) => chunk.weeks)),
  }
}

/** The weeks of consecutive pieces. Each piece holds whole weeks, so a week on their border comes twice. */
export const mergeWeeks = <Week extends { week_start: string }>(chunks: Week[][]): Week[] =>
  chunks.length === 1 ? chunks[0]! : firstOfEach(chunks.flat(), (week) => week.week_start)

function firstOfEach<T>(entries: T[], keyOf: (entry: T) => string): T[] {
  const byKey = new Map<string, T>()
  for (const entry of entries) {
    if (!byKey.has(keyOf(entry))) byKey.set(keyOf(entry), entry)
  }
  return [...byKey.entries()].sort(([a], [b]) => (a < b ? -1 : 1)).map(([, entry]) => entry)
}
