import { rmSync } from 'node:fs'
import { groupBy } from '@/lib/base/objects'
import { type ClientRow, clients } from '../../accounts'
import type { Call } from '../../app'
import { cachedByOwner, cachedOfAll } from '../../cache'
import { kept } from '../../undo'
import { plainName } from './names'
import { removeCells } from './reading'
import { type ImportRow, imports, journal } from './records'

export function removeImport({ store, files }: Pick<Call, 'store' | 'files'>, job: ImportRow) {
  store.remove(imports, job.id)
  removeCells(store, job.id)
  store.remove(journal, job.id)
  store.afterCommit(() => rmSync(files.pathOf(job), { force: true }))
}

/** Whom each import is about, as long as that is one person: a client's id, or the name in the file. */
const subjects = cachedOfAll(imports, ({ org_id, context, preview, mapping, status, result }) => {
  // One that is being written, or taken back, still needs its file.
  if (!preview || (status === 'importing' && !result)) return { org_id, people: [] }
  const found = preview.clients_found ?? []
  const people = found.slice(0, 50).map(({ label, client_id }) => {
    const chosen = mapping?.client_resolutions?.[label]
    return (chosen?.action === 'match' ? chosen.client_id : client_id) ?? plainName(label)
  })
  if (context.client_name) people.push(plainName(context.client_name))
  return { org_id, people: [...new Set(people)].slice(0, 3) }
})

/** By practice, the deletions of imports that can still be undone. Cached: undoing an import asks for thousands of clients. */
const deletedImports = cachedByOwner((store, orgIds) =>
  groupBy(store.pick(kept, { org_id: orgIds, kind: imports.name }, ['org_id', 'deleted_id']), ({ org_id }) => org_id),
)

/** After a client was deleted: imports that can still be brought back, and the files that held their data alone. One with other people in it stays the coach's. */
export function removeImportsOf(call: Pick<Call, 'store' | 'files'>, client: ClientRow) {
  const { store } = call
  for (const { deleted_id } of deletedImports(store, [client.org_id])(client.org_id) ?? [])
    store.removeWhere(kept, { deleted_id })
  const name = plainName(client.full_name)
  const isTheirs = (person: string) => person === client.id || person === name
  const about = [...subjects(store)].filter(
    ([, { org_id, people }]) => org_id === client.org_id && people.length > 0 && people.every(isTheirs),
  )
  if (about.length === 0) return
  const others = store.pick(clients, { org_id: client.org_id }, ['full_name'])
  if (others.some((one) => plainName(one.full_name) === name)) return
  for (const [id] of about) removeImport(call, store.must(imports, id))
}
