import type { Store } from '../../store'
import { type ImportRow, type JournalRow, type JournalStep, journal } from './records'

/*
 * What an import has written is noted in the same transaction: part by part while it is being written, and in one record
 * once it is done.
 */

const partsOf = (store: Store, { id, org_id }: ImportRow) =>
  store
    .idsOf(journal, { org_id })
    .filter((part) => part.startsWith(`${id}-`))
    .toSorted((a, b) => Number(a.slice(id.length + 1)) - Number(b.slice(id.length + 1)))

/** Notes the steps from a place in the list on. */
export function notePart(store: Store, { id, org_id }: ImportRow, steps: JournalStep[], from: number) {
  if (steps.length > from) store.insert(journal, { id: `${id}-${from}`, org_id, steps: steps.slice(from) })
}

/** A new record, whose moment comes after those of all that was made: many of them run ahead of the clock. */
export function closeJournal(store: Store, job: ImportRow, steps: JournalStep[]) {
  clearJournal(store, job)
  store.insert(journal, { id: job.id, org_id: job.org_id, steps })
}

export function journalOf(store: Store, job: ImportRow): Pick<JournalRow, 'created_at' | 'steps'> {
  const whole = store.get(journal, job.id)
  if (whole) return whole
  const parts = partsOf(store, job).map((id) => store.must(journal, id))
  return { created_at: parts.at(-1)?.created_at, steps: parts.flatMap(({ steps }) => steps) }
}

export function clearJournal(store: Store, job: ImportRow) {
  for (const id of [job.id, ...partsOf(store, job)]) store.remove(journal, id)
}
