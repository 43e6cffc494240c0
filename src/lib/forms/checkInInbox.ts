import { matchesSearch } from '@/lib/base/search'
import type { ListedSubmission } from './records'

/** Check-ins still to answer, and those that were answered or reviewed. */
export type CheckInTab = 'inbox' | 'reviewed'

const HOUR_MS = 3_600_000

/** One day is soon enough, three are too long. */
export function waitingAgeTone(submittedAt: string, now = Date.now()): 'neutral' | 'warning' | 'danger' {
  const hours = (now - Date.parse(submittedAt)) / HOUR_MS
  if (hours > 72) return 'danger'
  return hours > 24 ? 'warning' : 'neutral'
}

/** Those whose client or form is named so. */
export function searchCheckIns(checkIns: ListedSubmission[], search: string): ListedSubmission[] {
  if (!search.trim()) return checkIns
  return checkIns.filter(({ client, form }) => matchesSearch(search, client?.full_name, form?.name))
}

/** What to open when an entry leaves the list: the one that took its place, else the first. */
export function nextAfterRemoval<Item extends { id: string }>(items: readonly Item[], id: string): Item | null {
  const place = items.findIndex((item) => item.id === id)
  const rest = items.filter((item) => item.id !== id)
  return rest[place] ?? rest[0] ?? null
}

export const withNoteLine = (note: string, line: string) => (note.trim() ? `${note.trimEnd()}\n${line}` : line)
