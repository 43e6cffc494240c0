import type { ImportJob, ImportMapping, ImportPreview } from '@/lib/import/jobs/records'
import type { Caller } from '../../access'
import { users } from '../../accounts'
import { Refusal } from '../../errors'
import { asyncJob, type JobContext } from '../../jobs'
import { type Advice, askForAdvice } from './advice'
import { analyse, CLIENT_FIELDS } from './analyse'
import type { SheetCells } from './analysis/tables'
import { planImport } from './plan'
import { previewOf } from './preview'
import { readUpload } from './reading'
import { type ImportRow, imports, readFiles } from './records'
import { situationOf } from './situation'
import { type Steps, withPauses } from './steps'

const WAITING: ImportJob['status'][] = ['pending', 'extracting', 'analyzing']

/** Reads and analyses what was uploaded. After a restart it takes up what was under way. */
export const analyseImports = asyncJob<ImportRow>({
  name: 'Data imports',
  everySeconds: 2,
  due: ({ store }) => WAITING.flatMap((status) => store.list(imports, { status }, { order: 'created_at' })),
  each: readAndAnalyse,
})

async function readAndAnalyse({ store, files, now }: JobContext, { id }: ImportRow) {
  /** A coach may cancel or delete the import at any moment: then nothing more becomes of it. */
  const goOn = (changes: Partial<ImportRow>) =>
    store.transaction(() => {
      const job = store.get(imports, id)
      return job && WAITING.includes(job.status) ? store.update(imports, id, changes) : null
    })
  const job = goOn({ status: 'extracting', stage_detail: null })
  if (!job) return
  try {
    const sheets = store.get(readFiles, id)?.sheets ?? (await readUpload(files.pathOf(job), job.original_filename))
    if (
      !goOn({
        status: 'analyzing',
        stage_detail: `Looking through ${sheets.length === 1 ? 'one sheet' : `${sheets.length} sheets`}`,
      })
    )
      return
    const caller: Caller & { now: Date } = { store, user: store.get(users, job.created_by) ?? null, now }
    const advice = await askForAdvice(caller, sheets, situationOf(caller, job))
    const found = await withPauses(propose(caller, job, sheets, advice))
    store.transaction(() => {
      if (goOn({ status: 'ready_for_review', stage_detail: null, ...found }))
        store.put(readFiles, { id, org_id: job.org_id, sheets })
    })
  } catch (error) {
    if (!(error instanceof Refusal)) console.error(error)
    const message = error instanceof Refusal ? error.message : 'This file could not be analysed.'
    goOn({ status: 'failed', stage_detail: null, error: message })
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
  const mapping = analyse(sheets, situation, advice)
  yield
  const plan = yield* planImport(sheets, mapping, situation, true)
  yield
  return { mapping: plan.mapping, preview: yield* previewOf(plan, situation) }
}

/** The import as its pages show it, with what a column can be mapped to. */
export function presentImport(caller: Caller & { now: Date }, job: ImportRow) {
  const { created_by: _, disk_name: __, context: ___, ...shown } = job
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
