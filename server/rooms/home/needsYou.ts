import { format } from 'date-fns'
import { z } from 'zod'
import { clientLocalDate } from '@/lib/base/clientDates'
import { daysBetween, fromIsoDate, type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { firstNameOf } from '@/lib/base/names'
import { meanOf } from '@/lib/base/numbers'
import { groupBy } from '@/lib/base/objects'
import type { WeekStart } from '@/lib/base/weekStart'
import { byStart, phaseEndDate, phaseLabel, phaseOn } from '@/lib/goals/phases'
import { usualPercent } from '@/lib/home/consistency'
import { countCategories, type NeedsYouData, type NeedsYouEntry, type NeedsYouReason } from '@/lib/home/needsYou'
import { clientOf, signedIn } from '../../access'
import type { ClientRow } from '../../accounts'
import { type Call, cachedRoute, route } from '../../app'
import { cachedByOwner } from '../../cache'
import { activityOfClients } from '../../engines/activity'
import { type Adherence, adherencePercent } from '../../engines/consistency'
import { strategiesOfWeeks } from '../../engines/days'
import { valuesByDay } from '../../engines/dayValues'
import { collection, type Row, type Store } from '../../store'
import { clientNutritionPlans } from '../client-nutrition/records'
import { strategyDaysOf } from '../client-nutrition/strategyDays'
import { clientPlans } from '../client-training/records'
import { coachingPhases } from '../goals/phases'
import { metricEntries } from '../metrics/entries'
import { settingsOf } from '../settings/orgSettings'
import { flaggedIn } from '../training-log/feedbackQuestions'
import { workoutLogs } from '../training-log/records'
import { adherenceInSpans } from './adherenceInSpans'
import { coachedClients, personOf } from './clients'
import { coachTimeZone } from './coachSettings'
import { ownWeeks } from './consistency'
import {
  type ClientFacts,
  type Flagged,
  headlineOf,
  judge,
  mayCelebrate,
  type RecentAdherence,
  type WeightAim,
} from './needsYouRules'
import { plansToRenew } from './plansRenewal'
import { recentRecords } from './recentRecords'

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

cachedRoute('/dashboard/needs-you', (call) => needsYou(call))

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

const sevenDays = (today: IsoDay, weeksBack: number) => {
  const to = shiftIsoDate(today, -7 * weeksBack)
  return { from: shiftIsoDate(to, -6), to }
}

/** Reads what the rules judge by, for all clients at once. */
export function factsOf(call: Call, clients: ClientRow[]): (client: ClientRow) => ClientFacts {
  const { store, now } = call
  const { unitSystem } = settingsOf(store, clients[0]?.org_id ?? '')
  const activity = activityOfClients(store, clients, now)
  // A week that has just begun says nothing yet, so the last seven days are held against the usual week.
  const spansOf = (day: IsoDay, weekStartsOn: WeekStart) => [
    ...ownWeeks(day, weekStartsOn).slice(0, -1),
    sevenDays(day, 0),
  ]
  const adherence = adherenceInSpans(store, clients, spansOf, now)
  const weights = recentWeights(store, clients, now)
  const phases = readPhases(store, clients, now)
  const ended = groupBy(plansToRenew(call, clients).expired, (plan) => plan.client_id)
  // Logs of workouts are the longest records that a practice has many of.
  const eager = clients.filter(({ id }) => mayCelebrate(adherence.get(id)!.training.at(-1)!))
  const records = recentRecords(store, eager, now)
  const flagged = flaggedLately(store, clients, now)

  return (client) => {
    const { training, nutrition } = adherence.get(client.id)!
    const { averages, since } = weights(client)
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
      weights: averages,
      phase: phases.toJudge(client, since),
      lacking: phases.lacking(client),
      waiting: phases.waiting(client),
      over: phases.over(client),
      endedPlans: ended
        .get(client.id)
        ?.map(({ name, plan_type, days_ago = 0, is_calendar }) => {
          const what = is_calendar ? ('calendar' as const) : plan_type
          return { name, what, daysAgo: days_ago }
        })
        .filter(({ daysAgo }) => daysAgo <= 7),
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

const weightsOfClients = cachedByOwner((store, clientIds, now) => {
  const from = shiftIsoDate(clientLocalDate('UTC', now), -36)
  const wanted = { client_id: clientIds, metric_key: 'sys-weight', recorded_date: { from } }
  const byClient = groupBy(store.list(metricEntries, wanted), (entry) => entry.client_id)
  return new Map(
    [...byClient].map(([id, own]) => [
      id,
      [...valuesByDay(own)].flatMap(([date, metrics]) => {
        const weight = metrics['sys-weight']
        return weight ? [{ date, kg: weight.value }] : []
      }),
    ]),
  )
})

interface RecentWeights {
  /** Each ends a week after the one before. */
  averages: (number | null)[]
  /** The first day that they are made of. */
  since: IsoDay
}

/**
 * The average body weight of each of the last three weeks. One or two values say little about a week, so for who weighs in
 * once a week each average is that of the three weeks up to then.
 */
function recentWeights(store: Store, clients: ClientRow[], now: Date) {
  const weights = weightsOfClients(
    store,
    clients.map((client) => client.id),
    now,
  )
  return (client: ClientRow): RecentWeights => {
    const own = weights(client.id) ?? []
    const day = clientLocalDate(client.timezone, now)
    const spans = [1, 3].map((weeks) => {
      const averages = [2, 1, 0].map((weeksBack) => {
        const to = shiftIsoDate(day, -7 * weeksBack)
        const from = shiftIsoDate(to, 1 - 7 * weeks)
        const known = own.filter(({ date }) => date >= from && date <= to)
        return known.length >= 3 ? meanOf(known.map(({ kg }) => kg)) : null
      })
      return { averages, since: shiftIsoDate(day, 1 - 7 * (weeks + 2)) }
    })
    return spans.find(({ averages }) => !averages.includes(null)) ?? spans[0]!
  }
}

const AIMS: Record<string, WeightAim> = {
  fat_loss: 'down',
  contest_prep: 'down',
  gaining: 'up',
  maintenance: 'steady',
}

const phasesOfClients = cachedByOwner((store, clientIds) =>
  groupBy(store.list(coachingPhases, { client_id: clientIds }), (phase) => phase.client_id),
)

function readPhases(store: Store, clients: ClientRow[], now: Date) {
  const phases = phasesOfClients(
    store,
    clients.map((client) => client.id),
    now,
  )
  const running = (client: ClientRow) => {
    const day = clientLocalDate(client.timezone, now)
    return { day, phase: phaseOn(phases(client.id) ?? [], day, day) }
  }
  return {
    /**
     * The running phase of a client, where it says something about body weight and has run since that day without a diet
     * break.
     */
    toJudge(client: ClientRow, since: IsoDay) {
      const { day, phase } = running(client)
      const aim = phase && AIMS[phase.phase_type]
      if (!aim || phase.start_date > since) return undefined
      const span = [{ week_start: since, week_end: day }]
      const [strategies] = strategiesOfWeeks({ versions: [], strategyDays: strategyDaysOf(store, client.id) }, span)
      const hasBreak = strategies!.some(({ type }) => type === 'diet_break')
      return hasBreak ? undefined : { label: phaseLabel(phase), aim }
    },
    /** What the phase that has begun in the last seven days was to bring, and the client has not been given since either. */
    lacking(client: ClientRow) {
      const { day, phase } = running(client)
      const daysAgo = phase ? daysBetween(phase.start_date, day) : 7
      if (!phase?.lacks || daysAgo >= 7) return undefined
      const since = { client_id: client.id, created_at: { from: phase.start_date } }
      const given = {
        program: () => store.count(clientPlans, since),
        'nutrition plan': () => store.count(clientNutritionPlans, since),
      }
      const what = phase.lacks.filter((one) => given[one]() === 0)
      return what.length > 0 ? { label: phaseLabel(phase), what: what.join(' and '), daysAgo } : undefined
    },
    /** A phase planned for one of the last seven days that nobody has set as active, nor any other since. */
    waiting(client: ClientRow) {
      const { day, phase } = running(client)
      const { from } = sevenDays(day, 0)
      const planned = phases(client.id)?.find(
        ({ status, start_date, called_off_on }) =>
          status === 'projected' &&
          !called_off_on &&
          start_date >= from &&
          start_date <= day &&
          !(phase && phase.start_date >= start_date),
      )
      return planned && { label: phaseLabel(planned), daysAgo: daysBetween(planned.start_date, day) }
    },
    /** A phase whose last day, as planned, was one of the last seven, with none after it. */
    over(client: ClientRow) {
      const day = clientLocalDate(client.timezone, now)
      const last = (phases(client.id) ?? [])
        .filter(({ called_off_on }) => !called_off_on)
        .toSorted(byStart)
        .at(-1)
      const end = last && last.status !== 'projected' ? phaseEndDate(last) : null
      const daysAgo = end ? daysBetween(end, day) : 0
      if (!last || last.ended_by_hand || daysAgo < 1 || daysAgo > 7) return undefined
      return { label: phaseLabel(last), goesOn: last.status === 'active', daysAgo }
    },
  }
}
