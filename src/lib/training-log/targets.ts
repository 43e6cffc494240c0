import type { ClientTargets } from './statistics'

export interface DayRange {
  /** "yyyy-MM-dd", both ends included. */
  from: string
  to: string
}

/** 156 weeks: the longest range that one request for targets may cover. */
const MAX_CHUNK_DAYS = 1092
const DAY_MS = 86_400_000

/** A range in consecutive pieces that the server answers; a short range stays as it is. */
export function targetChunks({ from, to }: DayRange): DayRange[] {
  const lastDay = Date.parse(to) / DAY_MS
  const chunks: DayRange[] = []
  for (let first = Date.parse(from) / DAY_MS; first <= lastDay; first += MAX_CHUNK_DAYS) {
    chunks.push({ from: isoDay(first), to: isoDay(Math.min(first + MAX_CHUNK_DAYS - 1, lastDay)) })
  }
  return chunks.length > 1 ? chunks : [{ from, to }]
}

const isoDay = (day: number) => new Date(day * DAY_MS).toISOString().slice(0, 10)

/** The replies of consecutive pieces as one. A day or week that two of them hold is taken from the first. */
export function mergeTargetChunks(chunks: ClientTargets[]): ClientTargets {
  if (chunks.length === 1) return chunks[0]
  return {
    ...chunks[0],
    days: firstOfEach(
      chunks.flatMap((chunk) => chunk.days),
      (day) => day.date,
    ),
    weeks: firstOfEach(
      chunks.flatMap((chunk) => chunk.weeks),
      (week) => week.week_start,
    ),
  }
}

function firstOfEach<T>(entries: T[], keyOf: (entry: T) => string): T[] {
  const byKey = new Map<string, T>()
  for (const entry of entries) {
    if (!byKey.has(keyOf(entry))) byKey.set(keyOf(entry), entry)
  }
  return [...byKey.entries()].sort(([a], [b]) => (a < b ? -1 : 1)).map(([, entry]) => entry)
}
