/*
 * Fills the store with what surrounds the practice: other coaches' accounts, their subscriptions,
 * AI calls, tax forms and client payments. Accounts are opened first, because the later steps need
 * the ids of their organizations and owners. Times count back from the practice's `today`, and
 * several cases are tied to one account by its business name or its age in days. The practice, its
 * owner and a super admin with a membership must already be stored.
 */
import { clients, memberships, organizations, type User, users } from '../accounts'
import { type AiCall, aiCalls } from '../ai/log'
import {
  clientPayments,
  connectedAccounts,
  subscriptions,
  type Transaction,
  transactions,
} from '../rooms/admin/money/records'
import { accountNotes } from '../rooms/admin/records'
import { BLANK_PROFILE, type TaxProfileRow, taxFilings, taxProfiles } from '../rooms/admin/tax/records'
import { paidInYear } from '../rooms/admin/tax/report'
import { lastPings } from '../rooms/core/workTime'
import { encrypt } from '../secrets'
import { accountFiles, openWorkspace } from '../workspaces'
import { PLATFORM_ACCOUNTS, type SeededAccount } from './platformAccounts'
import type { Practice } from './practice'
import { Random } from './random'

/** No payment service and no AI provider stand behind these records. */
const DEMO = 'demo'
const DAY_MS = 86_400_000

/** The platform around the practice: other coaches' accounts, what they pay, and their use of the AI. */
export function seedPlatform(practice: Practice) {
  const { store, orgId, today } = practice
  const operator = store.list(users).find((user) => user.is_super_admin)!
  // Both lookups are asserted, so seeding stops with an error when there is no super admin or when
  // that user belongs to no organization.
  const own = store.first(memberships, { user_id: operator.id })!
  store.update(accountFiles, own.org_id, { is_internal: true })
  openedEarlier(practice, own.org_id, operator.id, PLATFORM_DAYS)
  openedEarlier(practice, orgId, practice.ownerId, PRACTICE_DAYS)

  seedTeamActivity(practice)

  const opened = PLATFORM_ACCOUNTS.map((account) => ({ ...account, ...openAccount(practice, account) }))
  const northside = { id: orgId, ownerId: practice.ownerId, daysAgo: PRACTICE_DAYS, monthly: 99 }
  for (const account of [northside, ...opened]) seedSubscription(practice, account)
  // The practice is listed three times, so that a pick lands on it more often than on another
  // account.
  seedAiCalls(practice, [northside, northside, northside, ...opened])

  // The name must match a business in `PLATFORM_ACCOUNTS` exactly; otherwise the result is
  // undefined and reading its `id` throws.
  const find = (business: string) => opened.find((account) => account.business === business)!
  seedUsTaxes(practice, { find })
  const suspended = find('Ringside Conditioning')
  const suspended_at = new Date(today.getTime() - 10 * DAY_MS).toISOString()
  store.update(accountFiles, suspended.id, { suspended_at, suspended_reason: 'Card declined three times' })
  const about = { org_id: find('Blue Ridge Coaching').id, author_id: operator.id }
  store.insert(accountNotes, {
    ...about,
    pinned: true,
    body: 'Takes client payments in dollars.\nAsk for the signed W-9 before January.',
  })
  store.insert(accountNotes, { ...about, pinned: false, body: 'Wants a second workspace for her running group.' })
}

/** When the team of the practice last worked: this morning or yesterday. */
function seedTeamActivity({ store, orgId, today }: Practice) {
  // Each member is seven hours further back than the one before: the first pinged 1 hour ago, the
  // second 8, the third 15.
  store.list(memberships, { org_id: orgId }).forEach(({ user_id }, index) => {
    store.put(lastPings, { id: user_id, at: new Date(today.getTime() - (1 + 7 * index) * 3_600_000).toISOString() })
  })
}

/** How long ago the platform began, and the practice of the demonstration. */
const PLATFORM_DAYS = 430
/**
 * Used for the stored opening dates, the subscription and the age check of the AI calls alike, so
 * that the three agree.
 */
const PRACTICE_DAYS = 200

/**
 * Moves the organization, its account file, the owner and the owner's membership to the same
 * moment. The owner must have a membership in that organization, or reading its `id` throws.
 */
function openedEarlier({ store, today }: Practice, orgId: string, ownerId: string, days: number) {
  const created_at = new Date(today.getTime() - days * DAY_MS).toISOString()
  store.update(organizations, orgId, { created_at })
  store.update(accountFiles, orgId, { created_at })
  store.update(users, ownerId, { created_at })
  store.update(memberships, store.first(memberships, { org_id: orgId, user_id: ownerId })!.id, { created_at })
}

