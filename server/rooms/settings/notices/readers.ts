import type { PushKind } from '@/lib/core/push/records'
import { type ClientRow, type Membership, memberships } from '../../../accounts'
import { hearsOf } from '../../../push'
import type { Store } from '../../../store'

/** The coaches who may see a client and want to hear of this kind, as far as this one is for them. */
export const readersOf = (
  store: Store,
  client: ClientRow,
  kind: PushKind,
  isForThem?: (member: Membership) => boolean,
) =>
  store
    .list(memberships, { org_id: client.org_id })
    .filter((member) => hearsOf(store, member, client, kind) && (!isForThem || isForThem(member)))
    .map((member) => member.user_id)
