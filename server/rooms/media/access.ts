import { type Caller, clientsSeen, reachable } from '../../access'
import { clients, PLATFORM_ORG_ID } from '../../accounts'
import { notFound } from '../../errors'
import { recordsNaming, type Upload, uploads } from '../../files'
import type { Mention, Store } from '../../store'
import { collections } from '../../store/collection'
import { contentFiles } from '../content/records'

/**
 * The stored file at this path, when the caller may reach it. A file belongs to the clients whose records name it, so
 * a room has nothing to declare. A file of the content library stays the whole team's, whoever it was sent to.
 */
export function reachableUpload(caller: Caller, path: string): Upload {
  const upload = reachable(caller, uploads, path, undefined, true)
  const seen = upload.org_id === PLATFORM_ORG_ID ? null : clientsSeen(caller, upload.org_id)
  if (!seen || isInLibrary(caller.store, upload)) return upload
  const owners = recordsNaming(caller.store, upload).flatMap((record) => clientBehind(caller.store, record) ?? [])
  if (owners.some((clientId) => !seen.has(clientId))) throw notFound('File')
  return upload
}

export const isInLibrary = (store: Store, upload: Upload) =>
  store.count(contentFiles, { org_id: upload.org_id, storage_path: upload.id }) > 0

/** A coach's message, for one, names no client, but the conversation that it lies in does. */
function clientBehind(store: Store, { kind, id, client, parent }: Mention): string | undefined {
  if (kind === clients.name) return id
  if (client || !parent) return client ?? undefined
  for (const of of collections.values()) {
    const clientId = of.client && store.get(of, parent)?.[of.client]
    if (clientId) return clientId
  }
}
