/*
 * Measures the operator's console over a platform of 1,000 accounts, 200,000 audit events and
 * 100,000 AI calls. The data is written straight into the store, with remainders of a running
 * index where variety is needed, so the amounts and their spread are the same on every filling.
 * Each listed request is then sent several times with the operator's token and held to its own
 * limit. A last figure comes from typing into the audit log's search in a browser.
 */
import { randomUUID } from 'node:crypto'
import type { Browser } from '@playwright/test'
import { clients, type User, users } from '../server/accounts'
import { aiCalls } from '../server/ai/log'
import { auditEvents } from '../server/auditLog'
import { subscriptions, transactions } from '../server/rooms/admin/money/records'
import { PEOPLE } from '../server/seed/people'
import type { Store } from '../server/store'
import { openWorkspace } from '../server/workspaces'
import { startServer } from '../tests/support/server'
import { freshCoach, signIn, typeSlowedDown } from './browser'
import { practiceOf } from './practice'
import { type Figure, requestFigure, slowedFigure } from './table'

const ACCOUNTS = 1000
const EVENTS = 200_000
const CALLS = 100_000
const DAY_MS = 86_400_000
const OPERATOR = 'operator@kalvoro.example'

const LIST_AT_MOST = 50
const REPORT_AT_MOST = 300
const KEY_AT_MOST = 50

/**
 * Filled while the module loads. dayBefore can be called here although it is declared further
 * down, but DAY_MS, which it reads, has to stay above.
 */
const REQUESTS: [what: string, path: string, atMost: number][] = [
  ['Operator: a page of accounts', '/admin/accounts?per_page=25', LIST_AT_MOST],
  ['Operator: accounts by AI cost', '/admin/accounts?sort=ai_cost_mtd', LIST_AT_MOST],
  ['Operator: a page of users', '/admin/users', LIST_AT_MOST],
  ['Operator: a page of transactions', '/admin/finance/transactions', LIST_AT_MOST],
  ['Operator: a page of AI calls', '/admin/ai/calls', LIST_AT_MOST],
  ['Operator: a page of the audit log', '/admin/audit', LIST_AT_MOST],
  ['Operator: a rare word in the audit log', '/admin/audit?q=owner+77', REPORT_AT_MOST],
  ['Operator: a frequent word in the audit log', '/admin/audit?q=update', REPORT_AT_MOST],
  ['Operator: overview', '/admin/overview', REPORT_AT_MOST],
  ['Operator: the state of the system', '/admin/system', REPORT_AT_MOST],
  ['Operator: 30 days of AI insights', `/admin/ai/insights?from=${dayBefore(29)}&to=${dayBefore(0)}`, REPORT_AT_MOST],
]

/**
 * The date in UTC. The insights run from dayBefore(29) to dayBefore(0), which is 30 dates with
 * both ends counted.
 */
function dayBefore(days: number) {
  return new Date(Date.now() - days * DAY_MS).toISOString().slice(0, 10)
}

