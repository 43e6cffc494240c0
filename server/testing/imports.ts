/*
 * Takes an import through its steps for tests: `review` reads a file, stores a job with its
 * proposal and the sheets that were read, and `confirm` sends the mapping to the server as the
 * practice's owner. Between the two, `review` weighs the filled cells against what the proposal
 * uses or gives a reason for, and throws if the sums differ. All of it works on the store of the
 * practice passed in, where `values` then reads the outcome.
 */
import { isFilled } from '@/lib/import/cells'
import { initialResolutions } from '@/lib/import/jobs/mapping'
import type { ImportJob, ImportMapping } from '@/lib/import/jobs/records'
import { users } from '../accounts'
import type { Advice } from '../rooms/import/advice'
import { columnAt, type SheetTable } from '../rooms/import/analysis/tables'
import { propose } from '../rooms/import/job'
import readSheets from '../rooms/import/readingTask'
import { type ImportContext, imports, readFiles } from '../rooms/import/records'
import { situationOf } from '../rooms/import/situation'
import { atOnce } from '../rooms/import/steps'
import { tableOf } from '../rooms/import/whose'
import { metricEntries } from '../rooms/metrics/entries'
import type { practice } from '../testing'

/** As the review form sends it when nothing was changed. */
export const asShown = ({ mapping, preview }: Pick<ImportJob, 'mapping' | 'preview'>): ImportMapping => ({
  ...mapping!,
  client_resolutions: initialResolutions(mapping!, preview),
})

/** Every filled cell of a table is imported, or named with the reason: what this doesn't find is lost without a word. */
function expectAllNamed(
  { mapping, preview }: Pick<ImportJob, 'mapping' | 'preview'>,
  tableAt: (sheet: number) => SheetTable,
) {
  // Other targets aren't counted. Without a table of these two kinds there is nothing to check.
  const tables = mapping!.sheets.filter(
    ({ action, target }) => action === 'import' && (target === 'metric_entries' || target === 'clients'),
  )
  const [sheet, ...others] = tables
  const { issues = [], column_issues = [], stats = [] } = preview!
  // Rows are named without their sheet, and only the first of them.
  if (!sheet || others.length > 0 || issues.length >= 50) return
  const { rows, roles, headers } = tableAt(sheet.sheet_index)
  // An issue without a column concerns its whole row, so none of that row's cells are counted.
  const lost = new Set(issues.flatMap(({ row, column }) => (column ? [] : row)))
  /** Days and names say of what the others are. */
  const read = new Set(sheet.columns!.flatMap(({ column, left_out }) => (left_out === 0 ? columnAt(column) : [])))
  // Compared with `undefined` because 0 is a valid position, that of the first column.
  if (roles.client !== undefined && !headers[roles.client]) read.add(roles.client)
  const filled = rows
    .filter(({ number }) => !lost.has(number))
    .flatMap(({ cells }) => cells.filter((cell, at) => isFilled(cell) && !read.has(at)))
  // A column issue stands for `count` cells, any other issue with a column for one.
  const named = column_issues.reduce((sum, { count }) => sum + count, 0) + issues.filter(({ column }) => column).length
  const used = stats.find(({ sheet_index }) => sheet_index === sheet.sheet_index)!.cells_used!
  const isKept = ({ value, checked }: { value: string; checked?: boolean }) => value.startsWith('form-') && checked
  const hasForm = preview!.questions!.some(({ options = [] }) => options.some(isKept))
  // One column issue may name several columns, joined by commas.
  const isNamed = ({ column }: { column: string }) =>
    column_issues.some((one) => one.column.split(', ').includes(column))
  // Columns without a target count as answers only if a form option is checked. Those already
  // named in a column issue are left out, or their cells would be counted twice.
  const inForm = sheet.columns!.filter((column) => hasForm && !column.target && !isNamed(column))
  const answers = inForm.reduce((sum, { left_out = 0 }) => sum + left_out, 0)
  // With 10 filled cells, 7 used, 2 named and 1 answer balance; without that answer it throws. A
  // cell counted twice throws as well.
  if (used + named + answers !== filled.length)
    throw new Error(`Of ${filled.length} filled cells ${used} are imported and ${named} named with a reason.`)
}

/** A coach's hands on the import: a file is reviewed without the wait for the thread that reads it, then confirmed. */
export function importer({ store, owner, orgId, server }: ReturnType<typeof practice>) {
  async function review(
    name: string,
    file: string | Uint8Array,
    about: Partial<ImportContext> = {},
    advice: Advice | null = null,
  ) {
    const bytes = typeof file === 'string' ? new TextEncoder().encode(file) : file
    const sheets = await readSheets({ bytes, name })
    // Stored before the proposal is made, since `propose` and `situationOf` both take the job.
    const job = store.insert(imports, {
      org_id: orgId,
      created_by: owner.user!.id,
      original_filename: name,
      file_size: 1,
      disk_name: 'none',
      context: { contains: [], client_name: '', notes: '', ...about },
      status: 'pending',
    })
    const caller = { store, user: store.must(users, owner.user!.id), now: server.now() }
    const found = atOnce(propose(caller, job, sheets, advice))
    const situation = situationOf(caller, job)
    // Stands before the writes below, so a lost cell leaves the job pending and the sheets
    // unsaved.
    expectAllNamed(found, (at) => tableOf(sheets[at]!, situation)!)
    // The sheets share the job's id, which ties the two records together.
    store.put(readFiles, { id: job.id, org_id: orgId, sheets })
    return store.update(imports, job.id, { status: 'ready_for_review', ...found }) as ImportJob
  }
  // Needs a job that `review` returned, because the default mapping is built from its proposal.
  // The status of the reply isn't checked here, so a refusal shows only in what is returned.
  const confirm = async (job: ImportJob, mapping = asShown(job)): Promise<ImportJob> =>
    (await owner.post(`/imports/${job.id}/confirm`, { mapping })).data
  /** What is recorded, by metric and day. */
  const values = (client_id?: string) =>
    Object.fromEntries(
      store
        .list(metricEntries, client_id ? { client_id } : {}, { order: 'recorded_date' })
        .map((entry) => [`${entry.metric_key} ${entry.recorded_date}`, entry.value]),
    )
  // In `values`, two entries for the same metric and day share a key, and the later one in the
  // list wins.
  return { review, confirm, values }
}