const FIRST_NAMES = 'Ada Bruno Cleo Dario Edda Felix Greta Hugo Iris Janek Karla Leon Mira Nils Olive Paul'.split(' ')
const LAST_NAMES = 'Ahlers Bianchi Corr Dimas Eklund Fabre Gruber Horvat Ivers Jansen Kovac Lind Moreau Novak'.split(
  ' ',
)

/**
 * `id` is that of the organization, not of the user; records refer to it as `org_id`.
 */
interface Opened {
  id: string
  ownerId: string
}

/**
 * Creates the owner before the workspace, which needs the user's id, and then the clients, which
 * need the workspace's id. The draws are seeded with the business name, so adding clients to one
 * account doesn't shift those of another.
 */
function openAccount({ store, passwordHash, today }: Practice, account: SeededAccount): Opened {
  const { business, owner, country, daysAgo } = account
  const random = new Random(business)
  const before = (days: number) => new Date(today.getTime() - days * DAY_MS).toISOString()
  const created_at = before(daysAgo)
  // Looks the account up by identity: the first in the list gets number 1. A copied object would
  // not be found and would get 0, and a reordered list changes the addresses.
  const email = `coach${PLATFORM_ACCOUNTS.indexOf(account) + 1}@platform.example`
  const user: User = store.insert(users, {
    name: owner,
    email,
    password_hash: passwordHash,
    is_super_admin: false,
    created_at,
  })
  const organization = { name: business, owner_user_id: user.id, created_at }
  const { id } = openWorkspace(store, organization, { country, billing_email: email })
  // The first client is active whatever the draw, so an account with clients has at least one
  // active one. No client is dated earlier than the account itself.
  for (let index = 0; index < account.clients; index++) {
    store.insert(clients, {
      org_id: id,
      full_name: `${random.pick(FIRST_NAMES)} ${random.pick(LAST_NAMES)}`,
      status: index > 0 && random.chance(0.2) ? 'archived' : 'active',
      timezone: 'Europe/Berlin',
      created_at: before(random.whole(0, daysAgo)),
    })
  }
  // A cancelled account has been silent since about its cancellation, others for up to 12 days.
  const silentDays = account.cancelledDaysAgo ?? random.whole(0, 12)
  // The random part of a day spreads the times. The cap keeps the ping from falling before the
  // opening: with 9.3 silent days on an account 5 days old, it is set at 5.
  store.put(lastPings, { id: user.id, at: before(Math.min(silentDays + random.next(), daysAgo)) })
  return { id, ownerId: user.id }
}

type Paying = Opened & Pick<SeededAccount, 'daysAgo' | 'monthly' | 'cancelledDaysAgo'>

const MONTH_DAYS = 30

