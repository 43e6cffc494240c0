import type { PushKind } from '@/lib/core/push/records'
import type { Right } from '@/lib/core/roles'
import { permissionsOf, seesClient } from '../../../access'
import { type ClientRow, memberships } from '../../../accounts'
import { receivesPush } from '../../../push'
import type { Store } from '../../../store'
import { isSuspended } from '../../../workspaces'

/** The coaches who may see a client and want to hear of this kind. */
export function readersOf(store: Store, client: ClientRow, kind: PushKind, right?: Right): string[] {
  if (client.status === 'archived' || isSuspended(store, client.org_id)) return []
  return store
    .list(memberships, { org_id: client.org_id })
    .filter((member) => seesClient(member, client) && (!right || permissionsOf(member)[right]))
    .filter((member) => receivesPush(store, member.user_id, kind))
    .map((member) => member.user_id)
}
