/*
 * Signs coaches up, in and out, and lets the holder of a one-time password choose their own.
 * Signing in and signing up are first counted against the limits on attempts, then the password is
 * checked or hashed. That work is awaited, and the store may change meanwhile, so each of these
 * routes looks at it again before relying on what it knew. Registering returns only the user; the
 * token comes from signing in.
 */
import { randomBytes } from 'node:crypto'
import { z } from 'zod'
import { signedIn } from '../../access'
import { type Session, type User, users } from '../../accounts'
import { asyncRoute, hashToken, Reply, route } from '../../app'
import { recordEvent } from '../../auditLog'
import { conflict, invalid, notSignedIn, Refusal, writeIfRoom } from '../../errors'
import { hashPassword, isPassword } from '../../passwords'
import { addSession, endOtherSessions, endSession } from '../../sessions'
import type { Store } from '../../store'
import { type AccountFile, openWorkspace } from '../../workspaces'
import { acceptInvitation, joining } from '../settings/invitations'
import { beginSignIn, beginSignUp } from './signInAttempts'

/**
 * Sixty days, or 5,184,000 seconds, which is what clients are told as `expires_in`.
 */
const SESSION_SECONDS = 60 * 24 * 3600

/**
 * The plain token exists only in the returned object, since the session keeps its hash. It can't
 * be shown again later, only replaced by a new session. The 32 random bytes make 43 characters
 * that need no escaping in a URL.
 */
export function startSession(store: Store, user: User, more: Pick<Session, 'operator_id' | 'expires_at'> = {}) {
  const token = randomBytes(32).toString('base64url')
  const last_used_at = new Date().toISOString()
  addSession(store, { ...more, user_id: user.id, token_hash: hashToken(token), last_used_at })
  return { token, token_type: 'Bearer', expires_in: SESSION_SECONDS }
}

/**
 * `/login` and `/register` look addresses up in lower case, so an address stored in any other form
 * would never be found.
 */
const createUser = (store: Store, account: { name: string; email: string; password_hash: string }) =>
  store.insert(users, { ...account, email: account.email.toLowerCase(), is_super_admin: false })

/** A new account with its own organisation, so that a coach never works without one. */
export function createCoach(
  store: Store,
  account: { name: string; email: string; password_hash: string },
  business?: string,
  about?: Partial<AccountFile>,
) {
  // The user comes first because the workspace needs its owner's id. There is no transaction in
  // here: `/register` wraps the call in one, so that a failure can't leave a user without a
  // workspace. Without a business name, a coach called Olga gets "Olga's Coaching".
  const user = createUser(store, account)
  const name = business ?? `${user.name}'s Coaching`
  const organization = openWorkspace(store, { name, owner_user_id: user.id }, about)
  return { user, organization }
}

/**
 * Fields are picked by name, so `password_hash`, or a field added to users later, doesn't slip
 * into an answer.
 */
const publicUser = ({ id, name, email, is_super_admin }: User) => ({ id, name, email, is_super_admin })

/** Applications that don't read it go on as before. */
const oneTime = ({ has_one_time_password }: User) => has_one_time_password && { has_one_time_password }

const newPassword = z.string().min(8, 'Password must be at least 8 characters.').max(200)
const credentials = z.object({ email: z.string().trim().min(1).max(254), password: z.string().min(1) })
const registration = z.object({
  name: z.string().trim().min(1).max(200),
  email: z.email().max(254),
  password: z.string(),
  /** Of a link that a team has given out. */
  invite: z.string().optional(),
})

// A malformed body or an unknown address gets no refusal of its own. Both go through the same
// count and password check and end in the same 401, so the answer doesn't tell whether an account
// exists.
asyncRoute('POST', '/login', 'anyone', async ({ store, body, remoteAddress, now }) => {
  const parsed = credentials.safeParse(body)
  const email = parsed.data?.email.toLowerCase() ?? ''
  // Counts the attempt before the first `await`; otherwise many guesses sent at once would all
  // pass before one of them was counted. `succeeded` is called only when the password has proved
  // right and current.
  const succeeded = beginSignIn(store, email, remoteAddress, now)
  const user = store.first(users, { email })
  const right = await isPassword(parsed.data?.password ?? '', user?.password_hash, remoteAddress)
  // It may have been replaced while it was checked.
  const isCurrent = user && store.get(users, user.id)?.password_hash === user.password_hash
  if (!right || !isCurrent) throw new Refusal(401, 'Invalid email or password.')
  succeeded()
  const event = { action: 'auth.sign-in', entity_type: 'users', entity_id: user.id }
  writeIfRoom(() => recordEvent(store, { user }, event, now))
  return { ...startSession(store, user), ...oneTime(user) }
})

