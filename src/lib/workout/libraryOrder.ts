import { type ExerciseFilters, matchesExerciseFilters } from '@/lib/exercises/filters'
import {
  type ExerciseAliasMap,
  type ExerciseUsage,
  type LibraryExercise,
  type MergedExercise,
  toLibraryExercise,
} from '@/lib/exercises/records'
import { compareSearchRank, rankExerciseMatch, type SearchRank, WORST_SEARCH_RANK } from '@/lib/exercises/search'

/** What the order of the builder's library depends on. Missing entries count as never used. */
export interface LibraryOrder {
  favourites: ReadonlySet<string>
  orgUses: ReadonlyMap<string, number>
  globalUses: ReadonlyMap<string, number>
}

export interface LibraryEntry {
  record: MergedExercise
  /** As rows and drags carry it. */
  exercise: LibraryExercise
}

export type QuickFilter = 'favorites' | 'recents'

export const LIBRARY_PANEL_LIMIT = 150
const RECENTS_LIMIT = 30

/** Compared with the stored texts in lower case, nothing more. */
export const BASIC_EQUIPMENT = [
  'barbell',
  'dumbbell',
  'bodyweight',
  'cable',
  'machine',
  'kettlebell',
  'bench',
  'pull-up bar',
]

/** High for the lifts that everybody means first: compound, basic equipment, a short name. */
export function canonicalNameScore({ name, mechanics, equipment_json }: MergedExercise): number {
  const title = name.trim()
  let score = mechanics?.toLowerCase() === 'compound' ? 4 : 0
  if (equipment_json?.some((equipment) => BASIC_EQUIPMENT.includes(equipment.toLowerCase()))) score += 2
  score -= Math.min(3, Math.max(0, title.split(/\s+/).length - 3))
  return /^\d/.test(title) ? score - 2 : score
}

export function libraryOrder(favouriteIds: string[], usage: ExerciseUsage | undefined): LibraryOrder {
  const uses = Object.entries(usage?.org ?? {}).map(([id, entry]): [string, number] => [id, entry.uses])
  return {
    favourites: new Set(favouriteIds),
    orgUses: new Map(uses),
    globalUses: new Map(Object.entries(usage?.global ?? {})),
  }
}

/** The exercises that the organisation used last, at most thirty. */
export function recentExerciseIds(usage: ExerciseUsage | undefined): Set<string> {
  const used = Object.entries(usage?.org ?? {}).filter(([, { lastUsed }]) => lastUsed)
  const newestFirst = used.sort(([, a], [, b]) => (a.lastUsed! < b.lastUsed! ? 1 : a.lastUsed! > b.lastUsed! ? -1 : 0))
  return new Set(newestFirst.slice(0, RECENTS_LIMIT).map(([id]) => id))
}

const compareByUsage = ({ favourites, orgUses, globalUses }: LibraryOrder, a: string, b: string): number =>
  Number(favourites.has(b)) - Number(favourites.has(a)) ||
  (orgUses.get(b) ?? 0) - (orgUses.get(a) ?? 0) ||
  (globalUses.get(b) ?? 0) - (globalUses.get(a) ?? 0)

/** The whole library as the builder offers it before anything is typed. */
export function browseLibrary(
  exercises: MergedExercise[],
  aliases: ExerciseAliasMap,
  order: LibraryOrder,
): LibraryEntry[] {
  return exercises
    .filter((record) => !record.is_archived)
    .map((record) => ({ record, score: canonicalNameScore(record) }))
    .sort(
      (a, b) =>
        compareByUsage(order, a.record.id, b.record.id) ||
        b.score - a.score ||
        a.record.name.localeCompare(b.record.name),
    )
    .map(({ record }) => ({ record, exercise: toLibraryExercise(record, aliases) }))
}

export interface LibraryQuestion {
  search: string
  filters: ExerciseFilters
  quickFilter: QuickFilter | null
}

/** Best matches first; among equally good ones the most used, so that the usual squat comes before a rare one. */
export function searchLibrary(
  library: LibraryEntry[],
  { search, filters, quickFilter }: LibraryQuestion,
  order: LibraryOrder,
  recents: ReadonlySet<string>,
  tagIds: ReadonlyMap<string, string[]>,
): LibraryEntry[] {
  const quick = quickFilter && { favorites: order.favourites, recents }[quickFilter]
  const text = search.trim()
  const found = library.filter(
    ({ record, exercise }) =>
      (!quick || quick.has(record.id)) &&
      matchesExerciseFilters(record, filters, text, { aliases: exercise.aliases, tagIds: tagIds.get(record.id) }),
  )
  if (!text) return found
  const rankOf = ({ exercise }: LibraryEntry): SearchRank =>
    rankExerciseMatch(text, exercise.name, exercise.aliases) ?? WORST_SEARCH_RANK
  return (
    found
      .map((entry) => ({ entry, rank: rankOf(entry) }))
      // Sorting keeps the order of equals, which is by fitting name.
      .sort(
        (a, b) =>
          a.rank.tier - b.rank.tier ||
          compareByUsage(order, a.entry.record.id, b.entry.record.id) ||
          compareSearchRank(a.rank, b.rank),
      )
      .map(({ entry }) => entry)
  )
}
