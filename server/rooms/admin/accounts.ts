/*
 * Lets an operator list, export, open, edit, suspend and reactivate accounts. The list joins
 * account figures in memory, filters and sorts them, cuts out one page, and only then adds tax and
 * AI figures to the rows shown. The routes for one existing account first resolve it with
 * accountAsked, then write to the organization, its account file or both. Every change, and the
 * export, leaves a description in call.event, so a new route that changes something needs to set
 * it too.
 */
import { z } from 'zod'
import { changedFields } from '@/lib/base/objects'
import { matchesSearch } from '@/lib/base/search'
import { organizations, users } from '../../accounts'
import { aiOfMonth } from '../../ai/log'
import { asyncRoute, type Call, Reply, route } from '../../app'
import { conflict } from '../../errors'
import { takeBackAllEarlier } from '../../idempotency'
import { sendMail } from '../../mail'
import { hashPassword } from '../../passwords'
import type { Store } from '../../store'
import { accountFiles, openWorkspace } from '../../workspaces'
import { createCoach } from '../core/session'
import { csvFile, pageAsked } from './lists'
import { mrrByAccount, subscriptionsOf } from './money/figures'
import { temporaryPassword } from './passwords'
import { allAccounts, allUsers, clientCounts, lastActivity, membersByAccount } from './people'
import { accountAsked, accountNotes, countryCode, eventAbout, statusOf } from './records'
import { taxProfiles } from './tax/records'

/** Every account with what it can be sorted and searched by. */
function accountRows(store: Store, now: Date) {
  // Each of these is gathered once for all accounts and then looked up by id below.
  const [members, clients, activity] = [membersByAccount(store), clientCounts(store), lastActivity(store)]
  const [mrr, people] = [mrrByAccount(subscriptionsOf(store, true), now), allUsers(store)]
  return allAccounts(store).map(({ organization: { id, name, owner_user_id, created_at }, file }) => {
    const team = members.get(id) ?? []
    // A member without activity counts as '' and sorts first, so the last entry is the latest
    // activity. This needs timestamps whose text order is their time order. An empty team, or one
    // without activity, ends as null. Clients count here, though the number of members leaves them
    // out.
    const seen = team.map(({ user_id }) => activity.get(user_id) ?? '').sort()
    return {
      id,
      name,
      slug: file.slug,
      status: statusOf(file),
      is_internal: file.is_internal,
      owner_email: people.get(owner_user_id)?.email ?? null,
      mrr: mrr.get(id) ?? 0,
      clients_active: clients.get(id)?.active ?? 0,
      members: team.filter(({ role }) => role !== 'client').length,
      last_activity_at: seen.at(-1) || null,
      created_at: created_at ?? '',
    }
  })
}
type AccountRow = ReturnType<typeof accountRows>[number]

/**
 * All of these but ai_cost_mtd are fields of AccountRow. That one comes from the AI log, so
 * sortValue has to treat it apart.
 */
const SORTS = ['name', 'mrr', 'clients_active', 'ai_cost_mtd', 'last_activity_at', 'created_at'] as const

