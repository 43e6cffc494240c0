import { type ClientRow, clients, memberships } from '../../accounts'
import type { Call } from '../../app'
import { type Upload, uploads } from '../../files'

// Records name a file by its storage path ("chat/<24 hexadecimal digits>.png") or by its public URL.
const STORED_FILE = /[a-z]+\/[0-9a-f]{24}(?:\.[a-z0-9]+)?|\/api\/files\/[\w-]{32}/g
const HEX = '[0-9a-f]'
const GLOBS = [`*/${HEX.repeat(24)}*`, '*/api/files/*']

/** Removes a client with everything they ever logged, wrote or were given, and their files. */
export function eraseClient(call: Call, client: ClientRow) {
  const { store } = call
  store.remove(clients, client.id)
  const removed = store.removeAllOf(client)
  for (const member of store.list(memberships, { org_id: client.org_id })) {
    if (!member.assigned_client_ids?.includes(client.id)) continue
    const assigned_client_ids = member.assigned_client_ids.filter((id) => id !== client.id)
    store.update(memberships, member.id, { assigned_client_ids })
  }
  for (const upload of filesOnlyIn(call, [JSON.stringify(client), ...removed], client.org_id)) {
    call.files.remove(store, upload)
  }
}

/** The files that these texts name and no record that is left. A message to many clients shares one file. */
function filesOnlyIn({ store }: Call, texts: string[], orgId: string): Upload[] {
  const named = new Set(texts.flatMap((text) => text.match(STORED_FILE) ?? []))
  if (named.size === 0) return []
  for (const text of GLOBS.flatMap((glob) => store.textsLike(glob))) {
    // The table of uploads names each of them.
    if (text.includes('"disk_name"')) continue
    for (const name of text.match(STORED_FILE) ?? []) named.delete(name)
  }
  return [...named].flatMap((name) => {
    const upload = name.startsWith('/api/files/')
      ? store.first(uploads, { public_key: name.slice('/api/files/'.length) })
      : store.get(uploads, name)
    return upload?.org_id === orgId ? upload : []
  })
}
