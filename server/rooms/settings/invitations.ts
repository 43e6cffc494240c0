import { randomBytes } from 'node:crypto'
import { z } from 'zod'
import { ROLE_PERMISSION_DEFAULTS } from '@/lib/core/roles'
import { TEAM_PERMISSIONS } from '@/lib/settings/team/permissions'
import { isOnTeam, memberOf, permissionsOf, signedIn } from '../../access'
import { type Membership, memberships, organizations, type User, users } from '../../accounts'
import { asyncRoute, hashToken, route } from '../../app'
import type { AuditDetails } from '../../auditLog'
import { conflict, invalid, Refusal } from '../../errors'
import { takeBackEarlier } from '../../idempotency'
import { sendMail } from '../../mail'
import { collection, type Row, type Store } from '../../store'
import { refuseIfSuspended } from '../../workspaces'

/** Lets one person join the team. Whoever holds the link may, since e-mail addresses are not verified. */
interface Invitation extends Row {
  org_id: string
  email: string
  role: 'coach' | 'assistant'
  /** Invitations of earlier versions don't tell. They count as the owner's. */
  invited_by?: string
  token_hash: string
  expires_at: string
}

export const invitations = collection<Invitation>('team_invitations', {
  org: 'org_id',
  key: 'token_hash',
  label: 'Invitation',
})

const VALID_DAYS = 14
const invitation = z.object({
  org_id: z.string(),
  email: z.email('Please give a valid email address.'),
  role: z.enum(['coach', 'assistant']),
})

asyncRoute('POST', '/team/memberships', 'admin', async (call) => {
  const { org_id, email, role } = invitation.parse(call.body)
  memberOf(call, org_id)
  const known = call.store.first(users, { email: email.toLowerCase() })
  if (known && isOnTeam(call.store, org_id, known.id))
    throw invalid('email', `${known.name} already belongs to this team.`)
  // Its link may have gone to an address that was mistyped.
  takeBackEarlier(call, invitations)
  // An earlier one to the same address may give another role.
  withdrawInvitations(call.store, org_id, email)
  const token = randomBytes(24).toString('base64url')
  const expires_at = new Date(call.now.getTime() + VALID_DAYS * 86_400_000).toISOString()
  const invited_by = signedIn(call).id
  const { id } = call.store.insert(invitations, {
    org_id,
    email,
    role,
    invited_by,
    token_hash: hashToken(token),
    expires_at,
  })
  call.event = {
    action: 'team.invitations.create',
    entity_type: 'invitation',
    entity_id: id,
    org_id,
    meta: { email, role },
  }
  const url = `${call.origin}/register?invite=${token}`
  const team = call.store.get(organizations, org_id)?.name ?? 'a team'
  const email_status = await sendMail({
    to: email,
    subject: `${signedIn(call).name} invites you to ${team}`,
    text: `${signedIn(call).name} invites you to work with ${team}. Join here:\n${url}\n\nThe link works once, within ${VALID_DAYS} days.\n`,
  })
  return { url, email_status }
})

/** The invitation behind a link, and who made it. Whoever has left the team since invites nobody any more. */
function invitationOf(store: Store, token: string, now: Date) {
  const found = store.first(invitations, { token_hash: hashToken(token) })
  const user_id = found && (found.invited_by ?? store.must(organizations, found.org_id).owner_user_id)
  const inviter = user_id && store.first(memberships, { org_id: found.org_id, user_id })
  if (!inviter || Date.parse(found.expires_at) <= now.getTime()) {
    throw new Refusal(422, 'This invitation is no longer valid. Please ask for a new one.')
  }
  return { found, inviter }
}

/** What the page behind the link tells before somebody joins. */
route('GET', '/team/invitations', 'anyone', ({ store, query, now }) => {
  const { org_id } = invitationOf(store, query.invite ?? '', now).found
  return { org_id, name: store.must(organizations, org_id).name }
})

// Whoever has an account already: a coach with a practice of their own, or a member who comes back.
route('POST', '/team/invitations/accept', 'self', (call) => {
  const { invite } = z.object({ invite: z.string() }).parse(call.body)
  const user = signedIn(call)
  const member = acceptInvitation(call.store, invite, user, call.now)
  call.event = joining(member)
  return call.store.must(organizations, member.org_id)
})

/** Makes somebody a member of the team that invited them, once. Part of a transaction. */
export function acceptInvitation(store: Store, token: string, user: User, now: Date): Membership {
  const { found, inviter } = invitationOf(store, token, now)
  const { email, org_id, role } = found
  refuseIfSuspended(store, org_id)
  // The link stays for the person it is meant for: whoever made it may have tried it.
  if (isOnTeam(store, org_id, user.id)) throw conflict('You already belong to this team.')
  withdrawInvitations(store, org_id, email)
  // A client of the practice who now works in it.
  store.removeWhere(memberships, { org_id, user_id: user.id })
  return store.insert(memberships, { org_id, user_id: user.id, ...given(role, inviter) })
}

/** For the audit log. */
export const joining = ({ org_id, user_id, role }: Membership): AuditDetails => ({
  action: 'team.join',
  entity_type: 'member',
  entity_id: user_id,
  org_id,
  after: { role },
})

/** What was sent to an address goes with the first link that is used, and with the member: a spare one would let them back in. */
export function withdrawInvitations(store: Store, org_id: string, email: string) {
  for (const one of store.list(invitations, { org_id })) {
    if (one.email.toLowerCase() === email.toLowerCase()) store.remove(invitations, one.id)
  }
}

/** Nobody gives rights that they lack, and who sees only some clients shares only those. */
function given(role: Invitation['role'], inviter: Membership) {
  const { restrict_to_assigned_clients, ...own } = permissionsOf(inviter)
  const lacking = TEAM_PERMISSIONS.filter(({ key }) => ROLE_PERMISSION_DEFAULTS[role][key] && !own[key])
  const permissions = { restrict_to_assigned_clients, ...Object.fromEntries(lacking.map(({ key }) => [key, false])) }
  return {
    role,
    permissions,
    ...(restrict_to_assigned_clients && { assigned_client_ids: inviter.assigned_client_ids }),
  }
}
