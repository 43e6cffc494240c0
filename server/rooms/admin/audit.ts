/*
 * Lists the audit log for operators with its filters and totals, and removes old events. An
 * event's words text begins with its origin and action, as in "app/some.action", and both the
 * filters and the counts rely on that first word. Counts over all accounts are kept per store and
 * brought up to date when they are next asked for; those of one account are counted each time.
 */
import { groupBy } from '@/lib/base/objects'
import { normalizeSearchText } from '@/lib/base/search'
import { type Call, Reply, route } from '../../app'
import { type AuditEvent, auditEvents } from '../../auditLog'
import { forEachStore } from '../../cache'
import { job } from '../../jobs'
import { beginning, holding, ifGiven, type Store, type Where } from '../../store'
import { daysAsked, pageAsked } from './lists'

export const publicEvent = ({ words: _, updated_at: __, actor_id: ___, ...event }: AuditEvent) => event

function eventsAsked(call: Call): Where<AuditEvent> {
  const { q = '', origin, action, org_id, actor } = call.query
  // match gives null for an empty search, hence the empty list. An action is looked for as "/name
  // " with the slash before and the space after it, so that "a.key" does not also find
  // "a.key-old".
  const words = normalizeSearchText(q).match(/\S+/g) ?? []
  const like = [...(origin ? [beginning(`${origin}/`)] : []), ...holding(action ? [`/${action} `, ...words] : words)]
  return {
    org_id: ifGiven(org_id),
    actor_id: ifGiven(actor),
    created_at: daysAsked(call),
    words: { like },
  }
}

/** With so many matches it is quicker to go back through the days than to sort them all. */
const MANY = 3000

/**
 * More than a year, so that a whole season can be looked back on. What operators did is kept, in the console and logged in
 * as a coach.
 */
const KEPT_DAYS = 400

export const removeOldEvents = job({
  name: 'Old events of the audit log',
  everySeconds: 600,
  due: ({ store, now }) => {
    const to = new Date(now.getTime() - KEPT_DAYS * 86_400_000).toISOString()
    // All three conditions must hold: old enough, from the app or the system, and not done by
    // somebody logged in as another.
    const old = { created_at: { to }, origin: ['app', 'system'], 'meta.logged_in_as': null } as Where<AuditEvent>
    // At most 1000 ids at a time, oldest first, so a larger backlog is worked off over several
    // runs.
    return store.list(auditEvents, old, { order: 'created_at', limit: 1000 }).map(({ id }) => id)
  },
  each: ({ store }, id) => store.remove(auditEvents, id),
})

const countAll = (store: Store) =>
  new Map(store.countFirstWords(auditEvents).map(({ word, total }) => [word, total] as const))

/** How often each origin and action occurs. New events are added to what was counted. */
const countsOf = forEachStore((store) => {
  const counts = countAll(store)
  const changed = new Set<string>()
  store.changes.listen(auditEvents.name, ([id = '']) => changed.add(id))
  return { counts, changed }
})

function countWords(store: Store, org_id?: string) {
  if (org_id) return store.countFirstWords(auditEvents, { org_id })
  const known = countsOf(store)
  const { changed } = known
  const added = store.list(auditEvents, { id: [...changed] })
  // Fewer events found than ids noted means that some are gone. Their words can no longer be read
  // and subtracted, so everything is counted again.
  if (added.length < changed.size) known.counts = countAll(store)
  else
    for (const { words } of added) {
      const word = words.split(' ')[0]!
      known.counts.set(word, (known.counts.get(word) ?? 0) + 1)
    }
  // Without this the same events would be added again at the next request.
  changed.clear()
  return [...known.counts].map(([word, total]) => ({ word, total })).sort((a, b) => b.total - a.total)
}

const splitWord = (word: string) => ({ origin: word.split('/')[0]!, action: word.slice(word.indexOf('/') + 1) })

/** What can be chosen in the filters, in the account asked for. */
function choices(store: Store, org_id?: string) {
  const found = countWords(store, org_id).map(({ word, total }) => ({ ...splitWord(word), n: total }))
  const byOrigin = groupBy(found, ({ origin }) => origin)
  return {
    actions: found.map(({ action, n }) => ({ action, n })),
    origins: [...byOrigin].map(([origin, own]) => ({ origin, n: own.reduce((sum, { n }) => sum + n, 0) })),
  }
}

route('GET', '/admin/audit', 'operator', (call) => {
  const { store, query } = call
  const { limit, offset, per_page } = pageAsked(call, 50)
  const where = eventsAsked(call)
  const days = daysAsked(call)
  // The choices depend on the account alone, so picking one action does not make the others vanish
  // from the filter.
  const { origins, actions } = choices(store, query.org_id)
  // With no filter but the account, the counts per origin already add up to the total, which saves
  // a count of the events.
  const isWhole = !Object.values(where.words as object).flat().length && !query.actor && !days.from && !days.to
  const total = isWhole ? origins.reduce((sum, { n }) => sum + n, 0) : store.count(auditEvents, where)
  // "0" sorts before any date of ours, so this lower bound excludes nothing; it is there to make
  // the list go by day. Up to 3000 matches, false is spread and adds nothing.
  const byDay = total > MANY && { created_at: { ...days, from: days.from || '0' } }
  const found = store.list(auditEvents, { ...where, ...byDay }, { order: '-created_at', limit, offset })
  return new Reply(found.map(publicEvent), { meta: { total, per_page, origins, actions } })
})
