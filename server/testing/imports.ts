import { readCells } from '@/lib/import/cells'
import { initialResolutions } from '@/lib/import/jobs/mapping'
import type { ImportJob, ImportMapping } from '@/lib/import/jobs/records'
import { users } from '../accounts'
import { tablesApart } from '../rooms/import/analysis/layout'
import { propose } from '../rooms/import/job'
import { type ImportContext, imports, readFiles } from '../rooms/import/records'
import { atOnce } from '../rooms/import/steps'
import { metricEntries } from '../rooms/metrics/entries'
import type { practice } from '../testing'

/** As the review form sends it when nothing was changed. */
export const asShown = ({ mapping, preview }: Pick<ImportJob, 'mapping' | 'preview'>): ImportMapping => ({
  ...mapping!,
  client_resolutions: initialResolutions(mapping!, preview),
})

/** A coach's hands on the import: a file is reviewed without the wait for the thread that reads it, then confirmed. */
export function importer({ store, owner, orgId, server }: ReturnType<typeof practice>) {
  async function review(name: string, file: string | Uint8Array, about: Partial<ImportContext> = {}) {
    const bytes = typeof file === 'string' ? new TextEncoder().encode(file) : file
    const sheets = (await readCells(bytes, name)).flatMap(tablesApart)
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
    const found = atOnce(propose(caller, job, sheets))
    store.put(readFiles, { id: job.id, org_id: orgId, sheets })
    return store.update(imports, job.id, { status: 'ready_for_review', ...found }) as ImportJob
  }
  const confirm = async (job: ImportJob, mapping = asShown(job)): Promise<ImportJob> =>
    (await owner.post(`/imports/${job.id}/confirm`, { mapping })).data
  /** What is recorded, by metric and day. */
  const values = (client_id?: string) =>
    Object.fromEntries(
      store
        .list(metricEntries, client_id ? { client_id } : {}, { order: 'recorded_date' })
        .map((entry) => [`${entry.metric_key} ${entry.recorded_date}`, entry.value]),
    )
  return { review, confirm, values }
}
