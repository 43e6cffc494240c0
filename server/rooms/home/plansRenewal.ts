import { clientLocalDate } from '@/lib/base/clientDates'
import { daysBetween, type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { groupBy } from '@/lib/base/objects'
import { programEndDate } from '@/lib/client-training/planWeeks'
import type { PlanRow, PlansRenewal, PlanWithoutEnd } from '@/lib/home/plansRenewal'
import { type ClientRow, clients } from '../../accounts'
import { type Call, cachedRoute } from '../../app'
import { cachedByOwner } from '../../cache'
import { phaseSpans } from '../../engines/calendar'
import type { Store } from '../../store'
import { type ClientNutritionPlanRow, clientNutritionPlans } from '../client-nutrition'
import { calendarOf } from '../client-training/calendar'
import { endOfWorkouts } from '../client-training/gaps'
import { type ClientPlanRow, clientPlanPhases, clientPlans, clientSessions, planName } from '../client-training/records'
import { weekStartUnder } from '../goals/targets'
import { settingsOf } from '../settings/orgSettings'
import { workouts } from '../workout/records'
import { coachedClients, personOf } from './clients'

const SOON_DAYS = 14

/** A plan with its last day, if it has one. */
interface Lasting {
  id: string
  name: string
  end: IsoDay | null
  isMain: boolean
  /** The program has more weeks than its calendar: behind this end the client has nothing to do. */
  isCalendar?: boolean
}

/** The plan that a coach has to renew: the one that runs, or the last one when nothing follows it. The latest comes first. */
function planToRenew(plans: Lasting[], today: IsoDay): Lasting | undefined {
  const running = plans
    .filter((plan) => !plan.end || plan.end >= today)
    // Where another program follows, nobody needs the later weeks of this one.
    .filter((plan, at) => at === 0 || !plan.isCalendar)
  if (running.length > 0) return running.find((plan) => plan.isMain) ?? running[0]
  return plans.toSorted((a, b) => b.end!.localeCompare(a.end!))[0]
}

cachedRoute('/org/:orgId/plans-renewal', (call) => plansToRenew(call, coachedClients(call, call.params.orgId!)))

/** Plans that end soon or have ended with nothing after them, of clients of one organisation. */
export function plansToRenew({ store, now }: Pick<Call, 'store' | 'now'>, clients: ClientRow[]): PlansRenewal {
  const plansOf = plansOfClients(
    store,
    clients.map((client) => client.id),
    now,
  )
  const rows: PlanRow[] = []
  const endless: PlanWithoutEnd[] = []
  let nutritionPlans = 0

  for (const client of clients) {
    const today = clientLocalDate(client.timezone, now)
    const person = personOf(client)
    const add = (plan: Lasting | undefined, plan_type: PlanRow['plan_type']) => {
      if (!plan?.end) return
      const days = daysBetween(today, plan.end)
      if (days > SOON_DAYS) return
      const when = days >= 0 ? { days_until: days } : { days_ago: -days }
      const { id, isCalendar } = plan
      const name = isCalendar ? `Calendar of ${plan.name}` : plan.name
      rows.push({ id, ...person, name, plan_type, ...when, ...(isCalendar && { is_calendar: true }) })
    }
    const { programs, nutrition } = plansOf(client.id)!
    add(planToRenew(programs, today), 'training')

    nutritionPlans += nutrition.length
    add(planToRenew(nutrition, today), 'nutrition')
    for (const plan of nutrition.filter(({ end }) => !end)) {
      endless.push({ plan_id: plan.id, ...person, name: plan.name })
    }
  }

  const isOver = (row: PlanRow) => row.days_ago !== undefined
  return {
    expiring: rows.filter((row) => !isOver(row)).sort((a, b) => a.days_until! - b.days_until!),
    expired: rows.filter(isOver).sort((a, b) => a.days_ago! - b.days_ago!),
    nutrition_without_end: { count: endless.length, total: nutritionPlans, clients: endless },
  }
}

/** Calendars are long to read, and the dashboard asks after every change. */
const plansOfClients = cachedByOwner(
  (store, clientIds, now) => {
    const people = store.list(clients, { id: clientIds })
    const programsOf = clientPrograms(store, people, now)
    const own = { client_id: clientIds, status: 'active' } as const
    const nutritionOf = groupBy(
      store
        .list(clientNutritionPlans, own, { order: '-created_at', without: ['content_json'] })
        .filter((plan) => plan.plan_category !== 'override'),
      (plan) => plan.client_id,
    )
    return new Map(
      people.map((client) => {
        const nutrition = (nutritionOf.get(client.id) ?? []).map(lastingNutrition)
        return [client.id, { programs: programsOf(client), nutrition }]
      }),
    )
  },
  { isOfDay: true },
)

const lastingNutrition = (plan: Omit<ClientNutritionPlanRow, 'content_json'>): Lasting => ({
  id: plan.id,
  name: plan.name,
  end: plan.end_date,
  isMain: plan.is_main,
})

/** The training programs of a client. Cardio runs beside them and needs no renewal. */
function clientPrograms(store: Store, people: ClientRow[], now: Date) {
  const own = { client_id: people.map((client) => client.id) }
  const plans = store.list(clientPlans, own, { order: ['-start_date', '-created_at'] })
  const byClient = groupBy(
    plans.filter((plan) => !plan.is_cardio && plan.start_date),
    (plan) => plan.client_id,
  )
  const phases = groupBy(store.list(clientPlanPhases, own, { order: 'order_index' }), (phase) => phase.client_plan_id)
  const settings = settingsOf(store, people[0]?.org_id ?? '')
  const goOn = goingOn(store, [...byClient.values()].flat(), now)
  const endOf = (plan: ClientPlanRow, client: ClientRow): Pick<Lasting, 'end' | 'isCalendar'> => {
    const weeks = phaseSpans(phases.get(plan.id) ?? []).at(-1)?.lastWeek ?? 0
    const end = programEndDate(plan.start_date, weeks, weekStartUnder(settings, client), plan.end_date)
    const isFar = end && daysBetween(clientLocalDate(client.timezone, now), end) > SOON_DAYS
    const endOnCalendar = isFar && !goOn.has(plan.id) && endOfWorkouts(calendarOf({ store, now }, plan))
    return endOnCalendar ? { end: endOnCalendar, isCalendar: true } : { end }
  }
  return (client: ClientRow): Lasting[] =>
    (byClient.get(client.id) ?? []).map((plan) => ({
      id: plan.id,
      name: planName(plan),
      ...endOf(plan, client),
      isMain: plan.is_main,
    }))
}

/** The programs with workouts in the weeks after the next two. Reading the whole calendar of each takes ten times as long. */
function goingOn(store: Store, plans: ClientPlanRow[], now: Date): Set<string | null> {
  const today = clientLocalDate('UTC', now)
  const later = { from: shiftIsoDate(today, SOON_DAYS + 1), to: shiftIsoDate(today, SOON_DAYS + 14) }
  const sessions = store.pick(clientSessions, { client_plan_id: plans.map(({ id }) => id), scheduled_date: later }, [
    'client_plan_id',
    'source_workout_session_id',
  ])
  const ids = [...new Set(sessions.map((session) => session.source_workout_session_id))]
  const ofPhases = store.pick(workouts, { id: ids }, ['id', 'program_phase_id']).filter((one) => one.program_phase_id)
  // Cardio beside a program has days of its own.
  const inTurn = new Set(ofPhases.map((one) => one.id))
  const own = sessions.filter((session) => inTurn.has(session.source_workout_session_id))
  return new Set(own.map((session) => session.client_plan_id))
}