route('GET', '/admin/accounts', 'operator', (call) => {
  const { store, query, now } = call
  const { q = '', status, internal } = query
  // An unknown or absent sort falls back to created_at, so no text from the query is used as a
  // field name.
  const sort = SORTS.find((one) => one === query.sort) ?? 'created_at'
  const down = query.dir === 'asc' ? 1 : -1
  // The parameter internal has three cases: 'only' keeps internal accounts, 'exclude' drops them,
  // and anything else keeps both.
  const found = accountRows(store, now)
    .filter((one) => !status || one.status === status)
    .filter((one) => (internal === 'only' ? one.is_internal : internal !== 'exclude' || !one.is_internal))
    .filter((one) => matchesSearch(q, one.name, one.slug, one.owner_email))
  const ai = aiOfMonth(store, now)
  // Within one sort the values are all numbers or all strings, so < and > compare like with like.
  // A missing last activity becomes '' and comes last in descending order.
  const sortValue = (one: AccountRow) =>
    sort === 'ai_cost_mtd'
      ? (ai.get(one.id)?.cost_usd ?? 0)
      : sort === 'name'
        ? one.name.toLowerCase()
        : (one[sort] ?? '')
  const keyed = found.map((one) => ({ one, value: sortValue(one) }))
  // With down = -1, a smaller value returns 1 and moves back, which gives descending order. Equal
  // values go by id in either direction, so that an account doesn't jump between pages.
  keyed.sort((a, b) => (a.value < b.value ? -down : a.value > b.value ? down : a.one.id.localeCompare(b.one.id)))

  const isFile = query.format === 'csv'
  const { limit, offset, per_page } = pageAsked(call)
  // With no arguments slice returns everything, so a CSV file holds all accounts found. A limit of
  // 25 at offset 50 gives rows 50 to 74.
  const shown = keyed.map(({ one }) => one).slice(...(isFile ? [] : [offset, offset + limit]))
  const rows = shown.map((one) => {
    const { form_type, tin_match_status } = store.get(taxProfiles, one.id) ?? {}
    const { cost_usd = 0, calls = 0 } = ai.get(one.id) ?? {}
    const tax = { tax_form_type: form_type ?? null, tin_match_status: tin_match_status ?? null }
    return { ...one, ...tax, ai_cost_mtd: cost_usd, ai_calls_mtd: calls }
  })
  // The total counts the accounts after filtering but before paging.
  if (!isFile) return new Reply(rows, { meta: { total: found.length, per_page } })
  call.event = { action: 'admin.accounts.export', entity_type: 'accounts' }
  // The rows are all built with the same keys, so the first one can name the columns. Without rows
  // the file still gets a header of id and name.
  const columns = Object.keys(rows[0] ?? { id: '', name: '' }) as (keyof (typeof rows)[number])[]
  return csvFile([
    columns,
    ...rows.map((row) => columns.map((key) => (typeof row[key] === 'boolean' ? (row[key] ? 'yes' : 'no') : row[key]))),
  ] as (string | number | null)[][])
})

/**
 * Names are trimmed before their length is checked, so one of spaces alone is refused. A password
 * that is null or left out means that a temporary one is made.
 */
const accountForm = z.object({
  name: z.string().trim().min(1, 'Please give the workspace a name.').max(200),
  owner_name: z.string().trim().max(200).default(''),
  email: z.email('Please give a valid email address.').max(254),
  country: countryCode.nullish(),
  password: z.string().min(8, 'The password must have at least 8 characters.').max(200).nullish(),
  send_welcome: z.boolean().default(false),
  is_internal: z.boolean().default(false),
  note: z.string().max(10_000).nullish(),
})

asyncRoute('POST', '/admin/accounts', 'operator', async (call) => {
  const { store, user } = call
  const sent = accountForm.parse(call.body)
  const email = sent.email.toLowerCase()
  const password = sent.password ?? temporaryPassword()
  // Hashing is awaited before the transaction, because the transaction's callback is synchronous.
  const password_hash = await hashPassword(password)
  const about = { account_source: 'admin', is_internal: sent.is_internal, country: sent.country ?? null } as const

  // Owner, workspace and note are written together or not at all.
  const { owner, organization, isNew } = store.transaction(() => {
    // Its password got lost with its answer.
    takeBackAllEarlier(call)
    // An email that has a user already gets another workspace under that user. The new password
    // hash goes to createCoach only, so it doesn't replace the known user's password.
    const known = store.first(users, { email })
    const made = known
      ? { user: known, organization: openWorkspace(store, { name: sent.name, owner_user_id: known.id }, about) }
      : createCoach(store, { name: sent.owner_name || sent.name, email, password_hash }, sent.name, about)
    // Somebody else chose or passed on this password, so a new user's is marked as one-time, even
    // when the operator typed it.
    if (!known) store.update(users, made.user.id, { has_one_time_password: true })
    const { id } = made.organization
    // A note of spaces alone is not kept, but a kept one is stored untrimmed.
    if (sent.note?.trim())
      store.insert(accountNotes, { org_id: id, body: sent.note, pinned: false, author_id: user!.id })
    call.event = {
      action: 'admin.account.open',
      entity_type: 'account',
      entity_id: id,
      org_id: id,
      after: { name: sent.name, owner: email, ...about },
    }
    return { owner: made.user, organization: made.organization, isNew: !known }
  })
  // Mail goes out after the transaction, so a workspace that was rolled back is never announced.
  const welcome_sent = sent.send_welcome && (await welcome(call, owner, organization.name, isNew))
  // The plain password is returned only if a user was made here. For a known owner it would be one
  // that doesn't work.
  return {
    org: { id: organization.id, name: organization.name },
    owner: { name: owner.name, email: owner.email },
    ...(isNew && { temp_password: password }),
    welcome_sent,
  }
})