asyncRoute('POST', '/register', 'anyone', async ({ store, body, remoteAddress, now }) => {
  // The sign-up page shows only `message`, so each refusal is a readable sentence.
  const parsed = registration.safeParse(body)
  if (!parsed.success) throw new Refusal(422, 'Please give your name and a valid email address.')
  const { name, email, password, invite } = parsed.data
  if (password.length < 8) throw new Refusal(422, 'Password must be at least 8 characters.')
  // Stands after the checks of the form, so typing errors don't count as sign-ups, and before the
  // hashing, so a refused address causes no such work.
  beginSignUp(store, remoteAddress, now)
  const password_hash = await hashPassword(password, remoteAddress)
  // The address is looked up after the hashing, in the same transaction as the insert. Of two
  // simultaneous sign-ups with one address, the second finds the first one's row; a look before
  // the `await` could miss it.
  const user = store.transaction(() => {
    if (store.first(users, { email: email.toLowerCase() })) {
      throw new Refusal(422, `This email is already in use.${invite ? ' Sign in to join the team.' : ''}`)
    }
    if (!invite) {
      const { user, organization } = createCoach(store, { name, email, password_hash })
      const opened = { action: 'auth.sign-up', entity_type: 'users', entity_id: user.id, org_id: organization.id }
      recordEvent(store, { user }, opened, now)
      return user
    }
    // Whoever follows an invite joins that team, and no workspace of their own is opened.
    const member = createUser(store, { name, email, password_hash })
    recordEvent(store, { user: member }, joining(acceptInvitation(store, invite, member, now)), now)
    return member
  })
  return { user: publicUser(user) }
})

route('POST', '/logout', 'self', ({ store, session }) => {
  if (session) endSession(store, session)
  return new Reply(null)
})

route('GET', '/me', ({ user, operator }) => {
  if (!user) throw notSignedIn()
  // An operator who works in somebody's account must not choose their password.
  return { user: { ...publicUser(user), ...(!operator && oneTime(user)) } }
})

/** So long somebody who never heard that their new password is stored may send another one. */
const CORRECTED_MS = 10 * 60_000

asyncRoute('PUT', '/me/password', 'self', async (call) => {
  const { store, session, operator, remoteAddress, now } = call
  const { password } = z.object({ password: newPassword }).parse(call.body)
  const user = signedIn(call)
  const { password_chosen: last, has_one_time_password } = user
  // A second choice is open only to the session that made the first, for less than ten minutes:
  // chosen at 12:00:00, it can be corrected at 12:09:59 but not at 12:10:00.
  const isCorrected = last && last.session_id === session?.id && now.getTime() - Date.parse(last.at) < CORRECTED_MS
  if (operator || !(has_one_time_password || isCorrected)) {
    throw conflict('This password has been chosen by its owner already.')
  }
  // Applies to the one-time password only. Somebody who repeats their own new password within the
  // ten minutes, because the first answer got lost, is let through.
  if (has_one_time_password && (await isPassword(password, user.password_hash, remoteAddress))) {
    throw invalid('password', 'Please choose another one: this is the one-time password.')
  }
  const password_hash = await hashPassword(password, remoteAddress)
  store.transaction(() => {
    // An operator may have made a new one meanwhile.
    if (store.must(users, user.id).password_hash !== user.password_hash) throw notSignedIn()
    // Notes which session chose the password and when, for the check of a later correction.
    // Without a session nothing is noted, and no correction is possible.
    const password_chosen = session && { session_id: session.id, at: now.toISOString() }
    store.update(users, user.id, { password_hash, password_chosen, has_one_time_password: false })
    // Whoever else signed in with the old password is put out, while the session that made the
    // change goes on.
    endOtherSessions(store, user.id, session)
  })
  call.event = { action: 'auth.own-password', entity_type: 'users', entity_id: user.id }
  return null
})
