/*
 * Gives an operator the page of one account and lets them work in it as one of its members. Both
 * handlers find the account through accountAsked. The first hands its id to small readers, which
 * query the store for usage, members and payments, and joins their answers into one object. The
 * second starts a session that ends by itself and leaves its event in call.event. The two meet in
 * the audit log: what the second records there is what the first lists as impersonations.
 */
import { z } from 'zod'
import { groupBy } from '@/lib/base/objects'
import { memberships, users } from '../../accounts'
import { aiByAccount, today, totalsOf } from '../../ai/log'
import { route } from '../../app'
import { auditEvents } from '../../auditLog'
import { invalid } from '../../errors'
import { holding, type Store } from '../../store'
import { collections } from '../../store/collection'
import { brandings } from '../core/branding'
import { startSession } from '../core/session'
import { publicEvent } from './audit'
import { mrrByAccount, subscriptionsOf } from './money/figures'
import { type ClientPayment, clientPayments, connectedAccounts, subscriptions } from './money/records'
import { notesOf } from './notes'
import { clientCounts, lastActivity } from './people'
import { accountAsked, eventAbout, statusOf } from './records'
import { profileOf } from './tax/records'

const SHOWN_EVENTS = 40
const SHOWN_LOGINS = 5
/**
 * Both written into the event and searched for in the log, so with a new value the logins recorded
 * under the old one would no longer be listed.
 */
const LOG_IN_AS = 'log-in-as'

/** What an account's use is told by, each with its kind of record. */
const COUNTED = {
  programs: 'programs',
  workouts: 'workouts',
  exercises: 'exercises',
  nutrition_plans: 'nutrition_plans',
  recipes: 'recipes',
  forms: 'forms',
  check_ins: 'form_submissions',
  workout_logs: 'workout_logs',
  messages: 'chat_messages',
  groups: 'groups',
  files: 'uploads',
}

/**
 * The total of clients is the sum over their statuses, so counts of 3 and 2 give 5. An account
 * without clients gets an empty object and 0.
 */
function usageOf(store: Store, org_id: string) {
  const clients_by_status = clientCounts(store).get(org_id) ?? {}
  const clients = Object.values(clients_by_status).reduce((sum, count) => sum + count, 0)
  const counts = Object.entries(COUNTED).map(([name, kind]) => {
    const of = collections.get(kind)
    // The collection itself names the field that holds the account's id. A kind without a
    // collection or such a field gives null, which keeps "can't be counted" apart from 0.
    return [name, of?.org ? store.count(of, { [of.org]: org_id }) : null]
  })
  return { clients, clients_by_status, ...Object.fromEntries(counts) }
}

/**
 * The role comes from the membership, the rest from the user. A membership whose user is gone is
 * left out, as flatMap drops an empty list.
 */
function membersOf(store: Store, org_id: string) {
  const activity = lastActivity(store)
  return store.list(memberships, { org_id }).flatMap(({ user_id, role }) => {
    const user = store.get(users, user_id)
    if (!user) return []
    const { id, name, email, is_super_admin } = user
    return { id, name, email, role, is_super_admin, last_activity_at: activity.get(id) ?? null }
  })
}

function paymentsOf(store: Store, org_id: string) {
  const connect = store.get(connectedAccounts, org_id)
  const succeeded = store.list(clientPayments, { org_id, status: 'succeeded' })
  // Upper case first, so that "eur" and "EUR" fall into one group and the lookup of EUR below
  // finds both.
  const byCurrency = groupBy(succeeded, ({ currency }) => currency.toUpperCase())
  // The default covers an account with no payment in EUR: the lookup gives undefined, and the sum
  // is 0.
  const minorOf = (own: ClientPayment[] = []) => own.reduce((sum, one) => sum + one.amount_minor, 0)
  // A subscription without a customer_id is passed over, even if it started later than the one
  // found.
  const subscription = store.list(subscriptions, { org_id }, { order: '-started_at' }).find((one) => one.customer_id)
  return {
    customer_id: subscription?.customer_id ?? null,
    connect: connect ?? null,
    client_payments: {
      n: succeeded.length,
      // Only one currency can be told in one sum.
      succeeded_minor: minorOf(byCurrency.get('EUR')),
      others: [...byCurrency]
        .filter(([currency]) => currency !== 'EUR')
        .map(([currency, own]) => ({ currency, minor: minorOf(own) })),
    },
  }
}

