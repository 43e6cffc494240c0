import { format } from 'date-fns'
import { z } from 'zod'
import { clientLocalDate } from '@/lib/base/clientDates'
import { daysBetween, fromIsoDate, type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { firstNameOf } from '@/lib/base/names'
import { groupBy } from '@/lib/base/objects'
import type { WeekStart } from '@/lib/base/weekStart'
import { usualPercent } from '@/lib/home/consistency'
import { countCategories, type NeedsYouData, type NeedsYouEntry, type NeedsYouReason } from '@/lib/home/needsYou'
import { clientOf, signedIn } from '../../access'
import type { ClientRow } from '../../accounts'
import { type Call, cachedRoute, route } from '../../app'
import { cachedByOwner } from '../../cache'
import { activityOfClients } from '../../engines/activity'
import { type Adherence, adherencePercent, daysBefore } from '../../engines/consistency'
import { collection, type Row, type Store } from '../../store'
import { settingsOf } from '../settings/orgSettings'
import { flaggedIn } from '../training-log/feedbackQuestions'
import { workoutLogs } from '../training-log/records'
import { adherenceInSpans } from './adherenceInSpans'
import { coachedClients, personOf } from './clients'
import { coachTimeZone } from './coachSettings'
import { ownWeeks } from './consistency'
import { type ClientFacts, type Flagged, headlineOf, judge, mayCelebrate, type RecentAdherence } from './needsYouRules'
import { plansToRenew } from './plansRenewal'
import { recentPhases } from './recentPhases'
import { recentRecords } from './recentRecords'
import { recentWeights } from './recentWeights'

/** A client whom a coach took off the list for a day. */
interface Hidden extends Row {
  user_id: string
  client_id: string
  day: IsoDay
  /** Why the client was on the list then: something new brings them back the same day. */
  categories: string[]
  log_ids?: string[]
}

const hiddenClients = collection<Hidden>('needs_you_hidden', {
  parent: 'user_id',
  client: 'client_id',
  label: 'Hidden client',
})

const hiddenId = (call: Call, clientId: string) => `${signedIn(call).id}:${clientId}`
const today = (call: Call) => clientLocalDate(coachTimeZone(call), call.now)

/** Each row gives its reasons in figures. The sentence that says the same in words is for the assistant. */
cachedRoute('/dashboard/needs-you', (call): NeedsYouData => {
  const data = needsYou(call)
  return { ...data, items: data.items.map(({ reason: _, ...item }) => item) }
})

/** Whom to turn to today, the most urgent first. The assistant gives the same answer. */
export function needsYou(call: Call, clients = coachedClients(call)): NeedsYouData {
  const day = today(call)
  const hidden = new Map(
    call.store
      .list(hiddenClients, { user_id: signedIn(call).id })
      .filter((row) => row.day === day)
      .map((row) => [row.client_id, row]),
  )
  const facts = factsOf(call, clients)
  const found: Parameters<typeof headlineOf>[0] = []
  const items = clients.flatMap((client): NeedsYouEntry[] => {
    const judged = judge(facts(client))
    if (!judged) return []
    const { topics, ...entry } = judged
    found.push(topics)
    const seen = hidden.get(client.id)
    const isSeen = ({ category, log_ids = [] }: NeedsYouReason) =>
      seen?.categories.includes(category) && log_ids.every((id) => seen.log_ids?.includes(id))
    return [{ ...personOf(client), ...entry, hidden: entry.reasons.every(isSeen) }]
  })
  items.sort((a, b) => b.score - a.score)

  const visible = items.filter((item) => !item.hidden)
  return {
    items,
    counts: countCategories(visible),
    hidden_count: items.length - visible.length,
    total_clients: clients.length,
    for_date: format(fromIsoDate(day), 'EEEE d MMMM'),
    // Of everybody, so that it stays true while the coach works through the list.
    headline: headlineOf(found),
    ai_wording: false,
  }
}

route('POST', '/dashboard/needs-you/dismiss', 'member', (call) => {
  const { client_id, ...seen } = z
    .object({
      client_id: z.string(),
      categories: z.array(z.string().max(20)).max(20).default([]),
      log_ids: z.array(z.string().max(200)).max(200).default([]),
    })
    .parse(call.body)
  clientOf(call, client_id)
  const id = hiddenId(call, client_id)
  call.store.put(hiddenClients, { id, user_id: signedIn(call).id, client_id, day: today(call), ...seen })
  return null
})

route('DELETE', '/dashboard/needs-you/dismiss/:clientId', 'self', (call) => {
  call.store.remove(hiddenClients, hiddenId(call, call.params.clientId!))
  return null
})

/** Reads what the rules judge by, for all clients at once. */
export function factsOf(call: Call, clients: ClientRow[]): (client: ClientRow) => ClientFacts {
  const { store, now } = call
  const { unitSystem } = settingsOf(store, clients[0]?.org_id ?? '')
  const activity = activityOfClients(store, clients, now)
  // A week that has just begun says nothing yet, so the last seven whole days are held against the usual week.
  const spansOf = (day: IsoDay, weekStartsOn: WeekStart) => [
    ...ownWeeks(day, weekStartsOn).slice(0, -1),
    daysBefore(day, 7),
  ]
  const adherence = adherenceInSpans(store, clients, spansOf, now)
  const weights = recentWeights(store, clients, now)
  const phases = recentPhases(store, clients, now)
  const ended = groupBy(plansToRenew(call, clients).expired, (plan) => plan.client_id)
  // Logs of workouts are the longest records that a practice has many of.
  const eager = clients.filter(({ id }) => mayCelebrate(adherence.get(id)!.training.at(-1)!))
  const records = recentRecords(store, eager, now)
  const flagged = flaggedLately(store, clients, now)

  return (client) => {
    const { training, nutrition } = adherence.get(client.id)!
    const weighed = weights(client)
    const lately = (weeks: Adherence[]): RecentAdherence => ({
      lately: weeks.at(-1)!,
      usual: usualPercent(weeks.slice(0, -1).map(adherencePercent)),
    })
    return {
      firstName: firstNameOf(client.full_name),
      units: client.unit_system ?? unitSystem,
      activity: activity.get(client.id) ?? {},
      training: lately(training),
      nutrition: lately(nutrition),
      weights: weighed.averages,
      ...phases(client, weighed, ended.get(client.id) ?? []),
      record: records.get(client.id),
      flagged: flagged(client),
    }
  }
}

const flaggedOfClients = cachedByOwner((store, clientIds, now) => {
  const from = shiftIsoDate(clientLocalDate('UTC', now), -8)
  const logs = store.list(workoutLogs, { client_id: clientIds, log_date: { from } }, { without: ['set_logs'] })
  const flaggedOf = flaggedIn(store, logs[0]?.org_id ?? '')
  const answers = logs.flatMap((log) =>
    flaggedOf(log).map((answer) => ({ ...answer, log_id: log.id, client_id: log.client_id, day: log.log_date! })),
  )
  return groupBy(answers, ({ client_id }) => client_id)
})

/** What clients reported after the workouts of the last seven days, worst and newest first. */
function flaggedLately(store: Store, clients: ClientRow[], now: Date) {
  const flagged = flaggedOfClients(
    store,
    clients.map((client) => client.id),
    now,
  )
  return (client: ClientRow): Flagged[] => {
    const today = clientLocalDate(client.timezone, now)
    return (flagged(client.id) ?? [])
      .map(({ day, client_id: _, ...answer }) => ({ ...answer, daysAgo: Math.max(0, daysBetween(day, today)) }))
      .filter(({ daysAgo }) => daysAgo < 7)
      .sort((a, b) => Number(b.isPain) - Number(a.isPain) || b.severity - a.severity || a.daysAgo - b.daysAgo)
  }
}
