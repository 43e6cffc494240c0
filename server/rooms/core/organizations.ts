/*
 * Lets signed-in users list the workspaces they belong to, open a new one, and ask for their
 * permissions and assigned clients in one of them. Membership rows link a user to a workspace: the
 * list starts from them, and both questions about a single workspace are refused without one.
 */
import { z } from 'zod'
import { coachMemberships, memberOf, permissionsOf, signedIn } from '../../access'
import { memberships, organizations, PLATFORM_ORG_ID } from '../../accounts'
import { route } from '../../app'
import { forbidden } from '../../errors'
import { takeBackAllEarlier } from '../../idempotency'
import { openWorkspace, refuseIfSuspended } from '../../workspaces'

route('GET', '/organizations', (call) => {
  const user = signedIn(call)
  return call.store.list(memberships, { user_id: user.id }).flatMap((member) => {
    // A membership whose organization can't be found is left out: `flatMap` drops the empty array.
    const organization = call.store.get(organizations, member.org_id)
    if (!organization) return []
    return {
      ...organization,
      role: member.role,
      membership_id: member.id,
      membership_created_at: member.created_at,
    }
  })
})

route('POST', '/organizations', 'self', (call) => {
  const user = signedIn(call)
  const { name } = z.object({ name: z.string().trim().min(1).max(200) }).parse(call.body)
  // Otherwise whoever is suspended would simply go on in a new workspace.
  for (const { id } of call.store.list(organizations, { owner_user_id: user.id })) refuseIfSuspended(call.store, id)
  takeBackAllEarlier(call)
  return openWorkspace(call.store, { name, owner_user_id: user.id })
})

route('GET', '/organizations/:id/permissions', (call) => {
  const user = signedIn(call)
  // Outside the platform's organization the row must match both the user and the organization, so
  // nobody reads another member's permissions here.
  const member =
    call.params.id === PLATFORM_ORG_ID
      ? memberOf(call, PLATFORM_ORG_ID)
      : call.store.first(memberships, { user_id: user.id, org_id: call.params.id })
  if (!member) throw forbidden('You are not a member of this organization.')
  return { permissions: permissionsOf(member) }
})

route('GET', '/organizations/:id/assigned-clients', (call) => {
  const member = coachMemberships(call).find((one) => one.org_id === call.params.id)
  if (!member) throw forbidden('You are not a member of this organization.')
  // A member without a stored assignment gets an empty list, so callers can't tell "never set"
  // from "none assigned".
  return { client_ids: member.assigned_client_ids ?? [] }
})