route('GET', '/admin/accounts/:id', 'operator', (call) => {
  const { store, now } = call
  const { organization, file } = accountAsked(call, call.params.id)
  const { id } = organization
  // Thirty days with today, as on the AI page.
  const monthAgo = today(new Date(now.getTime() - 29 * 86_400_000))
  const branding = store.first(brandings, { org_id: id })
  const { slug, is_internal, account_source, billing_email, country, suspended_at, suspended_reason } = file
  const logins = store.list(
    auditEvents,
    { org_id: id, words: { like: holding([`/admin.account.${LOG_IN_AS} `]) } },
    { order: '-created_at', limit: SHOWN_LOGINS },
  )
  return {
    org: {
      id,
      name: organization.name,
      slug,
      status: statusOf(file),
      is_internal,
      created_at: organization.created_at,
      account_source,
      suspended_at,
      suspended_reason,
      owner_id: organization.owner_user_id,
      billing_email: billing_email ?? null,
      country: country ?? null,
      subdomain: branding?.subdomain ?? null,
      custom_domain: branding?.custom_domain ?? null,
      custom_domain_status: branding?.custom_domain_status ?? null,
    },
    subscription: { mrr: mrrByAccount(subscriptionsOf(store, true), now).get(id) ?? 0 },
    usage: usageOf(store, id),
    members: membersOf(store, id),
    ai: { last_30d: aiByAccount(store, monthAgo, today(now)).get(id) ?? totalsOf([]) },
    stripe: paymentsOf(store, id),
    branding: { brand_name: branding?.brand_name ?? null },
    impersonations: logins.map(({ id, actor_name, created_at, meta }) => {
      // Object() turns a missing meta into an empty object, so that an event without one is listed
      // without name and reason instead of throwing.
      const { target_name, reason } = Object(meta) as { target_name?: string; reason?: string }
      return { id, admin_name: actor_name, target_name, started_at: created_at, reason }
    }),
    notes: notesOf(store, id),
    audit: store.list(auditEvents, { org_id: id }, { order: '-created_at', limit: SHOWN_EVENTS }).map(publicEvent),
    tax_profile: profileOf(store, id),
  }
})

const OPERATOR_HOURS = 2

/** A session as one of the account's members, which ends by itself and has none of the operator's rights. */
route('POST', '/admin/accounts/:id/impersonate', 'operator', (call) => {
  const { store, now } = call
  const operator = call.user!
  const { organization } = accountAsked(call, call.params.id)
  const form = z.object({ user_id: z.string().optional(), reason: z.string().trim().max(1000).optional() })
  // Without a user_id the owner is meant. The default applies to a missing value only: an empty
  // one goes on to the membership check.
  const { user_id = organization.owner_user_id, reason } = form.parse(call.body)
  // Membership is asked before the user is read, so a person outside the account gets the same
  // answer as an unknown id.
  const isMember = store.count(memberships, { org_id: organization.id, user_id }) > 0
  const user = isMember ? store.get(users, user_id) : undefined
  if (!user) throw invalid('user_id', 'This person is no member of the account.')
  if (user.is_super_admin && user.id !== operator.id) {
    throw invalid('user_id', 'Nobody can log in as another platform owner.')
  }
  // Two hours are 7,200,000 ms: a login at 10:00 ends at 12:00, however much it is used.
  const expires_at = new Date(now.getTime() + OPERATOR_HOURS * 3_600_000).toISOString()
  const { token } = startSession(store, user, { operator_id: operator.id, expires_at })
  // A reason of nothing but spaces is trimmed to an empty string, and then meta has no reason at
  // all.
  call.event = {
    ...eventAbout(organization.id, LOG_IN_AS),
    meta: { target_name: user.name, ...(reason && { reason }) },
  }
  return { token, org: { name: organization.name }, user: { name: user.name } }
})
