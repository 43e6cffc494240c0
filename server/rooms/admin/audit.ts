import { groupBy } from '@/lib/base/objects'
import { normalizeSearchText } from '@/lib/base/search'
import { type Call, Reply, route } from '../../app'
import { type AuditEvent, auditEvents } from '../../auditLog'
import { beginning, holding, ifGiven, type Store, type Where } from '../../store'
import { daysAsked, pageAsked } from './lists'

export const publicEvent = ({ words: _, updated_at: __, actor_id: ___, ...event }: AuditEvent) => event

function eventsAsked(call: Call): Where<AuditEvent> {
  const { q = '', origin, action, org_id, actor } = call.query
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

/** What can be chosen in the filters: how often each action and origin occurs, in the account asked for. */
function choices(store: Store, org_id?: string) {
  const found = store.countFirstWords(auditEvents, { org_id: ifGiven(org_id) })
  const byOrigin = groupBy(found, ({ word }) => word.split('/')[0]!)
  return {
    actions: found.map(({ word, total }) => ({ action: word.slice(word.indexOf('/') + 1), n: total })),
    origins: [...byOrigin].map(([origin, own]) => ({ origin, n: own.reduce((sum, { total }) => sum + total, 0) })),
  }
}

route('GET', '/admin/audit', 'operator', (call) => {
  const { store, query } = call
  const { limit, offset, per_page } = pageAsked(call, 50)
  const where = eventsAsked(call)
  const total = store.count(auditEvents, where)
  const days = daysAsked(call)
  const byDay = total > MANY && { created_at: { ...days, from: days.from || '0' } }
  const found = store.list(auditEvents, { ...where, ...byDay }, { order: '-created_at', limit, offset })
  return new Reply(found.map(publicEvent), { meta: { total, per_page, ...choices(store, query.org_id) } })
})
