import { normalizeSearchText } from '@/lib/base/search'
import { memberships, organizations, PLATFORM_ORG_ID, type User } from './accounts'
import { forEachStore } from './cache'
import { collection, type Row, type Store } from './store'

/** Who did what on the platform. No event holds a coaching record's content or a secret. */
export interface AuditEvent extends Row {
  /** Where it came from: the operator's console, the coaches' application, or the server by itself. */
  origin: 'admin' | 'app' | 'system'
  action: string
  actor_id: string | null
  actor_name: string | null
  org_id: string | null
  org_name: string | null
  entity_type: string
  entity_id: string | null
  /** What a search looks through. It begins with origin and action: "app/clients.update". */
  words: string
  /** Only changes made in the console, and of members' rights, have these. */
  before?: unknown
  after?: unknown
  meta?: unknown
}
export const auditEvents = collection<AuditEvent>('audit_events', {
  org: 'org_id',
  day: 'created_at',
  key: 'words',
  isLog: true,
})

export type AuditDetails = Pick<AuditEvent, 'action' | 'entity_type'> &
  Partial<Pick<AuditEvent, 'entity_id' | 'org_id' | 'before' | 'after' | 'meta'>>

/** Who acts: with `as`, the operator who is logged in as that member. */
interface Actor {
  user: User | null
  as?: User
}

const ADMIN_ACTION = 'admin.'
const SYSTEM_ACTION = 'system.'

const originOf = (action: string): AuditEvent['origin'] =>
  action.startsWith(ADMIN_ACTION) ? 'admin' : action.startsWith(SYSTEM_ACTION) ? 'system' : 'app'

/** An editor saves by itself every few seconds: what one person does to one record in this time is one event. */
const ONE_EVENT_MS = 15 * 60_000

const latestOf = forEachStore(() => new Map<string, number>())

/** What a request says nothing about concerns the account that the person works in, when there is only one. */
function onlyAccountOf(store: Store, user: User | null) {
  const [own, another] = user ? store.list(memberships, { user_id: user.id }, { limit: 2 }) : []
  return own && !another ? own.org_id : null
}

export function recordEvent(store: Store, { user, as }: Actor, details: AuditDetails, now: Date) {
  const { action, entity_type, entity_id = null } = details
  const origin = originOf(action)
  const concerned = details.org_id ?? (origin === 'app' ? onlyAccountOf(store, as ?? user) : null)
  const org_id = concerned === PLATFORM_ORG_ID ? null : concerned
  const latest = latestOf(store)
  const run = JSON.stringify([user?.id, as?.id, action, entity_type, entity_id, org_id])
  const before = latest.get(run)
  const isOneOfMany = origin !== 'admin' && entity_id && !details.after
  if (isOneOfMany && before && now.getTime() - before < ONE_EVENT_MS) return
  const org_name = org_id ? (store.get(organizations, org_id)?.name ?? null) : null
  store.insert(auditEvents, {
    ...details,
    origin,
    actor_id: user?.id ?? null,
    actor_name: user?.name ?? null,
    org_id,
    org_name,
    entity_id,
    ...(as && { meta: { logged_in_as: as.name, ...(details.meta as object) } }),
    words: normalizeSearchText(
      [`${origin}/${action}`, user?.name, org_name, entity_type, entity_id].filter(Boolean).join(' '),
    ),
    created_at: now.toISOString(),
  })
  store.afterCommit(() => {
    // Only runs of the last minutes matter.
    if (latest.size > 5000) latest.clear()
    latest.set(run, now.getTime())
  })
}

/**
 * What a person does all the time without meaning to change anything: pings, read marks. Also the page of invited clients,
 * since its path is a secret, and a coach who tries it out has a session.
 */
const NOT_WORTH_TELLING = /^(work-ping|logout|onboard|push|conversations\/:\w+\/read|.*\/preview$)/
/** Nobody asks who arranged their own dashboard, unless an operator did it for them. */
const OWN_LAYOUT = 'dashboard/layout'

/** A request that wrote something, told by its route: PATCH /clients/:id is "clients.update". */
export function describeRequest(
  { method, segments }: { method: string; segments: string[] },
  params: Record<string, string>,
  answered: unknown,
  isByOperator: boolean,
): AuditDetails | null {
  const path = segments.join('/')
  if (NOT_WORTH_TELLING.test(path) || (path === OWN_LAYOUT && !isByOperator)) return null
  const words = segments.filter((segment) => !segment.startsWith(':'))
  const lastParameter = segments.findLastIndex((segment) => segment.startsWith(':'))
  const named = lastParameter >= 0 ? params[segments[lastParameter]!.slice(1)]! : null
  const { id } = Object(answered) as { id?: unknown }
  const isNew = method === 'POST' && typeof id === 'string' && !Object.values(params).includes(id)
  const verb = { POST: isNew && 'create', DELETE: 'delete' }[method] ?? 'update'
  return {
    action: [...words, ...(verb ? [verb] : [])].join('.'),
    entity_type: isNew || lastParameter < 1 ? words.at(isNew ? -1 : 0)! : segments[lastParameter - 1]!,
    entity_id: isNew ? (id as string) : named,
  }
}
