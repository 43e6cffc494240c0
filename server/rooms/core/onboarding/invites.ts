import { randomBytes } from 'node:crypto'
import { type ClientRow, clients, organizations } from '../../../accounts'
import { type Call, hashToken } from '../../../app'
import { Refusal } from '../../../errors'
import { collection, type Row, type Store } from '../../../store'
import { isSuspended } from '../../../workspaces'
import { brandings } from '../branding'

/** A client's way to the page where they fill in their own profile. The token itself is known to its holder only. */
interface Invite extends Row {
  org_id: string
  client_id: string
  token_hash: string
  /** Where the mail with the link has really gone. Invites of earlier versions don't tell. */
  reached?: string
  expires_at: string
  completed_at?: string | null
}

const onboardingInvites = collection<Invite>('onboarding_invites', {
  org: 'org_id',
  client: 'client_id',
  key: 'token_hash',
  label: 'Invite',
})

const VALID_DAYS = 14

/** Earlier links expire, since they may be in wrong hands, unless they were mailed to the client's present address. */
export function createInvite({ store, now, origin }: Call, client: ClientRow) {
  for (const earlier of store.list(onboardingInvites, { client_id: client.id })) {
    const isRightAddress = earlier.reached && earlier.reached === client.email
    if (!isRightAddress) store.update(onboardingInvites, earlier.id, { expires_at: now.toISOString() })
  }
  const token = randomBytes(24).toString('base64url')
  const { id } = store.insert(onboardingInvites, {
    org_id: client.org_id,
    client_id: client.id,
    token_hash: hashToken(token),
    expires_at: new Date(now.getTime() + VALID_DAYS * 86_400_000).toISOString(),
  })
  return { id, url: `${origin}/onboard/${token}` }
}

/** Once its mail has gone out. The client may be deleted by then. */
export function noteMailed(store: Store, id: string, reached: string) {
  if (store.get(onboardingInvites, id)) store.update(onboardingInvites, id, { reached })
}

/** The client that an invite is for, as long as it can be used. */
export function invitedClient({ store, params, now }: Call): ClientRow {
  const invite = store.first(onboardingInvites, { token_hash: hashToken(params.token!) })
  const client = invite && store.get(clients, invite.client_id)
  if (!invite || !client) throw new Refusal(404, 'This link is unknown.')
  if (isSuspended(store, client.org_id)) throw gone('suspended', 'This link does not work at the moment.')
  if (invite.completed_at) throw gone('completed', 'This profile has already been filled in.')
  if (Date.parse(invite.expires_at) <= now.getTime()) throw gone('expired', 'This link has expired.')
  return client
}

const gone = (reason: string, message: string) => new Refusal(410, message, { extra: { reason } })

/** From now on every link that the client was given says that the profile is filled in. */
export function completeInvites({ store, now }: Call, client: ClientRow) {
  for (const invite of store.list(onboardingInvites, { client_id: client.id })) {
    if (!invite.completed_at) store.update(onboardingInvites, invite.id, { completed_at: now.toISOString() })
  }
}

/** How the coach's business shows itself to a client. */
export function brandOf(store: Store, orgId: string) {
  const branding = store.first(brandings, { org_id: orgId })
  return {
    name: branding?.brand_name || store.get(organizations, orgId)?.name || 'Your coach',
    logo_url: branding?.logo_url ?? null,
    primary_color: branding?.primary_color ?? null,
  }
}
