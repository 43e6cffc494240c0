import { type ClientRow, clients, memberships } from '../../accounts'
import type { Call } from '../../app'
import { forgetToldOf } from '../assistant/records'
import { removeFromGroupChats } from '../chat/deliver'
import { removeFromGroups } from '../groups/members'
import { removeImportsOf } from '../import/removal'

/** Removes a client with everything they ever logged, wrote or were given, and their files. */
export function eraseClient(call: Call, client: ClientRow) {
  const { store } = call
  removeFromGroups(store, client)
  removeFromGroupChats(store, client)
  forgetToldOf(store, client)
  store.remove(clients, client.id)
  const removed = store.removeAllOf(client)
  removeImportsOf(call, client)
  for (const member of store.list(memberships, { org_id: client.org_id })) {
    if (!member.assigned_client_ids?.includes(client.id)) continue
    const assigned_client_ids = member.assigned_client_ids.filter((id) => id !== client.id)
    store.update(memberships, member.id, { assigned_client_ids })
  }
  call.files.removeUnused(store, client.org_id, [JSON.stringify(client), ...removed])
}