function addPlatform(store: Store) {
  const before = (days: number) => new Date(Date.now() - days * DAY_MS).toISOString()
  const accounts = Array.from({ length: ACCOUNTS }, (_, index) => {
    // Accounts are 0.4 days apart: the first is made now, number 500 is 200 days old and the last
    // 399.6.
    const created_at = before((index * 400) / ACCOUNTS)
    const person = { name: `Owner ${index}`, email: `owner${index}@many.example`, password_hash: '', created_at }
    // The owner comes before the workspace, which needs the owner's id.
    const owner: User = store.insert(users, { ...person, is_super_admin: false })
    const { id } = openWorkspace(store, { name: `Account ${index}`, owner_user_id: owner.id, created_at })
    for (let client = 0; client < 5; client++) {
      store.insert(clients, { org_id: id, full_name: `Client ${client}`, status: 'active', created_at })
    }
    const plan = { provider: 'bench', customer_id: null, plan: 'Solo', monthly_amount: 59 }
    store.insert(subscriptions, { ...plan, org_id: id, started_at: created_at, ended_at: null })
    // Counts down from the account's age in steps of 30 days. An account of 200 days pays at 200,
    // 170, 140, 110, 80, 50 and 20 days ago, seven times in all; the first account, aged 0, has no
    // payment yet.
    for (let days = (index * 400) / ACCOUNTS; days > 0; days -= 30) {
      store.insert(transactions, {
        org_id: id,
        paid_at: before(days),
        kind: 'subscription',
        description: 'Monthly subscription',
        amount: 59,
        currency: 'EUR',
        status: 'paid',
        provider: 'bench',
        provider_ref: null,
        recorded_by: null,
      })
    }
    return { id, owner }
  })
  // Two of the five contain "update", so the frequent word occurs in 80,000 of the 200,000 events.
  const actions = ['clients.update', 'clients.create', 'nutrition-plans.update', 'forms.create', 'auth.sign-in']
  for (let index = 0; index < EVENTS; index++) {
    // As 7 and 1,000 share no factor, a thousand successive events visit a thousand different
    // accounts. Each account ends up with 200 events, scattered among those of the others, and its
    // owner's name is what makes the rare word rare.
    const { id, owner } = accounts[(index * 7) % ACCOUNTS]!
    const [action, entity_id, org_name] = [actions[index % actions.length]!, randomUUID(), 'Account']
    store.insert(auditEvents, {
      origin: 'app',
      action,
      actor_id: owner.id,
      actor_name: owner.name,
      org_id: id,
      org_name,
      entity_type: 'clients',
      entity_id,
      words: `app/${action} ${owner.name.toLowerCase()} account clients ${entity_id}`,
      created_at: before((index * 400) / EVENTS),
    })
  }
  for (let index = 0; index < CALLS; index++) {
    const { id, owner } = accounts[(index * 7) % ACCOUNTS]!
    // The same stride gives each account 100 calls, spread over the last 60 days, so about half
    // fall within the 30 days of the insights. The total is the sum of the two parts: index 4321
    // has 4321 prompt and 321 completion tokens, 4642 together. One call in twenty is an error,
    // which makes 5,000.
    store.insert(aiCalls, {
      org_id: id,
      user_id: owner.id,
      feature: ['assistant', 'brief', 'voice', 'chat_summary'][index % 4]!,
      provider: 'bench',
      model: `model-${index % 5}`,
      outcome: index % 20 === 0 ? 'provider_error' : 'success',
      prompt_tokens: index % 5000,
      completion_tokens: index % 800,
      total_tokens: (index % 5000) + (index % 800),
      cost_usd: (index % 90) / 1000,
      latency_ms: index % 3000,
      error_message: null,
      created_at: before((index * 60) / CALLS),
    })
  }
}

/** The operator's console over a thousand accounts. */
export async function measureOperator(browser: Browser): Promise<Figure[]> {
  const server = await startServer(await practiceOf('platform', PEOPLE, addPlatform))
  const headers = { authorization: `Bearer ${await signIn(server, OPERATOR)}` }
  const figures: Figure[] = []
  for (const [what, path, atMost] of REQUESTS) {
    const tries: number[] = []
    for (let run = 0; run < 6; run++) {
      const start = performance.now()
      const response = await fetch(`${server.url}/api${path}`, { headers })
      // The clock runs until the whole body has arrived, not just the headers.
      await response.arrayBuffer()
      // A refusal can be quicker than a real answer, so it ends the measurement instead of
      // counting as a good time.
      if (!response.ok) throw new Error(`${path} answered ${response.status}`)
      tries.push(performance.now() - start)
    }
    figures.push(requestFigure(what, tries, atMost))
  }
  // The browser signs in as the operator too, as the token above belongs to the plain requests
  // alone.
  const context = await freshCoach(browser, server, OPERATOR)
  const page = await context.newPage()
  await page.goto('/admin/audit')
  await page.getByPlaceholder('Action, entity id').click()
  figures.push(slowedFigure('Operator: a key in a search', await typeSlowedDown(page, 'update owner'), KEY_AT_MOST))
  await context.close()
  await server.stop()
  return figures
}
