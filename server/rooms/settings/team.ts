import { z } from 'zod'
import { changesSince } from '@/lib/base/objects'
import {
  overridesOf,
  TEAM_PERMISSIONS,
  type TeamMember,
  type TeamPermissionKey,
  type TeamPermissions,
} from '@/lib/settings/team/permissions'
import { memberOf, signedIn } from '../../access'
import { clients, type Membership, memberships, users } from '../../accounts'
import { type Call, route } from '../../app'
import type { AuditDetails } from '../../auditLog'
import { forbidden, notFound } from '../../errors'
import { idList } from '../../fields'
import { organisationAsked } from '../../resource'
import { chatsClosedTo, openConversations } from '../chat/conversations'
import { withdrawInvitations } from './invitations'

function withProfile({ store }: Call, { id, user_id, role, created_at = '' }: Membership): TeamMember {
  const user = store.get(users, user_id)
  return { id, user_id, role, created_at, profile: user && { id: user.id, name: user.name, email: user.email } }
}

/** Refuses everybody but the owner, who alone decides about the team. */
function requireOwner(call: Call, orgId: string) {
  if (memberOf(call, orgId).role !== 'owner') throw forbidden('Only the owner can do this.')
}

/** The member that the owner may change: anybody of the team but an owner. Accounts of clients are no part of it. */
function changeable(call: Call, member: Membership | undefined): Membership {
  if (!member || member.role === 'client') throw notFound('Member')
  requireOwner(call, member.org_id)
  if (member.role === 'owner') throw forbidden('The owner cannot be changed here.')
  return member
}

/** By the membership's id, as far as the caller works in its organisation. */
function memberAsked(call: Call): Membership {
  const member = call.store.get(memberships, call.params.id!)
  const isColleague = member && call.store.count(memberships, { org_id: member.org_id, user_id: signedIn(call).id }) > 0
  return changeable(call, isColleague ? member : undefined)
}

/** For the audit log: whose membership, rights or clients it was, and what became of them. */
function tellAbout(call: Call, { org_id, user_id }: Membership, action: string, change: Partial<AuditDetails> = {}) {
  const meta = { member: call.store.get(users, user_id)?.name }
  call.event = { action: `team.${action}`, entity_type: 'member', entity_id: user_id, org_id, meta, ...change }
}

function changeMember(call: Call, before: Membership, changes: Partial<Membership>) {
  const after = call.store.update(memberships, before.id, changes)
  openConversations(call.store, before, after)
  return after
}

const memberByUser = ({ store }: Call, org_id: string, user_id: string) => store.first(memberships, { org_id, user_id })

route('GET', '/team/memberships', (call) =>
  call.store
    .list(memberships, { org_id: organisationAsked(call) })
    .filter(({ role }) => role !== 'client')
    .map((member) => withProfile(call, member)),
)

route('PATCH', '/team/memberships/:id', 'admin', (call) => {
  const member = memberAsked(call)
  const { role } = z.object({ role: z.enum(['admin', 'coach', 'assistant']) }).parse(call.body)
  tellAbout(call, member, 'memberships.update', { before: { role: member.role }, after: { role } })
  return withProfile(call, call.store.update(memberships, member.id, { role }))
})

route('DELETE', '/team/memberships/:id', 'admin', (call) => {
  const member = memberAsked(call)
  const email = call.store.get(users, member.user_id)?.email
  if (email) withdrawInvitations(call.store, member.org_id, email)
  call.store.remove(memberships, member.id)
  tellAbout(call, member, 'memberships.delete', { before: { role: member.role }, after: { role: null } })
  return null
})

const permissionRecord = ({ permissions = {} }: Membership): TeamPermissions => ({
  ...overridesOf(permissions),
  restrict_to_assigned_clients: permissions.restrict_to_assigned_clients ?? false,
})

/** Whose rights or clients are asked for. Everybody may read their own; those of others only the owner and admins. */
function memberRead(call: Call, userId: string | undefined): Membership {
  const orgId = organisationAsked(call)
  if (userId !== signedIn(call).id) memberOf(call, orgId, 'admin')
  const member = userId && memberByUser(call, orgId, userId)
  if (!member) throw notFound('Member')
  return member
}

route('GET', '/team/permissions', (call) => permissionRecord(memberRead(call, call.query.user_id)))

const override = z.boolean().nullish()
const permissionsForm = z.object({
  org_id: z.string(),
  user_id: z.string(),
  ...(Object.fromEntries(TEAM_PERMISSIONS.map(({ key }) => [key, override])) as Record<
    TeamPermissionKey,
    typeof override
  >),
  restrict_to_assigned_clients: z.boolean().optional(),
})

route('PUT', '/team/permissions', 'admin', (call) => {
  const { org_id, user_id, ...changes } = permissionsForm.parse(call.body)
  requireOwner(call, org_id)
  const member = changeable(call, memberByUser(call, org_id, user_id))
  // Rights that are given elsewhere, such as seeing payments, stay.
  const permissions = { ...member.permissions, ...changes }
  const { was: before, ...after } = changesSince<object>(permissionRecord(member), changes)
  tellAbout(call, member, 'permissions.update', { before, after })
  return permissionRecord(changeMember(call, member, { permissions }))
})

const rowsOf = ({ org_id, user_id, assigned_client_ids = [] }: Membership) =>
  assigned_client_ids.map((client_id) => ({ org_id, team_user_id: user_id, client_id }))

route('GET', '/team/client-assignments', (call) => {
  if (call.query.team_user_id) return rowsOf(memberRead(call, call.query.team_user_id))
  const orgId = organisationAsked(call)
  memberOf(call, orgId, 'admin')
  return call.store.list(memberships, { org_id: orgId }).flatMap(rowsOf)
})

/** For the owner, who may have split a group chat by handing over one of its members. */
route('GET', '/team/closed-chats', (call) =>
  chatsClosedTo(call.store, memberRead(call, call.query.team_user_id)).map(({ name }) => ({ name })),
)

const assignmentsForm = z.object({
  org_id: z.string(),
  team_user_id: z.string(),
  client_ids: idList,
  /** The list that was changed into this one: who was assigned or taken away elsewhere since then stays so. */
  seen_client_ids: idList.optional(),
})

route('PUT', '/team/client-assignments', 'admin', (call) => {
  const { org_id, team_user_id, client_ids, seen_client_ids } = assignmentsForm.parse(call.body)
  requireOwner(call, org_id)
  const member = memberByUser(call, org_id, team_user_id)
  // Somebody who has just left has nothing assigned any more.
  if (!member && client_ids.length === 0) return null
  const changed = changeable(call, member)
  const { assigned_client_ids: before = [] } = changed
  const seen = seen_client_ids ?? before
  const added = client_ids.filter((one) => !seen.includes(one) && !before.includes(one))
  const removed = before.filter((one) => seen.includes(one) && !client_ids.includes(one))
  const assigned_client_ids = [...new Set([...before.filter((one) => !removed.includes(one)), ...added])]
  if (call.store.count(clients, { org_id, id: added }) !== new Set(added).size) throw notFound('Client')
  changeMember(call, changed, { assigned_client_ids })
  tellAbout(call, changed, 'client-assignments.update', { after: { added, removed } })
  return null
})
