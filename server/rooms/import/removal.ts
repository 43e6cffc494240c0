import { rmSync } from 'node:fs'
import { type ClientRow, clients } from '../../accounts'
import type { Call } from '../../app'
import { plainName } from './people'
import { type ImportRow, imports, journal, readFiles } from './records'

export function removeImport({ store, files }: Pick<Call, 'store' | 'files'>, job: ImportRow) {
  store.remove(imports, job.id)
  store.remove(readFiles, job.id)
  store.remove(journal, job.id)
  store.afterCommit(() => rmSync(files.pathOf(job), { force: true }))
}

/** After a client was deleted: the files that held their data alone. One with other people in it stays the coach's. */
export function removeImportsOf(call: Pick<Call, 'store' | 'files'>, client: ClientRow) {
  const { store } = call
  const name = plainName(client.full_name)
  const namesakes = store.list(clients, { org_id: client.org_id }).filter((one) => plainName(one.full_name) === name)
  if (namesakes.length > 0) return
  for (const job of store.list(imports, { org_id: client.org_id })) {
    const people = new Set(peopleIn(job, client).map(plainName))
    if (people.size === 1 && people.has(name)) removeImport(call, job)
  }
}

/** Names as the file writes them; whoever turned out to be this client by their full name. None while it isn't read. */
function peopleIn({ context, preview, mapping }: ImportRow, client: ClientRow): string[] {
  if (!preview) return []
  const found = (preview.clients_found ?? []).map(({ label, client_id }) => {
    const chosen = mapping?.client_resolutions?.[label]
    const id = chosen?.action === 'match' ? chosen.client_id : client_id
    return id === client.id ? client.full_name : label
  })
  return [...found, ...(context.client_name ? [context.client_name] : [])]
}
