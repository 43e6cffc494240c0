import { clientsSeen, ownerOf } from '../../access'
import type { Call } from '../../app'
import { forEachStore } from '../../cache'
import { conflict } from '../../errors'
import { asyncJob, type JobContext } from '../../jobs'
import { withChoices } from './choices'
import { closeJournal, notePart } from './journal'
import { type ImportPlan, planImport } from './plan'
import { keptCells } from './reading'
import { type ImportRow, imports, type JournalStep, readFiles } from './records'
import { demandRights, type Situation, situationOf } from './situation'
import { inParts, type Steps } from './steps'
import { undoImport } from './undo'
import { writeValues } from './values'
import { writePlan } from './write'

/** What importing would write, with the coach's choices. The preview tells it, the import does it. */
export function* planAsked(
  call: Call,
  job: ImportRow,
  sent: unknown,
): Steps<{ plan: ImportPlan; situation: Situation }> {
  const situation = situationOf(call, job)
  const mapping = withChoices(job.mapping!, sent, situation)
  const sheets = yield* keptCells(call.store, job.id)
  return { situation, plan: yield* planImport(sheets ?? [], mapping, situation) }
}

/** Writes what the coach has confirmed, though many values a little later, and notes in `noted` how to take it back. */
export function* writeImport(call: Call, job: ImportRow, sent: unknown, noted: JournalStep[] = []): Steps<ImportRow> {
  const { store } = call
  const { plan, situation } = yield* planAsked(call, job, sent)
  demandRights(call, job, plan.mapping)
  const { result, values } = yield* writePlan(call, plan, situation, noted)
  const status = yield* writeValues(call, job, values)
  closeJournal(store, job, noted)
  return store.update(imports, job.id, {
    status,
    mapping: plan.mapping,
    result,
    summary_counts: { entries: result.entries_written, clients_created: result.clients_created?.length ?? 0 },
  })
}

/** The imports that are being written or taken back at the moment, or wait for it. */
const underWay = forEachStore(() => new Set<string>())

/** Lets nobody begin with an import a second time meanwhile. */
async function alone<Result>({ store }: Pick<Call, 'store'>, { id }: ImportRow, work: () => Promise<Result>) {
  const busy = underWay(store)
  if (busy.has(id)) throw conflict('This import has moved on in the meantime. Please reload the page.')
  busy.add(id)
  try {
    return await work()
  } finally {
    busy.delete(id)
  }
}

const lastOfPractice = forEachStore(() => new Map<string, Promise<unknown>>())

/**
 * Works in parts, so that nobody else waits. The imports of one practice follow each other: each must find whom and what
 * the one before it has written.
 */
function afterOthers<Result>(
  { store }: Pick<Call, 'store'>,
  { org_id }: ImportRow,
  steps: Steps<Result>,
  save?: (before: number) => void,
): Promise<Result> {
  const last = lastOfPractice(store)
  const before = last.get(org_id)
  const done = (async () => {
    await before
    return inParts(store, steps, save)
  })()
  const ended = done.then(
    () => {},
    () => {},
  )
  last.set(org_id, ended)
  void ended.then(() => last.get(org_id) === ended && last.delete(org_id))
  return done
}

/** Imports all of it or nothing: what was written before a failure is taken back. */
export const confirmImport = (call: Call, job: ImportRow, sent: unknown) =>
  alone(call, job, async () => {
    const { store } = call
    store.update(imports, job.id, { status: 'importing', stage_detail: null, result: null })
    const noted: JournalStep[] = []
    let from = 0
    const save = (before: number) => {
      notePart(store, job, noted.slice(from), before)
      from = noted.length
    }
    try {
      return await afterOthers(call, job, writeImport(call, job, sent, noted), save)
    } catch (error) {
      await takeBack(call, job)
      throw error
    }
  })

/** Takes back an import that was broken off, and lets the coach confirm it anew. */
async function takeBack(context: JobContext, job: ImportRow) {
  const { store } = context
  await afterOthers(context, job, undoImport(asOwner(context, job), job))
  // After an update nothing is kept of what was read.
  const status = store.count(readFiles, { id: job.id }) > 0 ? 'ready_for_review' : 'pending'
  if (store.get(imports, job.id)) store.update(imports, job.id, { status })
}

/** What the caller may do and see is judged once: half of it would stay if they left the team meanwhile. */
export function takeBackImport(call: Call, job: ImportRow) {
  demandRights(call, job, job.mapping!, 'remove')
  const seen = clientsSeen(call, job.org_id)
  return alone(call, job, () => afterOthers(call, job, undoImport(asOwner(call, job), job, seen)))
}

/** The server may end in the middle of an import. */
export const takeBackBrokenOff = asyncJob<ImportRow>({
  name: 'Broken off data imports',
  everySeconds: 10,
  due: ({ store }) =>
    store.list(imports, { status: 'importing' }).filter(({ id, result }) => !result && !underWay(store).has(id)),
  each: (context, job) => alone(context, job, () => takeBack(context, job)),
})

/** Whoever confirmed the import may have left the team since, or lost the right to delete what it has made. */
const asOwner = ({ store, files, now }: JobContext, { org_id }: ImportRow): Call => ({
  ...{ store, files, now, user: ownerOf(store, org_id), remoteAddress: '', origin: '' },
  ...{ params: {}, query: {}, body: {}, undeclared: new Set(), request: new Request('http://within') },
})
