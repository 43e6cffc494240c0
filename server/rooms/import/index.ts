/*
 * Answers the requests around data imports: upload, list, preview, confirm, cancel, retry, undo
 * and delete. The status of an import's row ties them to the background analysis: an upload is
 * stored as pending, the analysis brings it to ready_for_review, and confirming is possible only
 * from there. Handlers that depend on the status read the row afresh and refuse with a conflict
 * when it no longer fits. Planning, writing and taking back happen in the imported modules; here
 * it is decided who may ask for them and when.
 */
import { setTimeout } from 'node:timers/promises'
import { z } from 'zod'
import type { ImportStatus } from '@/lib/import/jobs/records'
import { importFileProblem, MAX_IMPORT_FILE_MB } from '@/lib/import/jobs/records'
import { memberOf, permissionsOf, reachable } from '../../access'
import { asyncRoute, type Call, route } from '../../app'
import { allowBody } from '../../body'
import { conflict, invalid, notFound, Refusal, writeIfRoom } from '../../errors'
import { organisationAsked } from '../../resource'
import { deleteUndoably } from '../../undo'
import { confirmImport, planAsked, takeBackImport } from './confirm'
import { analyseImports, presentImport } from './job'
import { previewOf } from './preview'
import { type ImportRow, imports } from './records'
import { removeImport } from './removal'
import { withPauses } from './steps'

/**
 * Lengths count after trimming for the two texts, but not for the entries of contains. A form
 * field that was not sent arrives as undefined and takes its default.
 */
const context = z.object({
  contains: z.array(z.string().max(200)).max(20).default([]),
  client_name: z.string().trim().max(200).default(''),
  notes: z.string().trim().max(5000).default(''),
})

route('GET', '/imports', (call) => {
  const org_id = organisationAsked(call, 'can_manage_clients')
  const seesAll = !permissionsOf(memberOf(call, org_id)).restrict_to_assigned_clients
  return call.store
    .list(imports, { org_id }, { order: '-created_at', limit: 200, without: ['mapping', 'preview', 'result'] })
    .filter((job) => seesAll || job.created_by === call.user?.id)
    .map(presentShort)
})

/**
 * Whatever is not named here goes out to the browser, so a new internal column of ImportRow has to
 * be added to this list.
 */
const presentShort = ({
  created_by: _,
  disk_name: __,
  context: ___,
  tries: ____,
  ...job
}: Omit<ImportRow, 'mapping' | 'preview' | 'result'>) => job

asyncRoute('POST', '/imports', 'can_manage_clients', (call) =>
  call.files.receive(call, MAX_IMPORT_FILE_MB * 1024 * 1024, ({ fields, lists, file }) => {
    const org_id = String(fields.org_id ?? '')
    memberOf(call, org_id)
    if (!file) throw invalid('file', 'Choose a file to upload.')
    const problem = importFileProblem(file)
    if (problem) throw invalid('file', problem)
    const asked = context.parse({
      contains: lists['context[contains][]'],
      client_name: fields['context[client_name]'],
      notes: fields['context[notes]'],
    })
    // The held file and its row are written together or not at all.
    const job = call.store.transaction(() => {
      call.files.hold(call.store, file)
      return call.store.insert(imports, {
        org_id,
        created_by: call.user!.id,
        original_filename: file.name,
        file_size: file.size,
        disk_name: file.disk_name,
        context: asked,
        status: 'pending',
      })
    })
    // Not awaited: the answer goes out while the import is still pending. It comes after the
    // transaction, so the analysis finds the row.
    void analyseImports(call)
    return presentImport(call, job)
  }),
)

/** A restricted member sees only what they uploaded themselves. */
function importAsked(call: Call): ImportRow {
  const job = reachable(call, imports, call.params.id!, 'can_manage_clients')
  const isRestricted = permissionsOf(memberOf(call, job.org_id)).restrict_to_assigned_clients
  // Not found rather than forbidden, so that the answer does not tell that such an import exists.
  if (isRestricted && job.created_by !== call.user?.id) throw notFound(imports.label)
  return job
}

