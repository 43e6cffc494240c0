import { ROLE_RANK } from '@/lib/core/roles'
import { type Caller, memberOf } from '../../access'
import { forbidden } from '../../errors'

/** Refuses unless the caller may decide how the practice works: owners, admins and coaches, no assistants. */
export function shapePractice(caller: Caller, orgId: string) {
  if (ROLE_RANK[memberOf(caller, orgId).role] < ROLE_RANK.coach) throw forbidden()
}
