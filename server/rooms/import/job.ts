import { groupBy } from '@/lib/base/objects'
import type { ImportJob, ImportMapping, ImportPreview } from '@/lib/import/jobs/records'
import { type Caller, isOnTeam, ownerOf } from '../../access'
import { users } from '../../accounts'
import { forEachStore } from '../../cache'
import { Refusal } from '../../errors'
import { inTurn } from '../../inTurn'
import { asyncJob, type JobContext } from '../../jobs'
import { type Advice, askForAdvice } from './advice'
import { analyse, CLIENT_FIELDS } from './analyse'
import type { SheetCells } from './analysis/tables'
import { planImport } from './plan'
import { previewOf } from './preview'
import { keepCells, keptCells, readUpload, removeCells } from './reading'
import { type ImportRow, imports } from './records'
import { situationOf } from './situation'
import { inParts, type Steps, withPauses } from './steps'

const WAITING: ImportJob['status'][] = ['pending', 'extracting', 'analyzing']

const busyWith = forEachStore(() => new Set<string>())
const twoAtOnce = inTurn(2)

/**
 * Reads and analyses what was uploaded, one file of each practice in turn. After a restart it takes up what was under way.
 * The newest comes first: after an update all that wait for their review are read anew, and somebody waits for this one.
 */
export const analyseImports = asyncJob<ImportRow>({
  name: 'Data imports',
  everySeconds: 2,
  sideBySide: true,
  due: ({ store }) => {
    const waiting = WAITING.flatMap((status) => store.list(imports, { status }, { order: '-created_at' }))
    const busy = busyWith(store)
    return [...groupBy(waiting, (job) => job.org_id)].flatMap(([org_id, [first]]) => (busy.has(org_id) ? [] : first!))
  },
  each: async (context, job) => {
    const busy = busyWith(context.store)
    busy.add(job.org_id)
    try {
      await twoAtOnce(job.org_id, () => readAndAnalyse(context, job))
    } finally {
      busy.delete(job.org_id)
    }
    void analyseImports(context)
  },
})

/** A file during whose analysis the server has ended so often has probably ended it. */
const MOST_TRIES = 2

async function readAndAnalyse({ store, files, now }: JobContext, { id }: ImportRow) {
  /** A coach may cancel or delete the import at any moment: then nothing more becomes of it. */
  const goOn = (changes: Partial<ImportRow>) =>
    store.transaction(() => {
      const job = store.get(imports, id)
      return job && WAITING.includes(job.status) ? store.update(imports, id, changes) : null
    })
  const tries = store.get(imports, id)?.tries ?? 0
  const job = goOn({ status: 'extracting', stage_detail: null, tries: tries + 1 })
  if (!job) return
  try {
    if (tries >= MOST_TRIES) throw new Refusal(422, 'The server stopped twice while it read this file. Split it up.')
    const kept = await withPauses(keptCells(store, id))
    const sheets = kept ?? (await readUpload(files.pathOf(job), job.original_filename))
    const count = sheets.length === 1 ? 'one sheet' : `${sheets.length} sheets`
    if (!goOn({ status: 'analyzing', stage_detail: `Looking through ${count}` })) return
    // The owner takes over the file of somebody who has left the team.
    const isThere = isOnTeam(store, job.org_id, job.created_by)
    const user = isThere ? store.must(users, job.created_by) : ownerOf(store, job.org_id)
    const caller: Caller & { now: Date } = { store, user, now }
    const advice = await askForAdvice(caller, sheets, situationOf(caller, job))
    const found = await withPauses(propose(caller, job, sheets, advice))
    if (!kept && goOn({})) await inParts(store, keepCells(store, job, sheets))
    if (!goOn({ status: 'ready_for_review', stage_detail: null, tries: 0, ...found }) && !store.get(imports, id))
      removeCells(store, id)
  } catch (error) {
    if (!(error instanceof Refusal)) console.error(error)
    const message = error instanceof Refusal ? error.message : 'This file could not be analysed.'
    goOn({ status: 'failed', stage_detail: null, error: message, tries: 0 })
  }
}

interface Proposal {
  mapping: ImportMapping
  preview: ImportPreview
}

/** What the sheets mean, and what importing them would do. */
export function* propose(
  caller: Caller & { now: Date },
  job: ImportRow,
  sheets: SheetCells[],
  advice: Advice | null = null,
): Steps<Proposal> {
  const situation = situationOf(caller, job)
  const mapping = yield* analyse(sheets, situation, advice)
  yield
  const plan = yield* planImport(sheets, mapping, situation, true)
  yield
  return { mapping: plan.mapping, preview: yield* previewOf(plan, situation) }
}

/** The import as its pages show it, with what a column can be mapped to. */
export function presentImport(caller: Caller & { now: Date }, job: ImportRow) {
  const { created_by: _, disk_name: __, context: ___, tries: ____, ...shown } = job
  if (job.status !== 'ready_for_review') return shown
  const { metrics } = situationOf(caller, job)
  return {
    ...shown,
    manifest: {
      catalog: {
        metrics: metrics.map(({ key, name, category }) => ({ key, name, category })),
        client_fields: CLIENT_FIELDS.map(({ field, label }) => ({ field, label })),
      },
    },
  }
}