/** Buttons are pressed twice, and two coaches can look at one import. */
function importIn(call: Call, statuses: ImportStatus[]): ImportRow {
  const job = importAsked(call)
  if (!statuses.includes(job.status))
    throw conflict('This import has moved on in the meantime. Please reload the page.')
  return job
}

route('GET', '/imports/:id', (call) => presentImport(call, importAsked(call)))

route('DELETE', '/imports/:id', 'can_manage_clients', (call) => {
  const job = importAsked(call)
  // An import still being analysed may go: the analysis looks for its row before each change and
  // stops when there is none.
  if (job.status === 'importing')
    throw conflict('This import is still writing its data. Delete it once it is complete.')
  const remove = () => removeImport(call, job)
  // With it goes the journal by which its data can be taken back.
  if (job.status === 'completed') deleteUndoably(call, job, remove)
  else remove()
  return null
})

// Each person in the file is a name there.
for (const path of ['/imports/:id/preview', '/imports/:id/confirm']) allowBody(path, { names: 50_000 })

asyncRoute('POST', '/imports/:id/preview', 'can_manage_clients', async (call) => {
  const job = importIn(call, ['ready_for_review'])
  const { plan, situation } = await withPauses(planAsked(call, job, call.body.mapping))
  return withPauses(previewOf(plan, situation))
})

/** The page of an import that takes longer tells how far it is. */
const ANSWER_AFTER_MS = 10_000

asyncRoute('POST', '/imports/:id/confirm', 'can_manage_clients', async (call) => {
  const { store, body } = call
  const job = importIn(call, ['ready_for_review'])
  const written = confirmImport(call, job, body.mapping)
  // If writing takes 3 seconds, done is the finished row; after 10 seconds it is null and the
  // writing goes on behind the answer. A failure before that is thrown here and reaches the
  // caller. Without ref: false the timer would keep a stopping process alive.
  const done = await Promise.race([written, setTimeout(ANSWER_AFTER_MS, null, { ref: false })])
  if (done) return presentImport(call, done)
  written.catch((error) => {
    console.error(error)
    const message = error instanceof Refusal ? error.message : 'Something went wrong on the server.'
    // Nobody waits for this any more, so that a failure here would end the server: its practice may be gone, the disk full.
    const failed = { status: 'failed', error: `Nothing was imported. ${message}` } as const
    if (store.get(imports, job.id)) writeIfRoom(() => store.update(imports, job.id, failed))
  })
  // Read again, since job dates from before the writing began.
  return presentImport(call, store.must(imports, job.id))
})

// A running analysis is not interrupted; it finds the status cancelled and drops its result.
route('POST', '/imports/:id/cancel', 'can_manage_clients', (call) => {
  const { id } = importIn(call, ['pending', 'extracting', 'analyzing', 'ready_for_review'])
  return presentImport(call, call.store.update(imports, id, { status: 'cancelled', stage_detail: null }))
})

route('POST', '/imports/:id/retry', 'can_manage_clients', (call) => {
  const { id } = importIn(call, ['ready_for_review', 'failed', 'cancelled'])
  const job = call.store.update(imports, id, { status: 'pending', error: null, stage_detail: null })
  // Waits for the commit, or the analysis could look before the row is pending again.
  call.store.afterCommit(() => void analyseImports(call))
  return presentImport(call, job)
})

asyncRoute('POST', '/imports/:id/undo', 'can_manage_clients', async (call) => {
  const job = importIn(call, ['completed'])
  const undone = await takeBackImport(call, job)
  // The spread below carries the old time along, so the new one is set by hand.
  const updated_at = new Date().toISOString()
  // An import about one new client went with them, and stays in the list all the same.
  const done = call.store.put(imports, { ...job, updated_at, status: 'undone', result: { ...job.result!, undone } })
  return presentImport(call, done)
})
