import type { Store } from '../../store'
import { type ImportRow, type JournalRow, type JournalStep, journal, type Written } from './records'
import type { Steps } from './steps'

/*
 * What an import has written is noted in the same transaction: part by part while it is being written, and in one record
 * once it is done.
 */

const partsOf = (store: Store, { id, org_id }: ImportRow) =>
  store
    .idsOf(journal, { org_id })
    .filter((part) => part.startsWith(`${id}-`))
    .toSorted((a, b) => Number(a.slice(id.length + 1)) - Number(b.slice(id.length + 1)))

/** Notes one transaction: its steps, unless the journal is closed, and the numbers of its writes. */
export function notePart(store: Store, { id, org_id }: ImportRow, steps: JournalStep[], before: number) {
  const written: Written[] = [[before, store.revision]]
  const whole = store.get(journal, id)
  if (whole) store.update(journal, id, { written: [...writtenIn(store, whole), ...written] })
  else if (steps.length > 0 || store.revision > before)
    store.insert(journal, { id: `${id}-${before}`, org_id, steps, written })
}

/** A new record, whose moment comes after those of all that was made: many of them run ahead of the clock. */
export function closeJournal(store: Store, job: ImportRow, steps: JournalStep[]) {
  const { written } = journalOf(store, job)
  clearJournal(store, job)
  store.insert(journal, { id: job.id, org_id: job.org_id, steps, written })
}

export function journalOf(store: Store, job: ImportRow): Required<Pick<JournalRow, 'steps' | 'written'>> {
  const whole = store.get(journal, job.id)
  const parts = whole ? [whole] : partsOf(store, job).map((id) => store.must(journal, id))
  return {
    steps: parts.flatMap(({ steps }) => steps),
    written: parts.flatMap((part) => writtenIn(store, part)),
  }
}

/** Earlier imports noted no numbers: theirs are all up to the moment at which they ended. */
const writtenIn = (store: Store, { written, created_at }: JournalRow): Written[] =>
  written ?? [[0, store.revisionAt(new Date(created_at!)) + 1000]]

export function clearJournal(store: Store, job: ImportRow) {
  for (const id of [job.id, ...partsOf(store, job)]) store.remove(journal, id)
}

/** Clients whom an import or an undo has changed: when they had last changed before, and when now. */
export type Changed = Map<string, { before?: string; at?: string }>

/** So that the import that has made them still finds them as imports have left them. */
export function* noteForMakers(store: Store, org_id: string, changed: Changed): Steps<void> {
  if (changed.size === 0) return
  const isAsLeft = (step: JournalStep) => step.kind === 'made' && changed.get(step.id)?.before === step.at
  for (const id of store.idsOf(journal, { org_id })) {
    yield
    const entry = store.get(journal, id)
    if (!entry?.steps.some(isAsLeft)) continue
    const steps = entry.steps.map((step) =>
      step.kind === 'made' && isAsLeft(step) ? { ...step, at: changed.get(step.id)!.at ?? '' } : step,
    )
    store.put(journal, { ...entry, steps })
  }
}