/** A subscription with its monthly payments: most of them went well. */
function seedSubscription({ store, today }: Practice, { id, daysAgo, monthly, cancelledDaysAgo = 0 }: Paying) {
  // A free account gets neither a subscription nor transactions.
  if (monthly === 0) return
  const random = new Random(`${daysAgo}:${monthly}`)
  // Built from the age alone, so customer and payment references stay distinct only while no two
  // paying accounts opened the same number of days ago.
  const reference = `demo_${daysAgo}`
  const before = (days: number) => new Date(today.getTime() - days * DAY_MS).toISOString()
  // From 99 upwards the plan is Studio, from 59 Solo, and below that Start. Zero days since
  // cancelling means that the subscription still runs, so it has no end.
  store.insert(subscriptions, {
    org_id: id,
    provider: DEMO,
    customer_id: `cus_${reference}`,
    plan: monthly >= 99 ? 'Studio' : monthly >= 59 ? 'Solo' : 'Start',
    monthly_amount: monthly,
    started_at: before(daysAgo),
    ended_at: cancelledDaysAgo > 0 ? before(cancelledDaysAgo) : null,
  })
  // The given fields come last and replace the defaults of an ordinary paid month. The day is part
  // of the reference, so two records of one account must not share a day.
  const record = (day: number, transaction: Partial<Transaction>) =>
    store.insert(transactions, {
      org_id: id,
      paid_at: before(day),
      kind: 'subscription',
      description: 'Monthly subscription',
      amount: monthly,
      currency: 'EUR',
      status: 'paid',
      provider: DEMO,
      provider_ref: `${reference}_${day}`,
      recorded_by: null,
      ...transaction,
    })
  // Counts down from the opening in steps of 30 days and stops before the cancellation. An age of
  // 200 gives payments at 200, 170, 140, 110, 80, 50 and 20 days ago.
  for (let day = daysAgo; day > cancelledDaysAgo; day -= MONTH_DAYS) {
    const luck = random.next()
    // Being recent goes before bad luck: a payment of the last three days is pending even when the
    // draw would have declined it.
    if (day <= 3) record(day, { status: 'pending' })
    else if (luck < 0.04) record(day, { status: 'failed', description: 'Card declined' })
    else record(day, {})
    // Uses the same draw as above, so a declined payment is never refunded. The refund is a day
    // later, which also gives it a reference of its own.
    if (luck > 0.97) record(day - 1, { kind: 'refund', amount: -monthly, description: 'Paid twice by mistake' })
  }
  // These rarer kinds hang on the exact age of an account; if that age changes in the account
  // list, the record silently disappears. Their days avoid the monthly ones: an age of 352 reaches
  // 52 and 22, leaving 40 free.
  if (daysAgo === 352) record(40, { kind: 'credit_note', amount: -10, description: 'An outage in spring' })
  if (daysAgo === 340) record(75, { kind: 'adjustment', amount: 120, currency: 'USD', description: 'Onboarding call' })
  if (daysAgo === 251) record(33, { status: 'void', description: 'Entered for the wrong account' })
  if (daysAgo === 222) record(52, { status: 'refunded', description: 'Cancelled within two weeks' })
}

const AI_DAYS = 60
const FEATURES = ['assistant', 'brief', 'checkin_preread', 'chat_summary', 'voice', 'migration_parse'] as const
const MODELS = [
  { model: 'demo-small', price: 0.6 },
  { model: 'demo-large', price: 8 },
]
const FAILURES: Pick<AiCall, 'outcome' | 'error_message'>[] = [
  { outcome: 'provider_error', error_message: 'The AI provider returned an error.' },
  { outcome: 'rate_limited', error_message: 'Too many AI requests just now.' },
  { outcome: 'payment_required', error_message: 'The AI provider refuses because of its billing.' },
]

function seedAiCalls({ store, today }: Practice, accounts: (Opened & { daysAgo: number })[]) {
  const random = new Random('ai calls')
  for (let day = AI_DAYS - 1; day >= 0; day--) {
    // Between 8 and 24 attempts a day, from 59 days ago up to today.
    for (let count = random.whole(8, 24); count > 0; count--) {
      const { id, ownerId, daysAgo } = random.pick(accounts)
      // An account makes no calls before it opened. The attempt is dropped rather than given to
      // another account, so earlier days can hold fewer calls.
      if (daysAgo <= day) continue
      const { model, price } = random.pick(MODELS)
      const failure = random.chance(0.05) ? random.pick(FAILURES) : null
      // A failed call used no tokens, which also makes its cost zero.
      const [prompt, completion] = failure ? [0, 0] : [random.whole(400, 6000), random.whole(80, 900)]
      // Up to ten hours before the same time on that day. As the account is at least a day older
      // than `day`, the call still falls after its opening.
      const at = today.getTime() - day * DAY_MS - random.whole(1, 10 * 3600) * 1000
      // The failure is spread after the successful defaults and replaces them; spreading null
      // changes nothing. A completion token costs four times a prompt token, and prices are per
      // million: 1000 prompt and 500 completion tokens at 8 cost 3000 * 8 / 1,000,000 = 0.024.
      store.insert(aiCalls, {
        org_id: id,
        user_id: ownerId,
        feature: random.pick(FEATURES),
        provider: DEMO,
        model,
        outcome: 'success',
        error_message: null,
        ...failure,
        prompt_tokens: prompt,
        completion_tokens: completion,
        total_tokens: prompt + completion,
        cost_usd: ((prompt + 4 * completion) * price) / 1_000_000,
        latency_ms: random.whole(600, 9000),
        created_at: new Date(at).toISOString(),
      })
    }
  }
}