/** Mail can be read by many, so it says where to sign in and never with which password. */
async function welcome({ origin }: Call, owner: { name: string; email: string }, workspace: string, isNew: boolean) {
  const how = isNew ? 'You get your password from us personally.' : 'Your password is the one you have already.'
  const text = `Hello ${owner.name},\n\nyour workspace "${workspace}" is ready. Sign in as ${owner.email}:\n${origin}/login\n\n${how}`
  // Any result other than 'sent' makes welcome_sent false, while the account stays open.
  return (await sendMail({ to: owner.email, subject: `${workspace} is ready`, text })) === 'sent'
}

/**
 * A field left out stays as it is, while null clears the billing email or the country.
 */
const changesForm = z
  .object({
    name: z.string().trim().min(1, 'Please give the account a name.').max(200),
    is_internal: z.boolean(),
    billing_email: z.email('Please give a valid email address.').max(254).nullable(),
    country: countryCode.nullable(),
  })
  .partial()

route('PATCH', '/admin/accounts/:id', 'operator', (call) => {
  const { organization, file } = accountAsked(call, call.params.id)
  // The name belongs to the organization and the other fields to the account file, so they are
  // split here and written separately.
  const { name = organization.name, ...changes } = changesForm.parse(call.body)
  const before = { name: organization.name, ...file }
  if (name !== organization.name) call.store.update(organizations, organization.id, { name })
  // The earlier updated_at is put back so that it doesn't count as a change of its own.
  const after = { name, ...call.store.update(accountFiles, file.id, changes), updated_at: file.updated_at }
  const changed = changedFields<object>(before, after)
  // Takes the old values of just the changed fields. Renaming A to B gives { name: 'A' } before
  // and { name: 'B' } after.
  const old = Object.fromEntries(Object.keys(changed).map((key) => [key, before[key as keyof typeof before] ?? null]))
  call.event = { ...eventAbout(file.id, 'update'), before: old, after: changed }
  return { id: file.id, ...changed }
})

route('POST', '/admin/accounts/:id/suspend', 'operator', (call) => {
  const { file } = accountAsked(call, call.params.id)
  const { reason } = z.object({ reason: z.string().trim().max(1000).default('') }).parse(call.body)
  // A second suspension is refused, so the first time and reason are not overwritten.
  if (file.suspended_at) throw conflict('This account is suspended already.')
  const suspended_at = call.now.toISOString()
  call.store.update(accountFiles, file.id, { suspended_at, suspended_reason: reason || null })
  call.event = { ...eventAbout(file.id, 'suspend'), after: { reason } }
  return { status: 'suspended', suspended_at }
})

route('POST', '/admin/accounts/:id/reactivate', 'operator', (call) => {
  const { file } = accountAsked(call, call.params.id)
  if (!file.suspended_at) throw conflict('This account is not suspended.')
  call.store.update(accountFiles, file.id, { suspended_at: null, suspended_reason: null })
  // The update clears the reason from the account file, so the event carries it on.
  call.event = { ...eventAbout(file.id, 'reactivate'), before: { reason: file.suspended_reason ?? '' } }
  return { status: 'active' }
})