/** Coaches whose clients pay through the platform, with their forms. The numbers are impossible ones. */
function seedUsTaxes(practice: Practice, { find }: { find: (business: string) => Opened }) {
  const { store, today } = practice
  const year = today.getFullYear()
  const connect = (business: string, type: 'express' | 'standard', charges_enabled = true) => {
    const { id } = find(business)
    // Counted before the new record is stored, so the numbers follow the order in which accounts
    // are connected.
    const stripe_account_id = `acct_demo_${store.count(connectedAccounts) + 1}`
    const onboarding_status = charges_enabled ? 'complete' : 'pending'
    store.put(connectedAccounts, {
      id,
      stripe_account_id,
      stripe_account_type: type,
      onboarding_status,
      charges_enabled,
    })
    return id
  }
  // Takes whole units and stores hundredths, so 95 becomes 9500. Days start at 1, so a step of 9
  // up to 300 gives 34 payments, from 1 to 298 days ago.
  const pay = (org_id: string, currency: string, amount: number, everyDays: number, days: number) => {
    for (let day = 1; day <= days; day += everyDays) {
      const paid_at = new Date(today.getTime() - day * DAY_MS).toISOString()
      // Makes a few payments fail at fixed places: paid daily for 385 days, those of days 97, 194
      // and 291 fail. A step of 9 meets none of these days.
      const status = day % 97 === 0 ? 'failed' : 'succeeded'
      store.insert(clientPayments, { org_id, paid_at, amount_minor: amount * 100, currency, status })
    }
  }
  // The whole tax number is kept only encrypted, with its last four characters beside it in the
  // clear. Without a number, both fields are left to the blank profile and the given one.
  const document = (id: string, profile: Partial<TaxProfileRow>, tin?: string) => {
    const number = tin ? { tin_sealed: encrypt(tin), tin_last4: tin.slice(-4) } : {}
    store.put(taxProfiles, { id, ...BLANK_PROFILE, ...profile, ...number })
  }

  // A payment a day for more than a year: above the threshold in this year or in the last one.
  const large = connect('Blue Ridge Coaching', 'express')
  pay(large, 'USD', 95, 1, 385)
  document(
    large,
    {
      legal_name: 'Blue Ridge Coaching LLC',
      entity_type: 'llc',
      is_us_person: true,
      country: 'US',
      address_line1: '1 Example Street',
      city: 'Asheville',
      state: 'NC',
      postal_code: '00000',
      tin_type: 'ein',
      form_type: 'w9',
      form_received_at: `${year - 1}-12-02`,
      tin_match_status: 'matched',
    },
    '00-0004711',
  )

  const twoCurrencies = connect('Granite State Barbell', 'express')
  pay(twoCurrencies, 'USD', 120, 9, 300)
  pay(twoCurrencies, 'CAD', 140, 21, 300)
  document(
    twoCurrencies,
    {
      legal_name: 'Wyatt Colburn',
      entity_type: 'sole_proprietor',
      is_us_person: true,
      country: 'US',
      tin_type: 'ssn',
      form_type: 'w9',
      form_received_at: `${year}-01-08`,
      backup_withholding: true,
      tin_match_status: 'mismatch',
    },
    '000-12-0815',
  )
  // Read after the payments are stored, so that the filing agrees with them. Early in January
  // there may be none in this year yet, hence the zeros.
  const { dollars } = paidInYear(store, year).get(twoCurrencies) ?? { dollars: { gross: 0, transactions: 0 } }
  // Withholding is 24% of the gross, rounded to cents: a gross of 1200 gives 28800 / 100 = 288.
  store.insert(taxFilings, {
    org_id: twoCurrencies,
    tax_year: year,
    form_type: '1099-K',
    status: 'draft',
    channel: null,
    provider_ref: null,
    gross_amount: dollars.gross,
    transactions_count: dollars.transactions,
    withheld_amount: Math.round(dollars.gross * 24) / 100,
    recipient_copy_sent_at: null,
    note: 'Below the threshold, but withholding applies.',
    was_submitted: false,
  })

  // A W-8BEN-E generally lasts until the end of the third year after its signing, so one from four
  // years ago has run out by this year.
  const expired = connect('Κέντρο Δύναμης Παπαδημητρίου', 'express')
  pay(expired, 'EUR', 70, 14, 250)
  document(expired, {
    legal_name: 'Αικατερίνη Παπαδημητρίου',
    entity_type: 'foreign_entity',
    is_us_person: false,
    country: 'GR',
    form_type: 'w8bene',
    form_received_at: `${year - 4}-05-20`,
  })

  // Has payments but no tax profile.
  pay(connect('Prairie Lifters', 'standard'), 'USD', 80, 12, 200)
  // Charges are off, so onboarding stays pending and no payments are added.
  connect('Upper Lakes Training', 'express', false)
}
